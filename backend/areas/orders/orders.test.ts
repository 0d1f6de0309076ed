/*
 * Checks the order lists and the order lookup through the same calls that a client makes, against
 * the orders of the world that sign-in provides. The expectations rest on those orders: for each
 * filter value at least one must match and at least one must not.
 */
import { expect, test } from 'vitest'
import { apiConfig } from '../../http'
import { ordersOf } from '../../records/orders'
import { signIn } from '../../testing'

/**
 * Both tests share this sign-in, and who opens the records behind the calls.
 */
const { who, post } = await signIn('13800000002', 1200)
const ask = (call: string, query?: object) => post(`${apiConfig.app}/orderApp/${call}`, query)
const tenDaysAgo = Date.now() - 10 * 86_400_000
/**
 * The two bounds are equal but never sent together, as the test below sends one field at a time.
 * Each bound then cuts off a different side of the orders.
 */
const period = { createStartTime: tenDaysAgo, createEndTime: tenDaysAgo }

test.each(
  Object.entries({
    findAppSaleOrderPage: {
      ...period,
      customerIdList: [500_000],
      merchantFuzzyName: '滨江',
      orderPayStatusList: ['PAYING'],
      orderRefundStatusList: ['REFUND_FAIL'],
      orderStatusList: ['ORDER_CLOSE'],
      closeList: ['CANCEL'],
      orderCreatTypeList: ['CARD'],
    },
    findAppComplaintOrderPage: { merchantFuzzyName: '滨江', complaintStatusList: ['DONE'] },
    findAppAbnormalOrderPage: {
      ...period,
      merchantFuzzyName: '滨江',
      orderAnomalyStatus: ['DONE'],
      recogAnomalyList: ['BY_ABNORMAL'],
      orderCreatTypeList: ['WX_APPLETS'],
    },
    getUnPayOrderPages: {
      ...period,
      appMerchantName: '滨江',
      payStatusList: ['PAY_PART'],
      deductionTypeList: ['AUTO_RECOVERY'],
      createTypeList: ['WX_APPLETS'],
    },
  }),
)('every field narrows %s', async (call, fields) => {
  // The total without a filter is the yardstick for every field of this list.
  const all = (await ask(call)).data.total
  for (const [field, value] of Object.entries(fields)) {
    // A field that the backend ignored would give the full total and fail the second check. The
    // field's name is passed along so that a failure tells which one it was.
    const { total } = (await ask(call, { [field]: value })).data
    expect(total, field).toBeGreaterThan(0)
    expect(total, field).toBeLessThan(all)
  }
})

test("a payment number finds its order, but not another company's; staff without the tab find none", async () => {
  // The expected order comes straight from the records, and must have been paid so that there is a
  // payment number to look for.
  const paidTo = (merchantId: number) =>
    ordersOf(who.world).findLast((order) => order.merchantId === merchantId && order.paidAmount > 0)
  const find = (merchantId: number) => ask('orderComponent', { orderQueryKey: paidTo(merchantId)?.orderPayIds[0] })
  expect((await find(1220)).data).toEqual([{ orderId: paidTo(1220)?.orderId }])
  // The number belongs to an order in the same world, so the empty answer comes from what the
  // caller may see.
  expect((await find(710)).data).toEqual([])

  const staff = await signIn('13800000003', 2030)
  expect(await staff.post(`${apiConfig.app}/orderApp/findAppSaleOrderPage`)).toMatchObject({ code: 403 })
})
