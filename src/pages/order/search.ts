import { getMachineListByMachineKey, type OrderSearch, orderComponent, userComponent } from '@/api/order'
import { dataOf } from '@/utils/feedback'
import type { ApiResponse } from '@/utils/records'

export const NO_SEARCH: OrderSearch = { orderId: null, customerIdList: [], machineIdList: [] }

const ORDER_OR_PAYMENT_NUMBER = /^(\d{19}|\d{28})$/

/** 201 is how a lookup may say that it knows of none. */
const matches = <T>(reply: ApiResponse<T[] | null>) => (reply.code === 201 ? [] : (dataOf(reply) ?? []))

/** The consumers, else the order or the cabinets, that a text names; nothing if it names none. A failed lookup rejects. */
export async function lookUp(text: string): Promise<OrderSearch | undefined> {
  const consumers = matches(await userComponent({ userQueryKey: text }))
  if (consumers.length > 0) return { ...NO_SEARCH, customerIdList: consumers.map((each) => each.customerId) }

  if (ORDER_OR_PAYMENT_NUMBER.test(text)) {
    const [order] = matches(await orderComponent({ orderQueryKey: text }))
    return order && { ...NO_SEARCH, orderId: order.orderId }
  }

  const cabinets = matches(await getMachineListByMachineKey({ machineKey: text, limit: 3, isNeedNotValid: true }))
  return cabinets.length > 0 ? { ...NO_SEARCH, machineIdList: cabinets.map((each) => each.machineId) } : undefined
}
