/*
 * Shows and changes what the doors of a cabinet sell, along with the goods libraries, brand
 * reserves and stock threshold that go with it. Nearly every route first turns the request into a
 * shelf, a cabinet with one of its doors, through doorOf, and then reads or changes that door.
 * Prices pass through cents on the way in and through yuan on the way out. A change to a door's
 * goods is checked as a whole first, then handed to putOnSale and changeDoorGoods.
 */
import type { OnLineSku, SkuGroup } from '../../../src/api/goods/goods'
import type { BrandReserve, DoorChange, OfferedSku } from '../../../src/api/shelves/doorGoods'
import type { PageResult } from '../../../src/utils/records'
import { cabinetOf, doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, done, ok, paged, Refusal } from '../../http'
import { type ShelfGoods, visibleCabinets } from '../../records/cabinets'
import { expiryOf, expiryRulesAt } from '../../records/expiry'
import { cents, yuan } from '../../records/goods'
import { changeDoorGoods } from '../../records/ledger'
import { librariesFor, librariesHeldBy } from '../../records/libraries'
import { operationOf } from '../../records/organizations'
import { salesStatusAt } from '../../records/salesStatus'
import { type Offer, onShelf, placesAt, putOnSale, requireReady } from '../../records/shelfRules'
import { inForceAt } from '../../records/strategies'
import { goodsOf, matchesGoods, skuGroupOf, skuOf } from '../goods/rows'

/**
 * Whatever is not taken off sale is an offer, so a change of price and goods newly put on take the
 * same path.
 */
export const offersIn = ({ onSkuInfoBoList }: DoorChange): Offer[] =>
  onSkuInfoBoList
    .filter(({ type }) => type !== 'SOLD_OUT')
    .map(({ skuId, skuGroupId, price, capacity }) => ({
      goods: goodsOf(skuId),
      skuGroupId: Number(skuGroupId),
      price: cents(price),
      capacity,
    }))

/**
 * For requests that name a cabinet by its machineCode. The code is looked up among the cabinets
 * the caller may see, and the id found goes through doorOf like any other.
 */
function doorByCode(who: Caller, { machineCode, doorNum }: Record<string, string>) {
  const machineId = visibleCabinets(who).find((cabinet) => cabinet.machineCode === machineCode)?.machineId
  return doorOf(who, { machineId, doorNum })
}

/** The one named, if the caller may see it; without a name, the caller's own. */
function organizationIn(who: Caller, id?: string) {
  // An empty id counts as none.
  const organizationId = id ? Number(id) : who.organization.organizationId
  if (!who.sees(organizationId)) throw new Refusal(400, '组织不存在')
  return organizationId
}

/**
 * Compares by the rules for Chinese, not by character codes.
 */
const byName = (a: ShelfGoods, b: ShelfGoods) => a.goods.skuName.localeCompare(b.goods.skuName, 'zh')
const byStock = (a: ShelfGoods, b: ShelfGoods) => a.stock - b.stock
/**
 * Gives a negative number when only `a` is the default, which puts it first; two others compare as
 * equal and keep their order.
 */
const defaultFirst = (a: SkuGroup, b: SkuGroup) =>
  Number(b.isDefault === 'IS_DEFAULT') - Number(a.isDefault === 'IS_DEFAULT')

