import { isPhone } from './device'

export const ownOrigin = location.origin

/** Shows a web address in the system browser, which knows nothing of the app. */
export async function openInSystemBrowser(url: string) {
  if (!isPhone) return void window.open(url, '_blank', 'noopener,noreferrer')
  const { Browser } = await import('@capacitor/browser')
  await Browser.open({ url })
}

/** Hears what any frame or window posts to the app, until the function returned is called. */
export function onWebMessage(listener: (event: MessageEvent<unknown>) => void) {
  addEventListener('message', listener)
  return () => removeEventListener('message', listener)
}
