/*
 * Runs lists of order items through `orderLines` and compares the lines that come out, case by
 * case: grouping, cancelled items, refunds of units and of money, and placeholder goods. A second
 * table checks which emptied lines `withoutEmptied` drops. The items are made by the helpers from
 * `./testing`.
 */
import { describe, expect, test } from 'vitest'
import type { OrderItem } from '@/api/orders/orderDetail'
import { orderLines, withoutEmptied } from './orderLines'
import { item, moneyBack, refund } from './testing'

/**
 * Spelled as `orderLines` compares it; any other spelling would leave the item live.
 */
const cancelled = { status: 'CANCLE' }
/**
 * The order of the pairs matters, since arrays are matched place by place.
 */
const children = (...amounts: [string, number][]) => amounts.map(([orderItemId, amount]) => ({ orderItemId, amount }))

describe('the lines of an order', () => {
  // Only the fields named are compared, but the number of lines has to be right. Where 6 is paid
  // back on "a", supplement "b" gives its 5 first and "a" the last 1, so "a" keeps 4 and "b", now
  // free, goes behind it. A child that costs nothing still counts its unit: three items with one
  // paid back in full make skuNum 3 and amount 10.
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

  // An emptied line goes if its goods have another with a quantity; if both are empty, both stay.
  test.each([
    [[0, 2], [2]],
    [
      [0, 0],
      [0, 0],
    ],
  ])('of lines of one goods with the quantities %j, an amendment keeps %j', (quantities, kept) => {
    // Goods "8" have just this empty line, so it stays in both cases and adds the 0 at the end of
    // what is expected.
    const lines = [...quantities.map((skuNum) => ({ skuId: '7', skuNum })), { skuId: '8', skuNum: 0 }]
    expect(withoutEmptied(lines).map((line) => line.skuNum)).toEqual([...kept, 0])
  })
})
