// What the detail's links do that need no dialog of their own.
import type { OrderComplaint } from '@/api/orders/complaint'
import { getAssOrderVideoStatus, type Order } from '@/api/orders/orderDetail'
import { isUploading, NO_ASSIST_VIDEO } from '@/areas/orders/assistVideo'
import { openPage } from '@/stack'
import { dataOf, dataOrNone, toast } from '@/utils/feedback'
import { callPhone } from '@/utils/outside'
import type { ApiResponse } from '@/utils/records'
import type { OrderRecords } from './orderRecords'

/**
 * The names shift here: the page's `doorNum` takes the order's `doors`, and the order's own
 * `doorNum` goes in as `selectDoorNum`.
 */
export const openCabinet = ({ machineId, machineCode, doors, doorNum }: Order) =>
  openPage('/pages/containerDetail/containerDetail', {
    id: machineId,
    doorNum: doors,
    machineCode,
    selectDoorNum: doorNum,
  })

export const callConsumer = (phone?: string | null) => (phone ? callPhone(phone) : toast('用户未提供手机号！'))

/**
 * One video is enough to open the page. The assist video's status is asked for when both are
 * missing, to tell the user why; with a status other than the two handled here, the page opens
 * without videos.
 */
export async function openVideos({ orderId, readVideos }: OrderRecords) {
  const videos = await readVideos()
  if (!videos.topVideoUrl && !videos.assistVideoUrl) {
    const status = dataOf(await getAssOrderVideoStatus(orderId))
    if (status === NO_ASSIST_VIDEO) return toast('此订单暂无视频')
    if (isUploading(status)) return toast('辅助视频上传中')
  }
  return openPage('/pages/videoPage/videoPage', { orderId }, videos)
}

/** What an adjustment page is handed; nothing, with a word to the user, where there are no steps. */
export async function adjustmentsOf<Step>(
  { orderId, type, complaints }: OrderRecords,
  call: (orderId: string) => Promise<ApiResponse<Step[] | null>>,
) {
  const adjustData = dataOrNone(await call(orderId))
  // Complaints that haven't been read become an empty list and don't hold the page back.
  const complaintData: OrderComplaint[] = complaints.data ?? []
  // Null and an empty list of steps both end in the toast.
  return adjustData?.length ? { adjustData, complaintData, type } : toast('此订单无调整明细！')
}
