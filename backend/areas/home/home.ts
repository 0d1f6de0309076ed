/*
 * Serves the counts, sales figures, to-do list and banners of the home tab. A request is first
 * turned into a caller, and the `visible...` helpers narrow the records to that caller before they
 * are counted or summed. Figures are worked out afresh for each request, and no handler here
 * changes a record. Amounts stay in the stored unit until `yuan` converts them for the reply.
 */
import dayjs from 'dayjs'
import type { Activity, CabinetCounts, SalesFigures, TodoItem } from '../../../src/api/home/home'
import { formatdate } from '../../../src/utils/dates'
import { apiConfig, area, type Caller, caller, localUrl, ok } from '../../http'
import { cabinetCounts, visibleCabinets } from '../../records/cabinets'
import { unpaidTotal } from '../../records/fees'
import { ownRechargeAccount } from '../../records/finance'
import { yuan } from '../../records/goods'
import { visibleApplications } from '../../records/modeling'
import {
  createdIn,
  hasOpenAnomaly,
  hasOpenComplaint,
  isLongUnpaid,
  isNoPurchase,
  type Order,
  salesOf,
  visibleOrders,
} from '../../records/orders'
import { awaitsMerchant, visibleWorkOrders } from '../../records/workOrders'
import { activities } from './activities'

const { app, reporter } = apiConfig

/**
 * The test sees only the orders that `visibleOrders` lets through, so two callers may get
 * different counts from one world.
 */
const countOrders = (who: Caller, test: (order: Order) => boolean) => visibleOrders(who).filter(test).length

/**
 * Gathers the items in a fixed order, which is also their order in the reply. A scene with nothing
 * to do is left out rather than sent with a zero, so a caller with no work gets an empty list.
 */
function todoItems(who: Caller) {
  const items: TodoItem[] = []
  const { organizationName } = who.organization
  // Every item carries the creation time of the world, so `lastUpdateTime` doesn't move when a
  // count changes.
  const add = (todoItemSubCode: TodoItem['todoItemSubCode'], paramsMap: TodoItem['paramsMap']) =>
    items.push({ todoItemSubCode, paramsMap, organizationName, lastUpdateTime: formatdate(who.world.createdAt) })

  // The orders tab opens on those that nobody has begun to handle, so only these are counted.
  const complaintOrderNum = countOrders(who, (order) => order.complaintStatus === 'TODO')
  if (complaintOrderNum > 0) add('COMPLAINT_ORDER_TODO_SCENE', { complaintOrderNum })
  const abnormalOrderNum = countOrders(who, (order) => order.anomalyStatus === 'TODO')
  if (abnormalOrderNum > 0) add('ABNORMAL_ORDER_TODO_SCENE', { abnormalOrderNum })
  const workOrderNum = visibleWorkOrders(who).filter(awaitsMerchant).length
  if (workOrderNum > 0) add('WORK_ORDER_TODO_SCENE', { workOrderNum })
  // Converted before the test, so the amount that is compared with zero is the one that is sent.
  const unpaidTotalAmount = yuan(unpaidTotal(who))
  if (unpaidTotalAmount > 0) add('UNPAID_AMOUNT_TODO_SCENE', { unpaidTotalAmount })
  const account = ownRechargeAccount(who)
  // A caller without an account of its own gets no item. Both sides are in the stored unit, and a
  // balance equal to the limit doesn't warn: with a limit of 5000, 4999 adds the item and 5000
  // doesn't.
  if (account && account.balance < account.warningLimit)
    add('RECHARGE_ACCOUNT_TODO_SCENE', { balance: yuan(account.balance) })
  return items
}

// The home tab asks for most of these whatever the user's rights, so those need none.
export const calls = area()
  .post(`${app}/companyMachine/getHomePage`, (c) => ok<CabinetCounts>(c, cabinetCounts(visibleCabinets(caller(c)))))
  .post(`${reporter}/reporter/getFirstDataStatisticsByApp`, async (c) => {
    const orders = visibleOrders(caller(c))
    const { startTime, endTime } = await c.req.json<{ startTime: number; endTime: number }>()
    // One call to `salesOf` over the same filtered orders gives all three figures, so total, count
    // and average agree with each other.
    const { amount, count, perOrder } = salesOf(orders.filter((order) => createdIn(order, startTime, endTime)))
    return ok<SalesFigures>(c, {
      saleTotalAmount: yuan(amount),
      saleOrderTotalNum: count,
      perOrderAmount: yuan(perOrder),
    })
  })
  .get(`${reporter}/reporter/statisticsAbnormalTotalNum`, (c) =>
    ok<{ abnormalOrderTotalNum: number }>(c, { abnormalOrderTotalNum: countOrders(caller(c), hasOpenAnomaly) }),
  )
  .get(`${reporter}/reporter/statisticsComplaintTotalNum`, (c) =>
    ok<{ complaintOrderTotalNum: number }>(c, { complaintOrderTotalNum: countOrders(caller(c), hasOpenComplaint) }),
  )
  .get(`${app}/orderApp/unpay/unpayOrderCountForDay3`, (c) => ok<number>(c, countOrders(caller(c), isLongUnpaid)))
  .get(`${reporter}/reporter/queryNotShoppingTotalNum`, (c) => {
    // Midnight in the server's time zone, taken anew on each request, so the count starts again
    // each day without a reset.
    const midnight = dayjs().startOf('day').valueOf()
    const isCounted = (order: Order) => isNoPurchase(order) && createdIn(order, midnight)
    return ok<number>(c, countOrders(caller(c, 'index_notShopping_data'), isCounted))
  })
  .get(`${app}/skuAuditBus/getSkuAuditNumForCompany`, (c) =>
    ok<number>(c, visibleApplications(caller(c)).filter((each) => !each.isRead).length),
  )
  .get(`${app}/app/todo/getTodoItemList`, (c) => ok<TodoItem[]>(c, todoItems(caller(c, 'index_todo_list'))))
  .get(`${app}/platformActivity/listPlatformActivity`, (c) => {
    // Any persona but `busy` gets an empty list, not a refusal.
    const offered = caller(c).world.persona === 'busy' ? activities : []
    const banners = offered.map(({ activityId }) => ({
      activityId,
      h5Path: localUrl(c, `/activities/${activityId}`),
      activityMaterialUrl: localUrl(c, `/activities/${activityId}/banner.svg`),
    }))
    return ok<Activity[]>(c, banners)
  })
