/*
 * Checks that the different views of an order agree with each other and with its record, and that
 * closing, notifying and reading keep their limits. The helper signs in and hands out the
 * backend's own order records, so a test can post a call and then look at the same object for its
 * effect. Calls within a test are awaited in turn, as each answer depends on the state that the
 * last one left.
 */
import { expect, test } from 'vitest'
import type { OldOrderGoods, OrderAmounts } from '../../../src/api/orders/orderDetail'
import { orderLines } from '../../../src/areas/orders/orderLines'
import { subtract, sumOf } from '../../../src/utils/money'
import { apiConfig } from '../../http'
import { ownRechargeAccount } from '../../records/finance'
import { isSale, type Order, visibleOrders } from '../../records/orders'
import { signIn } from '../../testing'

async function merchant() {
  const { who, get, post } = await signIn('13800000001', 2000)
  const orders = visibleOrders(who)
  return {
    who,
    orders,
    // It returns the live record, not a copy, and the cast hides a search that finds nothing.
    find: (is: (order: Order) => unknown) => orders.find(is) as Order,
    get: (call: string) => get(`${apiConfig.app}/${call}`),
    post: (call: string, body?: unknown) => post(`${apiConfig.app}/${call}`, body),
  }
}

test('the items, the old rows and the payments of an order come to its amounts', async () => {
  const { orders, get, post } = await merchant()
  // The first twelve stand for plain orders; the rest are those with several sub-orders or that
  // aren't sales. The loop stops at 70 of them.
  const unusual = orders.filter((order, place) => place < 12 || order.subOrders.length > 1 || !isSale(order))
  for (const { orderId } of unusual.slice(0, 70)) {
    const lines = orderLines((await get(`orderApp/getOrderItemList/${orderId}`)).data)
    const amounts: OrderAmounts = (await post(`orderApp/getOrderInfoParams/${orderId}`)).data
    const old: OldOrderGoods = (await get(`orderApp/getAppDiscountSkuAmountInfos/${orderId}`)).data
    // Payments without a payTime are left out, and what was refunded is taken off the others
    // below.
    const paid = (amounts.orderPayInfoParamsList ?? []).filter((payment) => payment.payTime)
    // The orderId stands on both sides only so that a failure names its order.
    expect({
      orderId,
      merged: sumOf(lines, (line) => line.amount),
      flat: sumOf(old.appSaleDetailSkuInfoList ?? [], (row) => row.amount),
      paid: sumOf(paid, (payment) => subtract(payment.amount, payment.refundAmount)),
    }).toEqual({ orderId, merged: amounts.amount, flat: amounts.amount, paid: amounts.paidAmount })
  }
})

test('an order is a sale once the last of its unpaid supplements is closed, and none is closed twice', async () => {
  const { find, get, post } = await merchant()
  const order = find((each) => each.phone === '13900000002')
  // The number is copied before anything is closed, so the last line proves that closing unpaid
  // supplements leaves paidAmount alone.
  const { orderId, paidAmount } = order
  const [first, second] = (await get(`orderApp/findCloseOrderPagesByApp/${orderId}`)).data
  const close = (subOrderIds: unknown[]) => post('orderApp/closeOrdersByApp', { orderId, subOrderIds, closeRemark: '' })
  await close([first.subOrderId])
  // One closed id refuses the whole request, so the second supplement must still be open: the
  // order stays PAY_PART and the next close succeeds.
  expect(await close([first.subOrderId, second.subOrderId])).toMatchObject({ code: 40010 })
  expect(order.payStatus).toBe('PAY_PART')
  await close([second.subOrderId])
  expect(order).toMatchObject({ payStatus: 'PAY_SUCCESS', status: 'ORDER_SUCCESS', paidAmount })
})

test('a text message is charged once, and not sent for a marked order', async () => {
  const { who, find, post } = await merchant()
  const { orderId } = find((each) => each.phone === '13900000002')
  // Read anew on each call, since sending a message changes the account.
  const balance = () => ownRechargeAccount(who)?.balance ?? 0
  const before = balance()
  const send = async () => (await post('orderNotifyApp/sendUnpaidNotify', { orderId })).code
  await post('orderApp/unpay/markingExtInfo', { orderId, extInfo: '长期不支付' })
  const whileMarked = await send()
  await post('orderApp/unpay/removeMarkingExtInfo', { orderId })
  // The elements are evaluated from left to right, so both sends are over before the balance is
  // read. The marked attempt gets 40010, then one goes out and the repeat gets 50266: 5 is charged
  // once, not 10.
  expect([whileMarked, await send(), await send(), before - balance()]).toEqual([40010, 200, 50266, 5])
})

test("another merchant's order can't be read", async () => {
  const { who } = await signIn('13800000002', 1220)
  // The second sign-in uses the logins of the first one's world, with the same mobile but another
  // organization.
  const neighbour = await signIn('13800000002', 1211, { logins: who.world.logins })
  const address = `${apiConfig.app}/orderApp/findOrderUserInfoByApp/${visibleOrders(who)[0]?.orderId}`
  expect(await neighbour.get(address)).toMatchObject({ code: 40004 })
})
