/*
 * Lists the goods of one cabinet door for refilling, for a chosen sales status, for the goods on
 * sale and for stock-taking. The handlers resolve the door with doorOf and build their rows with
 * goodsAt; they differ in the filter or the extra fields laid over those rows. The refilling and
 * stock-taking lists also need an open job of the caller, and asking for them marks that job as
 * resumed.
 */
import type { Context } from 'hono'
import type { DoorRef } from '../../../src/api/cabinets/cabinet'
import type { Inventory, TallySku, UnsalableSku } from '../../../src/api/door/replenishment'
import type { OnLineSku, SalesStatus } from '../../../src/api/goods/goods'
import { matchesSearch } from '../../../src/utils/stockCount'
import { doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, ok } from '../../http'
import type { Cabinet, Door } from '../../records/cabinets'
import { yuan } from '../../records/goods'
import { pickingListsOf } from '../../records/pickingLists'
import { salesStatusAt } from '../../records/salesStatus'
import { settingsAt } from '../cabinets/settings'
import { skuOf } from '../goods/rows'
import { worker } from './jobs'
import { jobById, refillAtDoor } from './openJobs'

function goodsAt(c: Context, { world }: Caller, { cabinet, door }: { cabinet: Cabinet; door: Door }) {
  const statusOf = salesStatusAt(world, cabinet, door)
  // Later fields win: those of skuOf replace shelf terms of the same name, and those written out
  // below replace both.
  return door.shelf.map(({ goods, price, ...terms }) => ({
    ...terms,
    ...skuOf(c, goods),
    price: yuan(price),
    dynamicSalesStatus: statusOf(goods.skuId),
    categoryMainId: goods.mainCategory.id,
    categorySubId: goods.subCategory.id,
  }))
}

export const calls = area()
  .basePath(apiConfig.app)

  .get('/inventoryReplenishmentSkuApp/getSkuList/:merchantId/:machineId/:doorNum', (c) => {
    const who = worker(c)
    const target = doorOf(who, c.req.param())
    // Called for its effects: it throws 41022 unless the caller has a refilling job at this door,
    // and otherwise clears the job's isGivenUp.
    refillAtDoor(who, target.door)
    const list = pickingListsOf(who.world).get(target.door)
    const rows = goodsAt(c, who, target).map(({ stock, ...goods }) => {
      const line = list?.lines.find((each) => each.goods.skuId === goods.skuId)
      // Undefined when the door has no picking list or the list has no line for these goods;
      // spreading it below then adds no fields.
      const plan = line && {
        replenishmentType: line.direction,
        // Only the plan's own direction is sure to be there.
        operType: line.goods.skuId % 2 ? line.direction : undefined,
        suggestReplenish: line.suggested,
        confirmReplenish: line.confirmed,
        supplementNumber: line.confirmed,
      }
      const stocks = {
        machineSkuStock: stock,
        machineSkuInventoryFinalStock: stock,
        machineSkuReplenishFinalStock: stock,
      }
      return { ...goods, ...stocks, ...plan }
    })
    return ok<TallySku[]>(c, rows)
  })

  .post('/dynamicSalesSkuApp/getMerchantMachineDynamicSalesSkuList', async (c) => {
    const who = caller(c)
    const body = await c.req.json<DoorRef & { dynamicSalesStatus: SalesStatus }>()
    const rows = goodsAt(c, who, doorOf(who, body)).filter((row) => row.dynamicSalesStatus === body.dynamicSalesStatus)
    // The icon marks a full shelf: 8 of 8 shows it, 7 of 8 doesn't.
    return ok<UnsalableSku[]>(
      c,
      rows.map((row) => ({ ...row, showIcon: row.stock >= row.capacity })),
    )
  })

  .get('/onLineSkuApp/selectMachineSkuInOnLine', (c) => {
    const who = caller(c)
    const query = c.req.query()
    const onLineSkuList = goodsAt(c, who, doorOf(who, query)).filter((row) => matchesSearch(row, query))
    return ok<{ onLineSkuList: OnLineSku[] }>(c, { onLineSkuList })
  })

  .get('/inventoryApp/selectOnLineSkuToInventoryNew/:inventoryId', (c) => {
    const who = caller(c)
    const inventoryId = Number(c.req.param('inventoryId'))
    // The cabinet comes from the caller's own job; the query names just the door. A correction's
    // job has no door, which leaves inventoryPhotos undefined.
    const { cabinet, door } = jobById(who, inventoryId)
    const target = doorOf(who, { machineId: cabinet.machineId, doorNum: c.req.query('doorNum') })
    return ok<Inventory>(c, {
      inventoryId,
      inventoryTaskId: inventoryId + 1_000_000,
      machineId: cabinet.machineId,
      inventoryPhotos: door && settingsAt(who.world, cabinet, door).inventoryPhoto,
      onLineSkuList: goodsAt(c, who, target),
    })
  })
