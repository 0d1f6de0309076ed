/*
 * Tests that what was entered in a tally outlasts a restart: `enteredIn` takes it out of the
 * lists, and `withEntered` lays it over freshly prepared ones. The tests vary what the lists are
 * prepared from, such as the stock, the picking list or the way of entering. `deepCopy` stands
 * between the two steps, so the restored lists can't lean on objects of the first ones.
 */
import { expect, test } from 'vitest'
import type { TallySku } from '@/api/door/replenishment'
import { deepCopy } from '@/utils/lists'
import { type Entered, enteredIn, withEntered } from './entered'
import { entering, type Lists, type Mode, prepareLists, withGoods } from './lines'

const mode: Mode = { isFinalStock: false, isCounting: false, usesPickingLists: true }
const goods = (machineSkuStock: number, fields: Partial<TallySku> = {}) =>
  [1, 2, 3].map((skuId) => ({ skuId, skuName: `商品${skuId}`, machineSkuStock, ...fields }))
const plan = (stock: number) => goods(stock, { operType: 'REPLENISHMENT', confirmReplenish: 3 })

/** The first line is as planned, the second has another number, the third is deleted, and a fourth added. */
function workedOn() {
  const planned = prepareLists(plan(5), mode)
  const lists = withEntered(planned, undefined, plan(5), mode)
  const kept = lists.REPLENISHMENT.slice(0, 2).map((line) => ({ ...line, confirmReplenish: line.skuId === 2 ? 11 : 3 }))
  lists.REPLENISHMENT = withGoods(kept, [{ skuId: 4, skuName: '商品4' }], 'REPLENISHMENT')
  // What was entered is the difference between the two lists, so `planned` has to be the state
  // before any of the edits above.
  return { planned, lists, entered: deepCopy(enteredIn(lists, planned, mode)) }
}

const told = ({ REPLENISHMENT }: Lists) =>
  REPLENISHMENT.map((line) => `${line.skuName}: ${line.machineSkuStock} + ${line.confirmReplenish} ${line.operType}`)

test('what was entered comes back after a restart', () => {
  const { planned, lists, entered } = workedOn()
  // Goods 3 must stay deleted although the plan still lists it.
  expect(withEntered(planned, entered, plan(5), mode)).toEqual(lists)
})

// With the plan still there, goods 1 shows the planned 3 beside the new stock. Without it, or with
// one that takes goods out, nothing entered holds goods 1 in the list and it drops out. Goods 2
// keeps its 11 throughout, and goods 4, which is in none of the rows, has a stock of 0.
test.each([
  ['on another day', plan(4), ['商品4: 0 + 1', '商品1: 4 + 3', '商品2: 4 + 11']],
  ['once the picking list has gone', goods(8), ['商品4: 0 + 1', '商品2: 8 + 11']],
  ['once the picking list has turned round', goods(8, { operType: 'REMOVE_SKU' }), ['商品4: 0 + 1', '商品2: 8 + 11']],
])('%s it stands beside the stock of then', (_, rows, expected) => {
  expect(told(withEntered(prepareLists(rows, mode), workedOn().entered, rows, mode))).toEqual(
    expected.map((line) => `${line} REPLENISHMENT`),
  )
})

// Goods 2 was entered as 9 beside a stock of 5. Beside 5 it shows the 9 again; beside 8 the 9 no
// longer fits, so the line shows 8 and is marked as outdated. An entry that has no stock to
// compare is treated the same way.
test.each([
  ['beside the same stock', 5, {}, '9'],
  ['beside another', 8, {}, '8 outdated'],
  ['without a stock of its own, as earlier versions kept it', 5, { machineSkuStock: undefined }, '5 outdated'],
])('final stock %s', (_, stock, kept, expected) => {
  const finalStock = { ...mode, isFinalStock: true }
  const listed = (stock: number) => prepareLists(goods(stock, { machineSkuReplenishFinalStock: stock }), finalStock)
  const restart = (stock: number, entered?: Entered) =>
    withEntered(listed(stock), deepCopy(entered), goods(stock), finalStock)
  const lists = listed(5)
  lists.REPLENISHMENT = lists.REPLENISHMENT.map((line) => ({
    ...line,
    ...(line.skuId === 2 && entering(line, 'machineSkuReplenishFinalStock', 9)),
  }))
  const entered = enteredIn(lists, listed(5), finalStock) as Entered
  // Goods 2 is the one line that was changed, so its entry is the first.
  Object.assign(entered.changed.REPLENISHMENT[0] ?? {}, kept)

  const once = restart(stock, entered)
  // The second restart begins with what the first one restored, so the outdated mark has to be
  // kept as well and not just worked out once.
  const twice = restart(stock, enteredIn(once, listed(stock), finalStock))
  for (const { REPLENISHMENT } of [once, twice])
    expect(
      REPLENISHMENT.map((line) => `${line.machineSkuReplenishFinalStock}${line.isOutdated ? ' outdated' : ''}`),
    ).toEqual([`${stock}`, expected, `${stock}`])
})

test('nothing is left of untouched lists, or in the other way of entering', () => {
  const { planned, entered } = workedOn()
  expect(enteredIn(withEntered(planned, undefined, [], mode), planned, mode)).toBeUndefined()
  // Quantities to add mean nothing in a list of final stocks, so the lists stay as planned.
  expect(withEntered(planned, entered, [], { ...mode, isFinalStock: true })).toEqual(planned)
})
