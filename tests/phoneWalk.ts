import type { Page } from '@playwright/test'

type Options = Record<string, string>

/** Puts the app into what looks like the Android container: the walk answers its plugins and sends their events. */
export async function android(page: Page) {
  const keystore = new Map<string | undefined, string | undefined>()
  const calls: string[] = []
  await page.exposeFunction('nativeCall', (plugin: string, method: string, { prefixedKey, data }: Options = {}) => {
    calls.push(`${plugin}.${method}`)
    if (method === 'internalSetItem') keystore.set(prefixedKey, data)
    return { data: keystore.get(prefixedKey) ?? null, display: 'granted', completed: true }
  })
  await page.addInitScript(() => {
    const plugins = {
      App: ['minimizeApp'],
      SystemBars: ['setStyle'],
      SecureStorage: ['internalGetItem', 'internalSetItem'],
      AppLauncher: ['openUrl'],
      LocalNotifications: ['removeAllDeliveredNotifications', 'removeAllListeners'],
      Badge: ['checkPermissions', 'set'],
    }
    const Capacitor = {
      PluginHeaders: Object.entries(plugins).map(([name, methods]) => ({
        name,
        methods: [{ name: 'addListener' }, ...methods.map((method) => ({ name: method, rtype: 'promise' }))],
      })),
      nativePromise: (...call: unknown[]) => Reflect.get(window, 'nativeCall')(...call),
      nativeCallback: (plugin: string, _: string, { eventName }: Options, listener: () => void) =>
        addEventListener(`${plugin}.${eventName}`, listener),
    }
    Object.assign(window, { androidBridge: {}, Capacitor })
  })
  const pressBackKey = () => page.evaluate(() => dispatchEvent(new Event('App.backButton')))
  return { keystore, calls, pressBackKey }
}
