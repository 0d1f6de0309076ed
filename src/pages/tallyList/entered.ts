import type { Direction } from '@/api/replenishment'
import { allLines, type Line, type Lists, type Mode, notListed } from './lines'

/** What a merchant has changed of the planned lists. It outlives the app, and is entered again in lists read anew. */
export interface Entered {
  /** Numbers of the other mode would mean something else. */
  isFinalStock: boolean
  /** Lines with another number, and added ones. */
  changed: Lists
  deleted: Lists
}

const ENTERED_FIELDS = [
  'confirmReplenish',
  'supplementNumber',
  'machineSkuInventoryFinalStock',
  'machineSkuReplenishFinalStock',
  'changeReplenish',
  'switchState',
  'skuIsDown',
] as const

const listsOf = (linesOf: (direction: Direction) => Line[]): Lists => ({
  REPLENISHMENT: linesOf('REPLENISHMENT'),
  REMOVE_SKU: linesOf('REMOVE_SKU'),
})

const bySku = (lines: readonly Line[]) => new Map(lines.map((line) => [line.skuId, line]))

/** Nothing where the lists are as planned. */
export function enteredIn(lists: Lists, planned: Lists, { isFinalStock }: Mode): Entered | undefined {
  const changed = listsOf((direction) => {
    const plans = bySku(planned[direction])
    return lists[direction].filter((line) => {
      const plan = plans.get(line.skuId)
      return !plan || ENTERED_FIELDS.some((field) => line[field] !== plan[field])
    })
  })
  const deleted = listsOf((direction) => notListed(planned[direction], lists[direction]))
  return allLines(changed).length + allLines(deleted).length > 0 ? { isFinalStock, changed, deleted } : undefined
}

/** Only what was entered comes back: stock, price and plan are those of today. */
function enterAgain(plan: Line, entered?: Line): Line {
  const fields = ENTERED_FIELDS.filter((field) => entered?.[field] !== undefined)
  return { ...plan, ...Object.fromEntries(fields.map((field) => [field, entered?.[field]])) }
}

export function withEntered(planned: Lists, entered: Entered | undefined, { isFinalStock }: Mode): Lists {
  const { changed, deleted } =
    entered?.isFinalStock === isFinalStock ? entered : { changed: listsOf(() => []), deleted: listsOf(() => []) }
  return listsOf((direction) => {
    const entries = bySku(changed[direction])
    return [
      ...notListed(changed[direction], planned[direction]),
      ...notListed(planned[direction], deleted[direction]).map((plan) => enterAgain(plan, entries.get(plan.skuId))),
    ]
  })
}
