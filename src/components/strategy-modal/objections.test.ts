/*
 * Checks how the answers of the two strategy checks become objections, where undefined means that
 * the change may be made. The first table feeds lists of outcomes to `objectionInList`, the second
 * whole records to `objectionInRecord`. Their rows are built from the constants shared below, so
 * changing one of these shifts several expectations.
 */
import { expect, test } from 'vitest'
import type { StrategyCheckResult, StrategyOutcome } from '@/api/strategies/strategy'
import { objectionInList, objectionInRecord } from './objections'

const price: StrategyOutcome = { isSuccess: false, skuStrategyId: 7, strategyType: 'SKU_PRICE' }
const reserve: StrategyOutcome = { isSuccess: false, skuStrategyId: 3, strategyType: 'SKU_RESERVE' }

test.each([
  ['an empty list passes', [], undefined],
  ['passed strategies pass', [{ ...price, isSuccess: true }], undefined],
  ['a price alone', [{ ...reserve, isSuccess: true }, price], { strategyIds: [7], breaksReserve: false }],
  ['price and reserve', [price, reserve], { strategyIds: [7, 3], breaksReserve: true }],
])('list: %s', (_, outcomes, objection) => expect(objectionInList(outcomes)).toEqual(objection))

/**
 * Two rules for one goods: only the first, 2元, may reach `allowedPrices`.
 */
const checkSkuPriceBOList = [{ skuId: 5, checkSkuPolicyDetailVOList: [{ skuPrice: '2元' }, { skuPrice: '3元' }] }]
/**
 * Entry 1 has passed, so only 3 may be named.
 */
const checkSkuBrandBOList = [
  { isSuccess: true, skuPolicyId: 1 },
  { isSuccess: false, skuPolicyId: 3 },
]
const first = new Map([['5', { skuPrice: '2元' }]])
/**
 * A refusal that lists neither brands nor prices is still an objection, just an empty one.
 */
const nameless = { strategyIds: [], breaksReserve: false, allowedPrices: new Map() }

test.each<[string, StrategyCheckResult, unknown]>([
  ['a success passes', { success: true }, undefined],
  ['a price has its first rule', { success: false, checkSkuPriceBOList }, { ...nameless, allowedPrices: first }],
  [
    'price and reserve',
    { success: false, checkSkuPriceBOList, checkSkuBrandBOList },
    { strategyIds: [3], breaksReserve: true, allowedPrices: first },
  ],
  ['a dropped goods names no strategy', { success: false, checkValidSkuList: [{ skuId: 5 }] }, nameless],
  ['no word of success is none', {}, nameless],
])('record: %s', (_, result, objection) => expect(objectionInRecord(result)).toEqual(objection))
