/*
 * Checks the text of a price range: two decimals, zero or null as an open end, and nothing for a
 * reversed or fully open range.
 */
import { expect, test } from 'vitest'
import { ruleLine } from './reasons'

test.each([
  [2.5, 4, '价格区间: 2.50~4.00'],
  ['10', '9.5', ''],
  [4, 0, '价格区间: ≥4.00'],
  [null, 4, '价格区间: ≤4.00'],
  [0, 0, ''],
])('a range from %s to %s reads "%s"', (minPrice, maxPrice, line) =>
  expect(ruleLine({ policyDetailType: 'RANGE_RANGE', minPrice, maxPrice })).toBe(line),
)
