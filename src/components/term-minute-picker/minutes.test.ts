/*
 * Checks the minute picker's arithmetic against fixed clocks: the range it opens with, what the
 * wheels offer, where a turn leads and what confirming complains about.
 */
import { expect, test, vi } from 'vitest'
import { chinaMoment as at } from '@/utils/dates'
import { baselineAt, complaintAbout, type MinuteRange, movedTo, openedOn, turned, wheelsAt } from './minutes'

// Tokyo is an hour ahead of China, so a step that slipped into local time would show as a wrong
// hour.
vi.stubEnv('TZ', 'Asia/Tokyo')

const NOW = at('2027-06-15 10:05:30')
/**
 * 10:05:30 plus 60 seconds is 10:06:30, and the seconds are cut off.
 */
const BASELINE = '2027-06-15 10:06'

test.each<[string, MinuteRange | undefined, MinuteRange]>([
  ['2027-06-15 10:05:30', undefined, ['2027-06-15 10:06', '']],
  ['2027-12-31 23:59:30', undefined, ['2028-01-01 00:00', '']],
  ['2027-06-15 10:05:00', ['2027-06-01 08:00', '2027-07-01 08:00'], [BASELINE, '2027-07-01 08:00']],
  ['2027-06-15 10:05:30', ['2027-06-01 08:00', '2027-06-02 08:00'], [BASELINE, BASELINE]],
])('opened at %s on %j', (now, stored, range) => {
  expect(openedOn(stored, baselineAt(at(now)))).toEqual(range)
})

// A wheel starts at the present only while all wheels to its left stand there: at 11:00 the hours
// still begin at 10, but the minutes at 0.
test.each([
  ['2027-06-15 10:06', '2027-2037 6-12 15-30 10-23 5-59'],
  ['2027-06-15 11:00', '2027-2037 6-12 15-30 10-23 0-59'],
  ['2027-07-15 10:06', '2027-2037 6-12 1-31 0-23 0-59'],
  ['2028-02-01 00:00', '2027-2037 1-12 1-29 0-23 0-59'],
])('at %s the wheels offer %s', (minute, offered) => {
  const limits = wheelsAt(minute, NOW).map((wheel) => `${wheel[0]}-${wheel.at(-1)}`)
  expect(limits.join(' ')).toBe(offered)
})

// Parts are fitted from left to right. In the third row the new year first gives 2027-01-01 18:30,
// then the month is raised to 6 and the day to 15. The last row fits the wheels, but lies before
// the baseline.
test.each([
  ['2029-01-31 08:30', [2029, 2, 31, 8, 30], '2029-02-28 08:30'],
  ['2027-06-15 10:06', [2028, 6, 15, 10, 6], '2028-01-01 10:06'],
  ['2028-09-20 18:30', [2027, 9, 20, 18, 30], '2027-06-15 18:30'],
  ['2027-06-16 08:30', [2027, 6, 15, 8, 30], '2027-06-15 10:30'],
  ['2027-06-15 10:06', [2027, 6, 15, 10, 5], BASELINE],
])('%s turned to %j is %s', (minute, parts, expected) => {
  expect(turned(minute, parts, NOW, BASELINE)).toBe(expected)
})

test('the wheels follow the clock, and stay for a year that they lack', () => {
  expect(movedTo(BASELINE, at('2027-06-15 10:09:10'), BASELINE)).toBe('2027-06-15 10:09')
  expect(movedTo('2039-01-01 00:00', NOW, BASELINE)).toBeUndefined()
})

// 10:06 means 10:06:00, so it is past at 10:06:10. In the third row the end is also before the
// start, but the complaint about the past comes first.
test.each([
  ['10:06', '10:06', '10:05:59', undefined],
  ['10:06', '12:00', '10:06:10', '请选择不早于当前时间的范围！'],
  ['12:00', '10:06', '10:06:10', '请选择不早于当前时间的范围！'],
  ['12:00', '11:59', '10:06:10', '时间范围不正确！'],
])('%s to %s, confirmed at %s: %s', (start, end, now, complaint) => {
  expect(complaintAbout([`2027-06-15 ${start}`, `2027-06-15 ${end}`], at(`2027-06-15 ${now}`))).toBe(complaint)
})
