/*
 * Invents the stock history of each stocked door by walking back from what is on its shelf now.
 * seedLedgers sorts the world's orders by cabinet and door and hands them to pastOf, so cabinets
 * and orders must exist first. There a count, a refill and the orders are undone newest first,
 * against one shared stock map that holds the amounts just before the last undone step. Each step
 * records a change, and jobs get their numbers once all ledgers are complete.
 */
import type { Random } from '../random'
import type { World } from '../world'
import { type Cabinet, cabinetsOf, type Door, isOutOfStock } from './cabinets'
import type { Goods } from './goods'
import { type Order, ordersOf } from './orders'
import { operationOf } from './organizations'
import { type Job, type JobLine, type Ledger, placeOf, type StockChange } from './types/ledger'

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE
/** An order that is no older when its door is counted hasn't been recognised yet. */
const RECOGNITION_TIME = 45 * MINUTE

const operators = [
  { nickName: '陈远', mobile: '13705710021' },
  { nickName: '何静', mobile: '13705710034' },
]

/** A door's past is told backwards from today's stock, so that the ledger ends exactly there. */
function pastOf(world: World, cabinet: Cabinet, door: Door, orders: Order[], random: Random): Ledger {
  const place = placeOf(cabinet, door)
  // Decides whether refills count the shelf first (TALLY) or only add to it (DISTRIBUTION).
  const isTallied = operationOf(world, cabinet.organizationId).settings.inventoryTallyType === 2
  const operator = random.pick(operators)
  // Keyed by the goods object itself, so order lines must point to the same objects as the shelf.
  const stock = new Map(door.shelf.map((each) => [each.goods, each.stock]))
  const stockOf = (goods: Goods) => stock.get(goods) ?? 0
  const ledger: Ledger = { changes: [], jobs: [] }

  // The amount is the change as it happened, forwards in time. A sale of 2 that left 5 has -2, so
  // the entry reads 7 to 5 and the stock goes back to 7.
  function undo(time: number, goods: Goods, sourceType: StockChange['sourceType'], by: number) {
    if (by === 0) return
    const after = stockOf(goods)
    ledger.changes.push({ place, time, goods, sourceType, before: after - by, after })
    stock.set(goods, after - by)
  }

  // A worker counts and then adds, so the addition is undone before the count. With capacity 10, 9
  // now and 3 drawn, 6 were added to a counted 3; if one was missing, the stock before was 4.
  function undoJob(time: number, kind: Job['kind'], missing: (capacity: number, counted: number) => number) {
    const lines = door.shelf.map(({ goods, capacity }): JobLine => {
      const after = stockOf(goods)
      // Stock may already be below the draw, and then nothing was added.
      const added = kind === 'INVENTORY' ? 0 : Math.max(0, after - random.between(1, capacity / 2 - 1))
      undo(time, goods, 'DISTRIBUTION', added)
      const counted = stockOf(goods)
      if (kind !== 'DISTRIBUTION') undo(time, goods, 'INVENTORY', -missing(capacity, counted))
      const picked = kind === 'DISTRIBUTION' ? { suggested: capacity - counted, confirmed: added } : undefined
      return { goods, before: stockOf(goods), counted, after, ...picked }
    })
    // sourceId stays 0 until seedLedgers numbers the jobs of all doors together.
    const job: Job = {
      place,
      time,
      sourceId: 0,
      kind,
      operator,
      startTime: time - random.between(2, 14) * MINUTE,
      lines,
      inventoryType: kind === 'INVENTORY' ? 'SCAN_INVENTORY' : undefined,
      address: cabinet.reportAddress,
    }
    ledger.jobs.push(job)
    return job
  }

  // A full shelf can't have lost one, or the stock before the count would exceed the capacity.
  const nowAndThenOne = (capacity: number, counted: number) => (counted < capacity && random.chance(0.1) ? 1 : 0)
  const undoRefill = (time: number) => undoJob(time, isTallied ? 'TALLY' : 'DISTRIBUTION', nowAndThenOne)

  // The last stock-taking of a door that runs low found much missing.
  const lastFound = isOutOfStock(door)
    ? (capacity: number, counted: number) => Math.max(0, capacity - 2 - counted)
    : nowAndThenOne
  const counted = world.createdAt - random.between(30 * MINUTE, 3 * DAY)
  const refilled = counted - random.between(DAY / 2, 3 * DAY)
  // The count already lacked these goods, although their orders weren't recognised. For a count at
  // 10:00 these are the orders after 9:15.
  const overtaken = orders.filter(({ createTime }) => createTime < counted && createTime > counted - RECOGNITION_TIME)
  const events = [
    { time: counted, undo: undoCount },
    { time: refilled, undo: () => undoRefill(refilled) },
    ...orders.map((order) => ({ time: order.createTime, undo: () => undoOrder(order) })),
  ]

  function undoCount() {
    // On a door that runs low, the count found the stock down from two below capacity: with 1 left
    // of 10, 7 were missing and 8 were on record.
    undoJob(counted, 'INVENTORY', lastFound).pendingOrderIds = overtaken.map(({ orderId }) => orderId)
  }

  function undoOrder(order: Order) {
    const { createTime, lines } = order
    // If the shelf couldn't have held the units, a refill of the whole door is undone first. With
    // capacity 10 and stock 9, an order of 2 would need 11.
    for (const { goods, skuNum, refundNum } of lines) {
      // Goods that the door doesn't stock, such as unknown ones, leave no mark.
      const onSale = door.shelf.find((each) => each.goods === goods)
      if (!onSale) continue
      // The door can't have held that many, so it was refilled since.
      if (stockOf(onSale.goods) + skuNum > onSale.capacity) undoRefill(createTime)
      // The return came after the sale, so it is undone first.
      undo(createTime, onSale.goods, 'SALES_RETURN', refundNum)
      const [before, sale] = [stockOf(onSale.goods), { place, time: createTime, goods: onSale.goods }]
      if (!overtaken.includes(order)) undo(createTime, onSale.goods, 'SALE', -skuNum)
      else ledger.changes.push({ ...sale, sourceType: 'SALE', before, after: before, countedAlready: skuNum })
    }
  }

  // Each step starts from the stock that the later one left, so any other order would give wrong
  // amounts.
  for (const event of events.sort((a, b) => b.time - a.time)) event.undo()
  return ledger
}

/** Every order has left its mark, between refills and a stock-taking. */
export function seedLedgers(world: World, random: Random): Map<Door, Ledger> {
  // Doors are matched later; orders of a cabinet that isn't in the world are dropped here.
  const ordersAt = new Map<number, Order[]>(cabinetsOf(world).map(({ machineId }) => [machineId, []]))
  for (const order of ordersOf(world)) ordersAt.get(order.machineId)?.push(order)

  // Doors with an empty shelf get no entry, so a lookup must allow for none.
  const ledgers = new Map<Door, Ledger>()
  for (const cabinet of cabinetsOf(world)) {
    for (const door of cabinet.companyMachineStatusVOList.filter(({ shelf }) => shelf.length > 0)) {
      const orders = ordersAt.get(cabinet.machineId)?.filter((order) => order.doorNum === door.doorNum) ?? []
      ledgers.set(door, pastOf(world, cabinet, door, orders, random))
    }
  }
  for (const [index, job] of [...ledgers.values()].flatMap(({ jobs }) => jobs).entries()) job.sourceId = index + 1
  return ledgers
}
