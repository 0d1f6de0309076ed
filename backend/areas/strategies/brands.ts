/*
 * Serves the calls that list, add, delete and copy the places a strategy reserves for brands.
 * Reads find the strategy with strategyOf, while changes go through openStrategyOf with
 * 'SKU_RESERVE', so a strategy that has ended or is of another type is refused before a write.
 * Both ways of adding places end in reserve, which judges the complete new list before storing it.
 */
import type {
  Brand,
  CopySource,
  PolicyBrand,
  ReserveItems,
  ReserveNum,
} from '../../../src/api/strategies/operationStrategy'
import { formatdate } from '../../../src/utils/dates'
import { apiConfig, area, done, ok, Refusal } from '../../http'
import { allGoods } from '../../records/goods'
import type { Strategy } from '../../records/strategies'
import { openStrategyOf, ownStrategies, strategist, strategyOf } from './access'

type Reserves = Strategy['brands']

const ALL_SLOTS = 50

/**
 * An id is the brand's position, from 1, in the order in which brands first appear among the
 * goods, so a new order of goods shifts the ids. Strategies keep the brand's name and not this id.
 */
const brands = [...new Set(allGoods.map(({ skuBrand }) => skuBrand))].map((brandName, index) => ({
  brandId: index + 1,
  brandName,
}))

/**
 * Can go below zero, which is how reserve notices too many: with 5 places taken, 45 more leave 0
 * and pass, and 46 more give -1.
 */
const freeSlots = (reserves: Reserves) => reserves.reduce((free, { brandNum }) => free - brandNum, ALL_SLOTS)

/** All or none. */
function reserve(strategy: Strategy, added: Reserves) {
  const all = [...strategy.brands, ...added]
  // Catches a brand that the strategy holds already as well as one sent twice in the same request.
  if (new Set(all.map(({ brandName }) => brandName)).size < all.length) throw new Refusal(400, '该品牌已有预留位')
  if (freeSlots(all) < 0) throw new Refusal(400, '预留位不足')
  strategy.brands = all
}

export const calls = area()
  .basePath(`${apiConfig.app}/policyBrand`)

  .get('/brandList', (c) => {
    strategist(c)
    return ok<Brand[]>(c, brands)
  })

  .get('/getBrandNum', (c) => {
    const strategy = strategyOf(strategist(c), c.req.query())
    return ok<ReserveNum>(c, { brandCountNum: freeSlots(strategy.brands), maxNum: ALL_SLOTS })
  })

  .get('/selectBrand', (c) => {
    // A reserved brand that no goods bear gets no brandId, since spreading undefined adds nothing.
    const rows = strategyOf(strategist(c), c.req.query())
      .brands.filter(({ brandName }) => brandName.includes(c.req.query('brandName')?.trim() ?? ''))
      .map((reserved) => ({ ...brands.find(({ brandName }) => brandName === reserved.brandName), ...reserved }))
    return ok<PolicyBrand[]>(c, rows)
  })

  .post('/add', async (c) => {
    const body = await c.req.json<ReserveItems>()
    const strategy = openStrategyOf(strategist(c), body, 'SKU_RESERVE')
    const added = body.brandList.map(({ brandId, brandNum }) => {
      const brand = brands.find((each) => each.brandId === Number(brandId))
      if (!brand) throw new Refusal(400, '品牌不存在')
      if (!Number.isInteger(brandNum) || brandNum < 1) throw new Refusal(400, '预留数量不正确')
      return { brandName: brand.brandName, brandNum }
    })
    reserve(strategy, added)
    return done(c)
  })

  .get('/del', (c) => {
    const strategy = openStrategyOf(strategist(c), c.req.query(), 'SKU_RESERVE')
    const names = c.req.queries('brandNameList')
    if (!names) throw new Refusal(400, '请选择要删除的条目')
    strategy.brands = strategy.brands.filter(({ brandName }) => !names.includes(brandName))
    return done(c)
  })

  .get('/copyBrandList', (c) => {
    const who = strategist(c)
    const target = strategyOf(who, c.req.query())
    const name = c.req.query('name')?.trim() ?? ''
    const sources = ownStrategies(who)
      .filter((strategy) => strategy !== target && strategy.brands.length > 0 && strategy.policyName.includes(name))
      .map(({ skuPolicyId, policyName, remark, createTime }) => ({
        skuPolicyId,
        policyName,
        remark,
        createTime: formatdate(createTime),
      }))
    return ok<CopySource[]>(c, sources)
  })

  // A brand that has places already keeps its own number.
  .get('/copyPolicyBrand', (c) => {
    const who = strategist(c)
    const target = openStrategyOf(who, c.req.query(), 'SKU_RESERVE')
    const source = strategyOf(who, { skuPolicyId: c.req.query('copyPolicyId') })
    // With 5 places for one brand here and 3 for the same brand in the source, the 5 stay. The
    // copy is still refused as a whole if the other brands do not fit.
    const lacking = source.brands.filter((each) => !target.brands.some((own) => own.brandName === each.brandName))
    reserve(target, lacking)
    return done(c)
  })
