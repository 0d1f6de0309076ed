import { registerPlugin } from '@capacitor/core'
import { platformName } from './device'

/** Our own part of the container; scripts/phone/ holds it for both systems. */
const container = registerPlugin<{
  runApart(call: { plugin: string; method: string }): Promise<unknown>
  forgetPhotos(): Promise<void>
  checkPermissions(): Promise<{ camera: string }>
}>('Container')

/**
 * A plugin that may wait for the network, with a thread of its own for each call. All others start on one thread, calls
 * to the back end among them, and would be held up by it there.
 */
export const apart = <Plugin extends object>(plugin: string) =>
  new Proxy({} as Plugin, {
    get: (_, method: string) => (options?: object) => container.runApart({ ...options, plugin, method }),
  })

export const isCameraAllowed = async () => (await container.checkPermissions()).camera === 'granted'

/** Android's camera leaves every photo in a folder of the app, identity cards among them. */
export function forgetPhotos() {
  if (platformName === 'android') void container.forgetPhotos().catch(() => {})
}
