import { shallowReactive, watch } from 'vue'
import type { DictMap } from '@/api/dictionaries/dict'
import type { OrderSearch } from '@/api/orders/order'
import { useDictStore } from '@/store/dictData'
import { endOfDay, timeToTimestamp } from '@/utils/dates'
import { CallDropped } from '@/utils/errors'
import { dataOf } from '@/utils/feedback'
import { periodOf } from '@/utils/filters'
import { usePagedList } from '@/utils/pagedList'
import type { PageQuery } from '@/utils/records'
import { filterOf, type HandOver, type ListSettings, type Selection } from './lists/listSettings'
import { lookUp, NO_ORDERS, NO_SEARCH } from './search'

export type OrderList = ReturnType<typeof useOrderList>

/** One of the four lists: what is chosen, and the orders that it gives. It loads nothing before `show`. */
export function useOrderList(settings: ListSettings) {
  const dictStore = useDictStore()
  const dicts: DictMap = dictStore.dictDataList

  const state = shallowReactive({
    started: false,
    filter: filterOf(),
    /** What "重置" gives. */
    initial: filterOf(),
    /** The period has come from the sheet, and so ends at the last whole second of its day. */
    periodChosen: false,
    queryAll: true,
    /** What stands in the search box. */
    typed: '',
    /** The search in force; a new record for every search, so that the same text can be searched again. */
    search: { text: '' },
    /** Absent until the search has found something. */
    found: undefined as OrderSearch | undefined,
  })

  let wasShown = false
  /** What the rows were asked with. Further pages and single rows are asked with the same, also after midnight. */
  let listed: Selection | undefined
  /** The listed orders whose detail was opened, each with its last opening, until their rows are fresh. */
  const opened = new Map<string, symbol>()

  /** With one order found, the filters are greyed and can't be changed, so they must not hide it. */
  const filterInForce = () =>
    state.found?.orderId ? filterOf({}, settings.hasAllTime ? state.filter : {}) : state.filter

  function select(page: PageQuery): Selection {
    const filter = filterInForce()
    const [first, last] = periodOf(filter) ?? []
    const endOf = (day: string) => (state.periodChosen ? timeToTimestamp(day, 'end') : endOfDay(day))
    const createStartTime = first ? timeToTimestamp(first, 'start') : null
    const createEndTime = last ? endOf(last) : null
    return {
      common: { ...page, ...(state.found ?? NO_SEARCH), createStartTime, createEndTime },
      codes: filter.codes,
      merchantName: filter.merchant?.merchantName,
      queryAll: state.queryAll,
    }
  }

  const askAgain = (selection: Selection, fields: Partial<Selection['common']>) =>
    settings.request({ ...selection, common: { ...selection.common, ...fields } })

  // The lookup is part of loading the first page: its failure is the list's, and "重试" repeats it.
  async function load(page: PageQuery) {
    if (page.pageNum > 1 && listed) return askAgain(listed, page)
    listed = undefined
    opened.clear()
    const { search } = state
    if (search.text && !state.found) {
      const found = await lookUp(search.text)
      if (search !== state.search) throw new CallDropped('another text has been searched since')
      state.found = found
      if (!found?.customerIdList.length) state.queryAll = true
      if (!found) return NO_ORDERS
    }
    listed = select(page)
    return settings.request(listed)
  }

  const orders = usePagedList(load, {
    key: (order) => order.orderId,
    keepsRepeats: settings.type !== 'saleOrder',
    immediate: false,
  })
  watch([() => state.filter, () => state.search], () => orders.reload())

  function search(typed: string) {
    const text = typed.trim()
    Object.assign(state, { typed: text, search: { text }, found: undefined })
    if (!text) state.queryAll = true
  }

  function setQueryAll(queryAll: boolean) {
    state.queryAll = queryAll
    return orders.reload()
  }

  /** Builds every filter and the search anew, so that none stays in force. */
  async function start(handOver: HandOver = {}) {
    listed = undefined
    opened.clear()
    // Without its dictionary the list starts with no state chosen, and so shows all.
    if (settings.startsFrom) await Promise.allSettled([dictStore.GetDictData([settings.startsFrom])])
    const period = state.started ? state.filter : undefined
    const { initial, filter = initial, searchText = '' } = settings.start(handOver, dicts, period)
    Object.assign(state, { started: true, initial, filter, periodChosen: false, queryAll: true })
    search(searchText)
  }

  /** The first showing starts the list, and so does every hand-over. */
  async function show(handOver?: HandOver) {
    if (wasShown && !handOver) return
    wasShown = true
    await start(handOver)
  }

  const rowsOf = (orderId: string) => orders.rows.filter((row) => row.orderId === orderId)

  function noteOpened(orderId: string) {
    if (rowsOf(orderId).length > 0) opened.set(orderId, Symbol())
  }

  async function refreshRow(selection: Selection, orderId: string, opening: symbol) {
    const page = dataOf(await askAgain(selection, { pageNum: 1, orderId }))
    if (selection === listed) orders.update(orderId, () => page?.records?.[0])
    if (opened.get(orderId) === opening) opened.delete(orderId)
  }

  /** After the tab was out of sight: "今日" may be another day, and the opened orders may have changed. */
  async function catchUp() {
    const selection = listed
    if (!selection) return
    if (select(selection.common).common.createStartTime !== selection.common.createStartTime) {
      await orders.reload()
    } else if ([...opened.keys()].some((orderId) => rowsOf(orderId).length > 1)) {
      // Nothing tells which of an order's rows is which.
      await orders.refresh()
    } else {
      await Promise.all([...opened].map(([orderId, opening]) => refreshRow(selection, orderId, opening)))
    }
  }

  return { settings, state, orders, filterInForce, show, search, setQueryAll, noteOpened, catchUp }
}
