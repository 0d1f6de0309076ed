// One order: what it holds, its steps, its videos, and closing it. Amounts are yuan.
import { app } from '@/utils/address'
import type { OrderItem } from '@/utils/orderMerge'
import { read, write } from '@/utils/request'
import type { OrderConfigInfo } from '@/utils/storageUtil'
import type { MachineId } from './cabinet'

/** The list that an order was opened from. */
export type OrderListType = OrderConfigInfo['orderTabType']

export interface OrderRemark {
  remark?: string | null
  orderRemarkType?: string | null
  operAdjustTime?: string | null
}

export interface Order {
  orderId: string
  machineId: MachineId
  machineCode: string
  machineName?: string | null
  /** Missing means the first door. */
  doorNum?: string | null
  doors?: number | null
  merchantId: number
  createTime?: string | null
  createType?: string | null
  /** "SETTLEING" until it has been paid or closed. */
  status?: string | null
  payStatus?: string | null
  payFailReason?: string | null
  deductionType?: string | null
  /** "QMV" where the platform's own payment configuration collected it. */
  payConfigType?: string | null
  paidAmount?: number | null
  orderPayIds?: string[] | null
  invoiceOrderNo?: string | null
  complaintStatus?: string | null
  isRepeatComplaint?: string | null
  anomalyStatus?: string | null
  anomalyRecog?: string | null
  anomalyType?: string | null
  handleTime?: string | null
  isMarketing?: boolean | null
  isMemberCard?: boolean | null
  isExistAdjustInfo?: boolean | null
  /** "WEAK_MARK" on an unpaid order that is not to be pursued; the other is its note. */
  marking?: string | null
  markingExtInfo?: string | null
  allowOrderAdjustCount?: number | null
  /** The most that an amendment may add. */
  adjustMaxLimit?: number | null
  appOrderRemarkList?: OrderRemark[] | null
}

export interface OrderPayment {
  ifType?: string | null
  amount?: number | null
  refundAmount?: number | null
  payTime?: string | null
}

export interface OrderTotals {
  totalAmount?: number | null
  /** What is due. */
  amount?: number | null
  paidAmount?: number | null
}

export interface OrderAmounts extends OrderTotals {
  orderPayInfoParamsList?: OrderPayment[] | null
}

/** One goods of an order in the old layout, and of a sub-order that can be closed. */
export interface SaleDetailSkuInfo {
  skuId: number | string
  skuName?: string | null
  barcode?: string | null
  url?: string | null
  price?: number | null
  num?: number | null
  /** Before any amendment; 0 for goods that one added. */
  oldNum?: number | null
  isAdjust?: boolean | null
  amount?: number | null
  discountAmount?: number | null
  /** The extra refund of one amendment, and of all of them. */
  customRefundAmount?: number | null
  customTotalRefundAmount?: number | null
  orderItemIdList?: string[] | null
  orderItemCreateType?: string | null
  subOrderCloseTypeEnum?: string | null
}

export interface OldOrderGoods extends OrderTotals {
  appSaleDetailSkuInfoList?: SaleDetailSkuInfo[] | null
  /** "NONE" until it is amended. */
  adjustStatus?: string | null
  oldAmount?: number | null
  discountAmount?: number | null
  totalAdditionalAmount?: number | null
  refundAmount?: number | null
  orderPayInfoList?: OrderPayment[] | null
}

export interface OrderUserInfo {
  /** -100 is nobody in particular. */
  userId?: number | string | null
  phone?: string | null
  /** "UN_NORMAL" for a closed account. */
  status?: string | null
  /** "BLOCK" while blacklisted. */
  isBlock?: string | null
}

export interface RefundInfo {
  payStatus?: string | null
  refundId?: string | null
  ifType?: string | null
  refundMsg?: string | null
}

/** What a step of an order has in both layouts. */
export interface OrderStep {
  subOrderId: string
  /** To collect, or below 0 to pay back. */
  amount?: number | null
  payStatus?: string | null
  orderPayIds?: string[] | null
  /** A JSON list of remarks, as text. */
  remark?: string | null
  adjustUserName?: string | null
  closeUserName?: string | null
  orderComplaintId?: string | null
  /** Present while a failed refund may be tried again. */
  manualRefund?: { refundInfoList?: RefundInfo[] | null } | null
}

