import { computed, shallowReactive, shallowRef, watch } from 'vue'
import type { Direction } from '@/api/door/replenishment'
import type { Job } from '@/areas/door/job'
import { tallyData } from '@/areas/door/unfinishedWork'
import { SORT_OPTIONS, type SortOption } from '@/utils/lists'
import { type GoodsSearch, matchesSearch } from '@/utils/stockCount'
import { enteredIn } from './entered'
import { type Line, type Lists, notListed, oneFill, sortLines, type TallyWork } from './lines'

/** Each line is followed by its own card, so that a tap draws that card alone. */
const followed = (lines: Line[]) => lines.map((line) => shallowReactive(line))

/** The lists of a job as they are worked on and shown. Every change is saved at once. */
export function useLists(job: Job, work: TallyWork) {
  const { mode } = work
  const lists = shallowRef(work.lists)
  // An opening of the door may find another stock.
  watch(
    () => work.lists,
    ({ REPLENISHMENT, REMOVE_SKU }) =>
      (lists.value = { REPLENISHMENT: followed(REPLENISHMENT), REMOVE_SKU: followed(REMOVE_SKU) }),
    { immediate: true },
  )

  const save = () => tallyData.update(job, { entered: enteredIn(lists.value, work.planned, mode) })

  const search = shallowRef<GoodsSearch>({})
  const sort = shallowRef<SortOption>(SORT_OPTIONS[0])
  /** Lines that were added since the last search or sorting stay on top, where they are looked for. */
  const sorted = shallowRef(lists.value)
  watch([search, sort], () => (sorted.value = lists.value), { flush: 'sync' })

  function shownOf(direction: Direction) {
    const found = lists.value[direction].filter((line) => matchesSearch(line, search.value))
    const added = notListed(found, sorted.value[direction])
    return [...added, ...sortLines(notListed(found, added), sort.value)]
  }

  const shown = computed<Lists>(() => ({ REPLENISHMENT: shownOf('REPLENISHMENT'), REMOVE_SKU: shownOf('REMOVE_SKU') }))

  function change(direction: Direction, changed: (lines: Line[]) => Line[]) {
    lists.value = { ...lists.value, [direction]: followed(changed(lists.value[direction])) }
    save()
  }

  return {
    lists,
    shown,
    search,
    sort,
    change,
    edit(line: Line, edited: Partial<Line>) {
      Object.assign(line, edited)
      save()
    },
    remove: (direction: Direction, line: Line) => change(direction, (lines) => lines.filter((each) => each !== line)),

    /** As `change`, and ends a search that might hide the new lines. */
    add(direction: Direction, added: (lines: Line[]) => Line[]) {
      if (search.value.skuName || search.value.barcode) search.value = {}
      change(direction, added)
    },

    fillShown() {
      for (const line of shown.value.REPLENISHMENT) Object.assign(line, oneFill(line, mode))
      save()
    },
  }
}
