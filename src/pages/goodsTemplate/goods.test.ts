/*
 * Checks which changes a template save sends, and how the goods of a door are merged into a
 * template with limited room.
 */
import { expect, test } from 'vitest'
import { changesBetween, withDoorGoods } from './goods'

const goods = (skuId: number, price = 3) => ({ skuId, price })

test.each([
  ['no change', [1, 2], [1, 2], 'EDIT 1, EDIT 2'],
  ['the removed come last, as loaded', [1, 2, 3], [4, 2], 'ADD 4, EDIT 2, DEL 1, DEL 3'],
  ['all removed', [1, 2], [], 'DEL 1, DEL 2'],
])('a save: %s', (_, loaded, edited, expected) => {
  const rows = (ids: number[]) => ids.map((skuId) => goods(skuId))
  const sent = changesBetween(rows(loaded), rows(edited))
  expect(sent.map(({ skuType, skuId }) => `${skuType.split('_')[0]} ${skuId}`).join(', ')).toBe(expected)
})

test('a row sends its terms and nothing else; a removed one those that it was loaded with', () => {
  const terms = { price: 4.5, capacity: 8, skuGroupId: 7, stockThreshold: 20 }
  const loaded = [1, 2].map((skuId) => ({ skuId, skuName: '矿泉水', ...terms }))
  // `skuName` is not sent. Goods 1 goes with its new price of 5, the removed goods 2 with its
  // loaded 4.5.
  expect(changesBetween(loaded, [{ ...loaded[0], skuId: 1, price: 5 }])).toEqual([
    { ...terms, skuId: 1, price: 5, skuType: 'EDIT_TEMPLATE_SKU' },
    { ...terms, skuId: 2, skuType: 'DEL_TEMPLATE_SKU' },
  ])
})

/**
 * Goods 2 is in both lists and takes the door's price of 9 instead of the template's 3.
 */
const merged = [goods(3, 9), goods(2, 9), goods(1)]

// The merge makes three goods: a limit of 3 just holds them, 2 gives nothing, and a missing or
// empty limit counts as none.
test.each([
  ['3', merged],
  ['2', undefined],
  [undefined, merged],
  ['', merged],
])("a door's goods win and come first, with room for %j", (most, expected) => {
  expect(withDoorGoods([goods(1), goods(2)], [goods(3, 9), goods(2, 9)], most)).toEqual(expected)
})
