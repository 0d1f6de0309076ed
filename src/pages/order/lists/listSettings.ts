// The four order lists are one list. This is what each of them settles for itself.

import type { DictMap } from '@/api/dictionaries/dict'
import type { OrderPage, OrderRow, OrderSearch } from '@/api/orders/order'
import type { CardFace } from '@/areas/orders/cardFace'
import type { FilterItem, FilterState, FilterTag, Period } from '@/utils/filters'
import type { PermissionKey } from '@/utils/permissionTable'
import type { ApiResponse, PageQuery } from '@/utils/records'
import type { OrderConfigInfo } from '@/utils/storageUtil'

export const orderDictTypes = [
  'order_anomaly_status',
  'order_recog_page_type',
  'c_complaint_order_page_status',
  'r_order_pay_status2',
  'r_order_close_page',
  'order_create_status_v2',
  'order_deduction_type',
  'complaint_ext_status',
] as const
type OrderDictType = (typeof orderDictTypes)[number]
export type OrderDicts = Readonly<DictMap<OrderDictType>>

export type FilterKey =
  | 'subTabTypeList'
  | 'checkedCloseList'
  | 'checkedOrderPayStatus'
  | 'checkedRefundStatus'
  | 'checkedOrderCreateStatus'
  | 'checkedDealWithStatus'
  | 'checkedAbnormalStatus'
  | 'checkedOrderDeductionStatus'
export type OrderFilter = FilterState<FilterKey>

/** A filter that holds nothing but this. */
export const filterOf = (
  codes: Partial<OrderFilter['codes']> = {},
  { timeStatus, dates }: Period = {},
): OrderFilter => ({
  timeStatus,
  dates,
  codes: {
    subTabTypeList: [],
    checkedCloseList: [],
    checkedOrderPayStatus: [],
    checkedRefundStatus: [],
    checkedOrderCreateStatus: [],
    checkedDealWithStatus: [],
    checkedAbnormalStatus: [],
    checkedOrderDeductionStatus: [],
    ...codes,
  },
})

/** What another screen wants a list to show; empty where the user has only opened it. */
export type HandOver = Partial<Omit<OrderConfigInfo, 'orderTabType'>> & { machineCode?: string }

interface Start {
  /** What "重置" gives. */
  initial: OrderFilter
  /** In force at first, if that differs. */
  filter?: OrderFilter
  searchText?: string
}

/** All that a request is made from. */
export interface Selection {
  common: PageQuery & OrderSearch & { createStartTime: number | null; createEndTime: number | null }
  codes: OrderFilter['codes']
  merchantName?: string
  queryAll: boolean
}

export interface ListSettings {
  type: OrderConfigInfo['orderTabType']
  name: string
  detailKey: PermissionKey
  phoneField: 'phone' | 'mobile'
  /** The list always sends a period, and the switch "全量时间" lifts it for a consumer. */
  hasAllTime?: boolean
  /** The dictionary that `start` takes its states from; the first request waits for it. */
  startsFrom?: OrderDictType
  tags: FilterTag<FilterKey>[]
  sections(dicts: OrderDicts): FilterItem<FilterKey>[]
  /** `period` is the one in force, if the list has been open before. */
  start(handOver: HandOver, dicts: OrderDicts, period?: Period): Start
  request(selection: Selection): Promise<ApiResponse<OrderPage>>
  face(order: OrderRow, dicts: OrderDicts): CardFace
}
