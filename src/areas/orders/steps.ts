// How a step of an order (its purchase, an amendment, a close) is put into words.
import type { OrderStep, SaleDetailSkuInfo, SubOrder } from '@/api/orders/orderDetail'
import { formatDict, toNumber } from '@/utils/format'
import { sumOf } from '@/utils/money'
import type { DictEntry, Wire } from '@/utils/records'
import { orderTone, type StateTag } from '@/utils/statusTexts'
import { type StepEntry, stepEntries } from './stepEntries'

export interface Remark {
  /** Begins each of its labels. */
  kind: '修正' | '关闭'
  content?: string | null
  time?: string | null
  by?: string | null
}

/**
 * Gives an empty list for whatever isn't a JSON array. Missing text becomes '', on which
 * `JSON.parse` throws, so it ends in the `catch` as plain text does. Null and primitive elements
 * are dropped because `remarksOf` destructures each one.
 */
function parsedRemarks(text?: string | null): Wire<{ type: string; content: string; time: string }>[] {
  try {
    const list: unknown = JSON.parse(text ?? '')
    return Array.isArray(list) ? list.filter((entry) => entry && typeof entry === 'object') : []
  } catch {
    return []
  }
}

/**
 * A remark doesn't hold its author: the name comes from the step, so all amendments in one step
 * share `adjustUserName`. A type other than 'subUpdateOrderReason', even a missing one, counts as
 * a close.
 */
export const remarksOf = (step: OrderStep) =>
  parsedRemarks(step.remark).map(({ type, content, time }): Remark => {
    const isAmendment = type === 'subUpdateOrderReason'
    return {
      kind: isAmendment ? '修正' : '关闭',
      content,
      time,
      by: isAmendment ? step.adjustUserName : step.closeUserName,
    }
  })

const wasClosed = ({ subOrderCloseTypeEnum: type }: Pick<SubOrder, 'subOrderCloseTypeEnum'>) =>
  type === 'CANCEL' || type === 'UN_PAY_FAIL_CLOSE'

/**
 * An empty dictionary reads as still loading, and only a filled one can make a code unknown.
 */
const labelOf = (states: DictEntry[] | undefined, code: SubOrder['subOrderStatus']) =>
  states?.length ? formatDict(states, code) || '未知状态' : '加载中'

const NOTHING_DUE = '无需支付'

/**
 * Negative amounts are truthy, so a refund shows its status as a charge does. A closed step shows
 * it even at 0.
 */
const paymentText = (step: SubOrder, states?: DictEntry[]) =>
  (step.subOrderStatus && toNumber(step.amount)) || wasClosed(step) ? labelOf(states, step.subOrderStatus) : NOTHING_DUE

/**
 * A partly failed refund is looked up by `payStatus` and goes before the amount, so it shows even
 * where nothing is due. The tone follows `payStatus` too, except that "nothing due" is always
 * 'info': a paid step of 0 isn't marked as a success.
 */
export function statusTag(step: SubOrder, states?: DictEntry[]): StateTag {
  const text = step.payStatus === 'EXT_PART_REFUND_FAIL' ? labelOf(states, step.payStatus) : paymentText(step, states)
  return { text, type: text === NOTHING_DUE ? 'info' : orderTone(step.payStatus) }
}

export const canRefundByHand = ({ payStatus, manualRefund }: SubOrder) =>
  (payStatus === 'REFUND_FAIL' || payStatus === 'EXT_PART_REFUND_FAIL') && !!manualRefund

export const entriesOf = (step: SubOrder) =>
  stepEntries(step.orderItemParamsList, step.subOrderCreateTypeEnum === 'CLOSING_ORDERS')

export function amendmentResult(step: SubOrder, states?: DictEntry[]) {
  // A close is recognized by its label in the dictionary, so `states` must be loaded for this
  // branch to be taken.
  if (paymentText(step, states) === '交易关闭') return '关闭订单'
  // Entries hold unsigned amounts, so the sign has to be put back before summing: 0.3 collected
  // and 0.1 paid back give 0.2.
  const total = sumOf(entriesOf(step), (entry) =>
    entry.resultAmountType === 'negative' ? -entry.resultAmount : entry.resultAmount,
  )
  // As in the entries, a total of 0 falls on the refund side.
  return `${total > 0 ? '合计应补扣' : '合计应退款'} ￥${Math.abs(total)}`
}

/**
 * Types that aren't listed, such as the 'DEFAULT' that `stepEntries` fills in, are shown as '--'.
 */
const CREATE_TYPES: Record<string, string | undefined> = {
  RECOG: '识别',
  MERCHANT_RECOG: '识别',
  REFUND: '退减',
  MARKETING_REFUND: '退减',
  ADD: '增补',
  MARKETING_ADD: '增补',
}

export const createTypeLabel = (entry: StepEntry) => CREATE_TYPES[entry.createType] ?? '--'

/** Of an entry that wasn't closed. */
export const operationText = (entry: StepEntry) =>
  [
    entry.skuNum !== 0 && `${createTypeLabel(entry)} ×${entry.skuNum}`,
    entry.additionalRefundAmount !== 0 && `额外退款 ¥${entry.additionalRefundAmount}`,
    `${entry.resultAmountType === 'negative' ? '合计应退款' : '合计应补扣'} ¥${entry.resultAmount}`,
  ]
    .filter(Boolean)
    .join(' | ')

export const OLD_OPERATIONS: Record<string, string | undefined> = { ADD: '补扣', REFUND: '退款' }

/**
 * A close goes before the create type. Goods that were neither closed, added nor refunded give
 * undefined instead of a text.
 */
export function oldCountText(goods: SaleDetailSkuInfo) {
  const operation = wasClosed(goods) ? '关单' : OLD_OPERATIONS[goods.orderItemCreateType ?? '']
  return operation && `${operation} x${toNumber(goods.num)}`
}

export const CHANNELS: Record<string, string | undefined> = {
  alipay: '支付宝',
  wxpay: '微信',
  ysfpay: '云闪付',
  gbpay: 'globalpay',
  qinlincardpay: '棋林一卡通',
  abcpay: '农行支付',
  kelvarapay: 'Kelvara支付',
  kelvarapaynew: 'Kelvara支付',
  rechargepay: '充值支付',
}

/** Below the notice that a refund comes too late. */
export const REFUND_WINDOWS = '支付宝退款时间: 支付后3个月内\n微信支付退款时间: 支付后12个月内'
