/*
 * Answers with the goods at one cabinet door that are near or past their expiry date. The door
 * comes from the request by way of the caller's access, the rules that hold there become rows, and
 * paging comes last so that it counts just the rows left.
 */
import type { DoorRef } from '../../../src/api/cabinets/cabinet'
import type { ExpiringGoods } from '../../../src/api/shelves/deadlineWarning'
import type { PageQuery, PageResult } from '../../../src/utils/records'
import { doorOf } from '../../cabinetAccess'
import { apiConfig, area, caller, ok, paged } from '../../http'
import { expiryOf, expiryRulesAt } from '../../records/expiry'
import { goodsPictureUrl } from '../goods/pictures'

export const calls = area().post(`${apiConfig.app}/adventSku/getMachineAdventSkuPage`, async (c) => {
  const who = caller(c)
  const query = await c.req.json<DoorRef & PageQuery>()
  const { cabinet, door } = doorOf(who, query)
  // The goods are split off so that expiryOf gets just the rule's own fields. Its status then
  // decides whether the row stays: NO_ADVENT means there is nothing to warn of yet.
  const rows = expiryRulesAt(who.world, cabinet, door)
    .map(({ goods: { skuId, skuName }, ...rule }) => ({
      skuId,
      skuName,
      mainImageUrl: goodsPictureUrl(c, skuId),
      ...expiryOf(rule),
    }))
    .filter((row) => row.adventSkuStatus !== 'NO_ADVENT')
  return ok<PageResult<ExpiringGoods>>(c, paged(rows, query))
})
