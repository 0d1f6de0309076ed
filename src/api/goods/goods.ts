import { app } from '@/utils/address'
import type { PageQuery, PageResult, Wire } from '@/utils/records'
import { read } from '@/utils/request'
import type { SkuTag } from './goodsTag'

export type Sku = Wire<
  {
    skuId: number
    skuName: string
    barcode: string
    mainImageUrl: string
    /** In yuan. */
    price: number
    /** The library that it comes from. */
    skuGroupId: number
    /** "MODEL_COMPLETE" once its weight is modelled. */
    gravityAntStatus: string
    /** "UN_ADVICE_SELL" for one that is easily taken unseen. */
    isAdviceSell: string
    organizationSkuTagsSkuVO: SkuTag
    skuGroupDetailVOList: SkuVariant[]
  },
  'skuId'
>

export type SkuVariant = Wire<{
  skuId: number
  barcode: string
  mainImageUrl: string
  /** "VIEWS" is another look of the goods, "SERIES" a related goods. */
  skuStandardCode: string
}>

/** A goods library. */
export type SkuGroup = Wire<
  {
    skuGroupId: number
    groupName: string
    remark: string
    createTime: string
    skuCount: number
    isDefault: 'IS_DEFAULT' | 'UN_IS_DEFAULT'
    /** 1 for the platform's. */
    isQmv: number
    /** "NOT_DEL" for one that the organization may use, but neither edit nor delete. */
    isDel: string
    /** Its owner. */
    organizationId: number
  },
  'skuGroupId'
>

/** The codes of the dictionary `dynamic_sales_status`. */
export type SalesStatus = 'UNSALABLE' | 'HEAT_SALABLE' | 'LOW_SALABLE'

export type Expiry = Wire<{
  /** "ADVENT" near its expiry, "NO_ADVENT" not yet, "EXPIRE" past it. */
  adventSkuStatus: string
  /** The days left, or those since it expired. */
  adventSkuDays: number
}>

/** A goods on sale at a door. */
export type OnLineSku = Sku &
  Expiry &
  Wire<{
    stock: number
    capacity: number
    stockThreshold: number
    dynamicSalesStatus: SalesStatus
  }>

export interface SkuAdviceQuery {
  skuIds: number[]
  /** What else the goods are tested against: 1 the goods of a door, 2 those of a template, "" nothing. */
  extSkuType: 1 | 2 | ''
  machineId: number | string
  doorNum: string | null
  skuTemplateId: number | string
}

/** Two goods that the cameras would confuse, so that one cabinet may not sell both. */
export type SkuAdvicePair = Wire<{
  skuName: string
  barcode: string
  skuImageUrl: string
  isOnSell: boolean
  adviceSkuName: string
  adviceBarcode: string
  adviceSkuImageUrl: string
  adviceSkuIsOnSell: boolean
}>

export type GoodsPictures = Wire<{
  imageUrls: string[]
}>

export const checkRepleGoods = (body: SkuAdviceQuery & PageQuery) =>
  read<PageResult<SkuAdvicePair> | null>(app`/skuAdviceApp/getSkuAdvicePage`, { body })

export const viewImage = (query: { skuIds: number | string }) =>
  read<GoodsPictures[] | null>(app`/onLineSkuApp/getMachineOnlineSkuImageApp`, { query })
