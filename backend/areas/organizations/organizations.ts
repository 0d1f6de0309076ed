import type { OrganizationConfig } from '../../../src/api/home'
import type { PayInfo } from '../../../src/api/organization'
import { apiConfig, area, type Caller, caller, ok, Refusal } from '../../http'
import { operationsOf, PLATFORM_PAY_INFO_ID } from '../../records/organizations'

const { app } = apiConfig

function operationOf({ world, sees }: Caller, organizationId: number) {
  const operation = operationsOf(world).get(organizationId)
  if (!operation || !sees(organizationId)) throw new Refusal(403, '无权访问该组织')
  return operation
}

const ownConfigs = (who: Caller) =>
  Object.entries(operationOf(who, who.organization.organizationId).configs).map(
    ([configCode, configValue]) => ({ configCode, configValue }) as OrganizationConfig,
  )

export const calls = area()
  .get(`${app}/organizationConfigApp/getConfigDetailByOrganizationIdAndConfigCode`, (c) => {
    const config = ownConfigs(caller(c)).find(({ configCode }) => configCode === c.req.query('configCode'))
    return ok<OrganizationConfig | null>(c, config ?? null)
  })
  .get(`${app}/organizationConfigApp/getConfigListByOrganizationIdAndSubBusinessCode`, (c) => {
    const configs = ownConfigs(caller(c))
    return ok<OrganizationConfig[]>(c, c.req.query('subBusinessCode') === 'MERCHANT_TALLY_CONF' ? configs : [])
  })
  .get(`${app}/companyPayApp/getOrganizationPayConfigsNew`, (c) => {
    const { organizationId, ignoreQmvPayInfo } = c.req.query()
    const { payConfigs } = operationOf(caller(c), Number(organizationId))
    const isWanted = ({ payInfoId }: PayInfo) => ignoreQmvPayInfo !== 'true' || payInfoId !== PLATFORM_PAY_INFO_ID
    return ok<PayInfo[]>(c, payConfigs.filter(isWanted))
  })
