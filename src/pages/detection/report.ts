import type {
  CabinetCheckReport,
  CameraStatus,
  DoorCheckStatus,
  LockStatus,
  NetworkStatus,
  ReportedCheck,
} from '@/api/detection/detection'
import type { DoorTemperatureInfo } from '@/api/temperatures/temperature'
import type { Numeric } from '@/utils/records'
import { type CheckKind, detectionListOf } from './checks'
import { type DoorTest, hasEnded, isInconclusive, UNTESTED } from './doorTest'
import { judgeNetwork } from './findings'

/** With the phone's time at which the reply came. */
type Obtained<T> = T & { obtainTime?: string }

export type Lamp = 'brightness' | 'boxBrightness'

/** The last brightness set, and whether the lamp has been off and on. */
interface LampUse {
  value: number
  close: boolean
  open: boolean
}

export interface CameraPictures {
  topImg: string
  assImg: string
}

/** All that a self-test has found so far. */
export interface CheckRun {
  started: CheckKind[]
  openDoorRecordIds: Numeric[]
  network: Obtained<NetworkStatus>
  lock: Obtained<LockStatus>
  doorTest: DoorTest
  camera: Obtained<CameraStatus>
  pictures?: CameraPictures
  /** The main picture has come, or has been waited for in vain. */
  isCameraTested: boolean
  /** `status`: a current temperature could be read. */
  temperature: Obtained<DoorTemperatureInfo & { status: boolean }>
  /** It has a time only if the lamps' configuration could be read. */
  lighting: Obtained<{ brightnessType: 'lightBrightness' | 'openOrClose' }>
  lamps: Partial<Record<Lamp, LampUse>>
}

export const newRun = (): CheckRun => ({
  started: [],
  openDoorRecordIds: [],
  network: {},
  lock: {},
  doorTest: UNTESTED,
  camera: {},
  isCameraTested: false,
  temperature: { status: false },
  lighting: { brightnessType: 'lightBrightness' },
  lamps: {},
})

export const lampUseAfter = (before: LampUse | undefined, value: number): LampUse => ({
  value,
  close: value === 0 || !!before?.close,
  open: value !== 0 || !!before?.open,
})

/** Whether anything was read or tried. A temperature or a lighting that can't be read is a finding by itself. */
export function isUnderWay({ started, network, lock, doorTest, camera }: CheckRun, kind: CheckKind) {
  const signs = {
    wifi: network.obtainTime,
    lock: lock.obtainTime || doorTest.hasStarted,
    camera: camera.obtainTime,
    temperature: started.includes('temperature'),
    brightness: started.includes('brightness'),
  }
  return !!signs[kind]
}

/** A check that is under way counts as failed until it has passed. An interrupted door test says neither. */
function resultOf(run: CheckRun, kind: CheckKind) {
  if (!isUnderWay(run, kind)) return 'NO_CHECK'
  if (kind === 'lock' && isInconclusive(run.doorTest)) return 'NO_CHECK'
  const isGood = {
    wifi: judgeNetwork(run.network).isGood,
    lock: run.doorTest.isGood,
    camera: run.camera.topCameraStatus === 'NORMAL' || !!run.pictures?.topImg,
    temperature: run.temperature.status,
    brightness: !!run.lighting.obtainTime,
  }
  return isGood[kind] ? 'YES' : 'NO'
}

/** The tiles of lock and cameras show their result only after the test on site. */
export function markOf(run: CheckRun, kind: CheckKind) {
  const { doorTest, isCameraTested } = run
  const isDue =
    kind === 'lock' ? hasEnded(doorTest) && doorTest.opening?.check !== 'lock' : kind !== 'camera' || isCameraTested
  return isDue ? resultOf(run, kind) : 'NO_CHECK'
}

export function reportOf(door: DoorCheckStatus, run: CheckRun): CabinetCheckReport {
  const { openDoorRecordIds, doorTest, pictures, lamps } = run
  const report: CabinetCheckReport = {
    openDoorRecordIds,
    machineId: door.machineId,
    machineCode: door.machineCode,
    doorNum: door.doorNum,
    openDoorChannel: 'APP',
    checkType: openDoorRecordIds.length > 0 ? 'OPEN_DOOR' : 'NO_OPEN_DOOR',
  }
  function add(name: ReportedCheck, kind: CheckKind, record: object, found?: object, type: string = kind) {
    if (!detectionListOf(door).includes(kind)) return
    report[`check${name}Result`] = resultOf(run, kind)
    report[`check${name}Info`] = JSON.stringify({ ...record, ...(found && { type, ...found }) })
  }
  add('Net', 'wifi', run.network)
  add('DoorLock', 'lock', run.lock, doorTest.log.length > 0 ? { doorLockLog: doorTest.log } : undefined)
  add('Camera', 'camera', run.camera, pictures)
  add('Temperature', 'temperature', run.temperature)
  add('Lamp', 'brightness', run.lighting, lamps.brightness)
  if (door.lampLogoModeCode)
    add('LampBox', 'brightness', { brightnessType: 'openOrClose' }, lamps.boxBrightness, 'boxBrightness')
  return report
}
