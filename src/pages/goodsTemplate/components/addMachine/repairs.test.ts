/*
 * Checks what remains of a failed strategy check while the user repairs it, and which template
 * changes those repairs produce. One shared failure with overlapping cabinets and goods runs
 * through most cases, so that a single repair affects several lists at once.
 */
import { expect, test } from 'vitest'
import type { StrategyCheckResult } from '@/api/strategies/strategy'
import { changesOf, failuresLeft, isSettled, noRepairs, type Repairs, reasonsIn, strategyLines } from './repairs'

const at = (...codes: string[]) => codes.map((machineCode) => ({ machineCode }))
const repaired = (repairs: Partial<Repairs>) => ({ ...noRepairs(), ...repairs })

// Goods 2 both has a wrong price and is gone from its library.
const failed: StrategyCheckResult = {
  checkSkuBrandBOList: at('A', 'A'),
  checkSkuPriceBOList: [
    { skuId: 1, checkSkuPolicyDetailVOList: at('A') },
    { skuId: 2, checkSkuPolicyDetailVOList: at('A', 'B') },
  ],
  checkValidSkuList: [{ skuId: 2 }, { skuId: 3 }],
  checkSaleableList: at('A', 'C'),
}

// The numbers are the failures left by brand reserve, price, library and scope, in that order.
// With cabinet A out, goods 1 has no door left and drops out, while goods 2 still fails at B: 0,
// 1, 2, 1. The "0" typed for goods 1 then no longer counts as a bad price.
test.each<[string, Partial<Repairs>, string | undefined, number[]]>([
  ['nothing touched', {}, '', [2, 2, 2, 2]],
  ['one price typed, one emptied', { prices: { 1: '2.50', 2: '' } }, 'EDIT 1 2.5', [2, 2, 2, 2]],
  ['a price too high', { prices: { 1: '2', 2: '9999.01' } }, undefined, [2, 2, 2, 2]],
  ['a price of nothing', { prices: { 1: '0.00' } }, undefined, [2, 2, 2, 2]],
  ['a price that is no number', { prices: { 1: '.' } }, undefined, [2, 2, 2, 2]],
  ['a cabinet out: its goods stays as it is', { cabinets: ['A'], prices: { 1: '0' } }, '', [0, 1, 2, 1]],
  ['a goods out, of both lists and once', { goods: [2], prices: { 2: '0' } }, 'DEL 2', [2, 1, 1, 2]],
  ['a goods out, and then its cabinet', { goods: [1, 3], cabinets: ['A'] }, 'DEL 1, DEL 3', [0, 1, 1, 1]],
])('%s', (_, repairs, sent, left) => {
  const rows = changesOf(failed, repaired(repairs))
  // A deletion has no price, which leaves a space at the end for `trim` to remove.
  const words = rows?.map(({ skuType, skuId, price }) => [skuType.split('_')[0], skuId, price].join(' ').trim())
  // `undefined` means that a price blocks saving, and an empty text that there is nothing to save;
  // the two must stay distinct.
  expect(words?.join(', ')).toBe(sent)
  expect(Object.values(failuresLeft(failed, repaired(repairs))).map((list) => list.length)).toEqual(left)
})

const cabinetsOnly = { checkSkuBrandBOList: at('A'), checkSkuPriceBOList: [], checkSaleableList: at('C') }

// In the last case every list is empty too, but goods were among the failures, so their removal
// still has to be saved.
test.each<[StrategyCheckResult, Partial<Repairs>, boolean]>([
  [cabinetsOnly, { cabinets: ['A'] }, false],
  [cabinetsOnly, { cabinets: ['A', 'C'] }, true],
  [failed, { cabinets: ['A', 'B', 'C'], goods: [1, 2, 3] }, false],
])('the sheet closes by itself only with nothing to save (%#)', (result, repairs, expected) => {
  expect(isSettled(result, repaired(repairs))).toBe(expected)
})

test('a reason without failures gets no tab', () => {
  expect(reasonsIn(cabinetsOnly)).toEqual(['machine', 'sale'])
})

test("a price's doors stand by strategy, the first of many", () => {
  const fixed = { skuPolicyId: 2, skuPrice: '2.00' }
  // Strategy 2 appears at A and B with strategy 9 in between, yet gives a single line, placed
  // where it first appeared. A has one door and goes unnamed; B has "2", a string, and gets its
  // door's name. Strategy 3 has four doors, so three are named and the total follows.
  const checkSkuPolicyDetailVOList = [
    { ...fixed, machineCode: 'A', doors: 1, doorNum: 'DEFAULT_DOOR' },
    { skuPolicyId: 9, skuPrice: '3.00', whitePrice: '3.00', machineCode: 'C' },
    { ...fixed, machineCode: 'B', doors: '2', doorNum: 'RIGHT_DOOR' },
    ...at('D', 'E', 'F', 'G').map((door) => ({ ...door, skuPolicyId: 3, skuPrice: '4.00' })),
  ]
  expect(strategyLines({ skuId: 1, checkSkuPolicyDetailVOList })).toEqual([
    '2.00-A；B.2门',
    '3.00(白名单)-C',
    '4.00-D；E；F等4个门',
  ])
})
