/*
 * Serves the price entries of a strategy and the goods that can be picked for them. The barcode is
 * the key of an entry: adding needs a barcode without one, and updating needs a barcode that has
 * one. Both share entryIn, which runs the checks and finds the place. The lookups of goods read
 * from the libraries or from the doors on sale and leave strategies alone.
 */
import type { Context } from 'hono'
import type { Sku } from '../../../src/api/goods/goods'
import type { OrganizationSkuQuery, PolicySku, PriceItem } from '../../../src/api/strategies/operationStrategy'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, done, type Env, ok, paged, Refusal } from '../../http'
import { visibleCabinets } from '../../records/cabinets'
import { allGoods } from '../../records/goods'
import { onShelf } from '../../records/shelfRules'
import { matchesGoods, skuOf } from '../goods/rows'
import { counted, openStrategyOf, strategist, strategyOf, topCaller } from './access'
import { hasBarcode, matchesRule, organizationGoods, policySkuOf, ruleIn } from './priceRules'

const { app } = apiConfig

/** With the place of the entry that bears its barcode, or -1. */
async function entryIn(c: Context<Env>) {
  const who = strategist(c)
  const body = await c.req.json<PriceItem>()
  // The strategy is checked before the price, so an ended strategy is reported even when the price
  // is wrong too.
  const { prices } = openStrategyOf(who, body, 'SKU_PRICE')
  // The list returned is the strategy's own, so a caller must change it in place; a change to a
  // copy would be lost.
  return { prices, rule: ruleIn(who, body), index: prices.findIndex(({ barcode }) => barcode === body.barcode) }
}

const priceSetter = (c: Context<Env>) => topCaller(c, 'sku_strategy', 'index_white_list')

/**
 * Goes through the catalogue and not the doors, so goods on sale at many doors appear once.
 */
function goodsOnSale(who: Caller) {
  const doors = visibleCabinets(who).flatMap((cabinet) => cabinet.companyMachineStatusVOList)
  return allGoods.filter((goods) => doors.some((door) => onShelf(door, goods)))
}

export const calls = area()
  .get(`${app}/policySku/page`, (c) => {
    const query = c.req.query()
    // The barcode sent is a search text for the goods behind a rule, and is not compared with the
    // rule's own barcode here.
    const rows = strategyOf(strategist(c), query)
      .prices.filter((rule) => matchesRule(rule, query.barcode))
      .map((rule) => policySkuOf(c, rule))
    return ok<PageResult<PolicySku>>(c, counted(rows, query))
  })

  .post(`${app}/policySku/add`, async (c) => {
    const { prices, rule, index } = await entryIn(c)
    if (index >= 0) throw new Refusal(400, '该商品条码已有条目')
    // New entries go to the front, and the page shows them in this order.
    prices.unshift(rule)
    return done(c)
  })

  .post(`${app}/policySku/update`, async (c) => {
    const { prices, rule, index } = await entryIn(c)
    if (index < 0) throw new Refusal(400, '该商品条码没有条目')
    // An updated entry keeps its place in the list.
    prices[index] = rule
    return done(c)
  })

  .get(`${app}/policySku/del`, (c) => {
    const strategy = openStrategyOf(strategist(c), c.req.query(), 'SKU_PRICE')
    // Hono gives undefined when the parameter is absent. Barcodes that have no entry are passed
    // over without an error.
    const barcodes = c.req.queries('barcodeList')
    if (!barcodes) throw new Refusal(400, '请选择要删除的条目')
    strategy.prices = strategy.prices.filter(({ barcode }) => !barcodes.includes(barcode))
    return done(c)
  })

  .get(`${app}/companyOrganizationSku/hasOrganizationSku/:barcode`, (c) =>
    ok<boolean>(c, hasBarcode(priceSetter(c), c.req.param('barcode'))),
  )

  .post(`${app}/companyOrganizationSku/getCompanyOrganizationSkuList`, async (c) => {
    const who = priceSetter(c)
    const { skuSource, skuName, ...paging } = await c.req.json<OrganizationSkuQuery>()
    // Other values of skuSource, and a missing one, fall back to the goods of the libraries.
    const rows = (skuSource === 'MERCHANT_MACHINE_SKU' ? goodsOnSale(who) : organizationGoods(who))
      .filter((goods) => matchesGoods(goods, { skuName }))
      .map((goods) => skuOf(c, goods))
    return ok<PageResult<Sku>>(c, paged(rows, paging))
  })
