import { computed, shallowReactive, shallowRef, toRaw, toValue, watch } from 'vue'
import { settledDoubts, toast } from './feedback'

type Key = string | number

export interface Ticks<Row, Id extends Key> {
  /** In the order of ticking, whether their rows are shown or not. */
  readonly ids: Id[]
  /** The ticked rows, also those of earlier searches. One that was given as a bare id joins once it has been shown. */
  readonly rows: Row[]
  readonly count: number
  /** Every shown row that can be ticked is, and there is one. */
  readonly isAll: boolean
  /** Against what the ticks started from. */
  readonly added: Id[]
  readonly removed: Id[]
  has(row: Row | Id): boolean
  toggle(row: Row): void
  /** "全选": ticks or unticks the rows shown, and leaves the others as they are. */
  toggleAll(): void
  untick(rows: readonly (Row | Id)[]): void
  /** Starts anew from these rows or ids; without any, nothing is ticked. */
  reset(rows?: readonly (Row | Id)[]): void
}

interface Options<Row, Id> {
  key: (row: Row) => Id
  /** Rows or ids. A function is followed, for what is loaded: what the user has changed meanwhile stays changed. */
  initial?: readonly NoInfer<Row | Id>[] | (() => readonly NoInfer<Row | Id>[] | null | undefined)
  /** A row that can't be ticked can still be unticked. */
  canTick?: (row: Row) => boolean
  /** Where several sources list one id: only one of these rows is ticked, and ticking another takes its place. */
  source?: (row: Row) => unknown
  /** No more than `count` can be ticked; whoever tries is told `text`. */
  limit?: { count: number; text: string }
}

/** A choice among rows. It goes by their ids, so it outlives searches, further pages and reloads. */
export function useTicks<Row extends object, Id extends Key>(
  shown: () => readonly Row[],
  { key, initial, canTick = () => true, source, limit }: Options<Row, Id>,
): Ticks<Row, Id> {
  const isRow = (each: Row | Id): each is Row => typeof each === 'object'
  const idOf = (each: Row | Id) => (isRow(each) ? key(each) : each)
  // An id is a number in one reply and a text in the next, or in an address.
  const textOf = (each: Row | Id) => String(idOf(each))
  const byText = (rows: readonly (Row | Id)[]) => new Map(rows.map((each) => [textOf(each), each]))

  const ticked = shallowReactive(new Map<string, Row | Id>())
  const start = shallowRef(byText([]))
  function has(each: Row | Id) {
    const kept = ticked.get(textOf(each))
    if (kept === undefined) return false
    return !source || !isRow(each) || !isRow(kept) || String(source(each)) === String(source(kept))
  }
  const added = () => [...ticked.values()].filter((each) => !start.value.has(textOf(each)))
  const removed = () => [...start.value.values()].filter((each) => !has(each))

  const tickable = computed(() => shown().filter(canTick))
  const tickableIds = computed(() => tickable.value.map(textOf))
  // The size changes with every tick. Following it alone keeps a tick among thousands of rows as quick as among few.
  const isAll = computed(() => {
    if (source) return tickable.value.length > 0 && tickable.value.every(has)
    const unfollowed = toRaw(ticked)
    return ticked.size > 0 && tickableIds.value.length > 0 && tickableIds.value.every((id) => unfollowed.has(id))
  })

  function tick(rows: readonly Row[]) {
    for (const row of rows) {
      if (limit && ticked.size >= limit.count) return toast(limit.text)
      ticked.set(textOf(row), row)
    }
  }

  function untick(rows: readonly (Row | Id)[]) {
    for (const each of rows) ticked.delete(textOf(each))
  }

  function toggleAll() {
    const wasAll = isAll.value
    // Where the limit leaves no room for all, the first rows get it.
    if (wasAll || limit) untick(tickable.value)
    if (!wasAll) tick(tickable.value)
  }

  function giveIdsTheirRows() {
    for (const row of shown()) {
      const kept = ticked.get(textOf(row))
      if (kept !== undefined && !isRow(kept)) ticked.set(textOf(row), row)
    }
  }

  function reset(rows: readonly (Row | Id)[] = []) {
    start.value = byText(rows)
    ticked.clear()
    for (const [id, each] of start.value) ticked.set(id, each)
    giveIdsTheirRows()
  }

  function moveStart(rows?: readonly (Row | Id)[] | null) {
    const [gained, lost] = [added(), removed()]
    reset(rows ?? [])
    untick(lost)
    for (const each of gained) ticked.set(textOf(each), each)
  }

  /** A lost write took all ticked rows or none. Their list shows which, as soon as it has been read again. */
  function settle() {
    const before = shown()
    setTimeout(() => {
      const now = shown()
      const unticked = before.filter((row) => !has(row))
      // Of several pages only the first has been read again, which says nothing of the rest.
      const reread = now.length < unticked.length ? before.slice(0, now.length) : before
      if (reread.some(has) && !now.some(has)) ticked.clear()
    })
  }

  watch(() => toValue(initial), moveStart, { immediate: true, flush: 'sync' })
  watch(shown, giveIdsTheirRows)
  watch(settledDoubts, settle, { flush: 'sync' })

  return {
    get ids() {
      return [...ticked.values()].map(idOf)
    },
    get rows() {
      return [...ticked.values()].filter(isRow)
    },
    get count() {
      return ticked.size
    },
    get isAll() {
      return isAll.value
    },
    get added() {
      return added().map(idOf)
    },
    get removed() {
      return removed().map(idOf)
    },
    has,
    toggle: (row) => (has(row) ? untick([row]) : tick([row].filter(canTick))),
    toggleAll,
    untick,
    reset,
  }
}
