import { describe, expect, test } from 'vitest'
import type { OrderItem } from '@/api/orders/orderDetail'
import { orderLines, withoutEmptied } from './orderLines'
import { stepEntries } from './stepEntries'

/** Frozen, so that a merge which writes to its input throws. */
const item = (orderItemId: string, amount: number, more: Partial<OrderItem> = {}): OrderItem =>
  Object.freeze({
    orderItemId,
    skuId: '7',
    price: 5,
    skuNum: 1,
    amount,
    createType: 'RECOG',
    subOrderId: 'bought',
    ...more,
  })
const refund = (source: string, amount: number, more: Partial<OrderItem> = {}) =>
  item(`back-${source}`, amount, { createType: 'REFUND', originalOrderItemId: source, subOrderId: 'amended', ...more })
const moneyBack = (source: string, amount: number, more: Partial<OrderItem> = {}) =>
  refund(source, amount, { skuNum: 0, additionalRefundAmount: amount, ...more })
const cancelled = { status: 'CANCLE' }
const children = (...amounts: [string, number][]) => amounts.map(([orderItemId, amount]) => ({ orderItemId, amount }))

describe('the lines of an order', () => {
  test.each<[string, (OrderItem | null)[], object[]]>([
    [
      'discounted goods have a line of their own',
      [item('a', 4.5, { discountAmount: 0.5 }), null, item('b', 5)],
      [
        { discountAmount: 0.5, amount: 4.5 },
        { discountAmount: 0, amount: 5 },
      ],
    ],
    ['sums are exact', [item('a', 0.1), item('b', 0.2)], [{ amount: 0.3, skuNum: 2 }]],
    [
      'the newest child comes first, one that costs nothing last',
      [item('a', 5), item('b', 5), item('c', 5), moneyBack('c', 5)],
      [{ children: children(['b', 5], ['a', 5], ['c', 0]), minNum: 1, amount: 10, skuNum: 3 }],
    ],
    [
      'cancelled supplements and refunds leave no trace',
      [item('a', 5), refund('a', 5, cancelled), item('b', 5, { skuId: '8', createType: 'ADD', ...cancelled })],
      [{ skuNum: 1, amount: 5 }],
    ],
    [
      'a cancelled recognition leaves its count',
      [item('a', 10, { skuNum: 2, ...cancelled }), item('b', 5, { createType: 'MERCHANT_RECOG' })],
      [{ children: children(['b', 5]), skuNum: 1, recognisedNum: 2 }],
    ],
    ['a live item without a count is one unit', [item('a', 5, { skuNum: 0 })], [{ skuNum: 1 }]],
    [
      'two refunds of money on one item both count',
      [item('a', 5), moneyBack('a', 1.5), moneyBack('a', 1.5, { subOrderId: 'again' })],
      [{ amount: 2, skuNum: 1 }],
    ],
    ['no refund goes below nothing', [item('a', 5), moneyBack('a', 8)], [{ amount: 0, minNum: 1 }]],
    [
      "money comes off the same amendment's supplement before the item that it names",
      [item('a', 5), item('b', 5, { createType: 'ADD', subOrderId: 'amended' }), moneyBack('a', 6)],
      [{ children: children(['a', 4], ['b', 0]) }],
    ],
    ['money never comes off other goods', [item('a', 5), moneyBack('a', 2, { skuId: '8' })], [{ amount: 5 }]],
    [
      'a refund of one unit takes the whole item, and the emptied line stays',
      [item('a', 15, { skuNum: 3 }), refund('a', 5)],
      [{ skuNum: 0, amount: 0, children: [], recognisedNum: 3, firstItem: { orderItemId: 'a', skuNum: 3 } }],
    ],
    [
      'placeholder goods cost nothing, and go once removed',
      [item('a', 0, { skuId: 2 }), item('b', 0, { skuId: '10' }), refund('b', 0, { skuId: '10' })],
      [{ skuId: '2', price: 0, isPlaceholder: true }],
    ],
  ])('%s', (_, items, lines) => expect(orderLines(items)).toMatchObject(lines))

  test.each([
    [[0, 2], [2]],
    [
      [0, 0],
      [0, 0],
    ],
  ])('of lines of one goods with the quantities %j, an amendment keeps %j', (quantities, kept) => {
    const lines = [...quantities.map((skuNum) => ({ skuId: '7', skuNum })), { skuId: '8', skuNum: 0 }]
    expect(withoutEmptied(lines).map((line) => line.skuNum)).toEqual([...kept, 0])
  })
})

describe('the entries of a sub-order', () => {
  const collects = (skuNum: number, resultAmount: number) => ({ skuNum, resultAmount, resultAmountType: 'positive' })
  const paysBack = (skuNum: number, resultAmount: number) => ({ skuNum, resultAmount, resultAmountType: 'negative' })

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
    const entries = stepEntries([item('a', 5), item('b', 0, { skuId: '2' })], true)
    expect(entries.map((entry) => entry.subOrderCreateTypeEnum)).toEqual(['CLOSING_ORDERS', 'CLOSING_ORDERS'])
  })
})
