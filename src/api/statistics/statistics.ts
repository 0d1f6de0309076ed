/*
 * Reads the statistics of sales: overall figures, the course over a range of dates, and pages of
 * rows by goods, machine and merchant. Three further calls bring the categories, merchants and
 * machine groups to filter by. A paged query is put together from `TimeSpan`, `PageQuery` and the
 * filters its rows allow, and is sent as a body. No call here changes anything, and each may
 * answer null.
 */
import { app, base, reporter } from '@/utils/address'
import type { Organization, PageQuery, PageResult, Wire } from '@/utils/records'
import { read } from '@/utils/request'

// Amounts are yuan; `startTime` and `endTime` are millisecond times, both included.

export type Category = Wire<
  {
    id: number
    name: string
  },
  'id'
>

export type MainCategory = Category &
  Wire<{
    children: Category[]
  }>

export type MerchantName = Pick<Organization, 'organizationName'>

export type LineGroup = Wire<
  {
    groupId: number
    groupName: string
  },
  'groupId'
>

/**
 * Two spans that follow each other must not share a millisecond, or a sale at that moment counts
 * in both: after an `endTime` of 999 the next `startTime` is 1000.
 */
export interface TimeSpan {
  startTime: number
  endTime: number
}

/**
 * Sales that rise from 200 to 250 give a `ratio` of 25, not 0.25.
 */
export type OrderFigures = Wire<{
  saleTotalAmount: number
  /** The change against the former period, in percent; none where that period had no sales. */
  ratio: number
  saleOrderTotalNum: number
  perOrderAmount: number
}>

/**
 * These are counts and not shares. Counts of 30 and 10 make 75 and 25 percent, but with both at 0
 * the division gives NaN, so test the sum first.
 */
export type ConsumerFigures = Wire<{
  zfbConsumerCount: number
  wxConsumerCount: number
}>

export type SalesPoint = Wire<{
  dateTime: string
  saleAmount: number
  saleOrderNum: number
  perOrderAmount: number
}>

export interface GoodsFilter {
  skuName: string
  barcode: string
  skuBrand: string
}

export interface CategoryFilter {
  /** Ids of the second level. */
  skuCategoryIds: number[]
  skuCategoryIdsArr: [main: number, sub: number][]
}

export interface MachineFilter {
  machineCode: string
  machineName: string
  machineLineGroupId: number | ''
}

/**
 * It has a sort direction but no field to sort by; the queries for goods add `sortFiled`
 * themselves.
 */
export interface SalesQuery extends TimeSpan, PageQuery {
  organizationIds: number[]
  merchantName: string
  sortType: 'asc' | 'desc'
}

export interface GoodsQuery extends SalesQuery, GoodsFilter, CategoryFilter {
  sortFiled: 'saleNum' | 'saleAmount'
}

export type MachineQuery = SalesQuery & MachineFilter

/**
 * Its sort fields are those of the `skuSaleNum` and `skuSaleAmount` rows, whereas `GoodsQuery`
 * sorts by `saleNum` and `saleAmount`. The two sets can't be swapped.
 */
export interface MerchantGoodsQuery extends SalesQuery, GoodsFilter {
  sortFiled: 'skuSaleNum' | 'skuSaleAmount'
}

export type MachineGoodsQuery = MerchantGoodsQuery & MachineFilter & CategoryFilter

/**
 * Built without `SalesQuery`, so it can't be narrowed by organization or merchant. The times are
 * still required by the type, although the period decides.
 */
export interface MarginQuery extends TimeSpan, PageQuery, GoodsFilter, Pick<CategoryFilter, 'skuCategoryIds'> {
  /** "YYYY-MM". It alone says what is counted. */
  accountPeriod: string
  skuId: string
  orderBy: `${'gross_profit' | 'sale_num'} ${'ASC' | 'DESC'}`
  sortType: ''
}

export type SoldSku = Wire<
  {
    skuId: number
    skuName: string
    barcode: string
    mainImageUrl: string
  },
  'skuId'
>

export type GoodsSales = SoldSku &
  Wire<{
    category: string
    saleNum: number
    saleAmount: number
  }>

export type GoodsMargin = SoldSku &
  Wire<{
    firstCategory: string
    secondCategory: string
    saleNum: number
    grossProfit: number
  }>

export type MachineSales = Wire<{
  machineCode: string
  machineName: string
  merchantName: string
  orderNum: number
  saleAmount: number
  /**
   * The same kind of figure is called `perOrderAmount` in `MerchantSales`, so code shared by both
   * rows must map the name.
   */
  perOrderPrice: number
}>

export type MachineGoodsSales = SoldSku &
  Pick<MachineSales, 'machineCode' | 'machineName'> &
  Wire<{
    skuSaleNum: number
    skuSaleAmount: number
  }>

export type MerchantSales = Wire<{
  merchantName: string
  orderNum: number
  saleAmount: number
  perOrderAmount: number
}>

/**
 * `skuId` is dropped, so these rows can't be keyed or looked up by it as `MachineGoodsSales` can.
 */
export type MerchantGoodsSales = Omit<SoldSku, 'skuId'> &
  Pick<MerchantSales, 'merchantName'> &
  Wire<{
    skuSaleNum: number
    skuSaleAmount: number
  }>

export const getGoodsCategory = () => read<MainCategory[] | null>(base`/categoryMain/listCategoryAll`)

export const getMerchantSelectList = () => read<MerchantName[] | null>(app`/organizationApp/getAllDownMerchants`)

export const groupList = (query: PageQuery = { pageNum: 1, pageSize: 999 }) =>
  read<PageResult<LineGroup> | null>(app`/merchantMachineGroup/getMerchantMachineGroupPage`, { query })

export const getOrderData = (body: TimeSpan) =>
  read<OrderFigures | null>(reporter`/reporter/getFirstDataStatistics`, { body })

export const getProportionData = (body: TimeSpan) =>
  read<ConsumerFigures | null>(reporter`/reporter/getProportionConsumptionChannels`, { body })

export const getEchartsData = (body: { dates: [first: string, last: string] }) =>
  read<SalesPoint[] | null>(reporter`/reporter/getLineChartStatisticsByApp`, { body, hideLoading: true })

export const getGoodsData = (body: GoodsQuery) =>
  read<PageResult<GoodsSales> | null>(reporter`/reporter/getSkuSalePagesToApp`, { body })

/**
 * The path begins with `/report/`, while the other `reporter` calls here begin with `/reporter/`.
 */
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
