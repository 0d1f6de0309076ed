import { computed, onScopeDispose, shallowRef, watch } from 'vue'

/** Whether the back end knows the code in a field. It is asked once the typing pauses for `delay` milliseconds. */
export function useExistence(
  code: () => string,
  ask: (code: string, hideLoading: boolean) => Promise<unknown>,
  delay: number,
) {
  const answer = shallowRef<{ code: string; exists: boolean }>()
  /** Undefined until there is an answer for this very code. */
  const exists = computed(() => (answer.value?.code === code() ? answer.value.exists : undefined))

  async function check(hideLoading = false) {
    const asked = code()
    if (!asked || exists.value !== undefined) return
    const found = await ask(asked, hideLoading)
    if (asked === code()) answer.value = { code: asked, exists: !!found }
  }

  let timer: ReturnType<typeof setTimeout> | undefined
  watch(code, () => {
    clearTimeout(timer)
    timer = setTimeout(() => check(), delay)
  })
  onScopeDispose(() => clearTimeout(timer))

  return {
    exists,
    /** Resolves once the present code has its answer. */
    check,
    /** For a code that came from the back end itself. */
    trust: (known: string) => (answer.value = { code: known, exists: true }),
  }
}
