import { app } from '@/utils/address'
import type { Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { DoorRef, MachineId } from './cabinet'

/** Which controls a cabinet's light has: a switch, a brightness, daily times. */
export type LampFunConfig = Wire<Record<'openOrClose' | 'lightBrightness' | 'time', boolean>>

/** As "HH:mm". An end before the start lies in the next morning. */
interface LightingWindow {
  startTime: string
  endTime: string
}

export type LightingSettings = Wire<{
  /** From 0, which is off, to 100. */
  lampValue: number
  timeLampConfigList: Wire<LightingWindow>[]
}>

export interface LightingChange {
  brightness: number
  /** Empty, or one window. */
  timeList: LightingWindow[]
}

export const getMaterialFunConfig = (machineId: MachineId) =>
  read<{ lampFunConfig?: LampFunConfig | null } | null>(app`/machineDeviceFun/getMaterialFunConfig/${machineId}`)

export const getLightBrightness = (machineId: MachineId) =>
  read<LightingSettings | null>(app`/machineDeviceFun/getLightBrightness/${machineId}`)

/** Has succeeded only where it gives something. */
export const setLightBrightness = (body: DoorRef & LightingChange) =>
  write<boolean | null>(app`/machineDeviceFun/setLightBrightness`, { body })
