import type { OrganizationConfig } from '../../src/api/home'
import type { PayInfo } from '../../src/api/organization'
import { perWorld } from '../world'

/** How an organization has chosen to operate. */
export interface Operation {
  configs: Record<OrganizationConfig['configCode'], string>
  payConfigs: PayInfo[]
}

export const PLATFORM_PAY_INFO_ID = 10000

const byDistribution: Operation['configs'] = {
  INVENTORY_TALLY_TYPE: '1',
  USED_REPLENISHMENT: 'true',
  REPLENISHMENT_TYPE: '1',
  TALLY_PHOTO: 'false',
  TALLY_TYPE: '1',
  MERCHANT_SELL_COMPUTE_RULE: '1',
}
const byTally = { INVENTORY_TALLY_TYPE: '2', USED_REPLENISHMENT: 'false', REPLENISHMENT_TYPE: '2' }

/** The one merchant that counts and refills a door in one visit. */
const TALLYING_MERCHANT = 710

/** By organization id. */
export const operationsOf = perWorld('operations', (world) => {
  const platformPay = { payInfoId: PLATFORM_PAY_INFO_ID, payInfoConfigName: '平台代收', payInfoType: 'ISV_SUB' }
  return new Map<number, Operation>(
    world.organizations.map(({ organizationId }) => [
      organizationId,
      {
        configs: { ...byDistribution, ...(organizationId === TALLYING_MERCHANT && byTally) },
        payConfigs: world.persona === 'busy' ? [] : [platformPay],
      },
    ]),
  )
})
