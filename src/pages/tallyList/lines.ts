import type { Direction, TallySku, UnsalableSku } from '@/api/door/replenishment'
import type { OnLineSku } from '@/api/goods/goods'
import type { OrganizationConfig } from '@/api/home/home'
import { toNumber } from '@/utils/format'
import { SORT_OPTIONS, type SortOption, stockAndTallyingSort } from '@/utils/lists'
import type { Maybe, Numeric, Wire } from '@/utils/records'

/** How the merchant has a refill entered. */
export interface Mode {
  /** The stock after refilling is entered, in one list; otherwise what goes in and what comes out, in two. */
  isFinalStock: boolean
  /** With the final stock, the stock found is entered too. */
  isCounting: boolean
  usesPickingLists: boolean
}

export function modeOf(settings: readonly OrganizationConfig[]): Mode {
  const setting = (code: OrganizationConfig['configCode']) =>
    settings.find(({ configCode }) => configCode === code)?.configValue
  const isFinalStock = setting('REPLENISHMENT_TYPE') === '2'
  return {
    isFinalStock,
    isCounting: isFinalStock && setting('INVENTORY_TALLY_TYPE') === '2',
    usesPickingLists: (setting('USED_REPLENISHMENT') ?? 'true') === 'true',
  }
}

export interface Line extends TallySku {
  machineSkuStock: number
  /** The picking list's suggestion; 0 for none. */
  checkConfirmReplenish: number
  machineSkuInventoryFinalStock: number
  machineSkuReplenishFinalStock: number
  /** The final stock has been set, and no longer follows the count. */
  changeReplenish: boolean
  /** The count has been set. */
  isCounted: boolean
  /** The marker "确认". */
  switchState: boolean
  /** The stock has changed since its final stock was entered, so that number is gone, and nobody has entered another. */
  isOutdated: boolean
}

export type Lists = Record<Direction, Line[]>

/** A distribution or tally as it is worked on. */
export interface TallyWork {
  mode: Mode
  /** As the back end lists it, against which the submission is measured. */
  planned: Lists
  /** With what has been entered already. */
  lists: Lists
}

export const allLines = (lists: Lists) => [...lists.REPLENISHMENT, ...lists.REMOVE_SKU]

export const isOffShelf = (line: TallySku) => line.operType === 'SOLD_OUT' || line.operateType === 'SOLD_OUT'

const atLeastNone = (stock: Maybe<Numeric>) => Math.max(toNumber(stock), 0)

export const lineOf = (goods: TallySku, suggestion = 0): Line => ({
  ...goods,
  machineSkuStock: toNumber(goods.machineSkuStock),
  checkConfirmReplenish: suggestion,
  machineSkuInventoryFinalStock: atLeastNone(goods.machineSkuInventoryFinalStock),
  machineSkuReplenishFinalStock: atLeastNone(goods.machineSkuReplenishFinalStock),
  changeReplenish: false,
  isCounted: false,
  switchState: false,
  isOutdated: false,
})

/** The lines with a suggestion come first. */
export function sortLines(lines: readonly Line[], { key, value }: SortOption) {
  const sorted = stockAndTallyingSort([...lines], value, key)
  return [
    ...sorted.filter((line) => line.checkConfirmReplenish),
    ...sorted.filter((line) => !line.checkConfirmReplenish),
  ]
}

function directionOf({ replenishmentType, operType, operateType }: TallySku) {
  const named = [replenishmentType, operType]
  return (['REPLENISHMENT', 'REMOVE_SKU'] as const).find((direction) => named.includes(direction)) ?? operateType
}

/** The lists with which a job begins. Where quantities are entered, goods without a direction are in neither. */
export function prepareLists(goods: readonly TallySku[], { isFinalStock }: Mode): Lists {
  const lines = sortLines(
    goods.map((row) => lineOf(row, toNumber(row.confirmReplenish))),
    SORT_OPTIONS[0],
  )
  if (isFinalStock) return { REPLENISHMENT: lines, REMOVE_SKU: [] }
  const going = (direction: Direction) => lines.filter((line) => directionOf(line) === direction)
  return { REPLENISHMENT: going('REPLENISHMENT'), REMOVE_SKU: going('REMOVE_SKU') }
}

export type NumberField =
  'confirmReplenish' | 'supplementNumber' | 'machineSkuInventoryFinalStock' | 'machineSkuReplenishFinalStock'

