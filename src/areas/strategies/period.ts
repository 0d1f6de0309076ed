import { type MinuteRange, minuteOf } from '@/components/term-minute-picker/minutes'
import { chinaMoment } from '@/utils/dates'
import type { Maybe } from '@/utils/records'

// The back end's texts, the picker and what is shown are all in China's time, wherever the phone is.

/** A period as it is sent: milliseconds, both ends included. */
export interface Period {
  createStartTime: number
  createEndTime: number
}

/** Nothing for a record that lacks one of its times. */
export const storedPeriod = ({ validTime, invalidTime }: { validTime?: Maybe<string>; invalidTime?: Maybe<string> }) =>
  validTime && invalidTime
    ? { createStartTime: chinaMoment(validTime), createEndTime: chinaMoment(invalidTime) }
    : undefined

/** From the first second of the start to the last second of the end. */
export const pickedPeriod = ([start, end]: MinuteRange): Period => ({
  createStartTime: chinaMoment(`${start}:00`),
  createEndTime: chinaMoment(`${end}:59`),
})

export const minutesOf = (period: Period): MinuteRange => [
  minuteOf(period.createStartTime),
  minuteOf(period.createEndTime),
]
