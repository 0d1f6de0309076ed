import { onMounted, shallowRef } from 'vue'
import type { Place } from '@/api/door/replenishment'
import { type LocationFault, locate, NoLocation } from '@/platform/location'
import { useIsShown } from '@/stack'
import { uploadAlisLog } from '@/utils/api/aliYunLog'
import { toast, useBusy } from '@/utils/feedback'
import { askToPermit } from '@/utils/phonePermissions'

/** It counts as an address: a cabinet in a cellar has to be refilled too. */
const WEAK_SIGNAL = 'GPS信号弱，无法获取定位'

const HINTS: Partial<Record<LocationFault, string>> = {
  noRadio: '建议手机关闭飞行模式，并打开WIFI开关',
  noNetwork: '建议手机插上sim卡，打开WIFI开关',
  restricted: '请您检查App是否被授予定位权限。',
  switchedOff: '请在设备的设置中开启app的定位权限。',
}

/** Where the phone is. It looks at once, roughly, and exactly if that fails or the user asks. */
export function usePlace() {
  const place = shallowRef<Place>()
  /** For the photo's stamp. */
  const placeName = shallowRef('')
  const isShown = useIsShown()

  async function explain({ fault, code, message }: NoLocation) {
    if (fault !== 'refused') uploadAlisLog('Error', { message: '获取定位失败', errCode: code, errMsg: message })
    if (fault === 'failed') place.value = { lng: '', lat: '', ...place.value, address: WEAK_SIGNAL }
    // The search may outlast its page.
    if (!isShown.value) return
    if (fault === 'refused') return askToPermit('位置')
    const text = HINTS[fault] ?? (code && `错误码：${code}`)
    if (text) toast(text)
  }

  async function look(isExact: boolean): Promise<void> {
    try {
      const fix = await locate(isExact)
      place.value = { address: fix.address || WEAK_SIGNAL, lng: fix.longitude, lat: fix.latitude }
      placeName.value = fix.placeName
    } catch (error) {
      if (!(error instanceof NoLocation)) throw error
      await (isExact || error.fault === 'refused' ? explain(error) : look(true))
    }
  }

  const [find, isLocating] = useBusy(look)
  onMounted(() => find(false))
  return { place, placeName, isLocating, findExactly: () => find(true) }
}
