import dayjs from 'dayjs'
import { type MinuteRange, minuteOf } from '@/components/term-minute-picker/minutes'
import type { Maybe } from '@/utils/records'

/** A period as it is sent: milliseconds, both ends included. */
export interface Period {
  createStartTime: number
  createEndTime: number
}

export const millisecondsOf = (time: string) => dayjs(time).valueOf()

/** Nothing for a record that lacks one of its times. */
export const storedPeriod = ({ validTime, invalidTime }: { validTime?: Maybe<string>; invalidTime?: Maybe<string> }) =>
  validTime && invalidTime
    ? { createStartTime: millisecondsOf(validTime), createEndTime: millisecondsOf(invalidTime) }
    : undefined

/** From the first second of the start to the last second of the end. */
export const pickedPeriod = ([start, end]: MinuteRange): Period => ({
  createStartTime: millisecondsOf(`${start}:00`),
  createEndTime: millisecondsOf(`${end}:59`),
})

export const minutesOf = (period: Period): MinuteRange => [
  minuteOf(period.createStartTime),
  minuteOf(period.createEndTime),
]