/** The purchase, an amendment or a close. */
export interface SubOrder extends OrderStep {
  subOrderCreateTypeEnum?: string | null
  subOrderCloseTypeEnum?: string | null
  /** The `dictValue` of its payment state. */
  subOrderStatus?: number | string | null
  orderItemParamsList?: OrderItem[] | null
  thirdPayId?: string[] | null
  payTime?: string | null
  payIfType?: string | null
}

export interface OldSubOrder extends OrderStep {
  appSaleDetailSkuInfoList?: SaleDetailSkuInfo[] | null
}

export interface ClosableSubOrder {
  /** 0 is the order itself. */
  subOrderId: number | string
  payStatus?: string | null
  amount?: number | null
  paidAmount?: number | null
  createTime?: string | null
  appSkuInfos?: SaleDetailSkuInfo[] | null
}

export interface OrderClosing {
  orderId: string
  subOrderIds: ClosableSubOrder['subOrderId'][]
  closeRemark: string
}

export interface Blacklisting {
  block: 'BLOCK' | 'NOT_BLOCK'
  userId: OrderUserInfo['userId']
  orderId: string
  remark: string
}

export interface OrderVideos {
  topVideoUrl?: string | null
  assistVideoUrl?: string | null
}

export interface VideoDownload {
  /** False once the video has expired. */
  valid?: boolean | null
  storageUrl?: string | null
}

/** The payment platform takes no refund so long after the payment. */
export const REFUND_WINDOW_PASSED = 41050

/** The detail shows by itself that it loads. */
const quietly = { hideLoading: true }

export const getSaleDetail = (id: string) => read<Order | null>(app`/orderApp/getAppSaleOrderInfo/${id}`, quietly)
export const getComplaintDetail = (id: string) =>
  read<Order | null>(app`/orderApp/getAppComplaintOrderInfo/${id}`, quietly)
export const getAbnormalDetail = (id: string) =>
  read<Order | null>(app`/orderApp/getAppAbnormalOrderInfo/${id}`, quietly)

export const getDetailGoodsList = (id: string) =>
  read<OrderItem[] | null>(app`/orderApp/getOrderItemList/${id}`, quietly)
export const getOrderInfoParams = (id: string) =>
  read<OrderAmounts | null>(app`/orderApp/getOrderInfoParams/${id}`, { body: {}, ...quietly })
export const oldGetDetailGoodsList = (id: string) =>
  read<OldOrderGoods | null>(app`/orderApp/getAppDiscountSkuAmountInfos/${id}`, quietly)

export const getDetailUserInfo = (id: string) =>
  read<OrderUserInfo | null>(app`/orderApp/findOrderUserInfoByApp/${id}`, quietly)
export const blockUser = (body: Blacklisting) => write(app`/orderApp/blockUserByAppV2`, { body })

/** In grams. */
export const getOrderSkuWeightDifference = (id: string) =>
  read<{ weightDifference?: number | string | null } | null>(app`/orderApp/getOrderSkuWeightDifference/${id}`, quietly)

export const getCloseOrderList = (id: string) =>
  read<ClosableSubOrder[] | null>(app`/orderApp/findCloseOrderPagesByApp/${id}`, quietly)
export const closeOrder = (body: OrderClosing) => write(app`/orderApp/closeOrdersByApp`, { body })

export const getAdjustDetail = (id: string) =>
  read<SubOrder[] | null>(app`/orderApp/getSubOrderParamsList/${id}`, { body: {} })
export const oldGetAdjustDetail = (id: string) =>
  read<OldSubOrder[] | null>(app`/orderApp/findAdjustSplitDetailsByApp/${id}`)
export const manualRefund = (subOrderId: string) =>
  write(app`/orderApp/manualRefund/${subOrderId}`, { body: subOrderId, answers: [REFUND_WINDOW_PASSED] })

export const getVideo = (id: string) => read<OrderVideos | null>(app`/orderApp/findOrderVideoByApp/${id}`)
export const searchVideo = (id: string) => read<VideoDownload | null>(app`/orderApp/getPreOrderDownloadBO/${id}`)
export const getAssOrderVideoStatus = (id: string) => read<string | null>(app`/orderApp/getAssOrderVideoStatus/${id}`)
/** May answer with a text to show. */
export const uploadAssVideo = (id: string) => write<string | null>(app`/orderApp/uploadAssVideo/${id}`)
