/*
 * Builders for the order items of the tests, each resting on the one before. `more` is spread last
 * and overrides any default; the shared `skuId` lets items merge unless a test sets another.
 */
import type { OrderItem } from '@/api/orders/orderDetail'

/** Frozen, so that a merge which writes to its input throws. */
export const item = (orderItemId: string, amount: number, more: Partial<OrderItem> = {}): OrderItem =>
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
/**
 * `source` is the id of the refunded item: `refund('a', 5)` is 'back-a' and points to 'a'.
 */
export const refund = (source: string, amount: number, more: Partial<OrderItem> = {}) =>
  item(`back-${source}`, amount, { createType: 'REFUND', originalOrderItemId: source, subOrderId: 'amended', ...more })
export const moneyBack = (source: string, amount: number, more: Partial<OrderItem> = {}) =>
  refund(source, amount, { skuNum: 0, additionalRefundAmount: amount, ...more })
