// What is left of a failed check while the user repairs it, and what that makes of the template.

import type { AllowedPrice, BrandFailure, PriceFailure, StrategyCheckResult } from '@/api/strategies/strategy'
import type { TemplateSkuChange } from '@/api/templates/goodsTemplate'
import { getDoor } from '@/utils/cabinetCode'
import { isEmpty, isNumEmpty, toNumber } from '@/utils/format'
import { groupBy } from '@/utils/lists'
import { isPriceInRange } from '@/utils/numbers'

export interface Repairs {
  /** Taken out of the application, by `machineCode`. */
  cabinets: string[]
  /** Taken out of the template, by `skuId`. */
  goods: number[]
  /** As typed, by `skuId`. */
  prices: Record<number, string>
}

export const noRepairs = (): Repairs => ({ cabinets: [], goods: [], prices: {} })

/** By reason: brand reserve, price strategy, gone from its library, outside the cabinet's scope. */
export function failuresLeft(result: StrategyCheckResult, { cabinets, goods }: Repairs) {
  const isApplied = ({ machineCode }: { machineCode?: string | null }) => !cabinets.includes(machineCode ?? '')
  const isKept = ({ skuId }: { skuId: number }) => !goods.includes(skuId)
  const atDoorsLeft = (failure: PriceFailure) => {
    const lines = failure.checkSkuPolicyDetailVOList ?? []
    const left = lines.filter(isApplied)
    return lines.length > 0 && left.length === 0 ? [] : [{ ...failure, checkSkuPolicyDetailVOList: left }]
  }
  return {
    machine: (result.checkSkuBrandBOList ?? []).filter(isApplied),
    price: (result.checkSkuPriceBOList ?? []).filter(isKept).flatMap(atDoorsLeft),
    sku: (result.checkValidSkuList ?? []).filter(isKept),
    sale: (result.checkSaleableList ?? []).filter(isApplied),
  }
}

export type Reason = keyof ReturnType<typeof failuresLeft>

export function reasonsIn(result: StrategyCheckResult) {
  const failures = failuresLeft(result, noRepairs())
  return (['machine', 'price', 'sku', 'sale'] as const).filter((reason) => failures[reason].length > 0)
}

/** Only cabinets had failed, and they are all out: there is nothing to save. */
export function isSettled(result: StrategyCheckResult, repairs: Repairs) {
  const { machine, sale } = failuresLeft(result, repairs)
  const concernsGoods = reasonsIn(result).some((reason) => reason === 'price' || reason === 'sku')
  return !concernsGoods && machine.length + sale.length === 0
}

/** A row for each goods that the user has decided on, and for no other. Nothing while a price is out of range. */
export function changesOf(result: StrategyCheckResult, repairs: Repairs): TemplateSkuChange[] | undefined {
  const typed = failuresLeft(result, repairs)
    .price.map(({ skuId }) => ({ skuId, price: repairs.prices[skuId] }))
    .filter(({ price }) => price)
  if (!typed.every(({ price }) => isPriceInRange(price))) return undefined
  return [
    ...typed.map(({ skuId, price }) => ({ skuId, skuType: 'EDIT_TEMPLATE_SKU', price: Number(price) }) as const),
    ...repairs.goods.map((skuId) => ({ skuId, skuType: 'DEL_TEMPLATE_SKU' }) as const),
  ]
}

/** The door is named only where the cabinet has several. */
export const doorName = ({ machineCode, doors, doorNum }: AllowedPrice, separator: '·' | '.') =>
  isEmpty(machineCode) + (toNumber(doors) > 1 ? separator + getDoor(doorNum) : '')

export const brandLimits = ({ skuStrategyBrandVO }: BrandFailure) =>
  (skuStrategyBrandVO?.brandList ?? [])
    .map(({ brandName, brandNum }) => `${isEmpty(brandName)}≤${isNumEmpty(brandNum)}`)
    .join('；')

const MOST_DOORS = 3

function doorsText(doors: AllowedPrice[]) {
  const names = doors.slice(0, MOST_DOORS).map((door) => doorName(door, '.'))
  return names.join('；') + (doors.length > MOST_DOORS ? `等${doors.length}个门` : '')
}

/** One for each strategy that the price breaks, with the doors at which it does. */
export const strategyLines = ({ checkSkuPolicyDetailVOList }: PriceFailure) =>
  [...groupBy(checkSkuPolicyDetailVOList ?? [], (line) => line.skuPolicyId).values()].map((lines) => {
    const [{ skuPrice, whitePrice }] = lines
    return `${skuPrice ?? ''}${whitePrice ? '(白名单)' : ''}-${doorsText(lines)}`
  })
