/*
 * Checks which stored card fills the form for each channel, and how a mobile number is grouped for
 * display.
 */
import { expect, test } from 'vitest'
import type { CashoutAccount } from '@/api/finance/cashout'
import { accountsAt, cardEntryOf, groupedMobile } from './accountEntries'

test("the form starts from the channel's last card; one of WeChat is always private", () => {
  const card = { cashoutAccountType: 'BANK_CARD', bankCardType: 'PUBLIC', bankNo: null } as const
  const stored: CashoutAccount[] = [
    { ...card, orgAccountType: 'wxpay', accountNo: '1' },
    { ...card, orgAccountType: 'wxpay', accountNo: '2', bankInstName: '4767', bankReservedPhone: '139' },
    { ...card, orgAccountType: 'alipay', accountNo: '3', bankInstName: '某村镇银行' },
  ]
  // WeChat takes record 2, not 1, and turns its PUBLIC into PRIVATE; a null `bankNo` becomes an
  // empty text. Alipay keeps PUBLIC.
  expect([cardEntryOf(accountsAt('wxpay', stored)), cardEntryOf(accountsAt('alipay', stored))]).toMatchObject([
    { accountNo: '2', bankCardType: 'PRIVATE', bankInstText: '大同银行', bankReservedPhone: '139', bankNo: '' },
    { accountNo: '3', bankCardType: 'PUBLIC', bankInstText: '某村镇银行' },
  ])
})

// Without its dashes the first has 11 digits starting with 1. The second also has 11, but starts
// with 8.
test.each([
  ['138-0000-0001', '138 0000 0001'],
  ['+85261234567', '+85261234567'],
])('the number %s is shown as %s', (mobile, shown) => {
  expect(groupedMobile(mobile)).toBe(shown)
})
