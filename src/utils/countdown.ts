import { onUnmounted, ref } from 'vue'
import { toast } from './feedback'

/** Asks for a code by text message, and then not again for `seconds`. `send` resolves with whether one is on its way. */
export function useCodeCountdown(seconds: number, send: () => Promise<boolean>) {
  const secondsLeft = ref(0)
  const wasSent = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  /**
   * By the clock: timers stand still while the user reads the code in another app. Where it is set back, the wait begins
   * anew, but grows no longer.
   */
  function countDownTo(wanted: number) {
    clearTimeout(timer)
    const end = Math.min(wanted, Date.now() + seconds * 1000)
    secondsLeft.value = Math.max(0, Math.ceil((end - Date.now()) / 1000))
    if (secondsLeft.value > 0) timer = setTimeout(countDownTo, 250, end)
  }
  onUnmounted(() => clearTimeout(timer))

  async function ask() {
    if (secondsLeft.value > 0) return toast('倒计时结束后再发送')
    countDownTo(Date.now() + seconds * 1000)
    wasSent.value = false
    try {
      wasSent.value = await send()
    } finally {
      if (!wasSent.value) countDownTo(0)
    }
  }

  return { secondsLeft, wasSent, ask }
}
