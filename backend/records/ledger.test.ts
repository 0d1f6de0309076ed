/*
 * Tests the stock ledger through changeDoorGoods and the two ways of reading it, ledgerAt for one
 * door and visibleLedger for all that a caller may see. The first test checks the seeded data of a
 * whole world, and the others change one door and compare its shelf and ledger with what they
 * were. Each test signs in for itself and works on the world it gets from there. Ledger entries
 * run from the newest to the oldest, and several checks depend on that order.
 */
import { expect, test } from 'vitest'
import { doorOf } from '../cabinetAccess'
import { signIn } from '../testing'
import { cabinetsOf, type ShelfGoods } from './cabinets'
import { allGoods, type Goods } from './goods'
import { changeDoorGoods, type GoodsChange, ledgerAt, visibleLedger } from './ledger'
import { librariesFor } from './libraries'
import { ordersOf } from './orders'

const sum = (numbers: number[]) => numbers.reduce((total, each) => total + each, 0)

/**
 * `at.door` is the live door, whose `shelf` is replaced by each successful change, while `first`
 * and `second` go on holding the goods as they were at sign-in. Goods are compared by identity,
 * which works because all worlds share one catalogue.
 */
async function atDoor() {
  const { who } = await signIn('13800000001', 2000)
  const at = doorOf(who, { machineId: 2000001, doorNum: 'DEFAULT_DOOR' })
  const [first, second] = at.door.shelf as [ShelfGoods, ShelfGoods]
  const absent = allGoods.find((goods) => at.door.shelf.every((each) => each.goods !== goods)) as Goods
  return { who, at, first, second, absent, skuId: first.goods.skuId }
}

test("a seeded ledger leads without a gap to today's stock and holds every sale; the goods come from a bound library", async () => {
  const { who } = await signIn('13800000002', 1200)
  const { world } = who
  // Faults are gathered instead of asserted one by one, so a failure names every door and goods
  // concerned.
  const faults: string[] = []
  for (const cabinet of cabinetsOf(world)) {
    for (const door of cabinet.companyMachineStatusVOList) {
      const { changes } = ledgerAt(world, door)
      for (const { goods, stock, capacity, skuGroupId } of door.shelf) {
        const own = changes.filter((change) => change.goods === goods)
        const library = librariesFor(world, cabinet).find((each) => each.skuGroupId === skuGroupId)
        const where = `${door.qrcode} ${goods.skuId}`
        // Walks back from the present: the newest change must end at today's stock, and each older
        // one where the next newer began. With a stock of 5, the changes 8 to 5 and 10 to 8 fit.
        if (own.some(({ after }, index) => after !== (own[index - 1]?.before ?? stock))) faults.push(`gap ${where}`)
        if (own.some(({ before }) => before > capacity)) faults.push(`overfull ${where}`)
        if (!library?.goods.some((each) => each.goods === goods)) faults.push(`no library ${where}`)
      }
    }
  }
  expect(faults).toEqual([])

  const sales = visibleLedger(who).changes.filter((change) => change.sourceType === 'SALE')
  const lines = ordersOf(world).flatMap((order) => (who.sees(order.merchantId) ? order.lines : []))
  // Where a sale carries `countedAlready`, that number stands in for the difference in stock.
  // Order lines without a goods add nothing, as no stock can be booked for them.
  expect(sum(sales.map(({ before, after, countedAlready }) => countedAlready ?? before - after))).toBe(
    sum(lines.map((line) => (line.goods ? line.skuNum : 0))),
  )
})

