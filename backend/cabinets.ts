/*
 * Lists the merchants at or below the caller's organization, cutting each record down to its id
 * and name before it is sent.
 */
import type { Merchant } from '../src/api/cabinet'
import { apiConfig, area, caller, ok } from './http'
import { isMerchant, subtree } from './world'

const { app } = apiConfig

export const cabinets = area().get(`${app}/organizationApp/findOrganizationMerchantByName`, (c) => {
  const { world, organization } = caller(c)
  const merchants = subtree(world, organization).filter(isMerchant)
  return ok<Merchant[]>(
    c,
    merchants.map(({ organizationId, organizationName }) => ({ organizationId, organizationName })),
  )
})
