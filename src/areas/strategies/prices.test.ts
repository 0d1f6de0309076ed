/*
 * Checks how a stored price rule is shown, and what typed prices lead to: a complaint or the
 * values to send.
 */
import { expect, test } from 'vitest'
import { entryComplaint, entryPrices, priceText } from './prices'

// A bound of 0 or null is left open, and reversed bounds give no text. A fixed price ignores the
// bounds.
test.each([
  ['RANGE_RANGE', null, 5, '10', '￥5.00-10.00'],
  ['RANGE_RANGE', 3, 0, 12.5, '≤￥12.50'],
  ['RANGE_RANGE', null, 5, null, '≥￥5.00'],
  ['RANGE_RANGE', null, '10', '5', ''],
  ['FIXED_PRICE', '2.5', 5, 10, '￥2.50'],
  ['FIXED_PRICE', null, 5, 10, '￥-'],
] as const)('%s of %s, %s to %s reads "%s"', (policyDetailType, fixPrice, minPrice, maxPrice, text) => {
  expect(priceText({ policyDetailType, fixPrice, minPrice, maxPrice }, '￥', '-')).toBe(text)
})

// The outcome is a complaint or the fixed, lowest and highest price. Fields of the other kind
// become 0, as do empty ones, while a typed "0" stays as '0.00'. 10000 is cut to 9999.99.
test.each([
  ['FIXED_PRICE', '', '1', '2', '请输入价格！'],
  ['FIXED_PRICE', '0.', '', '', '请输入价格！'],
  ['FIXED_PRICE', '.', '', '', '请输入价格！'],
  ['RANGE_RANGE', '6', '0.00', '', '价格区间不得为空！'],
  ['RANGE_RANGE', '', '10', '9', '最低价不能高于最高价！'],
  ['FIXED_PRICE', '6', '8', '5', ['6.00', 0, 0]],
  ['FIXED_PRICE', '10000', '', '', ['9999.99', 0, 0]],
  ['RANGE_RANGE', '6', '5', '', [0, '5.00', 0]],
  ['RANGE_RANGE', '', '8', '0', [0, '8.00', '0.00']],
] as const)('%s typed as "%s", "%s" to "%s": %j', (kind, fixPrice, minPrice, maxPrice, outcome) => {
  const typed = { fixPrice, minPrice, maxPrice }
  expect(entryComplaint(kind, typed) ?? Object.values(entryPrices(kind, typed))).toEqual(outcome)
})
