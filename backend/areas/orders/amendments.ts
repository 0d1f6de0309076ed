/*
 * Amends an order from either of two body layouts. For each list and layout, amend builds a
 * handler that finds the order, checks that it may be amended, and lets the layout enter its goods
 * into a draft. The draft as a whole is then judged by its sum and its kinds of refund, and only
 * after that does the handler write to the order, book the items and settle the complaints.
 * Amounts are compared in cents throughout.
 */
import type { Context } from 'hono'
import type { OldOrderAdjustment, OrderAdjustment } from '../../../src/api/orders/amendment'
import { ALL_RIGHTS, grants } from '../../../src/utils/permissionTable'
import { apiConfig, area, done, type Env, ok, Refusal } from '../../http'
import { cents } from '../../records/goods'
import { amountOf, bookAmendment, isOpen, itemsOf, settleWith, signed, stepsOf, totalOf } from '../../records/orderBook'
import { hasAnomaly, hasComplaint, isUnpaid, type Order } from '../../records/orders'
import { noteBy, orderOf, refuseDuringAudit } from './access'
import { type Draft, draftFor, orderHasChanged } from './amendmentDraft'
import { amendmentsLeft, MOST_TO_SUPPLEMENT } from './detail'
import { refuseLateRefund } from './subOrders'

/**
 * The undefined refundRight means that no caller can make a refund without returned goods from the
 * abnormal list.
 */
const lists = {
  sale: { holds: () => true, refundRight: 'order_sale_refund' },
  complaint: { holds: hasComplaint, refundRight: 'order_complaint_refund' },
  abnormal: { holds: hasAnomaly, refundRight: undefined },
} as const

interface Layout<Body> {
  /**
   * The remark is unknown here because noteBy checks that it is a string, not blank and not too
   * long.
   */
  remarkIn(body: Body): unknown
  /** Enters the body's goods into the draft, or refuses them. */
  enter(body: Body, draft: Draft, order: Order): void
}

const newLayout: Layout<OrderAdjustment> = {
  remarkIn: (body) => body.remark,
  enter({ orderAdjustItemBOList = [], adjustResult, adjustAmount }, draft, order) {
    const rows = orderAdjustItemBOList.map((row) => ({
      ...row,
      skuId: Number(row.adjustSkuId),
      amount: cents(row.adjustAmount),
    }))
    const charges = rows.filter((row) => row.adjustCreateType === 'ADD')
    const refunds = rows.filter((row) => row.adjustCreateType === 'REFUND')
    const sum = totalOf(charges, ({ amount }) => amount) - totalOf(refunds, ({ amount }) => amount)
    // The sign of the sum picks the word: -500 gives index 0 and REFUND, 0 gives NONE, 500 gives
    // PAY. The amount itself is sent without a sign, so it is compared with the absolute value.
    if (adjustResult !== ['REFUND', 'NONE', 'PAY'][Math.sign(sum) + 1] || cents(adjustAmount) !== Math.abs(sum))
      throw new Refusal(400, '修正金额与商品明细不一致')

    for (const { skuId, amount, adjustQuantity, adjustPrice, orderItemId, orgOrderItemId, orgPayId } of charges) {
      // A charge may point to an item that it copies and to a payment, but both must belong to
      // this order. It has no orderItemId yet, and each row stands for one unit, so its price
      // equals its amount.
      const copies = !orgOrderItemId || itemsOf(order).some((item) => item.orderItemId === orgOrderItemId)
      const isSettled = !orgPayId || order.orderPayIds.includes(orgPayId)
      if (orderItemId || !copies || !isSettled || adjustQuantity !== 1 || cents(adjustPrice) !== amount)
        throw new Refusal(400, '补扣商品有误')
      draft.charge(skuId, amount)
    }
    // Whole units go first and refunds of quantity 0 after them, so that no money is paid back on
    // a unit that this same body takes away.
    for (const { skuId, amount, orderItemId } of refunds.filter((row) => row.adjustQuantity !== 0)) {
      const units = draft.unitsOf(skuId)
      const unit = units.find(({ item }) => item.orderItemId === orderItemId)
      // The whole rest must be refunded: a unit of 800 with 150 already paid back takes 650 and
      // nothing else. A unit taken back earlier isn't found, and its undefined rest ends in the
      // same refusal.
      if (unit?.rest !== amount) throw orderHasChanged()
      // One item removes all placeholders of its kind.
      draft.takeBack(unit.item.goods ? [unit] : units)
    }
    for (const row of refunds.filter(({ adjustQuantity }) => adjustQuantity === 0)) {
      if (cents(row.additionalRefundAmount) !== row.amount) throw new Refusal(400, '额外退款金额有误')
      draft.payBack(row.skuId, row.amount, (unit) => unit.orderItemId === row.orderItemId)
    }
  },
}

