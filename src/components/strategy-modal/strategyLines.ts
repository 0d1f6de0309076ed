/*
 * Turns a strategy into the texts that explain it. `entryLines` goes through the brands or the
 * goods, depending on the strategy's type, and adds to each goods the prices that `namedPrices`
 * finds. A missing list gives no lines.
 */
import type { PriceRule, StrategyInfo } from '@/api/strategies/strategy'
import { isEmpty, isNumEmpty, toFixedTwo, toNumber } from '@/utils/format'

export const STRATEGY_RULES = [
  '品牌预留位策略: 其余商品上架数需≤总可上架数 - 品牌预留数',
  '价格策略: 相关商品售价应在价格区间范围内/与一口价一致',
]

/**
 * Prices appear in this order. A field that `toNumber` turns into 0 is left out.
 */
const priceLabels = [
  ['fixPrice', '一口价'],
  ['minPrice', '最低价'],
  ['maxPrice', '最高价'],
] as const

/** The prices that a rule sets. */
export const namedPrices = (rule: PriceRule) =>
  priceLabels
    .filter(([field]) => toNumber(rule[field]))
    .map(([field, label]) => ({ label, price: toFixedTwo(rule[field]) }))

/**
 * Each price brings its own leading comma, so a goods without prices ends cleanly after its
 * barcode.
 */
const pricesOf = (rule: PriceRule) =>
  namedPrices(rule)
    .map(({ label, price }) => `,${label}: ${price}元`)
    .join('')

export const reservedPlaces = ({ brandList }: StrategyInfo) =>
  (brandList ?? []).map(({ brandName, brandNum }) => `${isEmpty(brandName)}品牌预留上架位置${isNumEmpty(brandNum)}个`)

/** What a strategy demands: one line for each brand or goods. */
export const entryLines = ({ strategy, brandList, skuDetailList }: StrategyInfo) =>
  strategy?.type === 'SKU_RESERVE'
    ? (brandList ?? []).map(
        ({ brandName, brandNum }) => `品牌: ${isEmpty(brandName)}，上架预留位: ${isNumEmpty(brandNum)}个`,
      )
    : (skuDetailList ?? []).map((goods) => `商品条形码:${isEmpty(goods.barcode)}${pricesOf(goods)}`)

export const periodOf = ({ strategy }: StrategyInfo) =>
  strategy?.timeType === 'LONG_TIME' ? '长期' : `${isEmpty(strategy?.startTime)} - ${isEmpty(strategy?.endTime)}`
