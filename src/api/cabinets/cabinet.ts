import { app } from '@/utils/address'
import type { Organization, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { LineGroup } from '../statistics/statistics'

export type Merchant = Pick<Organization, 'organizationId' | 'organizationName'>

export const getMerchantList = () => read<Merchant[] | null>(app`/organizationApp/findOrganizationMerchantByName`)

export type MachineId = number | string

/** One door of one cabinet; `doorNum` is the door's code. */
export interface DoorRef {
  machineId: MachineId
  doorNum: string
}

export type MachineDoor = Wire<{
  /** The operating status: on sale, stopped, locked, not placed or returned. */
  operaStatus: string
  /** The cabinet type. */
  gravity: string
  nfc: string
  faceModeType: string
  machineException: string[]
}>

export type Machine = Wire<
  {
    machineId: MachineId
    machineCode: string
    machineName: string
    addressDetail: string
    doors: number
    powerStatus: string
    /** The work status: enabled, locked or not activated. A door's field of this name has other codes. */
    operaStatus: string
    /** In door order. */
    companyMachineStatusVOList: MachineDoor[]
  },
  'machineId'
>

export type DoorDetail = MachineDoor &
  Wire<{
    doorNum: string
    /** The shopping code. */
    qrcode: string
    signalType: string
    netSpeedType: string
    lastOnlineTime: string
    lastOfflineTime: string
  }>

export type MachineDetail = Omit<Machine, 'companyMachineStatusVOList'> &
  Wire<{
    /** The door that was asked for comes first. */
    companyMachineStatusVOList: DoorDetail[]
    machineExtCode: string
    /** The codes of the region's path from the top down, joined with commas. */
    addressId: number | string
    sceneType: string
    sceneName: string
    organizationName: string
    merchantId: number
    remark: string
    machineBarcode: string
    allocationTime: string
    reportAddress: string
    reportType: string
    machineModelCode: string
    simId: string
    iccid: string
    /** 1 has a screen and a speaker, 3 a speaker. */
    machineType: number
  }>

export interface MachineEditInfo {
  machineId: MachineId
  machineCode: string
  machineName: string
  machineExtCode: string
  /** The code of the deepest region alone. */
  addressId: string
  addressDetail: string
  sceneType: string
  organizationName: string
  remark: string
  /** Here it is the number of the door that the detail shows, not how many there are. */
  doors: number
}

export type RegionNode = Wire<{ regionCode: string; regionName: string; children: RegionNode[] }, 'regionCode'>

export type MachineScene = Wire<{ value: string; text: string; children: MachineScene[] }, 'value'>

export interface LineGroupChange {
  machineId: MachineId
  delGroupIds: LineGroup['groupId'][]
  addGroupIds: LineGroup['groupId'][]
}

/** Statuses are joined with commas. */
export interface MachineQuery {
  organizationId?: number
  machineName?: string
  machineKey?: string
  merchantId?: number
  groupId?: number
  machineWorkStatusList?: string
  operaStatus?: string
  /** A code of the dictionary `door_num`. */
  doors?: string
  powerStatus?: 'POWERED' | 'OFF_POWER'
  runningStatusTypeNums?: string[]
  isUndistributed?: 1
}

export type MachineTraits = Wire<{
  isGravity: boolean
  isNFC: boolean
  /** Empty where the lighting can't be set. */
  lampModeCode: string
}>

/** In yuan; `orderNum` is today's. */
export type DoorSales = Wire<{
  saleTotalByMonth: number
  saleTotalByDay: number
  orderNum: number
}>

export type Volume = 'advertisingVolume' | 'promptVolume' | 'warningVolume'

/** Volumes run from 0 to 100. */
export interface DoorSettings extends Partial<Record<Volume, number | null>> {
  /** The door stops selling by itself after unfriendly behaviour. */
  unFriendLock?: boolean
  tallyPhoto?: boolean
  inventoryPhoto?: boolean
  inventoryBeforePhoto?: boolean
  /** 2: replenishment and stock-taking in one pass. */
  inventoryTallyType?: number
  /** The Alipay admission threshold: 1 low, 2 middle, 3 high. */
  sesameRiskAssessment?: number
}

export type DoorConfig = Wire<{
  /** Which settings the merchant may change. */
  machineConfigVO: Wire<Record<Volume | 'unFriendLock' | 'tallyPhoto' | 'inventoryPhoto', boolean>>
  machineConfigValueVO: Wire<DoorSettings>
}>

/** What a dialog leaves untouched goes back as it came. */
export type SettingsChange = Wire<DoorSettings & { tallyPhotoLimit: boolean; inventoryPhotoLimit: boolean }>

export interface OpenCommand {
  machineId: MachineId
  machineCode: string
  doorNumEnum: string
}

export interface LockCommand extends DoorRef {
  machineCode: string
  operaMachineStatus: 'LOCK' | 'UNLOCK'
}

export interface SaleCommand extends DoorRef {
  machineCode?: string
  operaMachineOperaStatus: 'ABLE' | 'MERCHANT_DISABLE'
  /** Resumes although the cabinet isn't on file with the outside vending system. */
  compulsoryRestore?: 'YES'
}

export interface BatchSaleCommand {
  batchOperaMachine: DoorRef[]
  operaMachineOperaStatus: 'UNDISTRIBUTED'
}

/** With both flags true, the change ran as a batch operation over `machineNum` cabinets. */
export type BatchResult = Wire<{
  hasAvMachine: boolean
  operateSuccess: boolean
  machineNum: number
}>

/** A cabinet that open work orders keep from changing organization. */
export type WorkOrderRisk = Wire<{
  machineCode: string
  machineName: string
  riskReason: string
}>

const hideLoading = true

export const getMachineList = (query: PageQuery & MachineQuery) =>
  read<PageResult<Machine> | null>(app`/companyMachine/page`, { query, hideLoading })

export const getMachineDetail = ({ machineId, doorNum }: DoorRef) =>
  read<MachineDetail | null>(app`/companyMachine/getMachineNewDetail/${machineId}/${doorNum}`, { hideLoading })

export const getServiceId = (query: { machineId: MachineId }) =>
  read<string | null>(app`/companyMachineConfig/getServiceId/${query.machineId}`, { query, hideLoading })

export const getCompanyMachineExt = (query: { machineId: MachineId }) =>
  read<Wire<{ thermostat: boolean }> | null>(app`/companyMachine/getCompanyMachineExt`, { query, hideLoading })

export const getCompanyMachineTypeVO = (query: DoorRef) =>
  read<MachineTraits | null>(app`/companyMachine/getCompanyMachineTypeVO/${query.machineId}`, { query, hideLoading })

export const getOrderInfo = (query: { machineId: MachineId; machineDoorNumEnum: string }) =>
  read<DoorSales | null>(app`/orderApp/getMachineDoorAppSaleData`, { query, hideLoading })

export const getMacineLineGruop = (machineId: MachineId) =>
  read<LineGroup[] | null>(app`/merchantMachineGroup/getMachineGroupListByMachineId/${machineId}`, { hideLoading })

export const getLineGruop = (machineId: MachineId, query: PageQuery & { groupName: string }) =>
  read<PageResult<LineGroup> | null>(app`/merchantMachineGroup/getMachineGroupPageByMachineId/${machineId}`, {
    query,
    hideLoading,
  })

export const setLineGruop = (body: LineGroupChange) =>
  write(app`/merchantMachineGroup/saveGroupMachineByMachineId`, { body, hideLoading })

export const updateMachineInfo = (body: MachineEditInfo) => write(app`/companyMachine/update`, { body })

export const getAllRegions = () => read<RegionNode[] | null>(app`/region/getAllRegions`)

export const geSceneList = () => read<MachineScene[] | null>(app`/machineScenes/getMachineScenesListAll`)

export const getMachineConfig = ({ machineId, doorNum }: DoorRef) =>
  read<DoorConfig | null>(app`/companyMachineConfig/getMachineConfigNew/${machineId}/${doorNum}`)

export const updateMachineConfig = (body: DoorRef & SettingsChange) =>
  write(app`/companyMachineConfig/setMachineConfig`, { body })

export const openDoor = (body: OpenCommand) => write(app`/companyMachine/OpenDoorToLongRange`, { body })

export const rebootMachine = (body: DoorRef & { operaMachineStatus: 'SOFT' }) =>
  write(app`/companyMachine/rebootMachine`, { body })

export const lockMachineStatus = (body: LockCommand) => write(app`/companyMachine/lockMachineStatus`, { body })

export const updateMachineSellStatusForChangePid = (body: SaleCommand) =>
  write<BatchResult | null>(app`/companyMachine/updateMachineSellStatusForChangePid`, { body })

export const updateMachineSellStatusBatch = (body: BatchSaleCommand) =>
  write(app`/companyMachine/updateMachineSellStatusBatch`, { body })

export const checkMachineWorkOrderRisk = (machineIds: MachineId[]) =>
  read<WorkOrderRisk[] | null>(app`/capitalRisk/checkMachineWorkOrderRisk`, { body: machineIds })

/** Whom a cabinet can be moved to. Unlike the session's organizations, these name their type in words. */
export type MoveTarget = Omit<Organization, 'organizationType'> & {
  /** "ORGANIZATION_TYPE" or "MERCHANT_TYPE". */
  organizationType?: string | null
}

export interface MoveCommand {
  organizationId: number
  machineId: MachineId[]
  /** For a merchant: the goods stay on sale. */
  isSyncSku?: boolean
}

export interface PayCheck {
  targetOrgId: number
  machineIds: MachineId[]
}

export type NamedCabinet = Pick<WorkOrderRisk, 'machineCode' | 'machineName'>

export const NO_PAY_CONFIG = 50614

export const getOrgList = (organizationId: number) =>
  read<MoveTarget[] | null>(app`/organizationApp/getOrgList/${organizationId}`, { hideLoading })

/** Gives the cabinets that can't work with the target's pay configuration. */
export const machineChangeOrgCheckPayInfo = (body: PayCheck) =>
  read<NamedCabinet[] | null>(app`/companyMachine/machineChangeOrgCheckPayInfo`, { body, answers: [NO_PAY_CONFIG] })

export const machineChangeOrg = (body: MoveCommand) =>
  write<BatchResult | null>(app`/companyMachine/changeOrganization`, { body })
