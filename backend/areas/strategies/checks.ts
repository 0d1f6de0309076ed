/*
 * Judges a planned shelf change against the strategies and reports what it breaks. breachesOf
 * turns the request, be it for one door or for a template over several, into one record of
 * breaches for each door. From there resultOf lays the breaches out by kind for the detailed
 * calls, while brokenStrategies reduces them to distinct strategies for the short ones. The code
 * here stores nothing, so asking for a check does not carry out the change.
 */
import type { Context } from 'hono'
import type {
  StrategyCheckRequest,
  StrategyCheckResult,
  StrategyInfo,
  StrategyOutcome,
} from '../../../src/api/strategies/strategy'
import { chinaText } from '../../../src/utils/dates'
import { groupBy } from '../../../src/utils/lists'
import { doorOf } from '../../cabinetAccess'
import { apiConfig, area, caller, type Env, ok, Refusal } from '../../http'
import { yuan } from '../../records/goods'
import { type Breaches, breachesAt, type Shelf } from '../../records/shelfRules'
import { isWhiteList, type PriceRule, type Strategy, strategiesAndWhiteList } from '../../records/strategies'
import { clearedFor, offersOf, templateAsRead } from '../../records/templates'
import { goodsPictureUrl } from '../goods/pictures'
import { skuOf } from '../goods/rows'
import { offersIn } from '../shelves/doorGoods'
import { goodsBearing, inYuan } from './priceRules'

/** One for each door of the request, which must be of a form that the call takes. */
async function breachesOf(c: Context<Env>, ...forms: StrategyCheckRequest['changeType'][]) {
  const who = caller(c)
  const request = await c.req.json<StrategyCheckRequest>()
  if (!forms.includes(request.changeType)) throw new Refusal(400, '变更类型不正确')
  // A single door is wrapped in a list too, so that callers handle both forms alike.
  if (request.changeType === 'ON_LINE_SKU') return [breachesAt(who.world, doorOf(who, request), offersIn(request))]
  // Read once for the whole request; the cleared shelf and the offers are then worked out door by
  // door, since both depend on the door.
  const template = templateAsRead(who, request)
  return request.machineList
    .map((door) => doorOf(who, door))
    .map((shelf) => breachesAt(who.world, clearedFor(template, shelf), offersOf(template, shelf.door, request)))
}

/**
 * Keyed by id, so a strategy broken at three doors comes out once, at the place of its first
 * breach. Within a door, the reserves come before the prices.
 */
function brokenStrategies(breaches: Breaches[]) {
  const all = breaches.flatMap(({ reserves, prices }) => [...reserves, ...prices.map(({ strategy }) => strategy)])
  return [...new Map(all.map((strategy) => [strategy.skuPolicyId, strategy])).values()]
}

/**
 * A limit of 0 means that there is none on that side. With minPrice 300 and maxPrice 600 the words
 * give 3.00～6.00, and with 400 and 0 they name only the lower limit, 4.00.
 */
function wordsFor({ policyDetailType, fixPrice, minPrice, maxPrice }: PriceRule) {
  const [fixed, min, max] = [fixPrice, minPrice, maxPrice].map((price) => yuan(price).toFixed(2))
  if (policyDetailType === 'FIXED_PRICE') return `售价须为${fixed}元`
  if (minPrice && maxPrice) return `售价须在${min}～${max}元之间`
  return minPrice ? `售价不得低于${min}元` : `售价不得高于${max}元`
}

const named = ({ cabinet: { machineCode, machineName, doors }, door: { doorNum } }: Shelf) => ({
  machineCode,
  machineName,
  doors,
  doorNum,
})

/**
 * Each kind of breach has its own grain: reserves are listed by door, prices by goods with the
 * doors inside, dropped goods once for the whole request, and goods outside the library by
 * cabinet.
 */
