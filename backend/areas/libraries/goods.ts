/*
 * Lists the goods of a library and adds, reprices and removes them. Each write gets its library
 * through `ownLibraryOf`, so one that was merely given can be read here but not changed. Changes
 * are made on the library object and its entries, where the next listing finds them. Prices are in
 * yuan in requests and replies and in cents in the entries.
 */
import type { Context } from 'hono'
import type {
  AddResult,
  GoodsAddition,
  GoodsRemoval,
  LibrarySku,
  PriceChange,
  RemovalCheck,
} from '../../../src/api/libraries/goodsLibrary'
import { isPriceInRange } from '../../../src/utils/numbers'
import type { Numeric, PageResult } from '../../../src/utils/records'
import { apiConfig, area, caller, done, ok, paged, Refusal } from '../../http'
import { cents, type Goods, yuan } from '../../records/goods'
import type { Library } from '../../records/libraries'
import { matchesGoods, skuOf } from '../goods/rows'
import { libraryOf, ownLibraryOf, removalCheck } from './access'

/** Fresh food has no maker's name, so each library may give it its own. */
const skuTypeOf = (goods: Goods) => (goods.subCategory.name === '轻食' ? 'UN_NORMAL' : 'NORMAL')

/** The page of the library's goods that the call's query asks for. */
export function goodsPage(c: Context, { skuGroupId, groupName, ...library }: Library) {
  // The library's own `skuName` overrides the one in `goods`, so a search matches the name that
  // the row shows.
  const rows = library.goods
    .filter(({ goods, skuName }) => matchesGoods({ ...goods, skuName }, c.req.query()))
    .map(({ goods, skuName, price, sourceId }) => ({
      ...skuOf(c, goods),
      skuName,
      price: yuan(price),
      skuGroupId,
      groupName,
      skuSourceId: sourceId,
      skuType: skuTypeOf(goods),
    }))
  return ok<PageResult<LibrarySku>>(c, paged(rows, c.req.query()))
}

/**
 * Gives the entry itself, not a copy, because the price change writes to it. The id may come as
 * text or as a number, hence the conversion.
 */
function entryOf(library: Library, skuId: Numeric) {
  const entry = library.goods.find(({ goods }) => goods.skuId === Number(skuId))
  if (!entry) throw new Refusal(400, '商品不在该商品库中')
  return entry
}

export const calls = area()
  .basePath(`${apiConfig.app}/skuGroupApp`)

  .get('/getSkuToGroupApp', (c) => goodsPage(c, libraryOf(caller(c), c.req.query('skuGroupId'))))

  .get('/showChooseSkuApp', (c) => {
    const who = caller(c)
    // Two libraries are in play: `skuGroupId` is the one to be filled and `groupSourceId` the one
    // whose goods are listed. Without a `sourceType` the first must be the caller's own, while the
    // second need only be held.
    if (!c.req.query('sourceType')) ownLibraryOf(who, c.req.query('skuGroupId'))
    return goodsPage(c, libraryOf(who, c.req.query('groupSourceId')))
  })

  .post('/addSkuToGroupApp', async (c) => {
    const who = caller(c, 'goods_library_goodsAdd')
    const { skuGroupId, skuBoList } = await c.req.json<GoodsAddition>()
    const library = ownLibraryOf(who, skuGroupId)
    // The inner `skuGroupId` hides the outer one: it names the library that the goods are taken
    // from. The spread makes a new entry, so the new price leaves the source library's alone.
    const offered = skuBoList.map(({ skuId, skuGroupId, price }) => ({
      ...entryOf(libraryOf(who, skuGroupId), skuId),
      price: cents(price ?? 0),
      sourceId: Number(skuGroupId),
    }))
    const taken = offered.filter(({ price }) => isPriceInRange(yuan(price)))
    // New entries go to the front and take the place of those for the same goods. The comparison
    // is by object, which works because a copied entry still points to the same `goods`.
    library.goods = [...taken, ...library.goods.filter(({ goods }) => !taken.some((each) => each.goods === goods))]
    // A bad price doesn't stop the others: of three offered with one out of range, two are added
    // and `PRICE_ERROR` names the third. With no bad price the answer is 1.
    const PRICE_ERROR = offered.filter((each) => !taken.includes(each)).map(({ skuName }) => ({ skuName }))
    return ok<AddResult>(c, PRICE_ERROR.length > 0 ? { PRICE_ERROR } : 1)
  })

  .put('/updateSkuToGroupApp', async (c) => {
    const { skuGroupId, skuId, skuName, price } = await c.req.json<PriceChange>()
    const entry = entryOf(ownLibraryOf(caller(c), skuGroupId), skuId)
    // Each check comes before the first write that depends on it and the price is written last, so
    // a refusal leaves the entry as it was.
    if (!isPriceInRange(price)) throw new Refusal(400, '商品价格不正确')
    // For other goods a `skuName` in the request is ignored.
    if (skuTypeOf(entry.goods) === 'UN_NORMAL') {
      if (!skuName?.trim()) throw new Refusal(400, '商品名称不能为空')
      entry.skuName = skuName.trim()
    }
    entry.price = cents(price)
    return done(c)
  })

  .post('/getDownOrganizationToSkuApp', async (c) => {
    const who = caller(c, 'goods_library_goodsDel')
    const { skuGroupId, skuId } = await c.req.json<GoodsRemoval>()
    return ok<RemovalCheck>(c, removalCheck(who, ownLibraryOf(who, skuGroupId), skuId))
  })

  .delete('/delSkuToGroupApp', async (c) => {
    const who = caller(c, 'goods_library_goodsDel')
    const { skuGroupId, skuId } = await c.req.json<GoodsRemoval>()
    const library = ownLibraryOf(who, skuGroupId)
    // `skuId` is a list here. Ids that the library doesn't have are passed over.
    library.goods = library.goods.filter(({ goods }) => !skuId.includes(goods.skuId))
    return done(c)
  })
