import { nextId, type OrganizationNode, perWorld, type World } from '../world'
import { openLibraries } from './libraries'

/** How an organization has chosen to operate. */
export interface Settings {
  /** Shortage is judged by 1 capacity, 2 sales. */
  tallyType: 1 | 2
  /** Sales since the last distribution are counted for 1 each goods, 2 the whole cabinet. */
  merchantSellComputeRule: 1 | 2
  /** In percent. */
  outStorageThreshold: number
  skuLiquor: boolean
  unFriendLock: boolean
  thirdMerchantId: string
  allowSettleingOrder: number
  allowAlipaySettleingOrder: number
  allowWechatSettleingOrder: number
  /** A door is counted and refilled in 1 separate jobs, 2 one tally. */
  inventoryTallyType: 1 | 2
  usedReplenishment: boolean
  /** Staff enter 1 what they added, 2 what is there afterwards. */
  replenishmentType: 1 | 2
  tallyPhoto: boolean
  inventoryPhoto: boolean
  inventoryBeforePhoto: boolean
}

interface Operation {
  settings: Settings
}

const defaults: Settings = {
  tallyType: 1,
  merchantSellComputeRule: 1,
  outStorageThreshold: 50,
  skuLiquor: false,
  unFriendLock: false,
  thirdMerchantId: '',
  allowSettleingOrder: 0,
  allowAlipaySettleingOrder: 0,
  allowWechatSettleingOrder: 0,
  inventoryTallyType: 1,
  usedReplenishment: true,
  replenishmentType: 1,
  tallyPhoto: false,
  inventoryPhoto: false,
  inventoryBeforePhoto: false,
}

/** What the seeded organizations have changed, by id. */
const chosen: Record<number, Partial<Settings>> = {
  710: { inventoryTallyType: 2, usedReplenishment: false, replenishmentType: 2 },
  1211: { replenishmentType: 2 },
  1220: { tallyPhoto: true, inventoryPhoto: true, inventoryBeforePhoto: true },
}

const operationsOf = perWorld('operations', (world) => {
  const seeded = (organizationId: number) => ({ ...defaults, outStorageThreshold: 30, ...chosen[organizationId] })
  return new Map<number, Operation>(
    world.organizations.map(({ organizationId }) => [organizationId, { settings: seeded(organizationId) }]),
  )
})

/** Change it in place. An organization that has chosen nothing has the default settings. */
export function operationOf(world: World, organizationId: number): Operation {
  const operations = operationsOf(world)
  const operation = operations.get(organizationId) ?? { settings: { ...defaults } }
  operations.set(organizationId, operation)
  return operation
}

/** It starts with the default settings and an empty default library; accounts above it can work in it at once. */
export function addOrganization(
  world: World,
  parent: OrganizationNode,
  fields: Pick<OrganizationNode, 'organizationName' | 'organizationType'>,
): OrganizationNode {
  const organization: OrganizationNode = {
    ...fields,
    organizationId: nextId(world.organizations.map((node) => node.organizationId)),
    organizationLevel: parent.organizationLevel + 1,
    companyId: parent.companyId,
    companyName: parent.companyName,
    parentId: parent.organizationId,
  }
  openLibraries(world, organization.organizationId)
  world.organizations.push(organization)
  return organization
}
