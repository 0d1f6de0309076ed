/*
 * Checks how a counted stock is compared, sent, searched for and turned into a percentage, mostly
 * at the edges: zero, negative, missing and numeric strings.
 */
import { expect, test } from 'vitest'
import { countEntries, countPercentage, countTag, matchesSearch } from './stockCount'

// The tag shows count minus stock without its sign, so 0 against -2 is a surplus of 2. A count of
// 0 is a real entry, while null means nothing was entered and gives no tag.
test.each([
  [0, 5, { type: 'danger', text: '亏 5' }],
  [5, 3, { type: 'success', text: '盈 2' }],
  [0, -2, { type: 'success', text: '盈 2' }],
  [4, null, { type: 'success', text: '盈 4' }],
  [3, 3, undefined],
  [null, 3, undefined],
])('a count of %s against a stock of %s', (count, recorded, tag) => {
  expect(countTag(count, recorded)).toEqual(tag)
})

test('a negative or missing stock that nobody counted is sent as 0', () => {
  const entries = countEntries([{ skuId: 1, stock: -2 }, { skuId: 2 }, { skuId: 3, stock: 4 }])
  expect(entries.map(({ skuNum }) => skuNum)).toEqual([0, 0, 4])
})

test.each([
  [{}, true],
  [{ skuName: '柠檬', barcode: '' }, true],
  [{ skuName: '', barcode: '6901' }, true],
  [{ barcode: '690' }, false],
  [{ skuName: '绿茶', barcode: '6901' }, false],
])('the search %o', (search, isFound) => {
  expect(matchesSearch({ skuName: '冰柠檬茶', barcode: '6901' }, search)).toBe(isFound)
})

// 201 of 20,000 is exactly 1.005 percent, which a plain toFixed(2) would print as 1.00. A zero on
// either side gives 0 even if the other is missing.
test.each([
  [3, 4, 0, '75'],
  ['7', '8', 2, '87.50'],
  [201, 20_000, 2, '1.01'],
  [5, 0, 2, '0'],
  ['0', null, 0, '0'],
  [5, null, 0, '-'],
  [undefined, null, 2, '-'],
])('a stock of %s against %s, to %i places, is %s percent', (machineStock, skuStock, places, text) =>
  expect(countPercentage({ machineStock, skuStock }, places)).toBe(text),
)
