import type { Amount } from './money'
import type { DictEntry } from './records'

export const toFixedTwo = (value: Amount) => (Number(value) || 0).toFixed(2)

/** Two decimals, and a comma before each three digits. */
export function formatPrice(value: Amount) {
  const amount = Number.parseFloat(String(value || 0).replace(/[,￥]/g, ''))
  return amount.toFixed(2).replace(/\B(?=(\d{3})+\.)/g, ',')
}

/** Rounds to two decimals only what has more. */
export const formatDecimals = <T extends number | string>(value: T) =>
  /\.\d{3}/.test(String(value)) ? toFixedTwo(value) : value

export const isEmpty = <T>(value: T) => value || '--'

/** Unlike `isEmpty`, it shows 0. */
export const isNumEmpty = (value: unknown) => (typeof value === 'number' ? value : '--')

export const formatDict = (entries: readonly DictEntry[] | undefined, value: Amount) =>
  entries?.find((entry) => entry.dictValueStr === String(value) || String(entry.dictValue) === String(value))
    ?.dictLabel ?? ''

/** Keeps the first three and the last four characters. */
export const maskMobile = (mobile: string) =>
  mobile.length < 8 ? mobile : mobile.slice(0, 3) + '*'.repeat(mobile.length - 7) + mobile.slice(-4)

/** A size given as a prop, as CSS: a bare number counts px, and rpx follow the phone's width. */
export const cssSize = (size: number | string) =>
  String(size)
    .replace(/^[\d.]+$/, '$&px')
    .replace(/([\d.]+)rpx/g, 'calc(var(--rpx) * $1)')
