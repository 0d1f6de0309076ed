/*
 * Adds up the lines of several picking lists for a summary on screen and for printing. Each
 * request resolves its ids to plans first, which refuses the whole batch if one id is unknown; the
 * lines are then grouped and totalled. The summary also takes doors that have only suggestions,
 * while printing demands a generated list for each.
 */
import type { Context } from 'hono'
import type { Direction } from '../../../src/api/door/replenishment'
import type { PickingSummaryLine, PrintRecord, SummaryQuery } from '../../../src/api/stock/pickingList'
import { groupBy, stockAndTallyingSort } from '../../../src/utils/lists'
import { apiConfig, area, caller, type Env, ok, Refusal } from '../../http'
import { total } from '../../records/stock'
import { skuOf } from '../goods/rows'
import { type Plan, plansOf } from './plans'

/**
 * Maps the sort names a client may send to the keys that `stockAndTallyingSort` takes.
 */
const SORT_KEYS = { skuCate: 'category', suggestReplenish: 'suggest', skuName: 'name' } as const

/** One line for each goods and direction. */
function totalsOf(c: Context, plans: Plan[], { sortName = 'skuCate', sortType }: Partial<SummaryQuery> = {}) {
  const groups = groupBy(
    plans.flatMap(({ lines }) => lines),
    ({ goods, direction }) => `${goods.skuId} ${direction}`,
  )
  // With 4 and 3 confirmed for the same goods at two doors, one line shows 7. If one door refills
  // the goods and another removes them, they stay two lines.
  const totals = [...groups.values()].map((lines) => {
    // A group exists only because a line fell into it, so there is a first one, and it shares
    // goods id and direction with the rest.
    const [{ goods, direction }] = lines
    return {
      ...skuOf(c, goods),
      categoryMainId: goods.mainCategory.id,
      categorySubId: goods.subCategory.id,
      replenishmentType: direction,
      suggestReplenish: total(lines, 'suggested'),
      confirmReplenish: total(lines, 'confirmed'),
    }
  })
  // An empty sort direction also falls back to ascending, hence `||`.
  return stockAndTallyingSort(totals, sortType || 'asc', SORT_KEYS[sortName])
}

const printedDoor = ({ cabinet: { machineName, machineCode, doors }, door: { doorNum } }: Plan) => ({
  machineName,
  machineCode,
  doors,
  doorNum,
})

async function printing(c: Context<Env>) {
  const who = caller(c, 'picking_list_delete')
  const plans = plansOf(who, (await c.req.json<{ replenishmentIdList: number[] }>()).replenishmentIdList)
  // Without a list a plan holds mere suggestions, which must not be printed as confirmed numbers.
  if (plans.some(({ list }) => !list)) throw new Refusal(400, '只能打印已生成的备货单')

  // Takes the plans as an argument so that the same code can total the whole batch or a single
  // door.
  function recordOf(printed: Plan[]): PrintRecord {
    const going = (direction: Direction) =>
      totalsOf(c, printed)
        .filter(({ replenishmentType }) => replenishmentType === direction)
        .map(({ skuName, confirmReplenish }) => ({ skuName, verificationTotal: confirmReplenish }))
    const operaUserName = who.account.nickName
    return { operaUserName, replenishmentSkuList: going('REPLENISHMENT'), removeSkuList: going('REMOVE_SKU') }
  }
  return { plans, recordOf }
}

export const calls = area()
  .basePath(apiConfig.app)

  .post('/replenishmentSkuApp/replenishmentSkuTotalApp', async (c) => {
    const who = caller(c, 'picking_list')
    const query = await c.req.json<SummaryQuery>()
    return ok<PickingSummaryLine[]>(c, totalsOf(c, plansOf(who, query.replenishmentIds), query))
  })

  .post('/replenishmentApp/selectMachineReplenishment', async (c) => {
    const { plans, recordOf } = await printing(c)
    // One record for the batch, with the goods summed over all doors and the doors listed beside
    // them.
    return ok<PrintRecord>(c, { ...recordOf(plans), machineList: plans.map(printedDoor) })
  })

  .post('/replenishmentApp/selectMachineReplenishmentList', async (c) => {
    // Gives one record per door, in the order of the ids sent: three ids make three records, each
    // with its own totals.
    const { plans, recordOf } = await printing(c)
    return ok<PrintRecord[]>(
      c,
      plans.map((plan) => ({ ...printedDoor(plan), ...recordOf([plan]) })),
    )
  })
