/*
 * Gives a cabinet at most one work order, made from a short story. The story comes from a fault
 * its doors show or, for the busy persona, from its place in the list; a cabinet with neither gets
 * none. The story is laid over the defaults of a new work order, and its times are counted from
 * the day of the report. The steps are worked out last, from the finished state, and the list is
 * returned newest report first.
 */
import type { Random } from '../random'
import type { World } from '../world'
import { accountsOf } from './accounts'
import type { Cabinet } from './types/cabinet'
import type { Step, WorkOrder } from './types/workOrder'

const HOUR = 3_600_000
const DAY = 24 * HOUR

/**
 * Work orders share this object and the video, so a change made to either in place would show in
 * all that list it.
 */
const photo = { path: '/work-orders/photo.svg', fileType: 'image/svg+xml', size: 480 }
const video = { path: '/videos/fault.webm', fileType: 'video/webm', size: 52_000 }

/** What a work order is as it is submitted. */
export const freshState = (): Pick<
  WorkOrder,
  'statusToMerchant' | 'faultPartsStatus' | 'payStatus' | 'settlementType' | 'cost' | 'payments' | 'shipments'
> => ({
  statusToMerchant: 0,
  faultPartsStatus: 0,
  payStatus: 0,
  settlementType: 0,
  cost: 0,
  payments: [],
  shipments: [],
})

/**
 * Whatever a story sets replaces the default in the work order; daysAgo, paid and hasShipped are
 * only instructions for building it.
 */
interface Story extends Partial<WorkOrder> {
  faultDesc: string
  /**
   * May be a fraction: 0.1 is 2.4 hours before the world was created. It has to leave room for
   * what follows the report, up to 1.5 days for four steps, 2 for a payment and 3 for a shipment.
   */
  daysAgo: number
  /** What has been paid, and whether parts have been sent. */
  paid?: number
  hasShipped?: true
}

const accepted = { statusToMerchant: 3, satisfaction: 3 } as const

/** A broken main camera has had a visit that isn't paid yet, and a repair lock waits for the faulty part. */
function storyToldBy({ companyMachineStatusVOList: doors }: Cabinet): Story | undefined {
  // One such door is enough, and the lock is looked for first: a cabinet with both faults tells
  // only this story.
  if (doors.some((door) => door.operaStatus === 'AFTER_SALE_LOCK'))
    return {
      ...accepted,
      daysAgo: 18,
      faultType: [17, 171],
      faultDesc: '关门后门锁不落锁',
      resolvent: '已更换下锁，请寄回故障件',
      payStatus: 1,
      faultPartsStatus: 1,
    }
  if (doors.some((door) => door.machineException.includes('MACHINE-TOP-CAMERA-EXCEPTION')))
    return {
      ...accepted,
      daysAgo: 11,
      faultType: [17, 172],
      faultDesc: '主摄像头画面模糊',
      resolvent: '已清洁镜头并重新固定',
      payStatus: 2,
      cost: 18_000,
      costDesc: '保外上门维修费',
    }
  return undefined
}

/** By the cabinet's place in the list. */
const busyStories: Record<number, Story | undefined> = {
  0: { daysAgo: 0.1, faultDesc: '柜内照明不亮' },
  1: {
    daysAgo: 2,
    faultType: [16, 161],
    faultDesc: '压缩机异响，制冷变慢。'.padEnd(132, '夜间声音尤其明显，物业已经反映多次，柜内温度长期降不到设定值。'),
    statusToMerchant: 2,
    resolvent: '已更换压缩机减震垫并补充制冷剂',
    payStatus: 1,
    files: [photo, video],
  },
  2: { daysAgo: 1.5, faultDesc: '柜门玻璃起雾', doorNum: 2, statusToMerchant: 5, resolvent: '请补充起雾位置的近照' },
  4: { daysAgo: 3, faultDesc: '货柜无法上电', statusToMerchant: 1, files: [] },
  5: {
    ...accepted,
    daysAgo: 6,
    faultType: [16, 162],
    faultDesc: '柜门铰链断裂',
    resolvent: '已更换铰链',
    payStatus: 4,
    cost: 10_010,
    paid: 7_020,
    costDesc: '铰链及人工费',
  },
  6: {
    daysAgo: 30,
    faultType: [17, 173],
    faultDesc: '主控频繁离线',
    doorNum: '',
    statusToMerchant: 9,
    resolvent: '已更换主控',
    satisfaction: 4,
    suggestion: '上门很及时',
    payStatus: 3,
    cost: 26_000,
    paid: 26_000,
    costDesc: '主控及人工费',
    hasShipped: true,
  },
  14: {
    daysAgo: 8,
    faultDesc: '柜底漏水',
    statusToMerchant: 4,
    resolvent: '已疏通排水管',
    payStatus: 2,
    settlementType: 1,
    cost: 6_000,
  },
  15: { daysAgo: 20, faultDesc: '层架松动', statusToMerchant: 10 },
}

