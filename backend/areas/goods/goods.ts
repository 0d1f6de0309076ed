import type { GoodsPictures, SkuAdvicePair, SkuAdviceQuery } from '../../../src/api/goods'
import type { PageQuery, PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, caller, ok, paged, Refusal } from '../../http'
import { visibleCabinets } from '../../records/cabinets'
import { allGoods } from '../../records/goods'
import { goodsPictureUrl } from './pictures'

/** Each of these is packed like the next goods of the catalogue. No seeded shelf holds two neighbours. */
const LIKE_THE_NEXT = [1001, 1002, 1004, 1008, 1009, 1013, 1019, 1020, 1026, 1029, 1035, 1039]

const lookAlikes = allGoods.flatMap((one, index) => {
  const other = allGoods[index + 1]
  return other && LIKE_THE_NEXT.includes(one.skuId) ? [{ one, other }] : []
})

function onSaleAt(who: Caller, { machineId, doorNum }: SkuAdviceQuery) {
  const door = visibleCabinets(who)
    .find((cabinet) => cabinet.machineId === Number(machineId))
    ?.companyMachineStatusVOList.find((each) => each.doorNum === doorNum)
  if (!door) throw new Refusal(400, '货柜不存在')
  return door.shelf.map(({ goods }) => goods.skuId)
}

export const calls = area()
  .basePath(apiConfig.app)

  .post('/skuAdviceApp/getSkuAdvicePage', async (c) => {
    const who = caller(c)
    const query = await c.req.json<SkuAdviceQuery & PageQuery>()
    // No world has a template.
    if (query.extSkuType === 2) throw new Refusal(400, '商品模版不存在')
    const onSale = query.extSkuType === 1 ? onSaleAt(who, query) : []
    const together = new Set([...query.skuIds, ...onSale])
    const pairs = lookAlikes
      .filter(({ one, other }) => together.has(one.skuId) && together.has(other.skuId))
      .map(({ one, other }) => ({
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
    const found = allGoods.filter(({ skuId }) => String(skuId) === c.req.query('skuIds'))
    return ok<GoodsPictures[]>(
      c,
      found.map(({ skuId }) => ({ imageUrls: [goodsPictureUrl(c, skuId)] })),
    )
  })
