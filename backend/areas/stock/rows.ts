/*
 * Shapes the values that the stock, picking list and history answers have in common, so that they
 * agree on door facts, status, time text, ids and sorting. The functions are pure and work on what
 * they are given.
 */
import { doorNumber } from '../../../src/utils/cabinetCode'
import { formatdate } from '../../../src/utils/dates'
import type { CabinetDoor, Stock } from '../../records/stock'
import { type Place, placeOf } from '../../records/types/ledger'

export const factsOf = ({ machineId, machineCode, machineName, doors, doorNum }: Place) => ({
  machineId,
  machineCode,
  machineName,
  doors,
  doorNum,
  doorsNum: doorNumber(doorNum),
})

/**
 * Null stays in a JSON answer, whereas undefined would drop the field.
 */
export const timeText = (time?: number) => formatdate(time) || null

export const stockStatusOf = ({ isShort }: Stock) => (isShort ? 'OUT_OF_STOCK' : 'NORMAL')

/** What every row about a door's stock says. */
export const stockRowOf = ({ cabinet, door }: CabinetDoor, stock: Stock) => ({
  ...factsOf(placeOf(cabinet, door)),
  operateStatus: door.operaStatus,
  stockStatus: stockStatusOf(stock),
  machineStock: stock.stock,
  replenishmentStock: stock.afterRefill,
  stockPercentageTotal: stock.percentage === undefined ? '-' : `${stock.percentage}%`,
})

/** A door keeps one id for all its picking lists. */
export const listIdOf = ({ cabinet, door }: CabinetDoor) => cabinet.machineId * 10 + (doorNumber(door.doorNum) ?? 0)

/** Rows without a value come last either way. */
export function sortedBy<Row>(rows: Row[], valueIn: (row: Row) => number | undefined, sortType = '') {
  const direction = sortType.toLowerCase() === 'desc' ? -1 : 1
  // A missing value gets direction times direction times the maximum, which is the maximum either
  // way. Descending, 5, 9 and none rank as -5, -9 and the maximum, giving 9, 5, none.
  const rank = (row: Row) => direction * (valueIn(row) ?? direction * Number.MAX_SAFE_INTEGER)
  return rows.toSorted((a, b) => rank(a) - rank(b))
}
