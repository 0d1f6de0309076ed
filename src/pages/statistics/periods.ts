import dayjs from 'dayjs'
import { formatTime, getDate, getMonthTime, timeToTimestamp } from '@/utils/dates'

/** "month" is this month so far, "yesterdayMonth" the whole month before. */
export type Preset = 'today' | 'yesterday' | 'month' | 'yesterdayMonth'

export interface PeriodChoice {
  type: Preset | 'custom'
  /** The first and the last date. */
  startTime: string
  endTime: string
  startTimestamp: number
  endTimestamp: number
}

export const wholeDays = (type: PeriodChoice['type'], startTime: string, endTime: string): PeriodChoice => ({
  type,
  startTime,
  endTime,
  startTimestamp: timeToTimestamp(startTime, 'start'),
  endTimestamp: timeToTimestamp(endTime, 'end'),
})

/** Today alone ends at this moment. */
export function periodBetween(first: string, last: string): PeriodChoice {
  const period = wholeDays('custom', first, last)
  return first === getDate(0) ? { ...period, endTimestamp: Date.now() } : period
}

/** The whole month around a date, or of a "YYYY-MM". */
export function periodOfMonth(date: string | Date) {
  const [first, last] = [dayjs(date).startOf('month'), dayjs(date).endOf('month')]
  return wholeDays('custom', formatTime(first.toDate(), 'Y-M-D'), formatTime(last.toDate(), 'Y-M-D'))
}

/** Monthly reports are made overnight, so a month has none on its first day. */
export const isMonthCounted = () => getMonthTime().day > 1

export function periodOf(type: Preset, monthly = false): PeriodChoice {
  const { firstTime, today } = getMonthTime()
  if (type === 'today') return { ...periodBetween(today, today), type }
  if (type === 'yesterday') return wholeDays(type, getDate(-1), getDate(-1))
  if (type === 'month' && (!monthly || isMonthCounted())) return wholeDays(type, firstTime, today)
  return { ...periodOfMonth(getDate(-1, firstTime)), type: 'yesterdayMonth' }
}

/** What the same choice means now: "今日" is another day after midnight. */
export const renewed = (period: PeriodChoice, monthly = false) =>
  period.type === 'custom' ? periodBetween(period.startTime, period.endTime) : periodOf(period.type, monthly)

export function isOutdated(period: PeriodChoice, monthly = false) {
  const now = renewed(period, monthly)
  return now.startTime !== period.startTime || (!monthly && now.endTime !== period.endTime)
}

/** Names what the period's sales are compared with. Today isn't over, and is compared with nothing. */
export function comparisonOf({ type, startTime, endTime }: PeriodChoice) {
  if (type === 'today') return undefined
  if (type === 'custom') return `同比前${dayjs(endTime).diff(startTime, 'day') + 1}天`
  return type === 'yesterday' ? '同比前一日' : '同比前月'
}
