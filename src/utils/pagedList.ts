import { shallowReactive } from 'vue'
import { HandledError } from './errors'
import { dataOrNone } from './feedback'
import { toNumber } from './format'
import type { ApiResponse, PageQuery, PageResult } from './records'
import { readsOfComponent } from './request/session'

type ListStatus = 'loading' | 'loadmore' | 'nomore' | 'failed'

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
  /** A row that an earlier page has listed is dropped: pages shift when records are added meanwhile. */
  key?: (row: Row) => string | number
  /** For a list in which several rows may have one key, such as two complaints about one order: none is dropped. */
  keepsRepeats?: boolean
  /** For a call whose count of pages can't be relied on: the list ends with the first page that adds nothing. */
  untilEmpty?: boolean
  /** For a call that counts its rows, and not its pages. */
  byTotal?: boolean
  pageSize?: number
  /** False leaves the first `reload` to the caller. */
  immediate?: boolean
}

export function usePagedList<Row>(
  load: (page: PageQuery) => Promise<ApiResponse<PageResult<Row> | null>>,
  { key, keepsRepeats, untilEmpty, byTotal, pageSize = 20, immediate = true }: Options<Row> = {},
): PagedList<Row> {
  const own = readsOfComponent()
  /** How many rows have each key. */
  let listed = new Map<string | number, number>()
  /** How many of the server's rows lie before the next one wanted. */
  let offset = 0
  /** The only call whose reply still counts. */
  let pending: { anew: boolean } | undefined

  function waitFor(call: typeof pending) {
    pending = call
    list.busy = !!call
  }

  function unlisted(records: Row[]) {
    // After a removal a page is asked for again, and begins with rows that are here.
    if (!key || keepsRepeats) return records.slice(offset % pageSize)
    return records.filter((row) => !listed.has(key(row)))
  }

  function show(rows: Row[]) {
    listed = new Map()
    for (const each of key ? rows.map(key) : []) listed.set(each, (listed.get(each) ?? 0) + 1)
    list.rows = rows
  }

  function accept(pageNum: number, page: PageResult<Row> | null | undefined, anew: boolean) {
    const records = page?.records ?? []
    const added = anew ? records : unlisted(records)
    show(anew ? added : list.rows.concat(added))
    list.total = toNumber(page?.total, list.rows.length)
    const pages = byTotal ? toNumber(page?.total) / pageSize : toNumber(page?.pages)
    const hasMore = untilEmpty ? added.length > 0 : pageNum < pages
    list.status = hasMore ? 'loadmore' : 'nomore'
    offset = pageNum * pageSize
  }

  async function fetchPage(pageNum: number, anew: boolean) {
    const call = { anew }
    waitFor(call)
    try {
      const reply = await own(() => load({ pageNum, pageSize }))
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
    keyOf(row: Row, index: number) {
      const own = key?.(row) ?? index
      return (listed.get(own) ?? 0) > 1 ? `${own} ${index}` : own
    },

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
      show([...list.rows.slice(0, index), ...(changed ? [changed] : []), ...list.rows.slice(index + 1)])
      if (changed) return
      // The server's later rows have moved up by one: the next load steps back, or one of them would be missed.
      // A next page already on its way was asked for without that step, so it is dropped.
      offset--
      list.total--
      if (pending && !pending.anew) waitFor(undefined)
    },
  })

  if (immediate) void list.reload()
  return list
}
