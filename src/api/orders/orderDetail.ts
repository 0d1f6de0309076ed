// One order: what it holds, its steps, its videos, and closing it. Amounts are yuan.
import { app } from '@/utils/address'
import type { Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { OrderConfigInfo } from '@/utils/storageUtil'
import type { MachineId } from '../cabinets/cabinet'

/** The list that an order was opened from. */
export type OrderListType = OrderConfigInfo['orderTabType']

export type OrderRemark = Wire<{
  remark: string
  orderRemarkType: string
  operAdjustTime: string
}>

export type Order = Wire<
  {
    orderId: string
    machineId: MachineId
    machineCode: string
    machineName: string
    /** Missing means the first door. */
    doorNum: string
    doors: number
    merchantId: number
    createTime: string
    createType: string
    /** "SETTLEING" until it has been paid or closed. */
    status: string
    payStatus: string
    payFailReason: string
    deductionType: string
    /** "QMV" where the platform's own payment configuration collected it. */
    payConfigType: string
    paidAmount: number
    orderPayIds: string[]
    invoiceOrderNo: string
    complaintStatus: string
    isRepeatComplaint: string
    anomalyStatus: string
    anomalyRecog: string
    anomalyType: string
    handleTime: string
    isMarketing: boolean
    isMemberCard: boolean
    isExistAdjustInfo: boolean
    /** "WEAK_MARK" on an unpaid order that is not to be pursued; the other is its note. */
    marking: string
    markingExtInfo: string
    allowOrderAdjustCount: number
    /** The most that an amendment may add. */
    adjustMaxLimit: number
    appOrderRemarkList: OrderRemark[]
  },
  'orderId' | 'machineId' | 'machineCode' | 'merchantId'
>

export type OrderPayment = Wire<{
  ifType: string
  amount: number
  refundAmount: number
  payTime: string
}>

export type OrderTotals = Wire<{
  totalAmount: number
  /** What is due. */
  amount: number
  paidAmount: number
}>

export type OrderAmounts = OrderTotals &
  Wire<{
    orderPayInfoParamsList: OrderPayment[]
  }>

/** One goods of an order in the old layout, and of a sub-order that can be closed. */
export type SaleDetailSkuInfo = Wire<
  {
    skuId: number | string
    skuName: string
    skuSpecificationName: string
    barcode: string
    url: string
    price: number
    num: number
    /** Before any amendment; 0 for goods that one added. */
    oldNum: number
    isAdjust: boolean
    amount: number
    discountAmount: number
    /** The extra refund of one amendment, and of all of them. */
    customRefundAmount: number
    customTotalRefundAmount: number
    orderItemIdList: string[]
    orderItemCreateType: string
    subOrderCloseTypeEnum: string
  },
  'skuId'
>

export type OldOrderGoods = OrderTotals &
  Wire<{
    appSaleDetailSkuInfoList: SaleDetailSkuInfo[]
    /** "NONE" until it is amended. */
    adjustStatus: string
    oldAmount: number
    discountAmount: number
    totalAdditionalAmount: number
    refundAmount: number
    orderPayInfoList: OrderPayment[]
  }>

export type OrderUserInfo = Wire<{
  /** -100 is nobody in particular. */
  userId: number
  phone: string
  /** "UN_NORMAL" for a closed account. */
  status: string
  /** "BLOCK" while blacklisted. */
  isBlock: string
}>

export type RefundInfo = Wire<{
  payStatus: string
  refundId: string
  ifType: string
  refundMsg: string
}>

/** What a step of an order has in both layouts. */
export type OrderStep = Wire<
  {
    subOrderId: string
    /** To collect, or below 0 to pay back. */
    amount: number
    payStatus: string
    orderPayIds: string[]
    /** A JSON list of remarks, as text. */
    remark: string
    adjustUserName: string
    closeUserName: string
    orderComplaintId: string
    /** Present while a failed refund may be tried again. */
    manualRefund: Wire<{ refundInfoList: RefundInfo[] }>
  },
  'subOrderId'
>

/** One line of an order as it was booked: recognised, added or refunded. */
export type OrderItem = Wire<
  {
    orderItemId: string
    skuId: number | string
    skuName: string
    url: string
    price: number
    /** 0 on a refund of money alone. */
    skuNum: number
    /** After the discount. */
    amount: number
    discountAmount: number
    /** By earlier amendments, and taken off the amount already. */
    customRefundAmount: number
    /** On a refund: what is paid back for goods that the consumer keeps. */
    additionalRefundAmount: number
    promotionName: string
    /** "CANCLE" on a cancelled line. */
    status: string
    /** "RECOG", "MERCHANT_RECOG", "ADD", "REFUND", "MARKETING_ADD" or "MARKETING_REFUND". */
    createType: string
    subOrderId: string
    /** The line that this one refunds or copies; "0" for none. */
    originalOrderItemId: string
    orderPayId: string
  },
  'skuId'
>

/** The purchase, an amendment or a close. */
export type SubOrder = OrderStep &
  Wire<{
    subOrderCreateTypeEnum: string
    subOrderCloseTypeEnum: string
    /** The `dictValue` of its payment state. */
    subOrderStatus: number
    orderItemParamsList: OrderItem[]
    thirdPayId: string[]
    payTime: string
    payIfType: string
  }>

export type OldSubOrder = OrderStep &
  Wire<{
    appSaleDetailSkuInfoList: SaleDetailSkuInfo[]
  }>

export type ClosableSubOrder = Wire<
  {
    /** 0 is the order itself. */
    subOrderId: number | string
    payStatus: string
    amount: number
    paidAmount: number
    createTime: string
    appSkuInfos: SaleDetailSkuInfo[]
  },
  'subOrderId'
>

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

export type OrderVideos = Wire<{
  topVideoUrl: string
  assistVideoUrl: string
}>

export type VideoDownload = Wire<{
  /** False once the video has expired. */
  valid: boolean
  storageUrl: string
}>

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
  read<Wire<{ weightDifference: number }> | null>(app`/orderApp/getOrderSkuWeightDifference/${id}`, quietly)

export const getCloseOrderList = (id: string) =>
  read<ClosableSubOrder[] | null>(app`/orderApp/findCloseOrderPagesByApp/${id}`, quietly)
export const closeOrder = (body: OrderClosing) => write(app`/orderApp/closeOrdersByApp`, { body })

export const getAdjustDetail = (id: string) =>
  read<SubOrder[] | null>(app`/orderApp/getSubOrderParamsList/${id}`, { body: {} })
export const oldGetAdjustDetail = (id: string) =>
  read<OldSubOrder[] | null>(app`/orderApp/findAdjustSplitDetailsByApp/${id}`)
export const manualRefund = (subOrderId: string) =>
  write(app`/orderApp/manualRefund/${subOrderId}`, { body: subOrderId, answers: [REFUND_WINDOW_PASSED] })

export const getVideo = (id: string, hideLoading = false) =>
  read<OrderVideos | null>(app`/orderApp/findOrderVideoByApp/${id}`, { hideLoading })
export const searchVideo = (id: string) => read<VideoDownload | null>(app`/orderApp/getPreOrderDownloadBO/${id}`)
export const getAssOrderVideoStatus = (id: string) => read<string | null>(app`/orderApp/getAssOrderVideoStatus/${id}`)
/** May answer with a text to show. */
export const uploadAssVideo = (id: string) => write<string | null>(app`/orderApp/uploadAssVideo/${id}`)
