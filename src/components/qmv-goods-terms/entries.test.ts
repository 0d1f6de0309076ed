/*
 * Checks the entries that put a goods on sale or take it off: their type, which price and capacity
 * win, and where the ranges end.
 */
import { expect, test } from 'vitest'
import { complaintAbout, putAwayEntry, unshelveEntry } from './entries'

const tea = { skuId: 7, skuName: '茶', skuGroupId: 1, price: '3.5' }
const sold = (skuGroupId: number | string) => [{ skuId: 7, skuGroupId, capacity: 12 }]

// 8.7 is cut to 8, and an emptied field falls back to the known value. The library '1' as text is
// the same as 1, so that goods is no takeover.
test.each([
  ['a new goods without a capacity', tea, {}, [], 'PUT_AWAY 3.5 0'],
  ['a new goods with one', { ...tea, capacity: 6 }, { price: '', capacity: '' }, [], 'PUT_AWAY 3.5 6'],
  ['sold from another library', { ...tea, capacity: 6 }, {}, sold(2), 'UPDATE 3.5 12'],
  ['sold from the same one', tea, {}, sold('1'), 'PUT_AWAY 3.5 12'],
  ['typed values win', tea, { price: '4.2', capacity: '8.7' }, sold(2), 'UPDATE 4.2 8'],
  ['a typed 0 wins', tea, { price: '0', capacity: '0' }, sold(2), 'UPDATE 0 0'],
])('entry of %s', (_, goods, typed, onSale, expected) => {
  const { type, price, capacity, skuGroupId } = putAwayEntry(goods, typed, onSale)
  // Even when taken over from library 2, the entry names the goods' own library, 1.
  expect([`${type} ${price} ${capacity}`, skuGroupId]).toEqual([expected, 1])
})

// Strict equality would also fail on a `skuName` that is present but undefined.
test('an unshelved goods goes without its name', () =>
  expect(unshelveEntry(tea)).toStrictEqual({ type: 'SOLD_OUT', skuId: 7, skuGroupId: 1, price: 3.5, capacity: 0 }))

// '.' becomes NaN, which fails every comparison and so lies outside both ranges.
test.each([
  [{ price: '0.01', capacity: '9999' }, undefined],
  [{ price: '9999', capacity: '0' }, undefined],
  [{ price: '0' }, '价格区间'],
  [{ price: '9999.01' }, '价格区间'],
  [{ price: '.' }, '价格区间'],
  [{ capacity: '10000' }, '容量设置'],
  [{ capacity: '.' }, '容量设置'],
])('typed %o: %s', (typed, complaint) =>
  expect(complaintAbout([putAwayEntry(tea, typed, [])], 1)).toEqual(complaint && expect.stringContaining(complaint)),
)
