import type { Direction, TallySkuChange } from '@/api/door/replenishment'
import { toNumber } from '@/utils/format'
import { compareArrDiff, newCompareArrDiff } from '@/utils/lists'
import { allLines, type Line, type Lists, type Mode, quantityField, quantityOf, stockBefore } from './lines'

const MARK = { key: 'operateSkuType', add: 'ADD_SKU', update: 'UPDATE_SKU', delete: 'DEL_SKU' } as const

function quantityEntries(loaded: Lists, lists: Lists, isStock: string) {
  const entriesFor = (direction: Direction) =>
    compareArrDiff(loaded[direction], lists[direction], 'skuId', MARK).map(
      (line): TallySkuChange => ({
        skuName: line.skuName,
        skuId: line.skuId,
        operateSkuType: line.operateSkuType,
        operateType: toNumber(line.skuIsDown) === 1 ? 'REMOVE_SKU' : (line.operType ?? line.operateType ?? direction),
        skuIsDown: toNumber(line.skuIsDown),
        finalReplenish: quantityOf(line, quantityField(isStock)) || (line.operateSkuType === 'ADD_SKU' ? 1 : 0),
      }),
    )
  return [...entriesFor('REPLENISHMENT'), ...entriesFor('REMOVE_SKU')]
}

function finalStockEntries(loaded: Lists, lists: Lists, isStock: string, mode: Mode) {
  return newCompareArrDiff(loaded.REPLENISHMENT, lists.REPLENISHMENT, 'skuId', MARK).map((line): TallySkuChange => {
    const { price, supplementNumber, machineSkuReplenishFinalStock, machineSkuInventoryFinalStock } = line
    return {
      skuName: line.skuName,
      skuId: line.skuId,
      operateSkuType: line.operateSkuType,
      operateType: machineSkuReplenishFinalStock < stockBefore(line, mode) ? 'REMOVE_SKU' : 'REPLENISHMENT',
      finalReplenish: machineSkuReplenishFinalStock,
      ...(isStock !== '1' && { price, supplementNumber, machineSkuReplenishFinalStock, machineSkuInventoryFinalStock }),
    }
  })
}

/**
 * A quantity of 0 says that none was moved: its line counts as deleted, unless it was planned with 0, or its goods go off
 * shelf with it.
 */
export function movedIn(planned: Lists, lists: Lists, isStock: string, { isFinalStock }: Mode): Lists {
  if (isFinalStock) return lists
  const field = quantityField(isStock)
  const isMoved = (line: Line) => line[field] !== 0 || toNumber(line.skuIsDown) === 1
  const movedOf = (direction: Direction) => {
    const idle = new Set(planned[direction].filter((line) => quantityOf(line, field) === 0).map(({ skuId }) => skuId))
    return lists[direction].filter((line) => isMoved(line) || idle.has(line.skuId))
  }
  return { REPLENISHMENT: movedOf('REPLENISHMENT'), REMOVE_SKU: movedOf('REMOVE_SKU') }
}

/** What a submission says of each line, measured against the lists as they were first loaded. */
export const entriesOf = (loaded: Lists, lists: Lists, isStock: string, mode: Mode) =>
  mode.isFinalStock ? finalStockEntries(loaded, lists, isStock, mode) : quantityEntries(loaded, lists, isStock)

/** Why the lists can't be submitted, if so. Where final stock is entered no line can be deleted, only emptied. */
export function objectionTo(lists: Lists, { isFinalStock }: Mode) {
  const lines = allLines(lists)
  if (lines.length === 0) return '请选择商品！'
  const offShelf = lines.filter((line) => line.operType === 'SOLD_OUT')
  if (isFinalStock)
    return offShelf.some((line) => line.machineSkuReplenishFinalStock > 0) ? '商品已下架，请全部撤货！' : ''
  return offShelf.length > 0 ? '存在下架商品，请先删除' : ''
}
