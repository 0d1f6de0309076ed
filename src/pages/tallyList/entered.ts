import type { Direction, TallySku } from '@/api/door/replenishment'
import { type Line, type Lists, lineOf, type Mode, notListed } from './lines'

type EnteredLine = Pick<Line, 'skuId'> & Partial<Line>

/** What a merchant has changed of the planned lists. It outlives the app, and is entered again in lists read anew. */
export interface Entered {
  /** Numbers of the other way of entering would mean something else. */
  isFinalStock: boolean
  /** Added lines are whole; of planned ones there is only what was entered, since all is saved at each tap. */
  changed: Record<Direction, EnteredLine[]>
  deleted: Lists
}

const QUANTITY_FIELDS = ['confirmReplenish', 'supplementNumber', 'skuIsDown', 'switchState'] as const
const STOCK_FIELDS = [
  'machineSkuStock',
  'machineSkuInventoryFinalStock',
  'machineSkuReplenishFinalStock',
  'changeReplenish',
  'isCounted',
  'switchState',
  'isOutdated',
] as const
const fieldsOf = ({ isFinalStock }: Mode) => (isFinalStock ? STOCK_FIELDS : QUANTITY_FIELDS)

const inBoth = <T>(listOf: (direction: Direction) => T[]) => ({
  REPLENISHMENT: listOf('REPLENISHMENT'),
  REMOVE_SKU: listOf('REMOVE_SKU'),
})

const bySku = <Row extends { skuId: number }>(rows: readonly Row[]) => new Map(rows.map((row) => [row.skuId, row]))

function numbersOf(line: EnteredLine, mode: Mode): Partial<Line> {
  const fields = fieldsOf(mode).filter((field) => line[field] !== undefined)
  return Object.fromEntries(fields.map((field) => [field, line[field]]))
}

/** Nothing where the lists are as planned. */
export function enteredIn(lists: Lists, planned: Lists, mode: Mode): Entered | undefined {
  const changed = inBoth((direction) => {
    const plans = bySku(planned[direction])
    return lists[direction].flatMap((line): EnteredLine[] => {
      const plan = plans.get(line.skuId)
      // Goods that were put on sale during the job stand in a list of final stocks before anybody has entered theirs.
      if (!plan) return mode.isFinalStock && !line.switchState && !line.changeReplenish ? [] : [line]
      if (fieldsOf(mode).every((field) => line[field] === plan[field])) return []
      const numbers = numbersOf(line, mode)
      // Beside a final stock that was set, the count may be nobody's.
      if (!line.isCounted && line.machineSkuInventoryFinalStock === plan.machineSkuInventoryFinalStock)
        delete numbers.machineSkuInventoryFinalStock
      return [{ skuId: line.skuId, skuName: line.skuName, ...numbers }]
    })
  })
  const deleted = inBoth((direction) => notListed(planned[direction], lists[direction]))
  const isTouched = [changed, deleted].some((each) => each.REPLENISHMENT.length + each.REMOVE_SKU.length > 0)
  return isTouched ? { isFinalStock: mode.isFinalStock, changed, deleted } : undefined
}

/**
 * `goods` are the door's as they are today. They also describe a line that is no longer planned. An entered final stock
 * holds as long as the page has `shown` it beside the stock for which it was entered; a page that opens shows today's.
 */
export function withEntered(
  planned: Lists,
  entered: Entered | undefined,
  goods: readonly TallySku[],
  mode: Mode,
  shown = planned,
) {
  const isUsable = entered?.isFinalStock === mode.isFinalStock
  return inBoth((direction): Line[] => {
    const [changed, deleted] = isUsable ? [entered.changed[direction], entered.deleted[direction]] : [[], []]
    const [entries, rows, before] = [bySku(changed), bySku(goods), bySku(shown[direction])]
    // The plan may want the same goods moved the other way. Final stock is entered of all that the door has, and no more.
    const added = (mode.isFinalStock ? [] : notListed(changed, planned[direction])).map((line) =>
      lineOf({ ...line, ...rows.get(line.skuId), operType: direction }),
    )
    return [...added, ...notListed(planned[direction], deleted)].map((line) => {
      const entry = entries.get(line.skuId)
      // A copy, since edits mustn't reach the plan.
      if (!entry) return { ...line }
      const stock = (before.get(line.skuId) ?? entry).machineSkuStock
      const isOutdated = mode.isFinalStock && (!!entry.isOutdated || entry.machineSkuStock !== stock)
      if (isOutdated) return { ...line, isOutdated }
      return { ...line, ...numbersOf(entry, mode), machineSkuStock: line.machineSkuStock }
    })
  })
}
