/*
 * Tests the rules behind the detail page as plain functions, without mounting a page: the buttons
 * on offer, the rows of amounts in both layouts, the marks on changed goods, and how complaints
 * are suspended or rejected. The tables compare finished texts, so labels, signs, rounding and
 * order are pinned together with the figures.
 */
import { describe, expect, test } from 'vitest'
import { amountRows, changeMark, formerCountOf, oldAmountRows } from '@/areas/orders/amounts'
import { complaintToSuspend, rejectionRisk } from '@/areas/orders/complaints'
import { ALL_RIGHTS, type PermissionKey, permissionTable } from '@/utils/permissionTable'
import { actionsOf, type Situation } from './actionBar'

describe('the action bar', () => {
  // An empty consumer is a known one whose account isn't closed; `undefined` is what stands for a
  // failed reading.
  const usual: Situation = {
    family: 'complaint',
    order: { complaintStatus: 'TODO', allowOrderAdjustCount: 0 },
    permissions: [ALL_RIGHTS],
    isClosable: true,
    consumer: {},
    knowsComplaints: true,
    knowsGoods: true,
  }
  const only = (...keys: PermissionKey[]) => ({ permissions: keys.map((key) => permissionTable[key]) })
  // `as const` keeps 'abnormal' a literal, which `Partial<Situation>` needs. The complaint status
  // defaults to 'NONE' because a null one takes suspending and amending away.
  const abnormal = (anomalyStatus: string, complaintStatus: string | null = 'NONE') =>
    ({ family: 'abnormal', order: { anomalyStatus, complaintStatus } }) as const

  // Where a row spreads `only(...)`, one right is left, so the expected text shows which right
  // opens which button: an anomaly is suspended by `order_abnormal_unable`, a complaint by
  // `order_complaint_unable`.
  test.each<[string, Partial<Situation>, string]>([
    ['a new complaint', {}, 'close suspend finish reject amend'],
    ['a suspended one', { order: { complaintStatus: 'PROCESSING' } }, 'close finish reject amend'],
    ['a finished one', { order: { complaintStatus: 'DONE' } }, 'close'],
    ['under review', { family: 'sale', order: { complaintStatus: 'AUDITING' } }, ''],
    ['finishing comes with any other button', only('order_complaint_unable'), 'suspend finish'],
    ['but not alone', only('order_sale_close', 'order_sale_adjust'), ''],
    ['a plain sale', { family: 'sale', order: { complaintStatus: 'NONE' }, isClosable: false }, 'amend'],
    [
      'a sale with a complaint',
      { family: 'sale', order: { complaintStatus: 'HANDING' } },
      'close suspend reject amend',
    ],
    ['a closed account', { consumer: { status: 'UN_NORMAL' } }, 'suspend finish reject'],
    ['no amendment left', { family: 'sale', ...only('order_sale_adjust') }, ''],
    ['one left', { family: 'sale', order: { allowOrderAdjustCount: '1' }, ...only('order_sale_adjust') }, 'amend'],
    ['a new anomaly', abnormal('TODO', 'TODO'), 'close suspend amend'],
    ['its own right to suspend', { ...abnormal('TODO'), ...only('order_abnormal_unable') }, 'suspend'],
    ['a suspended anomaly', abnormal('HANDING'), 'close amend'],
    ['a handled one', abnormal('DONE'), 'close'],
    ['an anomaly without a complaint state', abnormal('TODO', null), 'close'],
    ['the consumer is unknown', { consumer: undefined }, 'suspend finish reject'],
    ['the complaints are unknown', { knowsComplaints: false }, 'close finish'],
    ['the goods are unknown', { knowsGoods: false }, 'close suspend finish reject'],
  ])('%s', (_, situation, actions) => expect(actionsOf({ ...usual, ...situation }).join(' ')).toBe(actions))
})

describe('the amounts', () => {
  // `amount` is given separately and needn't equal number × price − discount; the gap between them
  // is what the third figure below shows.
  const line = (skuNum: number, price: number, discountAmount: number, amount: number) => ({
    skuNum,
    price,
    discountAmount,
    amount,
  })

  // In the first row 2 × 3.5 + 1 × 2 = 9, less 0.5 discount and 6.5 still owed, leaves 2 taken
  // off. In the second, a line with an amount above its price doesn't offset the other: 3 × 1.1 −
  // 3 = 0.30 stays, and the fourth figure is 5.30 − 0.30 = 5.00, not the sum 8. A discount above
  // the price leaves 0.00, not a negative amount.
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

  // With `adjustStatus` 'NONE' the first row shows `oldAmount`, 5, under its own label; otherwise
  // it shows `totalAmount`, 9. A discount of '0' gets no row, while missing due and paid amounts
  // still read ¥0.00.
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

  // The mark is the difference in units: 3 to 1 is a refund of 2. A former count of 0 isn't
  // struck. With `isAdjust` the former count is struck even though 2 and '2' are equal, and
  // without a former count there is neither.
  test.each([
    [{ oldNum: 3, num: 1 }, '退款: 2', 3],
    [{ oldNum: 0, num: 2 }, '补扣: 2', undefined],
    [{ oldNum: 2, num: '2', isAdjust: true }, '', 2],
    [{ oldNum: null, num: 2 }, '', undefined],
  ])('the old row %j is marked %j and strikes %s', (counts, mark, struck) =>
    expect([changeMark(counts), formerCountOf(counts)]).toEqual([mark, struck]),
  )
})

describe('complaints', () => {
  test.each([
    [['DONE', 'DOING', 'TODO'], '1'],
    [['DONE', 'DONE'], '0'],
    [[], undefined],
  ])('of %j, number %s is suspended', (states, id) => {
    // The index serves as the id, so the expected id names a position in the list.
    const complaints = states.map((orderComplaintStatus, index) => ({
      orderComplaintId: `${index}`,
      orderComplaintStatus,
    }))
    expect(complaintToSuspend(complaints)?.orderComplaintId).toBe(id)
  })

  // The review and the title are separate results: with two sources in the fourth row a review is
  // needed, yet the title stays the plain one. The last row needs a review for being a repeat,
  // without any `payConfigType`.
  test.each([
    [{ payConfigType: 'QMV' }, ['WX_APPLETS'], false, '驳回'],
    [{ payConfigType: 'OWN' }, ['OTHER'], false, '驳回'],
    [{ payConfigType: 'QMV' }, ['OTHER'], true, '请谨慎驳回客诉申请！'],
    [{ payConfigType: 'QMV' }, ['ALI_APPLETS', 'OTHER'], true, '驳回'],
    [{ isRepeatComplaint: 'YES' }, ['WX_APPLETS'], true, '请谨慎驳回客诉申请！'],
  ])('rejecting on %j those from %j needs a review: %s', (order, sources, needsReview, title) => {
    const open = sources.map((complaintSource) => ({ orderComplaintId: '1', complaintSource }))
    expect(rejectionRisk(order, open)).toEqual({ needsReview, title })
  })
})
