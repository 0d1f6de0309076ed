import { onScopeDispose, ref } from 'vue'
import { type BaseInfo, handleAlive, isMutex, type SkuPolicy, updateBaseInfo } from '@/api/operationStrategy'
import { topPage, usePage } from '@/stack'
import { HandledError } from '@/utils/errors'
import { $showModal, dataOf, dataOrNone } from '@/utils/feedback'
import type { ApiResponse } from '@/utils/records'
import { getUsername } from '@/utils/storageUtil'
import { echoOf } from './baseInfo'

const ALIVE_INTERVAL = 5000

/** Before an edit: warns of a colleague who is at it too. The action ends here unless the user goes on. */
export async function checkEditLock({ skuPolicyId }: SkuPolicy) {
  const askedOn = topPage.value
  const editor = dataOrNone(await isMutex({ skuPolicyId }))
  if (topPage.value !== askedOn) throw new HandledError('the page has been left')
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

/** It changes nothing that could be lost, so it may simply be sent again. */
export const sendEcho = async (echo: BaseInfo) => dataOf(await updateBaseInfo(echo, { incidental: true }))

/** For a page that adds to a strategy's entries. Once they are stored, another try repeats only the echo. */
export function useEntryEditing(strategy: SkuPolicy) {
  const page = usePage()
  const isStored = ref(false)
  useKeepAlive(strategy)

  async function store(write: () => Promise<ApiResponse<unknown>>, success: string) {
    if (!isStored.value) dataOf(await write())
    isStored.value = true
    page.noteChange()
    await sendEcho(echoOf(strategy))
    await page.finish(success)
  }
  return { isStored, store }
}
