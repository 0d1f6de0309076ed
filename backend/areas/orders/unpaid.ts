// Many unpaid orders at once: the batch reminder and the analysis.
import dayjs from 'dayjs'
import type { Context } from 'hono'
import type { BatchOutcome, ReminderQuery, ReminderRow } from '../../../src/api/orders/reminder'
import type * as api from '../../../src/api/orders/unpaidAnalysis'
import { formatdate } from '../../../src/utils/dates'
import { groupBy } from '../../../src/utils/lists'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, caller, type Env, ok, paged, Refusal } from '../../http'
import { ownRechargeAccount } from '../../records/finance'
import { yuan } from '../../records/goods'
import { amountOf, isOwed, stepsOf, totalOf } from '../../records/orderBook'
import { isUnpaid, isUnpaidFor, type Order, visibleOrders } from '../../records/orders'
import { inUnpaidList, isFound, row } from './orders'
import { messageObjection, sendReminder } from './reminders'

const { app } = apiConfig

/**
 * Judges the order alone, not the account. A message marked ALLOW can therefore still be refused
 * for want of money.
 */
const smsStatusOf = (order: Order) => (messageObjection(order) ? 'NOT_ALLOW' : 'ALLOW')

function remindable(orders: Order[], query: ReminderQuery) {
  // Gives the fields the names that isFound and inUnpaidList read, so both work unchanged. The ids
  // in queryMerchantIdList are compared with machine ids.
  const asked = {
    ...query,
    machineIdList: query.queryMerchantIdList,
    createStartTime: query.startTime,
    createEndTime: query.endTime,
    appMerchantName: query.merchantName,
    deductionTypeList: query.orderDeductionTypeList,
    createTypeList: query.orderCreateTypeList,
  }
  // An order without a reminder counts as time 0, so it comes first in ascending order and last in
  // descending order.
  const timeOf = (order: Order) =>
    query.sortType === 'create_time' ? order.createTime : (order.reminders[0]?.sendTime ?? 0)
  // The filters make a new array, so sorting it leaves the list it came from in its order. Any
  // sortValue other than ASC sorts downwards.
  return orders
    .filter((order) => isFound(order, asked) && inUnpaidList(order, asked))
    .filter((order) => query.status === 'ALL' || query.status === smsStatusOf(order))
    .sort((a, b) => (timeOf(a) - timeOf(b)) * (query.sortValue === 'ASC' ? 1 : -1))
}

const analysed = (c: Context<Env>) => visibleOrders(caller(c, 'order_unpayed_analysis'))

/** The orders that were paid on that day, having been made before it. */
function paidLate(orders: Order[], daysAgo: number) {
  const day = dayjs().subtract(daysAgo, 'day')
  // The day runs from midnight to its last millisecond. For daysAgo 1 that is the whole of
  // yesterday, not the last 24 hours.
  const [start, end] = [day.startOf('day').valueOf(), day.endOf('day').valueOf()]
  // The payment of the purchase decides, not that of later steps. An order made at 23:50 and paid
  // at 00:10 counts for the second day; one made and paid on the same day does not. An unpaid
  // purchase has time 0 and falls outside.
  return orders.filter(
    ({ createTime, subOrders: [{ payTime = 0 }] }) => createTime < start && payTime >= start && payTime <= end,
  )
}

/**
 * Builds the handler for one ranking. The code forms the groups and the name is just for show,
 * taken from the first order of each group.
 */
const ranking = (dimensionOf: (order: Order) => [code: string, name: string]) => (c: Context<Env>) => {
  const groups = [...groupBy(analysed(c).filter(isUnpaid), (order) => dimensionOf(order)[0]).values()]
  // Groups of equal size keep their order, as the sort is stable. Cutting to 10 must follow the
  // sorting, or larger groups could be lost.
  const ranks = groups
    .sort((a, b) => b.length - a.length)
    .slice(0, 10)
    .map((orders) => {
      const [dimensionCode, dimensionName] = dimensionOf(orders[0])
      return { dimensionCode, dimensionName, unpayOrderCount: orders.length }
    })
  return ok<api.UnpaidRank[]>(c, ranks)
}

