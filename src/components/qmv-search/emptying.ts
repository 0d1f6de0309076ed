import { onScopeDispose } from 'vue'
import { withoutOverlay } from '@/utils/feedback'

/** Whoever empties a field to type another text has begun with that by then. */
const PAUSE = 800

/** For the `input` events of a search's form: calls `end` when a field has been emptied by hand, and left so. */
export function useEmptying(end: () => unknown) {
  let wait: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(wait))

  return ({ target }: Event) => {
    clearTimeout(wait)
    // The field itself is asked, for it also holds a word that is still being composed.
    wait = setTimeout(() => (target as HTMLInputElement).value.trim() || withoutOverlay(end), PAUSE)
  }
}
