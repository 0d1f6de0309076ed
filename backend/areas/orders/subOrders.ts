/*
 * Shows the sub-orders of an order in two layouts, closes those that are open to it and completes
 * failed refunds. The list of closable steps and the closing itself share closable and closingId,
 * so an id that was offered is understood when it comes back. Both changing calls go through all
 * their refusals before they touch the order. They then leave the change of state to the order
 * book's functions.
 */
import type { Context } from 'hono'
import type * as api from '../../../src/api/orders/orderDetail'
import { formatdate } from '../../../src/utils/dates'
import { apiConfig, area, done, type Env, ok, Refusal } from '../../http'
import { codesOf, dictionaries } from '../../records/dictionaries'
import { yuan } from '../../records/goods'
import { amountOf, closeSubOrders, isOpen, isOwed, orderIdIn, setState, settleWith } from '../../records/orderBook'
import { hasOpenAnomaly, type Order, type SubOrder } from '../../records/orders'
import { inAnyList, noteBy, orderOf, refuseDuringAudit } from './access'
import { itemRows, stepGoodsRows } from './goodsRows'

const { app } = apiConfig

export function refuseLateRefund(order: Order) {
  if (order.isPastRefundWindow) throw new Refusal(41050, '交易已超过可退款期限')
}

const hasFailed = (step: SubOrder) => step.state === 'REFUND_FAIL'

/**
 * A step is closable while it is owed. One whose agreement succeeded is closable as long as the
 * order's anomaly is open, and no longer once that is dealt with.
 */
const closable = (order: Order) =>
  order.subOrders.filter((step) => isOwed(step) || (step.state === 'AGREEMENT_SUCCESS' && hasOpenAnomaly(order)))

/** An order that has only its purchase is closed as a whole, under the id 0. */
const closingId = (order: Order, step: SubOrder) => (order.subOrders.length === 1 ? 0 : step.subOrderId)

/**
 * The kind of the step decides two things together: the type inside the remark, and whether the
 * author's name goes under adjustUserName or closeUserName.
 */
function stepOf(order: Order, step: SubOrder): api.OrderStep {
  const { note, payId, kind } = step
  const type = kind === 'ADJUST' ? 'subUpdateOrderReason' : 'subCloseOrderReason'
  // Shown just for a failed refund. If the refund window has passed, that reason wins over the
  // balance.
  const refundMsg = order.isPastRefundWindow ? '交易已超过退款期限' : '账户余额不足'
  // The remark is a JSON text holding a list of one entry, not an object. Without a note it stays
  // undefined.
  return {
    subOrderId: step.subOrderId,
    amount: yuan(amountOf(step)),
    payStatus: step.state,
    orderPayIds: payId ? [payId] : null,
    remark: note && JSON.stringify([{ type, content: note.content, time: formatdate(note.time) }]),
    [kind === 'ADJUST' ? 'adjustUserName' : 'closeUserName']: note?.by,
    orderComplaintId: step.orderComplaintId,
    manualRefund: hasFailed(step)
      ? { refundInfoList: [{ payStatus: step.state, refundId: payId, ifType: order.ifType, refundMsg }] }
      : undefined,
  }
}

/** An order that was never amended or closed has no steps to show. */
function adjusted(c: Context<Env>) {
  const { order } = orderOf(c, c.req.param('orderId'), inAnyList('adjustDetails'))
  return { order, steps: order.subOrders.length > 1 ? order.subOrders : [] }
}

export const calls = area()
  .post(`${app}/orderApp/getSubOrderParamsList/:orderId`, (c) => {
    const { order, steps } = adjusted(c)
    // The status is the position of the state in the dictionary, counted from 1: the third code
    // gives 3, and a state that is not listed gives 0. The payment fields depend on payTime and
    // are null without it.
    return ok<api.SubOrder[]>(
      c,
      steps.map((step) => ({
        ...stepOf(order, step),
        subOrderCreateTypeEnum: step.kind,
        subOrderCloseTypeEnum: step.closeType,
        subOrderStatus: codesOf(dictionaries.r_order_pay_status).indexOf(step.state) + 1,
        orderItemParamsList: itemRows(c, step),
        thirdPayId: step.payTime ? [`9${step.subOrderId}`] : null,
        payTime: formatdate(step.payTime),
        payIfType: step.payTime ? order.ifType : null,
      })),
    )
  })
  .get(`${app}/orderApp/findAdjustSplitDetailsByApp/:orderId`, (c) => {
    const { order, steps } = adjusted(c)
    const records = steps.map((step) => ({ ...stepOf(order, step), appSaleDetailSkuInfoList: stepGoodsRows(c, step) }))
    // The purchase comes first and is dropped before the order is reversed; the other way round,
    // the last step would be lost. Purchase, A and B become B, A.
    return ok<api.OldSubOrder[]>(c, records.slice(1).reverse())
  })

  .get(`${app}/orderApp/findCloseOrderPagesByApp/:orderId`, (c) => {
    const { order } = orderOf(c)
    return ok<api.ClosableSubOrder[]>(
      c,
      closable(order).map((step) => ({
        subOrderId: closingId(order, step),
        payStatus: step.state,
        amount: yuan(amountOf(step)),
        paidAmount: 0,
        createTime: formatdate(step.createTime),
        appSkuInfos: stepGoodsRows(c, step),
      })),
    )
  })
  .post(`${app}/orderApp/closeOrdersByApp`, async (c) => {
    const { orderId, subOrderIds = [], closeRemark } = await c.req.json<api.OrderClosing>()
    const { who, order } = orderOf(c, orderId, inAnyList('close'))
    refuseDuringAudit(order)
    const note = noteBy(who, closeRemark)
    // Failed refunds can be closed here although the list of closable steps does not offer them.
    // The comparison is strict, so an order with a single sub-order needs the number 0, not the
    // text "0".
    const steps = [...closable(order), ...order.subOrders.filter(hasFailed)].filter((step) =>
      subOrderIds.includes(closingId(order, step)),
    )
    // Fewer steps than ids means that at least one can no longer be closed. Nothing is closed
    // then: of two ids with one still closable, neither goes through. An empty request is refused
    // as well.
    if (steps.length === 0 || steps.length < subOrderIds.length) throw new Refusal(40010, '订单状态已变更，不可关闭')
    const close = closeSubOrders(order, steps, 'CANCEL', note)
    // The status is read after the closing, so that its outcome counts. If the order is now
    // closed, its open complaints are settled with the same note.
    if (order.status === 'ORDER_CLOSE') settleWith(order, close, order.complaints.filter(isOpen), note)
    return done(c)
  })
  .post(`${app}/orderApp/manualRefund/:subOrderId`, async (c) => {
    const subOrderId = c.req.param('subOrderId')
    const { order } = orderOf(c, orderIdIn(subOrderId), inAnyList('adjustDetails'))
    // The body is plain text, not JSON, and has to repeat the id from the path.
    if ((await c.req.text()) !== subOrderId) throw new Refusal(400, '子订单编号不一致')
    // Only a refund in the failed state is found, so repeating the request after it went through
    // is refused.
    const step = order.subOrders.find((each) => each.subOrderId === subOrderId && hasFailed(each))
    if (!step) throw new Refusal(40010, '该订单没有失败的退款')
    // The window must be checked before the state changes, or a late refund would be recorded as
    // successful.
    refuseLateRefund(order)
    setState(order, step, 'REFUND_SUCCESS', Date.now())
    return done(c)
  })
