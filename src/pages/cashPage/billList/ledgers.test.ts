/*
 * Reads one bill's expenses with `isFunds` off, once for each value of `isPartner`; a null sum and
 * an absent one both show as 0.00.
 */
import { expect, test } from 'vitest'
import { sectionsOf } from './ledgers'

test.each([
  [false, ['1200.50', '0.00', '0.00']],
  [true, ['1200.50', '0.00', '0.00', '0.45']],
])('expenses have no sign, and warning messages are for the partner alone (%s)', (isPartner, values) => {
  const bill = { smsFeeOut: '-1200.5', recogOut: null, warningOrderSmsFeeAmount: 0.45 }
  const [, expenses] = sectionsOf(bill, { isFunds: false, isPartner })
  expect(expenses?.lines.map(({ value }) => value)).toEqual(values)
})
