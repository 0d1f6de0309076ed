import { app } from '@/utils/address'
import type { Wire } from '@/utils/records'
import { read } from '@/utils/request'

/** The work orders that wait for the merchant, by what they wait for. */
export type WorkOrderCounts = Wire<
  Record<'waitCheckCount' | 'waitBackPartCount' | 'waitPayCount' | 'rejectCount', number>
>

export const getTabCount = (query: { currentProcessing: 0 }) =>
  read<WorkOrderCounts | null>(app`/workerOrderNew/getWorkOrderStatistic`, { query })
