import type { AllowedPrice, StrategyCheckResult, StrategyOutcome } from '@/api/strategies/strategy'
import type { Numeric } from '@/utils/records'

/** Why a change of a door's goods may not be made. */
export interface Objection {
  strategyIds: Numeric[]
  /** Then `strategy-tips-modal` explains, whatever else has failed. */
  breaksReserve: boolean
}

/** Reads the data of `checkStrategy`; nothing if the change may be made. */
export function objectionInList(outcomes: StrategyOutcome[]): Objection | undefined {
  const failed = outcomes.filter(({ isSuccess }) => isSuccess === false)
  if (failed.length === 0) return undefined
  return {
    strategyIds: failed.flatMap(({ skuStrategyId }) => skuStrategyId ?? []),
    breaksReserve: failed.some(({ strategyType }) => strategyType === 'SKU_RESERVE'),
  }
}

/** Here the ids are those of the brand reserves alone. */
export interface DoorObjection extends Objection {
  /** By `skuId`, for each goods whose price is refused. */
  allowedPrices: Map<string, AllowedPrice | undefined>
}

/** Reads the data of `checkStrategyNew`; nothing if the change may be made. */
export function objectionInRecord(result: StrategyCheckResult): DoorObjection | undefined {
  if (result.success) return undefined
  const brands = result.checkSkuBrandBOList ?? []
  const prices = result.checkSkuPriceBOList ?? []
  return {
    strategyIds: brands.flatMap(({ isSuccess, skuPolicyId }) => (isSuccess === false && skuPolicyId) || []),
    breaksReserve: brands.length > 0,
    allowedPrices: new Map(prices.map((goods) => [String(goods.skuId), goods.checkSkuPolicyDetailVOList?.[0]])),
  }
}
