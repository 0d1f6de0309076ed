/*
 * Holds the choices behind the list of payment reminders: the sort orders, who can be reminded,
 * what the messages cost, and the query made from filter, search and sort. Dates become timestamps
 * when `reminderQuery` is called, so its caller keeps the result and asks further pages with it.
 */
import type { OrderSearch } from '@/api/orders/order'
import type { ReminderQuery, ReminderRow } from '@/api/orders/reminder'
import { timeToTimestamp } from '@/utils/dates'
import { type FilterState, periodOf } from '@/utils/filters'
import { toFixedTwo } from '@/utils/format'
import { multiply } from '@/utils/money'
import { expandCreateTypes } from '../lists/common'
import { manualFirst } from '../lists/unPayedOrder'
import { NO_SEARCH } from '../search'

export type ReminderFilter = FilterState<
  'status' | 'checkedOrderPayStatus' | 'checkedOrderDeductionStatus' | 'checkedOrderCreateStatus'
>

/**
 * `useReminderList` takes the entry at index 1 as its first sort, so a new order here changes that
 * default.
 */
export const sortOptions = [
  { title: '最后催缴时间升序', sortType: 'last_urged_time', sortValue: 'ASC' },
  { title: '最后催缴时间降序', sortType: 'last_urged_time', sortValue: 'DESC' },
  { title: '订单创建时间升序', sortType: 'create_time', sortValue: 'ASC' },
  { title: '订单创建时间降序', sortType: 'create_time', sortValue: 'DESC' },
] as const
export type Sort = (typeof sortOptions)[number]

export const canRemind = (order: ReminderRow) => order.smsStatus === 'ALLOW'

/** The partner's text is billed as two messages. */
export const chargeOf = (count: number, isPartner: boolean) => toFixedTwo(multiply(isPartner ? 0.1 : 0.05, count))

/**
 * An order that was found drops every filter: the code lists are sent empty, and the status as
 * "ALL". Found customers or machines are combined with the filters instead.
 */
export function reminderQuery(chosen: ReminderFilter, found: OrderSearch = NO_SEARCH, { sortType, sortValue }: Sort) {
  // With one order found, the filters are greyed and can't be changed, so they must not hide it.
  const filter = found.orderId ? undefined : chosen
  // Without a period both ends are undefined and go out as null. Otherwise the period runs from
  // the start of the first day to the end of the last.
  const [first, last] = periodOf(filter ?? {}) ?? []
  return {
    startTime: first ? timeToTimestamp(first, 'start') : null,
    endTime: last ? timeToTimestamp(last, 'end') : null,
    payStatusList: filter?.codes.checkedOrderPayStatus ?? [],
    orderDeductionTypeList: manualFirst(filter?.codes.checkedOrderDeductionStatus ?? []),
    orderCreateTypeList: expandCreateTypes(filter?.codes.checkedOrderCreateStatus ?? []),
    status: filter?.codes.status[0] ?? 'ALL',
    merchantName: filter?.merchant?.merchantName,
    orderId: found.orderId,
    customerIdList: found.customerIdList,
    queryMerchantIdList: found.machineIdList,
    sortType,
    sortValue,
  } satisfies Partial<ReminderQuery>
}