function stepsOf({ statusToMerchant: state, reportTime, resolvent }: Omit<WorkOrder, 'steps'>, by: Step['by']): Step[] {
  // Collected oldest first, since the times are counted from the position. State 0 stops at this
  // step.
  const taken: Omit<Step, 'time'>[] = [{ by, kind: '提交工单' }]
  if (state === 5) taken.push({ kind: '驳回工单', comment: resolvent })
  else if (state === 10) taken.push({ by, kind: '撤销工单', comment: '已自行解决' })
  else if (state > 0) taken.push({ kind: '受理工单', comment: '工程师将尽快与您联系' })
  // In state 5 the resolvent is the reason for the rejection and was used above, so it mustn't
  // count as a solution too.
  if (resolvent && state !== 5) taken.push({ kind: '解决工单', comment: resolvent })
  if ([3, 4, 9].includes(state)) taken.push({ by, kind: state === 4 ? '验收未通过' : '验收通过' })
  // Steps lie 12 hours apart and are turned round only once they have their times. State 3 with a
  // resolvent gives 0, 12, 24 and 36 hours, with the last one on top. The second and third agree
  // with suspendTime and completeTime, half a day and a day after the report, so change these
  // together.
  return taken.map((step, index) => ({ ...step, time: reportTime + index * 12 * HOUR })).reverse()
}

export function seedWorkOrders(world: World, cabinets: Cabinet[], random: Random): WorkOrder[] {
  // A world without accounts leaves both empty instead of failing.
  const { nickName = '', mobile = '' } = accountsOf(world)[0] ?? {}
  const orders = cabinets.flatMap((cabinet, place): WorkOrder[] => {
    // A fault on the cabinet wins over the story for its place, which is then not told at all.
    const told = storyToldBy(cabinet) ?? (world.persona === 'busy' ? busyStories[place] : undefined)
    if (!told) return []
    // These three are taken out here, or the spread below would carry them into the work order.
    const { daysAgo, paid, hasShipped, ...story } = told
    const { organizationId, organizationName, machineId, machineCode, addressDetail } = cabinet
    const reportTime = world.createdAt - daysAgo * DAY
    const later = (days: number) => reportTime + days * DAY
    // A rejected or withdrawn order gets a suspendTime and no completeTime, even where it has a
    // resolvent, as state 5 does.
    const isSuspended = story.statusToMerchant === 5 || story.statusToMerchant === 10
    const shipment = {
      expressCompany: 1,
      trackingNumber: 'SF1420558831907',
      addressee: '售后备件仓',
      comment: '故障主控一块',
    }
    // The order of the spreads matters: the fresh state comes first and the story last, so that
    // place 6 can blank doorNum and place 4 can empty files. The id follows the cabinet's place,
    // so ids are unique but have gaps: place 14 gets 15.
    const order: Omit<WorkOrder, 'steps'> = {
      ...freshState(),
      id: place + 1,
      subWorkOrderCode: `GD${random.between(10_000_000, 99_999_999)}`,
      organizationId,
      merchantName: organizationName,
      errorMerchantName: organizationName,
      machineId,
      machineCode,
      doorNum: 1,
      faultType: [16],
      reportUser: nickName,
      reportTime,
      contactName: nickName,
      contactPhone: mobile,
      regionCode: [330000, 330100],
      machineAddress: addressDetail,
      files: [photo],
      suspendTime: isSuspended ? later(0.5) : undefined,
      completeTime: story.resolvent && !isSuspended ? later(1) : undefined,
      payments: paid ? [{ amount: paid, time: later(2) }] : [],
      shipments: hasShipped ? [{ ...shipment, time: later(3), files: [photo, video] }] : [],
      ...story,
    }
    // Steps need the state and resolvent that the story has set, so they are added to the finished
    // order.
    return [{ ...order, steps: stepsOf(order, { nickName, mobile }) }]
  })
  return orders.sort((a, b) => b.reportTime - a.reportTime)
}
