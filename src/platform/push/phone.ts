import { Capacitor, registerPlugin } from '@capacitor/core'
import { LocalNotifications } from '@capacitor/local-notifications'
import { PushNotifications } from '@capacitor/push-notifications'
import { Badge } from '@capawesome/capacitor-badge'
import { settings } from '@/settings'
import type { PushService } from './service'

/**
 * Registering only makes the phone reachable. Which phones an account has is known to the push provider, through its SDK:
 * a container that bundles one offers it under this name. Without it nothing addressed to an account arrives.
 */
const PLUGIN = 'PushAccount'
const provider = registerPlugin<{ bind(to: { account: string }): Promise<void>; unbind(): Promise<void> }>(PLUGIN)

const stopListening = () =>
  Promise.all([PushNotifications.removeAllListeners(), LocalNotifications.removeAllListeners()])

export const service: PushService = {
  async bind(account) {
    // On Android, registering without the project's push set-up ends the app.
    if (!settings.pushEnabled) return
    let { receive } = await PushNotifications.checkPermissions()
    if (receive === 'prompt') ({ receive } = await PushNotifications.requestPermissions())
    if (receive !== 'granted') return
    await PushNotifications.register()
    if (Capacitor.isPluginAvailable(PLUGIN)) await provider.bind({ account })
  },

  async release() {
    // Side by side, so that a provider that is out of reach leaves none of the others undone.
    await Promise.all([
      stopListening(),
      service.clearNotifications(),
      service.setBadge(0),
      settings.pushEnabled && PushNotifications.unregister(),
      settings.pushEnabled && Capacitor.isPluginAvailable(PLUGIN) && provider.unbind(),
    ])
  },

  async listen({ onMessage, onTap }) {
    await stopListening()
    await Promise.all([
      PushNotifications.addListener('pushNotificationReceived', ({ title = '', body = '' }) =>
        onMessage({ title, content: body }),
      ),
      PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
        onTap(notification.data?.priority),
      ),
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

  // It removes all of the app's, pushed ones too, and unlike the push plugin's it needs no registration.
  clearNotifications: () => LocalNotifications.removeAllDeliveredNotifications(),

  async setBadge(count) {
    // Setting it would ask for the permission, which is for the registration to do.
    if ((await Badge.checkPermissions()).display === 'granted') await Badge.set({ count })
  },
}
