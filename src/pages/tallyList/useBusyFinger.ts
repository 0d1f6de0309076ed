import { onUnmounted, reactive } from 'vue'

/** For what must keep out of the way of a finger that is busy in the lists. */
export function useBusyFinger() {
  let editedUntil = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  onUnmounted(() => clearTimeout(timer))

  function beBusyFor(time: number) {
    finger.isBusy = true
    clearTimeout(timer)
    timer = setTimeout(() => (finger.isBusy = false), time)
  }

  const finger = reactive({
    isBusy: false,
    noteEdit() {
      editedUntil = performance.now() + 3000
      beBusyFor(3000)
    },
    noteScroll: () => performance.now() < editedUntil || beBusyFor(2000),
  })
  return finger
}
