import type { Caller } from '../http'
import { perWorld } from '../world'
import { type Code, codesOf, dictionaries, type ExceptionCode } from './dictionaries'
import type { Goods } from './goods'
import { seedCabinets, seedLineGroups } from './seedCabinets'

export interface LineGroup {
  groupId: number
  groupName: string
  merchantId: number
}

export interface ShelfGoods {
  goods: Goods
  /** At this door, in cents. */
  price: number
  stock: number
  capacity: number
}

export interface Door {
  doorNum: Code<'machine_opera_door'>
  /** The operating status. "DISABLE" is only asked for: it stands for the three locks. */
  operaStatus: Exclude<Code<'machine_operate_status'>, 'DISABLE'>
  /** The cabinet type. */
  gravity: 'QMV_STANDARD_MACHINE' | 'AIR_ECOLOGY' | 'AIR_GRAVITY' | 'ANT_FACE_GRAVITY' | 'ANT_QR_GRAVITY'
  nfc: 'NONE' | 'ANT_NFC' | 'ANT_NFC_RS485' | 'ANT_NF_NFC' | 'ANT_NF_RS232'
  faceModeType: 'NONE' | 'ALI' | 'WECHAT'
  machineException: ExceptionCode[]
  /** The shopping code; that of a second door begins with "R". */
  qrcode: string
  signalType: Code<'net_detay_type'>
  netSpeedType: Code<'net_speed_type'>
  lastOnlineTime: number
  lastOfflineTime: number
  /** Empty until the door is placed. */
  shelf: ShelfGoods[]
  /** The door is out of stock below this percentage of its capacity. */
  skuThreshold: number
  /** On how many days up to the making of the world it has no orders. Commands don't change its past. */
  idleDays: number
}

/** Times are in milliseconds. */
export interface Cabinet {
  machineId: number
  machineCode: string
  machineName: string
  /** The owner: a merchant, or a grouping organization that hasn't allocated the cabinet yet. */
  organizationId: number
  organizationName: string
  /** The owner, if it is a merchant. */
  merchantId?: number
  groupIds: number[]
  /** The work status. */
  operaStatus: Code<'machine_work_status'>
  powerStatus: Code<'machine_power_type'>
  doors: number
  /** In door order. */
  companyMachineStatusVOList: Door[]
  /** The code of the district. */
  addressId: number
  addressDetail: string
  sceneType: Code<'machine_sence_type'>
  reportAddress: string
  reportType: 'APP_REPLENISHMENT' | 'CONTROLLER'
  allocationTime: number
  machineExtCode: string
  machineBarcode: string
  machineModelCode: string
  /** 1 has a screen and a speaker, 3 a speaker, 2 neither. */
  machineType: 1 | 2 | 3
  thermostat: boolean
  /** Empty where the lighting can't be set. */
  lampModeCode: string
  simId: string
  iccid: string
  remark: string
}

export const lineGroupsOf = perWorld('lineGroups', seedLineGroups)

/** Commands change these in place. */
export const cabinetsOf = perWorld('cabinets', (world, random) => seedCabinets(world, lineGroupsOf(world), random))

export const visibleCabinets = ({ world, sees }: Pick<Caller, 'world' | 'sees'>) =>
  cabinetsOf(world).filter((cabinet) => sees(cabinet.organizationId))

/** The filters of the cabinet list as its query carries them. An empty one lets every cabinet pass. */
export interface CabinetFilter {
  /** A piece of the name, the code, the body's barcode or a door's shopping code. */
  machineKey?: string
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
