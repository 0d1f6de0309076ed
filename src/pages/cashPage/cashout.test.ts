/*
 * Checks the rules of a cash-out from the typed amount to the finished request, along with the
 * bank names and the list of places that its forms offer. Tables of cases pair each channel and
 * kind with amounts on both sides of a limit, so a changed limit shows up as one failing row.
 */
import { expect, test } from 'vitest'
import { cashoutBankName } from '@/api/finance/banks'
import {
  allThatGoes,
  bankComplaint,
  correctedAmount,
  destinationsOf,
  type OpeningBank,
  obstacleOf,
  rangeComplaint,
  requestOf,
} from './cashout'
import { ProvinceCityList } from './provinceCityList'

// A card's 25000 stays as typed although 20000 is all that can go, since the limit while typing is
// then the balance alone. "800." keeps its dot because the text is only replaced when its number
// is too high. A balance of -3 counts as 0.
test.each([
  ['wxpay', 'own', 1200, '800', '500', '500'],
  ['wxpay', 'own', 300, '800', '300', '300'],
  ['wxpay', 'card', 30_000.5, '25000', '25000', '20000'],
  ['wxpay', 'offline', 30_000.5, '40000', '30000.5', '30000.5'],
  ['alipay', 'own', 60_000, '800.', '800.', '50000'],
  ['alipay', 'card', -3, '-1.239', '0', '0'],
] as const)(
  '%s to %s with a balance of %d: "%s" becomes "%s", and all is "%s"',
  (channel, kind, balance, typed, kept, all) => {
    const way = { channel, kind }
    expect([correctedAmount(typed, way, balance), allThatGoes(way, balance)]).toEqual([kept, all])
  },
)

// Alipay's card has two rows because an amount below 10 gets a message of its own. The range of
// 900 to 80000 is passed in each row, but only the offline transfer heeds it.
test.each([
  ['wxpay', 'own', [1, 500], [0.99, 500.01], '¥1 ～ ¥500'],
  ['wxpay', 'card', [1, 20_000], [0.5, 20_000.01], '¥1 ～ ¥20000'],
  ['wxpay', 'offline', [900, 80_000], [899.99, 80_000.01], '¥ 900 ～ ¥80000'],
  ['alipay', 'own', [1, 50_000], [0.99, 50_000.01], '¥1 ～ ¥50000'],
  ['alipay', 'card', [10], [9.99], '¥10 ～ ¥50000'],
  ['alipay', 'card', [50_000], [50_000.01], '¥1 ～ ¥50000'],
] as const)('%s to %s takes %j and refuses %j', (channel, kind, taken, refused, range) => {
  const complaint = (amount: number) =>
    rangeComplaint(amount, { channel, kind }, { minAmount: '900', maxAmount: '80000' })
  for (const amount of taken) expect(complaint(amount)).toBeUndefined()
  for (const amount of refused) expect(complaint(amount)).toBe(`提现区间请在${range}之间`)
})

// The first options lack an offline transfer and give two answers. In the second, WeChat has no
// entry and counts as not set up, while an empty `FINANCIAL_TRANSFER` is enough to put the third
// destination there.
test('a destination says why it can not be chosen, and the offline transfer is only there if it is offered', () => {
  const obstacles = (options: object) => destinationsOf('wxpay', options).map(obstacleOf)
  expect(
    obstacles({ WECHAT: { cashoutAccountEnableState: 'LIMIT' }, BANK_CARD: { cashoutAccountEnableState: 'ENABLE' } }),
  ).toEqual(['已到达转账额度上限，请选择其余提现方式', undefined])
  expect(
    obstacles({ BANK_CARD: { cashoutAccountEnableState: 'DISABLE_NO_CASHOUT_INFO' }, FINANCIAL_TRANSFER: {} }),
  ).toEqual([
    '提现信息未配置，请先配置提现信息',
    '提现信息未配置，请先配置提现信息',
    '未配置微信银行卡提现信息，请先配置微信银行卡提现信息！',
  ])
})

test('an offline transfer goes to the branch on record until that is turned down', () => {
  const offline = { kind: 'offline', name: '', account: { orgAccountId: 1, bankBranchName: '老支行' } } as const
  const untouched: OpeningBank = { isChanged: false, regionCode: '', branchCode: '', branchName: '' }
  const chosen = { isChanged: true, regionCode: '130100', branchCode: '07', branchName: '新支行' }
  // In turn: the recorded branch stands, it is turned down with nothing chosen, a region is chosen
  // without a branch, and both are chosen.
  const banks = [untouched, { ...untouched, isChanged: true }, { ...chosen, branchName: '' }, chosen]
  expect(banks.map((bank) => bankComplaint(offline, bank))).toEqual([
    undefined,
    '请选择开户省市',
    '请选择开户行支行',
    undefined,
  ])

  // The offline account has no `cashoutAccountId` of its own, so that stays null and the dependent
  // id is the card's 12.
  const common = {
    orgAccountId: 1,
    cashoutAccountId: null,
    dependentCashoutAccountId: 12,
    amount: 5000,
    isOfflineCashout: true,
  }
  expect([untouched, chosen].map((bank) => requestOf(offline, 5000, bank, { cashoutAccountId: 12 }))).toEqual([
    { ...common, accountBankBranchCode: '', accountBankBranchName: '老支行', bankCode: '' },
    { ...common, accountBankBranchCode: '07', accountBankBranchName: '新支行', bankCode: '130100' },
  ])
})

// A code without a name, a bank's name in place of its code, and null all give an empty text.
test("a card's bank is named by WeChat's code, but for two that have merged", () => {
  expect(['1002', '4756', '4767', '杭州银行', null].map(cashoutBankName)).toEqual(['工商银行', '', '山西银行', '', ''])
})

test('every place directly under a mainland province can be chosen, and a municipality as it is', () => {
  const citiesIn = (name: string) =>
    ProvinceCityList.find(({ text }) => text === name)?.children?.map(({ text }) => text)
  expect(ProvinceCityList).toHaveLength(31)
  // An empty list, not a missing one: the municipality is there but has nothing below it to
  // choose.
  expect(citiesIn('重庆市')).toEqual([])
  expect(citiesIn('湖北省')?.slice(-5)).toEqual(['恩施土家族苗族自治州', '仙桃市', '潜江市', '天门市', '神农架林区'])
  const cities = ProvinceCityList.flatMap(({ children = [] }) => children)
  // Places have no level below them, not even an empty list, and no grouping heading stands among
  // them as if it were a place.
  expect(cities.filter(({ text, children }) => children || text.includes('直辖'))).toEqual([])
})
