import { shallowReactive } from 'vue'
import { doWithout } from '@/utils/errors'
import type { ApiResponse } from '@/utils/records'

/** Asks whether a field's value has been used before. A verdict holds only for the value that it was asked for. */
export function usePreCheck(
  /** Empty while there is nothing to ask about. */
  value: () => string,
  mayBeUsed: (value: string) => Promise<ApiResponse<boolean | null>>,
) {
  const verdicts = shallowReactive(new Map<string, boolean>())
  return {
    isUsed: () => verdicts.get(value()) === false,

    /** A failure has been told, and holds nobody back: the filing is checked again. */
    async run() {
      const asked = value()
      if (!asked || verdicts.get(asked)) return
      const reply = await mayBeUsed(asked).catch(doWithout)
      if (reply?.code === 200) verdicts.set(asked, !!reply.data)
    },
  }
}
