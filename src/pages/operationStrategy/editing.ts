import { onScopeDispose } from 'vue'
import { handleAlive, isMutex, type SkuPolicy } from '@/api/strategies/operationStrategy'
import { usePage } from '@/stack'
import { $showModal, dataOrNone } from '@/utils/feedback'
import type { ApiResponse } from '@/utils/records'
import { getUsername } from '@/utils/storageUtil'
import { changeStrategy } from './changes'

const ALIVE_INTERVAL = 5000

/** Before an edit: warns of a colleague who is at it too. The action ends here unless the user goes on. */
export async function checkEditLock({ skuPolicyId }: SkuPolicy) {
  const editor = dataOrNone(await isMutex({ skuPolicyId }))
  if (editor && String(editor) !== getUsername())
    await $showModal({ content: `用户${editor}正在编辑，同时编辑可能会导致数据覆盖，是否继续？` })
}

/**
 * Tells the back end again and again that the strategy is being edited, until that fails or the function returned is
 * called. Unlike a polling, it goes on below a picker.
 */
export function keepAlive({ skuPolicyId }: SkuPolicy) {
  let isAwaited = false
  const stop = () => clearInterval(timer)
  const timer = setInterval(async () => {
    if (isAwaited) return
    isAwaited = true
    const reply = await handleAlive({ skuPolicyId }).catch(() => undefined)
    isAwaited = false
    if (reply?.code !== 200) stop()
  }, ALIVE_INTERVAL)
  return stop
}

export const useKeepAlive = (strategy: SkuPolicy) => onScopeDispose(keepAlive(strategy))

/** For a page that adds to a strategy's entries, or changes one. */
export function useEntryEditing(strategy: SkuPolicy) {
  const page = usePage()
  useKeepAlive(strategy)

  return async function store(write: () => Promise<ApiResponse<unknown>>, success: string) {
    await changeStrategy(strategy, write, { success })
    await page.finish()
  }
}
