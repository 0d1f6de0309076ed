import dayjs from 'dayjs'
import { isWithin, type OrganizationNode, perWorld, type World } from '../world'
import { type Cabinet, cabinetsOf } from './cabinets'
import type { Code } from './dictionaries'
import { allGoods } from './goods'

/** For the goods of one barcode, in cents. A bound of 0 is none. */
export interface PriceRule {
  barcode: string
  policyDetailType: 'FIXED_PRICE' | 'RANGE_RANGE'
  fixPrice: number
  minPrice: number
  maxPrice: number
}

/** In milliseconds, both ends included. */
export interface Period {
  validTime: number
  invalidTime: number
}

/** What the top of a company's tree demands of the cabinets below it. */
export interface Strategy {
  skuPolicyId: number
  /** Who set it. */
  organizationId: number
  policyName: string
  remark: string
  policyType: Code<'sku_strategy_type'>
  /** Without one it holds for good. */
  period?: Period
  isTerminated: boolean
  /** Says which of the two lists counts. */
  scopeType: 'SCOPE_ORGANIZATION' | 'SCOPE_MACHINE'
  /** Each with all that is below it. */
  organizationIds: number[]
  machineIds: number[]
  /** Of a brand reserve: the places of a door that are kept for each brand. */
  brands: { brandName: string; brandNum: number }[]
  /** Of a price strategy. */
  prices: PriceRule[]
  createBy: string
  createTime: number
}

/** One cabinet's own rule for a barcode. While it is in force, no price strategy counts for that goods there. */
export interface WhiteListEntry extends PriceRule, Period {
  skuPolicyMachineSkuExtId: number
  organizationId: number
  machineId: number
}

/** The end of a white-list entry that has none. */
const NO_END = 2_177_424_000_000

/** Entries are numbered from here, apart from the strategies: a check names either by its id. */
export const FIRST_WHITE_LIST_ID = 100_001

const ruleFor = (skuId: number, { fixPrice = 0, minPrice = 0, maxPrice = 0 }): PriceRule => ({
  barcode: allGoods.find((goods) => goods.skuId === skuId)?.barcode ?? '',
  policyDetailType: fixPrice ? 'FIXED_PRICE' : 'RANGE_RANGE',
  fixPrice,
  minPrice,
  maxPrice,
})

const topsOf = (world: World) => world.organizations.filter((node) => node.organizationLevel === 1)

/** Of each merchant below the organization, the cabinet whose code ends in this number. */
const nthCabinets = (world: World, top: OrganizationNode, nth: number) =>
  cabinetsOf(world)
    .filter(({ machineId, merchantId }) => machineId % 1000 === nth && isWithin(world, merchantId, top.organizationId))
    .map(({ machineId }) => machineId)

const daysAround = ({ createdAt }: World, from: number, to: number): Period => ({
  validTime: dayjs(createdAt).add(from, 'day').startOf('day').valueOf(),
  invalidTime: dayjs(createdAt).add(to, 'day').endOf('day').millisecond(0).valueOf(),
})

/** What a strategy is before anything is entered: it demands nothing, of nobody. */
export const blankStrategy = (organizationId: number, createBy: string, createTime: number) => ({
  organizationId,
  createBy,
  createTime,
  isTerminated: false,
  scopeType: 'SCOPE_ORGANIZATION' as const,
  organizationIds: [],
  machineIds: [],
  brands: [],
  prices: [],
})

type Seed = Omit<Strategy, 'skuPolicyId'>

const madeDaysAgo = (world: World, { organizationId }: OrganizationNode, days: number) =>
  blankStrategy(organizationId, '运营中心', daysAround(world, -days, 0).validTime)

/** No seeded shelf breaks them. */
function seedInForce(world: World, top: OrganizationNode): Seed[] {
  return [
    {
      ...madeDaysAgo(world, top, 10),
      policyName: '合作品牌陈列',
      remark: '为签约品牌保留上架位置',
      policyType: 'SKU_RESERVE',
      scopeType: 'SCOPE_MACHINE',
      machineIds: nthCabinets(world, top, 3),
      brands: [
        { brandName: '云涧', brandNum: 2 },
        { brandName: '半山叶', brandNum: 3 },
      ],
    },
    {
      ...madeDaysAgo(world, top, 10),
      policyName: '饮料限价',
      remark: '活动期间统一常销饮料的售价',
      policyType: 'SKU_PRICE',
      period: daysAround(world, -10, 50),
      organizationIds: [top.organizationId],
      prices: [
        ruleFor(1001, { fixPrice: 200 }),
        ruleFor(1004, { minPrice: 250, maxPrice: 400 }),
        ruleFor(1008, { minPrice: 400 }),
      ],
    },
  ]
}

