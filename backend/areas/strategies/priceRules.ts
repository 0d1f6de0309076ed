/*
 * Ties price rules, which name goods by barcode alone, to the goods themselves, and converts their
 * amounts. ruleIn takes a request in yuan and returns a checked rule in cents; inYuan and
 * policySkuOf turn a stored rule back into what the pages show.
 */
import type { Context } from 'hono'
import type { PolicySku, PriceItem } from '../../../src/api/strategies/operationStrategy'
import { type Caller, caller, Refusal } from '../../http'
import { allGoods, cents, yuan } from '../../records/goods'
import { librariesOf } from '../../records/libraries'
import type { PriceRule } from '../../records/strategies'
import { matchesGoods, skuOf } from '../goods/rows'
import { tagOf } from '../goods/tags'

/**
 * The answer may be empty or hold several goods, as a barcode is not taken to be unique.
 */
export const goodsBearing = ({ barcode }: PriceRule) => allGoods.filter((goods) => goods.barcode === barcode)

/** Those of the libraries of the organization, and of all below it. */
export function organizationGoods({ world, sees }: Caller) {
  const libraries = librariesOf(world).filter(({ organizationId }) => organizationId && sees(organizationId))
  // Filtering the catalogue by this set gives goods held by several libraries once, in the order
  // of the catalogue. It compares objects, so libraries must hold the very objects of allGoods.
  const held = new Set(libraries.flatMap((library) => library.goods.map(({ goods }) => goods)))
  return allGoods.filter((goods) => held.has(goods))
}

export const hasBarcode = (who: Caller, barcode: string) =>
  organizationGoods(who).some((goods) => goods.barcode === barcode)

/**
 * A rule whose barcode no goods bear does not match, even without a search text.
 */
export const matchesRule = (rule: PriceRule, skuKey?: string) =>
  goodsBearing(rule).some((goods) => matchesGoods(goods, { skuKey }))

export const inYuan = ({ barcode, policyDetailType, fixPrice, minPrice, maxPrice }: PriceRule) => ({
  barcode,
  policyDetailType,
  fixPrice: yuan(fixPrice),
  minPrice: yuan(minPrice),
  maxPrice: yuan(maxPrice),
})

export const policySkuOf = (c: Context, rule: PriceRule): PolicySku => ({
  ...inYuan(rule),
  skuType: 'BARCODE',
  skuList: goodsBearing(rule).map((goods) => skuOf(c, goods)),
  organizationSkuTagsSkuVO: tagOf(caller(c), rule.barcode),
})

/** All three prices are kept as they come, whatever the kind. */
export function ruleIn(who: Caller, sent: Omit<PriceItem, 'skuPolicyId' | 'skuType'>): PriceRule {
  const { barcode, policyDetailType } = sent
  if (!hasBarcode(who, barcode)) throw new Refusal(400, '商品条码不存在')
  const [fixPrice, minPrice, maxPrice] = [cents(sent.fixPrice), cents(sent.minPrice), cents(sent.maxPrice)]
  // For a range, a maxPrice of 0 means no upper limit, and then a lower one is required: 4.00 with
  // 0 passes, while 5.00 with 4.00, or 0 with 0, does not.
  const isSound = { FIXED_PRICE: fixPrice > 0, RANGE_RANGE: maxPrice > 0 ? minPrice <= maxPrice : minPrice > 0 }
  // The bounds are in cents, so the highest amount is 9999.99 yuan. NaN fails both comparisons and
  // is refused.
  const areAmounts = [fixPrice, minPrice, maxPrice].every((price) => price >= 0 && price <= 999_999)
  if (!areAmounts || !isSound[policyDetailType]) throw new Refusal(400, '价格设置不正确')
  return { barcode, policyDetailType, fixPrice, minPrice, maxPrice }
}
