import type { Goods } from '../goods'
import type { Cabinet, Door } from './cabinet'

/** Where something happened, with the owner and the name that the cabinet had then. */
export type Place = Pick<Cabinet, 'organizationId' | 'machineId' | 'machineCode' | 'machineName' | 'doors'> &
  Pick<Door, 'doorNum'>

/** One change of the stock of one goods at one door. Times are in milliseconds. */
export interface StockChange {
  place: Place
  time: number
  goods: Goods
  sourceType: 'SALE' | 'SALES_RETURN' | 'DISTRIBUTION' | 'INVENTORY' | 'DOWN_SKU'
  before: number
  after: number
  /** Sold, but not taken off: the door was counted before the order had been recognised. */
  countedAlready?: number
}

export interface JobLine {
  goods: Goods
  before: number
  /** What a stock-taking or a tally found; otherwise as before. */
  counted: number
  after: number
  /** What the picking list suggested, and what was confirmed on it. */
  suggested?: number
  confirmed?: number
}

/** Work that was submitted at a door: a stock-taking, a distribution, or a tally, which is both. */
export interface Job {
  place: Place
  time: number
  sourceId: number
  kind: 'INVENTORY' | 'DISTRIBUTION' | 'TALLY'
  operator: { nickName: string; mobile: string }
  startTime: number
  /** One for each goods of the door, touched or not, so that they add up to its stock. */
  lines: JobLine[]
  /** Of a stock-taking: at the door, or as a correction from afar. */
  inventoryType?: 'SCAN_INVENTORY' | 'LONG_INVENTORY'
  /** The addresses of its photos. */
  pictures?: string[]
  address?: string
  /** The orders that were still being recognised. */
  pendingOrderIds?: string[]
}

/** Both newest first. */
export interface Ledger {
  changes: StockChange[]
  jobs: Job[]
}

export const placeOf = (
  { organizationId, machineId, machineCode, machineName, doors }: Cabinet,
  { doorNum }: Door,
): Place => ({ organizationId, machineId, machineCode, machineName, doors, doorNum })
