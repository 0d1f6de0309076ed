import { shallowReactive, watch } from 'vue'
import type { DictMap } from '@/api/dictionaries/dict'
import type { OrderSearch } from '@/api/orders/order'
import { useDictStore } from '@/store/dictData'
import { CallDropped } from '@/utils/errors'
import { dataOrNone } from '@/utils/feedback'
import { usePagedList } from '@/utils/pagedList'
import type { PageQuery } from '@/utils/records'
import { filterOf, type HandOver, type ListSettings, type Selection } from './lists/listSettings'
import { openedOrders } from './openedOrders'
import { lookUp, NO_ORDERS } from './search'
import { selectionOf } from './selection'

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

  const orders = usePagedList(load, {
    key: (order) => order.orderId,
    keepsRepeats: settings.type !== 'saleOrder',
    immediate: false,
  })
  const opened = openedOrders(orders)
  watch([() => state.filter, () => state.search], () => orders.reload())

  function forgetListed() {
    listed = undefined
    opened.forget()
  }

  const askAgain = (selection: Selection, fields: Partial<Selection['common']>) =>
    settings.request({ ...selection, common: { ...selection.common, ...fields } })

  // The lookup is part of loading the first page: its failure is the list's, and "重试" repeats it.
  async function load(page: PageQuery) {
    if (page.pageNum > 1 && listed) return askAgain(listed, page)
    forgetListed()
    if (state.search.text && !state.found && !(await findSearched())) return NO_ORDERS
    listed = selectionOf(page, state, settings)
    return settings.request(listed)
  }

  async function findSearched() {
    const { search } = state
    const found = await lookUp(search.text)
    if (search !== state.search) throw new CallDropped('another text has been searched since')
    state.found = found
    if (!found?.customerIdList.length) state.queryAll = true
    return found
  }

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
    forgetListed()
    // Without its dictionary the list starts with no state chosen, and so shows all.
    if (settings.startsFrom) await Promise.allSettled([dictStore.GetDictData([settings.startsFrom])])
    const period = state.started ? state.filter : undefined
    const { initial, filter = initial, searchText = '' } = settings.start(handOver, dicts, period)
    Object.assign(state, { started: true, initial, filter, queryAll: true })
    search(searchText)
  }

  /** The first showing starts the list, and so does every hand-over. */
  async function show(handOver?: HandOver) {
    if (wasShown && !handOver) return
    wasShown = true
    await start(handOver)
  }

  /** After the tab was out of sight: "今日" may be another day, and the opened orders may have changed. */
  async function catchUp() {
    const selection = listed
    if (!selection) return
    const { common } = selectionOf(selection.common, state, settings)
    if (common.createStartTime !== selection.common.createStartTime) await orders.reload()
    else
      await opened.readAgain(
        async (orderId) => dataOrNone(await askAgain(selection, { pageNum: 1, orderId }))?.records?.[0],
      )
  }

  return { settings, state, orders, show, search, setQueryAll, noteOpened: opened.note, catchUp }
}
