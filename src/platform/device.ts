import { Capacitor, SystemBars, SystemBarsStyle } from '@capacitor/core'

export const platformName = Capacitor.getPlatform() as 'android' | 'ios' | 'web'
export const isPhone = platformName !== 'web'

/** The page itself paints the strip behind the status bar; only a browser wants to be told its colour. */
export function setStatusBar(color: string, lightText: boolean) {
  if (isPhone) void SystemBars.setStyle({ style: lightText ? SystemBarsStyle.Dark : SystemBarsStyle.Light })
  else document.querySelector('meta[name="theme-color"]')?.setAttribute('content', color)
}

/** On the root element, so that toasts and dialogs take the theme too. */
export function setThemeClass(themeClass: string) {
  document.documentElement.className = themeClass
}
