import { defineStore } from 'pinia'
import type { Period } from '@/utils/filters'

/** The period travels as it was chosen; its bounds, its tag and its section are derived from it. */
export interface UnpaidOrderFilter extends Period {
  orderId: string | null
  customerIdList: number[]
  machineIdList: number[]
  payStatusList: string[]
  deductionTypeList: string[]
  createTypeList: string[]
  searchValue: string
}

/** The filters that the unpaid list hands to the batch reminder. */
export const useOrderMessageStore = defineStore('orderMessage', {
  state: () => ({ eventChannelData: undefined as UnpaidOrderFilter | undefined }),
})
