/*
 * Checks the figures around the limits where their unit changes, mostly with figure and unit
 * joined as they are read.
 */
import { expect, test } from 'vitest'
import { inYi, splitPercents, unpaidRatio, yuanInWan } from './figures'

// The unit is chosen before rounding: 99,999,999 is below 1亿, so it stays in 万 and rounds up to
// 10,000.
test.each([
  [undefined, '0'],
  [9999, '9,999'],
  [1234.5678, '1,234.5678'],
  ['12350', '1.24万'],
  [99_999_999, '10,000万'],
  [100_000_000, '1亿'],
  [123_456_789, '1.2346亿'],
])('%s is shown as %s', (value, shown) => {
  expect(inYi(value).join('')).toBe(shown)
})

test.each([
  [null, '0.00'],
  ['1234.5', '1,234.50'],
  [12_350, '1.24万'],
])('%s yuan are shown as %s', (amount, shown) => expect(yuanInWan(amount).join('')).toBe(shown))

// 10,049 orders are shown as 1万 and counted as 10,000, so 100 unpaid reach a full 1%.
test.each([
  [25, 1000, '2.5%'],
  [1, 100, '1%'],
  [5, 1000, '5/千单'],
  [1, 1000, '1/千单'],
  [3, 100_000, '0.3/万单'],
  [100, 10_049, '1%'],
  [0, 50, '0%'],
  [3, 0, '0%'],
])('%i unpaid of %i orders are %s', (unpayOrderCount, totalOrderCount, shown) => {
  expect(unpaidRatio({ unpayOrderCount, totalOrderCount }).join('')).toBe(shown)
})

// The second share is 100 less the rounded first, 100 - 33.33 = 66.67, except without orders,
// where both are 0.
test.each([
  [1, 2, [33.33, 66.67]],
  [null, 5, [0, 100]],
  [0, 0, [0, 0]],
])('%s automatic and %s manual orders split as %j', (automatic, manual, percents) => {
  expect(splitPercents({ contractualUnpayOrderCount: automatic, nonContractualUnpayOrderCount: manual })).toEqual(
    percents,
  )
})
