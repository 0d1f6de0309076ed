import type { Direction } from '@/api/door/replenishment'
import type { OnLineSku } from '@/api/goods/goods'
import type { PickingListChange, PickingListDetail, PickingListLine, SaveOrLock } from '@/api/stock/pickingList'
import { toNumber } from '@/utils/format'
import { compareArrDiff } from '@/utils/lists'

export const MOST_LINES = 50
export const DIRECTIONS = ['REPLENISHMENT', 'REMOVE_SKU'] as const

export type ListState = 'suggested' | 'unlocked' | 'locked'

/** The reply knows better than the opener, whose row may be older. */
export function stateOf({ replenishmentStatus, saveOrLock }: PickingListDetail, type?: string): ListState {
  if (replenishmentStatus ? replenishmentStatus === 'UNCONFIRMED' : type === '1') return 'suggested'
  return saveOrLock === 'LOCK' ? 'locked' : 'unlocked'
}

/** Changes with what is stored of a list, not with the stock or the suggestions around it. */
export function versionOf({ saveOrLock, getReplenishmentDetailList: lines }: PickingListDetail) {
  const stored = saveOrLock && lines?.map((line) => [line.skuId, line.replenishmentType, line.confirmReplenish])
  return JSON.stringify([saveOrLock, stored])
}

export interface Line extends PickingListLine {
  confirmReplenish: number
  /** Somebody has looked at it. */
  switchState: boolean
}

/** Never changed in place, so the loaded lists and the working ones may share lines. */
export type Lists = Record<Direction, readonly Line[]>

export const eachList = (make: (direction: Direction) => readonly Line[]): Lists => ({
  REPLENISHMENT: make('REPLENISHMENT'),
  REMOVE_SKU: make('REMOVE_SKU'),
})

export const allLines = (lists: Lists) => [...lists.REPLENISHMENT, ...lists.REMOVE_SKU]

/** A suggested list starts from its suggestions. What can be edited begins with one of each goods at least. */
export const listsOf = (detail: PickingListDetail, state: ListState) =>
  eachList((direction) =>
    (detail.getReplenishmentDetailList ?? [])
      .filter((line) => line.replenishmentType === direction)
      .map((line) => ({
        ...line,
        confirmReplenish: Math.max(
          toNumber(state === 'suggested' ? line.suggestReplenish : line.confirmReplenish),
          state === 'locked' ? 0 : 1,
        ),
        switchState: false,
      })),
  )

/** The goods come first; one that was removed returns as it was loaded. Nothing if they don't all fit. */
export function withAdded(lists: Lists, loaded: Lists, direction: Direction, goods: readonly OnLineSku[]) {
  if (lists[direction].length + goods.length > MOST_LINES) return undefined
  const added = goods.map(
    (row): Line =>
      loaded[direction].find(({ skuId }) => skuId === row.skuId) ?? {
        ...row,
        machineSkuStock: row.stock,
        replenishmentType: direction,
        operateType: direction,
        confirmReplenish: 1,
        switchState: true,
      },
  )
  return { ...lists, [direction]: [...added, ...lists[direction]] }
}

const isAmong = (ids: readonly number[], { skuId }: Line) => ids.includes(skuId)

export const without = (lists: Lists, ids: readonly number[]) =>
  eachList((direction) => lists[direction].filter((line) => !isAmong(ids, line)))

export const withChanged = (lists: Lists, ids: readonly number[], change: Partial<Line>) =>
  eachList((direction) => lists[direction].map((line) => (isAmong(ids, line) ? { ...line, ...change } : line)))

const MARK = { key: 'operateSkuType', add: 'ADD_SKU', update: 'UPDATE_SKU', delete: 'DEL_SKU' } as const

/** Goods that were set to 0 count as removed. */
const wanted = (lines: readonly Line[]) => lines.filter(({ confirmReplenish }) => confirmReplenish > 0)

export const entriesOf = (loaded: Lists, lists: Lists): PickingListChange[] =>
  DIRECTIONS.flatMap((direction) => compareArrDiff(loaded[direction], wanted(lists[direction]), 'skuId', MARK)).map(
    ({ confirmReplenish, operateSkuType, operateType, replenishmentType, skuId, skuName }) => ({
      confirmReplenish,
      operateSkuType,
      operateType: operateType ?? replenishmentType,
      skuId,
      skuName,
    }),
  )

export function saveQuestion({ machineCode, machineName }: PickingListDetail, state: ListState, action: SaveOrLock) {
  const name = `[${machineCode ?? ''} - ${machineName ?? ''}]`
  const asked =
    state === 'suggested'
      ? {
          SAVE: `是否对 ${name} 的备货单做“仅生成但不锁定”操作，生成后可再次人工修改数据，但是不会应用到配货行为中，后续可再次锁定。`,
          LOCK: `是否对 ${name} 的备货单做“生成并锁定”操作，锁定后不可人工修改数据，可应用到配货行为中。`,
        }
      : { SAVE: `是否要保存对 ${name} 备货单的所做修改？`, LOCK: `是否确认锁定 ${name} 货柜的备货单？` }
  const title = action === 'LOCK' ? '锁定确认' : state === 'suggested' ? '生成确认' : '保存备货单'
  return { title, content: asked[action] }
}
