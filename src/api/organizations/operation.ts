import { app } from '@/utils/address'
import type { Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { SkuGroup } from '../goods/goods'
import type { OrganizationId } from './organization'

const hideLoading = true

/** A way to be paid that an organization may use. */
export type PayInfo = Wire<
  {
    payInfoId: Numeric
    payInfoConfigName: string
    /** "ISV_SUB" lies under the platform's service provider. */
    payInfoType: string
  },
  'payInfoId'
>

interface PayQuery {
  organizationId?: OrganizationId
  /** Leaves out the platform's own configuration. */
  ignoreQmvPayInfo: boolean
}

export interface CommonConfigs {
  /** Shortage is judged by 1 capacity, 2 sales. */
  tallyType: number
  /** Sales are counted for 1 each goods, 2 the whole cabinet. */
  merchantSellComputeRule: number
  /** In percent. */
  outStorageThreshold: number
  skuLiquor: boolean
  unFriendLock: boolean
  /** How many orders a consumer may have in progress: in all, and with each of the two channels. */
  allowSettleingOrder: number
  allowAlipaySettleingOrder: number
  allowWechatSettleingOrder: number
  /** The merchant's id at the outside company that one pay configuration goes through. */
  thirdMerchantId?: string
}

/** A merchant's alone. */
export interface TallyConfigs {
  /** A door is counted and refilled in 1 separate jobs, 2 one tally. */
  inventoryTallyType: number
  usedReplenishment: boolean
  /** Staff enter 1 what they added, 2 what is there afterwards. */
  replenishmentType: number
  tallyPhoto: boolean
  inventoryPhoto: boolean
  inventoryBeforePhoto: boolean
}

export type OrganizationConfigs = CommonConfigs & Partial<TallyConfigs> & { companyNoticeConfig?: true }

export type OperateDetail = Wire<{
  webPerms: Numeric[]
  appPerms: Numeric[]
  groupInformationList: SkuGroup[]
  payConfigInfoList: PayInfo[]
  configs: Wire<Required<CommonConfigs> & TallyConfigs>
}>

/** What an organization is given, and how it operates. */
export interface Operation {
  menuIds: Numeric[]
  skuGroupIds: Numeric[]
  payInfoIds: string[]
  organizationConfigs: OrganizationConfigs
}

/** A new threshold goes to the doors that have the old one, or to all. */
export type UpdateType = 'SAME' | 'ALL'

/** For the caller's own organization the three lists are empty, and stay as they are. */
export interface OperationChange extends Operation {
  orgId: OrganizationId
  organizationType: string
  backupPayInfoIds: ''
  updateType?: UpdateType
}

export type DoorThreshold = Wire<{
  machineName: string
  machineCode: string
  doors: number
  doorNum: string
  totalStockThreshold: number
}>

export const getOperateDetail = (query: { orgId: OrganizationId }) =>
  read<OperateDetail | null>(app`/organizationConfigApp/operate`, { query, hideLoading })

export const updateOperateInfo = (body: OperationChange) =>
  write(app`/organizationConfigApp/operate`, { body, hideLoading })

/** Those that the organization holds. */
export const getPayData = (query: PayQuery) =>
  read<PayInfo[] | null>(app`/companyPayApp/getOrganizationPayConfigs`, { query, hideLoading })

/** Those that the organization can be set to. */
export const getPayDataNew = (query: PayQuery) =>
  read<PayInfo[] | null>(app`/companyPayApp/getOrganizationPayConfigsNew`, { query, hideLoading })

/** Refused if the merchant can't take that configuration. */
export const checkOrgPayInfoChange = (curOrgId: OrganizationId, payInfoId: string) =>
  read<null>(app`/companyMachine/checkOrgPayInfoChange`, { query: { curOrgId, payInfoId } })

/** The doors whose threshold isn't the organization's. */
export const getCompanyMachineSkuStatusPage = (body: PageQuery & { orgId: OrganizationId }) =>
  read<PageResult<DoorThreshold> | null>(app`/companyMachine/getCompanyMachineSkuStatusPage`, { body, hideLoading })
