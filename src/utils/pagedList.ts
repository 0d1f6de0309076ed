import { shallowReactive } from 'vue'
import { HandledError } from './errors'
import { dataOrNone } from './feedback'
import type { ApiResponse, PageQuery, PageResult } from './records'

export type ListStatus = 'loading' | 'loadmore' | 'nomore' | 'failed'

export interface PagedList<Row> {
  readonly rows: Row[]
  readonly total: number
  /** "loading" while the first page is awaited, "loadmore" while more may follow. */
  readonly status: ListStatus
  /** A call is under way, and `loadMore` does nothing. */
  readonly busy: boolean
  /** Raised by every `reload`. */
  readonly run: number
  keyOf(row: Row, index: number): string | number
  /** For a new query: empties the list and loads its first page. */
  reload(): Promise<boolean>
  /** For a pull-down: the rows stay until the first page replaces them. True if it came. */
  refresh(): Promise<boolean>
  /** The next page, or the failed one again. */
  loadMore(): Promise<boolean>
  /** Changes one row in place, or removes it if the change gives nothing. Needs the option `key`. */
  update(key: string | number, change: (row: Row) => Row | undefined): void
}

interface Options<Row> {
  /** A row whose key is listed already is dropped: pages shift when records are added meanwhile. */
  key?: (row: Row) => string | number
  pageSize?: number
  /** False leaves the first `reload` to the caller. */
  immediate?: boolean
}

export function usePagedList<Row>(
  load: (page: PageQuery) => Promise<ApiResponse<PageResult<Row> | null>>,
  { key, pageSize = 20, immediate = true }: Options<Row> = {},
): PagedList<Row> {
  let listed = new Set<string | number>()
  /** How many of the server's rows lie before the next one wanted. */
  let offset = 0
  /** The only call whose reply still counts. */
  let pending: { anew: boolean } | undefined

  function waitFor(call: typeof pending) {
    pending = call
    list.busy = !!call
  }

  function isNew(row: Row) {
    if (!key) return true
    return !listed.has(key(row)) && !!listed.add(key(row))
  }

  function accept(pageNum: number, page: PageResult<Row> | null | undefined, anew: boolean) {
    if (anew) listed = new Set()
    list.rows = (anew ? [] : list.rows).concat((page?.records ?? []).filter(isNew))
    list.total = page?.total ?? list.rows.length
    list.status = pageNum < (page?.pages ?? 0) ? 'loadmore' : 'nomore'
    offset = pageNum * pageSize
  }

  async function fetchPage(pageNum: number, anew: boolean) {
    const call = { anew }
    waitFor(call)
    try {
      const reply = await load({ pageNum, pageSize })
      if (pending !== call) return false
      accept(pageNum, dataOrNone(reply), anew)
      return true
    } catch (error) {
      // A failed pull-down leaves a list that has rows as it was.
      if (pending === call && !(anew && list.rows.length > 0)) {
        list.status = 'failed'
        if (anew) offset = 0
      }
      if (error instanceof HandledError) return false
      throw error
    } finally {
      if (pending === call) waitFor(undefined)
    }
  }

  const list = shallowReactive({
    rows: [] as Row[],
    total: 0,
    status: 'loading' as ListStatus,
    busy: false,
    run: 0,
    keyOf: (row: Row, index: number) => key?.(row) ?? index,

    reload() {
      Object.assign(list, { rows: [], total: 0, status: 'loading', run: list.run + 1 })
      return fetchPage(1, true)
    },

    refresh: () => fetchPage(1, true),

    async loadMore() {
      if (pending || list.status === 'nomore' || list.status === 'loading') return false
      list.status = offset === 0 ? 'loading' : 'loadmore'
      return fetchPage(Math.floor(offset / pageSize) + 1, offset === 0)
    },

    update(wanted: string | number, change: (row: Row) => Row | undefined) {
      const index = list.rows.findIndex((row) => key?.(row) === wanted)
      const row = list.rows[index]
      if (row === undefined) return
      const changed = change(row)
      list.rows = [...list.rows.slice(0, index), ...(changed ? [changed] : []), ...list.rows.slice(index + 1)]
      if (changed) return
      // The server's later rows have moved up by one: the next load steps back, or one of them would be missed.
      // A next page already on its way was asked for without that step, so it is dropped.
      offset--
      list.total--
      listed.delete(wanted)
      if (pending && !pending.anew) waitFor(undefined)
    },
  })

  if (immediate) void list.reload()
  return list
}
