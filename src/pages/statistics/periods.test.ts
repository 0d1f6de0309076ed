/*
 * Checks how the reports' periods follow the clock: named periods, picked days, the comparison
 * text, and what happens once the day has changed. Each case sets the time itself, as the bounds
 * depend on the moment of the call.
 */
import dayjs from 'dayjs'
import { afterEach, expect, test, vi } from 'vitest'
import { comparisonOf, isOutdated, type PeriodChoice, type Preset, periodBetween, periodOf, renewed } from './periods'

const at = (now: string) => vi.setSystemTime(new Date(now))
const bounds = ({ startTimestamp, endTimestamp }: PeriodChoice) =>
  `${dayjs(startTimestamp).format('YYYY-MM-DD HH:mm:ss')} ${dayjs(endTimestamp).format('YYYY-MM-DD HH:mm:ss')}`

afterEach(() => vi.useRealTimers())

// Today ends at the present moment, but a month runs to the end of the current day.
test.each<[string, Preset, string]>([
  ['2026-05-20 14:30:05', 'today', '2026-05-20 00:00:00 2026-05-20 14:30:05'],
  ['2026-01-01 00:00:01', 'yesterday', '2025-12-31 00:00:00 2025-12-31 23:59:59'],
  ['2026-05-01 08:00:00', 'month', '2026-05-01 00:00:00 2026-05-01 23:59:59'],
  ['2026-12-31 08:00:00', 'month', '2026-12-01 00:00:00 2026-12-31 23:59:59'],
])('at %s, %s is %s', (now, type, expected) => {
  at(now)
  expect(bounds(periodOf(type))).toBe(expected)
})

// In monthly use the first day has no finished day to report, so the month gives way to the one
// before and is marked so. March 31 must lead to February, which has no such day.
test.each<[string, Preset, string, Preset]>([
  ['2026-05-02', 'month', '2026-05-01', 'month'],
  ['2026-05-01', 'month', '2026-04-01', 'yesterdayMonth'],
  ['2026-01-01', 'month', '2025-12-01', 'yesterdayMonth'],
  ['2026-01-15', 'yesterdayMonth', '2025-12-01', 'yesterdayMonth'],
  ['2026-03-31', 'yesterdayMonth', '2026-02-01', 'yesterdayMonth'],
])('on %s, the monthly choice %s begins on %s and is marked as %s', (today, chosen, startTime, type) => {
  at(`${today} 09:00`)
  expect(periodOf(chosen, true)).toMatchObject({ startTime, type })
})

// A range of one day ends now if that day is today, and a range of several runs to the end of its
// last day.
test.each([
  ['2026-05-20', '2026-05-20', '2026-05-20 00:00:00 2026-05-20 14:30:05', '同比前1天'],
  ['2026-05-19', '2026-05-19', '2026-05-19 00:00:00 2026-05-19 23:59:59', '同比前1天'],
  ['2026-05-14', '2026-05-20', '2026-05-14 00:00:00 2026-05-20 23:59:59', '同比前7天'],
])('the days from %s to %s', (first, last, expected, comparison) => {
  at('2026-05-20 14:30:05')
  const period = periodBetween(first, last)
  expect([bounds(period), comparisonOf(period)]).toEqual([expected, comparison])
})

test('after midnight a named period moves on, and picked days stay', () => {
  at('2026-05-31 23:50:00')
  const [today, picked, month] = [periodOf('today'), periodBetween('2026-05-31', '2026-05-31'), periodOf('month', true)]
  at('2026-05-31 23:59:00')
  // Nine minutes later the period still counts as current: the day decides, not its end at 23:50.
  expect(isOutdated(today)).toBe(false)

  at('2026-06-01 07:00:00')
  // The month isn't outdated, because on June 1 the monthly choice still means May. Only its mark
  // changes when it is renewed.
  expect([isOutdated(today), isOutdated(picked), isOutdated(month, true)]).toEqual([true, false, false])
  expect(bounds(renewed(today))).toBe('2026-06-01 00:00:00 2026-06-01 07:00:00')
  expect(bounds(renewed(picked))).toBe('2026-05-31 00:00:00 2026-05-31 23:59:59')
  expect(renewed(month, true)).toMatchObject({ startTime: '2026-05-01', type: 'yesterdayMonth' })
})
