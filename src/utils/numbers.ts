// What a person types or pastes into a number field, and whether it is a price.

/** Chinese keyboards write full-width digits, and "。" for the point. A comma is one too, unless it groups digits. */
const plainNumber = (text: string) => text.normalize('NFKC').replace(/。|,(?!\d{3}(?!\d))/g, '.')

/** Digits alone: "1.5" is 1, not 15. Leading zeros stay, for a barcode may have them. */
export const cleanDigits = (text: string) => plainNumber(text).replace(/\..*|\D/g, '')

/** Of an account, a mobile or a barcode: all its digits, however they are grouped. */
export const digitsOf = (text: string) => plainNumber(text).replace(/\D/g, '')

/** A number on its way: digits and at most one point. "5." stays, so that "5.5" can be typed. */
export function cleanDecimal(text: string) {
  const [whole = '', decimals] = plainNumber(text)
    .replace(/[^\d.]/g, '')
    .replace(/^0+(?=\d)/, '')
    .split(/\.+/)
  return decimals === undefined ? whole : `${whole || 0}.${decimals}`
}

/** An amount on its way: no more than two decimals. */
export const cleanPrice = (text: string) => cleanDecimal(text).replace(/(\.\d\d)\d+/, '$1')

/**
 * What a field that held `before` makes of its text. A pasted number may be cut at its point, but a point that is typed
 * among the digits takes none of them away: where it would, it is dropped.
 */
export function cleanTyped(text: string, before: string, clean: (text: string) => string) {
  const cleaned = clean(text)
  const digits = digitsOf(text)
  const isSignTyped = text.length > before.length && digits === digitsOf(before)
  return isSignTyped && !digitsOf(cleaned).endsWith(digits) ? before : cleaned
}

/** A whole number goes on behind a point, in a field that counts nothing from there on. */
export const isBeyondPoint = (text: string, whole: string, clean: (text: string) => string) =>
  /^-?\d+$/.test(whole) && plainNumber(text).startsWith(`${whole}.`) && clean(`${whole}.0`) === whole

type Price = number | string | null | undefined

const numberOf = (price: Price) => (String(price ?? '').trim() === '' ? Number.NaN : Number(price))

/** For when the field is left: two decimals and no more than `max`. What is no number becomes empty. */
export function settlePrice(price: Price, max = Number.POSITIVE_INFINITY) {
  const amount = numberOf(price)
  return Number.isFinite(amount) ? Math.min(amount, max).toFixed(2) : ''
}

/** The one price test. It asks "within?", never "below or above?", which "." and "" would pass. */
export function isPriceInRange(price: Price, { min = 0.01, max = 9999 } = {}) {
  const amount = numberOf(price)
  return Number.isFinite(amount) && amount >= min && amount <= max
}

/** What the user is told of a price outside the usual range. */
export const PRICE_RANGE_TEXT = '商品价格区间为0.01元～9999元'
/** The same for one price among several. */
export const GOODS_OUT_OF_PRICE_RANGE = '存在不符合价格区间的商品，价格区间为0.01元～9999元'
