import { perWorld } from '../world'
import type { Caller } from './accounts'
import { cabinetsOf, seesAtCabinet } from './cabinets'
import { seedOrders } from './seedOrders'
import type { Order } from './types/order'

export type * from './types/order'

/** The orders of the 60 days up to the making of the world, newest first. */
export const ordersOf = perWorld('orders', (world, random) => seedOrders(world, cabinetsOf(world), random))

export function visibleOrders(who: Caller) {
  const sees = seesAtCabinet(who)
  return ordersOf(who.world).filter((order) => sees(order.merchantId, order.machineId))
}

/** Both ends count; an empty one is open. */
export const createdIn = ({ createTime }: Order, start?: number | '' | null, end?: number | '' | null) =>
  (!start || createTime >= start) && (!end || createTime <= end)

// What the complaint, abnormal and unpaid lists hold before any filter.
export const hasComplaint = (order: Order) => order.complaintStatus !== 'NONE'
export const hasAnomaly = (order: Order) => order.anomalyStatus !== 'NONE'
export const isUnpaid = (order: Order) => ['UN_PAY', 'PAY_PART', 'PAY_FAIL'].includes(order.payStatus)

// What the home tab counts: the first three of any date, visits without a purchase of today only.
export const hasOpenComplaint = (order: Order) => ['TODO', 'DOING'].includes(order.complaintStatus)
export const hasOpenAnomaly = (order: Order) => ['TODO', 'HANDING'].includes(order.anomalyStatus)
export const isUnpaidFor = (order: Order, days: number) =>
  isUnpaid(order) && Date.now() - order.createTime > days * 86_400_000
export const isLongUnpaid = (order: Order) => isUnpaidFor(order, 3)
export const isNoPurchase = (order: Order) => order.orderCloseType === 'NO_SHOPPING'

/** Paid in full and not wholly refunded. A sale's amount is its `paidAmount`. */
export const isSale = (order: Order) => order.payStatus === 'PAY_SUCCESS' && order.paidAmount > 0

/** The figures of the sales among these orders, in cents. */
export function salesOf(orders: Order[]) {
  const sales = orders.filter(isSale)
  const amount = sales.reduce((sum, order) => sum + order.paidAmount, 0)
  return { amount, count: sales.length, perOrder: sales.length > 0 ? Math.round(amount / sales.length) : 0 }
}

/** What an order adds to the reports by goods: nothing unless it is a sale, and then in all its amount. */
export function soldGoods(order: Order) {
  if (!isSale(order)) return []
  return order.lines.flatMap(({ goods, skuNum, refundNum, amount }) => {
    const count = skuNum - refundNum
    return goods && count > 0 ? [{ goods, count, amount, cost: count * goods.cost }] : []
  })
}
