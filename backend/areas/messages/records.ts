import type { PayInfoNotice } from '../../../src/api/message'
import { cabinetsOf } from '../../records/cabinets'
import { perWorld, type World } from '../../world'

/** A message as delivered to the account, whichever organization it is working in. */
export interface Message {
  notifyRecordUserId: number
  notifyPushType: 'BUSINESS_ALARM' | 'SYSTEM_NOTICE' | 'BRAND_PROMOTION_NOTICE' | 'OTHER_NOTICE'
  title: string
  /** Rich text. */
  content: string
  status: 'READ' | 'UN_READ'
  /** In milliseconds. */
  sendTime: number
  /** Of a business alarm. */
  priority?: 'IMPORTANT_NOTICE' | 'GENERAL_NOTICE'
  extInfo?: { machineId: number; machineCode: string }
}

type Draft = Omit<Message, 'notifyRecordUserId' | 'status' | 'sendTime'>

const maintenance: Draft = {
  notifyPushType: 'SYSTEM_NOTICE',
  title: '关于结算系统升级维护的通知',
  content: '<p>结算系统将于<strong>本周日 02:00 至 04:00</strong> 升级维护，期间暂停提现，货柜售卖不受影响。</p>',
}

const powerAlarms = (world: World) =>
  cabinetsOf(world)
    .filter((cabinet) => cabinet.powerStatus === 'OFF_POWER')
    .map(
      ({ machineId, machineCode, machineName }): Draft => ({
        notifyPushType: 'BUSINESS_ALARM',
        title: '货柜断电告警',
        content: `<p>${machineName}（${machineCode}）已断电，请尽快检查电源。</p>`,
        priority: 'IMPORTANT_NOTICE',
        extInfo: { machineId, machineCode },
      }),
    )

/** Newest first. A phone remembers the id of the notice that it has shown, so no two accounts share an id. */
export const messagesOf = perWorld('messages', (world) =>
  (world.persona === 'busy' ? [maintenance, ...powerAlarms(world)] : []).map(
    (draft, index): Message => ({
      ...draft,
      notifyRecordUserId: Number(world.mobile) * 1000 + index,
      status: 'UN_READ',
      sendTime: world.createdAt - (index + 1) * 3_600_000,
    }),
  ),
)

export const payInfoNoticesOf = perWorld('payInfoNotices', (world): PayInfoNotice[] =>
  (world.persona === 'busy' ? ['微信收款', '支付宝收款'] : []).map((basePayInfoName) => ({
    title: '进件审核通过',
    context: '您提交的进件资料已通过审核，请尽快完成签约。',
    basePayInfoName,
    storeName: '万家优选',
  })),
)
