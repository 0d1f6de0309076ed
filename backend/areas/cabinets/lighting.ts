/*
 * Reads and sets the brightness and schedule of a cabinet's two lamps. What has been set is kept
 * in memory per cabinet and lamp, and takes the place of the defaults that lampAt makes up;
 * setLamp is the only writer. Reads and writes both pass through litCabinet, which refuses a
 * cabinet that lacks the lamp asked for.
 */
import type { DoorRef, MachineId } from '../../../src/api/cabinets/cabinet'
import type { LampFunConfig, LightingChange, LightingSettings } from '../../../src/api/cabinets/lighting'
import { cabinetOf, doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, ok, Refusal } from '../../http'
import { type Cabinet, isOffline } from '../../records/cabinets'

const { app } = apiConfig

/**
 * Two-digit hours and minutes on a 24-hour clock: 09:30 and 23:59 pass, 9:30 and 24:00 don't.
 */
const TIME = /^([01]\d|2[0-3]):[0-5]\d$/

type Lamp = 'lighting' | 'lightBox'

/**
 * Keyed by the record object itself, so an entry lives as long as that object and wouldn't be
 * found through a copy of it.
 */
const changed = new WeakMap<Cabinet, Partial<Record<Lamp, LightingSettings>>>()

export const hasLightBox = (cabinet: Cabinet) => cabinet.machineModelCode === 'QM-V520'

function litCabinet(who: Caller, machineId: MachineId, lamp: Lamp = 'lighting') {
  const cabinet = cabinetOf(who, machineId)
  if (!cabinet.lampModeCode || (lamp === 'lightBox' && !hasLightBox(cabinet)))
    throw new Refusal(400, '该货柜不支持照明设置')
  return cabinet
}

/** Each merchant's 22nd cabinet begins with a schedule. */
function lampAt(who: Caller, machineId: MachineId, lamp: Lamp): LightingSettings {
  const cabinet = litCabinet(who, machineId, lamp)
  // For other cabinets this is false, and spreading false adds nothing, so their default has no
  // timeLampConfigList.
  const schedule = cabinet.machineId % 1000 === 22 && { timeLampConfigList: [{ startTime: '07:00', endTime: '23:00' }] }
  return changed.get(cabinet)?.[lamp] ?? { lampValue: 80, ...schedule }
}

/** The command is taken, but doesn't reach a cabinet that is offline: then this gives false. */
export function setLamp(who: Caller, lamp: Lamp, { brightness, timeList, ...target }: DoorRef & LightingChange) {
  const cabinet = litCabinet(who, target.machineId, lamp)
  const { door } = doorOf(who, target)
  if (!Number.isInteger(brightness) || brightness < 0 || brightness > 100) throw new Refusal(400, '亮度不正确')
  // A missing list is refused, but an empty one passes and means no schedule. The two times aren't
  // compared, so 22:00 to 06:00 is accepted.
  if (!timeList?.every(({ startTime, endTime }) => TIME.test(startTime) && TIME.test(endTime)))
    throw new Refusal(400, '定时照明时间不正确')
  // Comes after the input checks, so bad values are refused even for an offline door, and before
  // the write, so an undelivered command leaves the stored settings alone.
  if (isOffline(door)) return false
  // The inner spread keeps the entry of the other lamp; the entry of this one is replaced whole.
  changed.set(cabinet, { ...changed.get(cabinet), [lamp]: { lampValue: brightness, timeLampConfigList: timeList } })
  return true
}

export const calls = area()
  .get(`${app}/machineDeviceFun/getMaterialFunConfig/:machineId`, (c) => {
    // The weighing model's light can't be dimmed.
    const lightBrightness = litCabinet(caller(c), c.req.param('machineId')).machineModelCode !== 'QM-G620'
    return ok<{ lampFunConfig: LampFunConfig }>(c, {
      lampFunConfig: { openOrClose: true, lightBrightness, time: true },
    })
  })
  .get(`${app}/machineDeviceFun/getLightBrightness/:machineId`, (c) =>
    ok<LightingSettings>(c, lampAt(caller(c), c.req.param('machineId'), 'lighting')),
  )
  .get(`${app}/machineDeviceFun/getLightBoxBrightness/:machineId`, (c) =>
    ok<LightingSettings>(c, lampAt(caller(c), c.req.param('machineId'), 'lightBox')),
  )
  .post(`${app}/machineDeviceFun/setLightBrightness`, async (c) =>
    ok<boolean>(c, setLamp(caller(c), 'lighting', await c.req.json())),
  )
