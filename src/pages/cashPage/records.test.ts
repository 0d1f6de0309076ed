/*
 * Pins the edges of the two rules in `records`: the longest period and the shortest masked
 * account.
 */
import { expect, test } from 'vitest'
import { maskAccount, periodObjection } from './records'

// Counting both ends, 31 + 28 + 30 = 89 days pass; 31 March makes 90.
test.each([
  ['2026-01-01', true],
  ['2026-03-30', true],
  ['2026-03-31', false],
])('from 2026-01-01 to %s may be searched: %s', (last, isAllowed) => {
  expect(periodObjection(['2026-01-01', last]) === undefined).toBe(isAllowed)
})

test.each([
  ['123456', '123456'],
  ['1234567', '123****567'],
  [null, ''],
])('the account %s is shown as "%s"', (accountNo, shown) => {
  expect(maskAccount(accountNo)).toBe(shown)
})
