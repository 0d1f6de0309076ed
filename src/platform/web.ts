import { isPhone } from './device'

export const ownOrigin = location.origin

/**
 * Hands an address to the app that the system has for it; false if there is none. A browser also tells it in an event,
 * and blocks a new window that comes too long after the tap.
 */
export async function launch(url: string): Promise<boolean | 'blocked'> {
  if (isPhone) {
    const { AppLauncher } = await import('@capacitor/app-launcher')
    return (await AppLauncher.openUrl({ url })).completed
  }
  if (!dispatchEvent(new CustomEvent('launch', { detail: url, cancelable: true }))) return true
  // "noopener" would hide whether it was blocked.
  const opened = window.open(url, /^http/i.test(url) ? '_blank' : '_self')
  if (!opened) return 'blocked'
  if (opened !== window) opened.opener = null
  return true
}

/** Hears what any frame or window posts to the app, until the function returned is called. */
export function onWebMessage(listener: (event: MessageEvent<unknown>) => void) {
  addEventListener('message', listener)
  return () => removeEventListener('message', listener)
}
