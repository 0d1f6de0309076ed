import type { UnpaidOverview, UnpaidSplit } from '@/api/orders/unpaidAnalysis'
import { formatPrice, toNumber } from '@/utils/format'
import { multiply, share, subtract } from '@/utils/money'
import type { Maybe, Numeric } from '@/utils/records'

const WAN = 10_000
const YI = 100_000_000

const withCommas = (value: number) => String(value).replace(/^\d+/, (whole) => whole.replace(/\B(?=(\d{3})+$)/g, ','))

/** A number, and what stands before its unit: from 10000 on it is counted in "万". */
export function inWan(given: Maybe<Numeric>): [figure: string, scale: string] {
  const value = toNumber(given)
  return value < WAN ? [withCommas(value), ''] : [withCommas(share(value, 1, WAN)), '万']
}

export const yuanInWan = (amount: Maybe<Numeric>): [figure: string, scale: string] =>
  toNumber(amount) < WAN ? [formatPrice(amount), ''] : inWan(amount)

export const inYi = (given: Maybe<Numeric>): [figure: string, scale: string] =>
  toNumber(given) < YI ? inWan(given) : [String(share(given, 1, YI, 4)), '亿']

export const orderCount = (count: Maybe<Numeric>) => `${inWan(count).join('')}单`

/** Ratios are worked out from the counts as they are shown, so that a reader's own sum agrees. */
const asShown = (count: Maybe<Numeric>) =>
  toNumber(count) < WAN ? toNumber(count) : multiply(share(count, 1, WAN), WAN)

export function unpaidRatio(overview: UnpaidOverview): [figure: number, unit: string] {
  const [unpaid, total] = [asShown(overview.unpayOrderCount), asShown(overview.totalOrderCount)]
  if (unpaid === 0 || total === 0 || unpaid * 100 >= total) return [share(100, unpaid, total), '%']
  return unpaid * 1000 >= total ? [share(1000, unpaid, total, 3), '/千单'] : [share(WAN, unpaid, total, 4), '/万单']
}

/** They add up to 100, unless there is no order at all. */
export function splitPercents(split: UnpaidSplit): [automatic: number, manual: number] {
  const [automatic, manual] = [asShown(split.contractualUnpayOrderCount), asShown(split.nonContractualUnpayOrderCount)]
  const percent = share(100, automatic, automatic + manual)
  return [percent, automatic + manual === 0 ? 0 : subtract(100, percent)]
}
