import { Capacitor, registerPlugin } from '@capacitor/core'
import { isPhone } from './device'

/** A container that bundles WeChat's SDK offers it under this name. */
const PLUGIN = 'WeChatMiniProgram'
const weChat = registerPlugin<{
  isInstalled(): Promise<{ value: boolean }>
  /** Type 0 is the released version. */
  launch(program: { id: string; type: 0 }): Promise<void>
}>(PLUGIN)

/** False where there is no WeChat. In a browser, whoever cancels the "mini-program" event stands in for it. */
export async function launchMiniProgram(id: string) {
  if (!isPhone) return !dispatchEvent(new CustomEvent('mini-program', { detail: id, cancelable: true }))
  if (!Capacitor.isPluginAvailable(PLUGIN) || !(await weChat.isInstalled()).value) return false
  await weChat.launch({ id, type: 0 })
  return true
}
