/*
 * Shows the organizations within the caller's range, as a nested tree or as a flat list in pages.
 * Both handlers start from one organization, use isOffered to decide which nodes may appear and
 * rowOf to give them their common fields. Each handler serves two paths with the same answer.
 */
import type { Context } from 'hono'
import type { OrganizationNode as Node } from '../../../src/api/organizations/organization'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, caller, type Env, ok, paged } from '../../http'
import { organizationOf } from '../../records/accounts'
import { isMerchant, type OrganizationNode, subtree } from '../../world'

const { app } = apiConfig

const rowOf = (node: OrganizationNode): Node => ({
  organizationId: node.organizationId,
  organizationName: node.organizationName,
  organizationType: isMerchant(node) ? 'MERCHANT_TYPE' : 'ORGANIZATION_TYPE',
  organizationLevel: node.organizationLevel,
})

/**
 * A missing or empty type lets both kinds through. The type is compared in the form that rowOf
 * sends out, not with a field of the node.
 */
const isOffered = (who: Caller, node: OrganizationNode, type?: string) =>
  who.sees(node.organizationId) && (!type || rowOf(node).organizationType === type)

function tree(c: Context<Env>) {
  const who = caller(c)
  // branchOf and below call each other down the tree. If B lies under A and C under B, and B is
  // not offered, below(A) gives C in B's place, while C's porganizationId still names B.
  function branchOf(node: OrganizationNode): Node {
    const children = below(node)
    return { ...rowOf(node), porganizationId: node.parentId, ...(children.length > 0 && { children }) }
  }
  // What lies below an organization outside the caller's range takes that one's place.
  const below = ({ organizationId }: OrganizationNode): Node[] =>
    who.world.organizations
      .filter((node) => node.parentId === organizationId)
      .flatMap((node) => (isOffered(who, node, c.req.query('organizationType')) ? [branchOf(node)] : below(node)))
  // The top of the tree is not put through isOffered: it appears even when its own type is not the
  // one asked for.
  return ok<Node>(c, branchOf(organizationOf(who, c.req.param('organizationId'))))
}

function search(c: Context<Env>) {
  const who = caller(c)
  const { organizationId, organizationName = '', organizationType, pageNo, pageSize } = c.req.query()
  // Without an id the search starts at the caller's own organization.
  const rows = subtree(who.world, organizationId ? organizationOf(who, organizationId) : who.organization)
    .filter((node) => isOffered(who, node, organizationType) && node.organizationName.includes(organizationName))
    .map((node) => ({ ...rowOf(node), pOrganizationId: node.parentId, enableStatus: 'ENABLE' }))
  return ok<PageResult<Node>>(c, paged(rows, { pageNum: pageNo, pageSize }))
}

export const calls = area()
  .get(`${app}/organizationApp/getOrgTree/:organizationId`, tree)
  .get(`${app}/organizationApp/getOrgTreeNew/:organizationId`, tree)
  .get(`${app}/organizationApp/userOrg/page`, search)
  .get(`${app}/organizationApp/userOrg/pageNew`, search)
