import type { OrganizationConfig } from '@/api/home/home'
import type { DoorStock, StockChangeRecord } from '@/api/stock/stock'
import { type DateRange, getDate } from '@/utils/dates'
import { toNumber } from '@/utils/format'

/** How a merchant refills. What isn't known is missing. */
export interface Stocking {
  /** By "1" capacity, "2" sales. */
  tallyType?: string
  /** Sales are counted for "1" each goods, "2" the whole cabinet. */
  merchantSellComputeRule?: string
}

/** A merchant's own; one setting without the other says nothing. */
export function stockingOf(settings: readonly OrganizationConfig[] = []): Stocking {
  const value = (code: OrganizationConfig['configCode']) => settings.find((it) => it.configCode === code)?.configValue
  const [tallyType, merchantSellComputeRule] = [value('TALLY_TYPE'), value('MERCHANT_SELL_COMPUTE_RULE')]
  return tallyType && merchantSellComputeRule ? { tallyType, merchantSellComputeRule } : {}
}

/** That of a row's merchant, for an organization above it. */
export const stockingOfRow = (row: DoorStock): Stocking => ({
  tallyType: row.replenishmentCreateType === 'SALES_VOLUME' ? '2' : '1',
  merchantSellComputeRule: row.merchantSellComputeRule?.toString(),
})

export const countsEachGoods = ({ tallyType, merchantSellComputeRule }: Stocking) =>
  tallyType === '1' || (tallyType === '2' && merchantSellComputeRule === '1')

const countsCabinet = ({ tallyType, merchantSellComputeRule }: Stocking) =>
  tallyType === '2' && merchantSellComputeRule === '2'

/** The field that is a door's "缺货数", if any is. A merchant that counts each goods' sales has none for a door. */
export function shortageField(row: DoorStock, own?: Stocking) {
  const stocking = own ?? (row.replenishmentCreateType ? stockingOfRow(row) : {})
  if (countsCabinet(stocking)) return 'machineLastReplenishmentTotalSales'
  return (own ? own.tallyType === '1' : countsEachGoods(stocking)) ? 'suggestReplenish' : undefined
}

/** What a sale or return would have left, where it wasn't applied because the door had been counted meanwhile. */
export function unappliedStock({ sourceType, changeBeforeStock, changeStock, sellNum }: StockChangeRecord) {
  const count = toNumber(sellNum)
  const sign = sourceType === 'SALE' ? -1 : sourceType === 'SALES_RETURN' ? 1 : 0
  // A sale's change may come with its sign.
  if (!sign || !count || count === Math.abs(toNumber(changeStock))) return undefined
  return toNumber(changeBeforeStock) + sign * count
}

const MOST_DAYS = 31

export const isTooLong = ([first, last]: DateRange) => getDate(MOST_DAYS, first) <= last
