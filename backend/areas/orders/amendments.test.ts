/*
 * Plays the app against the backend: the page's own model turns loaded lines into a body, the body
 * is posted, and the amount that the page would show is compared with what the backend then
 * reports. The order in hand is the backend's own record, so its status and paidAmount can be read
 * straight after a request. Every draft loads the lines afresh, since a body names units that an
 * earlier amendment may have taken back.
 */
import { expect, test } from 'vitest'
import type { OrderAdjustment } from '../../../src/api/orders/amendment'
import type { OldOrderGoods } from '../../../src/api/orders/orderDetail'
import { orderLines } from '../../../src/areas/orders/orderLines'
import { adjustmentOf } from '../../../src/pages/orderAmend/adjustment'
import * as model from '../../../src/pages/orderAmend/lines'
import { subtract } from '../../../src/utils/money'
import { apiConfig } from '../../http'
import { cents } from '../../records/goods'
import { isUnpaid, type Order, visibleOrders } from '../../records/orders'
import { signIn } from '../../testing'

type Edit = (line: model.Line) => model.Line

/**
 * The cast hides a search without a match, which would only show when the order is first used.
 */
async function opened(isWanted: (order: Order) => unknown) {
  const { who, get, post } = await signIn('13800000001', 2000)
  const order = visibleOrders(who).find(isWanted) as Order
  const lines = async () =>
    model.linesOfOrder(orderLines((await get(`${apiConfig.app}/orderApp/getOrderItemList/${order.orderId}`)).data))

  /** What the app would send after this edit of the first goods, and the amount that it would show. */
  async function draft(edit: Edit) {
    const loaded = await lines()
    // Placeholders are parted from the goods before the edit, so the edit falls on the first real
    // goods and the placeholders go into the body on their own.
    const goodsList = loaded
      .filter((line) => !line.loaded.isPlaceholder)
      .map((line, place) => (place > 0 ? line : edit(line)))
    const abnormalArr = loaded.filter((line) => line.loaded.isPlaceholder)
    // No complaints and no anomaly are named, so the amendment has none to settle.
    const about = { ...order, orderComplaintIdList: [], anomalyType: null }
    const body = adjustmentOf({ goodsList, abnormalArr }, about, '备注') as OrderAdjustment
    return { body, shown: model.orderStatistics(goodsList).currentAmount }
  }
  const send = (body: unknown) => post(`${apiConfig.app}/orderApp/orderAdjustV2/sale`, body)
  return {
    order,
    draft,
    send,
    due: async () => model.orderStatistics(await lines()).currentAmount,
    oldGoods: async (): Promise<OldOrderGoods> =>
      (await get(`${apiConfig.app}/orderApp/getAppDiscountSkuAmountInfos/${order.orderId}`)).data,
  }
}

const mixedUp = (order: Order) => order.phone === '13900000004'
/**
 * Two more units and a refund of 1.5 in one body make the backend charge, and pay back, in the
 * same amendment.
 */
const raise: Edit = (line) => model.withRefund(model.withQuantity(line, line.skuNum + 2), 1.5)
const lower: Edit = (line) => model.withQuantity(line, line.skuNum - 1)

const unpaid = (order: Order) => order.payStatus === 'UN_PAY' && !order.isAccountClosed

test.each<[string, (order: Order) => unknown, Order['payStatus']]>([
  ['paid', mixedUp, 'PAY_SUCCESS'],
  ['discounted', (order) => order.subOrders[0].items.some((item) => item.discountAmount), 'PAY_SUCCESS'],
  ['abnormal', (order) => order.anomalyStatus === 'TODO', 'PAY_SUCCESS'],
  ['unpaid', unpaid, 'UN_PAY'],
  ['partly paid', (order) => order.payStatus === 'PAY_PART', 'PAY_PART'],
])('amended three times, a %s order comes to what the app showed each time', async (_, isWanted, payStatus) => {
  const { order, draft, send, due } = await opened(isWanted)
  const { paidAmount } = order
  // The quantity goes up by 2 and then down by 1 twice, so it ends where it began, while each step
  // builds on what the last one booked.
  for (const edit of [raise, lower, lower]) {
    const { body, shown } = await draft(edit)
    expect(await send(body)).toMatchObject({ code: 200 })
    expect([await due(), order.payStatus]).toEqual([shown, payStatus])
    // An unpaid order must keep the paidAmount noted before the loop. For the others it follows
    // the shown amount, compared in cents.
    expect(order.paidAmount).toBe(isUnpaid(order) ? paidAmount : cents(shown))
  }
})

test("an unpaid order's purchase, which an amendment charges anew, is no supplement", async () => {
  const { draft, send, due, oldGoods } = await opened(unpaid)
  const before = await due()
  const { body, shown } = await draft(raise)
  await send(body)
  // The difference to the amount before must be all that counts as additional, although the
  // purchase itself is charged again.
  expect(await oldGoods()).toMatchObject({ amount: shown, totalAdditionalAmount: subtract(shown, before) })
})

test('nothing is booked of a body that does not add up, and no unit is refunded twice', async () => {
  const { order, draft, send } = await opened(mixedUp)
  const { body } = await draft(lower)
  // The first three fail on a wrong amount, a wrong direction and a missing row. The last two are
  // identical: the first of them takes the unit back, so the second no longer finds it and gets
  // 40010.
  const bodies = [
    { ...body, adjustAmount: '5.01' },
    { ...body, adjustResult: 'PAY' },
    { ...body, orderAdjustItemBOList: body.orderAdjustItemBOList.slice(0, 1) },
    body,
    body,
  ]
  const codes = []
  // The bodies go one after another, because the last answer depends on the booking before it.
  for (const each of bodies) codes.push((await send(each)).code)
  expect([codes, order.subOrders.length]).toEqual([[400, 400, 400, 200, 40010], 2])
})
