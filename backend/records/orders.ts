import type { Caller } from '../http'
import { perWorld } from '../world'
import { cabinetsOf } from './cabinets'
import type { Code, RefundCode } from './dictionaries'
import type { Goods } from './goods'
import { seedOrders } from './seedOrders'

export interface OrderLine {
  skuId: number
  skuName: string
  /** Missing where the line stands for unfriendly or unknown goods; such a line costs nothing. */
  goods?: Goods
  /** Of one, in cents. */
  price: number
  skuNum: number
  /** How many of them have been paid back. */
  refundNum: number
}

/** One visit of a consumer at one door. Money is in cents, times are in milliseconds. */
export interface Order {
  /** 19 digits, more than a number holds. */
  orderId: string
  /** Payment numbers of 28 digits; none until a payment is asked for. */
  orderPayIds: string[]
  createTime: number
  createType: Code<'order_create_status'>
  /** The payment channel. */
  ifType: Code<'order_pay_if_type'>
  customerId: number
  /** Not every consumer has given one. */
  phone?: string

  merchantId: number
  merchantName: string
  machineId: number
  machineCode: string
  machineName: string
  doorNum: Code<'machine_opera_door'>

  lines: OrderLine[]
  /** What has come in, less what has been paid back. */
  paidAmount: number
  status: 'SETTLEING' | 'ORDER_SUCCESS' | 'ORDER_CLOSE'
  payStatus: Code<'r_order_pay_status2'>
  refundStatus: RefundCode | 'NONE'
  /** Of a closed order. */
  orderCloseType?: Code<'r_order_close_page'>
  /** Of an unpaid order: how its money is pursued, and the last reminder. */
  deductionType?: Code<'order_deduction_type'>
  orderNotifyMessagePageVO?: { sendTime: number; sentOrderType: 'MSG' | 'CALL' }

  complaintStatus: Code<'c_complaint_order_page_status'> | 'NONE'
  orderComplaintExtStatus?: Code<'complaint_ext_status'>
  /** "NO" while a complaint has unread messages. */
  msgReadStatus: 'YES' | 'NO'

  anomalyStatus: Code<'order_anomaly_status'>
  anomalyRecog: Code<'order_recog_page_type'>
  /** When the anomaly was dealt with. */
  handleTime?: number
}

/** The orders of the 60 days up to the making of the world, newest first. */
export const ordersOf = perWorld('orders', (world, random) => seedOrders(world, cabinetsOf(world), random))

export const visibleOrders = ({ world, sees }: Pick<Caller, 'world' | 'sees'>) =>
  ordersOf(world).filter((order) => sees(order.merchantId))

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
export const isLongUnpaid = (order: Order) => isUnpaid(order) && Date.now() - order.createTime > 3 * 86_400_000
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
  return order.lines.flatMap(({ goods, price, skuNum, refundNum }) => {
    const count = skuNum - refundNum
    return goods && count > 0 ? [{ goods, count, amount: count * price, cost: count * goods.cost }] : []
  })
}