test('a tally counts, refills and shelves, and the ledger tells each step and the whole job', async () => {
  const { who, at, first, second, absent, skuId } = await atDoor()
  // New entries are put in front of the earlier ones, so cutting this many off the end leaves
  // those of this tally. It needs at least one seeded entry, because a slice to -0 is empty.
  const written = ledgerAt(who.world, at.door).changes.length
  const total = () => sum(at.door.shelf.map((each) => each.stock))
  const totalBefore = total()
  // Five changes give three entries: counting the second goods at its present stock moves nothing,
  // and putting goods on the shelf starts them at 0. The first goods is counted at 1, then 5 are
  // added, which makes 6.
  const changes: GoodsChange[] = [
    { type: 'INVENTORY', skuId, stock: 1 },
    { type: 'INVENTORY', skuId: second.goods.skuId, stock: second.stock },
    { type: 'DISTRIBUTION', skuId, added: 5, suggested: 7, confirmed: 6 },
    { type: 'PUT_AWAY', goods: absent, price: 350, capacity: 8, skuGroupId: first.skuGroupId },
    { type: 'DISTRIBUTION', skuId: absent.skuId, stock: 4 },
  ]
  changeDoorGoods(who, at, changes, { kind: 'TALLY' })

  expect(ledgerAt(who.world, at.door).changes.slice(0, -written)).toMatchObject([
    { goods: absent, sourceType: 'DISTRIBUTION', before: 0, after: 4 },
    { goods: first.goods, sourceType: 'DISTRIBUTION', before: 1, after: 6 },
    { goods: first.goods, sourceType: 'INVENTORY', before: first.stock, after: 1 },
  ])
  // Jobs are sorted by time with the latest first, so the tally just made leads.
  const [job, ...earlier] = visibleLedger(who).jobs
  const lines = job?.lines ?? []
  expect(job).toMatchObject({ kind: 'TALLY', operator: { nickName: '林晓' }, place: { machineCode: 'QM2000001' } })
  expect(earlier.map((each) => each.sourceId)).not.toContain(job?.sourceId)
  // A changed goods keeps its place on the shelf, so the first line is still the first goods. Its
  // `before` is the stock ahead of the whole job, not ahead of the refill.
  expect(lines[0]).toMatchObject({ before: first.stock, counted: 1, after: 6, suggested: 7, confirmed: 6 })
  expect([sum(lines.map((line) => line.before)), sum(lines.map((line) => line.after))]).toEqual([totalBefore, total()])
})

test('one wrong change refuses them all', async () => {
  const { who, at, first, second, absent, skuId } = await atDoor()
  // A deep copy, so that a change made in place would show up in the comparison too.
  const state = () => structuredClone([at.door.shelf, ledgerAt(who.world, at.door)])
  const before = state()
  const cases: [GoodsChange, string][] = [
    [{ type: 'PUT_AWAY', ...first }, '已在售'],
    [{ type: 'SOLD_OUT', skuId: absent.skuId }, '未在该柜门上架'],
    [{ type: 'UPDATE', skuId, price: 0 }, '商品价格不正确'],
    [{ type: 'UPDATE', skuId, price: 3.5 }, '商品价格不正确'],
    [{ type: 'UPDATE', skuId, capacity: 10_000 }, '商品容量不正确'],
    [{ type: 'INVENTORY', skuId, stock: -1 }, '商品数量不正确'],
    [{ type: 'DISTRIBUTION', skuId, added: -first.stock - 1 }, '商品数量不正确'],
  ]
  for (const [wrong, message] of cases) {
    // The valid removal comes first, so a change applied before the wrong one is reached would be
    // seen in the final state.
    const changes: GoodsChange[] = [{ type: 'SOLD_OUT', skuId: second.goods.skuId }, wrong]
    expect(() => changeDoorGoods(who, at, changes, { kind: 'TALLY' })).toThrow(message)
  }
  expect(state()).toEqual(before)
})

test('a new price and an emptied shelf leave the past, the catalogue and other worlds as they were', async () => {
  const { who, at, first, skuId } = await atDoor()
  // A second sign-in gives a world of its own, which serves as the untouched counterpart.
  const other = await atDoor()
  changeDoorGoods(who, at, [{ type: 'UPDATE', skuId, price: 9900 }])
  expect(at.door.shelf[0]).toEqual({ ...first, price: 9900 })
  expect(other.at.door.shelf[0]).toEqual(first)
  // The catalogue is deeply frozen, and Object.assign throws on a frozen target.
  expect(() => Object.assign(first.goods, { price: 9900 })).toThrow()

  changeDoorGoods(
    who,
    at,
    at.door.shelf.map(({ goods }) => ({ type: 'SOLD_OUT', skuId: goods.skuId })),
  )
  expect(at.door.shelf).toEqual([])
  // Finds the newest entry of the goods. The price change wrote none, so the removal starts from
  // the stock at sign-in.
  const last = ledgerAt(who.world, at.door).changes.find((change) => change.goods === first.goods)
  expect(last).toMatchObject({ sourceType: 'DOWN_SKU', before: first.stock, after: 0 })
  const amounts = ({ world }: typeof who) => ordersOf(world).map((order) => order.paidAmount)
  expect(amounts(who)).toEqual(amounts(other.who))
})
