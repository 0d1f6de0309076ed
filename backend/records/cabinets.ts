import { perWorld } from '../world'
import { type Caller, inRange } from './accounts'
import { type Code, codesOf, dictionaries } from './dictionaries'
import { seedCabinets, seedLineGroups } from './seedCabinets'
import type { Cabinet, Door } from './types/cabinet'

export type * from './types/cabinet'

export const lineGroupsOf = perWorld('lineGroups', seedLineGroups)

/** Commands change these in place. */
export const cabinetsOf = perWorld('cabinets', (world, random) => seedCabinets(world, lineGroupsOf(world), random))

/** Those of the organization and below it that lie in the account's range. Every call starts from these. */
export const visibleCabinets = ({ world, sees, account }: Caller) =>
  cabinetsOf(world).filter((cabinet) => sees(cabinet.organizationId) && inRange(account.range, cabinet))

/**
 * Whether the caller may see what happened at a cabinet while that organization had it. It stays the organization's
 * when the cabinet moves on, but an account with a range of cabinets sees no more than these.
 */
export function seesAtCabinet(who: Caller): (organizationId: number, machineId: number) => boolean {
  const { type } = who.account.range
  if (type !== 'PART_MACHINE' && type !== 'PART_MACHINE_GROUP') return who.sees
  const machineIds = new Set(visibleCabinets(who).map((cabinet) => cabinet.machineId))
  return (organizationId, machineId) => who.sees(organizationId) && machineIds.has(machineId)
}

/** By its own code, which may be typed in small letters, or by the shopping code of one of its doors. */
export const findCabinet = (who: Caller, code = '') =>
  visibleCabinets(who).find(
    (each) =>
      each.machineCode === code.toUpperCase() || each.companyMachineStatusVOList.some(({ qrcode }) => qrcode === code),
  )

export const isOffline = (door: Door) => door.machineException.includes('MACHINE-OFFLINE-EXCEPTION')

/** The filters of the cabinet list as its query carries them. An empty one lets every cabinet pass. */
export interface CabinetFilter {
  /** A piece of the name, the code, the body's barcode or a door's shopping code. */
  machineKey?: string
  /** A piece of the name. */
  machineName?: string
  merchantId?: string
  groupId?: string
  /** Work statuses, joined with commas. */
  machineWorkStatusList?: string
  /** Operating statuses, joined with commas. One door in one of them is enough. */
  operaStatus?: string
  powerStatus?: string
  /** "NORMAL" or exception codes. */
  runningStatusTypeNums?: string[]
  /** A code of the dictionary `door_num`. */
  doors?: string
  isUndistributed?: string
}

/** A door is also found under the status whose text its card shows. */
const shownAs: Partial<Record<Door['operaStatus'], Code<'machine_operate_status'>>> = {
  WAREHOUSE: 'MERCHANT_DISABLE',
  COMPANY_DISABLE: 'DISABLE',
  ORGANIZATION_DISABLE: 'DISABLE',
  AFTER_SALE_LOCK: 'DISABLE',
}

const anyOf = (wanted: string | undefined, present: unknown[]) =>
  !wanted || wanted.split(',').some((code) => present.some((each) => String(each) === code))

export function matchesCabinet(cabinet: Cabinet, filter: CabinetFilter): boolean {
  const doors = cabinet.companyMachineStatusVOList
  const key = filter.machineKey?.trim().toUpperCase() ?? ''
  const names = [cabinet.machineName, cabinet.machineCode, cabinet.machineBarcode, ...doors.map((door) => door.qrcode)]
  const statuses = doors.flatMap((door) => [door.operaStatus, shownAs[door.operaStatus]])
  const exceptions = doors.flatMap((door) => door.machineException)
  return (
    names.some((name) => name.toUpperCase().includes(key)) &&
    cabinet.machineName.includes(filter.machineName?.trim() ?? '') &&
    anyOf(filter.merchantId, [cabinet.merchantId]) &&
    anyOf(filter.groupId, cabinet.groupIds) &&
    anyOf(filter.machineWorkStatusList, [cabinet.operaStatus]) &&
    anyOf(filter.operaStatus, statuses) &&
    anyOf(filter.powerStatus, [cabinet.powerStatus]) &&
    anyOf(filter.runningStatusTypeNums?.join(), exceptions.length > 0 ? exceptions : ['NORMAL']) &&
    anyOf(filter.doors, [codesOf(dictionaries.door_num)[cabinet.doors - 1]]) &&
    (filter.isUndistributed !== '1' || cabinet.merchantId === undefined)
  )
}

const PLACED = 'ABLE,MERCHANT_DISABLE,FACTORY,DISABLE'

/** The counts of the home tab. Each is the length of the list that a tap on it opens, so it is that list's filter. */
export function cabinetCounts(cabinets: Cabinet[]) {
  const count = (filter: CabinetFilter) => cabinets.filter((cabinet) => matchesCabinet(cabinet, filter)).length
  const faults = codesOf(dictionaries.runing_type.ERROR.children)
  return {
    machineCount: cabinets.length,
    nomalMachine: count({ powerStatus: 'POWERED', runningStatusTypeNums: ['NORMAL'] }),
    exceptionMachine: count({ powerStatus: 'POWERED', runningStatusTypeNums: faults, operaStatus: PLACED }),
    unPowerMachine: count({ powerStatus: 'OFF_POWER', operaStatus: PLACED }),
    onSellMachine: count({ operaStatus: 'ABLE' }),
    stopSellMachine: count({ operaStatus: 'MERCHANT_DISABLE' }),
    notReleasedMachine: count({ operaStatus: 'UNDISTRIBUTED' }),
    factoryMachine: count({ operaStatus: 'FACTORY' }),
    noActivityMachine: count({ machineWorkStatusList: 'NOT_ACTIVE' }),
    lockMachine: count({ machineWorkStatusList: 'COMPANY_DISABLE,ORGANIZATION_DISABLE' }),
  }
}

/** Stock is kept by door, so the out-of-stock count is one of doors. A door without goods lacks nothing. */
export function isOutOfStock({ shelf, skuThreshold }: Door): boolean {
  const total = (field: 'stock' | 'capacity') => shelf.reduce((sum, each) => sum + each[field], 0)
  return total('stock') * 100 < total('capacity') * skuThreshold
}
