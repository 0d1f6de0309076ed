// A date here is a day of the phone's calendar, in whichever time zone.
import dayjs from 'dayjs'
import { getDate, timeToTimestamp } from '@/utils/dates'
import type { Maybe } from '@/utils/records'

/** The first that leaves one day to warn on. */
export const earliestDate = () => getDate(2)

/** The date with which a reply's text begins. */
export const dateIn = (text: Maybe<string>) =>
  String(text)
    .match(/^(\d{4})[-/](\d\d)[-/](\d\d)/)
    ?.slice(1)
    .join('-')

const daysUntil = (date: string) => dayjs(date).diff(dayjs().startOf('day'), 'day')

export const mostWarnDays = (date: string | undefined) => (date ? Math.max(daysUntil(date) - 1, 1) : 1)

export const warnDaysHint = (most: number) =>
  most === 1 ? '根据到期时间，可输入最大值为1' : `根据到期时间，可输入范围为1~${most}`

/** Against moving a warning's date there. */
export function complaintAboutDate(date: string | undefined, warnDays: number) {
  if (!warnDays) return '请填写完整信息'
  if (date && daysUntil(date) > warnDays) return undefined
  return '该到期时间不符合规则，需满足到期时间-当前日期>提前预警天数，请重新设置！'
}

// The back end takes one date as two different moments.
export const timeForInsert = (date: string) => timeToTimestamp(date, 'start')
export const timeForUpdate = (date: string) => Date.parse(`${date}T00:00:00Z`)
