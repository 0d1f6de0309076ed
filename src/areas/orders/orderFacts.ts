// What an order's codes mean for the merchant.

import type { Order, OrderListType, OrderUserInfo } from '@/api/orders/orderDetail'
import { canBeCalled } from '@/utils/statusTexts'

/** It picks the buttons and the names of the rights. */
export type Family = 'sale' | 'complaint' | 'abnormal'

/**
 * Any type other than these two counts as a sale.
 */
export const familyOf = (type: OrderListType): Family =>
  type === 'complaintsOrder' ? 'complaint' : type === 'abnormalOrder' ? 'abnormal' : 'sale'

/**
 * A partly paid order is still unpaid; one without a status isn't.
 */
export const isUnpaid = ({ payStatus }: Pick<Order, 'payStatus'>) =>
  ['UN_PAY', 'PAY_PART', 'PAY_FAIL'].includes(payStatus ?? '')

/**
 * The deduction type alone doesn't tell, since a paid order may still carry it.
 */
export const awaitsManualPayment = (order: Pick<Order, 'payStatus' | 'deductionType'>) =>
  isUnpaid(order) &&
  ['MANUAL_PAY_OVER_LIMIT', 'MANUAL_PAY_ADJUST', 'MANUAL_PAY_CONTRACT_LAPSES'].includes(order.deductionType ?? '')

/** The payment platform goes on trying to collect it. */
export const isUnderContract = (order: Pick<Order, 'payStatus' | 'deductionType'>) =>
  isUnpaid(order) && order.deductionType === 'AUTO_RECOVERY'

export const hasOpenAnomaly = ({ anomalyStatus }: Pick<Order, 'anomalyStatus'>) =>
  anomalyStatus === 'TODO' || anomalyStatus === 'HANDING'

/**
 * All three have to hold, and an order without a recognition result gets no call.
 */
export const offersAnomalyCall = (order: Order) =>
  canBeCalled(order) &&
  hasOpenAnomaly(order) &&
  ['NOT_LISTED_UNFRIENDLY', 'UNFRIENDLY', 'NOT_LISTED'].includes(order.anomalyRecog ?? '')

export const isAccountClosed = ({ status }: OrderUserInfo) => status === 'UN_NORMAL'

/**
 * The id is compared as text, so -100 is excluded as a number and as a string; a missing id can't
 * be blocked either.
 */
export const canBeBlocked = (consumer: OrderUserInfo) =>
  !isAccountClosed(consumer) && !!consumer.userId && String(consumer.userId) !== '-100'

/**
 * Its keys are the codes that `isUnderContract` and `awaitsManualPayment` test for. A code added
 * there needs its text here, or the order shows no note.
 */
const DEDUCTION_NOTES: Record<string, string | undefined> = {
  AUTO_RECOVERY: '此订单为合约订单，平台将自动追缴',
  MANUAL_PAY_OVER_LIMIT: '此订单为支付金额超限的非合约订单，需消费者手动支付',
  MANUAL_PAY_ADJUST: '此订单为商家调整补扣的非合约订单，需消费者手动支付',
  MANUAL_PAY_CONTRACT_LAPSES: '此订单合约已过期失效，需消费者手动支付',
}

/**
 * Once the order is paid there is no note, whatever its deduction type.
 */
export const deductionNote = (order: Order) =>
  isUnpaid(order) ? DEDUCTION_NOTES[order.deductionType ?? ''] : undefined
