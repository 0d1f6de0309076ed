import type { ExpectedGoodsFeedback, PayInfoNotice } from '../../../src/api/messages/message'
import { callerIn } from '../../records/accounts'
import { seesAtCabinet } from '../../records/cabinets'
import { ordersOf } from '../../records/orders'
import { type Login, perWorld } from '../../world'
import { seedMessages } from './seedMessages'

/** Newest first. */
const messagesOf = perWorld('messages', seedMessages)

/** The ids of what each person has read. */
const readMarksOf = perWorld('readMarks', () => new Set<number>())

/**
 * A person's messages, whichever organization they are working in: those of every organization that they may work
 * in, as far as their range there goes. A phone remembers the notice that it has shown, so no two people share an id.
 */
export function inboxOf(login: Login) {
  const { world } = login
  const sights = new Map(
    world.organizations.flatMap((organization) => {
      const who = callerIn(login, organization)
      return who ? [[organization, seesAtCabinet(who)] as const] : []
    }),
  )
  return messagesOf(world).flatMap((message, index) => {
    const { organization, machineId } = message
    const sees = organization && sights.get(organization)
    if (organization && !(sees && (!machineId || sees(organization.organizationId, machineId)))) return []
    const notifyRecordUserId = Number(login.mobile) * 1000 + index
    const status = readMarksOf(world).has(notifyRecordUserId) ? ('READ' as const) : ('UN_READ' as const)
    return [{ ...message, notifyRecordUserId, status, markRead: () => readMarksOf(world).add(notifyRecordUserId) }]
  })
}

export type Delivered = ReturnType<typeof inboxOf>[number]

const wishes: ExpectedGoodsFeedback['items'][] = [
  [{ goodsName: '无糖乌龙茶', brand: '山岚' }, { goodsName: '全麦三明治' }],
  [{ goodsName: '冷萃咖啡', brand: '晨醒' }],
]

/** What consumers wished for during an order. */
export const feedbackOf = perWorld('feedback', (world) =>
  ordersOf(world)
    .filter((order) => world.persona === 'busy' && order.phone)
    .slice(0, wishes.length)
    .map((order, index) => ({ id: index + 1, order, items: wishes[index], processed: false })),
)

export const payInfoNoticesOf = perWorld('payInfoNotices', (world): PayInfoNotice[] =>
  (world.persona === 'busy' ? ['微信收款', '支付宝收款'] : []).map((basePayInfoName) => ({
    title: '进件审核通过',
    context: '您提交的进件资料已通过审核，请尽快完成签约。',
    basePayInfoName,
    storeName: '万家优选',
  })),
)
