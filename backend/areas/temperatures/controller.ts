/*
 * Reads and changes the settings of the thermostat that a whole cabinet shares, and computes its
 * temperature now or over a day. Requests pass through controllerOf, which finds the cabinet and
 * lays its changes over the factory values; those that need a live connection go through reachable
 * as well. Changes are held in memory per cabinet object, so a reset simply drops them. The routes
 * that set a number are generated from RANGES at the end.
 */
import type { Context } from 'hono'
import type {
  ControllerSetting,
  ControllerValues,
  TemperatureControllerConfig,
  TemperaturePoint,
} from '../../../src/api/temperatures/temperature'
import { formatTimestamp, timeToTimestamp } from '../../../src/utils/dates'
import { cabinetOf } from '../../cabinetAccess'
import { area, caller, done, type Env, ok, Refusal } from '../../http'
import { type Cabinet, isOffline } from '../../records/cabinets'
import { CONTROLLER, measure, mustBeOnline, mustHaveThermostat, TEN_MINUTES } from './doors'

const DAY = 86_400_000

const FACTORY: ControllerValues = {
  temperatureSetting: 4,
  temperatureReturnDifference: 4,
  temperatureUpperLimit: 22,
  temperatureLowerLimit: -2,
  autoDefrostingCycle: 2,
  maxDefrostingTime: 25,
  stopDefrostingTemperature: 12,
}

/** What has been set at each controller. */
const changed = new WeakMap<Cabinet, Partial<ControllerValues> & { defrostingSensorSwitch?: 'ON' | 'OFF' }>()

/**
 * The spread order matters: a changed value wins over the factory one, and a setting never touched
 * falls back to FACTORY.
 */
function controllerOf(c: Context<Env>) {
  const cabinet = cabinetOf(caller(c, 'machine_temperature_manage'), c.req.param('machineId'))
  mustHaveThermostat(cabinet)
  return { cabinet, doors: cabinet.companyMachineStatusVOList, values: { ...FACTORY, ...changed.get(cabinet) } }
}

/**
 * One offline door is enough to refuse, because the command is for the cabinet as a whole.
 */
function reachable(c: Context<Env>) {
  const controller = controllerOf(c)
  mustBeOnline(...controller.doors)
  return controller
}

/**
 * Limits are functions because some follow the cabinet's current values. With factory values the
 * temperature may be set from -2 to 22; once the upper limit is lowered to 10, the same route
 * accepts -2 to 10.
 */
const RANGES: Record<ControllerSetting, (values: ControllerValues) => [min: number, max: number]> = {
  temperatureSetting: (values) => [values.temperatureLowerLimit, values.temperatureUpperLimit],
  temperatureReturnDifference: () => [1, 15],
  temperatureUpperLimit: (values) => [values.temperatureLowerLimit, FACTORY.temperatureUpperLimit],
  temperatureLowerLimit: () => [FACTORY.temperatureLowerLimit, FACTORY.temperatureUpperLimit],
  autoDefrostingCycle: () => [0, 99],
  maxDefrostingTime: () => [0, 99],
  stopDefrostingTemperature: () => [0, 50],
}

export const calls = area()
  .get(`${CONTROLLER}/getCurrentMachineTemperature/:machineId`, (c) => {
    const { cabinet, values } = reachable(c)
    return ok<number>(c, measure(cabinet, values.temperatureSetting, Date.now()))
  })
  .get(`${CONTROLLER}/getTemperatureControllerConfigByMachineId/:machineId`, (c) => {
    // This goes through controllerOf, so an offline cabinet still gets an answer, with the status
    // UN_NORMAL. The changes are spread last to override the switch's default of ON.
    const { cabinet, doors } = controllerOf(c)
    return ok<TemperatureControllerConfig>(c, {
      ...(doors.some(isOffline) ? { status: 'UN_NORMAL' } : { status: 'NORMAL', defrostingSensorStatus: 'NORMAL' }),
      refrigerationType: 'REFRIGERATION',
      defrostingSensorSwitch: 'ON',
      factorySetting: JSON.stringify(FACTORY),
      ...changed.get(cabinet),
    })
  })
  .get(`${CONTROLLER}/setDefrostingSensorSwitchTemperature/:machineId/:value`, (c) => {
    const { cabinet } = reachable(c)
    const value = c.req.param('value')
    if (value !== 'ON' && value !== 'OFF') throw new Refusal(400, '开关状态不正确')
    changed.set(cabinet, { ...changed.get(cabinet), defrostingSensorSwitch: value })
    return done(c)
  })
  .get(`${CONTROLLER}/factoryDataReset/:machineId`, (c) => {
    changed.delete(reachable(c).cabinet)
    return ok<Record<string, string>>(c, { 温度设置: '成功', 化霜设置: '成功' })
  })
  .get(`${CONTROLLER}/getTemperatureHisByMachineId/:machineId/TEN_MINUTES/:day`, (c) => {
    const { cabinet, doors, values } = controllerOf(c)
    const day = Number(c.req.param('day'))
    // The day must be a whole multiple of 24 hours, that is, midnight in UTC. Text that is not a
    // number gives NaN, which fails this test too.
    if (day % DAY !== 0) throw new Refusal(400, '日期不正确')
    // The UTC date is taken as text and turned back into the start of that day, so 86400000 stands
    // for 1970-01-02.
    const midnight = timeToTimestamp(new Date(day).toISOString().slice(0, 10), 'start')
    const end = doors.find(isOffline)?.lastOfflineTime ?? Date.now()
    // A day has 144 steps, from 0 to 143. Those after the end are dropped below, so the curve
    // stops at the present or when the offline door was lost.
    const times = Array.from({ length: DAY / TEN_MINUTES }, (_, step) => midnight + step * TEN_MINUTES)
    return ok<TemperaturePoint[]>(
      c,
      times
        .filter((time) => time <= end)
        .map((time) => ({
          createTime: formatTimestamp(time, 'HH:mm'),
          temperature: measure(cabinet, values.temperatureSetting, time),
        })),
    )
  })

// "temperatureSetting" is set through "setTemperatureSetting", and so are the others.
for (const [name, rangeOf] of Object.entries(RANGES)) {
  calls.get(`${CONTROLLER}/set${name.charAt(0).toUpperCase()}${name.slice(1)}/:machineId/:value`, (c) => {
    // The range is worked out per request, from the values in force before this change.
    const { cabinet, values } = reachable(c)
    const [value, [min, max]] = [Number(c.req.param('value')), rangeOf(values)]
    if (!Number.isInteger(value) || value < min || value > max) throw new Refusal(400, `设置值应在${min}至${max}之间`)
    // Earlier changes are copied into the new object, or setting one value would return the others
    // to factory.
    changed.set(cabinet, { ...changed.get(cabinet), [name]: value })
    return done(c)
  })
}
