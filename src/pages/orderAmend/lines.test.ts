/*
 * Checks what edits do to the lines of an amendment, in money, in words and in the items that are
 * sent. Fixed lines are put through short lists of edits and compared with worked results.
 * Pseudo-random orders then test two rules that tables can't cover: which edits still matter, and
 * that the items sent add up to the difference shown. The fixtures can be shared between tests
 * because each edit returns a new line and leaves the loaded one alone.
 */
import { describe, expect, test } from 'vitest'
import type { AdjustItem, OrderAdjustment } from '@/api/orders/amendment'
import type { OrderItem } from '@/api/orders/orderDetail'
import { orderLines } from '@/areas/orders/orderLines'
import { sumOf } from '@/utils/money'
import { adjustmentOf } from './adjustment'
import { highlighted, resultOf } from './changeText'
import { type Line, linesOfOrder, linesOfPicked, orderStatistics, withPrice, withQuantity, withRefund } from './lines'

const item = (orderItemId: string, amount: number, more: Partial<OrderItem> = {}): OrderItem => ({
  ...{ orderItemId, amount, skuId: '100', skuName: '茶', price: 5, skuNum: 1, orderPayId: 'P1' },
  ...more,
})

/** Its children stand in this order. */
const lineOf = (...items: OrderItem[]) => linesOfOrder(orderLines(items.toReversed()))[0] as Line
const added = (price?: number, skuName = '饼干') => linesOfPicked([{ skuId: 300, skuName, price }])[0] as Line

/** A number is a quantity, "¥3" an extra refund or, for added goods, a price. */
type Edit = number | `¥${number}`
/**
 * Applies the edits from left to right, each to the result of the one before. "¥3" is cut to 3 and
 * goes to `withPrice` or `withRefund`, depending on whether the goods were added.
 */
function edited(line: Line, ...edits: Edit[]) {
  const enter = line.loaded.isAdded ? withPrice : withRefund
  return edits.reduce<Line>(
    (now, edit) => (typeof edit === 'number' ? withQuantity(now, edit) : enter(now, Number(edit.slice(1)))),
    line,
  )
}

/** Their lines, each with the edits to make. Every item has one unit. */
function randomOrders(count: number) {
  // The seed is fixed, so every run makes the same orders and a failing round can be found again.
  // The product stays far below 2^53, so the remainder is exact.
  let seed = 7
  const below = (limit: number) => {
    seed = (seed * 48_271) % 2_147_483_647
    return seed % limit
  }
  // Whole cents from 0 up to just below `most`: `yuan(12)` ends at 11.99.
  const yuan = (most: number) => below(most * 100) / 100
  const some = <T>(most: number, make: (place: number) => T) =>
    Array.from({ length: 1 + below(most) }, (_, place) => make(place))

  return Array.from({ length: count }, () => {
    // Up to seven items share three goods ids, so lines with several children are common.
    // `below(5) && …` yields 0 one time in five, which brings in items that cost nothing or name
    // no price.
    const items = some(7, (place) =>
      item(`I${place}`, below(5) && yuan(12), {
        skuId: 100 + below(3),
        price: below(8) && yuan(12),
        discountAmount: below(3) ? 0 : yuan(2),
        customRefundAmount: below(3) ? 0 : yuan(2),
      }),
    )
    const loaded = [...linesOfOrder(orderLines(items)), ...(below(2) ? [added(1 + yuan(9))] : [])]
    return loaded.map((line) => {
      // Lines of the order are not taken below their `minNum`; added goods may go down to 0.
      const least = line.loaded.isAdded ? 0 : line.loaded.minNum
      return { line, edits: some(6, (): Edit => (below(3) ? least + below(5) : `¥${below(4) && yuan(15)}`)) }
    })
  })
}

test('the money depends on the last amount entered, the quantity then and the quantity now, and on no other edit', () => {
  const isQuantity = (edit: Edit) => typeof edit === 'number'
  for (const { line, edits } of randomOrders(500).flat()) {
    // This is -1 where no amount was entered. Then `before` is empty, `after` holds all edits, and
    // `edits[-1]` is undefined and filtered out, so only the last quantity remains.
    const entered = edits.findLastIndex((edit) => !isQuantity(edit))
    const [before, after] = [edits.slice(0, Math.max(entered, 0)), edits.slice(entered + 1)]
    const few = [before.findLast(isQuantity), edits[entered], after.findLast(isQuantity)].filter(
      (edit) => edit !== undefined,
    )
    // For instance 1, 3, ¥3, 2, 4 must come to the same children as 3, ¥3, 4. The earlier quantity
    // is kept because it limits how much of the amount could be taken.
    expect(edited(line, ...edits).children, `${edits} of ${line.loaded.skuNum}`).toEqual(edited(line, ...few).children)
  }
})

