import { getMachineConfig } from '@/api/cabinets/cabinet'
import { getLightBrightness, getMaterialFunConfig } from '@/api/cabinets/lighting'
import { useDialogs } from '@/stack'
import { dataOf, toast } from '@/utils/feedback'
import LightingPopup from './components/LightingPopup.vue'
import SettingDialog from './components/SettingDialog.vue'
import type { Door } from './useCabinet'

export type Setting = '音量设置' | '自动停售' | '拍照设置' | '支付宝准入门槛'

/** What is stored is read for each opening, so no dialog starts from something old. */
export function useSettings({ ref: door, refresh }: Door) {
  const showDialog = useDialogs()

  async function set(title: Setting, hasScreen?: boolean) {
    const config = dataOf(await getMachineConfig(door)) ?? {}
    const { unFriendLock, tallyPhoto, inventoryPhoto } = config.machineConfigVO ?? {}
    const isClosed = (title === '自动停售' && !unFriendLock) || (title === '拍照设置' && !tallyPhoto && !inventoryPhoto)
    if (isClosed) toast('未开启配置权限！')
    else await showDialog(SettingDialog, { title, door, config, hasScreen })
  }

  async function setLighting() {
    const functions = dataOf(await getMaterialFunConfig(door.machineId))
    const settings = functions && dataOf(await getLightBrightness(door.machineId))
    if (!settings) return toast('未获取到照明信息')
    const isSet = await showDialog(LightingPopup, { door, offered: functions.lampFunConfig ?? {}, settings })
    if (isSet) await refresh()
  }

  return { set, setLighting }
}
