/*
 * Keeps the brand rows of a form and holds their counts within the free slots. What is typed is
 * stored at once and cut back only after a pause, so for a moment the rows may take more than
 * there is. The row typed in last is remembered, because it gives way first.
 */
import { computed, onScopeDispose, shallowRef } from 'vue'
import type { Brand } from '@/api/strategies/operationStrategy'
import { toast } from '@/utils/feedback'
import { useForm } from '@/utils/form'
import { required } from '@/utils/rules'
import { slotsIn, withinBudget } from './slots'

const CORRECTION_DELAY = 500

/**
 * Counted for the whole module, so an id is not used again after its row is removed.
 */
let lastId = 0
const newRow = () =>
  useForm(
    { id: ++lastId, brand: undefined as Brand | undefined, count: '' },
    { brand: [required('品牌信息不能为空')], count: [(count) => !Number(count) && '预留信息不能为空'] },
  )

export type BrandRow = ReturnType<typeof newRow>

/** The rows of the form, each a small form of its own. Together they take no more than the free slots. */
export function useBrandRows(free: () => number) {
  // Shallow, so a change of the list is noticed only when a new array is assigned, as add and
  // remove do.
  const rows = shallowRef([newRow()])
  const counts = computed(() => rows.value.map(({ values }) => values.count))
  // Before a correction the counts may exceed the free slots: 35 of 30 leave 0 here, not -5.
  const remaining = computed(() => Math.max(0, free() - slotsIn(counts.value)))
  let typedIn: BrandRow | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  function correct() {
    clearTimeout(timer)
    // If no row was typed in, or that row has been removed, the index is -1 and the rows give way
    // from the last one upwards.
    const kept = withinBudget(counts.value, free(), typedIn ? rows.value.indexOf(typedIn) : -1)
    for (const [index, { values }] of rows.value.entries()) values.count = kept[index] ?? ''
  }

  return {
    rows,
    remaining,

    add() {
      if (remaining.value === 0) return toast('您没有多余的预留位了')
      rows.value = [...rows.value, newRow()]
    },

    remove: (row: BrandRow) => (rows.value = rows.value.filter((each) => each !== row)),

    choose({ values }: BrandRow, brand?: Brand) {
      values.brand = brand
      // brandListOf leaves out a row without a brand, so its count must not go on taking slots.
      if (!brand) values.count = ''
    },

    type(row: BrandRow, count: string) {
      row.values.count = count
      typedIn = row
      if (slotsIn(counts.value) > free()) toast('预留数量超出限制')
      // Each input starts the pause anew, so a number is not cut back while it is still being
      // typed.
      clearTimeout(timer)
      timer = setTimeout(correct, CORRECTION_DELAY)
    },

    /** Corrects first. Every row is checked, so that each shows what it lacks. */
    check() {
      // This also clears the timer, so no correction follows after the check.
      correct()
      // map reaches every row before the results are combined; every alone would stop at the first
      // row that fails.
      return rows.value.map((row) => row.check()).every(Boolean)
    },
  }
}
