import { shallowReactive, watch } from 'vue'
import type { OrderSearch } from '@/api/orders/order'
import { getSendMessageList } from '@/api/orders/reminder'
import { CallDropped } from '@/utils/errors'
import { usePagedList } from '@/utils/pagedList'
import type { PageQuery } from '@/utils/records'
import { useTicks } from '@/utils/ticks'
import { lookUpByForm, NO_ORDERS } from '../search'
import { canRemind, type ReminderFilter, reminderQuery, type Sort, sortOptions } from './reminders'

/** What the unpaid list hands over. The text comes only with what it has found. */
export interface UnpaidOrderFilter {
  filter: ReminderFilter
  search: { text: string; found?: OrderSearch }
}

/** The orders that could be reminded of, and those of them that are chosen. */
export function useReminderList(handed: UnpaidOrderFilter) {
  const state = shallowReactive({
    filter: handed.filter,
    sort: sortOptions[1] as Sort,
    typed: handed.search.text,
    /** A new record for every search, so that the same text can be searched again. */
    search: { text: handed.search.text },
    found: handed.search.found,
  })

  /** What the first page was asked with; further pages are asked alike, also after midnight. */
  let listed: ReturnType<typeof reminderQuery> | undefined

  async function load(page: PageQuery) {
    if (page.pageNum > 1 && listed) return getSendMessageList({ ...page, ...listed })
    const { search } = state
    if (search.text && !state.found) {
      const found = await lookUpByForm(search.text)
      if (search !== state.search) throw new CallDropped('another text has been searched since')
      if (!found) return NO_ORDERS
      state.found = found
    }
    listed = reminderQuery(state.filter, state.found, state.sort)
    return getSendMessageList({ ...page, ...listed })
  }

  const orders = usePagedList(load, { key: (order) => order.orderId })
  const ticks = useTicks(() => orders.rows, {
    key: (order) => order.orderId,
    canTick: canRemind,
    limit: { count: 50, text: '最多可勾选50条' },
  })

  watch([() => state.filter, () => state.search, () => state.sort], () => orders.reload())
  // A new first page empties the choice: no order that is out of sight is charged for.
  watch(
    () => orders.rows[0],
    () => ticks.reset(),
  )

  function search(typed: string) {
    const text = typed.trim()
    Object.assign(state, { typed: text, search: { text }, found: undefined })
  }

  return { state, orders, ticks, search }
}
