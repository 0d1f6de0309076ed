import { App } from '@capacitor/app'
import { readonly, ref } from 'vue'
import { platformName } from './device'

const active = ref(true)

/** False while the app is in the background. */
export const inForeground = readonly(active)

// Each system has one pair of events that a permission question sets off too: Android "pause" and "resume", iOS the other.
if (platformName === 'android') {
  void App.addListener('appStateChange', ({ isActive }) => (active.value = isActive))
} else if (platformName === 'ios') {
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

/** Hears of every error and rejection that nobody caught. Those for which it returns true stay out of the console. */
export function onUncaught(listener: (error: unknown) => boolean) {
  addEventListener('unhandledrejection', (event) => listener(event.reason) && event.preventDefault())
  // The browser's own remarks, such as on a resize observer's loop, come without an error.
  addEventListener('error', (event) => event.error && listener(event.error) && event.preventDefault())
}

/** Before anything else hears of the touch, and again before it becomes a tap. */
export function onTouch(listener: () => void) {
  for (const type of ['pointerdown', 'click']) window.addEventListener(type, listener, true)
}

/** Not while it ends the composing of a Chinese word. */
export const onEscapeKey = (listener: () => void) =>
  window.addEventListener('keydown', (event) => event.key === 'Escape' && !event.isComposing && listener())
