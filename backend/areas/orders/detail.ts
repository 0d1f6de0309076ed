/*
 * Answers the requests about a single order: its detail, items, amounts, goods and customer, and
 * the blocking of that customer. Each handler first gets the order from orderOf, then derives its
 * answer from the order's steps (for money) and units (for goods). Amounts are added up in the
 * unit of the records and pass through yuan on their way out, so sums must be finished before
 * that. The blacklist is state held here, written by the blocking call and read by the customer
 * call.
 */
import type { Context } from 'hono'
import type * as api from '../../../src/api/orders/orderDetail'
import { formatdate } from '../../../src/utils/dates'
import { apiConfig, area, done, type Env, ok, Refusal } from '../../http'
import { cabinetsOf } from '../../records/cabinets'
import { yuan } from '../../records/goods'
import { amountOf, isOwed, isRefund, itemsOf, signed, stepsOf, totalOf, unitsAmong } from '../../records/orderBook'
import { hasAnomaly, hasComplaint, isUnpaid, type Order } from '../../records/orders'
import { perWorld } from '../../world'
import { inAnyList, noteBy, orderOf } from './access'
import { itemRows, orderGoodsRows } from './goodsRows'

const { app } = apiConfig

const AMENDMENTS_ALLOWED = 3
/**
 * Kept in the same unit as the order amounts, so it has to go through yuan before it is shown.
 */
export const MOST_TO_SUPPLEMENT = 20_000
/** Who pays by card is unknown to the platform. */
const NOBODY = -100

/**
 * The first step is not an amendment, hence the 1 taken off: one step leaves 3, three steps leave
 * 1, and five steps leave 0 rather than -1.
 */
export const amendmentsLeft = (order: Order) => Math.max(0, AMENDMENTS_ALLOWED - (stepsOf(order).length - 1))

const blacklistOf = perWorld('blacklist', () => new Set<string>())
/**
 * A block holds for one merchant and one customer. The space keeps the two ids apart: 12 and 3
 * give "12 3", while 1 and 23 give "1 23".
 */
const blacklistKey = (order: Order) => `${order.merchantId} ${order.customerId}`
/**
 * The customer call hands out this id and the blocking call compares against it, so both must go
 * on using the same function.
 */
const userIdOf = (order: Order) => (order.ifType === 'qinlincardpay' ? NOBODY : order.customerId)

/**
 * Builds the handler for one tab. An order that exists but fails the tab's test is refused as if
 * it did not exist.
 */
const detailOf = (belongs: (order: Order) => boolean) => (c: Context<Env>) => {
  const { who, order } = orderOf(c)
  if (!belongs(order)) throw new Refusal(40004, '订单不存在')
  const { orderId, machineId, machineCode, machineName, merchantId, createType, status, payStatus } = order
  // One item with a promotion is enough, and it switches three fields of the answer together: the
  // invoice number and both flags.
  const isDiscounted = itemsOf(order).some((item) => item.promotionName)
  return ok<api.Order>(c, {
    ...{ orderId, machineId, machineCode, machineName, merchantId, createType, status, payStatus },
    doorNum: order.doorNum,
    doors: cabinetsOf(who.world).find((cabinet) => cabinet.machineId === machineId)?.doors,
    createTime: formatdate(order.createTime),
    payFailReason: payStatus === 'PAY_FAIL' ? '合约支付超时' : null,
    deductionType: isUnpaid(order) ? order.deductionType : null,
    payConfigType: 'QMV',
    paidAmount: yuan(order.paidAmount),
    orderPayIds: order.orderPayIds.length > 0 ? order.orderPayIds : null,
    invoiceOrderNo: isDiscounted ? `FP${orderId}` : undefined,
    isMarketing: isDiscounted,
    isMemberCard: isDiscounted,
    // The detail has another word than the lists for a complaint that is being dealt with.
    complaintStatus: order.complaintStatus === 'DOING' ? 'PROCESSING' : order.complaintStatus,
    isRepeatComplaint: order.complaints.some((each) => each.isRepeat) ? 'YES' : 'NO',
    anomalyStatus: order.anomalyStatus,
    anomalyRecog: order.anomalyRecog,
    anomalyType: hasAnomaly(order) ? order.anomalyRecog : undefined,
    handleTime: formatdate(order.handleTime),
    isExistAdjustInfo: order.subOrders.length > 1,
    marking: order.mark && 'WEAK_MARK',
    markingExtInfo: order.mark,
    allowOrderAdjustCount: amendmentsLeft(order),
    adjustMaxLimit: yuan(MOST_TO_SUPPLEMENT),
    appOrderRemarkList: order.remarks.map(({ type, content, time }) => ({
      orderRemarkType: type,
      remark: content,
      operAdjustTime: formatdate(time),
    })),
  })
}

/** A refund is shown with the payment of the unit that it is for. */
function paymentsOf(order: Order): api.OrderPayment[] {
  // The amount of a refund step is negative, so it is turned round here: -300 becomes 300. The
  // first refunding item of the step decides which unit the whole amount goes to.
  const refunds = stepsOf(order)
    .filter((step) => step.state === 'REFUND_SUCCESS')
    .map((step) => ({ amount: -amountOf(step), unit: step.items.find(isRefund)?.originalOrderItemId }))
  // Unpaid steps are listed along with paid ones. A refund is matched to its payment by prefix,
  // which relies on item ids beginning with the id of their sub-order. With a payment of 900 and a
  // refund of 300 for one of its units, the row has amount 900 and refundAmount 300. A refund
  // without a unit is added to no row.
  return stepsOf(order)
    .filter((step) => step.state === 'PAY_SUCCESS' || isOwed(step))
    .map((step) => ({
      ifType: order.ifType,
      amount: yuan(amountOf(step)),
      refundAmount: yuan(totalOf(refunds, ({ amount, unit }) => (unit?.startsWith(step.subOrderId) ? amount : 0))),
      payTime: formatdate(step.payTime) || null,
    }))
}

