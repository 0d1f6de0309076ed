import { App } from '@capacitor/app'
import { readonly, ref } from 'vue'
import { isPhone, platformName } from './device'

const active = ref(true)

/** False while the app is in the background. */
export const inForeground = readonly(active)

if (isPhone) {
  // Not "appStateChange": that also fires for a permission dialog or the control centre.
  void App.addListener('pause', () => (active.value = false))
  void App.addListener('resume', () => (active.value = true))
} else {
  document.addEventListener('visibilitychange', () => (active.value = document.visibilityState === 'visible'))
}

/** Android's back key. A browser's arrives through its history instead. */
export function onBackKey(listener: () => void) {
  if (platformName === 'android') void App.addListener('backButton', listener)
}

/** The swipe from the left edge that iOS users expect, and that the container doesn't bring. */
export function onBackSwipe(listener: () => void) {
  if (platformName !== 'ios') return
  let start: Touch | undefined
  addEventListener('touchstart', (event) => (start = event.touches[0]), { passive: true })
  addEventListener('touchend', ({ changedTouches: [end] }) => {
    if (!start || !end || start.clientX > 24) return
    if (end.clientX - start.clientX > Math.max(80, 2 * Math.abs(end.clientY - start.clientY))) listener()
  })
}

export function exitApp() {
  if (platformName === 'android') void App.minimizeApp()
}

/** Loads the app anew, on its first page. */
export const restartApp = () => location.replace(location.pathname)

/** Lets the app keep rejections that it has dealt with from being reported as errors. */
export function ignoreRejections(isHandled: (reason: unknown) => boolean) {
  addEventListener('unhandledrejection', (event) => isHandled(event.reason) && event.preventDefault())
}
