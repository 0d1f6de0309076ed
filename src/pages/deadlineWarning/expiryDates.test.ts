import { describe, expect, test, vi } from 'vitest'
import { complaintAboutDate, dateIn, mostWarnDays, timeForInsert, timeForUpdate } from './expiryDates'

const HOUR = 3_600_000

// In New York the clocks go forward on 8 March.
describe.each([
  ['Asia/Shanghai', -8],
  ['America/New_York', 4],
])('late on 6 March in %s', (zone, hoursAfterUtc) => {
  function goThere() {
    vi.stubEnv('TZ', zone)
    vi.setSystemTime('2026-03-06T23:30:00')
  }

  test.each([
    ['2026-03-11', 4],
    ['2026-03-08', 1],
    ['2026-03-07', 1],
    ['2026-03-01', 1],
    [undefined, 1],
  ])('%s allows %i warn days', (date, most) => {
    goThere()
    expect(mostWarnDays(date)).toBe(most)
  })

  test.each([
    ['2026-03-10', 3, undefined],
    ['2026-03-09', 3, '不符合规则'],
    [undefined, 3, '不符合规则'],
    ['2026-03-10', 0, '请填写完整信息'],
  ])('%s with %i warn days: %s', (date, days, complaint) => {
    goThere()
    expect(complaintAboutDate(date, days)).toEqual(complaint && expect.stringContaining(complaint))
  })

  test('one date is midnight UTC in an update, and local midnight in an insert', () => {
    goThere()
    const utc = Date.UTC(2026, 2, 20)
    expect([timeForUpdate('2026-03-20'), timeForInsert('2026-03-20')]).toEqual([utc, utc + hoursAfterUtc * HOUR])
  })
})

test.each([
  ['2026/03/20 00:00:00', '2026-03-20'],
  ['2026-3-20', undefined],
  [null, undefined],
])('the date in %s is %s', (text, date) => expect(dateIn(text)).toBe(date))
