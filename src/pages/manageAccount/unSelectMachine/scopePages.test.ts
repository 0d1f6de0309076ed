/*
 * Checks how the cabinets of a scope are merged with the pages that the back end lists. The
 * function returned by scopePages remembers the cabinets it has listed, so the order of calls
 * within a test matters and each test builds its own.
 */
import { expect, test } from 'vitest'
import { scopePages } from './scopePages'

const cabinet = (machineId: number, machineCode: string | null, machineName?: string) => ({
  machineId,
  machineCode,
  machineName,
})
const [hall, uncoded, twin, gate, lift] = [
  cabinet(1, 'A1', '大厅'),
  cabinet(2, null),
  cabinet(3, 'A1'),
  cabinet(4, 'B4', '大厅东门'),
  cabinet(5, 'B5', '电梯口'),
] as const
const paging = (pageNum: number) => ({ pageNum, pageSize: 20 })

test('the whole scope leads the first page, ticked or not and whatever its codes, and then what was ticked', () => {
  const pageOf = scopePages([hall, uncoded, twin])
  const outside = { records: [gate, lift], total: '21' }
  // The ticked lift is also among the outside rows, yet appears once, ahead of gate. The total
  // counts only the outside cabinets: 21 at 20 a page makes 2 pages.
  expect(pageOf(paging(1), '', outside, [lift])).toEqual({
    records: [hall, uncoded, twin, lift, gate],
    total: 21,
    pages: 2,
  })
  expect(pageOf(paging(2), '', outside, []).records).toEqual([gate, lift])
})

test('a search also finds by name among the scope and the cabinets listed before', () => {
  const pageOf = scopePages([hall, uncoded])
  // Called for its effect alone: without a search text the rows are remembered, which lets the
  // next search find gate although its own reply is null.
  pageOf(paging(1), '', { records: [gate, lift], total: 2 }, [])
  expect(pageOf(paging(1), '大厅', null, [])).toMatchObject({ records: [hall, gate], pages: 0 })
  expect(pageOf(paging(1), 'B5', { records: [lift], total: 1 }, []).records).toEqual([lift])
})
