/*
 * Chooses the request by `isStock`, "1" for `addGoods` and any other value for
 * `submitInventoryReplenishment`, and logs the parameters before sending, so that the log doesn't
 * wait for the outcome.
 */
import { addGoods, submitInventoryReplenishment, type TallySubmission } from '@/api/replenishment'
import { uploadAlisLog } from '@/utils/api/aliYunLog'
import { dataOf } from '@/utils/feedback'
import type { Job } from '../barcode/job'

/** Sends the job as the distribution or the tally that it is. */
export async function submitTally({ isStock, inventoryId }: Job, submission: TallySubmission) {
  if (isStock === '1') {
    uploadAlisLog('info', { message: '提交配货add', params: submission })
    return dataOf(await addGoods(submission))
  }
  // Only this request names the `inventoryId`.
  const params = { ...submission, inventoryId }
  uploadAlisLog('info', { message: '提交配货submit', params })
  return dataOf(await submitInventoryReplenishment(params))
}
