import type { Context } from 'hono'
import type { Numeric } from '../../../src/utils/records'
import { type Caller, localUrl, Refusal } from '../../http'
import { awaitsMerchant, type StoredFile, visibleWorkOrders, type WorkOrder } from '../../records/workOrders'
import { storedPath } from '../uploads/bucket'

export function workOrderOf(who: Caller, id?: Numeric) {
  const order = visibleWorkOrders(who).find((each) => String(each.id) === String(id))
  if (!order) throw new Refusal(400, '工单不存在')
  return order
}

/** For a write: the work order must still be in the state that it was offered for. */
export function dueWorkOrder(who: Caller, id: Numeric | undefined, isDue: (order: WorkOrder) => boolean) {
  const order = workOrderOf(who, id)
  if (!isDue(order)) throw new Refusal(400, '工单状态已变更，请刷新后重试')
  return order
}

/** Each has been uploaded, or is among those that are kept. */
export const storedFiles = (
  c: Context,
  sent: { url: string; fileType: string; size?: Numeric | null }[],
  kept: StoredFile[] = [],
) =>
  sent.map(
    ({ url, fileType, size }): StoredFile =>
      kept.find(({ path }) => localUrl(c, path) === url) ?? {
        path: storedPath(url.split('.oss/')[1] ?? ''),
        fileType,
        size: Number(size) || undefined,
      },
  )

/** Records what the merchant has done. An accepted work order that waits for nothing more is finished. */
export function noteStep({ account: { nickName, mobile } }: Caller, order: WorkOrder, kind: string, comment?: string) {
  order.steps.unshift({ time: Date.now(), by: { nickName, mobile }, kind, comment })
  if (order.statusToMerchant === 3 && !awaitsMerchant(order)) order.statusToMerchant = 9
}
