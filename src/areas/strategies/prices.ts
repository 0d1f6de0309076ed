import type { PriceKind, PriceRule } from '@/api/strategies/strategy'
import { toFixedTwo, toNumber } from '@/utils/format'
import { settlePrice } from '@/utils/numbers'
import { boundsText } from '@/utils/priceRule'

/** Yuan, as their fields hold them. */
export type Prices = Record<'fixPrice' | 'minPrice' | 'maxPrice', string>

export const settled = (price: string) => settlePrice(price, 9999.99)

/** A stored 0 means "none", and is an empty field again. */
export function pricesOf({ fixPrice, minPrice, maxPrice }: PriceRule = {}): Prices {
  const field = (price: typeof fixPrice) => (toNumber(price) ? toFixedTwo(price) : '')
  return { fixPrice: field(fixPrice), minPrice: field(minPrice), maxPrice: field(maxPrice) }
}

/** What is left in the fields of the other kind is neither tested nor sent. */
export const shownPrices = (kind: PriceKind, { fixPrice, minPrice, maxPrice }: Prices): Prices =>
  kind === 'FIXED_PRICE'
    ? { fixPrice: settled(fixPrice), minPrice: '', maxPrice: '' }
    : { fixPrice: '', minPrice: settled(minPrice), maxPrice: settled(maxPrice) }

export function reversedBounds({ minPrice, maxPrice }: Prices) {
  return Number(maxPrice) > 0 && Number(minPrice) > Number(maxPrice) ? '最低价不能高于最高价！' : undefined
}

export const hasPrice = (prices: Prices) => Object.values(prices).some(Number)

/** About a strategy's entry, in which a price of 0 counts as not entered. */
export function entryComplaint(kind: PriceKind, typed: Prices) {
  const prices = shownPrices(kind, typed)
  if (!hasPrice(prices)) return kind === 'FIXED_PRICE' ? '请输入价格！' : '价格区间不得为空！'
  return reversedBounds(prices)
}

export function entryPrices(kind: PriceKind, typed: Prices) {
  const { fixPrice, minPrice, maxPrice } = shownPrices(kind, typed)
  return { fixPrice: fixPrice || 0, minPrice: minPrice || 0, maxPrice: maxPrice || 0 } as const
}

export const kindLabel = ({ policyDetailType }: PriceRule) => (policyDetailType === 'FIXED_PRICE' ? '一口价' : '区间价')

/** With two decimals, and a list's own sign of the yuan and mark between two bounds. */
export function priceText(rule: PriceRule, sign: string, between: string) {
  if (rule.policyDetailType !== 'FIXED_PRICE') return boundsText(rule, { sign, between })
  return sign + (settlePrice(rule.fixPrice) || '-')
}
