/*
 * Checks the bill's rows as joined texts, in the present and the old layout, and then the marks on
 * goods whose count was amended.
 */
import { describe, expect, test } from 'vitest'
import { amountRows, changeMark, formerCountOf, oldAmountRows } from './amounts'

describe('the amounts', () => {
  const line = (skuNum: number, price: number, discountAmount: number, amount: number) => ({
    skuNum,
    price,
    discountAmount,
    amount,
  })

  // In the second case, the first line was charged 5 for goods worth 2; that counts as no refund,
  // not as -3, so only the 0.30 of the other line is taken off. In the third, a discount above the
  // price leaves 0 due.
  test.each([
    [[line(2, 3.5, 0.5, 6.5), line(1, 2, 0, 0)], '¥9.00 -¥0.50 -¥2.00 ¥6.50 ¥7.00'],
    [[line(1, 2, 0, 5), line(3, 1.1, 0, 3)], '¥5.30 -¥0.00 -¥0.30 ¥5.00 ¥7.00'],
    [[line(1, 2, 3, 0)], '¥2.00 -¥3.00 -¥0.00 ¥0.00 ¥7.00'],
    [[line(1, 1.005, 0, 1.005)], '¥1.00 -¥0.00 -¥0.00 ¥1.00 ¥7.00'],
  ])('of %j read %s', (lines, texts) =>
    expect(
      amountRows(lines, '7')
        .map((row) => row.text)
        .join(' '),
    ).toBe(texts),
  )

  // A discount of '0' gets no row, while a missing amount due or paid still reads ¥0.00.
  test.each([
    [
      { adjustStatus: 'NONE', oldAmount: 5, totalAmount: 9, discountAmount: '0' },
      '原订单金额¥5.00 应收金额¥0.00 实收金额¥0.00',
    ],
    [
      {
        oldAmount: 5,
        totalAmount: 9,
        discountAmount: 1,
        totalAdditionalAmount: 4,
        amount: 8,
        paidAmount: 6,
        refundAmount: 2,
      },
      '订单金额¥9.00 优惠金额-¥1.00 补扣金额¥4.00 应收金额¥8.00 实收金额¥6.00 退款金额¥2.00',
    ],
  ])('in the old layout, of %j read %s', (sent, texts) =>
    expect(
      oldAmountRows(sent)
        .map((row) => row.label + row.text)
        .join(' '),
    ).toBe(texts),
  )

  // Equal counts are struck through only with isAdjust; a missing old count means no change.
  test.each([
    [{ oldNum: 3, num: 1 }, '退款: 2', 3],
    [{ oldNum: 0, num: 2 }, '补扣: 2', undefined],
    [{ oldNum: 2, num: '2', isAdjust: true }, '', 2],
    [{ oldNum: null, num: 2 }, '', undefined],
  ])('the old row %j is marked %j and strikes %s', (counts, mark, struck) =>
    expect([changeMark(counts), formerCountOf(counts)]).toEqual([mark, struck]),
  )
})
