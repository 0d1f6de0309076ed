import type { Context } from 'hono'
import type { Sku, SkuGroup, SkuVariant } from '../../../src/api/goods/goods'
import { formatdate } from '../../../src/utils/dates'
import { caller, Refusal } from '../../http'
import { allGoods, type Goods, otherLooks } from '../../records/goods'
import type { Library } from '../../records/libraries'
import { goodsPictureUrl } from './pictures'
import { tagOf } from './tags'

export function goodsOf(skuId: number | string) {
  const goods = allGoods.find((each) => each.skuId === Number(skuId))
  if (!goods) throw new Refusal(400, '商品不存在')
  return goods
}

/** The goods that are of one series with another. */
const related: Record<number, number[]> = { 1004: [1005], 1019: [1020] }

function variantsOf(c: Context, skuId: number) {
  const as =
    (skuStandardCode: string) =>
    ({ skuId, barcode }: Goods): SkuVariant => ({
      skuId,
      barcode,
      mainImageUrl: goodsPictureUrl(c, skuId),
      skuStandardCode,
    })
  const variants = [
    ...(related[skuId] ?? []).map(goodsOf).map(as('SERIES')),
    ...otherLooks.filter(({ lookOf }) => lookOf === skuId).map(as('VIEWS')),
  ]
  return variants.length > 0 ? variants : undefined
}

/** What every list tells of a goods. Fresh food varies in weight, and a small bag is easily hidden in the hand. */
export const skuOf = (c: Context, { skuId, skuName, barcode, ...goods }: Goods): Sku => ({
  skuId,
  skuName,
  barcode,
  mainImageUrl: goodsPictureUrl(c, skuId),
  gravityAntStatus: goods.subCategory.name === '轻食' ? null : 'MODEL_COMPLETE',
  isAdviceSell: goods.subCategory.name === '坚果肉脯' ? 'UN_ADVICE_SELL' : null,
  organizationSkuTagsSkuVO: tagOf(caller(c), barcode),
  skuGroupDetailVOList: variantsOf(c, skuId),
})

/** Each text is a piece of what it names; `skuKey` of the name or the barcode. */
export function matchesGoods(goods: Pick<Goods, 'skuName' | 'barcode'>, search: Record<string, string | undefined>) {
  const has = (text: string, piece = '') => text.toLowerCase().includes(piece.trim().toLowerCase())
  return (
    has(goods.skuName, search.skuName) &&
    has(goods.barcode, search.barcode) &&
    (has(goods.skuName, search.skuKey) || has(goods.barcode, search.skuKey))
  )
}

/** A library as this organization sees it: one that it was given is not its default. */
export const skuGroupOf = (library: Library, organizationId: number): SkuGroup => ({
  skuGroupId: library.skuGroupId,
  groupName: library.groupName,
  remark: library.remark || null,
  createTime: formatdate(library.createTime),
  skuCount: library.goods.length,
  isDefault: library.isDefault && library.organizationId === organizationId ? 'IS_DEFAULT' : 'UN_IS_DEFAULT',
  isQmv: library.organizationId === undefined ? 1 : 0,
  isDel: library.organizationId === organizationId ? null : 'NOT_DEL',
  organizationId: library.organizationId,
})
