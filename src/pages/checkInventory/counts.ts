import type { OnLineSku } from '@/api/goods/goods'
import { toNumber } from '@/utils/format'

export type CountedSku = OnLineSku & {
  /** As recorded at first, then as counted. */
  stock: number
  systemStock: number
  /** The marker "已核对". */
  switchState: boolean
  /** The stock has changed since it was counted, so that count is gone, and nobody has counted again. */
  isOutdated: boolean
}

/** What has been counted, by `skuId`. Goods that nobody has touched aren't in it, so that they keep today's stock. */
export type Counts = Record<number, Pick<CountedSku, 'stock' | 'systemStock' | 'switchState' | 'isOutdated'>>

/** A count `stands` beside any stock while its page is open: whoever entered it is still at the door. */
export const withCounts = (rows: readonly OnLineSku[], counts: Counts = {}, { stands = false } = {}) =>
  rows.map((goods): CountedSku => {
    const systemStock = toNumber(goods.stock)
    const count = counts[goods.skuId]
    const isOutdated = !!count && (count.isOutdated || (!stands && count.systemStock !== systemStock))
    const fresh = { ...goods, stock: systemStock, systemStock, switchState: false, isOutdated }
    return isOutdated ? fresh : { ...fresh, ...count, systemStock }
  })

/** Nothing where no goods has been touched. */
export function countsIn(rows: readonly CountedSku[]): Counts | undefined {
  const touched = rows.filter((goods) => goods.switchState || goods.isOutdated || goods.stock !== goods.systemStock)
  if (touched.length === 0) return undefined
  return Object.fromEntries(
    touched.map(({ skuId, stock, systemStock, switchState, isOutdated }) => [
      skuId,
      { stock, systemStock, switchState, isOutdated },
    ]),
  )
}
