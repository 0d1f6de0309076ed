// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { settings } from '@/settings'
import { service } from './phone'

const { calls, phone, plugin } = vi.hoisted(() => {
  const calls: string[] = []
  const phone = { permission: 'granted' }
  const plugin = (name: string) =>
    new Proxy(
      {},
      {
        get: (_, method) => async (options?: object) => {
          calls.push(`${name}.${String(method)}${options ? JSON.stringify(options) : ''}`)
          return { receive: phone.permission, display: phone.permission }
        },
      },
    )
  return { calls, phone, plugin }
})
vi.mock('@capacitor/core', () => ({ Capacitor: { isPluginAvailable: () => true }, registerPlugin: plugin }))
vi.mock('@capacitor/push-notifications', () => ({ PushNotifications: plugin('Push') }))
vi.mock('@capacitor/local-notifications', () => ({ LocalNotifications: plugin('Local') }))
vi.mock('@capawesome/capacitor-badge', () => ({ Badge: plugin('Badge') }))

beforeEach(() => {
  calls.length = 0
})

const bound = ['Push.register', 'PushAccount.bind{"account":"13800000001"}']
const released = ['Push.unregister', 'PushAccount.unbind']
const badgeCleared = 'Badge.set{"count":0}'

test.each([
  [true, 'granted', [...bound, ...released, badgeCleared]],
  [true, 'denied', released],
  [false, 'granted', [badgeCleared]],
  [false, 'prompt', []],
])('a session with push set up: %s and the permission %s', async (pushEnabled, permission, expected) => {
  settings.pushEnabled = pushEnabled
  phone.permission = permission
  await service.bind('13800000001')
  await service.release()
  expect(calls.filter((call) => /register|bind|request|Badge\.set/.test(call))).toEqual(expected)
})
