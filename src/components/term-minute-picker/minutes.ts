// A minute is "YYYY-MM-DD HH:mm" in China's time, so that texts compare as their moments do.
import { chinaMoment, chinaText } from '@/utils/dates'
import { count } from '../term-picker/term'

export type MinuteRange = [start: string, end: string]

const YEARS_AHEAD = 10

export const minuteOf = (time: number) => chinaText(time).slice(0, 'YYYY-MM-DD HH:mm'.length)

const yearOf = (minute: string) => Number.parseInt(minute, 10)

export const partsOf = (minute: string) => minute.split(/\D/).map(Number)

/** The earliest minute that may be picked. */
export const baselineAt = (now: number) => minuteOf(now + 60_000)

const notBefore = (baseline: string, minute: string) => (minute < baseline ? baseline : minute)

export const openedOn = (range: MinuteRange | undefined, baseline: string): MinuteRange =>
  range ? [notBefore(baseline, range[0]), notBefore(baseline, range[1])] : [baseline, '']

/** The first and last value of a wheel, given the values of the wheels to its left. None lies in the past. */
function limitsAfter(left: number[], now: number) {
  const present = partsOf(minuteOf(now))
  const [thisYear = 0] = present
  const [year = 0, month = 1] = left
  const lowest = [thisYear, 1, 1, 0, 0]
  const highest = [thisYear + YEARS_AHEAD, 12, new Date(year, month, 0).getDate(), 23, 59]
  const isPresent = left.every((part, index) => part === present[index])
  return [(isPresent ? present : lowest)[left.length] ?? 0, highest[left.length] ?? 0] as const
}

/** What the five wheels offer around a minute. */
export const wheelsAt = (minute: string, now: number) =>
  partsOf(minute).map((_, index, parts) => count(...limitsAfter(parts.slice(0, index), now)))

/** The nearest minute that the wheels can show. */
function fitted(wanted: number[], now: number, baseline: string) {
  const parts: number[] = []
  for (const part of wanted) {
    const [first, last] = limitsAfter(parts, now)
    parts.push(Math.min(Math.max(part, first), last))
  }
  const [year, month, day, hour, minute] = parts.map((part) => String(part).padStart(2, '0'))
  return notBefore(baseline, `${year}-${month}-${day} ${hour}:${minute}`)
}

/** Where the wheels go for a minute; nowhere for one of a year that they don't reach. */
export const movedTo = (minute: string, now: number, baseline: string) =>
  yearOf(minute) > limitsAfter([], now)[1] ? undefined : fitted(partsOf(minute), now, baseline)

/** The minute after a wheel was turned. Another year starts at its first day, at the same time of day. */
export function turned(minute: string, parts: number[], now: number, baseline: string) {
  const [year = 0, , , ...time] = parts
  return fitted(year === yearOf(minute) ? parts : [year, 1, 1, ...time], now, baseline)
}

export function complaintAbout(range: MinuteRange, now: number) {
  if (range.some((minute) => chinaMoment(minute) < now)) return '请选择不早于当前时间的范围！'
  return range[0] > range[1] ? '时间范围不正确！' : undefined
}
