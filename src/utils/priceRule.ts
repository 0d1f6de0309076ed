import { toFixedTwo, toNumber } from './format'
import type { Maybe, Numeric } from './records'

type Rule = { policyDetailType?: Maybe<string>; minPrice?: Maybe<Numeric>; maxPrice?: Maybe<Numeric> }

/** How a screen writes a range: what stands before an amount and between two. */
interface Wording {
  sign?: string
  between: string
}

/** The bounds that count, in a screen's words. 0 is no bound; a range that allows every price, or none, is empty. */
export function boundsText(rule: Rule, { sign = '', between }: Wording) {
  if (rule.policyDetailType !== 'RANGE_RANGE') return ''
  const [min, max] = [toNumber(rule.minPrice), toNumber(rule.maxPrice)]
  if (min > 0 && max > 0) return min <= max ? `${sign}${toFixedTwo(min)}${between}${toFixedTwo(max)}` : ''
  if (min > 0) return `≥${sign}${toFixedTwo(min)}`
  return max > 0 ? `≤${sign}${toFixedTwo(max)}` : ''
}
