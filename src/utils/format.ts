// Each of these takes a field as a reply carries it: null, missing, or a number as text.
import type { DictEntry, Maybe, Numeric } from './records'

const isNumeric = (value: Maybe<Numeric>) => Number.isFinite(typeof value === 'string' && value.trim() ? +value : value)

/** For computing and comparing. What is no number counts as `absent`. */
export const toNumber = (value: Maybe<Numeric>, absent = 0) => (isNumeric(value) ? Number(value) : absent)

/** For a figure of which 0 is a value, and that may be absent. */
export const numberOrNone = (value: Maybe<Numeric>) => (isNumeric(value) ? Number(value) : undefined)

export const toFixedTwo = (value: Maybe<Numeric>) => toNumber(value).toFixed(2)

/** Two decimals, and a comma before each three digits. */
export function formatPrice(value: Maybe<Numeric>) {
  const amount = Number.parseFloat(String(value).replace(/[,￥]/g, '')) || 0
  return amount.toFixed(2).replace(/\B(?=(\d{3})+\.)/g, ',')
}

/** Rounds to two decimals only what has more. */
export const formatDecimals = (value: Maybe<Numeric>) =>
  /\.\d{3}/.test(String(value)) ? toFixedTwo(value) : (value ?? '')

/** No test, in spite of its name: the value to show, or dashes for none. */
export const isEmpty = <T>(value: T) => value || '--'

/** Unlike `isEmpty`, it shows 0. */
export const isNumEmpty = (value: Maybe<Numeric>) => numberOrNone(value) ?? '--'

/** Unlike `toFixedTwo`, it makes no 0.00 of a missing amount. */
export const amountOrDashes = (value: Maybe<Numeric>) => numberOrNone(value)?.toFixed(2) ?? '--'

/** As `formatPrice`, for an amount that may be missing. */
export const priceOrDashes = (value: Maybe<Numeric>) => (numberOrNone(value) === undefined ? '--' : formatPrice(value))

export function formatDict(entries: Maybe<readonly DictEntry[]>, value: Maybe<Numeric>) {
  if (value === null || value === undefined) return ''
  const code = String(value)
  return entries?.find((entry) => entry.dictValueStr === code || String(entry.dictValue) === code)?.dictLabel ?? ''
}

/** Keeps the first three and the last four characters. */
export const maskMobile = (mobile: Maybe<string>) =>
  !mobile || mobile.length < 8 ? (mobile ?? '') : mobile.slice(0, 3) + '*'.repeat(mobile.length - 7) + mobile.slice(-4)

/** A size given as a prop, as CSS: a bare number counts px, and rpx follow the phone's width. */
export const cssSize = (size: number | string) =>
  String(size)
    .replace(/^[\d.]+$/, '$&px')
    .replace(/([\d.]+)rpx/g, 'calc(var(--rpx) * $1)')