const oldLayout: Layout<OldOrderAdjustment> = {
  remarkIn: (body) => body.orderUpdateRemark,
  enter({ orderItemList = [], oldAmount }, draft, order) {
    // This layout names no single items, so the old total serves to notice that the page was out
    // of date.
    if (cents(oldAmount) !== totalOf(stepsOf(order), amountOf)) throw orderHasChanged()
    for (const { originalNum, num, diffNum, orderItemCreateTypeEnum: type, ...row } of orderItemList) {
      const skuId = Number(row.skuId)
      const units = draft.unitsOf(skuId)
      if (units.length !== originalNum) throw orderHasChanged()
      const isPlaceholder = units.some(({ item }) => !item.goods)
      // With 2 units and ADD 1, num must be 3. Placeholders are always checked against 0, so 3 of
      // them need a diffNum of 3 to be removed.
      if ((isPlaceholder ? 0 : num) !== originalNum + (type === 'ADD' ? diffNum : -diffNum))
        throw new Refusal(400, '商品数量有误')
      // The units with the most left go first: of 500, 300 and 400, a diffNum of 2 takes 500 and
      // 400.
      if (type === 'ADD') for (let count = 0; count < diffNum; count++) draft.charge(skuId, cents(row.price))
      else draft.takeBack(units.toSorted((one, other) => other.rest - one.rest).slice(0, diffNum))
      // The units are gathered anew here, so added ones can bear the refund and returned ones
      // can't. An amount of 0 enters nothing.
      draft.payBack(skuId, cents(row.customRefundAmount), () => true)
    }
  },
}

const amend =
  <Body extends OrderAdjustment | OldOrderAdjustment>(list: keyof typeof lists, layout: Layout<Body>) =>
  async (c: Context<Env>) => {
    const body = await c.req.json<Body>()
    const { who, order } = orderOf(c, body.orderId, [`order_${list}_adjust`])
    const { holds, refundRight } = lists[list]
    if (!holds(order)) throw new Refusal(40004, '订单不存在')
    refuseDuringAudit(order)
    if (order.isAccountClosed || order.payStatus === 'PAYING') throw new Refusal(40010, '订单当前不可修正')
    if (amendmentsLeft(order) === 0 && !who.permissions.includes(ALL_RIGHTS))
      throw new Refusal(40010, '订单修正次数已用完')
    const note = noteBy(who, layout.remarkIn(body), { required: true })
    const ids = body.orderComplaintIdList ?? []
    const complaints = order.complaints.filter((each) => isOpen(each) && ids.includes(each.orderComplaintId))
    // The count falls short if an id is unknown, already settled or sent twice.
    if (complaints.length < ids.length) throw orderHasChanged()

    const draft = draftFor(order)
    layout.enter(body, draft, order)
    const items = draft.items()
    const sum = totalOf(items, signed)
    if (items.length === 0) throw new Refusal(400, '订单未调整')
    // payBack enters its refunds with a quantity of 0, which sets them apart from returned units
    // and calls for the extra right.
    if (items.some((item) => item.skuNum === 0) && !(refundRight && grants(who.permissions, refundRight)))
      throw new Refusal(403, '没有权限')
    if (sum > MOST_TO_SUPPLEMENT) throw new Refusal(400, '补扣金额超出限制')
    if (sum < 0) refuseLateRefund(order)

    // The contract under which it was pursued ends here.
    if (isUnpaid(order)) order.deductionType = 'MANUAL_PAY_ADJUST'
    // The booking is evaluated first, and its result is what gets settled.
    settleWith(order, bookAmendment(order, items, note), complaints, note)
    return done(c)
  }

export const calls = area()
  .basePath(`${apiConfig.app}/orderApp`)
  .get('/preCheckOrderStatus/:orderId', (c) => {
    const { order } = orderOf(c)
    refuseDuringAudit(order)
    return ok<{ allowAdjustCount: number }>(c, { allowAdjustCount: amendmentsLeft(order) })
  })
  .post('/orderAdjustV2/sale', amend('sale', newLayout))
  .post('/orderAdjustV2/complaint', amend('complaint', newLayout))
  .post('/orderAdjustV2/abnormal', amend('abnormal', newLayout))
  .post('/updateSplitSaleOrderByApp', amend('sale', oldLayout))
  .post('/updateSplitComplaintOrderByApp', amend('complaint', oldLayout))
  .post('/updateSplitAbnormalOrderByApp', amend('abnormal', oldLayout))
