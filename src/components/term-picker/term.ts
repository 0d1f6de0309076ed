import dayjs from 'dayjs'
import { type DateRange, formatTime } from '@/utils/dates'

/** A position in a range: 0 is its start, 1 its end. */
export type End = 0 | 1

const FIRST_YEAR = 1990

const dateOf = (day: dayjs.Dayjs) => formatTime(day.toDate(), 'Y-M-D')
export const count = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => from + index)

export const partsOf = (date: string) => date.split('-').map(Number)

/** The years, months and days that the wheels offer around a date. None lies after today. */
export function wheelsAt(date: string, today: string) {
  const [day, last] = [dayjs(date), dayjs(today)]
  return [
    count(FIRST_YEAR, last.year()),
    count(1, day.isSame(last, 'year') ? last.month() + 1 : 12),
    count(1, day.isSame(last, 'month') ? last.date() : day.daysInMonth()),
  ]
}

/** The date after a wheel was turned. Another year starts at its first day. */
export function turned(date: string, [year = FIRST_YEAR, month = 1, day = 1]: number[], today: string) {
  if (year !== dayjs(date).year()) return `${year}-01-01`
  const first = dayjs(new Date(year, month - 1))
  const wanted = dateOf(first.date(Math.min(day, first.daysInMonth())))
  return wanted < today ? wanted : today
}

/**
 * What confirming gives: a range, a complaint, or both when the range was too long and the end not being edited moved.
 * `limitation` counts months of 31 days; 12 is one calendar year, 0 no limit.
 */
export function settle(range: DateRange, editing: End, limitation: number): { range?: DateRange; complaint?: string } {
  const [start, end] = range
  if (end < start) return { complaint: limitation > 0 ? '结束日期不能早于开始日期！' : '时间范围不正确！' }
  if (limitation === 0) return { range }

  const kept = dayjs(range[editing])
  const direction = editing === 0 ? 1 : -1
  const days = 31 * limitation
  const isYear = limitation === 12
  const bound = isYear ? kept.add(direction, 'year') : kept.add(direction * days, 'day')
  const beyond = direction * dayjs(editing === 0 ? end : start).diff(bound, 'day')
  // A range may reach the bound of its months, but not the same day of the next year.
  if (isYear ? beyond < 0 : beyond <= 0) return { range }

  const moved = dateOf(bound.subtract(direction, 'day'))
  return {
    range: editing === 0 ? [start, moved] : [moved, end],
    complaint: isYear
      ? '时间范围不能超过1年（如 开始日期~开始日期次年同日的前1天）！'
      : `时间范围不能超过${limitation}个月（${days}天）！`,
  }
}
