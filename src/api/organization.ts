import { app } from '@/utils/address'
import { read } from '@/utils/request'

export interface PayInfo {
  payInfoId: number
  payInfoConfigName: string
  payInfoType: string
}

/** `ignoreQmvPayInfo` leaves out the platform's own configuration. */
export const getPayDataNew = (query: { organizationId?: number; ignoreQmvPayInfo: boolean }) =>
  read<PayInfo[] | null>(app`/companyPayApp/getOrganizationPayConfigsNew`, { query, hideLoading: true })
