import type { Order } from '@/api/orders/orderDetail'
import { avMerchantCallQuery, type CalledOrder } from '@/api/orders/reminder'
import { DOOR_CODES } from '@/utils/cabinetCode'
import { dataOf, toast } from '@/utils/feedback'

/** The order as a call names it, if the platform allows one now; else the user has been told why not. */
export async function allowedCall({
  orderId,
  machineCode,
  doorNum,
}: Pick<Order, 'orderId' | 'machineCode' | 'doorNum'>) {
  const order: CalledOrder = { orderId, machineCode, doorNum: doorNum || DOOR_CODES[0] }
  const verdict = dataOf(await avMerchantCallQuery(order))
  if (verdict?.isSuccess) return order
  toast(verdict?.msg || '操作失败')
  return undefined
}
