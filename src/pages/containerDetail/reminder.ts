import type { DoorRef } from '@/api/cabinets/cabinet'
import { isNotToday } from '@/utils/dates'

/** Who doesn't want to hear of a door's expiring goods on the day of `timestamp`. */
export interface Silence extends DoorRef {
  timestamp: number
  mobileList?: string[]
}

const isOf = (door: DoorRef) => (entry: Silence) => entry.machineId === door.machineId && entry.doorNum === door.doorNum

const todaysOf = (entries: Silence[], door: DoorRef) =>
  entries.filter(isOf(door)).find((entry) => !isNotToday(entry.timestamp))

export const isSilenced = (entries: Silence[], door: DoorRef, mobile: string) =>
  !!todaysOf(entries, door)?.mobileList?.includes(mobile)

/** A door has one entry, which starts anew on each day. */
export function withSilence(entries: Silence[], door: DoorRef, mobile: string): Silence[] {
  const { timestamp = Date.now(), mobileList } = todaysOf(entries, door) ?? {}
  const others = entries.filter((entry) => !isOf(door)(entry))
  return [...others, { ...door, timestamp, mobileList: [...new Set([...(mobileList ?? []), mobile])] }]
}
