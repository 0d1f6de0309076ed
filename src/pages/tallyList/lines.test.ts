/*
 * Runs the line logic on small goods rows and checks the results, from the first lists through
 * edits, one-fills and goods handed back to the entries of a submission. Rows mostly pass through
 * `prepareLists`, which gives them the defaults that the other functions rely on. Tests can share
 * rows because those functions return new lists or partial changes and leave their input as it
 * was.
 */
import { describe, expect, test } from 'vitest'
import type { TallySku } from '@/api/door/replenishment'
import { entriesOf, movedIn, objectionTo } from './entries'
import {
  entering,
  type Line,
  type Mode,
  oneFill,
  prepareLists,
  quantityField,
  unsalableNum,
  withGoods,
  withNewDetails,
  withUnsalable,
} from './lines'

const quantities: Mode = { isFinalStock: false, isCounting: false, usesPickingLists: true }
const finalStock: Mode = { ...quantities, isFinalStock: true }
const counting: Mode = { ...finalStock, isCounting: true }

const goods = (skuId: number, fields: Partial<TallySku> = {}) => ({ skuId, skuName: `商品${skuId}`, ...fields })
const putIn = (skuId: number, fields: Partial<TallySku> = {}) => goods(skuId, { operType: 'REPLENISHMENT', ...fields })
/**
 * With final stock every row lands in REPLENISHMENT whatever its direction, so there is a first
 * line for any fields.
 */
const line = (fields: Partial<TallySku>) => prepareLists([goods(1, fields)], finalStock).REPLENISHMENT[0] as Line
const ids = (lines: Line[]) => lines.map(({ skuId }) => skuId)

describe('the lists as first loaded', () => {
  // Goods 1 to 3 name their direction in `operType`, 4 in `replenishmentType`, which holds
  // although its `operType` is SOLD_OUT, 5 only in `operateType`, and 6 nowhere.
  const loaded = [
    putIn(1, { categoryMainId: 1 }),
    putIn(2, { categoryMainId: 2, confirmReplenish: 3 }),
    putIn(3, { categoryMainId: 1, confirmReplenish: 1 }),
    goods(4, { replenishmentType: 'REMOVE_SKU', operType: 'SOLD_OUT', categoryMainId: 3 }),
    goods(5, { operateType: 'REMOVE_SKU', categoryMainId: 3 }),
    goods(6, { categoryMainId: 3, machineSkuInventoryFinalStock: -2 }),
  ]

  test('put suggestions first, then go by category, and leave out goods without a direction', () => {
    const lists = prepareLists(loaded, quantities)
    expect([ids(lists.REPLENISHMENT), ids(lists.REMOVE_SKU)]).toEqual([
      [3, 2, 1],
      [4, 5],
    ])
  })

  test('are one list without negative stock where the final stock is entered', () => {
    const { REPLENISHMENT } = prepareLists(loaded, finalStock)
    expect(ids(REPLENISHMENT)).toEqual([3, 2, 1, 4, 5, 6])
    expect(REPLENISHMENT[5]).toMatchObject({ machineSkuInventoryFinalStock: 0, machineSkuReplenishFinalStock: 0 })
  })
})

test('the final stock follows the count until it is set by hand', () => {
  const row = line({})
  // Each change is written back to the same row, since the last step depends on the
  // `changeReplenish` that the second one set: a count of 4 then leaves the 9 alone.
  const enter = (field: Parameters<typeof entering>[1], value: number) =>
    Object.assign(row, entering(row, field, value)).machineSkuReplenishFinalStock
  expect(enter('machineSkuInventoryFinalStock', 7)).toBe(7)
  expect(enter('machineSkuReplenishFinalStock', 9)).toBe(9)
  expect(enter('machineSkuInventoryFinalStock', 4)).toBe(9)
})

// Unless a case says otherwise, 2 are recorded, 8 counted and 5 suggested: 2 + 5 = 7, 2 - 5 = -3
// raised to 0, 8 + 5 = 13, 8 - 5 = 3. Goods off shelf pass over the count, so 6 - 5 = 1. The last
// case has only `operType`, which a one-fill doesn't look at.
test.each<[string, Mode, Partial<TallySku>, number | undefined]>([
  ['adds to the recorded stock', finalStock, { replenishmentType: 'REPLENISHMENT' }, 7],
  ['withdraws no more than there is', finalStock, { replenishmentType: 'REMOVE_SKU' }, 0],
  ['adds to the count', counting, { replenishmentType: 'REPLENISHMENT' }, 13],
  ['withdraws from the count', counting, { replenishmentType: 'REMOVE_SKU' }, 3],
  ['takes goods off shelf from the recorded stock', counting, { operateType: 'SOLD_OUT', machineSkuStock: 6 }, 1],
  ['leaves goods alone that are not on the picking list', counting, { operType: 'REPLENISHMENT' }, undefined],
])('the one-fill %s', (_, mode, fields, expected) => {
  const row = line({ machineSkuStock: 2, machineSkuInventoryFinalStock: 8, confirmReplenish: 5, ...fields })
  expect(oneFill(row, mode).machineSkuReplenishFinalStock).toBe(expected)
})

