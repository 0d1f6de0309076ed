// What the applicant enters, and what is sent of it.
import type { ModelingApplication, ModelingGoods, SavedApplication } from '@/api/modeling/modeling'
import { toNumber } from '@/utils/format'
import { cleanDecimal } from '@/utils/numbers'

export const BARCODE_LENGTH = 13
const UNIT_SYMBOLS: Record<string, string | undefined> = { GRAM: 'g', ML: 'ml', KG: 'kg', L: 'L' }

export const isBulk = ({ specUnit }: { specUnit?: string | null }) => specUnit === 'BULK'

const roundedTo = (places: number) => (typed: string) => {
  const text = cleanDecimal(typed)
  return (text.split('.')[1] ?? '').length > places ? Number(text).toFixed(places) : text
}
export const formatSpec = roundedTo(2)
export const formatVolume = roundedTo(1)

/** For when the field is left. An empty price becomes the lowest. */
export function boundedPrice(text: string) {
  if (toNumber(text) < 0.01) return '0.01'
  return toNumber(text) > 9999.99 ? '9999.99' : formatSpec(text)
}

/** The size is optional, but only as a whole. */
export function lacksSide({ length, width, height }: ModelingGoods) {
  const sides = [length, width, height]
  return sides.some(Boolean) && sides.some((side) => toNumber(side) === 0)
}

/** With no number left half typed. */
export function settled(goods: ModelingGoods): ModelingGoods {
  const result = { ...goods, price: boundedPrice(goods.price) }
  for (const name of ['spec', 'price', 'length', 'width', 'height'] as const)
    result[name] = result[name].replace(/\.$/, '')
  return result
}

const amountOf = ({ spec, specUnit }: ModelingGoods) => spec + (UNIT_SYMBOLS[specUnit] ?? '')

/** The form of a new application, or of a stored one with all its fields. */
export function formOf(stored: Partial<ModelingApplication> = {}): ModelingGoods {
  const textOf = (value: unknown) => String(value ?? '')
  const goods = {
    skuBrandName: '',
    skuBrandId: '',
    skuDesc: '',
    packageType: null,
    ...stored,
    isAllowBarcode: stored.isAllowBarcode ?? true,
    barcode: stored.isAllowBarcode === false ? '' : textOf(stored.barcode),
    skuName: textOf(stored.skuName),
    spec: isBulk(stored) ? '' : textOf(stored.spec),
    specUnit: textOf(stored.specUnit),
    price: textOf(stored.price),
    remark: textOf(stored.remark),
    length: textOf(stored.length),
    width: textOf(stored.width),
    height: textOf(stored.height),
  }
  // A submitted name has got its amount, which would stay in it when another amount is entered.
  const amount = amountOf(goods)
  if (stored.status === 'FAIL' && amount && goods.skuName.endsWith(amount))
    goods.skuName = goods.skuName.slice(0, -amount.length)
  return goods
}

/** A stored draft sends all its fields back; any other application only what describes the goods. */
export function goodsToSave(goods: ModelingGoods, status: SavedApplication['status'], isStoredDraft: boolean) {
  const amount = status === 'SUBMIT' ? amountOf(goods) : ''
  const skuName = goods.skuName.endsWith(amount) ? goods.skuName : goods.skuName + amount
  if (isStoredDraft) return { ...goods, skuName }
  const { isAllowBarcode, barcode, spec, specUnit, price, remark, length, width, height } = goods
  const { skuBrandName, skuBrandId, packageType, categoryMainId, categorySubId, skuDesc } = goods
  return {
    ...{ skuName, isAllowBarcode, barcode, spec, specUnit, price, remark, length, width, height },
    ...{ skuBrandName, skuBrandId, packageType, categoryMainId, categorySubId, skuDesc },
  }
}
