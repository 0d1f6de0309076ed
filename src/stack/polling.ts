import { ref, watch } from 'vue'
import { useIsShown } from './hooks'

/**
 * Calls at once, then every `interval` milliseconds, and at once again when the page is shown anew.
 * Never two calls at a time; none while the page is hidden, nor after it has gone. A failed call doesn't end it.
 */
export function usePolling(call: () => Promise<unknown>, interval: number, { immediate = true } = {}) {
  const isShown = useIsShown()
  const isOn = ref(immediate)
  let isCalling = false

  async function tick() {
    if (isCalling) return
    isCalling = true
    try {
      await call()
    } finally {
      isCalling = false
    }
  }

  watch(
    () => isOn.value && isShown.value,
    (isDue, _, onCleanup) => {
      if (!isDue) return
      // The first call waits for the end of the setup, since it may want to stop the polling.
      const [first, further] = [setTimeout(tick), setInterval(tick, interval)]
      onCleanup(() => {
        clearTimeout(first)
        clearInterval(further)
      })
    },
    { immediate: true, flush: 'sync' },
  )

  const turn = (on: boolean) => () => {
    isOn.value = on
  }
  return { start: turn(true), stop: turn(false) }
}
