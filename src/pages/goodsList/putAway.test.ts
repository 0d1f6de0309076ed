/*
 * Checks which typed prices and capacities draw a complaint, and how typed changes alter the goods
 * that a weighing cabinet charges for.
 */
import { expect, test } from 'vitest'
import { putAwayEntry, rangeComplaint } from '@/components/qmv-goods-terms/entries'
import { chargeable } from './putAway'

test.each([
  ['3.50', '', /^$/],
  ['9999', '9999', /^$/],
  ['0', '5', /价格区间/],
  ['.', '5', /价格区间/],
  ['', '10000', /价格区间/],
  ['3', '10000', /容量设置/],
])('the price "%s" with the capacity "%s"', (price, capacity, complaint) => {
  expect(rangeComplaint([putAwayEntry({ skuId: 1 }, { price, capacity }, [])]) ?? '').toMatch(complaint)
})

test('goods put on sale are charged at the typed price; left off sale, they are not charged', () => {
  const chosen = [1, 2, 3].map((skuId) => ({ skuId, skuGroupId: 7, price: 2 }))
  const missing = chosen.slice(1)
  // Goods 3 is already on sale from library 8, so choosing it from library 7 is an update. Goods 1
  // isn't missing and keeps its price of 2.
  const changes = missing.map((goods) => putAwayEntry(goods, { price: '4.50' }, [{ skuId: 3, skuGroupId: 8 }]))
  expect(changes.map(({ type }) => type)).toEqual(['PUT_AWAY', 'UPDATE'])
  expect(chargeable(chosen, missing, changes).map(({ price }) => price)).toEqual([2, 4.5, 4.5])
  expect(chargeable(chosen, missing, [])).toEqual([chosen[0]])
})
