// From the edited lines to what is sent.
import type { AdjustItem, OrderAdjustment } from '@/api/orders/amendment'
import type { Amendment } from '@/areas/orders/amendment'
import { toFixedTwo } from '@/utils/format'
import { sumOf } from '@/utils/money'
import { GOODS_OUT_OF_PRICE_RANGE } from '@/utils/numbers'
import { type Child, isSupplement, type Line, orderStatistics } from './lines'
import { NO_REMARK, PLACEHOLDER_LISTED } from './objections'

interface Edits {
  goodsList: readonly Line[]
  /** The placeholder goods that were removed, in that order. */
  abnormalArr: readonly Line[]
}

type Order = Pick<Amendment, 'orderId' | 'orderComplaintIdList' | 'payStatus' | 'anomalyType'>

const SEVERAL_PAYMENTS = '本次修正涉及到商品及支付单的多次变动，不允许直接修正。如有疑问，请联系客服'

/** However many units it has, a removed placeholder counts as one: its first, for the amount of all. */
const removed = ({ loaded, children: [first] }: Line) => ({
  orderItemId: (first?.loaded ?? loaded.firstItem).orderItemId,
  orderPayId: first?.loaded.orderPayId ?? '',
  amount: loaded.amount,
})

/**
 * Added goods are charged for every unit, other lines only for the units beyond what the order
 * holds.
 */
const chargedUnits = ({ loaded, children }: Line) => (loaded.isAdded ? children : children.filter(isSupplement))

/** What is charged can be settled against one refunded payment only: that of the dearest refunded item. */
function validateAddAndRefundPriceRule({ goodsList, abnormalArr }: Edits, { payStatus, anomalyType }: Order) {
  const supplements = goodsList.flatMap(chargedUnits)
  // Refunded items count with their whole amount as loaded, not with the part given back, because
  // the comparison below is about the item that was paid for.
  const refunds = [
    ...goodsList
      .flatMap(({ children }) => children)
      .filter((child) => child.handleType === 'reduce' || child.customRefundAmount > 0)
      .map(({ loaded }) => loaded),
    ...abnormalArr.map(removed),
  ]
  const [dearest] = refunds.toSorted((one, other) => other.amount - one.amount)
  // With nothing refunded or nothing charged there is nothing to settle, so no payment is named.
  if (!dearest || supplements.length === 0) return { isValid: true }

  // One of the three conditions is enough. With 3.00 of P1 and 8.00 of P2 refunded, a charge of
  // 8.00 is covered by the dearest item and goes to P2; a charge of 10.00 passes only in one of
  // the payment states below.
  const isOnePayment = refunds.every(({ orderPayId }) => orderPayId === dearest.orderPayId)
  const isNotCollected =
    payStatus === 'AGREEMENT_SUCCESS' || (payStatus === 'CREATEING' && anomalyType === 'BY_ABNORMAL')
  const isCovered = dearest.amount >= sumOf(supplements, ({ amount }) => amount)
  return { isValid: isOnePayment || isNotCollected || isCovered, orgPayId: dearest.orderPayId || undefined }
}

const takenBack = { adjustQuantity: 1, additionalRefundAmount: 0, adjustCreateType: 'REFUND' } as const

/**
 * Gives no item for an untouched child, one for a change, and two for a charged unit that also
 * gets an extra refund: a unit of 5.00 with 2.00 refunded becomes ADD 5.00 and REFUND 2.00.
 */
function convertToAdjustItemBO(child: Child, { loaded }: Line, orgPayId?: string): AdjustItem[] {
  const { customRefundAmount: refund } = child
  const { orderItemId, skuName, price, amount, discountAmount } = child.loaded
  const isCharged = loaded.isAdded || isSupplement(child)
  // Added goods carry no item id, a supplement names the item it copies, and an item of the order
  // names itself. `validateAdjustItem` tells added goods by the missing `orgOrderItemId`.
  const about = {
    ...(loaded.isAdded ? { orgPayId } : isCharged ? { orgOrderItemId: orderItemId, orgPayId } : { orderItemId }),
    adjustSkuId: loaded.skuId,
    adjustSkuName: skuName || loaded.skuName,
    adjustPrice: price,
    adjustDiscountAmount: discountAmount,
  }
  // One unit for the item's whole amount, even where the item has several: the back end may rely on that.
  if (child.handleType === 'reduce') return [{ ...about, ...takenBack, adjustAmount: amount }]

  const items: AdjustItem[] = []
  // The full price is sent, not the child's `amount`, from which the extra refund is already
  // taken; otherwise that refund would count twice.
  if (isCharged)
    items.push({ ...about, adjustQuantity: 1, adjustAmount: price, additionalRefundAmount: 0, adjustCreateType: 'ADD' })
  if (refund > 0)
    items.push({
      ...about,
      adjustQuantity: 0,
      adjustAmount: refund,
      additionalRefundAmount: refund,
      adjustCreateType: 'REFUND',
    })
  return items
}

/**
 * Sent at 0, although `removed` weighs the same line at its full amount when the payment is
 * chosen.
 */
const placeholderItem = (line: Line): AdjustItem => ({
  ...takenBack,
  orderItemId: removed(line).orderItemId,
  adjustSkuId: line.loaded.skuId,
  adjustSkuName: line.loaded.skuName,
  adjustPrice: 0,
  adjustAmount: 0,
  adjustDiscountAmount: line.loaded.discountAmount,
})

const extractModifiedOrderItems = ({ goodsList, abnormalArr }: Edits, orgPayId?: string) => [
  ...abnormalArr.map(placeholderItem),
  ...goodsList.flatMap((line) => line.children.flatMap((child) => convertToAdjustItemBO(child, line, orgPayId))),
]

function validateAdjustItem(item: AdjustItem) {
  // Only added goods need a price above 0 and a name; a supplement may lack both.
  const isAddedGoods = item.adjustCreateType === 'ADD' && item.orgOrderItemId === undefined
  if (!item.adjustSkuId || item.adjustAmount < 0) return false
  return !isAddedGoods || (item.adjustPrice > 0 && item.adjustSkuName !== '')
}

/** The body, or as a text why there is none. */
export function adjustmentOf(edits: Edits, order: Order, remark: string): OrderAdjustment | string {
  if (edits.goodsList.some(({ loaded }) => loaded.isPlaceholder)) return PLACEHOLDER_LISTED
  if (!remark) return NO_REMARK
  // Must come before the items are made, since charged ones carry the payment chosen here.
  const { isValid, orgPayId } = validateAddAndRefundPriceRule(edits, order)
  if (!isValid) return SEVERAL_PAYMENTS
  const items = extractModifiedOrderItems(edits, orgPayId)
  if (items.length === 0) return '请先修正订单'
  // All or nothing: the amount counts every item.
  if (!items.every(validateAdjustItem)) return GOODS_OUT_OF_PRICE_RANGE

  // Removed placeholders are not part of this sum. The amount is sent without its sign, so
  // `adjustResult` alone tells the direction: -13 becomes REFUND with 13.00.
  const { difference } = orderStatistics(edits.goodsList)
  return {
    orderId: order.orderId,
    orderComplaintIdList: order.orderComplaintIdList,
    orderAdjustItemBOList: items,
    remark,
    adjustResult: difference === 0 ? 'NONE' : difference > 0 ? 'PAY' : 'REFUND',
    adjustAmount: toFixedTwo(Math.abs(difference)),
  }
}
