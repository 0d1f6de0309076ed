/*
 * Gathers ids and payment facts of the order, its totals under shorter names and the caller's
 * context into one flat object. An order without a door number gets the first of `DOOR_CODES`.
 */
import type { Order, OrderListType, OrderTotals, OrderVideos } from '@/api/orderDetail'
import { DOOR_CODES } from '@/utils/cabinetCode'

/** What both amendment pages are handed, besides the goods. */
export function amendmentOf(
  order: Order,
  totals: OrderTotals,
  context: { type: OrderListType; videoInfo: OrderVideos; orderComplaintIdList: string[] },
) {
  const { orderId, machineId, machineCode, merchantId, adjustMaxLimit, deductionType, anomalyType, payStatus } = order
  return {
    ...{ orderId, machineId, machineCode, merchantId, adjustMaxLimit, deductionType, anomalyType, payStatus },
    doorNum: order.doorNum || DOOR_CODES[0],
    price: totals.totalAmount,
    paid: totals.paidAmount,
    amount: totals.amount,
    ...context,
  }
}

/**
 * Follows the function's result, so a field added there reaches the type too.
 */
export type Amendment = ReturnType<typeof amendmentOf>
