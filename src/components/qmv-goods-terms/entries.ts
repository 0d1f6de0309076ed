import type { OnLineSku } from '@/api/goods/goods'
import type { OfferedSku, OnLineSkuChange } from '@/api/shelves/doorGoods'
import { toNumber } from '@/utils/format'
import { GOODS_OUT_OF_PRICE_RANGE, isPriceInRange, PRICE_RANGE_TEXT } from '@/utils/numbers'
import type { Maybe, Numeric } from '@/utils/records'

/** What the fields of a goods hold. */
export interface Typed {
  price?: string
  capacity?: string
}

/** Typed text wins, 0 too. Text that is no number stays none, and so is within no range. */
const typedOr = (text: string | undefined, otherwise: Maybe<Numeric>) => (text ? Number(text) : toNumber(otherwise))

export const repriceEntry = (goods: OnLineSku, typed: Typed): OnLineSkuChange => ({
  type: 'UPDATE',
  skuId: goods.skuId,
  skuName: goods.skuName,
  skuGroupId: goods.skuGroupId,
  price: typedOr(typed.price, goods.price),
  capacity: Math.trunc(typedOr(typed.capacity, goods.capacity)),
})

export function unshelveEntry(goods: OnLineSku): OnLineSkuChange {
  const { skuName: _, ...entry } = repriceEntry(goods, {})
  return { ...entry, type: 'SOLD_OUT' }
}

/**
 * A goods that the door sells from another library is taken over, with the capacity that it has there. One that it sells
 * already keeps its own where none is shown.
 */
export function putAwayEntry(goods: OfferedSku, typed: Typed, onSale: readonly OnLineSku[]): OnLineSkuChange {
  const present = onSale.filter(({ skuId }) => String(skuId) === String(goods.skuId))
  const twin = present.find(({ skuGroupId }) => String(skuGroupId) !== String(goods.skuGroupId))
  const capacity = twin?.capacity ?? goods.capacity ?? present[0]?.capacity
  const entry = repriceEntry({ ...goods, capacity }, typed)
  return { ...entry, type: twin ? 'UPDATE' : 'PUT_AWAY' }
}

const isCapacityInRange = (capacity: number) => capacity >= 0 && capacity <= 9999

/** What is said when a field is left with that text. */
export function warningAbout(field: keyof Typed, text = '') {
  if (!text) return undefined
  if (field === 'price') return isPriceInRange(text) ? undefined : PRICE_RANGE_TEXT
  return isCapacityInRange(Number(text)) ? undefined : '商品容量区间为0～9999'
}

export function rangeComplaint(entries: OnLineSkuChange[]) {
  if (!entries.every(({ price }) => isPriceInRange(price))) return GOODS_OUT_OF_PRICE_RANGE
  if (!entries.every(({ capacity }) => isCapacityInRange(capacity)))
    return '存在不符合容量设置的商品，容量设置区间为0～9999'
  return undefined
}

/** Why these entries can't go to a door that has room for so many more goods. Those that it takes over count too. */
export const complaintAbout = (entries: OnLineSkuChange[], room: number) =>
  entries.length > room ? '选择商品数量已超出货柜可上架数量！' : rangeComplaint(entries)
