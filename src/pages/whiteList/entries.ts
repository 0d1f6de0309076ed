import type { PriceKind } from '@/api/strategies/strategy'
import type { WhiteListEntry } from '@/api/strategies/whiteList'
import { type Period, storedPeriod } from '@/areas/strategies/period'
import { hasPrice, type Prices, reversedBounds, shownPrices } from '@/areas/strategies/prices'
import { isEmpty } from '@/utils/format'

/** The end of an entry that has none: the year 2039 begins in China. */
export const NO_END = 2_177_424_000_000

export const isInForce = ({ status }: WhiteListEntry) => status === 'NORMAL'

export const periodText = (entry: WhiteListEntry) =>
  storedPeriod(entry)?.createEndTime === NO_END ? '长期' : `${isEmpty(entry.validTime)} ~ ${isEmpty(entry.invalidTime)}`

/** The picker knows only minutes, and would make "no end" a date 59 seconds later. */
export const keepingNoEnd = (picked: Period): Period =>
  picked.createEndTime === NO_END + 59_000 ? { ...picked, createEndTime: NO_END } : picked

/** Here a bound of 0 beside the other is a mistake, and doesn't mean "none". */
export function priceComplaint(kind: PriceKind, typed: Prices) {
  const prices = shownPrices(kind, typed)
  const hasZero = Object.values(prices).some((price) => price && !Number(price))
  return !hasPrice(prices) || hasZero ? '设置价格需＞0！' : reversedBounds(prices)
}