const order = { orderId: '1', orderComplaintIdList: [], payStatus: 'PAY_SUCCESS', anomalyType: null }
/**
 * The remark is filled in, so a missing one can't be the reason for an objection.
 */
const sent = (goodsList: Line[], abnormalArr: Line[] = [], more = {}) =>
  adjustmentOf({ goodsList, abnormalArr }, { ...order, ...more }, '备注')
/**
 * The cast holds only where a body is expected; an objection would be a text without items.
 */
const itemsSent = (...lines: Parameters<typeof sent>) => (sent(...lines) as OrderAdjustment).orderAdjustItemBOList

const discounted = { discountAmount: 1 }
const lines = {
  '2 + 1': lineOf(item('A', 10, { skuNum: 2, ...discounted }), item('B', 5, discounted)),
  'three in one': lineOf(item('A', 10, { skuNum: 3 })),
  pair: lineOf(item('A', 4.5, { price: 4.5 }), item('B', 4.5, { price: 4.5 })),
  '10 and 5': lineOf(item('A', 10), item('B', 5)),
  discounted: lineOf(item('A', 4, discounted), item('B', 4, discounted)),
  'no price': lineOf(item('A', 10, { skuNum: 3, price: 0 })),
  emptied: lineOf(item('R', 5, { createType: 'REFUND', originalOrderItemId: 'A' }), item('A', 5)),
  'refunded before': lineOf(item('A', 3, { customRefundAmount: 2 }), item('B', 5)),
  added: added(2.5),
}

// The amounts are those of the children, supplements first. Take "10 and 5" with 3, ¥6: the third
// unit copies the price 5 and stands in front, giving 5, 10, 5. The refund takes 5 from the first
// and 1 from the second, which leaves 0, 9, 5. That is 14 against the 15 loaded, so 1.00 goes
// back.
test.each<[keyof typeof lines, Edit[], number[], string]>([
  ['2 + 1', [2], [5, 5], '退 1 件 | 合计应退款 ¥5.00'],
  ['2 + 1', [1, 2], [5, 5], '退 1 件 | 合计应退款 ¥5.00'],
  ['2 + 1', [0], [0, 0], '退 3 件 | 合计应退款 ¥15.00'],
  ['three in one', [2], [6.67], '退 1 件 | 合计应退款 ¥3.33'],
  ['three in one', [2, '¥1'], [5.67], '退 1 件 | 额外退款 ¥1.00 | 合计应退款 ¥4.33'],
  ['pair', [4], [4.5, 4.5, 4.5, 4.5], '增补 2 件 | 合计应补扣 ¥9.00'],
  ['pair', [4, 2], [4.5, 4.5], ''],
  ['pair', [4, 1], [0, 4.5], '退 1 件 | 合计应退款 ¥4.50'],
  ['pair', [1, 3], [4.5, 4.5, 4.5], '增补 1 件 | 合计应补扣 ¥4.50'],
  ['no price', [4], [3.33, 10], '增补 1 件 | 合计应补扣 ¥3.33'],
  ['emptied', [1], [5], '增补 1 件 | 合计应补扣 ¥5.00'],

  ['10 and 5', ['¥3'], [7, 5], '额外退款3.00元，合计应退款3.00元'],
  ['10 and 5', ['¥12'], [0, 3], '额外退款12.00元，合计应退款12.00元'],
  ['10 and 5', ['¥20'], [0, 0], '额外退款15.00元，合计应退款15.00元'],
  ['10 and 5', ['¥20', 3], [0, 0, 5], '增补 1 件 | 额外退款 ¥15.00 | 合计应退款 ¥10.00'],
  ['10 and 5', ['¥12', 1, 2], [0, 3], '额外退款12.00元，合计应退款12.00元'],
  ['10 and 5', [1, '¥6'], [0, 0], '退 1 件 | 额外退款 ¥5.00 | 合计应退款 ¥15.00'],
  ['10 and 5', ['¥3', 1], [0, 2], '退 1 件 | 额外退款 ¥3.00 | 合计应退款 ¥13.00'],
  ['10 and 5', [1, '¥3', '¥0'], [0, 5], '退 1 件 | 合计应退款 ¥10.00'],
  ['10 and 5', [3, '¥2'], [3, 10, 5], '增补 1 件 | 额外退款 ¥2.00 | 合计应补扣 ¥3.00'],
  ['10 and 5', [3, '¥5'], [0, 10, 5], '增补 1 件 | 额外退款 ¥5.00 | 合计金额不变'],
  ['10 and 5', [3, '¥6'], [0, 9, 5], '增补 1 件 | 额外退款 ¥6.00 | 合计应退款 ¥1.00'],
  ['10 and 5', [3, '¥2', 2], [8, 5], '额外退款2.00元，合计应退款2.00元'],
  ['discounted', ['¥8', 3], [0, 1, 4], '增补 1 件 | 额外退款 ¥8.00 | 合计应退款 ¥3.00'],
  ['discounted', [3, '¥8', 2], [0, 0], '额外退款8.00元，合计应退款8.00元'],
  ['refunded before', [3], [5, 3, 5], '增补 1 件 | 合计应补扣 ¥5.00'],

  ['added', [], [2.5], '增补1件，合计应补扣2.50元'],
  ['added', [3], [2.5, 2.5, 2.5], '增补 3 件 | 合计应补扣 ¥7.50'],
  ['added', [2, '¥0'], [0.01, 0.01], '增补 2 件 | 合计应补扣 ¥0.02'],
  ['added', ['¥3', 0, 2], [3, 3], '增补 2 件 | 合计应补扣 ¥6.00'],
])('%s after %j costs %j: "%s"', (name, edits, amounts, text) => {
  const line = edited(lines[name], ...edits)
  expect([line.children.map(({ amount }) => amount), resultOf(line)]).toEqual([amounts, text])
})

