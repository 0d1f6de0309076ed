import type { OnLineSku } from '@/api/goods'
import { toNumber } from '@/utils/format'

export type CountedSku = OnLineSku & {
  /** As recorded at first, then as counted. */
  stock: number
  systemStock: number
  /** The marker "已核对". */
  switchState: boolean
}

export const uncounted = (goods: OnLineSku): CountedSku => ({
  ...goods,
  stock: toNumber(goods.stock),
  systemStock: toNumber(goods.stock),
  switchState: false,
})
