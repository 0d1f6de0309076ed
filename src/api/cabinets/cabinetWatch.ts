// The lists that the back end compiles about cabinets that may need a look.
import { app } from '@/utils/address'
import type { PageQuery, PageResult, Wire } from '@/utils/records'
import { read } from '@/utils/request'
import type { DoorRef } from './cabinet'

export type RiskMachine = Wire<{
  machineCode: string
  machineName: string
  /** Anything but "ABLE" counts as locked. */
  operaStatus: string
  /** A code of the dictionary `capital_risk_code`. */
  riskCode: string
  /** Until it is locked. */
  restDays: number
  lockTime: string
}>

export type UnsalableDoor = Wire<{
  machineCode: string
  doorNum: string
  machineName: string
  /** A text, or milliseconds. */
  lastSellTime: number
  sceneName: string
}>

export interface UnsalableQuery extends PageQuery {
  machineCode: string
  organizationIds: number[]
}

/** Speeds are in kb/s. */
export type NetworkSpeedRecord = Wire<{
  uploadSpeed: number
  downloadSpeed: number
  checkDate: string
}>

export const getOrgMachineRiskList = (query: PageQuery) =>
  read<PageResult<RiskMachine> | null>(app`/companyMachine/pageOrgMachineRiskList`, { query })

export const getUnsellMachinePage = (body: UnsalableQuery) =>
  read<PageResult<UnsalableDoor> | null>(app`/companyUnsellMachine/page`, { body, hideLoading: true })

export const getNetworkHistory = (query: DoorRef & PageQuery & { startTime: number; endTime: number }) =>
  read<PageResult<NetworkSpeedRecord> | null>(app`/companyMachine/getPageMachineNetWork`, { query })
