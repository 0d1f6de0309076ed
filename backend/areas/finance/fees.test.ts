import { expect, test } from 'vitest'
import type { FeeItem, FeeStatement, UnpaidFee } from '../../../src/api/finance/fees'
import { getDate } from '../../../src/utils/dates'
import { sumOf } from '../../../src/utils/money'
import { apiConfig } from '../../http'
import { signIn } from '../../testing'
import { standIn } from './alipay'

async function debtor(mobile = '13800000009', organizationId = 2000) {
  const session = await signIn(mobile, organizationId)
  // The page size of 999 brings all records back in one reply, as a sum over a first page alone
  // would fall short.
  const post = (path: string, body: object) =>
    session.post(`${apiConfig.app}/${path}`, { organizationId, pageSize: 999, ...body })
  async function cards() {
    const { data } = await session.get(`${apiConfig.app}/feePayment/queryUnpaidtBusCodeByOrganizationId`)
    return Object.fromEntries(data.unPayedDetailList.map((fee: UnpaidFee) => [fee.busCode, fee.unpaidAmount]))
  }
  return { post, cards }
}

test.each([
  ['13800000009', 2000, { DEVICE_DEBT: 2400, RECOG_PAYMENT: 86.5, SERVICE_PAYMENT: 240 }],
  ['13800000004', 2100, { RECOG_PAYMENT: 86.5, SERVICE_PAYMENT: 240 }],
])('the lists behind each fee of %s, and its statements, add up to its cards', async (mobile, id, owed) => {
  const { post, cards } = await debtor(mobile, id)
  // A sum of 0 becomes undefined, and `toEqual` ignores undefined keys. So the second user, who
  // has no DEVICE_DEBT card, still matches an object that names all three codes.
  async function listed(...lists: [string, string?][]) {
    const replies = await Promise.all(lists.map(([path, feeCode]) => post(`feePayment/${path}`, { feeCode })))
    const items: FeeItem[] = replies.flatMap(({ data }) => data.records)
    return sumOf(items, (item) => item.unPayedAmount) || undefined
  }
  expect(await cards()).toEqual(owed)
  expect({
    DEVICE_DEBT: await listed(['queryDeviceDebtInfo']),
    RECOG_PAYMENT: await listed(['queryCommonFee', 'FEE_QMV_RECOG']),
    SERVICE_PAYMENT: await listed(
      ['querySimFee', 'FEE_SIM'],
      ['queryPlatformFee', 'FEE_PLATFORM'],
      ['queryCommonFee', 'FEE_PHONECHECK'],
    ),
  }).toEqual(owed)
  // The statements are summed over all codes at once: 2400 + 86.5 + 240 = 2726.5 for the first
  // user.
  const { data } = await post('feePaymentDetail/page', { startDate: getDate(-70), endDate: getDate(0) })
  expect(sumOf<FeeStatement>(data.records, (row) => row.unpaidAmount)).toBe(sumOf(Object.values(owed), Number))
})

test('only what is due can be paid, and only on the page that was opened last', async () => {
  const { post, cards } = await debtor()
  const start = (amount: number) =>
    post('onlinePaymentRecord/startDeviceDebtPayment', { amount, busCode: 'RECOG_PAYMENT', ifType: 'alipay' })
  const pay = async ({ data }: { data: { payUrl: string } }) =>
    (await standIn.request(data.payUrl.replace('/local/', '/'), { method: 'POST' })).text()

  expect((await start(0.01)).code).toBe(400)
  // The awaits run from left to right, so the second attempt starts after the first exists and
  // closes it.
  const [first, second] = [await start(86.5), await start(86.5)]
  expect(await pay(first)).toContain('交易已关闭')
  expect((await cards()).RECOG_PAYMENT).toBe(86.5)
  expect(await pay(second)).toContain('付款成功')
  expect(await cards()).toEqual({ DEVICE_DEBT: 2400, SERVICE_PAYMENT: 240 })
  // An amount of 0 now equals what is owed and passes the amount check; the refusal comes from the
  // fee no longer being listed.
  expect((await start(0)).message).toBe('该费用无需支付')
})
