/*
 * Holds the lists while they are edited and compares them with `loaded` when the entries are asked
 * for. The refs are shallow, so each edit has to put new lists in place; a change inside a line
 * would not reach `shown`.
 */
import { computed, shallowRef, watch } from 'vue'
import type { Direction } from '@/api/door/replenishment'
import type { OnLineSku } from '@/api/goods/goods'
import { toast } from '@/utils/feedback'
import { SORT_OPTIONS, type SortOption, stockAndTallyingSort } from '@/utils/lists'
import { type GoodsSearch, matchesSearch } from '@/utils/stockCount'
import { eachList, entriesOf, type Line, type Lists, withAdded, withChanged, without } from './lines'

/** The working copy of a picking list. A search only hides lines; adding, removing or marking goods ends it. */
export function useLines(loaded: Lists) {
  const lists = shallowRef(loaded)
  const search = shallowRef<GoodsSearch>({})
  const sort = shallowRef<SortOption>(SORT_OPTIONS[0])

  function sortLines() {
    const { value, key } = sort.value
    // Sorts copies, because at first these arrays are the ones of `loaded`, which later
    // comparisons need as they were.
    lists.value = eachList((direction) => stockAndTallyingSort([...lists.value[direction]], value, key))
  }
  // Runs at once and at each new choice, but not after an edit, so added goods stay in front until
  // then.
  watch(sort, sortLines, { immediate: true })

  function showAll(changed: Lists) {
    lists.value = changed
    search.value = {}
  }

  return {
    lists,
    search,
    sort,
    shown: computed(() => eachList((it) => lists.value[it].filter((line) => matchesSearch(line, search.value)))),
    entries: () => entriesOf(loaded, lists.value),
    remove: (ids: readonly number[]) => showAll(without(lists.value, ids)),
    markOffSale: (ids: readonly number[]) => showAll(withChanged(lists.value, ids, { skuIsDown: 0 })),

    add(direction: Direction, goods: readonly OnLineSku[]) {
      const changed = withAdded(lists.value, loaded, direction, goods)
      if (changed) showAll(changed)
      else toast('最大可添加50个！')
    },

    // Keeps the search, unlike the other edits: changing a found line doesn't bring back the
    // hidden ones.
    change(ids: readonly number[], change: Partial<Line>) {
      lists.value = withChanged(lists.value, ids, change)
    },
  }
}

export type Lines = ReturnType<typeof useLines>
