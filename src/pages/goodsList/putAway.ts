import type { OnLineSkuChange } from '@/api/doorGoods'
import type { OnLineSku } from '@/api/goods'
import type { PickedGoods } from '@/api/goodsPicker'
import { isPriceInRange } from '@/utils/numbers'

/** A goods that has to go on sale first, with what is typed for it. */
export interface Draft {
  goods: OnLineSku
  price: string
  capacity: string
}

const MOST = 9999

export const isCapacityInRange = (capacity: string) => Number(capacity) >= 0 && Number(capacity) <= MOST

export function objectionTo(drafts: readonly Draft[]) {
  if (!drafts.every(({ price }) => isPriceInRange(price))) return '存在不符合价格区间的商品，价格区间为0.01元～9999元'
  return drafts.every(({ capacity }) => isCapacityInRange(capacity))
    ? ''
    : '存在不符合容量设置的商品，容量设置区间为0～9999'
}

const sameAs = (one: { skuId: number }) => (other: { skuId: number }) => String(one.skuId) === String(other.skuId)

/** A goods that the door sells from another library is taken over. */
export const changesOf = (drafts: readonly Draft[], onSale: readonly OnLineSku[]) =>
  drafts.map(({ goods, price, capacity }): OnLineSkuChange => {
    const { skuId, skuName, skuGroupId } = goods
    const isSold = onSale.filter(sameAs(goods)).some((sold) => String(sold.skuGroupId) !== String(skuGroupId))
    return {
      type: isSold ? 'UPDATE' : 'PUT_AWAY',
      skuId,
      skuName,
      skuGroupId,
      price: Number(price),
      capacity: Number(capacity),
    }
  })

/** What can be charged once these changes are made. */
export const withTerms = (chosen: readonly PickedGoods[], changes: readonly OnLineSkuChange[]) =>
  chosen.map((goods) => {
    const change = changes.find(sameAs(goods))
    return change ? { ...goods, price: change.price, capacity: change.capacity } : goods
  })

/** What can be charged without them. */
export const without = (chosen: readonly PickedGoods[], missing: readonly OnLineSku[]) =>
  chosen.filter((goods) => !missing.some(sameAs(goods)))
