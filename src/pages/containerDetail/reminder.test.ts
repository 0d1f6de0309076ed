/*
 * Checks for whom, for which door and until when a silenced reminder stays silent. Each case sets
 * the clock, silences through `withSilence`, moves the clock if needed and asks `isSilenced`.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { isSilenced, withSilence } from './reminder'

const door = { machineId: '7', doorNum: 'DEFAULT_DOOR' }

// Gives the real clock back, or the set date would leak into the next test.
afterEach(() => vi.useRealTimers())

/**
 * Applies the silences one after another, each at its own time, and leaves the clock at the last
 * step.
 */
function silenced(...steps: [time: string, mobile: string][]) {
  return steps.reduce<ReturnType<typeof withSilence>>((entries, [time, mobile]) => {
    vi.setSystemTime(time)
    return withSilence(entries, door, mobile)
  }, [])
}

// The times carry no zone and are read as local, so the day ends at local midnight.
test.each([
  ['the same user until midnight', '2026-05-20T23:59:59', door, 'A', true],
  ['the next day', '2026-05-21T00:00:00', door, 'A', false],
  ['a second user', '2026-05-20T09:00:00', door, 'B', false],
  ['the other door', '2026-05-20T09:00:00', { ...door, doorNum: 'RIGHT_DOOR' }, 'A', false],
  ['another cabinet', '2026-05-20T09:00:00', { ...door, machineId: '8' }, 'A', false],
])('whether a silence holds for %s', (_, time, asked, mobile, expected) => {
  const entries = silenced(['2026-05-20T08:00:00', 'A'])
  vi.setSystemTime(time)
  expect(isSilenced(entries, asked, mobile)).toBe(expected)
})

test.each([
  ['a second user joins the entry', '2026-05-20T09:00:00', 'B', ['A', 'B']],
  ['the same user is named once', '2026-05-20T09:00:00', 'A', ['A']],
  ["the next day forgets yesterday's users", '2026-05-21T07:00:00', 'B', ['B']],
])('%s', (_, time, mobile, mobileList) => {
  const entries = silenced(['2026-05-20T08:00:00', 'A'], [time, mobile])
  // An array must match in length too, so this also proves that the door has one entry, not one
  // per user or day.
  expect(entries).toMatchObject([{ ...door, mobileList }])
  expect(isSilenced(entries, door, mobile)).toBe(true)
})

test("silencing one door keeps another's entry", () => {
  const entries = withSilence(silenced(['2026-05-20T08:00:00', 'A']), { ...door, doorNum: 'RIGHT_DOOR' }, 'B')
  expect(isSilenced(entries, door, 'A')).toBe(true)
})
