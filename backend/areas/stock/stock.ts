/*
 * Answers the app's questions about current stock: how many visible doors are short, a filtered
 * and sorted list of doors, and the goods of a single door. Stock is worked out per door from the
 * world on each request, and whether a door has a picking list is read from the map that the
 * picking list calls change. List and detail build on the same row, so their shared figures are
 * derived alike. All calls only read.
 */
import type { DoorStock, DoorStockDetail } from '../../../src/api/stock/stock'
import type { PageResult } from '../../../src/utils/records'
import { doorOf } from '../../cabinetAccess'
import { apiConfig, area, caller, ok, paged } from '../../http'
import { yuan } from '../../records/goods'
import { pickingListsOf } from '../../records/pickingLists'
import { salesStatusAt } from '../../records/salesStatus'
import { type CabinetDoor, type Stock, stockAt, total, visibleDoors } from '../../records/stock'
import type { World } from '../../world'
import { matchesGoods, skuOf } from '../goods/rows'
import { listIdOf, sortedBy, stockRowOf, stockStatusOf, timeText } from './rows'

/**
 * Doors that were never refilled or counted yield undefined here and therefore sort last in both
 * directions.
 */
const sorts: Record<string, (stock: Stock) => number | undefined> = {
  stockSort: ({ stock }) => stock,
  stockPercentageTotal: ({ percentage }) => percentage,
  replenishmentTime: ({ lastRefill }) => lastRefill?.time,
  inventoryTime: ({ lastCount }) => lastCount?.time,
}

const listStatusOf = (world: World, { door }: CabinetDoor) =>
  pickingListsOf(world).has(door) ? 'CONFIRMED' : 'UNCONFIRMED'

/**
 * Undefined when there was no count, as opposed to 0 when the count found nothing.
 */
const countedIn = ({ lastCount }: Stock) => lastCount && total(lastCount.lines, 'counted')

/**
 * The part that a door's list row and its detail share; each caller adds its own fields.
 */
const rowOf = (world: World, target: CabinetDoor, stock: Stock) => ({
  ...stockRowOf(target, stock),
  replenishmentStatus: listStatusOf(world, target),
  replenishmentTime: timeText(stock.lastRefill?.time),
  skuStock: countedIn(stock),
  inventoryTime: timeText(stock.lastCount?.time),
})

export const calls = area()
  .basePath(apiConfig.app)

  // The home tab asks for it whatever the user's rights.
  .get('/stockApp/selectMachineOutStockCountApp', (c) => {
    const who = caller(c)
    // Counts doors, so a cabinet with two short doors adds 2.
    return ok<number>(c, visibleDoors(who).filter((target) => stockAt(who.world, target).isShort).length)
  })

  .get('/stockApp/selectMachineStockApp', (c) => {
    const who = caller(c, 'index_stock')
    // What remains in `query` still carries the replenishment status, the stock status, the sort
    // direction and the paging values.
    const { machineKey, groupId, operateStatus, organizationName = '', sortFiled = '', ...query } = c.req.query()
    // The filters that need no stock run first, so that stock is worked out only for the remaining
    // doors. It is then carried along with the door, to be used for filtering, sorting and the
    // row.
    const doors = visibleDoors(who, { machineKey, groupId, operaStatus: operateStatus })
      .filter(({ cabinet }) => cabinet.organizationName.includes(organizationName.trim()))
      .filter((target) => !query.replenishmentStatus || query.replenishmentStatus === listStatusOf(who.world, target))
      .map((target) => ({ ...target, stock: stockAt(who.world, target) }))
      .filter(({ stock }) => !query.stockStatusType || query.stockStatusType === stockStatusOf(stock))
    // The sort reads the raw figures; in the row the percentage is already text such as "80%", and
    // times are text as well.
    const rows = sortedBy(doors, ({ stock }) => sorts[sortFiled]?.(stock), query.sortType).map(
      ({ stock, ...target }): DoorStock => ({
        ...rowOf(who.world, target, stock),
        totalSku: stock.capacity,
        replenishmentCreateType: stock.settings.tallyType === 1 ? 'CAPACITY' : 'SALES_VOLUME',
        merchantSellComputeRule: stock.settings.merchantSellComputeRule,
        suggestReplenish: total(stock.lines, 'missing'),
        machineLastReplenishmentTotalSales: total(stock.lines, 'soldSinceRefill'),
        organizationName: target.cabinet.organizationName,
        contactTel: who.world.mobile,
      }),
    )
    return ok<PageResult<DoorStock>>(c, paged(rows, query))
  })

  .get('/replenishmentApp/selectMachineStockDetail', (c) => {
    const who = caller(c, 'index_stock', 'machine_stock_select')
    const query = c.req.query()
    const target = doorOf(who, query)
    const stock = stockAt(who.world, target)
    const salesStatusOf = salesStatusAt(who.world, target.cabinet, target.door)
    // The search narrows only the goods listed. The door's totals below still cover its whole
    // stock, so they need not equal the sum of the lines shown.
    const found = stock.lines.filter(({ goods }) => matchesGoods(goods, query))
    // Sorted by the stock now in the door, ascending unless the query asks for "desc".
    const goods = sortedBy(found, (line) => line.stock, query.sortType).map((line) => ({
      ...skuOf(c, line.goods),
      price: yuan(line.price),
      dynamicSalesStatus: salesStatusOf(line.goods.skuId),
      stock: line.stock,
      lastStock: line.afterRefill,
      lastFullTime: timeText(line.refillTime),
      skuCapacity: line.capacity,
      suggestReplenish: line.missing,
      machineLastReplenishmentTotalSales: line.soldSinceRefill,
    }))
    // The list id is null until a picking list exists for the door, even though the id can be
    // computed at any time. When no goods match the search, the goods list is left out instead of
    // being sent empty.
    return ok<DoorStockDetail>(c, {
      ...rowOf(who.world, target, stock),
      machineStockStatus: stockStatusOf(stock),
      machineCapacity: stock.capacity,
      replenishmentId: pickingListsOf(who.world).has(target.door) ? listIdOf(target) : null,
      inventoryStock: countedIn(stock),
      stockNowList: goods.length > 0 ? goods : undefined,
    })
  })
