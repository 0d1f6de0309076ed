/*
 * Fetches sales figures: totals for a time span, points for a chart, and paged rows by goods,
 * machine and merchant, along with the choices that fill their filters. The filter interfaces are
 * building blocks, which the paged queries combine with `TimeSpan` and `PageQuery`; the result
 * goes out as the body of the matching call. Every call here only reads, and its data may be null.
 */
import { app, base, reporter } from '@/utils/address'
import type { Organization, PageQuery, PageResult } from '@/utils/records'
import { read } from '@/utils/request'

// Amounts are yuan; `startTime` and `endTime` are millisecond times, both included.

export interface Category {
  id: number
  name: string
}

/**
 * The tree ends at two levels, since a child is a plain `Category`. `children` may be absent, null
 * or empty, and a reader has to bear all three.
 */
export interface MainCategory extends Category {
  children?: Category[] | null
}

/**
 * A choice carries a name and no id, so it can fill `merchantName` of a `SalesQuery` but not
 * `organizationIds`.
 */
export type MerchantName = Pick<Organization, 'organizationName'>

export interface LineGroup {
  groupId: number
  groupName: string
}

/**
 * As both ends count, a whole day that starts at 0 ends at 86399999; 86400000 would take in the
 * first millisecond of the next day.
 */
export interface TimeSpan {
  startTime: number
  endTime: number
}

export interface OrderFigures {
  saleTotalAmount: number
  /** The change against the former period, in percent; none where that period had no sales. */
  ratio: number | null
  saleOrderTotalNum: number
  perOrderAmount: number
}

export interface ConsumerFigures {
  zfbConsumerCount: number
  wxConsumerCount: number
}

export interface SalesPoint {
  dateTime: string
  saleAmount: number
  saleOrderNum: number
  perOrderAmount: number
}

export interface GoodsFilter {
  skuName: string
  barcode: string
  skuBrand: string
}

export interface CategoryFilter {
  /** Ids of the second level. */
  skuCategoryIds: number[]
  /**
   * The main id comes first: [3, 31] is category 31 under main category 3, and 31 is the one that
   * belongs in `skuCategoryIds`.
   */
  skuCategoryIdsArr: [main: number, sub: number][]
}

export interface MachineFilter {
  machineCode: string
  machineName: string
  machineLineGroupId: number | ''
}

export interface SalesQuery extends TimeSpan, PageQuery {
  organizationIds: number[]
  merchantName: string
  sortType: 'asc' | 'desc'
}

export interface GoodsQuery extends SalesQuery, GoodsFilter, CategoryFilter {
  /**
   * The values are field names of `GoodsSales`, the row that this query brings back.
   */
  sortFiled: 'saleNum' | 'saleAmount'
}

export type MachineQuery = SalesQuery & MachineFilter

export interface MerchantGoodsQuery extends SalesQuery, GoodsFilter {
  sortFiled: 'skuSaleNum' | 'skuSaleAmount'
}

export type MachineGoodsQuery = MerchantGoodsQuery & MachineFilter & CategoryFilter

export interface MarginQuery extends TimeSpan, PageQuery, GoodsFilter, Pick<CategoryFilter, 'skuCategoryIds'> {
  /** "YYYY-MM". It alone says what is counted. */
  accountPeriod: string
  skuId: string
  /**
   * Column and direction share one string, such as "gross_profit DESC". The columns are spelled
   * differently from the row's `grossProfit` and `saleNum`.
   */
  orderBy: `${'gross_profit' | 'sale_num'} ${'ASC' | 'DESC'}`
  sortType: ''
}

export interface SoldSku {
  skuId: number
  skuName: string
  barcode: string | null
  mainImageUrl: string
}

export interface GoodsSales extends SoldSku {
  category: string | null
  saleNum: number
  saleAmount: number
}

export interface GoodsMargin extends SoldSku {
  firstCategory: string | null
  secondCategory: string | null
  saleNum: number
  grossProfit: number
}

export interface MachineSales {
  machineCode: string
  machineName: string | null
  merchantName: string | null
  orderNum: number
  saleAmount: number
  perOrderPrice: number | null
}

export interface MachineGoodsSales extends SoldSku, Pick<MachineSales, 'machineCode' | 'machineName'> {
  skuSaleNum: number
  skuSaleAmount: number
}

export interface MerchantSales {
  merchantName: string | null
  orderNum: number
  saleAmount: number
  perOrderAmount: number | null
}

export interface MerchantGoodsSales extends Omit<SoldSku, 'skuId'>, Pick<MerchantSales, 'merchantName'> {
  skuSaleNum: number
  skuSaleAmount: number
}

export const getGoodsCategory = () => read<MainCategory[] | null>(base`/categoryMain/listCategoryAll`)

export const getMerchantSelectList = () => read<MerchantName[] | null>(app`/organizationApp/getAllDownMerchants`)

/**
 * The default holds only when no argument is given; a passed query replaces it whole. It asks for
 * one page, so groups after the 999th are left out.
 */
export const groupList = (query: PageQuery = { pageNum: 1, pageSize: 999 }) =>
  read<PageResult<LineGroup> | null>(app`/merchantMachineGroup/getMerchantMachineGroupPage`, { query })

export const getOrderData = (body: TimeSpan) =>
  read<OrderFigures | null>(reporter`/reporter/getFirstDataStatistics`, { body })

export const getProportionData = (body: TimeSpan) =>
  read<ConsumerFigures | null>(reporter`/reporter/getProportionConsumptionChannels`, { body })

/**
 * Takes a first and a last date as strings, in that order, and not the millisecond times of a
 * `TimeSpan`.
 */
export const getEchartsData = (body: { dates: [first: string, last: string] }) =>
  read<SalesPoint[] | null>(reporter`/reporter/getLineChartStatisticsByApp`, { body, hideLoading: true })

export const getGoodsData = (body: GoodsQuery) =>
  read<PageResult<GoodsSales> | null>(reporter`/reporter/getSkuSalePagesToApp`, { body })

export const getMerchantCostMonthReport = (body: MarginQuery) =>
  read<PageResult<GoodsMargin> | null>(reporter`/report/getMerchantCostMonthReport`, { body })

export const getMachineData = (body: MachineQuery) =>
  read<PageResult<MachineSales> | null>(reporter`/reporter/getMachineSalePagesToApp`, { body })

export const getMachineGoodsData = (body: MachineGoodsQuery) =>
  read<PageResult<MachineGoodsSales> | null>(reporter`/reporter/getMachineSaleSkuPageToApp`, { body })

export const getMerchantData = (body: SalesQuery) =>
  read<PageResult<MerchantSales> | null>(reporter`/reporter/getMerchantSalePageToApp`, { body })

export const getMerchantGoodsData = (body: MerchantGoodsQuery) =>
  read<PageResult<MerchantGoodsSales> | null>(reporter`/reporter/getMerchantSkuSalePageToApp`, { body })
