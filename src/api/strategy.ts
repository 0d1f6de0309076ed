import { app } from '@/utils/address'
import type { Wire } from '@/utils/records'
import { read } from '@/utils/request'

/** In yuan. 0 or nothing: no limit on that side. */
export type PriceRule = Wire<{
  fixPrice: number
  minPrice: number
  maxPrice: number
}>

export type StrategyInfo = Wire<{
  strategy: Wire<{
    name: string
    remark: string
    type: 'SKU_RESERVE' | 'SKU_PRICE'
    timeType: 'LONG_TIME' | 'CUSTOM_TIME'
    startTime: string
    endTime: string
  }>
  /** The shelf places reserved for each brand. */
  brandList: Wire<{ brandName: string; brandNum: number }>[]
  skuDetailList: (PriceRule & Wire<{ barcode: string }>)[]
}>

export const getStrategyDetail = (body: { strategyIdList: number[] }) =>
  read<StrategyInfo[] | null>(app`/strategySkuApp/selectStrategyByIdsApp`, { body })
