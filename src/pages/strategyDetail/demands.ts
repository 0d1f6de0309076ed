import type { StrategyInfo } from '@/api/strategies/strategy'
import { namedPrices, reservedPlaces } from '@/components/strategy-modal/strategyLines'
import { isEmpty } from '@/utils/format'

/** One line for each brand or goods; none for a strategy of an unknown type. */
export function demandsOf(info: StrategyInfo) {
  if (info.strategy?.type === 'SKU_RESERVE') return reservedPlaces(info)
  if (info.strategy?.type !== 'SKU_PRICE') return []
  return (info.skuDetailList ?? []).map((goods) => {
    const prices = namedPrices(goods).map(({ label, price }) => `，${label}：${price}元`)
    return `商品条形码：${isEmpty(goods.barcode)}${prices.join('')}。`
  })
}
