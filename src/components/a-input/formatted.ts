import { computed, type Ref, ref, watch } from 'vue'
import { cleanTyped, isBeyondPoint } from '@/utils/numbers'

/**
 * The `v-model.trim` of a field that reports what `format` makes of the typed text, and no more of it than `maxlength`:
 * the browser's own limit would count what `format` drops. Plain text stays in the field as it was typed.
 */
export function useFormatted(
  model: Ref<string>,
  field: Readonly<Ref<HTMLInputElement | HTMLTextAreaElement | null>>,
  format: (typed: string) => string,
  maxlength = () => -1,
) {
  /** A whole number with a point, as it was typed. It stays until the field is left: without its point, "2.5" became 25. */
  const fraction = ref<string>()
  const settle = () => (fraction.value = undefined)
  watch(model, settle, { flush: 'sync' })

  return computed({
    get: () => fraction.value ?? model.value,
    set() {
      const element = field.value
      if (!element) return
      const typed = element.value
      const reported = String(model.value ?? '')

      fraction.value = isBeyondPoint(typed, reported, format) ? typed : undefined
      if (fraction.value) {
        element.addEventListener('blur', settle, { once: true })
        return
      }

      const caret = element.selectionEnd ?? typed.length
      let before = typed.slice(0, caret)
      const after = typed.slice(caret)

      // A backspace has met a blank that `format` puts back: it takes the digit before it. A number that is pasted over
      // itself without its blanks is shorter too, but loses nothing.
      if (typed.length < reported.length && reported.startsWith(before) && format(typed) === reported)
        before = before.slice(0, -1)

      // A full field takes nothing more, and of a longer paste what fits. A stored text may be longer than the limit.
      const room = maxlength() > 0 ? Math.max(maxlength(), reported.length) : Number.POSITIVE_INFINITY
      const excess = () => format(before + after).trim().length - room
      // A sign has a length of two at most, and isn't cut in half.
      while (before && excess() > 0) before = [...before].slice(0, -Math.ceil(excess() / 2)).join('')

      const kept = cleanTyped(before + after, reported, format)
      if (kept !== typed) {
        element.value = kept
        const place = kept.endsWith(after) ? kept.length - after.length : format(before).length
        element.setSelectionRange(place, place)
        // What has been dropped again was no entry.
        if (kept === reported) return
      }
      model.value = kept.trim()
    },
  })
}
