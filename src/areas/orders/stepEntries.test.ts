/*
 * These tests feed small hand-built item lists to `stepEntries` and compare the entries that come
 * back. The table passes `false` for a step that is no close, and the last test passes `true`.
 * `toMatchObject` lets a row name only the fields it is about, yet the number and order of the
 * entries must still match.
 */
import { describe, expect, test } from 'vitest'
import type { OrderItem } from '@/api/orders/orderDetail'
import { stepEntries } from './stepEntries'
import { item, moneyBack, refund } from './testing'

describe('the entries of a sub-order', () => {
  // An entry's amount carries no sign, so the type tells the direction. A result of 0 has the
  // negative type, hence `paysBack(1, 0)` where a refund has used up the charge.
  const collects = (skuNum: number, resultAmount: number) => ({ skuNum, resultAmount, resultAmountType: 'positive' })
  const paysBack = (skuNum: number, resultAmount: number) => ({ skuNum, resultAmount, resultAmountType: 'negative' })

  // Refunds with different discounts form separate batches, taken off in turn: 30 for 3 units less
  // 10 leaves 20 for 2, less 9 leaves 11 for 1. Money back beyond the charge stops at 0, unless
  // part of it belongs to another sub-order: 5 less 5 and 2 gives 2 to pay back.
  test.each<[string, (OrderItem | null)[] | null, object[]]>([
    ['no list', null, []],
    [
      'equal items are summed exactly',
      [item('a', 0.1, { skuNum: 2 }), null, item('b', 0.2, { url: 'b.png' })],
      [{ ...collects(3, 0.3), url: 'b.png' }],
    ],
    [
      "a refund of another sub-order's item stands alone",
      [refund('a', 10)],
      [{ ...paysBack(1, 10), createType: 'REFUND' }],
    ],
    [
      'a refund of money counts its extra part, else its amount',
      [moneyBack('a', 3, { amount: 9 }), refund('b', 2.5, { skuNum: 0, skuId: '8' })],
      [{ ...paysBack(0, 3), additionalRefundAmount: 3 }, paysBack(0, 2.5)],
    ],
    [
      'a refund is netted against the batch of its item',
      [item('a', 20, { skuNum: 2 }), item('b', 30, { skuNum: 3 }), refund('b', 10)],
      [collects(4, 40)],
    ],
    [
      'two refunds are both taken off',
      [item('a', 5), item('b', 5), item('c', 5), refund('a', 5), refund('b', 5)],
      [collects(1, 5)],
    ],
    [
      'refunds of two batches are taken off one after the other',
      [item('a', 30, { skuNum: 3 }), refund('a', 10), refund('a', 9, { discountAmount: 1 })],
      [collects(1, 11)],
    ],
    ['nothing left counts as paid back', [item('a', 5), moneyBack('a', 8)], [paysBack(1, 0)]],
    [
      'an extra refund that outgrows its supplement is paid back',
      [item('a', 5, { createType: 'ADD' }), moneyBack('a', 5), moneyBack('x', 2)],
      [paysBack(1, 2)],
    ],
    [
      'a supplement and a refund of one goods meet in one entry',
      [moneyBack('x', 2), item('a', 5, { createType: 'ADD' })],
      [{ ...collects(1, 3), createType: 'ADD', additionalRefundAmount: 2 }],
    ],
    [
      'live goods stay apart from cancelled ones',
      [item('a', 5, { status: 'cancle' }), item('b', 5)],
      [
        { ...collects(1, 5), subOrderCreateTypeEnum: undefined },
        { ...paysBack(1, 0), subOrderCreateTypeEnum: 'CLOSING_ORDERS' },
      ],
    ],
    [
      'ids too long for a number stay apart',
      [item('a', 5, { skuId: '1900000000000000001' }), item('b', 5, { skuId: '1900000000000000002' })],
      [{ skuId: '1900000000000000001' }, { skuId: '1900000000000000002' }],
    ],
  ])('%s', (_, items, entries) => expect(stepEntries(items, false)).toMatchObject(entries))

  test('a close marks every entry', () => {
    // Different goods keep the two items from merging, and the one worth 0 still gets its entry.
    const entries = stepEntries([item('a', 5), item('b', 0, { skuId: '2' })], true)
    expect(entries.map((entry) => entry.subOrderCreateTypeEnum)).toEqual(['CLOSING_ORDERS', 'CLOSING_ORDERS'])
  })
})
