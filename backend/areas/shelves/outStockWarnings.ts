/*
 * Lists, sets, changes and deletes the warnings that a goods is running out at a merchant's doors.
 * A rule joins an organization, a goods and a stock limit, and the doors that are short are found
 * anew from the shelves for each answer. The rules are kept per world in one list that the routes
 * change in place. Visibility, replacing and ordering follow the helpers shared with the expiry
 * warnings.
 */
import type { Context } from 'hono'
import type { NewOutStockWarning, OutStockDoor, OutStockWarning } from '../../../src/api/shelves/outStockWarning'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, caller, ok, paged } from '../../http'
import type { Goods } from '../../records/goods'
import { onShelf } from '../../records/shelfRules'
import { isMerchant, perWorld } from '../../world'
import { goodsOf, matchesGoods, skuOf } from '../goods/rows'
import {
  addWarnings,
  cabinetCount,
  lowestStockFirst,
  merchantDoors,
  stockAt,
  visibleWarnings,
  warnedDoor,
  warningIn,
  wholeFrom,
} from './warnings'

/**
 * Unlike an expiry rule it has no list of doors: it holds for the doors below the organization
 * that sell the goods.
 */
interface StockRule {
  id: number
  organizationId: number
  goods: Goods
  /**
   * The limit counts as short: with 6, a door holding 6 is warned of and one holding 7 is not.
   * With 0 only an empty place is.
   */
  warnStock: number
}

/**
 * Gives each merchant two rules to begin with, numbered through all merchants: the first gets ids
 * 1 and 2, the second 3 and 4.
 */
const rulesOf = perWorld('stockRules', (world): StockRule[] =>
  world.organizations
    .filter(isMerchant)
    .flatMap(({ organizationId }) => [1019, 1032].map((skuId) => ({ organizationId, goods: goodsOf(skuId) })))
    .map((rule, index) => ({ id: index + 1, warnStock: 6, ...rule })),
)

const ruleOf = (who: Caller, id?: string) => warningIn(who, rulesOf(who.world), id)

/** Those that sell the goods, and have no more of it than the rule says. */
const shortDoors = (who: Caller, { organizationId, goods, warnStock }: StockRule) =>
  merchantDoors(who, organizationId).filter((shelf) => onShelf(shelf.door, goods) && stockAt(shelf, goods) <= warnStock)

/**
 * The count is of cabinets, so two short doors of one cabinet add 1. It rests on the onShelf test
 * in shortDoors: stockAt gives 0 for goods a door does not sell, which alone would look like an
 * empty place.
 */
const rowOf = (c: Context, who: Caller, rule: StockRule): OutStockWarning => ({
  ...skuOf(c, rule.goods),
  id: rule.id,
  warnStock: rule.warnStock,
  warnMachineNum: cabinetCount(shortDoors(who, rule)),
})

export const calls = area()
  .basePath(`${apiConfig.app}/hotSku`)

  .post('/page', async (c) => {
    const [who, query] = [caller(c, 'index_hot_list'), await c.req.json()]
    // Filtered before the rows are built, because each row goes through the doors to count the
    // short ones.
    const rules = visibleWarnings(who, rulesOf(who.world)).filter(({ goods }) => matchesGoods(goods, query))
    const rows = rules.map((rule) => rowOf(c, who, rule))
    return ok<PageResult<OutStockWarning>>(c, paged(rows, query))
  })

  .get('/getHotSkuInfo/:id', (c) => {
    const who = caller(c)
    return ok<OutStockWarning>(c, rowOf(c, who, ruleOf(who, c.req.param('id'))))
  })

  .post('/getMachineList', async (c) => {
    const [who, query] = [caller(c), await c.req.json()]
    const rule = ruleOf(who, query.id)
    // Sorted by the stock of the warned goods, while totalStock adds up everything on that door's
    // shelf.
    const rows = lowestStockFirst(shortDoors(who, rule), rule.goods).map((shelf) => ({
      ...warnedDoor(shelf, rule.goods),
      totalStock: shelf.door.shelf.reduce((sum, { stock }) => sum + stock, 0),
    }))
    return ok<PageResult<OutStockDoor>>(c, paged(rows, query))
  })

  .post('/batchInsertHotSku', async (c) => {
    const { world, organization } = caller(c, 'index_hot_addAndDel')
    // Here 0 is a valid limit, whereas days of warning start at 1. The list is complete before
    // addWarnings stores any of it, so a refused entry stops the whole batch.
    const added = (await c.req.json<NewOutStockWarning[]>()).map(({ skuId, warnStock }) => ({
      organizationId: organization.organizationId,
      goods: goodsOf(skuId),
      warnStock: wholeFrom(0, warnStock, '预警库存'),
    }))
    addWarnings(rulesOf(world), added)
    return ok<boolean>(c, true)
  })

  .get('/updateHotSku/:id/:warnStock', (c) => {
    // Both the lookup and the number check run before the assignment, so a refusal leaves the old
    // limit in place.
    ruleOf(caller(c), c.req.param('id')).warnStock = wholeFrom(0, c.req.param('warnStock'), '预警库存')
    return ok<boolean>(c, true)
  })

  .get('/deleteHotSku/:id', (c) => {
    const who = caller(c, 'index_hot_addAndDel')
    const rules = rulesOf(who.world)
    // The lookup throws for an unknown id, so indexOf is not left to return -1, with which splice
    // would take the last rule.
    rules.splice(rules.indexOf(ruleOf(who, c.req.param('id'))), 1)
    return ok<boolean>(c, true)
  })
