import type { Sku } from '@/api/goods/goods'

export type Pictured = Pick<Sku, 'skuId' | 'barcode' | 'mainImageUrl' | 'skuGroupDetailVOList'>

const GROUPS: Record<string, string> = { VIEWS: '其余外观', SERIES: '关联单品' }
const MAIN = '主商品'

/** The goods itself, its other looks, its related goods, and last the variants of no known kind, which get no label. */
export function picturesOf(goods: Pictured) {
  const variants = goods.skuGroupDetailVOList ?? []
  const inGroup = (name?: string) => variants.filter((each) => GROUPS[each.skuStandardCode ?? ''] === name)
  const groups = [
    { name: MAIN, members: [goods] },
    ...[...Object.values(GROUPS), undefined].map((name) => ({ name, members: inGroup(name) })),
  ]
  return groups.flatMap(({ name, members }) =>
    members.map(({ skuId, barcode, mainImageUrl }, index) => ({
      skuId,
      barcode,
      url: mainImageUrl,
      title: name ?? MAIN,
      label: index === 0 ? name : undefined,
    })),
  )
}

export const hasOtherLooks = (goods: Pictured) =>
  !!goods.skuGroupDetailVOList?.some(({ skuStandardCode }) => skuStandardCode === 'VIEWS')
