import type { Code, RefundCode } from '../dictionaries'
import type { Goods } from '../goods'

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
