import type { Wire } from '../records'

/** The goods that stand in an order for what could not be recognised. */
export const UNFRIENDLY_SKU_ID = '2'
export const UNKNOWN_SKU_ID = '10'

export const isPlaceholder = (skuId?: number | string | null) =>
  [UNFRIENDLY_SKU_ID, UNKNOWN_SKU_ID].includes(String(skuId))

/** One line of an order as it was booked: recognised, added or refunded. Amounts are yuan. */
export type OrderItem = Wire<
  {
    orderItemId: string
    skuId: number | string
    skuName: string
    url: string
    skuGroupId: number
    price: number
    /** 0 on a refund of money alone. */
    skuNum: number
    /** After the discount. */
    amount: number
    discountAmount: number
    customRefundAmount: number
    /** On a refund: what is paid back for goods that the consumer keeps. */
    additionalRefundAmount: number
    promotionName: string
    categoryName: string
    /** "CANCLE" on a cancelled line. */
    status: string
    /** "RECOG", "MERCHANT_RECOG", "ADD", "REFUND", "MARKETING_ADD" or "MARKETING_REFUND". */
    createType: string
    subOrderId: string
    /** The line that this one refunds or copies; "0" for none. */
    originalOrderItemId: string
    orderPayId: string
    /** Goods just picked for an amendment, which the back end doesn't know yet. */
    add: boolean
  },
  'skuId'
>
