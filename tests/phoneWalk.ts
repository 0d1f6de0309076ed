/*
 * Plays the native side of a Capacitor app in an ordinary browser page. A script put in before the
 * app's own code builds the bridge object, and passes plugin calls on to nativeCall in the test
 * process, where the keystore, the rights and the list of calls live and outlast a reload. HTTP is
 * the exception and is fetched by the page itself. android therefore has to be awaited before the
 * first page is opened.
 */
import type { Page } from '@playwright/test'

type Options = Record<string, string>
/** iOS keeps such an entry out of backups. */
const THIS_PHONE_ONLY = 1

/** Puts the app into what looks like the Android container: the walk answers its plugins and sends their events. */
export async function android(page: Page) {
  const keystore = new Map<string | undefined, string | undefined>()
  const rights = { camera: 'prompt' }
  const calls: string[] = []
  // Exposed before the script below, which looks nativeCall up on the window as soon as it runs.
  await page.exposeFunction('nativeCall', (plugin: string, method: string, options: Options = {}) => {
    const { prefixedKey, data, access } = options
    calls.push(`${plugin}.${method}`)
    // A download on a dead line.
    if (method === 'saveVideo') return new Promise(() => {})
    // A write with any other access is not kept, so a login stored that way would be missing when
    // it is read back.
    if (method === 'internalSetItem' && Number(access) === THIS_PHONE_ONLY) keystore.set(prefixedKey, data)
    // One answer serves all plugins, each of which picks its own fields. `rights` is spread at the
    // time of the call, so a test can change it midway.
    return { data: keystore.get(prefixedKey) ?? null, display: 'granted', completed: true, ...rights }
  })
  await page.addInitScript(() => {
    // The bridge learns from this list which methods are native; a method that the app newly calls
    // has to be added here.
    const plugins = {
      App: ['minimizeApp'],
      SystemBars: ['setStyle'],
      SecureStorage: ['internalGetItem', 'internalSetItem'],
      AppLauncher: ['openUrl'],
      LocalNotifications: ['removeAllDeliveredNotifications', 'removeAllListeners'],
      Badge: ['checkPermissions', 'set'],
      CapacitorHttp: ['request'],
      Container: ['runApart', 'forgetPhotos', 'checkPermissions'],
      NativeSettings: ['open'],
    }
    const callPlugin = Reflect.get(window, 'nativeCall')
    async function request({ url = '', data, ...options }: Options & { headers: Options }) {
      const reply = await fetch(url, { ...options, body: data })
      const text = await reply.text()
      // An empty text is passed on as it is, since JSON.parse would throw on it.
      const isJson = text && reply.headers.get('Content-Type')?.includes('application/json')
      return { status: reply.status, data: isJson ? JSON.parse(text) : text }
    }
    let thread: Promise<unknown> = Promise.resolve()
    /** All calls start on one thread, where each may wait as long as it likes; HTTP goes on elsewhere. */
    function nativePromise(plugin: string, method: string, options: Options & { headers: Options }) {
      // Waits for the calls queued so far, but adds nothing to the queue, so a slow request holds
      // up no plugin.
      if (plugin === 'CapacitorHttp') return thread.then(() => request(options))
      // Leaves the queue alone, so that a call without an end, such as saveVideo, blocks nothing.
      if (method === 'runApart') return callPlugin(options.plugin, options.method, options)
      thread = thread.then(() => callPlugin(plugin, method, options))
      return thread
    }
    const Capacitor = {
      PluginHeaders: Object.entries(plugins).map(([name, methods]) => ({
        name,
        methods: [{ name: 'addListener' }, ...methods.map((method) => ({ name: method, rtype: 'promise' }))],
      })),
      nativePromise,
      // Listeners become window events: backButton of App is heard as "App.backButton", the very
      // event that pressBackKey sends.
      nativeCallback: (plugin: string, _: string, { eventName }: Options, listener: () => void) =>
        addEventListener(`${plugin}.${eventName}`, listener),
    }
    // Capacitor takes the presence of androidBridge as the sign that it runs on Android.
    Object.assign(window, { androidBridge: {}, Capacitor })
  })
  const pressBackKey = () => page.evaluate(() => dispatchEvent(new Event('App.backButton')))
  return { keystore, calls, rights, pressBackKey }
}
