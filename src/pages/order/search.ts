import { getMachineListByMachineKey, type OrderSearch, orderComponent, userComponent } from '@/api/orders/order'
import { dataOrNone } from '@/utils/feedback'
import { MAINLAND, phoneReg, withoutBlanks, withoutDiallingCode } from '@/utils/patterns'
import type { ApiResponse } from '@/utils/records'

export const NO_SEARCH: OrderSearch = { orderId: null, customerIdList: [], machineIdList: [] }

/** In place of a list's reply, where the search has found nothing to ask for. */
export const NO_ORDERS: ApiResponse<null> = { code: 200, message: '', data: null }

const ORDER_OR_PAYMENT_NUMBER = /^(\d{19}|\d{28})$/

const matches = <T>(reply: ApiResponse<T[] | null>) => dataOrNone(reply) ?? []

async function consumersOf(userQueryKey: string): Promise<OrderSearch | undefined> {
  const consumers = matches(await userComponent({ userQueryKey }))
  return consumers.length > 0 ? { ...NO_SEARCH, customerIdList: consumers.map((each) => each.customerId) } : undefined
}

async function orderOrCabinetsOf(text: string): Promise<OrderSearch | undefined> {
  if (ORDER_OR_PAYMENT_NUMBER.test(text)) {
    const [order] = matches(await orderComponent({ orderQueryKey: text }))
    return order && { ...NO_SEARCH, orderId: order.orderId }
  }
  const cabinets = matches(await getMachineListByMachineKey({ machineKey: text, limit: 3, isNeedNotValid: true }))
  return cabinets.length > 0 ? { ...NO_SEARCH, machineIdList: cabinets.map((each) => each.machineId) } : undefined
}

/** As the back end knows it, however it is written: "139-0000-0004", "(+86) 139 0000 0004". */
function mobileIn(text: string) {
  const number = withoutBlanks(withoutDiallingCode(text, MAINLAND)).replace(/[()-]/g, '')
  return phoneReg.test(number) ? number : undefined
}

/** The consumers, else the order or the cabinets, that a text names; nothing if it names none. A failed lookup rejects. */
export const lookUp = async (text: string) => (await consumersOf(mobileIn(text) ?? text)) ?? orderOrCabinetsOf(text)

/** Likewise, but a mobile number names only consumers, and nothing else does. */
export function lookUpByForm(text: string) {
  const mobile = mobileIn(text)
  return mobile ? consumersOf(mobile) : orderOrCabinetsOf(text)
}
