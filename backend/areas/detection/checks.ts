/*
 * Lets a tester try out a cabinet: read the state of its doors and devices, open a door, take
 * pictures, set the lamps and hand in a report. Every call asks for the machine_detail_check right
 * through tester. Openings and reports are kept in lists, one of each per world. A report may name
 * only openings of its own door, so a door has to be opened here before a report can refer to that
 * opening.
 */
import type { Context } from 'hono'
import type { CabinetCheckReport, DeviceCheckStatus, DoorCheckStatus } from '../../../src/api/detection/detection'
import { doorOf } from '../../cabinetAccess'
import { apiConfig, area, caller, type Env, localUrl, ok, Refusal } from '../../http'
import { type Cabinet, type Door, findCabinet, isOffline } from '../../records/cabinets'
import { perWorld } from '../../world'
import { sendToDoor } from '../cabinets/commands'
import { hasLightBox, setLamp } from '../cabinets/lighting'
import { deviceAt, playOpening } from './messaging'
import { takePicture } from './pictures'

const CHECK = `${apiConfig.app}/companyMachineCheck` as const
const FIRST_OPENING_ID = 880_001

/**
 * An opening's id is its place in this list plus FIRST_OPENING_ID. Entries may therefore only be
 * appended: removing or reordering them would make ids already handed out point to another door.
 */
const openingsOf = perWorld('checkOpenings', (): Door[] => [])
const reportsOf = perWorld('checkReports', (): CabinetCheckReport[] => [])

const tester = (c: Context<Env>) => caller(c, 'machine_detail_check')

/**
 * A signalType that isn't listed gives undefined, and the device status then has no signal value.
 */
const SIGNALS: Record<string, number | undefined> = { GOOD: -78, LIANG: -99, NORMAL: -107, BAD: -114 }
const CAMERA_FAULTS = { main: 'MACHINE-TOP-CAMERA-EXCEPTION', auxiliary: 'MACHINE-ASS-CAMERA-EXCEPTION' } as const

/**
 * Being offline is tested first, so such a door reports UNKNOWN whatever camera faults are noted
 * for it.
 */
const cameraStatus = (door: Door, camera: keyof typeof CAMERA_FAULTS) =>
  isOffline(door) ? 'UNKNOWN' : door.machineException.includes(CAMERA_FAULTS[camera]) ? 'ABNORMAL' : 'NORMAL'

function doorStatusOf(cabinet: Cabinet, door: Door, host: string): DoorCheckStatus {
  const { machineId, machineCode, machineName, powerStatus, lampModeCode } = cabinet
  const { deviceId, token } = deviceAt(cabinet, door)
  // doorNumType follows the number of doors, from 1 to 4: a cabinet with 2 takes index 1, TWO_NUM.
  // operaStatus is that of the door, workStatus that of the cabinet. Where the condition at the
  // end is false, the spread adds neither deviceId nor websocketBO.
  return {
    ...{ machineId, machineCode, machineName, powerStatus, lampModeCode },
    doorNum: door.doorNum,
    doorNumType: ['ONE_NUM', 'TWO_NUM', 'THREE_NUM', 'FOUR_NUM'][cabinet.doors - 1],
    operaStatus: door.operaStatus,
    workStatus: cabinet.operaStatus,
    nfc: door.nfc,
    gravity: door.gravity,
    thermostatModeCode: cabinet.thermostat ? 'STANDARD' : null,
    lampLogoModeCode: hasLightBox(cabinet) ? 'LED_SWITCHED' : null,
    // The message service has never heard of each merchant's fifth cabinet.
    ...(machineId % 1000 !== 5 && { deviceId, websocketBO: { host, token } }),
  }
}

