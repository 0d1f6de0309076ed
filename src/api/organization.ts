/*
 * Reads the payment configurations for an organization; the id may be left out, the flag may not,
 * and the answer can be null.
 */
import { app } from '@/utils/address'
import type { Wire } from '@/utils/records'
import { read } from '@/utils/request'

export type PayInfo = Wire<
  {
    payInfoId: number
    payInfoConfigName: string
    payInfoType: string
  },
  'payInfoId'
>

/** `ignoreQmvPayInfo` leaves out the platform's own configuration. */
export const getPayDataNew = (query: { organizationId?: number; ignoreQmvPayInfo: boolean }) =>
  read<PayInfo[] | null>(app`/companyPayApp/getOrganizationPayConfigsNew`, { query, hideLoading: true })
