import { Capacitor, type Plugin, type PluginListenerHandle, registerPlugin } from '@capacitor/core'
import { LocalNotifications } from '@capacitor/local-notifications'
import { Badge } from '@capawesome/capacitor-badge'
import type { PushMessage, PushService } from './service'

/** A push provider's SDK, with the phone makers' own channels on Android. */
interface Provider extends Pick<Plugin, 'removeAllListeners'> {
  /** Registers the phone, and has the account's messages sent to it. */
  bind(to: { account: string }): Promise<void>
  unbind(): Promise<void>
  /** A message has come while the app runs. */
  addListener(event: 'message', listener: (message: Partial<PushMessage>) => void): Promise<PluginListenerHandle>
  /** A pushed notification has been tapped. The tap that started the app is kept until there is a listener. */
  addListener(event: 'tap', listener: (message: { priority?: string }) => void): Promise<PluginListenerHandle>
}

/** A container that bundles a provider offers it under this name; without one no push arrives. */
const PLUGIN = 'PushAccount'
const plugin = registerPlugin<Provider>(PLUGIN)
const provider = () => (Capacitor.isPluginAvailable(PLUGIN) ? plugin : undefined)

const stopListening = () => Promise.all([provider()?.removeAllListeners(), LocalNotifications.removeAllListeners()])

export const service: PushService = {
  async bind(account) {
    if (!provider()) return
    // The system has one permission for pushed and local notifications.
    let { display } = await LocalNotifications.checkPermissions()
    if (display === 'prompt') ({ display } = await LocalNotifications.requestPermissions())
    if (display === 'granted') await plugin.bind({ account })
  },

  async release() {
    // Side by side, so that a provider that is out of reach leaves none of the others undone.
    await Promise.all([stopListening(), service.clearNotifications(), service.setBadge(0), provider()?.unbind()])
  },

  async listen({ onMessage, onTap }) {
    await stopListening()
    await Promise.all([
      provider()?.addListener('message', ({ title = '', content = '' }) => onMessage({ title, content })),
      provider()?.addListener('tap', ({ priority }) => onTap(priority)),
      LocalNotifications.addListener('localNotificationActionPerformed', () => onTap()),
    ])
  },

  async notify({ title, content }) {
    // An id of its own, within Android's 32 bits, so that it covers no earlier one.
    const id = Date.now() % 2 ** 31
    await LocalNotifications.schedule({
      notifications: [{ id, title, body: content, extra: 'LocalMSG', sound: 'default', isExactNotification: false }],
    })
  },

  // It removes all of the app's, pushed ones too.
  clearNotifications: () => LocalNotifications.removeAllDeliveredNotifications(),

  async setBadge(count) {
    // Setting it would ask for the permission, which is for the binding to do.
    if ((await Badge.checkPermissions()).display === 'granted') await Badge.set({ count })
  },
}