function deviceStatusOf(cabinet: Cabinet, door: Door): DeviceCheckStatus {
  const { doorStatus, lockStatus } = deviceAt(cabinet, door)
  const { powerStatus } = cabinet
  const cameras = { topCameraStatus: cameraStatus(door, 'main'), assCameraStatus: cameraStatus(door, 'auxiliary') }
  // Returns early, so an offline door has no signal, speed, operator or card number in its status.
  if (isOffline(door))
    return { powerStatus, netStatus: 'OFFLINE', doorStatus: 'UN_KNOW', lockStatus: 'UN_KNOW', ...cameras }
  return {
    ...{ powerStatus, doorStatus, lockStatus, ...cameras },
    netStatus: cabinet.machineId % 1000 === 18 ? 'UNSTABLE' : 'ONLINE',
    signalValue: SIGNALS[door.signalType],
    netSpeed: door.netSpeedType === 'SLOW' ? 420 : 46,
    netWorkType: '4G',
    operator: '移动',
    iccidList: [cabinet.iccid],
  }
}

export const calls = area()
  .get(`${CHECK}/getMachineDoorStatusInfo/:code`, (c) => {
    const code = c.req.param('code')
    const cabinet = findCabinet(tester(c), code)
    const doors = cabinet?.companyMachineStatusVOList ?? []
    // The code may be the qrcode of one door; if no door has it, the cabinet's first door is
    // taken.
    const door = doors.find(({ qrcode }) => qrcode === code) ?? doors[0]
    // A code that finds no cabinet is answered with null, not with a refusal.
    return ok<DoorCheckStatus | null>(c, cabinet && door ? doorStatusOf(cabinet, door, new URL(c.req.url).host) : null)
  })
  .get(`${CHECK}/getMachineDeviceStatusInfo/:machineId/:doorNum`, (c) => {
    const { cabinet, door } = doorOf(tester(c), c.req.param())
    return ok<DeviceCheckStatus>(c, deviceStatusOf(cabinet, door))
  })
  .get(`${CHECK}/openDoorAndVideo/:machineId/:doorNum`, (c) => {
    const who = tester(c)
    if (c.req.query('openDoorChannel') !== 'APP') throw new Refusal(400, '开门渠道不正确')
    const { cabinet, door } = doorOf(who, c.req.param())
    // Comes before the opening is played and recorded, so if the command is refused here, no
    // opening id is used up.
    sendToDoor(who, c.req.param(), '检测开门')
    playOpening(cabinet, door)
    // push gives the new length, so taking off 1 leaves the index: the first opening in a world
    // gets 880001, the next 880002.
    return ok<number>(c, FIRST_OPENING_ID + openingsOf(who.world).push(door) - 1)
  })
  .get(`${CHECK}/cameraScreenshot/:machineId/:doorNum`, (c) => {
    const { cabinet, door } = doorOf(tester(c), c.req.param())
    // A camera that isn't NORMAL takes no picture and gets '--' instead, which keeps the main
    // camera first and the auxiliary one second in the answer.
    const addressOf = (camera: keyof typeof CAMERA_FAULTS) =>
      cameraStatus(door, camera) === 'NORMAL' ? localUrl(c, takePicture(cabinet, camera)) : '--'
    return ok<string[]>(c, [addressOf('main'), addressOf('auxiliary')])
  })
  .post(`${CHECK}/setLightBrightnessCheck`, async (c) =>
    ok<boolean>(c, setLamp(tester(c), 'lighting', await c.req.json())),
  )
  .post(`${CHECK}/setLightBoxBrightnessCheck`, async (c) =>
    ok<boolean>(c, setLamp(tester(c), 'lightBox', await c.req.json())),
  )
  .post(`${apiConfig.app}/machineCheckReport/insertMachineCheckReport`, async (c) => {
    const who = tester(c)
    const report = await c.req.json<CabinetCheckReport>()
    const { door } = doorOf(who, report)
    // Turns each id back into its index and compares the doors by identity: 880002 means index 1,
    // the second opening. An unknown id finds undefined, which is no door. A missing list is
    // refused, but an empty one passes, so a report needs no opening.
    if (!report.openDoorRecordIds?.every((id) => openingsOf(who.world)[Number(id) - FIRST_OPENING_ID] === door))
      throw new Refusal(400, '开门记录不存在')
    // The new length serves as the report's number, counting from 1.
    return ok<number>(c, reportsOf(who.world).push(report))
  })
