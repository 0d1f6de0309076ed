/*
 * Fills the lists from which goods are picked: from a library, from the door that an order came
 * from, from what that door has sold, and from goods that a door lacks. Rows begin as `skuOf`
 * describes the goods, and the name, price or other terms of their source are laid over that.
 * Prices kept in the records pass through `yuan`.
 */
import type { Context } from 'hono'
import type { OnLineSku, Sku } from '../../../src/api/goods/goods'
import type { NoLineGoods } from '../../../src/api/goods/goodsPicker'
import type { ShelfDoor } from '../../../src/api/shelves/doorGoods'
import type { PageResult } from '../../../src/utils/records'
import { doorOf } from '../../cabinetAccess'
import { apiConfig, area, caller, type Env, ok, paged, Refusal } from '../../http'
import { yuan } from '../../records/goods'
import { librariesFor, librariesOf } from '../../records/libraries'
import { visibleOrders } from '../../records/orders'
import { onShelf, placesAt } from '../../records/shelfRules'
import { orderOf } from '../orders/access'
import { goodsOf, matchesGoods, skuOf } from './rows'

/**
 * A missing id is looked up as an empty text, which leaves the answer to `orderOf`.
 */
const orderInQuery = (c: Context<Env>) => orderOf(c, c.req.query('orderId') ?? '')

export const calls = area()
  .basePath(apiConfig.app)

  .post('/skuGroupApp/selectSkuInGroupApp', async (c) => {
    const { world, sees } = caller(c)
    const body = await c.req.json<Record<string, string>>()
    const library = librariesOf(world).find(({ skuGroupId }) => skuGroupId === Number(body.skuGroupId))
    // A library is open to whoever sees its owner or one of the organizations it was granted to.
    // One without an owner is tested as organization 0. A hidden library gets the same answer as
    // an unknown one.
    if (!library || ![library.organizationId ?? 0, ...library.grantedTo].some(sees))
      throw new Refusal(400, '商品库不存在')
    // The search runs on the name that the library gives the goods, which is also the name in the
    // row.
    const rows = library.goods
      .filter(({ goods, skuName }) => matchesGoods({ ...goods, skuName }, body))
      .map(({ goods, skuName, price }) => ({
        ...skuOf(c, goods),
        skuName,
        price: yuan(price),
        skuGroupId: library.skuGroupId,
      }))
    return ok<PageResult<Sku>>(c, paged(rows, body))
  })

  .get('/orderApp/selectOnLineSkuPage', (c) => {
    const { who, order } = orderInQuery(c)
    const rows = doorOf(who, order)
      .door.shelf.filter(({ goods }) => matchesGoods(goods, c.req.query()))
      .map(({ goods, price, ...terms }) => ({ ...skuOf(c, goods), ...terms, price: yuan(price) }))
    return ok<PageResult<OnLineSku>>(c, paged(rows, c.req.query()))
  })

  .get('/orderApp/findOrderMachineSkuHisByApp', (c) => {
    const { who, order } = orderInQuery(c)
    const search = { skuName: c.req.query('skuName'), barcode: c.req.query('barCode') }
    // Sales of the same door of the same cabinet, from all orders that the caller may see and not
    // just the one in the query.
    const lines = visibleOrders(who)
      .filter(({ machineId, doorNum }) => machineId === order.machineId && doorNum === order.doorNum)
      .flatMap((each) => each.lines)
    // Oldest first, so that each goods keeps its latest price.
    const prices = new Map(lines.reverse().map(({ goods, price }) => [goods, price]))
    // Lines without a known goods share one empty key in the map and are skipped here.
    const rows = [...prices].flatMap(([goods, price]) =>
      goods && matchesGoods(goods, search) ? [{ ...skuOf(c, goods), price: yuan(price) }] : [],
    )
    return ok<Sku[]>(c, rows)
  })

  .post('/onLineSkuApp/getNoLineMachineSkuList', async (c) => {
    const who = caller(c)
    const body = await c.req.json<ShelfDoor & { onSkuInfoBoList: Sku[] }>()
    const shelf = doorOf(who, body)
    const libraries = librariesFor(who.world, shelf.cabinet)
    // One unknown id refuses the whole request, since `goodsOf` throws. The rest are kept if the
    // door's shelf does not hold them.
    const missing = body.onSkuInfoBoList
      .map((row) => ({ row, goods: goodsOf(row.skuId) }))
      .filter(({ goods }) => !onShelf(shelf.door, goods))
      .map(({ row, goods }) => {
        // The first library with the goods is a fallback for a row that names none.
        const library = libraries.find((each) => each.goods.some((kept) => kept.goods === goods))
        const skuGroupId = row.skuGroupId ?? library?.skuGroupId
        // The row's own price is already in yuan and wins, even at 0; the goods' price is in cents
        // and is converted.
        return { ...skuOf(c, goods), skuGroupId, price: row.price ?? yuan(goods.price), capacity: 10 }
      })
    // True while everything still fits: 8 on the shelf and 2 missing give 10, which passes with 10
    // places and fails with 9.
    const isExceedSkuNum = shelf.door.shelf.length + missing.length <= placesAt(shelf)
    return ok<NoLineGoods | null>(c, missing.length > 0 ? { isExceedSkuNum, skuGroupDetailList: missing } : null)
  })
