/*
 * Tests cash-outs over HTTP, from the code that confirms them to the receipt of an offline
 * transfer. The helper signs in and returns ready-made calls for the WeChat balance, which the
 * tests combine in different orders. Refusals are told apart by their messages.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { apiConfig } from '../../http'
import { balanceOf } from '../../records/finance'
import { signIn } from '../../testing'

const { app } = apiConfig

// One test sets the clock ahead; this gives the real one back even if that test fails.
afterEach(() => void vi.useRealTimers())

async function merchant(mobile = '13800000001', organizationId = 2000) {
  const { who, get, post } = await signIn(mobile, organizationId)
  const options = async () =>
    (await get(`${app}/cashoutAccount/getEnableCashout?organizationId=${organizationId}&accountType=wxpay`)).data
  // The options name the stored card, whose two ids every cash-out here sends.
  const { orgAccountId, cashoutAccountId } = (await options()).BANK_CARD
  return {
    get,
    post,
    options,
    cardId: cashoutAccountId,
    balance: () => balanceOf(who, 'wxpay'),
    askForCode: () =>
      get(`${app}/pay/safeVerification/sendSafeVerificationCode?mobile=${mobile}&userAreaType=CHINA_MAINLAND`),
    // The fields come last, so a test can replace the code or the ids.
    cashOut: (fields: object) =>
      post(`${app}/organizationAccount/startCashout`, { orgAccountId, cashoutAccountId, code: '1234', ...fields }),
  }
}

test('a code has to be asked for, and allows one cash-out', async () => {
  const { askForCode, cashOut, balance } = await merchant()
  const before = balance()
  const outcomes = [await cashOut({ amount: 100 })]
  await askForCode()
  // 20,000.01 yuan is one cent above the card's maximum. Neither the wrong code nor the refused
  // amount uses the code up, so the third try succeeds and the fourth finds it spent.
  for (const fields of [{ code: '4321' }, { amount: 20_000.01 }, {}, {}])
    outcomes.push(await cashOut({ amount: 100, ...fields }))
  expect(outcomes.map(({ message }) => message)).toEqual([
    '验证码已失效，请重新获取',
    '验证码错误',
    '提现金额超出范围',
    '操作成功',
    '验证码已失效，请重新获取',
  ])
  // Five tries, one booking: 9,900 cents paid out and a fee of 100.
  expect(before - balance()).toBe(10_000)
})

test('unpaid fees block a cash-out', async () => {
  const { askForCode, cashOut } = await merchant('13800000004', 2100)
  await askForCode()
  expect((await cashOut({ amount: 100 })).message).toBe('存在未缴清的费用，暂不支持提现')
})

test('an offline transfer needs a real branch, leaves it on record, and later has its receipt', async () => {
  const { get, options, cardId, askForCode, cashOut } = await merchant()
  const [{ branchName, branchCode }] = (await get(`${app}/bankInfo/getBankInfoList?regionCode=419001&bankCode=1001`))
    .data
  // bankCode carries the code of the region here; the bank is that of the stored card. 5,000 yuan
  // is the least that an offline transfer allows.
  const transfer = { isOfflineCashout: true, dependentCashoutAccountId: cardId, amount: 5000, bankCode: '419001' }
  await askForCode()
  // Without a branch code the name is compared with the one remembered on the card, and there is
  // none yet.
  expect((await cashOut({ ...transfer, accountBankBranchName: branchName })).message).toBe('开户行支行不正确')
  const { data: id } = await cashOut({
    ...transfer,
    accountBankBranchName: branchName,
    accountBankBranchCode: branchCode,
  })
  expect((await options()).FINANCIAL_TRANSFER.bankBranchName).toBe('招商银行济源市分行营业部')

  const receipt = async () => (await get(`${app}/organizationAccount/getReceiptInfo?cashoutRecordId=${id}`)).data
  expect(await receipt()).toBeNull()
  // The 30 seconds after which a new cash-out counts as arrived.
  vi.setSystemTime(Date.now() + 30_000)
  expect((await receipt()).receiptMessage).toContain('8866')
})
