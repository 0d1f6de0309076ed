/*
 * Finds the machines that match a search key.
 */
import { app } from '@/utils/address'
import { read } from '@/utils/request'

export interface MachineMatch {
  machineId: number
  machineCode: string
  machineName: string
}

/**
 * The loading overlay is left on unless the caller passes true for hideLoading.
 */
export const getMachineListByMachineKey = (
  query: { machineKey: string; limit?: number; isNeedNotValid?: boolean },
  hideLoading = false,
) => read<MachineMatch[] | null>(app`/companyMachine/getMachineListByMachineKey`, { query, hideLoading })
