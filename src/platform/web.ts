import { isPhone } from './device'

export const ownOrigin = location.origin

/** Hands an address to the app that the system has for it; false if there is none. A browser also tells it in an event. */
export async function launch(url: string) {
  if (isPhone) {
    const { AppLauncher } = await import('@capacitor/app-launcher')
    return (await AppLauncher.openUrl({ url })).completed
  }
  if (dispatchEvent(new CustomEvent('launch', { detail: url, cancelable: true }))) {
    window.open(url, /^http/i.test(url) ? '_blank' : '_self', 'noopener,noreferrer')
  }
  return true
}

/** Hears what any frame or window posts to the app, until the function returned is called. */
export function onWebMessage(listener: (event: MessageEvent<unknown>) => void) {
  addEventListener('message', listener)
  return () => removeEventListener('message', listener)
}
