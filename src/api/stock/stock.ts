import { app } from '@/utils/address'
import type { Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read } from '@/utils/request'
import type { DoorRef } from '../cabinets/cabinet'
import type { SalesStatus, Sku } from '../goods/goods'

/** How a row names its door. */
export type DoorFacts = DoorRef &
  Wire<{
    machineCode: string
    machineName: string
    /** How many doors the cabinet has. */
    doors: number
    /** Which of them this is, from 1. */
    doorsNum: number
  }>

export interface DoorSearch {
  /** A cabinet's name or code, or a door's shopping code. */
  machineKey: string
  groupId?: Numeric
}

/** In milliseconds. */
export interface TimeQuery {
  startTime: number
  endTime: number
}

interface DoorStockQuery extends DoorSearch, PageQuery {
  organizationName: string
  stockStatusType: '' | 'OUT_OF_STOCK'
  replenishmentStatus?: string
  operateStatus?: string
  sortFiled?: string
  sortType: 'asc' | 'desc'
}

/** What is missing: against the capacity or each goods' own sales, and against the whole cabinet's sales. */
type Shortage = Wire<{ suggestReplenish: number; machineLastReplenishmentTotalSales: number }>

type StockFacts = DoorFacts &
  Wire<{
    machineStock: number
    /** "CONFIRMED" once a picking list has been generated. */
    replenishmentStatus: string
    /** After the last distribution. */
    replenishmentStock: number
    replenishmentTime: string
    inventoryTime: string
  }>

export type DoorStock = StockFacts &
  Shortage &
  Wire<{
    operateStatus: string
    /** "NORMAL" or "OUT_OF_STOCK". */
    stockStatus: string
    /** At the last check. */
    skuStock: number
    /** The capacity. */
    totalSku: number
    /** What its merchant refills by. */
    replenishmentCreateType: 'CAPACITY' | 'SALES_VOLUME'
    /** Sales are counted for 1 each goods, 2 the whole cabinet. */
    merchantSellComputeRule: number
    /** With its percent sign, or "-". */
    stockPercentageTotal: string
    organizationName: string
    contactTel: string
  }>

type DoorGoodsStock = Sku &
  Shortage &
  Wire<{
    dynamicSalesStatus: SalesStatus
    stock: number
    /** After the last distribution. */
    lastStock: number
    lastFullTime: string
    skuCapacity: number
  }>

export type DoorStockDetail = StockFacts &
  Wire<{
    /** "NORMAL", or anything else for a door short of goods. */
    machineStockStatus: string
    machineCapacity: number
    replenishmentId: number
    /** After the last stock-taking. */
    inventoryStock: number
    stockNowList: DoorGoodsStock[]
  }>

interface DoorGoodsQuery extends DoorRef {
  sortFiled: 'stockSort'
  sortType: 'asc' | 'desc'
  skuName?: string
  barcode?: string
}

interface StockChangeQuery extends DoorSearch, TimeQuery, PageQuery {
  skuName: string
  sourceType: string
}

export type StockChangeRecord = Pick<Sku, 'skuName' | 'organizationSkuTagsSkuVO'> &
  Wire<{
    picture: string
    sourceType: 'SALE' | 'DISTRIBUTION' | 'INVENTORY' | 'SALES_RETURN' | 'DOWN_SKU' | 'REPLACEMENT_SKU'
    changeBeforeStock: number
    changeAfterStock: number
    /** By how many the stock was changed. */
    changeStock: number
    /** How many were sold or returned. */
    sellNum: number
    machineName: string
    machineCode: string
    changeTime: string
  }>

export const getInventoryList = (query: DoorStockQuery) =>
  read<PageResult<DoorStock> | null>(app`/stockApp/selectMachineStockApp`, { query })

export const getInventoryDetail = (query: DoorGoodsQuery) =>
  read<DoorStockDetail | null>(app`/replenishmentApp/selectMachineStockDetail`, { query, hideLoading: true })

export const getRecordList = (query: StockChangeQuery) =>
  read<PageResult<StockChangeRecord> | null>(app`/stockHisApp/selectStockChangeApp`, { query })

/** How many doors are short of goods. */
export const getStockoutData = () => read<Numeric | null>(app`/stockApp/selectMachineOutStockCountApp`)
