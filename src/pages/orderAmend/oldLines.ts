// An amendment in the old layout: one flat line for each goods, and the money is left to the back end.

import type { PickedGoods } from '@/api/goods/goodsPicker'
import type { OldAdjustItem, OldOrderAdjustment } from '@/api/orders/amendment'
import type { OrderTotals, SaleDetailSkuInfo } from '@/api/orders/orderDetail'
import type { Amendment } from '@/areas/orders/amendment'
import { toNumber } from '@/utils/format'
import { add, multiply, subtract } from '@/utils/money'
import { isPlaceholder } from '@/utils/placeholderGoods'
import { NO_REMARK, PLACEHOLDER_LISTED } from './objections'

export interface OldLine {
  readonly goods: SaleDetailSkuInfo
  /** Of added goods: the row as the picker gave it. */
  readonly picked?: PickedGoods
  readonly recordOldNum: number
  num: number
  price: number
  /** Of this amendment alone. */
  customRefundAmount: number
}

export function oldLineOf(goods: SaleDetailSkuInfo): OldLine {
  const num = toNumber(goods.num)
  return { goods, recordOldNum: num, num, price: toNumber(goods.price), customRefundAmount: 0 }
}

export function oldLineOfPicked(picked: PickedGoods): OldLine {
  const { skuId, skuName, barcode, price, mainImageUrl: url } = picked
  return { ...oldLineOf({ skuId, skuName, barcode, price, url }), picked, num: 1 }
}

/** Below 0 for units that are taken back. */
export const moreUnits = (line: OldLine) => line.num - line.recordOldNum

const balanceOf = (line: OldLine) =>
  subtract(add(line.goods.amount, multiply(line.price, moreUnits(line))), line.customRefundAmount)

export const totalOf = (line: OldLine) => Math.max(0, balanceOf(line))

export const refundsTooMuch = (line: OldLine) => line.customRefundAmount > 0 && balanceOf(line) < 0

const isPlaceholderLine = ({ goods }: OldLine) => isPlaceholder(goods.skuId)

function entryOf(line: OldLine): OldAdjustItem {
  const { skuId, skuName, barcode, discountAmount, orderItemIdList } = line.goods
  return {
    skuId,
    skuName: skuName ?? '',
    barcode: barcode ?? undefined,
    price: line.price,
    originalNum: line.recordOldNum,
    num: line.num,
    diffNum: Math.abs(moreUnits(line)),
    orderItemCreateTypeEnum: moreUnits(line) > 0 ? 'ADD' : 'REFUND',
    customRefundAmount: line.customRefundAmount,
    originalOrderItemId: orderItemIdList?.[0] ?? 0,
    discountAmount: discountAmount === undefined || discountAmount === null ? undefined : toNumber(discountAmount),
  }
}

/** A removed placeholder keeps its quantity. */
const placeholderEntry = (line: OldLine): OldAdjustItem => ({ ...entryOf(line), barcode: undefined, diffNum: line.num })

type Order = Pick<Amendment, 'orderId' | 'orderComplaintIdList'> &
  Pick<OrderTotals, 'amount'> & { goodsList: SaleDetailSkuInfo[] }

/** The body for the lines that are listed now, or as a text why there is none. */
export function oldAdjustmentOf(lines: readonly OldLine[], order: Order, remark: string): OldOrderAdjustment | string {
  if (lines.some(isPlaceholderLine)) return PLACEHOLDER_LISTED
  if (lines.some(refundsTooMuch)) return '存在额外退款金额大于原商品总金额！'
  if (!remark) return NO_REMARK
  const orderItemList = [
    ...order.goodsList.map(oldLineOf).filter(isPlaceholderLine).map(placeholderEntry),
    ...lines.filter((line) => moreUnits(line) !== 0 || line.customRefundAmount > 0).map(entryOf),
  ]
  if (orderItemList.length === 0) return '订单未调整，无需提交！'
  return {
    orderId: order.orderId,
    orderComplaintIdList: order.orderComplaintIdList,
    orderItemList,
    orderUpdateRemark: remark,
    oldAmount: toNumber(order.amount),
    extraPayType: 1,
    customPayAmount: 0,
  }
}
