import { app } from '@/utils/address'
import { withData } from '@/utils/feedback'
import type { Maybe, Numeric, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { DoorRef, MachineId } from '../cabinets/cabinet'
import type { LightingSettings } from '../cabinets/lighting'

// The self-test of one door. It reads temperatures through ./temperature, and the lighting through ./lighting.

export type DoorCheckStatus = Wire<
  {
    machineId: MachineId
    machineCode: string
    machineName: string
    doorNum: string
    /** "ONE_NUM" for a cabinet with one door. */
    doorNumType: string
    powerStatus: string
    operaStatus: string
    workStatus: string
    nfc: string
    gravity: string
    /** Each is set where the cabinet has it: a temperature controller, lighting that can be set, a light box. */
    thermostatModeCode: string
    lampModeCode: string
    lampLogoModeCode: string
    deviceId: number
    websocketBO: Wire<{ host: string; token: string }>
  },
  'machineId' | 'doorNum'
>

export type NetworkStatus = Wire<{
  powerStatus: string
  netStatus: string
  /** In dBm, and so below 0. */
  signalValue: number
  /** The delay, in milliseconds. */
  netSpeed: number
  netWorkType: string
  operator: string
  imsiList: string[]
  iccidList: string[]
}>

/** "LOCKED" is closed, "OPENED" open. */
export type LockStatus = Wire<{ doorStatus: string; lockStatus: string }>

/** Of the main and the auxiliary camera. */
export type CameraStatus = Wire<{ topCameraStatus: string; assCameraStatus: string }>

export type DeviceCheckStatus = NetworkStatus & LockStatus & CameraStatus

/** What a door reports over the device socket. */
export const DOOR_ACTIONS = ['openLock', 'openDoor', 'closeDoor', 'closeLock', 'openLockError'] as const
export type DoorAction = (typeof DOOR_ACTIONS)[number]

type CheckResult = 'NO_CHECK' | 'YES' | 'NO'
export type ReportedCheck = 'Net' | 'DoorLock' | 'Camera' | 'Temperature' | 'Lamp' | 'LampBox'

/** Each check that the cabinet offers has its result, and what was found as JSON. */
export interface CabinetCheckReport
  extends DoorRef,
    Partial<Record<`check${ReportedCheck}Result`, CheckResult>>,
    Partial<Record<`check${ReportedCheck}Info`, string>> {
  openDoorRecordIds: Numeric[]
  machineCode: Maybe<string>
  openDoorChannel: 'APP'
  checkType: 'OPEN_DOOR' | 'NO_OPEN_DOOR'
}

interface LampCommand extends DoorRef {
  brightness: number
  /** Takes the place of the lamp's schedule: an empty one switches that off. */
  timeList: NonNullable<LightingSettings['timeLampConfigList']>
}

/** Nothing for a code that is not one of the organization's. */
export const getMachineDoorStatusInfo = (shoppingCode: string) =>
  read<DoorCheckStatus | null>(app`/companyMachineCheck/getMachineDoorStatusInfo/${shoppingCode}`)

export const getMachineDeviceStatusInfo = ({ machineId, doorNum }: DoorRef, hideLoading = false) =>
  read<DeviceCheckStatus | null>(app`/companyMachineCheck/getMachineDeviceStatusInfo/${machineId}/${doorNum}`, {
    hideLoading,
  }).then(withData)

/** Gives the id of the opening's record. */
export const openDoorAndVideo = ({ machineId, doorNum }: DoorRef) =>
  write<Numeric | null>(app`/companyMachineCheck/openDoorAndVideo/${machineId}/${doorNum}`, {
    query: { machineId, doorNum, openDoorChannel: 'APP' },
  }).then(withData)

/** Where the main and the auxiliary picture will be once the cabinet has sent them; "--" for none. */
export const cameraScreenshot = ({ machineId, doorNum }: DoorRef) =>
  read<Maybe<string>[] | null>(app`/companyMachineCheck/cameraScreenshot/${machineId}/${doorNum}`).then(withData)

export const getLightBoxBrightness = (machineId: MachineId) =>
  read<LightingSettings | null>(app`/machineDeviceFun/getLightBoxBrightness/${machineId}`)

export const setLightBrightness = (body: LampCommand) =>
  write<boolean | null>(app`/companyMachineCheck/setLightBrightnessCheck`, { body, repeatable: true }).then(withData)

export const setLightBoxBrightness = (body: LampCommand) =>
  write<boolean | null>(app`/companyMachineCheck/setLightBoxBrightnessCheck`, { body, repeatable: true }).then(withData)

export const insertMachineCheckReport = (body: CabinetCheckReport) =>
  write<Numeric | boolean | null>(app`/machineCheckReport/insertMachineCheckReport`, { body }).then(withData)
