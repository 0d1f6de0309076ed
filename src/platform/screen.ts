import { onScopeDispose, shallowRef } from 'vue'
import { isPhone } from './device'

/** Follows the window as the phone is turned, for as long as the caller lives. */
export function useWindowSize() {
  const measure = () => ({ width: innerWidth, height: innerHeight })
  const size = shallowRef(measure())
  const update = () => (size.value = measure())
  addEventListener('resize', update)
  onScopeDispose(() => removeEventListener('resize', update))
  return size
}

/** Turns a phone's screen on its side, or upright and back to its owner. A browser is turned by hand. */
export async function holdLandscape(isHeld: boolean) {
  if (!isPhone) return
  const { ScreenOrientation } = await import('@capacitor/screen-orientation')
  // Tablets may refuse, and the picture is as good upright.
  await ScreenOrientation.lock({ orientation: isHeld ? 'landscape-primary' : 'portrait-primary' }).catch(() => {})
  if (!isHeld) await ScreenOrientation.unlock().catch(() => {})
}
