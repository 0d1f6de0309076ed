import { expect, test, vi } from 'vitest'
import { handleDays } from './days'

vi.setSystemTime('2026-05-20T10:00:00')

test.each([
  ['2026-05-18 22:00:00', 1],
  ['2026-05-19 10:00:01', 0],
  [new Date('2026-05-10T10:00:00').getTime(), 10],
  [String(new Date('2026-05-10T10:00:00').getTime()), 10],
  ['2026-05-23 10:00:00', 0],
  ['从未', '-'],
  ['', '-'],
  [null, '-'],
  [undefined, '-'],
  [true, '-'],
])('a last sale at %o lies %o days back', (time, days) => expect(handleDays(time)).toBe(days))