/** Where the quantity of a line is kept: `isStock` "1" is a distribution, any other a tally. */
export const quantityField = (isStock: string) => (isStock === '1' ? 'confirmReplenish' : 'supplementNumber')

/** What is moved of a line. Of goods that go off shelf with it that is one at least. */
export const quantityOf = (line: Line, field: NumberField) => Math.max(toNumber(line[field]), toNumber(line.skuIsDown))

/** What an entered number changes of its line. */
export function entering(line: Line, field: NumberField, value: number): Partial<Line> {
  const entered = { [field]: value, switchState: true, isOutdated: false }
  if (field === 'machineSkuReplenishFinalStock') return { ...entered, changeReplenish: true }
  if (field !== 'machineSkuInventoryFinalStock') return entered
  return { ...entered, isCounted: true, ...(!line.changeReplenish && { machineSkuReplenishFinalStock: value }) }
}

/** The stock before refilling: as counted, or as recorded where nobody counts. */
export const stockBefore = (line: Line, { isCounting }: Mode) =>
  isCounting ? line.machineSkuInventoryFinalStock : line.machineSkuStock

function suggestedStock(line: Line, mode: Mode) {
  if (line.replenishmentType === 'REPLENISHMENT') return stockBefore(line, mode) + line.checkConfirmReplenish
  if (line.replenishmentType === 'REMOVE_SKU') return stockBefore(line, mode) - line.checkConfirmReplenish
  return isOffShelf(line) ? line.machineSkuStock - line.checkConfirmReplenish : undefined
}

/** What filling as the picking list suggests changes of a line. */
export function oneFill(line: Line, mode: Mode): Partial<Line> {
  const stock = suggestedStock(line, mode)
  if (stock === undefined) return {}
  return { machineSkuReplenishFinalStock: atLeastNone(stock), changeReplenish: true, isOutdated: false }
}

/** Goods that another page hands back. */
type HandedBack = OnLineSku & Wire<{ machineSkuStock: number }>

const newLine = (goods: HandedBack, quantity: number, fields: Partial<TallySku>) =>
  lineOf({
    skuId: goods.skuId,
    skuName: goods.skuName,
    barcode: goods.barcode,
    mainImageUrl: goods.mainImageUrl,
    price: goods.price,
    dynamicSalesStatus: goods.dynamicSalesStatus,
    machineSkuStock: goods.machineSkuStock ?? goods.stock ?? 0,
    confirmReplenish: quantity,
    supplementNumber: quantity,
    ...fields,
  })

const among = (rows: readonly { skuId: number }[]) => {
  const ids = new Set(rows.map(({ skuId }) => String(skuId)))
  return ({ skuId }: { skuId: number }) => ids.has(String(skuId))
}

/** The lines of these goods take their name, picture and price. */
export const withNewDetails = (lines: readonly Line[], handed: readonly HandedBack[]) =>
  lines.map((line) => {
    const goods = handed.find(among([line]))
    return goods ? { ...line, skuName: goods.skuName, mainImageUrl: goods.mainImageUrl, price: goods.price } : line
  })

/** New goods come first; known ones keep their numbers. */
export function withGoods(lines: readonly Line[], handed: readonly HandedBack[], operType: Direction) {
  const added = notListed(handed, lines).map((goods) => newLine(goods, 1, { operType }))
  return [...added, ...withNewDetails(lines, handed)]
}

/** The withdrawals, with all the stock of these goods, which go off shelf with it. */
export function withUnsalable(withdrawals: readonly Line[], chosen: readonly UnsalableSku[]) {
  const isChosen = among(chosen)
  const added = notListed(chosen, withdrawals).map((goods) =>
    newLine(goods, Math.max(toNumber(goods.stock), 1), { operateType: 'REMOVE_SKU', skuIsDown: 1 }),
  )
  return [...added.reverse(), ...withdrawals.map((line) => (isChosen(line) ? { ...line, skuIsDown: 1 } : line))]
}

export function notListed<Goods extends { skuId: number }>(goods: readonly Goods[], lines: readonly Line[]) {
  const isListed = among(lines)
  return goods.filter((row) => !isListed(row))
}

/** How many unsalable goods no line deals with. A line that is off shelf deals with nothing. */
export const unsalableNum = (unsalable: readonly UnsalableSku[], lists: Lists) =>
  notListed(
    unsalable,
    allLines(lists).filter((line) => !isOffShelf(line)),
  ).length
