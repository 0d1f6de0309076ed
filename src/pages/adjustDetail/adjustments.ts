/*
 * Keeps the steps of an order that the order detail handed over, and carries out a refund by hand
 * for one that failed. The steps are shown at once and replaced by a fresh reading when the page
 * is outdated, after a refund, and before a failure is explained. A refusal because the refund
 * window has passed leads to the offer to close the order instead.
 */
import { computed, shallowRef } from 'vue'
import type { OrderComplaint } from '@/api/orders/complaint'
import {
  closeOrder,
  manualRefund,
  type OrderListType,
  type OrderStep,
  REFUND_WINDOW_PASSED,
} from '@/api/orders/orderDetail'
import { REFUND_WINDOWS } from '@/areas/orders/steps'
import { onOutdated } from '@/stack'
import type { OwnPage } from '@/stack/usePage'
import { onRefusal, RequestError, UnknownOutcome } from '@/utils/errors'
import { $showModal, confirmWrite, dataOf, dataOrNone, toast, toastSuccess } from '@/utils/feedback'
import type { ApiResponse } from '@/utils/records'

/** What the order detail hands over. */
export interface Adjustments<Step> {
  adjustData: Step[]
  complaintData: OrderComplaint[]
  type: OrderListType
}

/** The steps of an order in either layout, and what can be done about a refund that failed. */
export function useAdjustments<Step extends OrderStep>(
  page: Pick<OwnPage<never>, 'finish' | 'noteChange'> & { query: { orderId?: string }; data: Adjustments<Step> },
  call: (orderId: string) => Promise<ApiResponse<Step[] | null>>,
) {
  const { orderId = '' } = page.query
  const { adjustData, complaintData, type } = page.data
  const steps = shallowRef(adjustData)

  // An empty reply leaves the steps that are shown in place.
  async function refresh() {
    const fresh = dataOrNone(await call(orderId))
    if (fresh?.length) steps.value = fresh
  }
  onOutdated(refresh)

  async function offerClosing(subOrderId: string) {
    const question = {
      content: '当前交易已超过支付平台允许的退款时间，不可直接退款!您可以关闭当前修正订单，线下处理退款。',
      tip: REFUND_WINDOWS,
      confirmVal: '关闭订单',
      cancelVal: '暂不关闭',
      success: '关闭成功！',
    }
    await confirmWrite(question, () =>
      closeOrder({ subOrderIds: [subOrderId], closeRemark: '退款超时关闭订单', orderId }),
    )
    await page.finish()
  }

  async function refundByHand({ subOrderId, payStatus }: OrderStep) {
    await $showModal({ content: '是否确认手动退款?退款前，请先确认失败原因已经完成处理。' })
    await manualRefund(subOrderId)
      .then(dataOf)
      .catch(async (error: unknown) => {
        // With an unknown outcome the refund may have gone through, so no failure is announced.
        if (error instanceof RequestError && !(error instanceof UnknownOutcome)) {
          page.noteChange()
          // If a colleague has made it meanwhile, nothing has failed: the page shows that then.
          await refresh().finally(() => {
            // Still the same payStatus as at the tap means that the refund did fail. This runs
            // even if the reading failed, and then judges by the old steps.
            if (steps.value.some((step) => step.subOrderId === subOrderId && step.payStatus === payStatus))
              toast('手动退款失败')
          })
        }
        // Thrown on, so that the handler below can still tell which refusal it was.
        throw error
      })
      .catch(onRefusal({ [REFUND_WINDOW_PASSED]: () => offerClosing(subOrderId) }))
    page.noteChange()
    // Paid is paid, whatever becomes of this reading.
    await refresh().finally(() => toastSuccess('手动退款成功'))
  }

  // An id and not the step itself, so that the explanation follows each refresh and ends if the
  // step is gone.
  const explainedId = shallowRef<string>()

  return {
    steps,
    refundByHand,
    complaintsOf: ({ orderComplaintId }: OrderStep) =>
      type === 'complaintsOrder'
        ? complaintData.filter((each) => String(each.orderComplaintId) === String(orderComplaintId))
        : [],

    /** The step whose failed refund is being explained. */
    explained: computed(() => steps.value.find((step) => step.subOrderId === explainedId.value)),
    async explain(step?: OrderStep) {
      // Read first, so that the explanation opens on the current state; a call without a step just
      // closes it.
      if (step) await refresh()
      explainedId.value = step?.subOrderId
    },
  }
}
