/*
 * Serves the paged order lists and the lookups that fill their filters. A list request starts from
 * the orders visible to the caller, passes them through isFound and the tab's own test, cuts out a
 * page and turns its orders into rows. The tests are built from small predicates in which a
 * missing filter lets everything through, so a new filter has to be joined with "and". The batch
 * reminder reuses isFound, inUnpaidList and row, and changes to these reach it too.
 */
import type { Context } from 'hono'
import type {
  AbnormalOrderQuery,
  ComplaintOrderQuery,
  MachineMatch,
  OrderPage,
  OrderQuery,
  OrderRow,
  SaleOrderQuery,
  UnpaidOrderQuery,
} from '../../../src/api/orders/order'
import { formatdate } from '../../../src/utils/dates'
import { apiConfig, area, caller, type Env, ok, paged } from '../../http'
import { matchesCabinet, visibleCabinets } from '../../records/cabinets'
import { yuan } from '../../records/goods'
import { createdIn, hasAnomaly, hasComplaint, isUnpaid, type Order, visibleOrders } from '../../records/orders'
import { goodsPictureUrl } from '../goods/pictures'
import { complaintStages } from './complaints'

const { app } = apiConfig

/**
 * Asks for the permission to the order tab as well as narrowing the orders. Without it the answer
 * has the code 403.
 */
const callersOrders = (c: Context<Env>) => visibleOrders(caller(c, 'tabbar_order_page'))

/** An empty choice narrows nothing. */
const among = <T>(chosen: T[] | undefined, ...own: (T | undefined)[]) =>
  !chosen?.length || chosen.some((each) => own.includes(each))

const inPeriod = (order: Order, query: OrderQuery) => createdIn(order, query.createStartTime, query.createEndTime)

/**
 * A missing name becomes the empty string, which every name includes, so it narrows nothing.
 */
const ofMerchant = (order: Order, name = '') => order.merchantName.includes(name)

/**
 * The conditions shared by all the lists. The order id must match in full; part of an id finds
 * nothing.
 */
export const isFound = (order: Order, { orderId, customerIdList, machineIdList }: OrderQuery) =>
  (!orderId || order.orderId === orderId) &&
  among(customerIdList, order.customerId) &&
  among(machineIdList, order.machineId)

/**
 * The lists name the phone field differently, so the caller chooses the key, and a row has just
 * that one.
 */
export function row(c: Context, order: Order, phoneField: 'phone' | 'mobile'): OrderRow {
  // New reminders are put at the front, so the first is the latest. Without any, the reminder
  // field stays undefined.
  const reminder = order.reminders[0]
  // The count adds up the lines: 2 of one goods and 1 of another give 3. A single unread complaint
  // sets msgReadStatus to NO; an order without complaints has YES.
  return {
    orderId: order.orderId,
    machineCode: order.machineCode,
    machineName: order.machineName,
    createTime: formatdate(order.createTime),
    status: order.status,
    payStatus: order.payStatus,
    orderCloseType: order.orderCloseType,
    paidAmount: yuan(order.paidAmount),
    orderTotalSkuNum: order.lines.reduce((sum, line) => sum + line.skuNum, 0),
    appSaleOrderSkuInfoList: order.lines.map(({ skuId, goods }) => ({
      skuId: String(skuId),
      url: goods && goodsPictureUrl(c, skuId),
    })),
    [phoneField]: order.phone,
    deductionType: isUnpaid(order) ? order.deductionType : undefined,
    orderNotifyMessagePageVO: reminder && {
      sentOrderType: reminder.sentOrderType,
      sendTime: formatdate(reminder.sendTime),
    },
    complaintStatus: order.complaintStatus,
    orderComplaintExtStatus: complaintStages[order.complaintStatus],
    msgReadStatus: order.complaints.some((complaint) => complaint.isUnread) ? 'NO' : 'YES',
    anomalyStatus: order.anomalyStatus,
    anomalyRecog: order.anomalyRecog,
    handleTime: formatdate(order.handleTime),
  }
}

const listOf =
  <Query extends OrderQuery>(
    belongs: (order: Order, query: Query) => boolean,
    phoneField: 'phone' | 'mobile' = 'phone',
  ) =>
  async (c: Context<Env>) => {
    const visible = callersOrders(c)
    const query = await c.req.json<Query>()
    // Filtering has to come before paging, so that the total counts all matches and pages are not
    // left with gaps.
    const page = paged(
      visible.filter((order) => isFound(order, query) && belongs(order, query)),
      query,
    )
    // Rows are built for the orders of the page alone, not for all matches.
    return ok<OrderPage>(c, { ...page, records: page.records.map((order) => row(c, order, phoneField)) })
  }

