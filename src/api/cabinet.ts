/*
 * Reads merchants as pairs of id and name, through one request that takes no parameters.
 */
import { app } from '@/utils/address'
import type { Organization } from '@/utils/records'
import { read } from '@/utils/request'

export type Merchant = Pick<Organization, 'organizationId' | 'organizationName'>

export const getMerchantList = () => read<Merchant[] | null>(app`/organizationApp/findOrganizationMerchantByName`)
