import type { OrderComplaint } from '@/api/orders/complaint'
import type { Order } from '@/api/orders/orderDetail'
import { toNumber } from '@/utils/format'
import type { Tone } from '@/utils/statusTexts'

export const isOpen = (complaint: OrderComplaint) => complaint.orderComplaintStatus !== 'DONE'

export const complaintToSuspend = (complaints: OrderComplaint[]) => complaints.find(isOpen) ?? complaints[0]

export const isFromMiniProgram = (complaint?: Pick<OrderComplaint, 'complaintSource'>) =>
  complaint?.complaintSource === 'WX_APPLETS' || complaint?.complaintSource === 'ALI_APPLETS'

/** Whether the platform reviews a rejection, and whether its title says so: that looks at the first complaint only. */
export function rejectionRisk(order: Pick<Order, 'isRepeatComplaint' | 'payConfigType'>, open: OrderComplaint[]) {
  const isReviewed = (complaint?: OrderComplaint) => order.payConfigType === 'QMV' && !isFromMiniProgram(complaint)
  const isRepeat = order.isRepeatComplaint === 'YES'
  return {
    needsReview: isRepeat || open.some(isReviewed),
    title: isRepeat || isReviewed(open[0]) ? '请谨慎驳回客诉申请！' : '驳回',
  }
}

const RESULTS: Record<number, { text: string; type: Tone } | undefined> = {
  1: { text: '修改识别订单', type: 'success' },
  2: { text: '关闭订单', type: 'warning' },
  6: { text: '处理完成', type: 'primary' },
}

/** How the merchant settled a complaint, as the props of a `qmv-tag`. */
export const resultOf = ({ devResult }: Pick<OrderComplaint, 'devResult'>) =>
  RESULTS[toNumber(devResult)] ?? { text: '驳回客诉', type: 'warning' as const }

export const shortened = (text?: string | null) =>
  !text ? '--' : text.length < 100 ? text : `${text.slice(0, 100)}...`
