import { getAliConfig, getWorkOrderList } from '@/api/workOrders/workOrder'
import { dataOf } from '@/utils/feedback'
import { answered } from '@/utils/records'

export async function getWorkOrder(subWorkOrderCode: string) {
  // Asked without a number, the list would answer with just any work order.
  if (!subWorkOrderCode) return answered(null)
  const reply = await getWorkOrderList({ subWorkOrderCode })
  return reply.code === 200 ? answered(reply.data?.records?.[0] ?? null) : reply
}

export const uploadCredential = async () => dataOf(await getAliConfig())
