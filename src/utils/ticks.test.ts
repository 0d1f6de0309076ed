/*
 * Drives useTicks without a component: each test passes a getter for the shown rows, changes the
 * list or the ticks, and reads the result back. Row 9 is locked wherever canTick is passed.
 * Replacing the list in a shallowRef stands for a search or a reload, and raising settledDoubts
 * reports that a lost write has been settled.
 */
import { expect, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { settledDoubts, toast } from './feedback'
import { useTicks } from './ticks'

// The mock is hoisted above the imports, so its factory has to load vue itself. settledDoubts must
// be a real ref, or the watcher in useTicks would not notice the increment.
vi.mock('./feedback', async () => ({ toast: vi.fn(), settledDoubts: (await import('vue')).ref(0) }))

const row = (id: number) => ({ id, name: `线路${id}` })
const key = ({ id }: { id: number }) => id
const canTick = ({ id }: { id: number }) => id !== 9

test.each([
  { why: 'adds the shown rows to the others', shown: [2, 3], initial: [1, 2], wasAll: false, after: [1, 2, 3] },
  { why: 'is not fooled by equal counts', shown: [3], initial: [1], wasAll: false, after: [1, 3] },
  { why: 'takes off only the shown rows', shown: [2, 3], initial: [1, 2, 3], wasAll: true, after: [1] },
  { why: 'is off while nothing is shown', shown: [], initial: [1], wasAll: false, after: [1] },
  { why: 'passes over a locked row', shown: [1, 9], initial: [], wasAll: false, after: [1] },
  { why: 'is on without the locked row', shown: [1, 9], initial: [1], wasAll: true, after: [] },
])('"全选" $why', ({ shown, initial, wasAll, after }) => {
  const ticks = useTicks(() => shown.map(row), { key, initial, canTick })
  expect(ticks.isAll).toBe(wasAll)
  ticks.toggleAll()
  expect(ticks.ids).toEqual(after)
  expect(ticks.isAll).toBe(!wasAll && shown.length > 0)
})

test('ticks keep their rows over searches, and tell the difference from their start', async () => {
  // Ids match by their text, so toggling row 1 takes off '1', row 2 is added and row 9 is refused,
  // which leaves 4, 5, 2.
  const shown = shallowRef([1, 2, 9].map(row))
  const ticks = useTicks(() => shown.value, { key: ({ id }): number | string => id, initial: ['1', 4, 5], canTick })
  for (const each of shown.value) ticks.toggle(each)
  shown.value = [row(4)]
  // The watcher that swaps the bare id 4 for its row is not synchronous. Without this wait, the
  // list would be emptied before it ran. 5 is never shown, so it counts but has no row.
  await nextTick()
  expect(ticks.isAll).toBe(true)
  shown.value = []
  expect(ticks.rows.map(({ name }) => name)).toEqual(['线路4', '线路2'])
  expect(ticks).toMatchObject({ ids: [4, 5, 2], count: 3, added: [2], removed: ['1'] })

  ticks.reset([row(2)])
  expect(ticks).toMatchObject({ ids: [2], added: [], removed: [] })
})

const firstPage = [1, 2, 3]

// Row 8 is ticked on an earlier list. In the last case four of the five rows are unticked but
// three are listed, so just rows 1 to 3 count as read again, and the tick on 5 stays.
test.each([
  { why: 'go with their rows', ticked: [2, 4], listed: [1, 3, 5, 6], after: [] },
  { why: 'go with the last rows', ticked: [4, 5], listed: firstPage, after: [] },
  { why: 'go with all rows', ticked: [1, 2, 3, 4, 5], listed: [], after: [] },
  { why: 'stay with their rows', ticked: [2, 4], listed: firstPage, after: [8, 2, 4] },
  { why: 'stay on a page that was not read again', ticked: [5], listed: firstPage, after: [8, 5] },
])('once a page shows what has become of a lost write, ticks $why', async ({ ticked, listed, after }) => {
  const shown = shallowRef([row(8)])
  const ticks = useTicks(() => shown.value, { key })
  ticks.toggleAll()
  shown.value = [1, 2, 3, 4, 5].map(row)
  for (const id of ticked) ticks.toggle(row(id))
  // This has to come before the new list, as the old one is captured at once. The new one is
  // looked at in a timeout, which the wait below lets run first.
  settledDoubts.value++
  shown.value = listed.map(row)
  await new Promise((resolve) => setTimeout(resolve))
  expect(ticks.ids).toEqual(after)
})

test("what is loaded late, or again, goes under the user's changes", () => {
  const stored = shallowRef<number[]>()
  const ticks = useTicks(() => [1, 2, 3].map(row), { key, initial: () => stored.value })
  ticks.toggle(row(3))
  stored.value = [1, 2]
  ticks.toggle(row(1))
  expect(ticks).toMatchObject({ ids: [2, 3], added: [3], removed: [1] })
  // The user's changes, 3 added and 1 removed, are put on top of the new start. It holds 3
  // already, so 3 no longer counts as added.
  stored.value = [1, 2, 3, 4]
  expect(ticks).toMatchObject({ ids: [2, 3, 4], added: [], removed: [1] })
})

test('a limit gives "全选" the first rows, and refuses one more', () => {
  const ticks = useTicks(() => [1, 2, 3].map(row), { key, initial: [3], limit: { count: 2, text: '最多可勾选2条' } })
  // The tick on 3 is taken off first, so that 1 and 2 fit in; row 3 then meets the limit and
  // causes the first toast.
  ticks.toggleAll()
  ticks.toggle(row(3))
  expect(ticks).toMatchObject({ ids: [1, 2], isAll: false })
  ticks.toggle(row(1))
  ticks.toggle(row(3))
  expect(ticks.ids).toEqual([2, 3])
  expect(vi.mocked(toast).mock.calls).toEqual([['最多可勾选2条'], ['最多可勾选2条']])
})

test('the same row from another source takes the place of the ticked one, and is never held twice', () => {
  const from = (library: string) => [1, 2, 9].map((id) => ({ id, library }))
  const shown = shallowRef(from('A'))
  const ticks = useTicks(() => shown.value, { key, canTick, source: ({ library }) => library })
  const held = () => ticks.rows.map(({ id, library }) => id + library).join()
  ticks.toggleAll()

  shown.value = from('B')
  const first = { id: 1, library: 'B' }
  expect([ticks.has(first), ticks.has(1), ticks.isAll]).toEqual([false, true, false])
  // Row 1 from B is not ticked although its id is, so toggling replaces the row under the same key
  // and keeps its place in the order.
  ticks.toggle(first)
  expect([held(), ticks.isAll]).toEqual(['1B,2A', false])
  ticks.toggleAll()
  expect([held(), ticks.isAll]).toEqual(['1B,2B', true])
})