function resultOf(c: Context, breaches: Breaches[]): StrategyCheckResult {
  // The door is attached to each price breach because the grouping by goods would otherwise lose
  // where it happened.
  const prices = breaches.flatMap((door) => door.prices.map((each) => ({ ...each, door })))
  const cabinets = groupBy(breaches, ({ cabinet }) => cabinet)
  // The set keeps goods from being repeated when several of the given doors report them.
  const goodsIn = (doors: Breaches[], kind: 'dropped' | 'outside') =>
    [...new Set(doors.flatMap((door) => door[kind]))].map((goods) => skuOf(c, goods))
  const lists = {
    checkSkuBrandBOList: breaches.flatMap((door) =>
      door.reserves.map(({ skuPolicyId, brands }) => ({
        ...named(door),
        isSuccess: false,
        skuPolicyId,
        skuStrategyBrandVO: { brandList: brands },
      })),
    ),
    checkSkuPriceBOList: [...groupBy(prices, ({ goods }) => goods)].map(([{ skuId, skuName, barcode }, broken]) => ({
      skuId,
      skuName,
      barcode,
      imageUrl: goodsPictureUrl(c, skuId),
      checkSkuPolicyDetailVOList: broken.map(({ door, strategy, rule }) => ({
        ...named(door),
        skuPolicyId: strategy.skuPolicyId,
        skuPrice: wordsFor(rule),
        whitePrice: isWhiteList(strategy) ? wordsFor(rule) : null,
      })),
    })),
    checkValidSkuList: goodsIn(breaches, 'dropped'),
    checkSaleableList: [...cabinets]
      .map(([{ machineCode, machineName }, doors]) => ({
        machineCode,
        machineName,
        skuDetails: goodsIn(doors, 'outside'),
      }))
      .filter(({ skuDetails }) => skuDetails.length > 0),
  }
  // A list without entries is left out altogether, so a change that breaks nothing is answered
  // with success alone.
  const failures = Object.entries(lists).filter(([, list]) => list.length > 0)
  return { success: failures.length === 0, ...Object.fromEntries(failures) }
}

/**
 * A strategy without a period gives undefined times, which JSON leaves out. The brand list is null
 * unless the strategy reserves places.
 */
const infoOf = (c: Context, { policyName, remark, policyType, period, brands, prices }: Strategy): StrategyInfo => ({
  strategy: {
    name: policyName,
    remark,
    type: policyType,
    timeType: period ? 'CUSTOM_TIME' : 'LONG_TIME',
    startTime: period && chinaText(period.validTime),
    endTime: period && chinaText(period.invalidTime),
  },
  brandList: policyType === 'SKU_RESERVE' ? brands : null,
  skuDetailList: prices.map((rule) => {
    // Several goods may bear the barcode, and the first one lends its picture. If none does,
    // imageUrl is undefined.
    const [goods] = goodsBearing(rule)
    return { ...inYuan(rule), imageUrl: goods && goodsPictureUrl(c, goods.skuId) }
  }),
})

export const calls = area()
  .basePath(`${apiConfig.app}/strategySkuApp`)

  .post('/changeOnLineSkuCheckApp', async (c) => {
    const outcomes = brokenStrategies(await breachesOf(c, 'ON_LINE_SKU', 'TEMPLATE')).map((strategy) => ({
      isSuccess: false,
      skuStrategyId: strategy.skuPolicyId,
      strategyType: strategy.policyType,
    }))
    return ok<StrategyOutcome[]>(c, outcomes)
  })

  .post('/changeOnLineSkuCheckAppNew', async (c) =>
    ok<StrategyCheckResult>(c, resultOf(c, await breachesOf(c, 'ON_LINE_SKU'))),
  )

  .post('/changeOnLineSkuCheckAppV2', async (c) =>
    ok<StrategyCheckResult>(c, resultOf(c, await breachesOf(c, 'TEMPLATE'))),
  )

  .post('/changeOnLineSkuCheckSelectStrategyInfo', async (c) => {
    const infos = brokenStrategies(await breachesOf(c, 'ON_LINE_SKU')).map((strategy) => infoOf(c, strategy))
    return ok<StrategyInfo[]>(c, infos)
  })

  .post('/selectStrategyByIdsApp', async (c) => {
    const all = strategiesAndWhiteList(caller(c).world)
    const { strategyIdList } = await c.req.json<{ strategyIdList: number[] }>()
    // The answer follows the order of the ids sent, gives a repeated id once and passes over an id
    // that no strategy has.
    const infos = [...new Set(strategyIdList)]
      .flatMap((id) => all.filter(({ skuPolicyId }) => skuPolicyId === Number(id)))
      .map((strategy) => infoOf(c, strategy))
    return ok<StrategyInfo[]>(c, infos)
  })
