import { isMerchant, type OrganizationNode, perWorld, type World } from '../world'
import type { Cabinet } from './cabinets'
import type { Code } from './dictionaries'
import { begunBy, finished, isFinished } from './seedOnboardings'
import type { Onboarding } from './types/onboarding'

/** A way of collecting the consumers' payments. */
export interface PayConfig {
  payInfoId: string
  /** Who had it onboarded; none for those that the platform keeps. */
  organizationId?: number
  payInfoName: string
  /** Under the platform's service provider, or with another. */
  payInfoType: 'ISV_SUB' | 'NORMAL'
  /** Only one whose onboarding has finished is linked to anybody. */
  emplaceStatus: Code<'pay_info_emplace_status'>
  /** The organizations that hold it. A merchant holds one at most, and its cabinets collect into that. */
  linkedTo: number[]
  /** Of one that its organization applies for in the app. */
  onboarding?: Onboarding
}

export const PLATFORM_PAY_INFO_ID = '10000'
/** It goes through an outside company, and needs the merchant's id there. */
export const COMPANY_PAY_INFO_ID = '10012'

const FOREIGN_MERCHANT = 710
const UNPAID_MERCHANT = 720

const onboarded = (
  payInfoId: string,
  payInfoName: string,
  payInfoType: PayConfig['payInfoType'],
  holders: OrganizationNode[],
): PayConfig => ({
  payInfoId,
  payInfoName,
  payInfoType,
  emplaceStatus: 'EMPLACE_SUCCESS',
  linkedTo: holders.map((node) => node.organizationId),
})

function ownOf(node: OrganizationNode, payInfoType: PayConfig['payInfoType']): PayConfig {
  const { organizationId, organizationName } = node
  const [base, suffix] = payInfoType === 'ISV_SUB' ? [20_000, '（收直）'] : [10_000, '直连']
  const payInfoId = `${base + organizationId}`
  const onboarding = payInfoType === 'ISV_SUB' ? finished(payInfoId, organizationName) : undefined
  return { ...onboarded(payInfoId, organizationName + suffix, payInfoType, [node]), organizationId, onboarding }
}

const appliedFor = ({ organizationId }: OrganizationNode) =>
  begunBy(organizationId).map((begun): PayConfig => {
    const filedStatus = isFinished(begun.onboarding) ? 'EMPLACE_SUCCESS' : 'EMPLACE_ING'
    const emplaceStatus = begun.onboarding.application ? filedStatus : 'UN_EMPLACE'
    return { ...begun, organizationId, payInfoType: 'ISV_SUB', emplaceStatus, linkedTo: [] }
  })

/** Change them in place. Most merchants are paid through the platform; those above them have more to hand down. */
export const payConfigsOf = perWorld('payConfigs', ({ organizations, persona }): PayConfig[] => {
  const groups = organizations.filter((node) => !isMerchant(node))
  const foreign = organizations.filter((node) => node.organizationId === FOREIGN_MERCHANT)
  const byPlatform = organizations.filter(
    ({ organizationId }) => persona !== 'busy' && ![FOREIGN_MERCHANT, UNPAID_MERCHANT].includes(organizationId),
  )
  return [
    onboarded(PLATFORM_PAY_INFO_ID, '平台代收', 'ISV_SUB', byPlatform),
    onboarded(COMPANY_PAY_INFO_ID, '合作企业代收', 'ISV_SUB', groups),
    ...groups.map((node) => ownOf(node, 'ISV_SUB')),
    ...[...groups, ...foreign].map((node) => ownOf(node, 'NORMAL')),
    ...organizations.flatMap(appliedFor),
  ]
})

export const payConfigsHeldBy = (world: World, organizationId?: number) =>
  payConfigsOf(world).filter((config) => config.linkedTo.some((each) => each === organizationId))

/** From now on the organization holds these, and no other. */
export function linkPayConfigs(world: World, organizationId: number, held: PayConfig[]) {
  for (const config of payConfigsOf(world)) {
    config.linkedTo = config.linkedTo.filter((each) => each !== organizationId)
    if (held.includes(config)) config.linkedTo.push(organizationId)
  }
}

/** Paying by face or by a tap works only under the platform's service provider. */
export const canCollect = ({ payInfoType }: PayConfig, cabinet: Cabinet) =>
  payInfoType === 'ISV_SUB' ||
  cabinet.companyMachineStatusVOList.every((door) => door.faceModeType === 'NONE' && door.nfc === 'NONE')
