import { app } from '@/utils/address'
import type { Numeric, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { DoorRef, MachineId } from '../cabinets/cabinet'

// All temperatures are in °C.

/** From where to where a default temperature may be chosen. */
export type DefaultRange = Wire<{ defaultLowerTemp: number; defaultUpperTemp: number }>

export type TemperatureModeSetting = DefaultRange &
  Wire<
    {
      refrigerationType: string
      /** How far below and above the default temperature the proposed alarms lie. */
      warnLowerTemp: number
      warnUpperTemp: number
      /** The lowest and the highest alarm allowed. */
      lowAlarmInterval: number
      heightAlarmInterval: number
    },
    'refrigerationType'
  >

/** An alarm that equals the default temperature is none. */
export interface TemperatureSetting {
  refrigerationType: string
  defaultTemp: number
  isWarn: 'YES' | 'NO'
  alarmLowerTemp: number | null
  alarmUpperTemp: number | null
}

export type TemperatureReading = Wire<{ currentTemp: number; recordTime: string }>

export type DoorTemperatureInfo = TemperatureReading &
  DefaultRange &
  Wire<TemperatureSetting & { machineTemperatureSettings: TemperatureModeSetting[] }>

export const getTempInfoData = ({ machineId, doorNum }: DoorRef, hideLoading = false) =>
  read<DoorTemperatureInfo | null>(app`/controller/getMachineTemperatureInfoNew/${machineId}/${doorNum}`, {
    hideLoading,
  })

/** 201 where the cabinet didn't answer. */
export const getMachineCurrentTemperature = ({ machineId, doorNum }: DoorRef) =>
  read<TemperatureReading | null>(app`/controller/getMachineCurrentTemperatureNew/${machineId}/${doorNum}`)

export const setTempInfo = ({ machineId, doorNum }: DoorRef, body: TemperatureSetting) =>
  write(app`/controller/setMachineTemperatureNew/${machineId}/${doorNum}`, { body })

// The controller, of which a cabinet has one.

export interface ControllerValues {
  temperatureSetting: number
  temperatureReturnDifference: number
  temperatureUpperLimit: number
  temperatureLowerLimit: number
  /** In hours; with 0 it never defrosts by itself. */
  autoDefrostingCycle: number
  /** In minutes. */
  maxDefrostingTime: number
  stopDefrostingTemperature: number
}

export type ControllerSetting = keyof ControllerValues

export type TemperatureControllerConfig = Wire<
  ControllerValues & {
    defrostingSensorSwitch: 'ON' | 'OFF'
    defrostingSensorStatus: string
    status: string
    refrigerationType: string
    /** The factory's `ControllerValues` as JSON. */
    factorySetting: string
  }
>

export type TemperaturePoint = Wire<{ createTime: string; temperature: number }>

export const getCurrentTemperature = (machineId: MachineId) =>
  read<Numeric | null>(app`/controller/getCurrentMachineTemperature/${machineId}`)

export const getTemperatureSet = (machineId: MachineId) =>
  read<TemperatureControllerConfig | null>(app`/controller/getTemperatureControllerConfigByMachineId/${machineId}`)

/** `day` is 00:00 UTC of its date. */
export const getHistoryTemperature = (machineId: MachineId, interval: 'TEN_MINUTES', day: number) =>
  read<TemperaturePoint[] | null>(app`/controller/getTemperatureHisByMachineId/${machineId}/${interval}/${day}`)

export const setDefrostingSensorSwitchTemperature = (machineId: MachineId, value: 'ON' | 'OFF') =>
  write(app`/controller/setDefrostingSensorSwitchTemperature/${machineId}/${value}`)

/** Gives how it went for each setting, by its name. */
export const resetTemperature = (machineId: MachineId) =>
  write<Record<string, Numeric | null> | null>(app`/controller/factoryDataReset/${machineId}`)

export const controllerSetters: Record<ControllerSetting, (id: MachineId, value: number) => ReturnType<typeof write>> =
  {
    temperatureLowerLimit: (id, value) => write(app`/controller/setTemperatureLowerLimit/${id}/${value}`),
    temperatureUpperLimit: (id, value) => write(app`/controller/setTemperatureUpperLimit/${id}/${value}`),
    temperatureSetting: (id, value) => write(app`/controller/setTemperatureSetting/${id}/${value}`),
    temperatureReturnDifference: (id, value) => write(app`/controller/setTemperatureReturnDifference/${id}/${value}`),
    autoDefrostingCycle: (id, value) => write(app`/controller/setAutoDefrostingCycle/${id}/${value}`),
    maxDefrostingTime: (id, value) => write(app`/controller/setMaxDefrostingTime/${id}/${value}`),
    stopDefrostingTemperature: (id, value) => write(app`/controller/setStopDefrostingTemperature/${id}/${value}`),
  }
