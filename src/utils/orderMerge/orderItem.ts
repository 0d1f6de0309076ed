/** The goods that stand in an order for what could not be recognised. */
export const UNFRIENDLY_SKU_ID = '2'
export const UNKNOWN_SKU_ID = '10'

export const isPlaceholder = (skuId?: number | string | null) =>
  [UNFRIENDLY_SKU_ID, UNKNOWN_SKU_ID].includes(String(skuId))

/** One line of an order as it was booked: recognised, added or refunded. Amounts are yuan. */
export interface OrderItem {
  orderItemId?: string | null
  skuId: number | string
  skuName?: string | null
  url?: string | null
  skuGroupId?: number | string | null
  price?: number | null
  /** 0 on a refund of money alone. */
  skuNum?: number | null
  /** After the discount. */
  amount?: number | null
  discountAmount?: number | null
  customRefundAmount?: number | null
  /** On a refund: what is paid back for goods that the consumer keeps. */
  additionalRefundAmount?: number | null
  promotionName?: string | null
  categoryName?: string | null
  /** "CANCLE" on a cancelled line. */
  status?: string | null
  /** "RECOG", "MERCHANT_RECOG", "ADD", "REFUND", "MARKETING_ADD" or "MARKETING_REFUND". */
  createType?: string | null
  subOrderId?: string | null
  /** The line that this one refunds or copies; "0" for none. */
  originalOrderItemId?: string | null
  orderPayId?: string | null
  /** Goods just picked for an amendment, which the back end doesn't know yet. */
  add?: boolean
}
