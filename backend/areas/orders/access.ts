import type { Context } from 'hono'
import type { PermissionKey } from '../../../src/utils/permissionTable'
import { type Caller, caller, type Env, Refusal } from '../../http'
import { type Note, type Order, visibleOrders } from '../../records/orders'

/** The right of that name in any of the three kinds of list. */
export const inAnyList = (right: 'close' | 'video' | 'blockUser' | 'adjustDetails') =>
  [`order_sale_${right}`, `order_complaint_${right}`, `order_abnormal_${right}`] as const

/** An order that the caller may see; without an id, the one that the path names. */
export function orderOf(c: Context<Env>, orderId = c.req.param('orderId'), rights: readonly PermissionKey[] = []) {
  const who = caller(c, ...rights)
  const order = visibleOrders(who).find((each) => each.orderId === orderId)
  if (!order) throw new Refusal(40004, '订单不存在')
  return { who, order }
}

export function refuseDuringAudit(order: Order) {
  if (order.complaintStatus === 'AUDITING') throw new Refusal(40009, '客诉审核中，暂不支持操作')
}

/** What the caller writes now. */
export function noteBy(who: Caller, content: unknown, { required = false, longest = 100 } = {}): Note {
  if (typeof content !== 'string' || (required && !content.trim())) throw new Refusal(400, '备注不能为空')
  if (content.length > longest) throw new Refusal(400, `备注不能超过${longest}个字`)
  return { content, time: Date.now(), by: who.account.nickName }
}
