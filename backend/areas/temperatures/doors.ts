/*
 * Keeps a temperature setting for each door and computes the readings shown for it; the
 * temperature helpers are also used by the controller routes. The door routes start at cooledDoor,
 * which checks access and the thermostat, then picks the stored setting or the first one. A new
 * setting must pass isSound and reach an online door before it replaces the old one. Readings are
 * not stored but computed by measure from the setting and the time.
 */
import type { Context } from 'hono'
import type { DoorRef } from '../../../src/api/cabinets/cabinet'
import type {
  DoorTemperatureInfo,
  TemperatureModeSetting,
  TemperatureReading,
  TemperatureSetting,
} from '../../../src/api/temperatures/temperature'
import { formatdate } from '../../../src/utils/dates'
import { doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, done, type Env, ok, Refusal } from '../../http'
import { seeded } from '../../random'
import { type Cabinet, type Door, isOffline } from '../../records/cabinets'

export const CONTROLLER = `${apiConfig.app}/controller` as const
export const TEN_MINUTES = 600_000

/**
 * The four numbers run from coldest to warmest: lowest alarm, lowest and highest target, highest
 * alarm. REFRIGERATION thus allows targets from 2 to 10 and alarms between 0 and 15.
 */
const mode = (
  refrigerationType: string,
  [lowAlarmInterval, defaultLowerTemp, defaultUpperTemp, heightAlarmInterval]: [number, number, number, number],
) =>
  ({
    ...{ refrigerationType, lowAlarmInterval, defaultLowerTemp, defaultUpperTemp, heightAlarmInterval },
    warnLowerTemp: 2,
    warnUpperTemp: 3,
  }) satisfies TemperatureModeSetting

/**
 * The order counts, since modesOf offers smaller models the first two by position.
 */
const MODES = [
  mode('NORMAL', [25, 25, 25, 25]),
  mode('REFRIGERATION', [0, 2, 10, 15]),
  mode('FREEZING', [-22, -22, -12, -5]),
  mode('HEAT_PRESERVATION', [35, 40, 55, 60]),
]

const FIRST_SETTING: TemperatureSetting = {
  refrigerationType: 'REFRIGERATION',
  defaultTemp: 4,
  isWarn: 'YES',
  alarmLowerTemp: 2,
  alarmUpperTemp: 7,
}

/**
 * Keyed by the door object, so a setting lasts as long as that object does and is found only
 * through the same one.
 */
const settings = new WeakMap<Door, TemperatureSetting>()

/** Only the large models can freeze and keep warm. */
const modesOf = (cabinet: Cabinet) => MODES.slice(0, cabinet.machineType === 1 ? 4 : 2)

/** A cabinet's temperature swings around what it is set to. */
export function measure({ machineId }: Cabinet, setTo: number, time: number) {
  // Times within the same ten minutes share a step, and so the same seed. At 1500000 the step is
  // 2, and a target of 4 becomes about 5.35 before the seeded part and the 0.5 are applied and the
  // sum is rounded.
  const step = Math.floor(time / TEN_MINUTES)
  return Math.round(setTo + 1.6 * Math.sin(step / 2) + seeded(`${machineId}:${step}`).next() - 0.5)
}

export function mustHaveThermostat(cabinet: Cabinet) {
  if (!cabinet.thermostat) throw new Refusal(400, '该货柜没有温控器')
}

export function mustBeOnline(...doors: Door[]) {
  if (doors.some(isOffline)) throw new Refusal(400, '货柜已离线，指令无法下发')
}

function cooledDoor(who: Caller, target: DoorRef) {
  const { cabinet, door } = doorOf(who, target)
  mustHaveThermostat(cabinet)
  const setting = settings.get(door) ?? FIRST_SETTING
  const readingAt = (time: number): TemperatureReading => ({
    currentTemp: measure(cabinet, setting.defaultTemp, time),
    recordTime: formatdate(time),
  })
  return { cabinet, door, setting, readingAt }
}

/**
 * The body is checked by value, as its declared type proves nothing at run time: a number sent as
 * text fails Number.isInteger. With REFRIGERATION and a target of 4, the lower alarm may be 0 to 4
 * and the upper 4 to 15. With the alarm off, both alarm values are ignored.
 */
function isSound(
  cabinet: Cabinet,
  { refrigerationType, defaultTemp, isWarn, alarmLowerTemp, alarmUpperTemp }: TemperatureSetting,
) {
  const offered = modesOf(cabinet).find((each) => each.refrigerationType === refrigerationType)
  const isWithin = (value: unknown, min: number, max: number) =>
    Number.isInteger(value) && Number(value) >= min && Number(value) <= max
  if (!offered || !isWithin(defaultTemp, offered.defaultLowerTemp, offered.defaultUpperTemp)) return false
  if (isWarn !== 'YES') return isWarn === 'NO'
  return (
    isWithin(alarmLowerTemp, offered.lowAlarmInterval, defaultTemp) &&
    isWithin(alarmUpperTemp, defaultTemp, offered.heightAlarmInterval)
  )
}

const reader = (c: Context<Env>) => caller(c, 'machine_temperature_manage', 'machine_detail_check')

export const calls = area()
  .get(`${CONTROLLER}/getMachineTemperatureInfoNew/:machineId/:doorNum`, (c) => {
    const { cabinet, door, setting, readingAt } = cooledDoor(reader(c), c.req.param())
    const current = MODES.find((each) => each.refrigerationType === setting.refrigerationType)
    // An offline door shows its last reading before it was lost. Otherwise the last completed step
    // is used: at 25 minutes past, 5 are cut off and 10 more taken away, which gives 10 past.
    return ok<DoorTemperatureInfo>(c, {
      ...setting,
      ...readingAt(isOffline(door) ? door.lastOfflineTime : Date.now() - (Date.now() % TEN_MINUTES) - TEN_MINUTES),
      defaultLowerTemp: current?.defaultLowerTemp,
      defaultUpperTemp: current?.defaultUpperTemp,
      machineTemperatureSettings: modesOf(cabinet),
    })
  })
  .get(`${CONTROLLER}/getMachineCurrentTemperatureNew/:machineId/:doorNum`, (c) => {
    const { door, readingAt } = cooledDoor(reader(c), c.req.param())
    if (isOffline(door)) throw new Refusal(201, '未获取到货柜温度')
    return ok<TemperatureReading>(c, readingAt(Date.now()))
  })
  .post(`${CONTROLLER}/setMachineTemperatureNew/:machineId/:doorNum`, async (c) => {
    const { cabinet, door } = cooledDoor(caller(c, 'machine_temperature_manage'), c.req.param())
    const setting = await c.req.json<TemperatureSetting>()
    if (!isSound(cabinet, setting)) throw new Refusal(400, '温度设置不正确')
    // This comes after the check of the values, so an unsound setting is reported as such even for
    // an offline door.
    mustBeOnline(door)
    settings.set(door, setting)
    return done(c)
  })
