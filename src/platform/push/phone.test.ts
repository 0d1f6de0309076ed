/*
 * Runs the phone's push service against plugins that only record. Each plugin method called lands
 * as text in `calls`, and the listener passed with it in `listeners`, from where a test fires it
 * as the phone would. `phone` sets what the fakes answer.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { service } from './phone'

/**
 * Hoisted, since the `vi.mock` factories run before this module's ordinary constants exist.
 */
const { calls, listeners, phone, plugin } = vi.hoisted(() => {
  const calls: string[] = []
  const listeners = new Map<unknown, ((event: object) => void) | undefined>()
  const phone = { permission: 'granted', hasProvider: true }
  const plugin = (name: string) =>
    new Proxy(
      {},
      {
        get: (_, method) => async (options?: object, listener?: (event: object) => void) => {
          calls.push(`${name}.${String(method)}${options ? JSON.stringify(options) : ''}`)
          // For `addListener` the first argument is the event's name, so 'tap' finds its listener.
          listeners.set(options, listener)
          return { display: phone.permission }
        },
      },
    )
  return { calls, listeners, phone, plugin }
})
vi.mock('@capacitor/core', () => ({
  Capacitor: { isPluginAvailable: () => phone.hasProvider },
  registerPlugin: plugin,
}))
vi.mock('@capacitor/local-notifications', () => ({ LocalNotifications: plugin('Local') }))
vi.mock('@capawesome/capacitor-badge', () => ({ Badge: plugin('Badge') }))

beforeEach(() => {
  // Emptied in place: the fakes hold this very array.
  calls.length = 0
  phone.hasProvider = true
})

const bound = 'PushAccount.bind{"account":"13800000001"}'
const released = 'PushAccount.unbind'
const badgeCleared = 'Badge.set{"count":0}'

// With a provider but 'denied', binding stops at the permission, yet the release still unbinds.
// `unbind` comes before the badge, which first awaits its own permission check.
test.each([
  [true, 'granted', [bound, released, badgeCleared]],
  [true, 'denied', [released]],
  [false, 'granted', [badgeCleared]],
  [false, 'prompt', []],
])('a session with a provider: %s and the permission %s', async (hasProvider, permission, expected) => {
  Object.assign(phone, { hasProvider, permission })
  await service.bind('13800000001')
  await service.release()
  // /bind/ matches `unbind` too; 'request' would show a needless permission prompt.
  expect(calls.filter((call) => /bind|request|Badge\.set/.test(call))).toEqual(expected)
})

test("the provider's messages and taps reach the app", async () => {
  const [onMessage, onTap] = [vi.fn(), vi.fn()]
  await service.listen({ onMessage, onTap })
  listeners.get('message')?.({ content: '货柜离线' })
  listeners.get('tap')?.({ priority: 'GENERAL_NOTICE' })
  expect(onMessage).toHaveBeenCalledWith({ title: '', content: '货柜离线' })
  expect(onTap).toHaveBeenCalledWith('GENERAL_NOTICE')
})
