import { app } from '@/utils/address'
import { read } from '@/utils/request'

/** In yuan. 0 or nothing: no limit on that side. */
export interface PriceRule {
  fixPrice?: number | null
  minPrice?: number | null
  maxPrice?: number | null
}

export interface StrategyInfo {
  strategy: {
    name: string
    remark?: string | null
    type: 'SKU_RESERVE' | 'SKU_PRICE'
    timeType: 'LONG_TIME' | 'CUSTOM_TIME'
    startTime?: string | null
    endTime?: string | null
  }
  /** The shelf places reserved for each brand. */
  brandList?: { brandName: string; brandNum: number }[] | null
  skuDetailList?: (PriceRule & { barcode: string })[] | null
}

export const getStrategyDetail = (body: { strategyIdList: number[] }) =>
  read<StrategyInfo[] | null>(app`/strategySkuApp/selectStrategyByIdsApp`, { body })
