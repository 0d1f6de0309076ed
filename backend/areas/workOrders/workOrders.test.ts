/*
 * Signs in as a merchant's user and checks, through the calls themselves, that the statistics
 * agree with the filtered lists and that paying from a balance takes the right sum.
 */
import { expect, test } from 'vitest'
import { apiConfig } from '../../../src/utils/apiConfig'
import { balanceOf } from '../../records/finance'
import { signIn } from '../../testing'

const calls = `${apiConfig.app}/workerOrderNew`
const [UNPAID, PARTLY_PAID, SETTLED_OUTSIDE] = [4, 6, 15]

test('each count is that of its list, and "to pay" holds the partly paid ones too', async () => {
  const { get } = await signIn('13800000004', 2100)
  const listed = async (filter: string) => (await get(`${calls}/page?currentProcessing=0&${filter}`)).data
  // Both the order and the number of records matter here: exactly these two, the partly paid one
  // first.
  expect((await listed('payStatus=2')).records).toMatchObject([{ id: PARTLY_PAID }, { id: UNPAID }])
  expect((await get(`${calls}/getWorkOrderStatistic`)).data).toEqual({
    waitCheckCount: (await listed('statusToMerchant=2')).total,
    waitBackPartCount: (await listed('faultPartsStatus=1')).total,
    waitPayCount: 2,
    rejectCount: (await listed('statusToMerchant=5')).total,
  })
})

test('a balance pays what is left, once, and nothing that it can not cover', async () => {
  const { post, who } = await signIn('13800000004', 2100)
  const pay = async (subWorkOrderId: number) =>
    (await post(`${calls}/pay`, { subWorkOrderId, accountType: 'rechargepay' })).code
  // The calls run one after the other, left to right. The unpaid order is thus tried against the
  // full balance, and the last call meets an order that has just been paid.
  expect([await pay(UNPAID), await pay(SETTLED_OUTSIDE), await pay(PARTLY_PAID), await pay(PARTLY_PAID)]).toEqual([
    400, 400, 200, 400,
  ])
  // Only the partly paid order was charged, with the 2,990 still open: 3,680 - 2,990 leaves 690.
  expect(balanceOf(who, 'rechargepay')).toBe(3_680 - 2_990)
})
