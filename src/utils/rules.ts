import { isPriceInRange, PRICE_RANGE_TEXT } from './numbers'

/** Gives its complaint about a field's value, or nothing. It may look at the other fields, and at any `ref`. */
type Rule<Value, Values = unknown> = (value: Value, values: Values) => string | false | undefined

export type Rules<Values> = { [Name in keyof Values]?: Rule<Values[Name], Values>[] }

const isBlank = (value: unknown) => (Array.isArray(value) ? value.length === 0 : String(value ?? '').trim() === '')

/** 0 and false are answers; blanks and an empty list are none. */
export const required = (text: string) => (value: unknown) => isBlank(value) && text

// The rules below let an empty field pass: `required` speaks for that.

export const maxLength = (length: number, text: string) => (value?: string | null) =>
  (value?.length ?? 0) > length && text

export const matches = (pattern: RegExp, text: string) => (value?: string | null) =>
  !!value && !pattern.test(value) && text

export const priceInRange =
  (text = PRICE_RANGE_TEXT) =>
  (value?: number | string | null) =>
    !isBlank(value) && !isPriceInRange(value) && text

/** For a field that is only sometimes shown: while it is hidden, it can't hold the form back. */
export const when =
  <Value, Values>(applies: (values: Values) => unknown, ...rules: Rule<Value, Values>[]): Rule<Value, Values> =>
  (value, values) =>
    !!applies(values) && (rules.map((rule) => rule(value, values)).find(Boolean) ?? false)
