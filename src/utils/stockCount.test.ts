import { expect, test } from 'vitest'
import { countEntries, countTag, matchesSearch } from './stockCount'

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
