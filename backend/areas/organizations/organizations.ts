/*
 * Serves the operation settings that hold for the organization the caller works in, as pairs of a
 * code and a value. Both routes have ownConfigs build the full list afresh on a request and then
 * narrow it: one to a single code, the other to all or nothing.
 */
import type { OrganizationConfig } from '../../../src/api/home/home'
import { apiConfig, area, type Caller, caller, ok } from '../../http'
import { operationOf, type Settings } from '../../records/organizations'

const { app } = apiConfig

/** The settings that are also read one by one, by their codes. */
const codes: Record<OrganizationConfig['configCode'], keyof Settings> = {
  INVENTORY_TALLY_TYPE: 'inventoryTallyType',
  USED_REPLENISHMENT: 'usedReplenishment',
  REPLENISHMENT_TYPE: 'replenishmentType',
  TALLY_PHOTO: 'tallyPhoto',
  TALLY_TYPE: 'tallyType',
  MERCHANT_SELL_COMPUTE_RULE: 'merchantSellComputeRule',
}

/**
 * Values go out as text, whatever type the setting has, so a setting of 2 is sent as "2".
 */
function ownConfigs({ world, organization }: Caller) {
  const { settings } = operationOf(world, organization.organizationId)
  return Object.entries(codes).map(
    ([configCode, name]) => ({ configCode, configValue: String(settings[name]) }) as OrganizationConfig,
  )
}

export const calls = area()
  .get(`${app}/organizationConfigApp/getConfigDetailByOrganizationIdAndConfigCode`, (c) => {
    // A code that is unknown or absent is answered with null, not refused.
    const config = ownConfigs(caller(c)).find(({ configCode }) => configCode === c.req.query('configCode'))
    return ok<OrganizationConfig | null>(c, config ?? null)
  })
  .get(`${app}/organizationConfigApp/getConfigListByOrganizationIdAndSubBusinessCode`, (c) => {
    const configs = ownConfigs(caller(c))
    return ok<OrganizationConfig[]>(c, c.req.query('subBusinessCode') === 'MERCHANT_TALLY_CONF' ? configs : [])
  })