/**
 * The flag alone does not lift the period. It takes an order id or at least one customer as well.
 */
const overAllTime = (query: SaleOrderQuery) => query.queryAll && !!(query.orderId || query.customerIdList?.length)

/**
 * Searching over all time drops the period and nothing else; the other filters still apply.
 */
const inSaleList = (order: Order, query: SaleOrderQuery) =>
  (overAllTime(query) || inPeriod(order, query)) &&
  ofMerchant(order, query.merchantFuzzyName) &&
  among(query.orderPayStatusList, order.payStatus) &&
  among(query.orderRefundStatusList, order.refundStatus) &&
  among(query.orderStatusList, order.status) &&
  among(query.closeList, order.orderCloseType) &&
  among(query.orderCreatTypeList, order.createType)

const inComplaintList = (order: Order, query: ComplaintOrderQuery) =>
  hasComplaint(order) &&
  inPeriod(order, query) &&
  ofMerchant(order, query.merchantFuzzyName) &&
  among(query.complaintStatusList, order.complaintStatus)

/**
 * An order with the combined finding is also found under each half. The reverse does not hold:
 * choosing the combined finding leaves out an order that is only UNFRIENDLY.
 */
const anomaliesOf = ({ anomalyRecog }: Order) =>
  anomalyRecog === 'NOT_LISTED_UNFRIENDLY' ? [anomalyRecog, 'NOT_LISTED', 'UNFRIENDLY'] : [anomalyRecog]

const inAbnormalList = (order: Order, query: AbnormalOrderQuery) =>
  hasAnomaly(order) &&
  inPeriod(order, query) &&
  ofMerchant(order, query.merchantFuzzyName) &&
  among(query.orderAnomalyStatus, order.anomalyStatus) &&
  among(query.recogAnomalyList, ...anomaliesOf(order)) &&
  among(query.orderCreatTypeList, order.createType)

/**
 * Here the merchant's name arrives as appMerchantName. The batch reminder renames its own fields
 * to fit this query.
 */
export const inUnpaidList = (order: Order, query: UnpaidOrderQuery) =>
  isUnpaid(order) &&
  inPeriod(order, query) &&
  ofMerchant(order, query.appMerchantName) &&
  among(query.payStatusList, order.payStatus) &&
  among(query.deductionTypeList, order.deductionType) &&
  among(query.createTypeList, order.createType)

export const calls = area()
  .post(`${app}/orderApp/findAppSaleOrderPage`, listOf(inSaleList))
  .post(`${app}/orderApp/findAppComplaintOrderPage`, listOf(inComplaintList))
  .post(`${app}/orderApp/findAppAbnormalOrderPage`, listOf(inAbnormalList))
  .post(`${app}/orderApp/getUnPayOrderPages`, listOf(inUnpaidList, 'mobile'))
  .post(`${app}/orderApp/userComponent`, async (c) => {
    const visible = callersOrders(c)
    const { userQueryKey = '' } = await c.req.json<{ userQueryKey?: string }>()
    // The phone number must match in full. The set gives a customer with several orders once,
    // while a number shared by two customers gives both ids.
    const ids = new Set(visible.filter(({ phone }) => phone === userQueryKey).map((order) => order.customerId))
    return ok<{ customerId: number }[]>(
      c,
      [...ids].map((customerId) => ({ customerId })),
    )
  })
  .post(`${app}/orderApp/orderComponent`, async (c) => {
    const visible = callersOrders(c)
    const { orderQueryKey } = await c.req.json<{ orderQueryKey: string }>()
    // The key may be the order's own id or any of its payment ids. As the search stays within the
    // visible orders, the number of another company's order gives an empty list, not a refusal.
    const found = visible.filter((order) => [order.orderId, ...order.orderPayIds].includes(orderQueryKey))
    return ok<{ orderId: string }[]>(
      c,
      found.map(({ orderId }) => ({ orderId })),
    )
  })
  .get(`${app}/companyMachine/getMachineListByMachineKey`, (c) => {
    // Query values are text, so the flag is compared with 'false'. If it is absent, cabinets that
    // are not active stay in the result.
    const { machineKey, limit, isNeedNotValid } = c.req.query()
    // A limit of '20' cuts after 20 cabinets. An absent limit, one that is no number and '0' all
    // become undefined, which returns everything.
    const found = visibleCabinets(caller(c))
      .filter((cabinet) => matchesCabinet(cabinet, { machineKey }))
      .filter((cabinet) => isNeedNotValid !== 'false' || cabinet.operaStatus !== 'NOT_ACTIVE')
      .slice(0, Number(limit) || undefined)
    return ok<MachineMatch[]>(
      c,
      found.map(({ machineId, machineCode, machineName }) => ({ machineId, machineCode, machineName })),
    )
  })
