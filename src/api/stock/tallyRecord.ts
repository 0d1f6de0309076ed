import { app } from '@/utils/address'
import type { Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read } from '@/utils/request'
import type { SalesStatus, Sku } from '../goods/goods'
import type { DoorFacts, DoorSearch, TimeQuery } from './stock'

/** A stock-taking, a distribution, or a tally, which is both in one pass. */
export type WorkKind = 'INVENTORY' | 'DISTRIBUTION' | 'TALLY'

interface TallyRecordQuery extends DoorSearch, TimeQuery, PageQuery {
  sourceType: WorkKind
  /** A piece of the operator's name or number. */
  phone: string
}

/** In a tally: the stock before its count, and as counted. */
type Count = Wire<{ inventoryStock: number; tallyingInventoryStock: number }>

/** A job that was submitted at a door. */
export type TallyRecord = Omit<DoorFacts, 'machineId'> &
  Count &
  Wire<
    {
      sourceId: Numeric
      sourceTypeEnum: WorkKind
      /** Before the job. */
      machineStock: number
      /** After it. */
      tallyingStock: number
      operatorName: string
      updateBy: string
      time: string
      /** How long it took. */
      timeMinute: number
      /** Addresses, joined by "&$". */
      picture: string
      address: string
      /** "SCAN_INVENTORY" for a stock-taking at the door, anything else for a correction from afar. */
      inventoryType: string
    },
    'sourceId'
  >

export type TallyRecordGoods = Sku &
  Count &
  Wire<{
    dynamicSalesStatus: SalesStatus
    /** Before the job. */
    machineStock: number
    /** After it. */
    lastFullStock: number
    /** The difference that a stock-taking found, or the quantity distributed. */
    finalReplenish: number
    confirmReplenish: number
    suggestReplenish: number
  }>

export type TallyingOrder = Wire<{ orderId: string }>

export const getTallyingRecord = (query: TallyRecordQuery) =>
  read<PageResult<TallyRecord> | null>(app`/replenishmentApp/selectTallyingHisApp`, { query })

export const getRecordDetail = (query: { sourceId: string; sourceType: WorkKind; doorsNum?: string; doors?: string }) =>
  read<TallyRecordGoods[] | null>(app`/replenishmentApp/selectTallyingHisDetailApp`, { query })

/** The orders that were still being recognised when the job was submitted. */
export const getTallyingOrderList = (query: { sourceId: string; tallyingType: Exclude<WorkKind, 'TALLY'> }) =>
  read<TallyingOrder[] | null>(app`/merchantMachineTallyingOrderApp/getMerchantMachineTallyingOrderList`, { query })
