import type { PriceRule, StrategyInfo } from '@/api/strategy'
import { isNumEmpty, toNumber } from '@/utils/format'

/** The brand reserves first; a strategy of an unknown type is left out. */
export const inShownOrder = (infos: StrategyInfo[]) =>
  ['SKU_RESERVE', 'SKU_PRICE'].flatMap((type) => infos.filter(({ strategy }) => strategy?.type === type))

/** Nothing for a range that allows every price, or none. */
export function ruleLine({ policyDetailType, fixPrice, minPrice, maxPrice }: PriceRule) {
  if (policyDetailType === 'FIXED_PRICE') return `一口价: ${isNumEmpty(fixPrice)}`
  if (policyDetailType !== 'RANGE_RANGE') return ''
  const [min, max] = [toNumber(minPrice), toNumber(maxPrice)]
  if (min > 0 && max > 0) return min <= max ? `价格区间: ${min}~${max}` : ''
  if (min > 0) return `价格区间: ≥${min}`
  return max > 0 ? `价格区间: ≤${max}` : ''
}
