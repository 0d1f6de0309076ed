import type { ControllerSetting, ControllerValues, TemperatureControllerConfig } from '@/api/temperatures/temperature'
import { numberOrNone } from '@/utils/format'
import type { Wire } from '@/utils/records'

export const SETTINGS: Record<ControllerSetting, { label: string; unit: string }> = {
  temperatureSetting: { label: '设置温度', unit: '°C' },
  temperatureReturnDifference: { label: '温度回差', unit: '°C' },
  temperatureUpperLimit: { label: '温度上限', unit: '°C' },
  temperatureLowerLimit: { label: '温度下限', unit: '°C' },
  autoDefrostingCycle: { label: '自动化霜周期', unit: '小时' },
  maxDefrostingTime: { label: '最长化霜时间', unit: '分钟' },
  stopDefrostingTemperature: { label: '终止温度', unit: '°C' },
}

export const TEMPERATURES = [
  'temperatureSetting',
  'temperatureReturnDifference',
  'temperatureUpperLimit',
  'temperatureLowerLimit',
] as const
export const LIMITS = ['temperatureUpperLimit', 'temperatureLowerLimit'] as const
export const DEFROSTING = ['autoDefrostingCycle', 'maxDefrostingTime', 'stopDefrostingTemperature'] as const

export type Temperatures = Pick<ControllerValues, (typeof TEMPERATURES)[number]>
export type Limits = Pick<ControllerValues, (typeof LIMITS)[number]>
export type Defrosting = Pick<ControllerValues, (typeof DEFROSTING)[number]>

function numbersOf(record: Wire<ControllerValues>, otherwise: Partial<ControllerValues> = {}) {
  const entries = [...TEMPERATURES, ...DEFROSTING].map((name) => [name, numberOrNone(record[name]) ?? otherwise[name]])
  return Object.fromEntries(entries) as Partial<ControllerValues>
}

/** None where the text is missing or can't be read. */
export function factoryValues({ factorySetting }: TemperatureControllerConfig) {
  try {
    return numbersOf(JSON.parse(factorySetting ?? ''))
  } catch {
    return {}
  }
}

/** What isn't set is as it left the factory. */
export const valuesInForce = (config: TemperatureControllerConfig) => numbersOf(config, factoryValues(config))

/** Those values alone; nothing if one is missing, since a made-up one would be sent to the cabinet. */
export function complete<Name extends ControllerSetting>(values: Partial<ControllerValues>, names: readonly Name[]) {
  if (names.some((name) => values[name] === undefined)) return undefined
  return Object.fromEntries(names.map((name) => [name, values[name]])) as Pick<ControllerValues, Name>
}
