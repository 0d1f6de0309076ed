import { getAddGoodsList } from '@/api/libraries/goodsLibrary'
import { getLibraryGoods } from '@/api/templates/goodsTemplate'
import type { Numeric, PageQuery } from '@/utils/records'
import type { GoodsSearch } from '@/utils/stockCount'

/** The goods that a source library offers to the library `targetId`, or without one to a template. */
export const getOffer = (sourceId: Numeric, targetId: string | undefined, query: PageQuery & GoodsSearch) =>
  targetId
    ? getAddGoodsList({ ...query, skuGroupId: targetId, groupSourceId: sourceId })
    : getLibraryGoods({ ...query, skuGroupId: sourceId })
