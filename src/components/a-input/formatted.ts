import { computed, type Ref } from 'vue'

/** The `v-model` of a field that shows and reports only what `format` makes of the typed text. */
export function useFormatted(
  model: Ref<string>,
  field: Readonly<Ref<HTMLInputElement | HTMLTextAreaElement | null>>,
  format: (typed: string) => string,
) {
  return computed({
    get: () => model.value,
    set(typed) {
      const kept = format(typed)
      // A dropped character changes no state, so nothing would draw the field anew.
      if (kept !== typed && field.value) {
        const caret = Math.max(0, (field.value.selectionStart ?? 0) + kept.length - typed.length)
        field.value.value = kept
        field.value.setSelectionRange(caret, caret)
      }
      model.value = kept
    },
  })
}
