/*
 * Runs the library rules over tables: which libraries can be edited, and how the two removal
 * prompts read for an organization and for a merchant.
 */
import { expect, test } from 'vitest'
import { deletionPrompt, goodsRemovalPrompt, isEditable } from './rules'

// A library with neither field set is editable, and '1' as text counts like the number.
test.each([
  [{}, true],
  [{ isQmv: 0, isDel: 'DEL' }, true],
  [{ isQmv: '1' }, false],
  [{ isQmv: 0, isDel: 'NOT_DEL' }, false],
])('a library with %j can be edited: %s', (fields, expected) => {
  expect(isEditable({ skuGroupId: 1, ...fields })).toBe(expected)
})

test.each([
  ['an organization', 'IS_SUCCESS', /^将会同步删除.*确定要删除饮品商品库吗/, /^将会同步移除/],
  ['an organization', 'IS_ON_LINE_SKU', /^refused: 删除失败/, /^有商品已在货柜上架/],
  ['an organization', 'OTHER', /^$/, /^有商品已在货柜上架/],
  ['a merchant', 'IS_SUCCESS', /^确定要删除饮品商品库吗/, /^将会同步移除/],
  ['a merchant', 'IS_ON_LINE_SKU', /^仅会删除/, /^仅会删除/],
  ['a merchant', null, /^$/, /^仅会删除/],
])('what %s is asked when the check answers %s', (who, remindDel, ofLibrary, ofGoods) => {
  const removal = { remindDel, isMerchant: who === 'a merchant' }
  // An unknown answer gives no prompt; its content then reads as empty and matches /^$/.
  const { content = '', delCancel } = deletionPrompt({ skuGroupId: 1, groupName: '饮品' }, removal) ?? {}
  // The prefix tells a refusal from a question in the table.
  expect(delCancel ? `refused: ${content}` : content).toMatch(ofLibrary)
  expect(goodsRemovalPrompt(removal).content).toMatch(ofGoods)
})
