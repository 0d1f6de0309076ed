/*
 * Checks expiryOf on a fixed clock at both edges of the warning week.
 */
import { expect, test, vi } from 'vitest'
import { expiryOf } from './expiry'

// Half an hour before midnight, elapsed time to the 27th is six whole days, yet seven must be
// counted.
vi.setSystemTime('2026-05-20T23:30:00')

test.each([
  ['2026-05-19', 'EXPIRE', 1],
  ['2026-05-20', 'ADVENT', 0],
  ['2026-05-27', 'ADVENT', 7],
  ['2026-05-28', 'NO_ADVENT', 8],
])(
  'late on the 20th, with a week of warning, a goods that lasts until %s is %s by %i days',
  (expireDate, state, days) =>
    expect(expiryOf({ expireDate, warnDays: 7 })).toEqual({ adventSkuStatus: state, adventSkuDays: days }),
)
