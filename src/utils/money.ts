// Yuan are computed in decimal, so that 0.1 + 0.2 is 0.3, and travel as plain numbers.
import Big from 'big.js'

/** What is missing or no number counts as 0. */
export type Amount = number | string | null | undefined

const decimal = (amount: Amount) => Big(Number.isFinite(Number(amount)) ? Number(amount) : 0)

export const add = (...amounts: Amount[]) => sumOf(amounts, (amount) => amount)

export const sumOf = <T>(rows: readonly T[], amountOf: (row: T) => Amount) =>
  rows.reduce((sum, row) => sum.plus(decimal(amountOf(row))), Big(0)).toNumber()

export const subtract = (amount: Amount, ...others: Amount[]) =>
  others.reduce<Big>((rest, other) => rest.minus(decimal(other)), decimal(amount)).toNumber()

export const multiply = (amount: Amount, factor: Amount) => decimal(amount).times(decimal(factor)).toNumber()

/** A half goes away from zero. */
export const round = (amount: Amount, places = 2) => decimal(amount).round(places).toNumber() || 0

/** `amount` × `part` ÷ `whole`, rounded only at the end; 0 of a whole of 0. */
export const share = (amount: Amount, part: Amount, whole: Amount, places = 2) =>
  decimal(whole).eq(0) ? 0 : decimal(amount).times(decimal(part)).div(decimal(whole)).round(places).toNumber() || 0
