/*
 * Tells which goods should not be sold side by side, and serves the pictures of a goods. For the
 * advice, the goods asked about are pooled with those of a door or a template, the excluding pairs
 * are picked from the pool, and each pair is paged out with names, barcodes and pictures.
 */
import type { GoodsPictures, SkuAdvicePair, SkuAdviceQuery } from '../../../src/api/goods/goods'
import type { PageQuery, PageResult } from '../../../src/utils/records'
import { doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, ok, paged } from '../../http'
import { allGoods, type Goods } from '../../records/goods'
import { exclusivePairs } from '../../records/shelfRules'
import { templateOf } from '../../records/templates'
import { goodsPictureUrl } from './pictures'

/** What else the goods are tested against. */
function companyOf(who: Caller, { extSkuType, machineId, doorNum, skuTemplateId }: SkuAdviceQuery) {
  // Type 1 brings in the shelf of a door and type 2 the goods of a template; with another type
  // both lists stay empty and the goods are tested among themselves.
  const door = extSkuType === 1 ? doorOf(who, { machineId, doorNum: doorNum ?? '' }).door : undefined
  const template = extSkuType === 2 ? templateOf(who, skuTemplateId) : undefined
  const idsOf = (rows: readonly { goods: Goods }[] = []) => rows.map(({ goods }) => goods.skuId)
  return { onSale: idsOf(door?.shelf), inTemplate: idsOf(template?.goods) }
}

export const calls = area()
  .basePath(apiConfig.app)

  .post('/skuAdviceApp/getSkuAdvicePage', async (c) => {
    const who = caller(c)
    const query = await c.req.json<SkuAdviceQuery & PageQuery>()
    const { onSale, inTemplate } = companyOf(who, query)
    // A goods counts as on sale only through the door's shelf, so with a template both flags are
    // false.
    const pairs = exclusivePairs([...query.skuIds, ...onSale, ...inTemplate]).map(({ one, other }) => ({
      skuName: one.skuName,
      barcode: one.barcode,
      skuImageUrl: goodsPictureUrl(c, one.skuId),
      isOnSell: onSale.includes(one.skuId),
      adviceSkuName: other.skuName,
      adviceBarcode: other.barcode,
      adviceSkuImageUrl: goodsPictureUrl(c, other.skuId),
      adviceSkuIsOnSell: onSale.includes(other.skuId),
    }))
    return ok<PageResult<SkuAdvicePair>>(c, paged(pairs, query))
  })

  .get('/onLineSkuApp/getMachineOnlineSkuImageApp', (c) => {
    caller(c)
    // The whole query value is compared with one id; no match gives an empty list, not an error.
    const found = allGoods.filter(({ skuId }) => String(skuId) === c.req.query('skuIds'))
    return ok<GoodsPictures[]>(
      c,
      found.map(({ skuId }) => ({ imageUrls: [goodsPictureUrl(c, skuId)] })),
    )
  })
