// All in the phone's local time, unless it says China's. A date is "YYYY-MM-DD", a moment a millisecond time.
import dayjs from 'dayjs'
import type { Maybe } from './records'

type Moment = number | string | Date

/** Two dates, both included. */
export type DateRange = [start: string, end: string]

const DATE = 'YYYY-MM-DD'
const DATE_TIME = 'YYYY-MM-DD HH:mm:ss'

/** A millisecond time may come as text. */
const at = (time: Moment) => dayjs(/^\d{12,}$/.test(String(time)) ? Number(time) : time)

/** The date that many days after `base`, or after today. */
export const getDate = (days: number, base?: string) =>
  dayjs(base || undefined)
    .add(days, 'day')
    .format(DATE)

export function getMonthTime() {
  const now = dayjs()
  return {
    firstTime: now.startOf('month').format(DATE),
    lastTime: now.endOf('month').format(DATE),
    today: now.format(DATE),
    day: now.date(),
    firstDay: 1,
    lastDay: now.daysInMonth(),
  }
}

/** 23:59:59.999 of a date. */
export const endOfDay = (date: string) => dayjs(date).endOf('day').valueOf()

/** 00:00:00.000 or 23:59:59.000 of a date. */
export const timeToTimestamp = (date: string, mode: 'start' | 'end') =>
  mode === 'start' ? dayjs(date).startOf('day').valueOf() : endOfDay(date) - 999

/** Today and the six days before. */
export const lastWeek = (): DateRange => [getDate(-6), getDate(0)]

/** From the first second of a range to its last. */
export const timesOf = ([first, last]: DateRange) => ({
  startTime: timeToTimestamp(first, 'start'),
  endTime: timeToTimestamp(last, 'end'),
})

export const rangeText = (range: DateRange) => range.join(' 至 ')

/** A time of ten digits counts seconds. */
export const formatTimestamp = (time: Maybe<Moment>, pattern: string) =>
  time ? at(/^\d{10}$/.test(String(time)) ? Number(time) * 1000 : time).format(pattern) : ''

export const formatdate = (time?: Moment | null) => (time || time === 0 ? at(time).format(DATE_TIME) : '')

const CHINA_AHEAD = 8 * 3_600_000

/** "YYYY-MM-DD HH:mm:ss" in China's time. */
export const chinaText = (time: number) =>
  new Date(time + CHINA_AHEAD).toISOString().slice(0, DATE_TIME.length).replace('T', ' ')

/** The moment of such a text, also of one without its seconds. */
export const chinaMoment = (text: string) => Date.parse(`${text.replace(' ', 'T')}+08:00`)

/** The date of a "YYYY-MM-DD HH:mm:ss". */
export const datePart = (dateTime: Maybe<string>) => dateTime?.slice(0, DATE.length) ?? ''

export const getCurrentDateTime = () => dayjs().format(DATE_TIME)

export const isNotToday = (time: number) => !dayjs().isSame(time, 'day')

const shortTokens: Record<string, string> = { Y: 'YYYY', M: 'MM', D: 'DD', h: 'HH', m: 'mm', s: 'ss' }

export const formatTime = (time: Maybe<Moment>, pattern: 'Y-M-D' | 'Y/M/D' | 'Y-M-D h:m:s') =>
  time ? at(time).format(pattern.replace(/\w/g, (token) => shortTokens[token] ?? token)) : '--'

const DAY = 86_400
const ages = [
  [360 * DAY, '年前'],
  [30 * DAY, '个月前'],
  [DAY, '天前'],
  [3600, '小时前'],
  [60, '分钟前'],
] as const

export function timeAgo(text?: string | null) {
  if (!text) return '--'
  const daysBack = dayjs().startOf('day').diff(dayjs(text).startOf('day'), 'day')
  if (daysBack === 1) return '昨天'
  if (daysBack === 2) return '前天'
  const seconds = dayjs().diff(text, 'second')
  const age = ages.find(([length]) => seconds >= length)
  return age ? Math.floor(seconds / age[0]) + age[1] : '刚刚'
}
