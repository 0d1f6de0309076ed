/*
 * Builds the messages that a world holds. The drafts are collected organization by organization:
 * with the "busy" persona each one gets the fixed notices and its alarms, with another persona
 * just the alarms that groupScenes lists for its id. Alarms are drawn from the world's own
 * cabinets, orders and work orders, so their ids lead to those records, apart from one alarm with
 * a fixed cabinet. Times are given last, by position in the collected list, so the order in which
 * drafts are joined is also their order from newest to oldest.
 */
import type { MessageKind, NotifyMessage, Priority } from '../../../src/api/messages/message'
import { cabinetsOf } from '../../records/cabinets'
import { isNoPurchase, type Order, ordersOf } from '../../records/orders'
import { awaits, type WorkOrder, workOrdersOf } from '../../records/workOrders'
import type { OrganizationNode, World } from '../../world'

/**
 * The four omitted fields are not set by any draft, and the time is added by seedMessages once the
 * whole list is known.
 */
interface Draft extends Omit<NotifyMessage, 'notifyRecordUserId' | 'status' | 'sendTime' | 'alarmTime'> {
  kind: MessageKind
  /** Without one it is for everybody. */
  organization?: OrganizationNode
  /** Only those who have that cabinet in their range get it. */
  machineId?: number
  /** A path below `/local`. */
  picture?: string
}

/** Its cabinet is named by its place in the merchant's list. */
const cabinetScenes: [scenesCode: string, place: number, title: string, text: string][] = [
  ['POWER_FAILURE_NOTIFY', 4, '货柜断电告警', '已断电，请尽快检查电源'],
  ['MACHINE_OFFLINE_NOTIFY', 15, '货柜离线告警', '已离线超过30分钟'],
  ['MACHINE_LOCK_NOTIFY', 9, '货柜锁定告警', '已被平台锁定'],
  ['MACHINE_CAMERA_EXCEPTION_NOTIFY', 3, '主摄像头异常', '的主摄像头没有画面'],
  ['DOOR_LOCK_EXCEPTION_NOTIFY', 12, '门锁异常', '的门锁已掉线'],
  ['MACHINE_POWER_FAILURE_NOTIFY', 7, '货柜持续断电', '断电已超过24小时'],
  ['EXCEPTION_OPEN_DOOR_NOTIFY', 0, '异常开门告警', '在没有订单时被打开'],
  ['LONG_TIME_OPEN_DOOR_NOTIFY', 1, '长时间未关门', '开门已超过5分钟'],
  ['SALE_ORDER_NUM_ZERO', 5, '货柜昨日无销售', '昨日没有销售订单'],
  ['MACHINE_STOP_SELL_NOTIFY', 5, '货柜停售提醒', '已停止售卖'],
  ['MACHINE_DOOR_LOCK_EXCEPTION_NOTIFY', 14, '开门后落锁', '在开门时落了锁'],
  ['MACHINE_TEMP_WARN_NOTIFY', 0, '温度异常', '的温度高于设定值'],
  ['MULTI_NOSHOPPING_IN_MACHINE_ORDER_NOTIFY', 2, '货柜多次未购物', '今日多次开门未购物'],
  ['SHOPPING_CAMERA_OFFLINE', 3, '购物时摄像头离线', '的摄像头在购物过程中离线'],
  ['OPEN_LOCK_EXCEPTION', 12, '开锁失败', '多次开锁失败'],
  ['DOOR_SIGN_EXCEPTION', 14, '门磁信号异常', '的门磁信号异常'],
  ['GRAVITY_ASS_CAMERA_EXCEPTION', 14, '辅助摄像头异常', '的辅助摄像头没有画面'],
  ['REPLENISHMENT_NOTIFY', 1, '缺货提醒', '库存低于阈值，请及时补货'],
  ['MACHINE_FIRMWARE_NOTIFY', 6, '固件升级完成', '的固件已升级'],
]
/** So many of them are important. */
const IMPORTANT_SCENES = 7

const isAnomaly = (kind: Order['anomalyRecog']) => (order: Order) =>
  order.anomalyStatus === 'TODO' && order.anomalyRecog === kind

/**
 * The tests are independent of each other, so one order can serve for several scenes.
 */
