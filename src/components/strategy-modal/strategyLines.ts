import type { PriceRule, StrategyInfo } from '@/api/strategy'

const priceLabels = [
  ['fixPrice', '一口价'],
  ['minPrice', '最低价'],
  ['maxPrice', '最高价'],
] as const

const pricesOf = (rule: PriceRule) =>
  priceLabels.map(([field, label]) => (Number(rule[field]) ? `,${label}: ${rule[field]}元` : '')).join('')

/** What a strategy demands: one line for each brand or goods. */
export const entryLines = ({ strategy, brandList, skuDetailList }: StrategyInfo) =>
  strategy.type === 'SKU_RESERVE'
    ? (brandList ?? []).map(({ brandName, brandNum }) => `品牌: ${brandName}，上架预留位: ${brandNum}个`)
    : (skuDetailList ?? []).map((goods) => `商品条形码:${goods.barcode}${pricesOf(goods)}`)

export const periodOf = ({ strategy }: StrategyInfo) =>
  strategy.timeType === 'LONG_TIME' ? '长期' : `${strategy.startTime} - ${strategy.endTime}`