export const calls = area()
  .post(`${app}/orderNotifyApp/queryCanSentOrderPage`, async (c) => {
    const orders = visibleOrders(caller(c, 'order_batch_call'))
    const query = await c.req.json<ReminderQuery>()
    // Filtering and sorting cover all the orders before the page is cut, so the order holds across
    // pages.
    const page = paged(remindable(orders, query), query)
    const records = page.records.map((order) => {
      // The paid amount is taken out of the row, and the amount still owed goes in instead.
      const { paidAmount: _, ...listed } = row(c, order, 'mobile')
      const { doorNum, createType } = order
      // With a paid step of 900 and an owed one of 200, the amount is 200.
      const amount = yuan(totalOf(stepsOf(order).filter(isOwed), amountOf))
      const lastUrgedTime = formatdate(order.reminders[0]?.sendTime) || undefined
      return { ...listed, amount, doorNum, createType, lastUrgedTime, smsStatus: smsStatusOf(order) }
    })
    return ok<PageResult<ReminderRow>>(c, { ...page, records })
  })
  .post(`${app}/orderNotifyApp/sendUnpaidNotifyBatch`, async (c) => {
    const who = caller(c, 'order_batch_call')
    const { orderIdList = [] } = await c.req.json<{ orderIdList?: string[] }>()
    if (orderIdList.length === 0 || orderIdList.length > 50) throw new Refusal(400, '每次可催缴1至50条订单')
    // Stops the whole batch at once. Otherwise each order would be refused singly and the caller
    // would just see a count of failures.
    if (!ownRechargeAccount(who)) throw new Refusal(90020, '未开通储值账户')
    let successCount = 0
    // Goes through the visible orders rather than the ids, so an id that is given twice is sent
    // once and an order the caller cannot see is passed over.
    for (const order of visibleOrders(who).filter(({ orderId }) => orderIdList.includes(orderId))) {
      try {
        sendReminder(who, order)
        successCount++
      } catch (error) {
        // A refusal concerns one order, and the next one still gets its turn. Any other error ends
        // the request, though messages already sent stay sent.
        if (!(error instanceof Refusal)) throw error
      }
    }
    // Failures are whatever is left of the ids, including unknown and repeated ones: for A, A and
    // B with both orders sent, 2 succeed and 1 fails.
    return ok<BatchOutcome>(c, { successCount, failedCount: orderIdList.length - successCount })
  })

  .get(`${app}/orderApp/unpay/dataOverview`, (c) => {
    const orders = analysed(c)
    // Yesterday's late payments. The amount below adds up all that was paid on these orders,
    // supplements included.
    const receipts = paidLate(orders, 1)
    return ok<api.UnpaidOverview>(c, {
      deadlineTime: dayjs().format('YYYY-MM-DD'),
      totalOrderCount: orders.length,
      unpayOrderCount: orders.filter(isUnpaid).length,
      receiptOrderCount: receipts.length,
      receiptOrderAmount: yuan(receipts.reduce((sum, order) => sum + order.paidAmount, 0)),
    })
  })
  .post(`${app}/orderApp/unpay/dataAnalyse`, async (c) => {
    const orders = analysed(c)
    const { day } = await c.req.json<{ day: number }>()
    // The number must be one of these four; the text "7" is refused too, because the comparison is
    // strict.
    if (![3, 7, 30, 90].includes(day)) throw new Refusal(400, '统计天数不正确')
    const old = orders.filter((order) => isUnpaidFor(order, day))
    const automatic = old.filter((order) => order.deductionType === 'AUTO_RECOVERY').length
    // A count of 0 is sent as undefined. With 8 old orders that are all automatic, the first count
    // is 8 and the second is missing.
    return ok<api.UnpaidSplit>(c, {
      deadlineTime: dayjs().format('YYYY-MM-DD'),
      contractualUnpayOrderCount: automatic || undefined,
      nonContractualUnpayOrderCount: old.length - automatic || undefined,
    })
  })
  .get(`${app}/orderApp/unpay/receiptDataAnalyse`, (c) => {
    const orders = analysed(c)
    // The days run from the oldest to yesterday, and today is not among them. A day without late
    // payments still has its entry, with 0.
    const days = [7, 6, 5, 4, 3, 2, 1].map((daysAgo) => ({
      accountPeriod: dayjs().subtract(daysAgo, 'day').format('MM-DD'),
      receiptOrderCount: paidLate(orders, daysAgo).length,
    }))
    return ok<api.ReceiptDay[]>(c, days)
  })
  .get(
    `${app}/orderApp/unpay/machineTopAnalyse`,
    ranking((order) => [order.machineCode, order.machineName]),
  )
  .get(
    `${app}/orderApp/unpay/merchantTopAnalyse`,
    ranking((order) => [String(order.merchantId), order.merchantName]),
  )
