import type { OnLineSku } from '@/api/goods/goods'
import { toNumber } from '@/utils/format'

export type CountedSku = OnLineSku & {
  /** As recorded at first, then as counted. */
  stock: number
  systemStock: number
  /** The marker "已核对". */
  switchState: boolean
}

/** What has been counted, by `skuId`. Goods that nobody has touched aren't in it, so that they keep today's stock. */
export type Counts = Record<number, Pick<CountedSku, 'stock' | 'switchState'>>

export const withCounts = (rows: readonly OnLineSku[], counts: Counts = {}) =>
  rows.map((goods): CountedSku => {
    const stock = toNumber(goods.stock)
    return { ...goods, stock, systemStock: stock, switchState: false, ...counts[goods.skuId] }
  })

/** Nothing where no goods has been touched. */
export function countsIn(rows: readonly CountedSku[]): Counts | undefined {
  const touched = rows.filter(({ stock, systemStock, switchState }) => switchState || stock !== systemStock)
  if (touched.length === 0) return undefined
  return Object.fromEntries(touched.map(({ skuId, stock, switchState }) => [skuId, { stock, switchState }]))
}
