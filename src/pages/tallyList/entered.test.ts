import { expect, test } from 'vitest'
import type { TallySku } from '@/api/replenishment'
import { deepCopy } from '@/utils/lists'
import { enteredIn, withEntered } from './entered'
import { type Mode, prepareLists, withGoods } from './lines'

const mode: Mode = { isFinalStock: false, isCounting: false, usesPickingLists: true }
const goods = (skuId: number, machineSkuStock: number): TallySku => ({
  skuId,
  skuName: `商品${skuId}`,
  operType: 'REPLENISHMENT',
  confirmReplenish: 3,
  machineSkuStock,
})

/** One line keeps its plan, one has another number, one is deleted and one added. */
function workedOn() {
  const planned = prepareLists([goods(1, 5), goods(2, 5), goods(3, 5)], mode)
  const lists = withEntered(planned, undefined, mode)
  const [first, second] = lists.REPLENISHMENT
  if (second) second.confirmReplenish = 11
  lists.REPLENISHMENT = withGoods(
    [first, second].flatMap((line) => line ?? []),
    [{ skuId: 4, skuName: '商品4' }],
    'REPLENISHMENT',
  )
  return { planned, lists }
}

const numbers = (lists: ReturnType<typeof prepareLists>) =>
  lists.REPLENISHMENT.map((line) => [line.skuId, line.confirmReplenish, line.machineSkuStock])

test('what was entered comes back after a restart, beside the stock of today', () => {
  const { planned, lists } = workedOn()
  const entered = deepCopy(enteredIn(lists, planned, mode))
  expect(withEntered(planned, entered, mode)).toEqual(lists)
  const today = prepareLists([goods(1, 4), goods(2, 4), goods(3, 4)], mode)
  expect(numbers(withEntered(today, entered, mode))).toEqual([
    [4, 1, 0],
    [1, 3, 4],
    [2, 11, 4],
  ])
})

test('a refill that was entered stays when its picking list has gone, and only that', () => {
  const { planned, lists } = workedOn()
  const left = withEntered(prepareLists([], mode), enteredIn(lists, planned, mode), mode)
  expect(left.REPLENISHMENT.map(({ skuId }) => skuId)).toEqual([4, 2])
})

test('nothing is left of untouched lists, or in the other way of entering', () => {
  const { planned, lists } = workedOn()
  expect(enteredIn(withEntered(planned, undefined, mode), planned, mode)).toBeUndefined()
  const finalStock = { ...mode, isFinalStock: true }
  expect(withEntered(planned, enteredIn(lists, planned, mode), finalStock)).toEqual(planned)
})