/**
 * Goods totals start from these units, so one that was taken back counts neither with its price
 * nor with its discount.
 */
const heldUnits = (order: Order) => unitsAmong(itemsOf(order)).filter((unit) => !unit.isTakenBack)

/**
 * The two sums have different sources: totalAmount is the price of the goods still held, amount is
 * the signed sum of the steps. Steps of 900 and -300 give an amount of 600.
 */
const totalsOf = (order: Order): api.OrderTotals => ({
  totalAmount: yuan(totalOf(heldUnits(order), ({ item }) => item.price)),
  amount: yuan(totalOf(stepsOf(order), amountOf)),
  paidAmount: yuan(order.paidAmount),
})

/** Where the purchase hadn't been paid, an amendment charges it anew, which adds nothing. */
function supplementsOf(order: Order) {
  const { items } = order.subOrders[0]
  // One cancelled item is enough for the whole value of the purchase to be taken off, including
  // the items that were not cancelled.
  const chargedAnew = items.some((item) => item.isCancelled) ? totalOf(items, signed) : 0
  // Refunds count as 0 here, or they would eat up the supplements charged by other steps.
  const charged = totalOf(stepsOf(order).slice(1), (step) => Math.max(0, amountOf(step)))
  // With a cancelled purchase of 900 and a later charge of 1200, the supplement is 300. A later
  // charge of 700 gives 0, not -200.
  return Math.max(0, charged - chargedAnew)
}

export const calls = area()
  .get(
    `${app}/orderApp/getAppSaleOrderInfo/:orderId`,
    detailOf(() => true),
  )
  .get(`${app}/orderApp/getAppComplaintOrderInfo/:orderId`, detailOf(hasComplaint))
  .get(`${app}/orderApp/getAppAbnormalOrderInfo/:orderId`, detailOf(hasAnomaly))

  .get(`${app}/orderApp/getOrderItemList/:orderId`, (c) =>
    ok<api.OrderItem[]>(
      c,
      stepsOf(orderOf(c).order).flatMap((step) => itemRows(c, step)),
    ),
  )
  .post(`${app}/orderApp/getOrderInfoParams/:orderId`, (c) => {
    const { order } = orderOf(c)
    return ok<api.OrderAmounts>(c, { ...totalsOf(order), orderPayInfoParamsList: paymentsOf(order) })
  })
  .get(`${app}/orderApp/getAppDiscountSkuAmountInfos/:orderId`, (c) => {
    const { order } = orderOf(c)
    // oldAmount takes in all units of the purchase, even those taken back since, whereas
    // totalAmount leaves these out. The refund is the sum of the negative steps alone: 900, 200
    // and -300 give 300.
    return ok<api.OldOrderGoods>(c, {
      ...totalsOf(order),
      appSaleDetailSkuInfoList: orderGoodsRows(c, order),
      adjustStatus: order.subOrders.length > 1 ? 'ADJUSTED' : 'NONE',
      oldAmount: yuan(totalOf(unitsAmong(order.subOrders[0].items), ({ item }) => item.price)),
      discountAmount: yuan(totalOf(heldUnits(order), ({ item }) => item.discountAmount)),
      totalAdditionalAmount: yuan(supplementsOf(order)),
      refundAmount: yuan(totalOf(stepsOf(order), (step) => Math.max(0, -amountOf(step)))),
      orderPayInfoList: paymentsOf(order),
    })
  })
  .get(`${app}/orderApp/getOrderSkuWeightDifference/:orderId`, (c) => {
    const { order } = orderOf(c)
    // Goes by the number of items in the purchase, not by later steps: 3 items give "-1560".
    return ok<{ weightDifference: string }>(c, { weightDifference: String(-520 * order.subOrders[0].items.length) })
  })

  .get(`${app}/orderApp/findOrderUserInfoByApp/:orderId`, (c) => {
    const { who, order } = orderOf(c)
    return ok<api.OrderUserInfo>(c, {
      userId: userIdOf(order),
      phone: order.phone,
      status: order.isAccountClosed ? 'UN_NORMAL' : 'NORMAL',
      isBlock: blacklistOf(who.world).has(blacklistKey(order)) ? 'BLOCK' : 'NOT_BLOCK',
    })
  })
  .post(`${app}/orderApp/blockUserByAppV2`, async (c) => {
    const { orderId, userId, block, remark } = await c.req.json<api.Blacklisting>()
    const { who, order } = orderOf(c, orderId, inAnyList('blockUser'))
    // The test for NOBODY has to stand on its own. For a card order userIdOf also gives NOBODY, so
    // a request that sends -100 would pass the comparison.
    if (userId === NOBODY || userId !== userIdOf(order)) throw new Refusal(400, '用户不存在')
    // A reason is demanded for blocking but not for lifting the block. This comes before the set
    // is changed, so a refused note leaves the blacklist as it was.
    noteBy(who, remark, { required: block === 'BLOCK' })
    // Whatever is not BLOCK lifts the block. Repeating either request changes nothing, as a set
    // holds a key once.
    blacklistOf(who.world)[block === 'BLOCK' ? 'add' : 'delete'](blacklistKey(order))
    return done(c)
  })
