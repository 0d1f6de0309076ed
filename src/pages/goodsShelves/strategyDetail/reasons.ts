import type { PriceRule, StrategyInfo } from '@/api/strategies/strategy'
import { amountOrDashes } from '@/utils/format'
import { boundsText } from '@/utils/priceRule'

/** The brand reserves first; a strategy of an unknown type is left out. */
export const inShownOrder = (infos: StrategyInfo[]) =>
  ['SKU_RESERVE', 'SKU_PRICE'].flatMap((type) => infos.filter(({ strategy }) => strategy?.type === type))

/** Nothing for a range that allows every price, or none. */
export function ruleLine(rule: PriceRule) {
  if (rule.policyDetailType === 'FIXED_PRICE') return `一口价: ${amountOrDashes(rule.fixPrice)}`
  const bounds = boundsText(rule, { between: '~' })
  return bounds && `价格区间: ${bounds}`
}
