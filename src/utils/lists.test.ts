import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { compareArrDiff, deepCopy, newCompareArrDiff, removeDuplication, stockAndTallyingSort } from './lists'

const mark = { key: 'change', add: 'ADD', update: 'UPDATE', delete: 'DEL' } as const
const row = (skuId: number | string, note = '') => ({ skuId, note })

test('a copy of a reactive form shares nothing with it and loses nothing', () => {
  const form = () => ({ lines: [{ count: 1 }], remark: null, since: new Date(0) })
  const original = reactive(form())
  const copy = deepCopy(original)
  for (const line of original.lines) line.count++
  expect(copy).toEqual(form())
})

test('merging keeps the first row of each key at its place; a number is not its text', () => {
  const merged = removeDuplication([row(2, 'door'), row(1), row(2)], [row(3), row(2, 'list'), row('1')], 'skuId')
  expect(merged).toEqual([row(2, 'door'), row(1), row(3), row('1')])
})

test('change marks: a key matches once, removed rows come last, and the lists stay untouched', () => {
  const loaded = [row(1, 'early'), row(2), row(3), row(1, 'late')]
  const current = [row(4), row(2, 'first'), row(2, 'second')]
  expect(compareArrDiff(loaded, current, 'skuId', mark)).toEqual([
    { ...row(4), change: 'ADD' },
    { ...row(2, 'first'), change: 'UPDATE' },
    { ...row(2, 'second'), change: 'ADD' },
    { ...row(1, 'late'), change: 'DEL' },
    { ...row(3), change: 'DEL' },
  ])
  expect([...loaded, ...current].some((each) => 'change' in each)).toBe(false)
})

test.each([
  [1, 3, 'UPDATE'],
  [1, 0, 'ADD'],
  [1, '0', 'ADD'],
  [1, undefined, 'ADD'],
  [9, 3, 'ADD'],
])('final stock: goods %i with the suggestion %j is marked %s', (skuId, checkConfirmReplenish, change) => {
  const line = { skuId, checkConfirmReplenish }
  const loaded = [1, 2].map((id) => ({ ...line, skuId: id }))
  expect(newCompareArrDiff(loaded, [line, line], 'skuId', mark).map((each) => each.change)).toEqual([change, change])
})

test.each([
  ['asc', undefined, ['2', '9', '10', '11']],
  ['desc', 'category', ['11', '9', '10', '2']],
  ['asc', 'name', ['11', '10', '2', '9']],
  ['desc', 'name', ['9', '2', '10', '11']],
  ['asc', 'suggest', ['11', '2', '10', '9']],
  ['desc', 'suggest', ['9', '2', '10', '11']],
] as const)('goods sorted %s by %s', (order, key, ids) => {
  const lines = [
    { skuId: '10', skuName: 'IF椰子水', categoryMainId: 1, categorySubId: 5, suggestReplenish: 2 },
    { skuId: '9', skuName: '雪梨汁', categoryMainId: 1, categorySubId: 5, suggestReplenish: '10' },
    { skuId: '11', skuName: '3+2饼干', categoryMainId: 1, categorySubId: 4 },
    { skuId: '2', skuName: '矿泉水', categoryMainId: 2, categorySubId: 1, suggestReplenish: 2 },
  ]
  stockAndTallyingSort(lines, order, key)
  expect(lines.map((line) => line.skuId)).toEqual(ids)
})
