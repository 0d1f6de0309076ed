/*
 * Checks the tag and text that `outcomeOf` gives for each kind of work, with the fields of a case
 * laid over one base record.
 */
import { expect, test } from 'vitest'
import type { TallyRecordGoods, WorkKind } from '@/api/stock/tallyRecord'
import { outcomeOf } from './lines'

const goods = { skuId: 1, machineStock: 5, lastFullStock: 9, finalReplenish: 4, suggestReplenish: 7 }
const counted = { inventoryStock: 5, tallyingInventoryStock: 3, finalReplenish: 6, confirmReplenish: 0 }

// For a distribution the flag changes nothing: a `confirmReplenish` of "0" hides the checked and
// suggested quantities despite true, and 6 shows them despite false. A tally goes by the flag
// alone, so it shows 0/7.
test.each<[WorkKind, Partial<TallyRecordGoods>, boolean, string | undefined, string]>([
  ['INVENTORY', {}, true, '盘盈 4', '盘前库存: 5 ｜ 盘后库存: 9; 盘点差异: 4'],
  ['INVENTORY', { lastFullStock: 5, finalReplenish: '0' }, true, undefined, '盘前库存: 5 ｜ 盘后库存: 5; 盘点差异: 0'],
  ['DISTRIBUTION', { confirmReplenish: '0' }, true, undefined, '配前库存: 5 ｜ 配后库存: 9; 配货数量: 4'],
  [
    'DISTRIBUTION',
    { confirmReplenish: 6 },
    false,
    undefined,
    '配前库存: 5 ｜ 配后库存: 9; 配货数量: 4 ｜ 核对/建议数量: 6/7',
  ],
  [
    'TALLY',
    counted,
    true,
    '盘亏 2',
    '盘前库存: 5 ｜ 盘后库存: 3; 盘点差异: 2 ｜ 配后库存: 9; 配货数量: 6 ｜ 核对/建议数量: 0/7',
  ],
  ['TALLY', {}, false, undefined, '盘前库存: 0 ｜ 盘后库存: 0; 盘点差异: 0 ｜ 配后库存: 9; 配货数量: 4'],
])('a line of a %s with %o', (kind, fields, usesPickingLists, tagText, text) => {
  const { tag, lines } = outcomeOf({ ...goods, ...fields }, kind, usesPickingLists)
  expect([tag?.text, lines.join('; ')]).toEqual([tagText, text])
})
