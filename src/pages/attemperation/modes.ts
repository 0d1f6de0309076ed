import type {
  DefaultRange,
  DoorTemperatureInfo,
  TemperatureModeSetting,
  TemperatureSetting,
} from '@/api/temperatures/temperature'
import { isNumEmpty, numberOrNone, toNumber } from '@/utils/format'

export const MODES: Record<string, { label: string; icon: string } | undefined> = {
  NORMAL: { label: '常温', icon: 'ambient' },
  REFRIGERATION: { label: '冷藏', icon: 'chilled' },
  FREEZING: { label: '冷冻', icon: 'frozen' },
  HEAT_PRESERVATION: { label: '保温', icon: 'warm' },
}

export const NO_COOLING: TemperatureSetting = {
  refrigerationType: 'NORMAL',
  defaultTemp: 25,
  isWarn: 'NO',
  alarmLowerTemp: null,
  alarmUpperTemp: null,
}

export const rangeText = (range: DefaultRange) =>
  `温度区间${isNumEmpty(range.defaultLowerTemp)}-${isNumEmpty(range.defaultUpperTemp)}℃`

/** Every whole degree of the range; none where an end is missing. */
export function degreesOf(range: DefaultRange) {
  const [from, to] = [numberOrNone(range.defaultLowerTemp), numberOrNone(range.defaultUpperTemp)]
  if (from === undefined || to === undefined) return []
  return Array.from({ length: Math.floor(to) - Math.ceil(from) + 1 }, (_, step) => Math.ceil(from) + step)
}

/** A mode's bounds, and the alarms that it proposes around that default temperature. */
function figuresOf(mode: TemperatureModeSetting, defaultTemp: number) {
  const [from, to] = [toNumber(mode.defaultLowerTemp), toNumber(mode.defaultUpperTemp)]
  return {
    from,
    to,
    lowest: toNumber(mode.lowAlarmInterval, from),
    highest: toNumber(mode.heightAlarmInterval, to),
    low: defaultTemp - toNumber(mode.warnLowerTemp),
    high: defaultTemp + toNumber(mode.warnUpperTemp),
  }
}

/** Switches the alarms on, within the mode's range. */
export function modeChange(mode: TemperatureModeSetting, defaultTemp: number): TemperatureSetting {
  const { from, to, low, high } = figuresOf(mode, defaultTemp)
  const alarms = { alarmLowerTemp: Math.max(low, from), alarmUpperTemp: Math.min(high, to) }
  return { refrigerationType: mode.refrigerationType, defaultTemp, isWarn: 'YES', ...alarms }
}

/** The alarms follow, on or off; one that would leave the mode's range goes to its limit. */
export function defaultChange(
  info: DoorTemperatureInfo,
  mode: TemperatureModeSetting,
  defaultTemp: number,
): TemperatureSetting {
  const { from, to, lowest, highest, low, high } = figuresOf(mode, defaultTemp)
  const alarms = { alarmLowerTemp: low < from ? lowest : low, alarmUpperTemp: high > to ? highest : high }
  return { refrigerationType: mode.refrigerationType, defaultTemp, isWarn: info.isWarn ?? 'NO', ...alarms }
}

/** What is set now, for the alarm sheet to work on. */
export const settingOf = (info: DoorTemperatureInfo, mode: TemperatureModeSetting): TemperatureSetting => ({
  refrigerationType: mode.refrigerationType,
  defaultTemp: toNumber(info.defaultTemp),
  isWarn: info.isWarn ?? 'NO',
  alarmLowerTemp: numberOrNone(info.alarmLowerTemp) ?? null,
  alarmUpperTemp: numberOrNone(info.alarmUpperTemp) ?? null,
})

export const ALARMS = [
  { field: 'alarmUpperTemp', label: '高温告警' },
  { field: 'alarmLowerTemp', label: '低温告警' },
] as const

export type Alarm = (typeof ALARMS)[number]['field']

/** Where each alarm may lie. One has no room if the default temperature stands at its limit. */
export function alarmRoom(mode: TemperatureModeSetting, defaultTemp: number) {
  const { lowest, highest } = figuresOf(mode, defaultTemp)
  return {
    alarmUpperTemp: highest === defaultTemp ? undefined : { min: defaultTemp + 1, max: highest },
    alarmLowerTemp: lowest === defaultTemp ? undefined : { min: lowest, max: defaultTemp - 1 },
  }
}

/** Fills in the alarms that have no value. */
export function withProposedAlarms(setting: TemperatureSetting, mode: TemperatureModeSetting): TemperatureSetting {
  const { lowest, highest, low, high } = figuresOf(mode, setting.defaultTemp)
  return {
    ...setting,
    alarmLowerTemp: setting.alarmLowerTemp ?? Math.max(low, lowest),
    alarmUpperTemp: setting.alarmUpperTemp ?? Math.min(high, highest),
  }
}

/** What to send, or why not and which alarm is to blame. */
export function alarmChange(
  setting: TemperatureSetting,
  mode: TemperatureModeSetting,
): TemperatureSetting | { complaint: string; alarm?: Alarm } {
  if (setting.isWarn === 'NO') return { ...setting, alarmLowerTemp: null, alarmUpperTemp: null }
  if (ALARMS.some(({ field }) => setting[field] === null)) return { complaint: '温度不能为空' }
  const room = alarmRoom(mode, setting.defaultTemp)
  const alarm = ALARMS.findLast(({ field }) => room[field] && setting[field] === setting.defaultTemp)?.field
  return alarm ? { complaint: '不能和默认温度相同', alarm } : setting
}

export function alarmText(info: DoorTemperatureInfo, alarm: Alarm) {
  const degree = numberOrNone(info[alarm])
  return degree === undefined || degree === numberOrNone(info.defaultTemp) ? '--' : `${degree}℃`
}
