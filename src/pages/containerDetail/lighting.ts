import type { LampFunConfig, LightingChange, LightingSettings } from '@/api/cabinets/lighting'
import { toNumber } from '@/utils/format'

export const FULL_LIGHT = 100

type LightingForm = ReturnType<typeof lightingForm>

export function lightingForm(offered: LampFunConfig, { lampValue, timeLampConfigList }: LightingSettings) {
  const present = toNumber(lampValue)
  const isOnlySwitched = offered.openOrClose && !offered.lightBrightness
  const window = offered.time ? timeLampConfigList?.[0] : undefined
  return {
    isOpenLight: present > 0,
    // Without any control it goes back as it came, or saving the times would turn the light off.
    lightValue: isOnlySwitched && present > 0 ? FULL_LIGHT : present,
    isOpenTime: !!window,
    startTime: window?.startTime ?? '',
    endTime: window?.endTime ?? '',
  }
}

/** Nothing while the window lacks a time. */
export function lightingChange(form: LightingForm): LightingChange | undefined {
  const { lightValue: brightness, isOpenTime, startTime, endTime } = form
  if (!isOpenTime) return { brightness, timeList: [] }
  return startTime && endTime ? { brightness, timeList: [{ startTime, endTime }] } : undefined
}
