/*
 * Tests how the lists of a picking list are built, edited and turned into changes to send. The
 * helpers start from a reply, as the page does, and `told` writes the resulting entries as short
 * strings, so an expected value shows kind, direction, goods and quantity at once.
 */
import { expect, test } from 'vitest'
import type { PickingListDetail, PickingListLine } from '@/api/stock/pickingList'
import { entriesOf, type Lists, listsOf, stateOf, withAdded, withChanged, without } from './lines'

const door = { machineId: 1, doorNum: 'DEFAULT_DOOR' }
/**
 * Suggests 5 but has 7 confirmed, so a result shows which of the two was used.
 */
const line = (skuId: number, fields?: Partial<PickingListLine>): PickingListLine => ({
  skuId,
  replenishmentType: 'REPLENISHMENT',
  operateType: 'REPLENISHMENT',
  suggestReplenish: 5,
  confirmReplenish: '7',
  ...fields,
})
const generated = (...lines: PickingListLine[]) => listsOf({ ...door, getReplenishmentDetailList: lines }, 'unlocked')
const goods = (...ids: number[]) => ids.map((skuId) => ({ skuId }))
const told = (loaded: Lists, lists?: Lists) =>
  lists &&
  entriesOf(loaded, lists).map((it) => `${it.operateSkuType} ${it.operateType} ${it.skuId}×${it.confirmReplenish}`)

// The type of the opener decides just where the reply has no status, as in the last row; the first
// is suggested although it was opened as type 2.
test.each<[Partial<PickingListDetail>, string, string]>([
  [{ replenishmentStatus: 'UNCONFIRMED' }, '2', 'suggested'],
  [{ replenishmentStatus: 'CONFIRMED', saveOrLock: 'LOCK' }, '1', 'locked'],
  [{ replenishmentStatus: 'CONFIRMED', saveOrLock: 'SAVE' }, '2', 'unlocked'],
  [{}, '1', 'suggested'],
])('%o opened as type %s is %s', (reply, type, state) => expect(stateOf({ ...door, ...reply }, type)).toBe(state))

test('a suggested list starts from its suggestions, of which none is sent below 1', () => {
  const lines = [line(1), line(2, { suggestReplenish: 0 }), line(3, { replenishmentType: null })]
  const lists = listsOf({ ...door, getReplenishmentDetailList: lines }, 'suggested')
  expect(told(lists, lists)).toEqual(['UPDATE_SKU REPLENISHMENT 1×5', 'UPDATE_SKU REPLENISHMENT 2×1'])
})

test('48 lines take two more, but not three; withdrawals are counted apart', () => {
  const loaded = generated(...Array.from({ length: 48 }, (_, index) => line(index)))
  expect(withAdded(loaded, loaded, 'REPLENISHMENT', goods(50, 51, 52))).toBeUndefined()
  expect(withAdded(loaded, loaded, 'REPLENISHMENT', goods(50, 51))?.REPLENISHMENT).toHaveLength(50)
  expect(withAdded(loaded, loaded, 'REMOVE_SKU', goods(50, 51, 52))?.REMOVE_SKU).toHaveLength(3)
})

test('a goods that returns has its loaded quantity; in the other list it is a new line', () => {
  const loaded = generated(line(1, { operateType: null }), line(2), line(3, { operateType: 'PUT_AWAY' }))
  // All three get 9, then 1 and 2 are taken out. Goods 1 returns as the loaded line with its 7,
  // while 3 keeps the 9. Goods 2 was not loaded among the withdrawals, so it starts there with 1
  // and is still a deletion in its old list.
  const emptied = without(withChanged(loaded, [1, 2, 3], { confirmReplenish: 9 }), [1, 2])
  const refilled = withAdded(emptied, loaded, 'REPLENISHMENT', goods(4, 1)) as Lists
  expect(told(loaded, withAdded(refilled, loaded, 'REMOVE_SKU', goods(2)))).toEqual([
    'ADD_SKU REPLENISHMENT 4×1',
    'UPDATE_SKU REPLENISHMENT 1×7',
    'UPDATE_SKU PUT_AWAY 3×9',
    'DEL_SKU REPLENISHMENT 2×7',
    'ADD_SKU REMOVE_SKU 2×1',
  ])
})
