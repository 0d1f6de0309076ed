// What one step of an order (the purchase, an amendment, a close) collects or pays back, for each goods and discount.
import type { OrderItem } from '@/api/orders/orderDetail'
import { toNumber } from '@/utils/format'
import { groupBy } from '@/utils/lists'
import { type Amount, round, subtract, sumOf } from '@/utils/money'
import { isPlaceholder } from '@/utils/placeholderGoods'

export interface StepEntry extends Pick<OrderItem, 'skuName' | 'url' | 'price' | 'promotionName'> {
  skuId: string
  /** Refunded units count positive too. */
  skuNum: number
  discountAmount: number
  additionalRefundAmount: number
  /** Never below 0: the type says which way it goes, and nothing counts as paid back. */
  resultAmount: number
  resultAmountType: 'positive' | 'negative'
  createType: string
  subOrderCreateTypeEnum?: 'CLOSING_ORDERS'
}

/** Equal items, summed. */
interface Batch {
  items: [OrderItem, ...OrderItem[]]
  skuNum: number
  discountAmount: number
  additionalRefundAmount: number
  result: number
  isClosed: boolean
}

const cents = <T>(rows: T[], amountOf: (row: T) => Amount) => sumOf(rows, (row) => round(amountOf(row)))

const isCancelled = (item: OrderItem) => !isPlaceholder(item.skuId) && item.status?.toUpperCase() === 'CANCLE'
const isRefund = (item: OrderItem) => item.createType === 'REFUND'
const idOf = (item: OrderItem) => String(item.orderItemId ?? '')
const refunded = (item: OrderItem) => (!toNumber(item.skuNum) && toNumber(item.additionalRefundAmount)) || item.amount

const batches = (all: OrderItem[], isClosed: boolean, worth: (item: OrderItem) => Amount) =>
  [...groupBy(all, (item) => `${item.skuId}_${round(item.discountAmount)}_${item.createType}`).values()].map(
    (items): Batch => ({
      items,
      skuNum: sumOf(items, (item) => item.skuNum),
      discountAmount: cents(items, (item) => (isRefund(item) && !toNumber(item.skuNum) ? 0 : item.discountAmount)),
      additionalRefundAmount: cents(items, (item) => item.additionalRefundAmount),
      result: cents(items, worth),
      isClosed,
    }),
  )

/** Takes refunds off what they refund, where that is of this sub-order, and returns the others. */
function net(charges: Batch[], refunds: Batch[]) {
  const chargeOf = new Map(charges.flatMap((batch) => batch.items.map((item) => [idOf(item), batch])))
  chargeOf.delete('')
  const sourceOf = (item: OrderItem) => chargeOf.get(String(item.originalOrderItemId))
  return refunds.filter((refund) => {
    const charge = refund.items.map(sourceOf).find(Boolean)
    if (!charge) return true
    // What it pays back of an earlier sub-order may well be more than this one charges.
    const ofOthers = cents(refund.items, (item) => (sourceOf(item) ? 0 : refunded(item)))
    charge.skuNum = Math.max(0, charge.skuNum - refund.skuNum)
    charge.result = Math.max(subtract(Math.min(charge.result, 0), ofOthers), subtract(charge.result, refund.result))
    return false
  })
}

function entry(merged: [Batch, ...Batch[]]): StepEntry {
  const items = merged.flatMap((batch) => batch.items)
  const firstGiven = <Field extends keyof OrderItem>(field: Field) => items.find((item) => item[field])?.[field]
  const result = sumOf(merged, (batch) => (isRefund(batch.items[0]) ? -batch.result : batch.result))
  return {
    skuId: String(merged[0].items[0].skuId),
    skuName: firstGiven('skuName'),
    url: firstGiven('url'),
    price: firstGiven('price'),
    promotionName: firstGiven('promotionName'),
    skuNum: sumOf(merged, (batch) => batch.skuNum),
    discountAmount: sumOf(merged, (batch) => batch.discountAmount),
    additionalRefundAmount: sumOf(merged, (batch) => batch.additionalRefundAmount),
    resultAmount: Math.abs(result),
    resultAmountType: result > 0 ? 'positive' : 'negative',
    createType: (merged.find((batch) => batch.skuNum > 0) ?? merged[0]).items[0].createType || 'DEFAULT',
    subOrderCreateTypeEnum: merged[0].isClosed ? 'CLOSING_ORDERS' : undefined,
  }
}

/** Charges first, then refunds of other sub-orders' goods, then what was cancelled. */
export function stepEntries(booked: readonly (OrderItem | null)[] | null | undefined, isClose: boolean) {
  const items = (booked ?? []).filter((item) => item !== null)
  const live = items.filter((item) => !isCancelled(item))
  const charges = batches(
    live.filter((item) => !isRefund(item)),
    isClose,
    (item) => item.amount,
  )
  const refunds = net(charges, batches(live.filter(isRefund), isClose, refunded))
  const cancelled = batches(items.filter(isCancelled), true, () => 0)
  const key = ({ items, discountAmount, isClosed }: Batch) => `${items[0].skuId}_${discountAmount}_${isClosed}`
  return [...groupBy([...charges, ...refunds, ...cancelled], key).values()].map(entry)
}
