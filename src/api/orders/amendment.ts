// Amending an order's goods, which refunds its consumer or charges them more. Amounts are yuan.
import { app } from '@/utils/address'
import type { Numeric, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import { REFUND_WINDOW_PASSED } from './orderDetail'

/** One unit that is charged or taken back, or money that is paid back for one. */
export interface AdjustItem {
  /** The order item that is amended. A unit that is charged now has none yet. */
  orderItemId?: string
  /** The order item that a supplemented unit copies. */
  orgOrderItemId?: string
  /** The refunded payment against which a charge is settled. */
  orgPayId?: string
  adjustSkuId: string
  adjustSkuName: string
  adjustPrice: number
  /** 0 for a refund of money alone. */
  adjustQuantity: number
  adjustAmount: number
  additionalRefundAmount: number
  adjustDiscountAmount: number
  adjustCreateType: 'ADD' | 'REFUND'
}

export interface OrderAdjustment {
  orderId: string
  /** The complaints that it settles. */
  orderComplaintIdList: string[]
  orderAdjustItemBOList: AdjustItem[]
  remark: string
  adjustResult: 'NONE' | 'PAY' | 'REFUND'
  /** Without a sign, and with two decimals. */
  adjustAmount: string
}

/** One changed goods in the old layout, where the back end works out the money. */
export interface OldAdjustItem {
  skuId: Numeric
  skuName: string
  barcode?: string
  price: number
  originalNum: number
  num: number
  /** Without a sign. */
  diffNum: number
  orderItemCreateTypeEnum: 'ADD' | 'REFUND'
  customRefundAmount: number
  /** 0 for goods that the order doesn't hold. */
  originalOrderItemId: string | 0
  discountAmount?: number
}

export interface OldOrderAdjustment {
  orderId: string
  orderComplaintIdList: string[]
  orderItemList: OldAdjustItem[]
  orderUpdateRemark: string
  /** What was due when the order was read. */
  oldAmount: number
  extraPayType: 1
  customPayAmount: 0
}

export const checkAmendOrder = (orderId: string) =>
  read<Wire<{ allowAdjustCount: number }> | null>(app`/orderApp/preCheckOrderStatus/${orderId}`)

const options = { answers: [REFUND_WINDOW_PASSED], repeatable: true }

export const updateSaleOrder = (body: OrderAdjustment) => write(app`/orderApp/orderAdjustV2/sale`, { body, ...options })
export const updateComplaintOrder = (body: OrderAdjustment) =>
  write(app`/orderApp/orderAdjustV2/complaint`, { body, ...options })
export const updateAbnormalOrder = (body: OrderAdjustment) =>
  write(app`/orderApp/orderAdjustV2/abnormal`, { body, ...options })

export const oldUpdateSaleOrder = (body: OldOrderAdjustment) =>
  write(app`/orderApp/updateSplitSaleOrderByApp`, { body, ...options })
export const oldUpdateComplaintOrder = (body: OldOrderAdjustment) =>
  write(app`/orderApp/updateSplitComplaintOrderByApp`, { body, ...options })
export const oldUpdateAbnormalOrder = (body: OldOrderAdjustment) =>
  write(app`/orderApp/updateSplitAbnormalOrderByApp`, { body, ...options })