/** One that is yet to begin, one that is over and one that was terminated. */
function seedDormant(world: World, top: OrganizationNode): Seed[] {
  const forAll = (days: number) => ({ ...madeDaysAgo(world, top, days), organizationIds: [top.organizationId] })
  return [
    {
      ...forAll(12),
      policyName: '下月全场限价',
      remark: '下月起各商品售价不高于建议价的1.5倍',
      policyType: 'SKU_PRICE',
      period: daysAround(world, 30, 60),
      prices: allGoods.slice(0, 25).map(({ skuId, price }) => ruleFor(skuId, { maxPrice: price * 1.5 })),
    },
    {
      ...forAll(90),
      policyName: '零食节陈列',
      remark: '零食节期间为参展品牌保留位置',
      policyType: 'SKU_RESERVE',
      period: daysAround(world, -90, -60),
      brands: [
        { brandName: '脆脆谷', brandNum: 3 },
        { brandName: '麦小满', brandNum: 2 },
      ],
    },
    {
      ...forAll(120),
      policyName: '鲜奶特价',
      remark: '供应商活动已提前结束',
      policyType: 'SKU_PRICE',
      isTerminated: true,
      prices: [ruleFor(1032, { fixPrice: 300 })],
    },
  ]
}

/** Change them in place. */
export const strategiesOf = perWorld('strategies', (world): Strategy[] =>
  [seedInForce, seedDormant]
    .flatMap((seed) => topsOf(world).flatMap((top) => seed(world, top)))
    .map((strategy, index) => ({ skuPolicyId: index + 1, ...strategy })),
)

/** Change it in place. */
export const whiteListOf = perWorld('whiteList', (world): WhiteListEntry[] =>
  topsOf(world)
    .flatMap((top) =>
      nthCabinets(world, top, 7).flatMap((machineId) =>
        [
          { ...ruleFor(1004, { minPrice: 300, maxPrice: 600 }), ...daysAround(world, -5, 0), invalidTime: NO_END },
          { ...ruleFor(1001, { fixPrice: 300 }), ...daysAround(world, -40, -20) },
        ].map((entry) => ({ ...entry, organizationId: top.organizationId, machineId })),
      ),
    )
    .map((entry, index) => ({ skuPolicyMachineSkuExtId: FIRST_WHITE_LIST_ID + index, ...entry })),
)

export function statusOf({ period, isTerminated }: Pick<Strategy, 'period' | 'isTerminated'>) {
  if (isTerminated) return 'POLICY_END'
  if (period && Date.now() > period.invalidTime) return 'POLICY_OVER'
  return period && Date.now() < period.validTime ? 'POLICY_OFF' : 'POLICY_NOW'
}

/** For a check and its explanation, an entry is a price strategy of one rule for one cabinet. */
const asStrategy = (entry: WhiteListEntry): Strategy => ({
  skuPolicyId: entry.skuPolicyMachineSkuExtId,
  organizationId: entry.organizationId,
  policyName: '价格白名单',
  remark: '为该货柜单独设置的售价',
  policyType: 'SKU_PRICE',
  period: entry.invalidTime === NO_END && entry.validTime <= Date.now() ? undefined : entry,
  isTerminated: false,
  scopeType: 'SCOPE_MACHINE',
  organizationIds: [],
  machineIds: [entry.machineId],
  brands: [],
  prices: [entry],
  createBy: '',
  createTime: entry.validTime,
})

export const isWhiteList = ({ skuPolicyId }: Strategy) => skuPolicyId >= FIRST_WHITE_LIST_ID

export const strategiesAndWhiteList = (world: World) => [...strategiesOf(world), ...whiteListOf(world).map(asStrategy)]

export function coversCabinet(world: World, strategy: Strategy, { machineId, organizationId }: Cabinet) {
  if (strategy.scopeType === 'SCOPE_MACHINE') return strategy.machineIds.includes(machineId)
  return strategy.organizationIds.some((chosenId) => isWithin(world, organizationId, chosenId))
}

/** The strategies and white-list entries that bind a cabinet now. */
export const inForceAt = (world: World, cabinet: Cabinet) =>
  strategiesAndWhiteList(world).filter(
    (strategy) => statusOf(strategy) === 'POLICY_NOW' && coversCabinet(world, strategy, cabinet),
  )