describe('goods that are handed back', () => {
  const lines = prepareLists([putIn(1, { price: 3, confirmReplenish: 6 })], quantities).REPLENISHMENT
  const handed = [
    { ...goods(1), price: 3.5 },
    { ...goods(2), price: 4, stock: 9 },
  ]

  test('come first when new, and only bring their details when known', () => {
    // New goods get a quantity of 1 but a suggestion of 0, and take `stock` where no
    // `machineSkuStock` is handed back.
    expect(withGoods(lines, handed, 'REPLENISHMENT')).toMatchObject([
      { skuId: 2, price: 4, machineSkuStock: 9, confirmReplenish: 1, checkConfirmReplenish: 0 },
      { skuId: 1, price: 3.5, confirmReplenish: 6 },
    ])
  })

  test('add nothing after a change of price', () => {
    expect(withNewDetails(lines, handed)).toMatchObject([{ skuId: 1, price: 3.5 }])
  })
})

test('unsalable goods are withdrawn whole, at least one, and count as handled unless their line is off shelf', () => {
  const unsalable = [{ ...goods(1), stock: 4 }, { ...goods(2), stock: 0 }, goods(3), goods(4)]
  const loaded = [goods(3, { operType: 'REMOVE_SKU', confirmReplenish: 2 }), putIn(4, { operateType: 'SOLD_OUT' })]
  const lists = prepareLists(loaded, quantities)
  // Goods 3 has a withdrawal, but the line of 4 is off shelf, which leaves 1, 2 and 4.
  expect(unsalableNum(unsalable, lists)).toBe(3)
  expect(withUnsalable(lists.REMOVE_SKU, unsalable.slice(0, 3))).toMatchObject([
    { skuId: 2, confirmReplenish: 1, skuIsDown: 1 },
    { skuId: 1, confirmReplenish: 4, supplementNumber: 4, skuIsDown: 1 },
    { skuId: 3, confirmReplenish: 2, skuIsDown: 1 },
  ])
})

describe('a submission', () => {
  const told = (entries: ReturnType<typeof entriesOf>) =>
    entries.map((entry) => `${entry.skuId} ${entry.operateSkuType} ${entry.operateType} ${entry.finalReplenish}`)

  test.each([
    ['1', ['3 ADD_SKU REPLENISHMENT 1', '1 UPDATE_SKU REPLENISHMENT 5', '2 DEL_SKU REPLENISHMENT 4']],
    ['2', ['3 ADD_SKU REPLENISHMENT 1', '1 UPDATE_SKU REPLENISHMENT 8', '2 DEL_SKU REPLENISHMENT 7']],
  ])('of quantities names new, kept and deleted lines; an entered 0 deletes (isStock %s)', (isStock, expected) => {
    const loaded = prepareLists(
      [
        // Only its plan says which way it goes.
        goods(1, { replenishmentType: 'REPLENISHMENT', confirmReplenish: 5, supplementNumber: 8 }),
        putIn(2, { confirmReplenish: 4, supplementNumber: 7 }),
        putIn(4, { confirmReplenish: 6, supplementNumber: 6 }),
      ],
      quantities,
    )
    const [kept, , none] = loaded.REPLENISHMENT as [Line, Line, Line]
    const lists = {
      REPLENISHMENT: [
        line({ skuId: 3, operType: 'REPLENISHMENT' }),
        kept,
        { ...none, ...entering(none, quantityField(isStock), 0) },
      ],
      REMOVE_SKU: withUnsalable([], [{ ...goods(2), stock: 3 }]),
    }
    const entries = entriesOf(loaded, movedIn(loaded, lists, isStock, quantities), isStock, quantities)
    expect(told(entries)).toEqual([...expected, '4 DEL_SKU REPLENISHMENT 6', '2 ADD_SKU REMOVE_SKU 3'])
    expect(entries.map(({ skuIsDown }) => skuIsDown)).toEqual([0, 0, 0, 0, 1])
  })

  // The recorded stock is 5: a final 4 is below it and means a withdrawal, while 5 equals it and
  // goes as a replenishment. With counting the stocks before are 3 and 6, which turns both around.
  // The count is sent only where `isStock` isn't "1".
  test.each([
    ['1', finalStock, ['1 UPDATE_SKU REMOVE_SKU 4', '2 ADD_SKU REPLENISHMENT 5'], undefined],
    ['2', counting, ['1 UPDATE_SKU REPLENISHMENT 4', '2 ADD_SKU REMOVE_SKU 5'], 3],
  ])('of final stock sends every line against its stock before (isStock %s)', (isStock, mode, expected, count) => {
    const stock = (found: number, final: number) => ({
      machineSkuStock: 5,
      machineSkuInventoryFinalStock: found,
      machineSkuReplenishFinalStock: final,
    })
    const lists = prepareLists([goods(1, { confirmReplenish: 2, ...stock(3, 4) }), goods(2, stock(6, 5))], mode)
    const entries = entriesOf(lists, lists, isStock, mode)
    expect(told(entries)).toEqual(expected)
    expect(entries[0]?.machineSkuInventoryFinalStock).toBe(count)
  })

  test.each([
    [quantities, undefined, '请选择商品！'],
    [quantities, 0, '存在下架商品，请先删除'],
    [finalStock, 2, '商品已下架，请全部撤货！'],
    [finalStock, 0, ''],
  ])('in %o with a line off shelf at %s', (mode, final, objection) => {
    // `replenishmentType` gives the row a list where quantities are entered; with SOLD_OUT alone
    // it would be in neither, and the objection would be the one to empty lists.
    const offShelf = goods(1, {
      replenishmentType: 'REMOVE_SKU',
      operType: 'SOLD_OUT',
      machineSkuReplenishFinalStock: final,
    })
    expect(objectionTo(prepareLists(final === undefined ? [] : [offShelf], mode), mode)).toBe(objection)
  })
})