test('units that are taken back take their part of the discount along', () => {
  // Item A has two units and a discount of 1. One unit goes, and with it 0.5, so 0.5 of A and 1 of
  // B remain.
  expect(edited(lines['2 + 1'], 2)).toMatchObject({ skuNum: 2, amount: 10, discountAmount: 1.5 })
})

test('a text of three parts stands on two lines, and only counts and amounts with ¥ stand out', () => {
  // Puts what stands out in square brackets, so that a whole line can be compared as one text.
  const marked = (text: string) =>
    highlighted(text).map((line) => line.map(({ text, standsOut }) => (standsOut ? `[${text}]` : text)).join(''))
  expect(marked('退 1 件 | 额外退款 ¥3.00 | 合计应退款 ¥13.00')).toEqual([
    '退 [1] 件 | 额外退款 [¥3.00]',
    '合计应退款 [¥13.00]',
  ])
  expect(marked('增补12件，合计应补扣2.50元')).toEqual(['增补[12] 件，合计应补扣2.50元'])
})

describe('what is sent', () => {
  const unknown = (orderPayId = 'P1') =>
    lineOf(item('U1', 3, { skuId: '10', orderPayId }), item('U2', 2, { skuId: '10', orderPayId }))
  // Reads as type, item, quantity, amount and extra refund. "like A" is a further unit of item A,
  // "new" is added goods.
  const brief = (each: AdjustItem) => {
    const id = each.orderItemId ?? (each.orgOrderItemId ? `like ${each.orgOrderItemId}` : 'new')
    return `${each.adjustCreateType} ${id} ${each.adjustQuantity} ${each.adjustAmount} ${each.additionalRefundAmount}`
  }

  // An extra refund has quantity 0, because no unit comes back. ¥12 on "10 and 5" is split into 10
  // from A and 2 from B, one item each. In the last row ¥0 cancels the ¥1 before it, so only the
  // charge is sent.
  test.each<[keyof typeof lines, Edit[], string[]]>([
    ['added', [], ['ADD new 1 2.5 0']],
    ['added', [2, '¥3'], ['ADD new 1 3 0', 'ADD new 1 3 0']],
    ['three in one', [1], ['REFUND A 1 10 0']],
    ['10 and 5', ['¥12'], ['REFUND A 0 10 10', 'REFUND B 0 2 2']],
    ['10 and 5', [3, '¥2'], ['ADD like A 1 5 0', 'REFUND like A 0 2 2']],
    ['refunded before', [1], ['REFUND A 1 3 0']],
    ['refunded before', ['¥1', '¥0', 3], ['ADD like A 1 5 0']],
  ])('%s after %j: %j', (name, edits, items) => {
    expect(itemsSent([edited(lines[name], ...edits)]).map(brief)).toEqual(items)
  })

  test('removed placeholders come first, as one item that costs nothing', () => {
    // The placeholder has two units worth 5.00 together, but is sent once, under the id of its
    // first.
    expect(itemsSent([lines.added], [unknown()]).map(brief)).toEqual(['REFUND U1 1 0 0', 'ADD new 1 2.5 0'])
  })

  test.each([
    ['P1', 'P1'],
    ['', undefined],
  ])('a charge is settled against the payment of a removed placeholder, here "%s"', (orderPayId, payment) => {
    const items = itemsSent([lines.added], [unknown(orderPayId)])
    // The placeholder's own item names no payment; only the charge after it does.
    expect(items.map(({ orgPayId }) => orgPayId)).toEqual([undefined, payment])
  })

  // One unusable item stops the whole body, which is why a valid refund stands beside the added
  // goods without a price. In the second row the edits lead back to the loaded quantity without a
  // refund, so the line counts as edited but gives no item.
  test.each<[string, Line[], RegExp]>([
    ['a placeholder is listed', [unknown(), lines.added], /^请先移除/],
    ['nothing has changed', [edited(lines.pair, 1, '¥1', 2, '¥0'), lines['refunded before']], /^请先修正订单$/],
    ['added goods have no price', [edited(lines.pair, 1), added()], /价格区间/],
    ['nor after their quantity was raised', [edited(added(0), 2)], /价格区间/],
    ['added goods have no name', [added(2, '')], /价格区间/],
  ])('nothing while %s', (_, goodsList, objection) => expect(sent(goodsList)).toMatch(objection))

  // Quantity 0 takes both items back, so both of their payments take part in the choice.
  const refunded = (second: string) => edited(lineOf(item('A', 3), item('B', 8, { orderPayId: second })), 0)

  // The placeholder adds 5.00 of P1 to the refunds, so 8.00 is the dearest in each row. A charge
  // of 10 exceeds it, and with two payments only the payment state can still let it through; a
  // charge of exactly 8 is covered.
  test.each<[string, number, object, string | undefined]>([
    ['P1', 10, {}, 'P1'],
    ['P2', 10, {}, undefined],
    ['P2', 8, {}, 'P2'],
    ['P2', 10, { payStatus: 'AGREEMENT_SUCCESS' }, 'P2'],
    ['P2', 10, { payStatus: 'CREATEING', anomalyType: 'BY_ABNORMAL' }, 'P2'],
    ['P2', 10, { payStatus: 'CREATEING' }, undefined],
  ])('3.00 of P1 and 8.00 of %s refunded, %d charged, %j: settled against %s', (second, price, state, payment) => {
    const body = sent([refunded(second), added(price)], [unknown()], state)
    if (!payment) expect(body).toMatch(/^本次修正涉及到商品及支付单的多次变动/)
    else
      expect((body as OrderAdjustment).orderAdjustItemBOList.map(({ orgPayId }) => orgPayId)).toEqual([
        ...[undefined, undefined, undefined],
        payment,
      ])
  })

  // The items must have one unit each: a unit taken back is sent at its item's whole amount, which
  // equals what the line loses only then.
  test('after any edits of one-unit items, the charges less the refunds are the difference shown', {
    timeout: 30_000,
  }, () => {
    const directions = new Set<string>()
    for (const [round, order] of randomOrders(500).entries()) {
      const goodsList = order.map(({ line, edits }) => edited(line, ...edits))
      const { difference } = orderStatistics(goodsList)
      const body = sent(goodsList)
      if (typeof body === 'string') {
        // A text is accepted only where nothing has changed in money. All items here are of P1, so
        // the rule on several payments can't object.
        expect([body, difference]).toEqual(['请先修正订单', 0])
        continue
      }
      const sum = sumOf(body.orderAdjustItemBOList, (each) =>
        each.adjustCreateType === 'ADD' ? each.adjustAmount : -each.adjustAmount,
      )
      // Gives the unsigned amount its direction back, so that it can be compared with the signed
      // difference.
      const header = { PAY: 1, NONE: 0, REFUND: -1 }[body.adjustResult] * Number(body.adjustAmount)
      expect([sum, header], `round ${round}`).toEqual([difference, difference])
      expect(goodsList.every((line) => line.amount >= 0)).toBe(true)
      directions.add(body.adjustResult)
    }
    // Without this the loop could pass on orders that were all skipped or all went one way.
    expect([...directions]).toEqual(expect.arrayContaining(['PAY', 'REFUND']))
  })
})
