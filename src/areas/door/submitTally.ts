import { addGoods, submitInventoryReplenishment, type TallySubmission } from '@/api/door/replenishment'
import { uploadAlisLog } from '@/utils/api/aliYunLog'
import type { Job } from './job'

/** Sends the job as the distribution or the tally that it is. */
export function submitTally({ isStock, inventoryId }: Job, submission: TallySubmission) {
  if (isStock === '1') {
    uploadAlisLog('info', { message: '提交配货add', params: submission })
    return addGoods(submission)
  }
  const params = { ...submission, inventoryId }
  uploadAlisLog('info', { message: '提交配货submit', params })
  return submitInventoryReplenishment(params)
}
