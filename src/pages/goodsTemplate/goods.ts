import type { TemplateSku, TemplateSkuChange } from '@/api/templates/goodsTemplate'
import { toNumber } from '@/utils/format'
import { compareArrDiff, removeDuplication } from '@/utils/lists'
import type { Maybe, Numeric } from '@/utils/records'

const MARKS = {
  key: 'skuType',
  add: 'ADD_TEMPLATE_SKU',
  update: 'EDIT_TEMPLATE_SKU',
  delete: 'DEL_TEMPLATE_SKU',
} as const

/** What a save sends. A goods that stays is an edit, changed or not. */
export const changesBetween = (loaded: TemplateSku[], edited: TemplateSku[]): TemplateSkuChange[] =>
  compareArrDiff(loaded, edited, 'skuId', MARKS).map(
    ({ capacity, price, skuGroupId, skuId, skuType, stockThreshold }) => ({
      capacity,
      price,
      skuGroupId,
      skuId,
      skuType,
      stockThreshold,
    }),
  )

/** The door's goods come first, and their values win. Nothing if that makes more than the template may hold. */
export function withDoorGoods(goods: TemplateSku[], atDoor: TemplateSku[], most: Maybe<Numeric>) {
  const merged = removeDuplication(atDoor, goods, 'skuId')
  return merged.length > toNumber(most, Number.POSITIVE_INFINITY) ? undefined : merged
}
