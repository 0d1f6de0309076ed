import type { OnLineSku } from '@/api/goods/goods'
import type { PickedGoods } from '@/api/goods/goodsPicker'
import type { OnLineSkuChange } from '@/api/shelves/doorGoods'

const sameAs = (one: { skuId: number }) => (other: { skuId: number }) => String(one.skuId) === String(other.skuId)

/** A weighing cabinet charges only for goods on sale in it: of the `missing` ones, those that these changes put there. */
export const chargeable = (
  chosen: readonly PickedGoods[],
  missing: readonly OnLineSku[],
  changes: readonly OnLineSkuChange[],
) =>
  chosen.flatMap((goods): PickedGoods[] => {
    const change = changes.find(sameAs(goods))
    if (change) return [{ ...goods, price: change.price, capacity: change.capacity }]
    return missing.some(sameAs(goods)) ? [] : [goods]
  })
