/*
 * Turns the page, the filter and the result of a search into the `Selection` from which a list
 * makes its request; a search that found an order overrules the filters first, and the period is
 * then read from what remains.
 */
import type { OrderSearch } from '@/api/orders/order'
import { endOfDay, timeToTimestamp } from '@/utils/dates'
import { periodOf } from '@/utils/filters'
import type { PageQuery } from '@/utils/records'
import { filterOf, type ListSettings, type OrderFilter, type Selection } from './lists/listSettings'
import { NO_SEARCH } from './search'

interface Choices {
  filter: OrderFilter
  found?: OrderSearch
  queryAll: boolean
}

/** With one order found, the filters are greyed and can't be changed, so they must not hide it. */
const filterInForce = ({ filter, found }: Choices, { hasAllTime }: ListSettings) =>
  found?.orderId ? filterOf({}, hasAllTime ? filter : {}) : filter

export function selectionOf(page: PageQuery, choices: Choices, settings: ListSettings): Selection {
  const filter = filterInForce(choices, settings)
  // Without a period both ends are null; otherwise they run from the first day's start to the last
  // day's end.
  const [first, last] = periodOf(filter) ?? []
  const createStartTime = first ? timeToTimestamp(first, 'start') : null
  const createEndTime = last ? endOfDay(last) : null
  return {
    common: { ...page, ...(choices.found ?? NO_SEARCH), createStartTime, createEndTime },
    codes: filter.codes,
    merchantName: filter.merchant?.merchantName,
    queryAll: choices.queryAll,
  }
}
