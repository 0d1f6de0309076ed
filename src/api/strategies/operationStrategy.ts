import { app } from '@/utils/address'
import type { Maybe, Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { Sku } from '../goods/goods'
import type { SkuTag } from '../goods/goodsTag'
import type { PriceKind, PriceRule, StrategyType } from './strategy'

export type StrategyStatus = 'POLICY_NOW' | 'POLICY_OFF' | 'POLICY_OVER' | 'POLICY_END'
export type ScopeType = 'SCOPE_ORGANIZATION' | 'SCOPE_MACHINE'
export type TimeType = 'LONG_TIME' | 'CUSTOM_TIME'

/** What the top organization demands of the cabinets below it. */
export type SkuPolicy = Wire<
  {
    skuPolicyId: number
    policyName: string
    remark: string
    policyType: StrategyType
    status: StrategyStatus
    timeType: TimeType
    /** Of a custom period, as "YYYY-MM-DD HH:mm:ss". */
    validTime: string
    invalidTime: string
    scopeType: ScopeType
    createBy: string
    createTime: string
  },
  'skuPolicyId'
>

interface OfPolicy {
  skuPolicyId: Numeric
}

/** Name and type each travel under two names. */
export interface BaseInfo extends OfPolicy {
  name: Maybe<string>
  policyName: Maybe<string>
  type: Maybe<StrategyType>
  policyType: Maybe<StrategyType>
  remark: Maybe<string>
  timeType: Maybe<TimeType>
  /** In milliseconds. */
  createStartTime?: number | ''
  createEndTime?: number | ''
  skuType: 'BARCODE'
  status?: StrategyStatus
  scopeType?: ScopeType
}

export const getPolicyPage = (
  query: PageQuery & Partial<Record<'name' | 'type' | 'status' | 'merchantName' | 'machineCode', string>>,
) => read<PageResult<SkuPolicy> | null>(app`/policy/page`, { query })

/** Reserves the id of a new strategy. */
export const readyToAdd = () =>
  write<Wire<{ skuPolicyId: number }> | null>(app`/policy/addBefore`, { body: {}, incidental: true })

export const updateBaseInfo = (body: BaseInfo, { incidental = false } = {}) =>
  write(app`/policy/updateBaseInfo`, { body, incidental })

/** An `unseen` one outlives its page, and blocks none. */
export const getStrategyDetail = (query: OfPolicy, { unseen = false } = {}) =>
  read<SkuPolicy | null>(app`/policy/getDetailById`, { query, appWide: unseen, hideLoading: unseen })

export const deleteStrategy = (query: OfPolicy) => write(app`/policy/del`, { query })

/** The login name of whoever is editing the strategy. */
export const isMutex = (query: OfPolicy) => read<Numeric | null>(app`/policy/isMutex`, { query })

export const handleAlive = (query: OfPolicy) =>
  write(app`/policy/keepAlive`, { query, hideLoading: true, incidental: true })

// Price entries

/** The rule for one barcode, with the goods that bear it. */
export type PolicySku = PriceRule &
  Wire<{
    barcode: string
    skuType: string
    skuList: Wire<{ skuName: string; mainImageUrl: string }>[]
    organizationSkuTagsSkuVO: SkuTag
  }>

/** A price is yuan as text, or 0 for none. */
export interface PriceItem extends OfPolicy, Record<'fixPrice' | 'minPrice' | 'maxPrice', string | 0> {
  barcode: string
  policyDetailType: PriceKind
  skuType: string
}

/** `barcode` is the search text, and finds names too. */
export const getPriceItemList = (query: PageQuery & OfPolicy & { barcode: string }) =>
  read<PageResult<PolicySku> | null>(app`/policySku/page`, { query })

export const addPriceItem = (body: PriceItem) => write(app`/policySku/add`, { body })

export const updatePriceItem = (body: PriceItem) => write(app`/policySku/update`, { body })

export const deletePriceItem = (query: OfPolicy & { barcodeList: string[] }) => write(app`/policySku/del`, { query })

export const hasOrganizationSku = (barcode: string, hideLoading = false) =>
  read<boolean | null>(app`/companyOrganizationSku/hasOrganizationSku/${barcode}`, { hideLoading })

export interface OrganizationSkuQuery extends PageQuery {
  /** The goods on sale, or all. */
  skuSource: 'MERCHANT_MACHINE_SKU' | 'ORGANIZATION_SKU_GROUP'
  skuName: string
}

export const getCompanyOrganizationSkuList = (body: OrganizationSkuQuery) =>
  read<PageResult<Sku> | null>(app`/companyOrganizationSku/getCompanyOrganizationSkuList`, { body, hideLoading: true })

// Brand entries

export type Brand = Wire<{ brandId: number; brandName: string }, 'brandId'>

export type PolicyBrand = Wire<{ brandId: number; brandName: string; brandNum: number }>

/** The slots still free, and all that a strategy may reserve. */
export type ReserveNum = Wire<{ brandCountNum: number; maxNum: number }>

export interface ReserveItems extends OfPolicy {
  /** `maxNum` is all slots less those of this row and of the rows before it. */
  brandList: (Brand & { brandNum: number; maxNum: number })[]
}

export type CopySource = Pick<SkuPolicy, 'skuPolicyId' | 'policyName' | 'remark' | 'createTime'>

export const getReserveItemList = (query: OfPolicy & { brandName: string }) =>
  read<PolicyBrand[] | null>(app`/policyBrand/selectBrand`, { query })

export const addReserveItem = (body: ReserveItems) => write(app`/policyBrand/add`, { body })

export const deleteReserveItem = (query: OfPolicy & { brandNameList: string[] }) =>
  write(app`/policyBrand/del`, { query })

export const getBrandList = () => read<Brand[] | null>(app`/policyBrand/brandList`)

export const getReserveNum = (query: OfPolicy) => read<ReserveNum | null>(app`/policyBrand/getBrandNum`, { query })

export const getCopyReserveItemList = (query: OfPolicy & { name: string }) =>
  read<CopySource[] | null>(app`/policyBrand/copyBrandList`, { query })

export const copyReserveItemList = (query: OfPolicy & { copyPolicyId: Numeric }) =>
  write(app`/policyBrand/copyPolicyBrand`, { query })

// The scope

export type PolicyScopeMerchant = Wire<{
  merchantId: number
  merchantName: string
  level: number
  upOrganizationName: string
}>

export type PolicyScopeMachine = Wire<{ machineCode: string; machineName: string; organizationName: string }>

export const selectOrganizationPage = (body: PageQuery & OfPolicy & { merchantName: string }) =>
  read<PageResult<PolicyScopeMerchant> | null>(app`/policyScope/selectOrganizationPage`, { body })

export const selectMachinePage = (body: PageQuery & OfPolicy & { machineKey: string }) =>
  read<PageResult<PolicyScopeMachine> | null>(app`/policyScope/selectMachinePage`, { body })

// Each of these replaces the whole list, and names the same type for a brand reserve too.

export const addOrganizationIds = (body: OfPolicy & { organizationIdList: Numeric[] }) =>
  write(app`/policyScope/updateOrganizationList`, { body: { ...body, type: 'SKU_PRICE' } })

export const addMachine = (body: OfPolicy & { machineIdList: Numeric[] }) =>
  write(app`/policyScope/addMachineList`, {
    body: { ...body, scopeType: 'SCOPE_MACHINE', type: 'SKU_PRICE', override: true },
  })
