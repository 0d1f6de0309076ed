/** Of plain records and lists. Unlike `structuredClone`, it also takes what Vue has made reactive. */
export function deepCopy<T>(value: T): T {
  if (Array.isArray(value)) return value.map(deepCopy) as T
  if (!value || typeof value !== 'object' || Object.getPrototypeOf(value) !== Object.prototype) return value
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, deepCopy(field)])) as T
}

/** The first row of each key. */
function removeDuplicatesArr<Row>(rows: readonly Row[], key: keyof Row) {
  const seen = new Set<unknown>()
  return rows.filter((row) => !seen.has(row[key]) && seen.add(row[key]))
}

/** The rows of each key, in the order in which the keys first appear. */
export function groupBy<Row, Key>(rows: readonly Row[], keyOf: (row: Row) => Key) {
  const groups = new Map<Key, [Row, ...Row[]]>()
  for (const row of rows) {
    const key = keyOf(row)
    const group = groups.get(key)
    if (group) group.push(row)
    else groups.set(key, [row])
  }
  return groups
}

/** Both lists as one; the rows of the first win. */
export const removeDuplication = <Row>(first: readonly Row[], second: readonly Row[], key: keyof Row) =>
  removeDuplicatesArr([...first, ...second], key)

/** The field that tells the back end what became of a row, and its values. */
interface Mark<Field extends string, Value> {
  key: Field
  add: Value
  update: Value
  delete: Value
}

const marked = <Row, Field extends string, Value>(row: Row, field: Field, value: Value) =>
  ({ ...row, [field]: value }) as Row & Record<Field, Value>

/** Copies of the current rows, marked as added or (changed or not) updated, then of the removed ones. */
export function compareArrDiff<Row, Field extends string, const Value>(
  loaded: readonly Row[],
  current: readonly Row[],
  key: keyof Row,
  mark: Mark<Field, Value>,
) {
  const unmatched = new Map(loaded.map((row) => [row[key], row]))
  const kept = current.map((row) => marked(row, mark.key, unmatched.delete(row[key]) ? mark.update : mark.add))
  return [...kept, ...[...unmatched.values()].map((row) => marked(row, mark.key, mark.delete))]
}

/** For entering final stock: nothing is removed, and only a loaded line that had a suggestion counts as updated. */
export function newCompareArrDiff<
  Row extends { checkConfirmReplenish?: number | string | null },
  Field extends string,
  const Value,
>(loaded: readonly Row[], current: readonly Row[], key: keyof Row, mark: Omit<Mark<Field, Value>, 'delete'>) {
  const known = new Set(loaded.map((row) => row[key]))
  const isUpdate = (row: Row) => known.has(row[key]) && Number(row.checkConfirmReplenish ?? 0) !== 0
  return current.map((row) => marked(row, mark.key, isUpdate(row) ? mark.update : mark.add))
}

interface GoodsLine {
  skuId: number | string
  skuName?: string | null
  categoryMainId?: number | string | null
  categorySubId?: number | string | null
  suggestReplenish?: number | string | null
}

const byNumber = (field: Exclude<keyof GoodsLine, 'skuName'>) => (a: GoodsLine, b: GoodsLine) =>
  Number(a[field] ?? 0) - Number(b[field] ?? 0)

const pinyin = new Intl.Collator('zh-Hans-CN')

/** Under this mark and a capital, the collator begins the syllables of that letter. None begins with I, U or V. */
const SECTION = '\uFDD0'
const sectionOf: Record<string, string> = { I: 'J', U: 'W', V: 'W' }

/** Capitals among the syllables, where the collator has them behind all Chinese. */
const nameKey = ({ skuName }: GoodsLine) =>
  (skuName ?? '').replace(/[A-Z]/g, (letter) => SECTION + (sectionOf[letter] ?? letter) + letter)

const goodsOrders = {
  category: (a, b) => byNumber('categoryMainId')(a, b) || byNumber('categorySubId')(a, b),
  name: (a, b) => pinyin.compare(nameKey(a), nameKey(b)),
  suggest: byNumber('suggestReplenish'),
} satisfies Record<string, (a: GoodsLine, b: GoodsLine) => number>

/** Sorts in place. Categories always rise, and so does `skuId` among equal lines. */
export function stockAndTallyingSort<Line extends GoodsLine>(
  lines: Line[],
  order: 'asc' | 'desc',
  key?: keyof typeof goodsOrders,
) {
  const direction = order === 'desc' && key !== 'category' ? -1 : 1
  return lines.sort((a, b) => (key && direction * goodsOrders[key](a, b)) || byNumber('skuId')(a, b))
}

/** The ways in which the goods at a door are sorted. */
export const SORT_OPTIONS = [
  { title: '商品分类排序', key: 'category', value: 'asc' },
  { title: '建议值正序', key: 'suggest', value: 'asc' },
  { title: '建议值倒序', key: 'suggest', value: 'desc' },
  { title: '商品名称正序', key: 'name', value: 'asc' },
  { title: '商品名称倒序', key: 'name', value: 'desc' },
] as const

export type SortOption = (typeof SORT_OPTIONS)[number]
