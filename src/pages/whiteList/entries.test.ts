/*
 * Checks which typed prices are turned down: "0.00" counts as zero, a missing price gets the same
 * message, and fields that belong to the other price kind are ignored, even if they are zero or
 * reversed.
 */
import { expect, test } from 'vitest'
import { priceComplaint } from './entries'

const NOT_ABOVE_ZERO = '设置价格需＞0！'

test.each([
  ['FIXED_PRICE', '0.00', '1', '2', NOT_ABOVE_ZERO],
  ['FIXED_PRICE', '6', '8', '5', undefined],
  ['FIXED_PRICE', '6', '0', '5', undefined],
  ['RANGE_RANGE', '6', '', '', NOT_ABOVE_ZERO],
  ['RANGE_RANGE', '', '0', '5', NOT_ABOVE_ZERO],
  ['RANGE_RANGE', '0', '5', '', undefined],
  ['RANGE_RANGE', '', '10', '9', '最低价不能高于最高价！'],
] as const)('%s typed as "%s", "%s" to "%s": %s', (kind, fixPrice, minPrice, maxPrice, complaint) => {
  expect(priceComplaint(kind, { fixPrice, minPrice, maxPrice })).toBe(complaint)
})
