import { Refusal } from '../refusal'
import { nextId, perWorld, type World } from '../world'
import type { Caller } from './accounts'
import { type Cabinet, type Door, type ShelfGoods, seesAtCabinet } from './cabinets'
import type { Goods } from './goods'
import { seedLedgers } from './seedLedgers'
import { type Job, type JobLine, type Ledger, placeOf, type StockChange } from './types/ledger'

export type { Job, JobLine, Ledger, StockChange }

const ledgersOf = perWorld('ledgers', seedLedgers)

/** All that has happened to a door's stock, under whichever owner. */
export const ledgerAt = (world: World, door: Door): Ledger => ledgersOf(world).get(door) ?? { changes: [], jobs: [] }

/** The ledgers of all doors as one, as far as the caller may see them. */
export function visibleLedger(who: Caller): Ledger {
  const sees = seesAtCabinet(who)
  const ledgers = [...ledgersOf(who.world).values()]
  const visible = <T extends StockChange | Job>(entries: T[]) =>
    entries.filter(({ place }) => sees(place.organizationId, place.machineId)).sort((a, b) => b.time - a.time)
  return {
    changes: visible(ledgers.flatMap((each) => each.changes)),
    jobs: visible(ledgers.flatMap((each) => each.jobs)),
  }
}

type Terms = Pick<ShelfGoods, 'price' | 'capacity' | 'skuGroupId'>
type Picked = Pick<JobLine, 'suggested' | 'confirmed'>

/** Prices are in cents. A distribution names what was added (taken out, if negative) or what is there afterwards. */
export type GoodsChange =
  | ({ type: 'PUT_AWAY'; goods: Goods } & Terms)
  | ({ type: 'UPDATE'; skuId: number } & Partial<Terms>)
  | { type: 'SOLD_OUT'; skuId: number }
  | { type: 'INVENTORY'; skuId: number; stock: number }
  | ({ type: 'DISTRIBUTION'; skuId: number } & ({ added: number } | { stock: number }) & Picked)
  | { type: 'SALE' | 'SALES_RETURN'; skuId: number; count: number }

/** What only the submitter knows of a job. */
type JobReport = Pick<Job, 'kind'> & Partial<Omit<Job, 'place' | 'time' | 'sourceId' | 'operator' | 'lines'>>

function checked(value: number, min: number, max: number, name: string) {
  if (!Number.isInteger(value) || value < min || value > max) throw new Refusal(400, `${name}不正确`)
  return value
}

const checkedTerms = ({ price, capacity, skuGroupId }: Terms): Terms => ({
  price: checked(price, 1, 999_900, '商品价格'),
  capacity: checked(capacity, 0, 9999, '商品容量'),
  skuGroupId,
})

const checkedCount = (count: number, min = 0) => checked(count, min, Number.MAX_SAFE_INTEGER, '商品数量')

/** The goods after the change; nothing once it is off sale. */
function applied(change: GoodsChange, present: ShelfGoods | undefined): ShelfGoods | undefined {
  if (change.type === 'PUT_AWAY') {
    if (present) throw new Refusal(400, `${present.goods.skuName}已在售`)
    return { goods: change.goods, ...checkedTerms(change), stock: 0 }
  }
  if (!present) throw new Refusal(400, '商品未在该柜门上架')
  switch (change.type) {
    case 'SOLD_OUT':
      return undefined
    case 'UPDATE': {
      const { price = present.price, capacity = present.capacity, skuGroupId = present.skuGroupId } = change
      return { ...present, ...checkedTerms({ price, capacity, skuGroupId }) }
    }
    // The cabinet sells what is in it, whatever the books say: only so does a stock fall below zero.
    case 'SALE':
      return { ...present, stock: present.stock - checkedCount(change.count, 1) }
    case 'SALES_RETURN':
      return { ...present, stock: present.stock + checkedCount(change.count, 1) }
    default: {
      if ('stock' in change) return { ...present, stock: checkedCount(change.stock) }
      const mostTakenOut = Math.max(present.stock, 0)
      return { ...present, stock: present.stock + checkedCount(change.added, -mostTakenOut) }
    }
  }
}

function lineOf({ goods, stock }: ShelfGoods, door: Door, changes: GoodsChange[]): JobLine {
  const before = door.shelf.find((each) => each.goods.skuId === goods.skuId)?.stock ?? 0
  const own = changes.filter((change) => 'skuId' in change && change.skuId === goods.skuId)
  const counted = own.findLast((change) => change.type === 'INVENTORY')?.stock ?? before
  const { suggested, confirmed } = own.findLast((change) => change.type === 'DISTRIBUTION') ?? {}
  return { goods, before, counted, after: stock, suggested, confirmed }
}

const newJobId = (world: World) =>
  nextId([...ledgersOf(world).values()].flatMap(({ jobs }) => jobs.map((job) => job.sourceId)))

/**
 * The only way to change what a door sells and holds. The changes are made in their order, and either all or none.
 * Each that moves a stock is written to the ledger, and with a report so is the job that they make up.
 */
export function changeDoorGoods(
  { world, account }: Pick<Caller, 'world' | 'account'>,
  { cabinet, door }: { cabinet: Cabinet; door: Door },
  changes: GoodsChange[],
  report?: JobReport,
) {
  const { changes: earlier, jobs } = ledgerAt(world, door)
  const moment = { place: placeOf(cabinet, door), time: Date.now() }
  const shelf = new Map(door.shelf.map((each) => [each.goods.skuId, each]))
  const written: StockChange[] = []

  for (const change of changes) {
    const skuId = change.type === 'PUT_AWAY' ? change.goods.skuId : change.skuId
    const present = shelf.get(skuId)
    const next = applied(change, present)
    if (next) shelf.set(skuId, next)
    else shelf.delete(skuId)
    if (!present || change.type === 'PUT_AWAY' || change.type === 'UPDATE' || next?.stock === present.stock) continue
    const sourceType = change.type === 'SOLD_OUT' ? 'DOWN_SKU' : change.type
    written.unshift({ ...moment, goods: present.goods, sourceType, before: present.stock, after: next?.stock ?? 0 })
  }

  const job: Job | undefined = report && {
    ...report,
    ...moment,
    sourceId: newJobId(world),
    startTime: report.startTime ?? moment.time,
    operator: { nickName: account.nickName, mobile: account.mobile },
    lines: [...shelf.values()].map((each) => lineOf(each, door, changes)),
  }
  ledgersOf(world).set(door, { changes: [...written, ...earlier], jobs: job ? [job, ...jobs] : jobs })
  Object.assign(door, { shelf: [...shelf.values()] })
}
