import { computed, ref, shallowRef } from 'vue'
import { getNoLineMachineSkuList, type NoLineGoods, type PickedGoods } from '@/api/goods/goodsPicker'
import { checkAmendOrder } from '@/api/orders/amendment'
import { REFUND_WINDOW_PASSED } from '@/api/orders/orderDetail'
import type { Amendment } from '@/areas/orders/amendment'
import { type Family, familyOf, isUnderContract } from '@/areas/orders/orderFacts'
import { REFUND_WINDOWS } from '@/areas/orders/steps'
import { $SDK } from '@/platform/analytics'
import { usePage } from '@/stack'
import { onRefusal, UnknownOutcome } from '@/utils/errors'
import { $showModal, dataOf, toast, toastSuccess, useBusy } from '@/utils/feedback'
import { isNumEmpty, toNumber } from '@/utils/format'
import { ALL_RIGHTS } from '@/utils/permissionTable'
import type { ApiResponse, Maybe, Numeric } from '@/utils/records'
import { getUserInfo } from '@/utils/storageUtil'

/** What a layout brings to the submission. */
export interface Layout<Body> {
  /** The body, or as a text why there is none. */
  bodyWith(remark: string): Body | string
  calls: Record<Family, (body: Body) => Promise<ApiResponse<unknown>>>
  /** Reads the order again: is it still what the page was handed? */
  isUnchanged(): Promise<boolean>
  /** The added goods that may be put on sale afterwards. */
  toOffer(): readonly PickedGoods[]
}

export const doorOf = ({ machineId, machineCode, doorNum }: Amendment) => ({ machineId, machineCode, doorNum })

/** Every amendment changes the quantity or the amount of some goods. */
export function areAlike<Goods extends { skuId: Numeric; amount?: Maybe<Numeric> }>(
  handed: readonly Goods[],
  fresh: readonly Goods[],
  countOf: (goods: Goods) => Maybe<Numeric>,
) {
  const summary = (list: readonly Goods[]) =>
    list
      .map((goods) => `${goods.skuId} ${toNumber(countOf(goods))} ${toNumber(goods.amount)}`)
      .sort()
      .join()
  return summary(handed) === summary(fresh)
}

async function askFirst(order: Amendment) {
  if (isUnderContract(order))
    await $showModal({ content: '修正订单后，该订单将终止合约，并停止自动追缴服务，确认要修正吗？' })
  if (getUserInfo()?.permissions?.includes(ALL_RIGHTS)) return
  const check = dataOf(await checkAmendOrder(order.orderId))
  await $showModal({ content: `订单仅支持修正${isNumEmpty(check?.allowAdjustCount)}次，确认提交？` })
}

const tellOfRefundWindow = () =>
  $showModal({
    content: '当前交易已超过支付平台允许的退款时间,不可直接退款!',
    tip: REFUND_WINDOWS,
    confirmVal: '确认',
    delCancel: true,
  })

/** Sends one amendment, however often it is asked to. Once that has been booked, every way leads to the detail. */
export function useSubmission<Body extends object>(order: Amendment, layout: Layout<Body>) {
  const page = usePage()
  const isAmended = ref(false)
  const offer = shallowRef<NoLineGoods>()

  async function send(body: Body) {
    try {
      dataOf(await layout.calls[familyOf(order.type)](body))
    } catch (error) {
      // Whatever it was refused for, the detail doesn't show yet.
      page.noteChange()
      if (error instanceof UnknownOutcome && !(await layout.isUnchanged())) await page.finish()
      throw error
    }
  }

  async function requestSuccess() {
    isAmended.value = true
    page.noteChange()
    toastSuccess('修正成功')
    $SDK.onEvent('访问订单', '点击修正订单')
    const onSkuInfoBoList = layout.toOffer().filter((goods) => goods.selectType !== 'history')
    try {
      const { data } = await getNoLineMachineSkuList({ ...doorOf(order), onSkuInfoBoList })
      if (data?.skuGroupDetailList?.length) offer.value = data
    } finally {
      // Said again, so that a failure of this query isn't taken for one of the amendment.
      if (!offer.value) await page.finish('修正成功')
    }
  }

  const [submit, isBusy] = useBusy(async (remark: string) => {
    if (isAmended.value) return
    const body = layout.bodyWith(remark)
    if (typeof body === 'string') return toast(body)
    await askFirst(order)
    // A colleague may have amended or closed it, or an amendment whose reply was lost may have been booked since: what
    // is sent are differences, so they would be charged or paid back on top.
    if (!(await layout.isUnchanged())) {
      toast('订单已变更，请核实')
      return page.finish()
    }
    await send(body).catch(onRefusal({ [REFUND_WINDOW_PASSED]: tellOfRefundWindow }))
    await requestSuccess()
  })

  return { submit, isBusy, isLocked: computed(() => isBusy.value || isAmended.value), offer }
}
