import type { PriceRule, StrategyInfo } from '@/api/strategy'
import { isEmpty, isNumEmpty, toNumber } from '@/utils/format'

const priceLabels = [
  ['fixPrice', '一口价'],
  ['minPrice', '最低价'],
  ['maxPrice', '最高价'],
] as const

const pricesOf = (rule: PriceRule) =>
  priceLabels.map(([field, label]) => (toNumber(rule[field]) ? `,${label}: ${rule[field]}元` : '')).join('')

/** What a strategy demands: one line for each brand or goods. */
export const entryLines = ({ strategy, brandList, skuDetailList }: StrategyInfo) =>
  strategy?.type === 'SKU_RESERVE'
    ? (brandList ?? []).map(
        ({ brandName, brandNum }) => `品牌: ${isEmpty(brandName)}，上架预留位: ${isNumEmpty(brandNum)}个`,
      )
    : (skuDetailList ?? []).map((goods) => `商品条形码:${isEmpty(goods.barcode)}${pricesOf(goods)}`)

export const periodOf = ({ strategy }: StrategyInfo) =>
  strategy?.timeType === 'LONG_TIME' ? '长期' : `${isEmpty(strategy?.startTime)} - ${isEmpty(strategy?.endTime)}`
