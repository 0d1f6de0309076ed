import { app } from '@/utils/address'
import type { Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { PolicySku } from './operationStrategy'
import type { PriceKind } from './strategy'

/** One cabinet's own price rule for a barcode. */
export type WhiteListEntry = PolicySku &
  Wire<
    {
      skuPolicyMachineSkuExtId: number
      /** "NORMAL" while it is in force. */
      status: string
      machineCode: string
      machineName: string
      /** As "YYYY-MM-DD HH:mm:ss". */
      validTime: string
      invalidTime: string
    },
    'skuPolicyMachineSkuExtId'
  >

/** A price is yuan as text, or empty. */
export interface WhiteListChange extends Record<'fixPrice' | 'minPrice' | 'maxPrice', string> {
  machineCode: string
  barcode: string
  policyDetailType: PriceKind
  /** In milliseconds. */
  createStartTime: number
  createEndTime: Numeric
}

const hideLoading = true

export const getListData = (query: PageQuery & { appSearchKey: string }) =>
  read<PageResult<WhiteListEntry> | null>(app`/policyExt/selectPage`, { query, hideLoading })

export const addWhiteList = (body: WhiteListChange) => write(app`/policyExt/add`, { body, hideLoading })

export const editWhiteList = (body: WhiteListChange & { skuPolicyExtId: Numeric }) =>
  write(app`/policyExt/update`, { body, hideLoading })

export const delBatch = (body: { batchIds: Numeric[] }) => write(app`/policyExt/delBatch`, { body, hideLoading })