const orderScenes: [scenesCode: string, title: string, isAbout: (order: Order) => boolean][] = [
  ['GUEST_LITIGATION_NOTIFY', '新的客诉订单', (order) => order.complaintStatus === 'TODO'],
  ['COMPLAIN_ORDER_NOTIFY ', '客诉处理提醒', (order) => order.complaintStatus === 'DOING'],
  ['UN_FRIEND_ORDER_NOTIFY', '非友好购物订单', isAnomaly('UNFRIENDLY')],
  ['UN_SELL_ORDER_NOTIFY', '未上架商品订单', isAnomaly('NOT_LISTED')],
  ['SHOPPING_NOTIFY', '购物异常订单', isAnomaly('BY_ABNORMAL')],
  ['MULTI_NOSHOPPING_IN_CUSTOM_ORDER_NOTIFY', '用户多次未购物', (order) => isNoPurchase(order) && !!order.phone],
  ['PAYMENT_RISK_CONTROL', '支付风控提醒', (order) => order.payStatus === 'PAY_FAIL'],
]

const workOrderScenes: [scenesCode: string, title: string, isAbout: (order: WorkOrder) => boolean][] = [
  ['MACHINE_WORK_ORDER_PAID_NOTIFY', '工单待支付', awaits.payment],
  ['MACHINE_WORK_ORDER_REJECTED_NOTIFY', '工单已驳回', awaits.correction],
  ['MACHINE_WORK_ORDER_ACCEPTED_NOTIFY', '工单待验收', awaits.check],
  ['MACHINE_WORK_ORDER_RETURN_PENDED_NOTIFY', '工单待退件', awaits.parts],
]

/** One of each scene for which the merchant has something to be alarmed about. */
function alarmsOf(world: World, organization: OrganizationNode): Draft[] {
  const { organizationId } = organization
  // The part that the alarms share. It adds the paragraph and the closing full stop, so a text
  // passed in must not end with one. The const assertion keeps the kind a literal, which a Draft
  // needs.
  const alarm = (priority: Priority, scenesCode: string, title: string, machineId: number, text: string) =>
    ({
      kind: 'BUSINESS_ALARM',
      organization,
      priority,
      scenesCode,
      title,
      machineId,
      content: `<p>${text}。</p>`,
    }) as const
  // The position in this filtered list is what the place in cabinetScenes refers to.
  const cabinets = cabinetsOf(world).filter((cabinet) => cabinet.organizationId === organizationId)

  const ofCabinets = cabinetScenes.flatMap(([scene, place, title, text], index): Draft[] => {
    // Places count from 0. A merchant with five cabinets has places 0 to 4 and gets eight of the
    // scenes; it takes sixteen cabinets to get them all, because the offline alarm asks for place
    // 15. A scene without its cabinet is left out.
    const cabinet = cabinets[place]
    if (!cabinet) return []
    const { machineId, machineCode, machineName } = cabinet
    // The index is the row in cabinetScenes, so moving a row can change its priority. Row 6,
    // EXCEPTION_OPEN_DOOR_NOTIFY, is the last important one.
    const priority = index < IMPORTANT_SCENES ? 'IMPORTANT_NOTICE' : 'GENERAL_NOTICE'
    const told = alarm(priority, scene, title, machineId, `${machineName}（<b>${machineCode}</b>）${text}`)
    return [{ ...told, busScenesType: 'MACHINE_NOTICE', extInfo: { machineId, machineCode } }]
  })
  const ofOrders = orderScenes.flatMap(([scene, title, isAbout]): Draft[] => {
    // The first match in the list's order is used, so a scene yields one message however many
    // orders fit. Orders name their organization as merchantId, work orders as organizationId.
    const order = ordersOf(world).find((each) => each.merchantId === organizationId && isAbout(each))
    if (!order) return []
    const { orderId, payStatus, phone, machineId } = order
    const told = alarm('GENERAL_NOTICE', scene, title, machineId, `请留意订单${orderId}`)
    return [{ ...told, busScenesType: 'ORDER_NOTICE', extInfo: { orderId, payStatus, phone } }]
  })
  const ofWorkOrders = workOrderScenes.flatMap(([scene, title, isAbout]): Draft[] => {
    const order = workOrdersOf(world).find((each) => each.organizationId === organizationId && isAbout(each))
    if (!order) return []
    const { id: workOrderId, subWorkOrderCode: workOrderCode, machineId } = order
    const told = alarm(
      'IMPORTANT_NOTICE',
      scene,
      title,
      machineId,
      `工单${workOrderCode}（${order.machineCode}）需要您处理`,
    )
    return [{ ...told, busScenesType: 'WORK_ORDER_NOTICE', extInfo: { workOrderId, workOrderCode } }]
  })
  // Depends on no record, so even an organization without cabinets or orders has one alarm. It
  // shares its scene code with the offline row of cabinetScenes.
  const ofOneGone: Draft = {
    ...alarm('IMPORTANT_NOTICE', 'MACHINE_OFFLINE_NOTIFY', '已退租货柜离线', 1, '货柜QM0000001已离线'),
    busScenesType: 'MACHINE_NOTICE',
    extInfo: { machineId: 1, machineCode: 'QM0000001' },
  }
  // The order matters twice. Work order alarms come first and so get the newest times, and a
  // search by scene code finds the offline alarm of a listed cabinet before the one of the
  // returned cabinet, which is then found just where place 15 is empty.
  return [...ofWorkOrders, ...ofOrders, ...ofCabinets, ofOneGone]
}

