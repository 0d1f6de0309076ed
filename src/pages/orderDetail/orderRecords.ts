import { ref, shallowReactive } from 'vue'
import { getComplaintList } from '@/api/orders/complaint'
import {
  getAbnormalDetail,
  getCloseOrderList,
  getComplaintDetail,
  getDetailUserInfo,
  getOrderSkuWeightDifference,
  getSaleDetail,
  getVideo,
  type OrderVideos,
} from '@/api/orders/orderDetail'
import { getOrderNotifyMessageListForCall } from '@/api/orders/reminder'
import { familyOf } from '@/areas/orders/orderFacts'
import { onOutdated, outdateTab, usePage } from '@/stack'
import { useDicts } from '@/store/dictData'
import { dataOrNone, whileReading } from '@/utils/feedback'
import { briefly, type Loaded, useLoaded } from '@/utils/loaded'
import type { ApiResponse } from '@/utils/records'

const orderCalls = { sale: getSaleDetail, complaint: getComplaintDetail, abnormal: getAbnormalDetail }

/** Whether an action or an amount may rest on it: not before it has come, and not after a failed reading. */
export const isKnown = ({ status, data }: Loaded<unknown>) =>
  status === 'loaded' || (status === 'loading' && data !== undefined)

/** All that both layouts read about an order, side by side. Each layout adds its goods and amounts with `load`. */
export function useOrderRecords() {
  const page = usePage('/pages/orderDetail/orderDetail', '/pages/orderDetail/oldOrderDetail')
  const { orderId = '', type = 'saleOrder', showMessage, openPage } = page.query
  const family = familyOf(type)

  /** By the name under which a failure is told. */
  const parts = shallowReactive(new Map<string, Loaded<unknown>>())
  /** The parts that are only looked at: no action rests on them, so none waits for them. */
  const asides = new Set<Loaded<unknown>>()
  /** How many of the others have never been read. */
  const stillToCome = ref(0)

  function load<T>(name: string, call: (orderId: string) => Promise<ApiResponse<T | null>>, { isAside = false } = {}) {
    const part = useLoaded(() => call(orderId), { immediate: false })
    const reading = part.reload()
    parts.set(name, part)
    if (isAside) asides.add(part)
    else {
      stillToCome.value++
      void reading.finally(() => stillToCome.value--)
    }
    return part
  }

  async function read(part: Loaded<unknown>) {
    if (!asides.has(part)) return part.refresh()
    await briefly(part.status === 'failed' ? part.reload() : part.refresh())
    // What stood there may no longer be true. The reading itself goes on.
    if (part.status === 'loading') void part.reload()
  }

  /** The screen takes no tap meanwhile, since its buttons may be about to change. */
  const refresh = (...outdated: Loaded<unknown>[]) => whileReading(() => Promise.all(outdated.map(read)))

  /** The order's money may have moved, here or on a page above. */
  function showChange(outdated: Iterable<Loaded<unknown>>) {
    outdateTab('/pages/statistics/statistics')
    return refresh(...outdated)
  }
  onOutdated(() => showChange(parts.values()))

  let videos: OrderVideos = {}

  return {
    orderId,
    type,
    family,
    order: load('订单', orderCalls[family]),
    consumer: load('用户信息', getDetailUserInfo),
    complaints: load('客诉信息', getComplaintList),
    closable: load('可关闭的订单', getCloseOrderList),
    reminders: showMessage === '1' ? load('催缴记录', getOrderNotifyMessageListForCall, { isAside: true }) : undefined,
    /** Only for an order opened from a notice about its anomaly. */
    weight: openPage === 'abnormal' ? load('重量差', getOrderSkuWeightDifference, { isAside: true }) : undefined,
    dicts: useDicts(
      'c_complaint_order_page_status',
      'complaint_source',
      'complaint_create_reason',
      'complaint_ext_status',
      'order_recog_page_type',
      'order_anomaly_status',
      'order_create_status_v2',
      'order_remark_type',
      'order_pay_if_type',
      'r_order_pay_status',
      'r_order_pay_status2',
    ),
    parts,
    stillToCome,
    load,
    refresh,

    /** After a write that leaves the page open. */
    changed(...outdated: Loaded<unknown>[]) {
      page.noteChange()
      return showChange(outdated)
    },

    /** Asked for again until both are there. */
    async readVideos() {
      if (!videos.topVideoUrl || !videos.assistVideoUrl) videos = dataOrNone(await getVideo(orderId)) ?? {}
      return videos
    },
  }
}

export type OrderRecords = ReturnType<typeof useOrderRecords>
