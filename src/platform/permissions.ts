import { shallowReactive } from 'vue'
import { isCameraAllowed } from './container'
import { isPhone, platformName } from './device'

/** Why the app wants each permission that the system is asking for right now; the frame shows the newest. */
export const permissionReasons = shallowReactive<{ text: string }[]>([])

async function mayUseCamera() {
  if (isPhone) return isCameraAllowed()
  try {
    return (await navigator.permissions.query({ name: 'camera' })).state === 'granted'
  } catch {
    // Some browsers can't tell.
    return false
  }
}

/**
 * Runs `ask`, which makes the system ask for the camera, and shows `text` in a banner until it has settled.
 * No banner where the permission is granted already, or on iOS, whose own question holds the reason.
 * `ask` is called at once, so it still counts as part of the tap.
 */
export async function explainPermission<T>(text: string, ask: () => Promise<T>): Promise<T> {
  const reason = { text }
  let isAsking = platformName !== 'ios'
  void mayUseCamera().then((granted) => isAsking && !granted && permissionReasons.push(reason))
  function end() {
    isAsking = false
    removeEventListener('focus', end)
    if (permissionReasons.includes(reason)) permissionReasons.splice(permissionReasons.indexOf(reason), 1)
  }
  // The system's question has gone when the app has the focus again, though `ask` may not know it yet.
  addEventListener('focus', end)
  try {
    return await ask()
  } finally {
    end()
  }
}