export const calls = area()
  .basePath(apiConfig.app)

  .get('/onLineSkuApp/selectOnLineMachineSkuApp', (c) => {
    const [who, query] = [caller(c), c.req.query()]
    const shelf = doorOf(who, query)
    const salesStatusOf = salesStatusAt(who.world, shelf.cabinet, shelf.door)
    const rules = expiryRulesAt(who.world, shelf.cabinet, shelf.door)
    // The first rule for the goods counts. Goods without a rule give undefined, which adds no
    // fields when spread into the row.
    const expiryAt = ({ goods }: ShelfGoods) => rules.filter((rule) => rule.goods === goods).map(expiryOf)[0]
    // filter makes a new list, so the sort leaves the door's own shelf in its order. In each row
    // the door's own fields come last and win over those of the goods.
    const rows = shelf.door.shelf
      .filter(({ goods }) => matchesGoods(goods, query))
      .sort(query.sortFiled === 'stock' ? byStock : byName)
      .map((each) => ({
        ...skuOf(c, each.goods),
        ...expiryAt(each),
        skuGroupId: each.skuGroupId,
        price: yuan(each.price),
        stock: each.stock,
        capacity: each.capacity,
        stockThreshold: shelf.door.skuThreshold,
        dynamicSalesStatus: salesStatusOf(each.goods.skuId),
      }))
    // Rows are sorted upwards, by name unless stock is asked for, and "desc" turns the finished
    // list round.
    return ok<OnLineSku[]>(c, query.sortType === 'desc' ? rows.reverse() : rows)
  })

  .post('/onLineSkuApp/onLineSkuChangeApp', async (c) => {
    const change = await c.req.json<DoorChange>()
    const entries = change.onSkuInfoBoList
    // A change of prices alone names the price right beside the one for putting goods online. A
    // single entry of another type leaves only the latter.
    const who = entries.every(({ type }) => type === 'UPDATE')
      ? caller(c, 'machine_details_priceUpdate', 'machine_goods_online')
      : caller(c, 'machine_goods_online')
    const shelf = doorOf(who, change)
    if (entries.length === 0) throw new Refusal(400, '请选择商品')
    // Looks at the shelf anew on each call, so the answer follows the door as it is at that
    // moment.
    const isSold = (skuId: number) => onShelf(shelf.door, goodsOf(skuId))
    // A price can only be changed for goods that the door already sells. One wrong entry refuses
    // the whole list before anything is written.
    if (entries.some(({ type, skuId }) => type === 'UPDATE' && !isSold(skuId)))
      throw new Refusal(400, '商品未在该柜门上架')
    requireReady(shelf)
    const offers = offersIn(change)
    if (offers.length > 0) putOnSale(who, shelf, offers)
    // Both doors get the same list, though one may sell only a part of it.
    const gone = entries.filter(({ type, skuId }) => type === 'SOLD_OUT' && isSold(skuId))
    // Only goods this door really sells are passed on: if the list takes off 5 and 8 and the door
    // sells just 5, the change is for 5 alone.
    changeDoorGoods(
      who,
      shelf,
      gone.map(({ skuId }) => ({ type: 'SOLD_OUT', skuId })),
    )
    return done(c)
  })

  .get('/onLineSkuApp/selectOffLineMachineSkuApp', (c) => {
    const [who, query] = [caller(c), c.req.query()]
    const { cabinet, door } = doorOf(who, query)
    // Only a library that serves this cabinet will do. The query holds text, so ids are compared
    // as text.
    const library = librariesFor(who.world, cabinet).find((each) => String(each.skuGroupId) === query.skuGroupId)
    if (!library) throw new Refusal(400, '商品库不存在')
    // The search uses the name that the library gives the goods. Goods not yet on the door come
    // first. For them capacity and machineSkuStock stay undefined and stock is 0, so
    // machineSkuStock tells goods that are not there from goods that have run out.
    const rows = library.goods
      .filter(({ goods, skuName }) => matchesGoods({ ...goods, skuName }, query))
      .map((each) => ({ ...each, present: onShelf(door, each.goods) }))
      .sort((a, b) => Number(!!a.present) - Number(!!b.present))
      .map(({ goods, skuName, price, present }) => ({
        ...skuOf(c, goods),
        skuName,
        skuGroupId: library.skuGroupId,
        price: yuan(price),
        capacity: present?.capacity,
        stock: present?.stock ?? 0,
        machineSkuStock: present?.stock,
      }))
    return ok<PageResult<OfferedSku>>(c, paged(rows, query))
  })

  .get('/skuGroupApp/selectGroupApp', (c) => {
    const who = caller(c)
    const { machineId, groupName = '', ...query } = c.req.query()
    const organizationId = organizationIn(who, query.organizationId)
    // With a cabinet named, these are the libraries that serve it. Otherwise they are those the
    // organization holds, without the one whose skuGroupId was sent.
    const libraries = machineId
      ? librariesFor(who.world, cabinetOf(who, machineId))
      : librariesHeldBy(who.world, organizationId).filter(({ skuGroupId }) => String(skuGroupId) !== query.skuGroupId)
    const rows = libraries.map((library) => skuGroupOf(library, organizationId))
    // filter makes a new list, so sorting it does not touch `rows`.
    return ok<SkuGroup[]>(c, rows.filter((row) => row.groupName?.includes(groupName.trim())).sort(defaultFirst))
  })

  .get('/replenishmentApp/selectMachineStateApp', (c) => ok<number>(c, placesAt(doorOf(caller(c), c.req.query()))))

  .get('/onLineSkuApp/getMerchantConfigApp', (c) => {
    const who = caller(c)
    return ok<number>(c, operationOf(who.world, organizationIn(who, c.req.query('merchantId'))).settings.tallyType)
  })

  .get('/companyMachine/getMachineIsGravity/:machineId/:doorNum', (c) =>
    ok<string>(c, doorOf(caller(c), c.req.param()).door.gravity),
  )

  .post('/strategySkuApp/getBrandPolicy', async (c) => {
    const who = caller(c)
    const { cabinet, door } = doorOf(who, await c.req.json())
    // Counts kinds of goods of the brand on this door, not pieces in stock.
    const countOf = (brandName: string) => door.shelf.filter(({ goods }) => goods.skuBrand === brandName).length
    // The brands come from all strategies in force at the cabinet, joined into one list, while
    // currentNum is for the one door.
    const brandList = inForceAt(who.world, cabinet)
      .flatMap(({ brands }) => brands)
      .map(({ brandName, brandNum }) => ({ brandName, brandNum, currentNum: countOf(brandName) }))
    // Without any brand the answer is an empty list, not an entry with an empty brandList.
    return ok<{ brandList: BrandReserve[] }[]>(c, brandList.length > 0 ? [{ brandList }] : [])
  })

  .get('/stockApp/selectMachineStateApp', (c) =>
    ok<{ skuThreshold: number }>(c, { skuThreshold: doorByCode(caller(c), c.req.query()).door.skuThreshold }),
  )

  .get('/stockApp/updateThresholdApp', (c) => {
    const { door } = doorByCode(caller(c), c.req.query())
    const threshold = c.req.query('threshold') ?? ''
    // Whole numbers from 0 to 100 pass. "07" does too and is stored as 7, while "101", "-1" and a
    // missing threshold are refused.
    if (!/^(100|\d\d?)$/.test(threshold)) throw new Refusal(400, '阈值不正确')
    door.skuThreshold = Number(threshold)
    return done(c)
  })
