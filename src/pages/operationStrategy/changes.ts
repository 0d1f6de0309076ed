import { getStrategyDetail, type ScopeType, type SkuPolicy, updateBaseInfo } from '@/api/strategies/operationStrategy'
import { UnknownOutcome } from '@/utils/errors'
import { dataOf, toastSuccess, withData } from '@/utils/feedback'
import type { ApiResponse, Numeric } from '@/utils/records'
import { workOwner } from '@/utils/request/session'
import { stored } from '@/utils/storageUtil'
import { echoOf, isEditable, scopeTypeOf } from './baseInfo'

interface Change {
  /** Told once the change holds. */
  success?: string
  /** The strategy's kind of scope from then on; `kept` names the one that it has, and nothing leaves it unnamed. */
  scopeType?: ScopeType | 'kept'
}

/** After a day somebody may have decided otherwise. */
const LAPSES_AFTER = 86_400_000

/** What has been stored, or may have been, but doesn't hold before the back end has the strategy's record again. */
const [getOwed, setOwed] = stored<Partial<Record<string, Change & { time: number }>>>('owedStrategyChanges', {})
const keyOf = (skuPolicyId: Numeric) => `${workOwner()} ${skuPolicyId}`
const owe = (key: string, change?: Change) =>
  setOwed({ ...getOwed(), [key]: change && { ...change, time: Date.now() } })

export function isChangeOwed(skuPolicyId: Numeric) {
  const owed = getOwed()[keyOf(skuPolicyId)]
  return !!owed && Date.now() - owed.time < LAPSES_AFTER
}

/** The record as it is now. It is sent back whole, and an older one would undo what a colleague has changed. */
export const currentStrategy = async ({ skuPolicyId }: SkuPolicy, options?: { unseen: boolean }) =>
  dataOf(withData(await getStrategyDetail({ skuPolicyId }, options)))

/** Sends the record back, which has just been read. One that has ended takes no change any more. */
async function settle(strategy: SkuPolicy) {
  const key = keyOf(strategy.skuPolicyId)
  const { success, scopeType: wanted } = getOwed()[key] ?? {}
  if (isEditable(strategy)) {
    // It changes nothing that could be lost, so it may simply be sent again.
    const scopeType = wanted === 'kept' ? scopeTypeOf(strategy) : wanted
    dataOf(await updateBaseInfo({ ...echoOf(strategy), scopeType }, { incidental: true }))
    if (success) toastSuccess(success)
  }
  owe(key)
}

/**
 * Changes a strategy's entries or scope. Resolves once that is stored, whether it holds already or not: what is still
 * owed then goes out when the strategy is read again.
 */
export async function changeStrategy<T>(strategy: SkuPolicy, write: () => Promise<ApiResponse<T>>, change: Change) {
  const key = keyOf(strategy.skuPolicyId)
  const reply = await write().catch((error) => {
    if (error instanceof UnknownOutcome) owe(key, {})
    throw error
  })
  dataOf(reply)
  owe(key, change)
  // Whoever goes back meanwhile has made the change all the same. By then another reading may have settled it.
  await currentStrategy(strategy)
    .catch(() => currentStrategy(strategy, { unseen: true }))
    .then(async (current) => isChangeOwed(strategy.skuPolicyId) && settle(current))
    .catch(() => {})
  return reply
}

/** The record, once all that was changed holds. */
export async function readStrategy(skuPolicyId: Numeric) {
  const reply = await getStrategyDetail({ skuPolicyId })
  if (!reply.data || !isChangeOwed(skuPolicyId)) return reply
  await settle(reply.data)
  return getStrategyDetail({ skuPolicyId })
}
