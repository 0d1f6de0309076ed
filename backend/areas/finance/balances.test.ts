/*
 * Tests the finance calls over HTTP against the records that they are computed from. Each test
 * signs in to organization 2000 and sets what the bills or balances report against a second
 * source: the lines that the app would show, the paid amounts of the orders, or the balance after
 * a known spending. Amounts given to the records are in cents, those in the replies in yuan.
 */
import { expect, test } from 'vitest'
import { sectionsOf } from '../../../src/pages/cashPage/billList/ledgers'
import { formatTime, getDate } from '../../../src/utils/dates'
import { add, subtract } from '../../../src/utils/money'
import { apiConfig } from '../../http'
import { balanceOf, spend } from '../../records/finance'
import { yuan } from '../../records/goods'
import { addAmendment, itemsOf, refund, totalOf } from '../../records/orderBook'
import { isSale, visibleOrders } from '../../records/orders'
import { signIn } from '../../testing'

const { app } = apiConfig

// The parameter completes both addresses, page and query, and an empty one also tells sectionsOf
// to lay the bill out as that of the funds.
test.each(['', 'Recharge'])('the lines that the app shows add up to their day: dailyBill/page%s', async (ledger) => {
  const { who, post } = await signIn('13800000001', 2000)
  // Both amounts leave the same balance, yet the SMS fee belongs on the stored value's bill and
  // the equipment on that of the funds, so either run has a spending of today to show.
  spend(who, 'rechargepay', 'smsFeeOut', 10)
  spend(who, 'rechargepay', 'equipOut', 8_000)
  const period = { startBillingDate: getDate(-3), endBillingDate: getDate(0) }
  const { records } = (await post(`${app}/dailyBill/page${ledger}`, period)).data
  // A day without entries gets no record, so four records mean that no day from getDate(-3) to
  // getDate(0) is empty.
  expect(records).toHaveLength(4)
  for (const { billingDate, totalIn, totalOut } of records) {
    const bill = (await post(`${app}/dailyBill/query${ledger}`, { billingDate })).data
    const sections = sectionsOf(bill, { isFunds: !ledger, isPartner: false })
    const sums = sections.map(({ lines }) => add(...lines.map(({ value }) => value)))
    // A side without entries is null in the list, and totalOut is negative there while the shown
    // lines add up to a positive sum.
    expect(sums).toEqual([totalIn ?? 0, Math.abs(totalOut ?? 0)])
  }
})

test('the bills hold what the orders have brought in, and a refund lowers the balance at once', async () => {
  const { who, post } = await signIn('13800000001', 2000)
  const orders = visibleOrders(who).filter(({ ifType }) => ifType === 'wxpay' || ifType === 'alipay')
  const days = new Set(orders.flatMap(({ subOrders }) => subOrders.flatMap(({ payTime }) => payTime ?? [])))
  let billed = 0
  // Many payment times fall on one day. The second Set keeps a day from being asked for, and
  // added, twice.
  for (const billingDate of new Set([...days].map((time) => formatTime(time, 'Y-M-D')))) {
    const { orderIn, orderOut } = (await post(`${app}/dailyBill/query`, { billingDate })).data
    billed = subtract(add(billed, orderIn), Math.abs(orderOut ?? 0))
  }
  expect(billed).toBe(yuan(totalOf(orders, (order) => order.paidAmount)))

  const order = orders.find((each) => isSale(each) && each.ifType === 'wxpay' && each.subOrders.length === 1)
  const unit = order && itemsOf(order)[0]
  if (!order || !unit) throw new Error('There is no plain sale')
  // Read before the refund and again straight after it, with no call in between that could bring
  // the balance up to date.
  const before = balanceOf(who, 'wxpay')
  addAmendment(order, [refund(unit, 100, 0)], 'REFUND_SUCCESS', { content: '', by: '', time: Date.now() })
  // One cent of the channel's fee comes back.
  expect(before - balanceOf(who, 'wxpay')).toBe(99)
})

test('a balance can be spent to the last cent and no further, and is shown to its owner alone', async () => {
  const { who, get, post } = await signIn('13800000001', 2000)
  // One cent more than the balance holds. The refusal must book nothing, or the next line could
  // not spend the full 150,000 cents.
  expect(() => spend(who, 'rechargepay', 'equipOut', 150_001)).toThrow('可用余额不足')
  spend(who, 'rechargepay', 'equipOut', 150_000)
  expect((await get(`${app}/rechargeAccount/query`)).data).toMatchObject({ hasAuth: true, balance: 0 })
  expect((await post(`${app}/dailyBill/query`, { billingDate: getDate(0) })).data.equipOut).toBe(-1500)
  expect((await get(`${app}/organizationAccount/queryByOrganizationId/2100`)).code).toBe(403)
})
