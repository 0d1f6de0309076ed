import { Capacitor, SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core'

export const platformName = Capacitor.getPlatform() as 'android' | 'ios' | 'web'
export const isPhone = platformName !== 'web'
export const hasTouchScreen = 'ontouchstart' in window

/** The page itself paints the strip behind the status bar; only a browser wants to be told its colour. */
export function setStatusBar(color: string, lightText: boolean) {
  if (!isPhone) return document.querySelector('meta[name="theme-color"]')?.setAttribute('content', color)
  // An old Android web view begins below the strip, which then stays light grey.
  const isPainted = document.documentElement.style.getPropertyValue('--safe-area-inset-top') !== '0px'
  const style = lightText && isPainted ? SystemBarsStyle.Dark : SystemBarsStyle.Light
  void SystemBars.setStyle({ style, bar: SystemBarType.StatusBar })
}

const viewport = document.querySelector('meta[name="viewport"]')
const zoomableViewport = viewport?.getAttribute('content') ?? ''

/** Whether two fingers enlarge the page. In a browser that is the user's own affair. */
export function setZoomable(zoomable: boolean) {
  if (isPhone) viewport?.setAttribute('content', zoomable ? zoomableViewport : `${zoomableViewport}, maximum-scale=1`)
}

/** On the root element, so that toasts and dialogs take the theme too. */
export function setThemeClass(themeClass: string) {
  document.documentElement.className = themeClass
}