/**
 * The outcome of the audit is carried in extInfo; title and text have to be chosen to agree with
 * it.
 */
const licence = (
  organization: OrganizationNode,
  title: string,
  text: string,
  eventMaterialAuditStatus: string,
): Draft => ({
  kind: 'OTHER_NOTICE',
  organization,
  title,
  content: `<p>${text}</p>`,
  extInfo: { eventMaterialType: 'BUSINESS_CERTIFICATE', eventMaterialAuditStatus },
})

/**
 * The first three name no organization and so are for everybody, the last three are for the given
 * one.
 */
const noticesOf = (organization: OrganizationNode): Draft[] => [
  {
    kind: 'SYSTEM_NOTICE',
    title: '关于结算系统升级维护的通知',
    firstLevelTitle: '本周日凌晨暂停提现',
    content: '<p>结算系统将于<strong>本周日 02:00 至 04:00</strong> 升级维护，期间暂停提现，货柜售卖不受影响。</p>',
  },
  {
    kind: 'SYSTEM_NOTICE',
    title: '节假日售后值班安排',
    firstLevelTitle: '工单照常受理',
    content: '<p>节假日期间工单照常受理，上门时间顺延。</p>',
  },
  {
    kind: 'BRAND_PROMOTION_NOTICE',
    title: '新品陈列物料上新',
    content: '<p>层板卡与灯箱片现已开放申领。</p>',
    picture: '/activities/2/banner.svg',
    webUrl: 'https://www.quellmark.example/promotions/display',
  },
  licence(organization, '营业执照审核通过', '您提交的营业执照已通过审核。', 'PASS'),
  licence(organization, '营业执照审核未通过', '照片不清晰，请重新上传。', 'REJECT'),
  { kind: 'OTHER_NOTICE', organization, title: '对账单已生成', content: '<p>上月对账单已生成。</p>' },
]

/** What a few of the group's merchants are told, so that its notices lead from one organization to the next. */
const groupScenes: Record<number, string[] | undefined> = {
  1211: ['MACHINE_WORK_ORDER_PAID_NOTIFY'],
  1220: ['POWER_FAILURE_NOTIFY', 'EXCEPTION_OPEN_DOOR_NOTIFY'],
  710: ['MACHINE_OFFLINE_NOTIFY', 'UN_FRIEND_ORDER_NOTIFY'],
}

export function seedMessages(world: World) {
  const drafts = world.organizations.flatMap((organization) => {
    if (world.persona === 'busy') return [...noticesOf(organization), ...alarmsOf(world, organization)]
    const scenes = groupScenes[organization.organizationId] ?? []
    // An alarm that the organization's records do not yield is undefined here, and the empty list
    // makes flatMap drop it instead of leaving a hole.
    return scenes.flatMap((scene) => alarmsOf(world, organization).find((alarm) => alarm.scenesCode === scene) ?? [])
  })
  // Messages lie ten minutes apart, going back from the world's creation: index 0 is 10 minutes
  // before it, index 5 a full hour. With several organizations, the messages of the first are
  // therefore newer than those of the second.
  return drafts.map((draft, index) => ({ ...draft, time: world.createdAt - (index + 1) * 600_000 }))
}
