import type { DoorRef, MachineId } from '../../../src/api/cabinet'
import type { LampFunConfig, LightingChange, LightingSettings } from '../../../src/api/lighting'
import { cabinetOf, doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, ok, Refusal } from '../../http'
import type { Cabinet } from '../../records/cabinets'

const { app } = apiConfig

const TIME = /^([01]\d|2[0-3]):[0-5]\d$/

const lightings = new WeakMap<Cabinet, LightingSettings>()

function litCabinet(who: Caller, machineId: MachineId) {
  const cabinet = cabinetOf(who, machineId)
  if (!cabinet.lampModeCode) throw new Refusal(400, '该货柜不支持照明设置')
  return cabinet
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
    ok<LightingSettings>(c, lightings.get(litCabinet(caller(c), c.req.param('machineId'))) ?? { lampValue: 80 }),
  )
  .post(`${app}/machineDeviceFun/setLightBrightness`, async (c) => {
    const { brightness, timeList, ...target } = await c.req.json<DoorRef & LightingChange>()
    const cabinet = litCabinet(caller(c), target.machineId)
    const { door } = doorOf(caller(c), target)
    if (!Number.isInteger(brightness) || brightness < 0 || brightness > 100) throw new Refusal(400, '亮度不正确')
    if (!timeList?.every(({ startTime, endTime }) => TIME.test(startTime) && TIME.test(endTime)))
      throw new Refusal(400, '定时照明时间不正确')
    // The command is taken, but doesn't reach a cabinet that is offline.
    if (door.machineException.includes('MACHINE-OFFLINE-EXCEPTION')) return ok<boolean>(c, false)
    lightings.set(cabinet, { lampValue: brightness, timeLampConfigList: timeList })
    return ok<boolean>(c, true)
  })
