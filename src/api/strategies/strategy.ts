import { app } from '@/utils/address'
import { withData } from '@/utils/feedback'
import type { Numeric, Wire } from '@/utils/records'
import { read } from '@/utils/request'
import type { DoorChange } from '../shelves/doorGoods'
import type { TemplateApplyRequest } from '../templates/goodsTemplate'

export type StrategyType = 'SKU_RESERVE' | 'SKU_PRICE'

export type PriceKind = 'FIXED_PRICE' | 'RANGE_RANGE'

/** In yuan. 0 or nothing: no limit on that side. */
export type PriceRule = Wire<{
  policyDetailType: PriceKind
  fixPrice: number
  minPrice: number
  maxPrice: number
}>

/** The shelf places reserved for a brand. */
type ReservedBrand = Wire<{ brandName: string; brandNum: number }>

export type StrategyInfo = Wire<{
  strategy: Wire<{
    name: string
    remark: string
    type: StrategyType
    timeType: 'LONG_TIME' | 'CUSTOM_TIME'
    startTime: string
    endTime: string
  }>
  brandList: ReservedBrand[]
  skuDetailList: (PriceRule & Wire<{ barcode: string; imageUrl: string }>)[]
}>

export type DoorCheck = DoorChange & { changeType: 'ON_LINE_SKU' }
type TemplateCheck = TemplateApplyRequest & { changeType: 'TEMPLATE' }
export type StrategyCheckRequest = DoorCheck | TemplateCheck

export type StrategyOutcome = Wire<{ isSuccess: boolean; skuStrategyId: number; strategyType: StrategyType }>

type FailedDoor = Wire<{ machineCode: string; machineName: string; doorNum: string; doors: number }>
type NamedGoods = Wire<{ skuName: string; barcode: string; mainImageUrl: string }>

export type BrandFailure = FailedDoor &
  Wire<{ isSuccess: boolean; skuPolicyId: number; skuStrategyBrandVO: Wire<{ brandList: ReservedBrand[] }> }>

/** `skuPrice` is what the rule allows, in the back end's words; `whitePrice` is set if the rule is the white list's. */
export type AllowedPrice = FailedDoor & Wire<{ skuPolicyId: number; skuPrice: string; whitePrice: string }>

export type PriceFailure = Wire<
  { skuId: number; skuName: string; barcode: string; imageUrl: string; checkSkuPolicyDetailVOList: AllowedPrice[] },
  'skuId'
>

export type StrategyCheckResult = Wire<{
  success: boolean
  checkSkuBrandBOList: BrandFailure[]
  checkSkuPriceBOList: PriceFailure[]
  /** Goods that their library has dropped. */
  checkValidSkuList: (NamedGoods & { skuId: number })[]
  /** Cabinets with the goods that they may not sell. */
  checkSaleableList: Wire<{ machineCode: string; machineName: string; skuDetails: NamedGoods[] }>[]
}>

// A check that is answered without data has not passed: it fails like a refused call.
const unanswered = '上架失败'

export const checkStrategy = (body: StrategyCheckRequest) =>
  read<StrategyOutcome[] | null>(app`/strategySkuApp/changeOnLineSkuCheckApp`, { body }).then((reply) =>
    withData(reply, unanswered),
  )

export const checkStrategyNew = (body: DoorCheck, hideLoading = false) =>
  read<StrategyCheckResult | null>(app`/strategySkuApp/changeOnLineSkuCheckAppNew`, { body, hideLoading }).then(
    (reply) => withData(reply, unanswered),
  )

export const checkStrategyNewV2 = (body: TemplateCheck) =>
  read<StrategyCheckResult | null>(app`/strategySkuApp/changeOnLineSkuCheckAppV2`, { body }).then((reply) =>
    withData(reply, unanswered),
  )

export const getStrategyDetail = (body: { strategyIdList: Numeric[] }) =>
  read<StrategyInfo[] | null>(app`/strategySkuApp/selectStrategyByIdsApp`, { body })

/** The strategies that this change breaks. */
export const getStrategyDetailNew = (body: DoorCheck) =>
  read<StrategyInfo[] | null>(app`/strategySkuApp/changeOnLineSkuCheckSelectStrategyInfo`, { body, hideLoading: true })
