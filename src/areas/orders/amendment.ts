/*
 * Picks from an order the fields that the amendment pages need and joins them with the caller's
 * context. An empty door number falls back to the first of DOOR_CODES.
 */
import type { Order, OrderListType } from '@/api/orders/orderDetail'
import { DOOR_CODES } from '@/utils/cabinetCode'

/** What both amendment pages are handed, besides the goods. */
export function amendmentOf(order: Order, context: { type: OrderListType; orderComplaintIdList: string[] }) {
  const { orderId, machineId, machineCode, merchantId, adjustMaxLimit, deductionType, anomalyType, payStatus } = order
  return {
    ...{ orderId, machineId, machineCode, merchantId, adjustMaxLimit, deductionType, anomalyType, payStatus },
    doorNum: order.doorNum || DOOR_CODES[0],
    ...context,
  }
}

/**
 * It follows the returned object, so a field added there is in the type too.
 */
export type Amendment = ReturnType<typeof amendmentOf>
