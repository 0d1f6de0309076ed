import { type Caller, Refusal } from '../../http'
import { accountsOf, inRange, organizationOf, type Range } from '../../records/accounts'
import { lineGroupsOf, visibleCabinets } from '../../records/cabinets'
import { type OrganizationNode, subtree } from '../../world'

/** Another organization's account is refused like one that doesn't exist. */
export function accountOf(who: Caller, userId?: number | string) {
  const account = accountsOf(who.world).find((each) => String(each.userId) === String(userId))
  if (!account || !who.sees(account.organizationId)) throw new Refusal(400, '账号不存在')
  return { account, organization: organizationOf(who, account.organizationId) }
}

/** Nobody can hand on a cabinet that they don't see themselves. */
export function cabinetsBelow(who: Caller, organization: OrganizationNode) {
  const below = subtree(who.world, organization).map((node) => node.organizationId)
  return visibleCabinets(who).filter((cabinet) => below.includes(cabinet.organizationId))
}

export const cabinetsInRange = (who: Caller, organization: OrganizationNode, range: Range) =>
  cabinetsBelow(who, organization).filter((cabinet) => inRange(range, cabinet))

export const groupsOf = ({ world }: Caller, { organizationId }: OrganizationNode) =>
  lineGroupsOf(world).filter((group) => group.merchantId === organizationId)

/** The ids of a range of that type; a range of another type has none of them. */
export const idsOfType = (range: Range | undefined, type: Range['type']) => (range?.type === type ? range.ids : [])
