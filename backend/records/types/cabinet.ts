import type { Code, ExceptionCode } from '../dictionaries'
import type { Goods } from '../goods'

export interface LineGroup {
  groupId: number
  groupName: string
  merchantId: number
}

export interface ShelfGoods {
  readonly goods: Goods
  /** The library that it was put on sale from. */
  readonly skuGroupId: number
  /** At this door, in cents. */
  readonly price: number
  readonly stock: number
  readonly capacity: number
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
  /** Empty until the door is placed. Only `changeDoorGoods` changes it. */
  readonly shelf: readonly ShelfGoods[]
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
  addressId?: number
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
