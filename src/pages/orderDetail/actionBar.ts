/*
 * Decides which buttons an order's detail shows. `actionsOf` first works out what the order's
 * state calls for in its family, then narrows that by rights, by the consumer's account and by
 * what could be read. An order under audit gets no buttons.
 */
import type { Order, OrderUserInfo } from '@/api/orders/orderDetail'
import { type Family, hasOpenAnomaly, isAccountClosed } from '@/areas/orders/orderFacts'
import { toNumber } from '@/utils/format'
import { ALL_RIGHTS, grants, type PermissionKey } from '@/utils/permissionTable'

export const ACTION_TEXTS = {
  close: '关闭订单',
  suspend: '暂时挂起',
  finish: '处理完成',
  reject: '驳回客诉',
  amend: '修正订单',
}

/**
 * Taken from the texts, so a new action without an entry in `offered` fails to compile.
 */
export type Action = keyof typeof ACTION_TEXTS

export interface Situation {
  family: Family
  order: Pick<Order, 'complaintStatus' | 'anomalyStatus' | 'allowOrderAdjustCount'>
  permissions: string[]
  isClosable: boolean
  /** No action rests on what could not be read: without the consumer, the complaints or the goods. */
  consumer?: OrderUserInfo
  knowsComplaints: boolean
  knowsGoods: boolean
}

/** The buttons, from left to right. */
export function actionsOf({ family, order, permissions, consumer, ...known }: Situation): Action[] {
  const status = order.complaintStatus
  if (status === 'AUDITING') return []
  const may = (key: PermissionKey) => grants(permissions, key)
  // An unknown consumer counts as inactive, which withholds closing and amending.
  const isActive = !!consumer && !isAccountClosed(consumer)
  // A status other than these counts as open, even an unfamiliar one; null or an empty text
  // doesn't.
  const isComplaintOpen = !!status && status !== 'NONE' && status !== 'DONE'
  const hasAmendmentLeft = toNumber(order.allowOrderAdjustCount) > 0 || permissions.includes(ALL_RIGHTS)

  // With the status 'HANDING', a sale may be suspended and amended, a complaint just amended. An
  // abnormal order needs some complaint status, and 'NONE' is enough.
  const due = {
    sale: { suspend: isComplaintOpen, amend: true },
    complaint: { suspend: status === 'TODO', amend: isComplaintOpen },
    abnormal: { suspend: !!status && order.anomalyStatus === 'TODO', amend: !!status && hasOpenAnomaly(order) },
  }[family]
  // The order of these keys is the order of the buttons.
  const offered: Record<Action, boolean> = {
    close: known.isClosable && isActive && may(`order_${family}_close`),
    suspend:
      due.suspend &&
      known.knowsComplaints &&
      may(family === 'abnormal' ? 'order_abnormal_unable' : 'order_complaint_unable'),
    finish: family === 'complaint' && ['TODO', 'PROCESSING', 'HANDING'].includes(status ?? ''),
    reject: family !== 'abnormal' && isComplaintOpen && known.knowsComplaints && may('order_complaint_reject'),
    amend:
      due.amend &&
      isActive &&
      hasAmendmentLeft &&
      known.knowsComplaints &&
      known.knowsGoods &&
      may(`order_${family}_adjust`),
  }
  const actions = (Object.keys(offered) as Action[]).filter((action) => offered[action])
  // Finishing asks for no right, so it alone doesn't open the bar.
  return actions.some((action) => action !== 'finish') ? actions : []
}
