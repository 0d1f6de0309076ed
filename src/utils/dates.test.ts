/*
 * Checks date arithmetic, formatting and ages against fixed moments. The expected values hold only
 * where local time is UTC+8.
 */
import { afterEach, describe, expect, test, vi } from 'vitest'
import { formatTime, formatTimestamp, getDate, getMonthTime, timeAgo, timeToTimestamp } from './dates'

// Setting the system time replaces the clock for later tests too, until this puts it back.
afterEach(() => vi.useRealTimers())

test.each([
  [-1, '2024-03-01', '2024-02-29'],
  [-6, '2025-01-03', '2024-12-28'],
])('%i days from %s is %s', (days, base, date) => {
  expect(getDate(days, base)).toBe(date)
})

test('a day runs from local midnight to a second before the next', () => {
  expect(timeToTimestamp('2024-05-01', 'start')).toBe(Date.parse('2024-05-01T00:00:00+08:00'))
  expect(timeToTimestamp('2024-05-01', 'end')).toBe(Date.parse('2024-05-01T23:59:59+08:00'))
})

test('February of a leap year has 29 days', () => {
  vi.setSystemTime('2024-02-10T01:00:00')
  expect(getMonthTime()).toMatchObject({ firstTime: '2024-02-01', lastTime: '2024-02-29', today: '2024-02-10' })
})

// 1714492800 is 16:00 UTC on 30 April, hence 1 May locally.
test('ten digits count seconds, and no time is not 1970', () => {
  expect(formatTimestamp(1714492800, 'MM.DD')).toBe('05.01')
  expect(formatTime(1714552200000, 'Y-M-D h:m:s')).toBe('2024-05-01 16:30:00')
  expect(formatTime(0, 'Y-M-D')).toBe('--')
})

// Calendar days come first: 23:59 is three minutes ago, yet reads as yesterday. From the third day
// on, elapsed time counts: 3 days and 12 hours give 3.
describe('two minutes after midnight', () => {
  test.each([
    ['2024-05-10 00:01:30', '刚刚'],
    ['2024-05-10 00:00:00', '2分钟前'],
    ['2024-05-09 23:59:00', '昨天'],
    ['2024-05-08 00:00:00', '前天'],
    ['2024-05-06 12:00:00', '3天前'],
    ['2024-03-26 00:00:00', '1个月前'],
    ['', '--'],
  ])('"%s" is %s', (text, age) => {
    vi.setSystemTime('2024-05-10T00:02:00')
    expect(timeAgo(text)).toBe(age)
  })
})
