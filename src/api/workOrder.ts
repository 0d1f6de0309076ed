import { app } from '@/utils/address'
import { read } from '@/utils/request'

/** The work orders that wait for the merchant, by what they wait for. Some back ends send the counts as text. */
export type WorkOrderCounts = Record<
  'waitCheckCount' | 'waitBackPartCount' | 'waitPayCount' | 'rejectCount',
  number | string | null
>

export const getTabCount = (query: { currentProcessing: 0 }) =>
  read<WorkOrderCounts | null>(app`/workerOrderNew/getWorkOrderStatistic`, { query })
