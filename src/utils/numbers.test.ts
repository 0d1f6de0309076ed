/*
 * Feeds typed and pasted text to the cleaners and the price checks, and compares the exact string
 * that is kept. The first tables clean a text alone; a later one adds the field's former value, on
 * which the result then depends as well.
 */
import { expect, test } from 'vitest'
import { cleanDigits, cleanPrice, cleanTyped, isPriceInRange, settlePrice } from './numbers'

test.each([
  ['', ''],
  ['0', '0'],
  ['007', '7'],
  ['00.5', '0.5'],
  ['.5', '0.5'],
  ['5.', '5.'],
  ['1..5', '1.5'],
  ['1.2.3元', '1.2'],
  ['3.456', '3.45'],
  ['¥1,200.05', '1200.05'],
  ['1,234,567', '1234567'],
  ['3,50', '3.50'],
  ['3，', '3.'],
  ['１２。５', '12.5'],
  ['元', ''],
])('"%s" typed as a price is "%s"', (typed, kept) => expect(cleanPrice(typed)).toBe(kept))

test.each([
  ['1.5', '1'],
  ['１2件', '12'],
  ['0069 01', '006901'],
  ['1,200', '1200'],
])('"%s" typed as digits is "%s"', (typed, kept) => expect(cleanDigits(typed)).toBe(kept))

// "1.2.50" has the digits of "12.50" and is longer, so a sign was typed; cleaning would cut it to
// "1.2", and the former value is kept instead.
test.each([
  [cleanDigits, '123', '12.3', '123'],
  [cleanDigits, '', '12.3', '12'],
  [cleanPrice, '12.50', '1.2.50', '12.50'],
  [cleanPrice, '12345', '1.2345', '12345'],
  [cleanPrice, '1250', '12.50', '12.50'],
  [cleanPrice, '0.5', '05', '5'],
  [cleanPrice, '', '.', '0.'],
])('%o: a field of "%s" with the text "%s" holds "%s"', (clean, before, text, kept) =>
  expect(cleanTyped(text, before, clean)).toBe(kept),
)

test.each([
  ['5', '5.00'],
  ['0.', '0.00'],
  ['10000', '9999.99'],
  ['', ''],
  ['.', ''],
])('"%s" is left as "%s"', (typed, settled) => expect(settlePrice(typed, 9999.99)).toBe(settled))

test('only a number within the range is a price', () => {
  const prices = ['0.01', 9999, '5.']
  const others = ['.', '', ' ', '1.2.3', '0', '0.009', '9999.01', -1, null, undefined, Number.NaN]
  expect([...prices, ...others].filter((price) => isPriceInRange(price))).toEqual(prices)
  // "" fails even with a minimum of 0, for it is read as NaN.
  expect(['', '0', 'Infinity', 20000].filter((price) => isPriceInRange(price, { min: 0, max: Infinity }))).toEqual([
    '0',
    20000,
  ])
})
