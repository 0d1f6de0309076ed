// What every screen shares on which a door's goods are counted.

import { toNumber } from './format'
import { share } from './money'
import type { Maybe, Numeric } from './records'

/** The question before a count is left. */
export const NOTHING_IS_KEPT = '退出将不会保留数据，下次进入后需要重新操作，确定要退出吗?'

/** Beside a stock. What was entered against another one, as the number that there is, means nothing any more. */
export const STOCK_HAS_CHANGED = '已变化，请重新填写'

type Stock = Maybe<Numeric>

function differenceTag(value: Stock, reference: Stock, [less, more]: [string, string]) {
  if (value === null || value === undefined) return undefined
  const difference = toNumber(value) - toNumber(reference)
  if (!difference) return undefined
  return difference < 0
    ? ({ type: 'danger', text: `${less} ${-difference}` } as const)
    : ({ type: 'success', text: `${more} ${difference}` } as const)
}

/** A count against the recorded stock, as the props of a `qmv-tag`; nothing where they agree. */
export const countTag = (count: Stock, recorded: Stock) => differenceTag(count, recorded, ['亏', '盈'])

/** The stock after refilling against the stock before. */
export const refillTag = (after: Stock, before: Stock) => differenceTag(after, before, ['撤', '补'])

/** The stock now against that of the last check, in percent. */
export function countPercentage(
  { machineStock, skuStock }: { machineStock?: Stock; skuStock?: Stock },
  places: number,
) {
  const [now, checked] = [toNumber(machineStock, Number.NaN), toNumber(skuStock, Number.NaN)]
  if (now && checked) return share(100, now, checked, places).toFixed(places)
  return now === 0 || checked === 0 ? '0' : '-'
}

/** Unlike `isNumEmpty`, with the single dash of the stock pages. */
export const formatterInventoryNum = (stock: Stock) => (Number.isNaN(toNumber(stock, Number.NaN)) ? '-' : Number(stock))

/** Sales can drive a recorded stock below 0, but nobody counts less than none. */
export const countEntries = (goods: readonly { skuId: number; stock?: Stock }[]) =>
  goods.map(({ skuId, stock }) => ({ skuId, skuNum: Math.max(toNumber(stock), 0) }))

export interface GoodsSearch {
  skuName?: string
  barcode?: string
}

/** For `a-multiple-search`. */
export const GOODS_FIELDS = [
  { key: 'skuName', placeholder: '商品名称' },
  { key: 'barcode', placeholder: '条形码', type: 'number' },
] as const

/** The same, where the barcode can be scanned. */
export const SCANNED_GOODS_FIELDS = [GOODS_FIELDS[0], { ...GOODS_FIELDS[1], scanBarcode: true }] as const

/** A part of the name and the whole barcode; an empty field asks for nothing. */
export const matchesSearch = (
  goods: { skuName?: Maybe<string>; barcode?: Maybe<string> },
  { skuName, barcode }: GoodsSearch,
) => (!skuName || !!goods.skuName?.includes(skuName)) && (!barcode || goods.barcode === barcode)
