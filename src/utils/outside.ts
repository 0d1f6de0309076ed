import { launch } from '@/platform/web'
import { HandledError } from './errors'
import { $showModal, toast } from './feedback'

/** Web pages, the app stores and Alipay. Addresses come from replies, and none may run a script or start just any app. */
const OPENABLE = /^(https?|itms-appss?|market|alipays?):\/\//i

async function launchOrTell(url: string | false, failure: string) {
  const open = () => url && launch(url).catch(() => false)
  let outcome = await open()
  if (outcome === 'blocked') {
    await $showModal({ content: '浏览器拦截了新窗口，请点击“打开”继续', confirmVal: '打开' })
    outcome = await open()
  }
  if (outcome === true) return
  toast(failure)
  throw new HandledError(failure)
}

/** Leaves the app for the system browser, a store or Alipay. A failure is told and ends the action. */
export const openOutside = (url: string, failure = '无法打开该链接') => launchOrTell(OPENABLE.test(url) && url, failure)

/** Opens the dialler on a number. Without "*" and "#", which would make it a command to the phone. */
export function callPhone(number: string) {
  const digits = number.replace(/[\s()-]/g, '')
  return launchOrTell(/^\+?[\d,]+$/.test(digits) && `tel:${digits}`, '无法拨打该号码')
}
