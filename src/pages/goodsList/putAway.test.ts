import { expect, test } from 'vitest'
import { changesOf, objectionTo, without, withTerms } from './putAway'

test.each([
  ['3.50', '', /^$/],
  ['9999', '9999', /^$/],
  ['0', '5', /价格区间/],
  ['.', '5', /价格区间/],
  ['', '10000', /价格区间/],
  ['3', '10000', /容量设置/],
])('the price "%s" with the capacity "%s"', (price, capacity, objection) => {
  expect(objectionTo([{ goods: { skuId: 1 }, price, capacity }])).toMatch(objection)
})

test('goods put on sale are charged at the typed price; left off sale, they are not charged', () => {
  const chosen = [1, 2, 3].map((skuId) => ({ skuId, skuGroupId: 7, price: 2 }))
  const missing = chosen.slice(1)
  const drafts = missing.map((goods) => ({ goods, price: '4.50', capacity: '6' }))
  const changes = changesOf(drafts, [{ skuId: 3, skuGroupId: 8 }])
  expect(changes.map(({ type }) => type)).toEqual(['PUT_AWAY', 'UPDATE'])
  expect(withTerms(chosen, changes).map(({ price }) => price)).toEqual([2, 4.5, 4.5])
  expect(without(chosen, missing)).toEqual([chosen[0]])
})
