// Money is in cents, times are in milliseconds.
import type { Code, RefundCode } from '../dictionaries'
import type { Goods } from '../goods'

export interface OrderedGoods {
  skuId: number
  skuName: string
  /** Missing where it stands for unfriendly or unknown goods, which cost nothing. */
  goods?: Goods
  /** Of one. */
  price: number
}

/** One unit that is charged, or one refund of such a unit. */
export interface Item extends OrderedGoods {
  orderItemId: string
  createType: 'RECOG' | 'MERCHANT_RECOG' | 'ADD' | 'REFUND'
  /** 0 on a refund of money alone, which leaves the unit with the consumer. */
  skuNum: 0 | 1
  /** What is charged after the discount, or paid back; never below 0. */
  amount: number
  discountAmount: number
  promotionName?: string
  /** Of a refund: the unit that it is for. */
  originalOrderItemId?: string
  isCancelled?: boolean
}

export interface Note {
  content: string
  time: number
  /** The name of who wrote it. */
  by: string
}

/** A step with a payment, a refund or a close of its own. */
export interface SubOrder {
  /** The order's number and two more digits. */
  subOrderId: string
  kind: 'PURCHASE' | 'ADJUST' | 'CLOSING_ORDERS'
  createTime: number
  /** Those of a close are the ones that it cancelled, and belong to the closed sub-orders. */
  items: Item[]
  state: Code<'r_order_pay_status'>
  closeType?: Code<'r_order_close_page'>
  /** 28 digits; none until a payment or a refund is asked for. */
  payId?: string
  /** When its money moved. */
  payTime?: number
  note?: Note
  orderComplaintId?: string
}

export interface Complaint {
  /** The order's number and two more digits. */
  orderComplaintId: string
  status: Code<'c_complaint_order_page_status'>
  source: Code<'complaint_source'>
  reason: Code<'complaint_create_reason'>
  desc: string
  applyTime: number
  /** Paths below `/local`, like all its pictures. */
  pictures: string[]
  isRepeat?: boolean
  isUnread?: boolean
  messages: { from: Code<'order_complaint_msg_source'>; time: number; text: string; pictures: string[] }[]
  suspension?: Note
  handling?: Note & { result: 'amended' | 'closed' | 'rejected' | 'finished'; pictures: string[] }
}

export interface Reminder {
  sendTime: number
  sentOrderType: 'MSG' | 'CALL'
  /** Sent by the platform, free of charge. */
  isAutomatic?: boolean
}

/** The units of one goods at one price. A refund counts once its money has gone back. */
export interface OrderLine extends OrderedGoods {
  skuNum: number
  refundNum: number
  /** What they come to after discounts and refunds. */
  amount: number
}

/** What lists, counts and reports read. Only `orderBook.ts` writes it, from the sub-orders and complaints. */
export interface OrderSummary {
  lines: OrderLine[]
  orderPayIds: string[]
  /** What has come in, less what has been paid back. */
  paidAmount: number
  status: 'SETTLEING' | 'ORDER_SUCCESS' | 'ORDER_CLOSE'
  payStatus: Code<'r_order_pay_status2'>
  refundStatus: RefundCode | 'NONE'
  orderCloseType?: Code<'r_order_close_page'>
  complaintStatus: Complaint['status'] | 'NONE'
}

/** One visit of a consumer at one door. */
export interface OrderFacts {
  /** 19 digits, more than a number holds. */
  orderId: string
  createTime: number
  createType: Code<'order_create_status'>
  /** The payment channel. */
  ifType: Code<'order_pay_if_type'>
  customerId: number
  /** Not every consumer has given one. */
  phone?: string
  isAccountClosed?: boolean

  merchantId: number
  merchantName: string
  machineId: number
  machineCode: string
  machineName: string
  doorNum: Code<'machine_opera_door'>

  /** Oldest first; the first is the purchase. */
  subOrders: [SubOrder, ...SubOrder[]]
  complaints: Complaint[]
  /** Newest first. */
  remarks: (Note & { type: Code<'order_remark_type'> })[]
  /** The payment platform takes no refund any more. */
  isPastRefundWindow?: boolean

  /** How its money is pursued while it is unpaid. */
  deductionType?: Code<'order_deduction_type'>
  /** Newest first. */
  reminders: Reminder[]
  /** The note of an order that is not to be pursued. */
  mark?: string
  /** The code with which every text message about it is refused, so that the refusal can be seen. */
  messageRefusal?: number

  anomalyStatus: Code<'order_anomaly_status'>
  anomalyRecog: Code<'order_recog_page_type'>
  /** When the anomaly was dealt with. */
  handleTime?: number
  /** From when the assist video is on the server; nothing until it is asked for. */
  assistVideoTime?: number
}

export type Order = OrderFacts & Readonly<OrderSummary>
