/*
 * Lists, makes, changes and deletes the roles of organizations, and sets which organizations below
 * may use them. A role without an organizationId is a default one, open to all; any other belongs
 * to the organization that made it and is applied to more through appliedTo. Handlers first settle
 * who the caller is, then reach the organization through organizationOf or roleOf, and only then
 * touch the shared list from rolesOf. That list and its roles are changed in place, so a handler
 * must finish its checks before it writes.
 */
import type { PermissionTrees, RoleFields, RoleRef, Role as RoleRow } from '../../../src/api/organizations/role'
import { formatdate } from '../../../src/utils/dates'
import type { Numeric, OrganizationSummary, PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, caller, done, ok, paged, Refusal } from '../../http'
import { accountsOf, organizationOf, type Role, rolesOf, rolesOffered } from '../../records/accounts'
import { grantedBy, idsGrantedBy, type Menu, menuTrees, rightsWithin } from '../../records/menus'
import { nextId, type OrganizationNode, subtree } from '../../world'
import { among, rightsIn } from './given'

const { app } = apiConfig
const MANAGE = 'manage_organization_auth'

function treesOf(rights: string[]): PermissionTrees {
  // Calls itself for each level of the menus. A menu without children gets no children field at
  // all, not an empty list.
  const rowsOf = (menus: Menu[]): NonNullable<PermissionTrees['app']> =>
    menus.map(({ id, menuName, children }) => ({
      id,
      menuName,
      ...(children.length > 0 && { children: rowsOf(children) }),
    }))
  return { web: rowsOf(grantedBy(rights, menuTrees.web)), app: rowsOf(grantedBy(rights, menuTrees.app)) }
}

/** One of the roles that the organization may use. */
function roleOf(who: Caller, orgId?: Numeric, roleId?: Numeric) {
  const organization = organizationOf(who, orgId)
  // Ids come as numbers or as text, so both sides are compared as text. A missing id becomes
  // "undefined", matches no role and is refused.
  const role = rolesOffered(who.world, organization.organizationId).find((each) => `${each.roleId}` === `${roleId}`)
  if (!role) throw new Refusal(400, '角色不存在')
  return { organization, role }
}

/**
 * Checks what a new and a changed role have in common and returns only the fields to store.
 * `maker` is the organization the role belongs to, and `stored` is the role being changed, absent
 * for a new one.
 */
function fieldsIn({ world }: Caller, maker: OrganizationNode, body: Partial<RoleFields>, stored?: Role) {
  // Both are trimmed before they are measured: 1 to 10 characters for the name, 1 to 20 for the
  // description.
  const [roleName, roleDesc] = [body.roleName?.trim(), body.desc?.trim()]
  if (!roleName || roleName.length > 10 || !roleDesc || roleDesc.length > 20)
    throw new Refusal(400, '角色名称或描述不正确')
  // The name has to be unique among all roles offered to the maker, not just its own. The stored
  // role is skipped, or it could not be saved under its present name.
  if (rolesOffered(world, maker.organizationId).some((role) => role !== stored && role.roleName === roleName))
    throw new Refusal(400, '角色名称已存在')
  return { roleName, roleDesc, permissions: rightsIn(world, maker, body.menuIds) }
}

/**
 * The organizations strictly below this one that the caller may see; the organization itself is
 * taken out.
 */
const seenBelow = (who: Caller, organization: OrganizationNode) =>
  subtree(who.world, organization).filter((node) => node !== organization && who.sees(node.organizationId))

export const calls = area()
  .get(`${app}/companySysPermsApp/getRolePermsUnderOrg`, (c) => {
    const who = caller(c, MANAGE, 'add_organization_auth')
    const organization = organizationOf(who, c.req.query('organizationId'))
    return ok<PermissionTrees>(c, treesOf(rightsWithin(who.world, organization)))
  })

  .get(`${app}/roleApp/findRolesPage`, (c) => {
    const who = caller(c, MANAGE, 'add_organization_auth')
    const { orgId, roleName = '', ...paging } = c.req.query()
    const { organizationId } = organizationOf(who, orgId)
    // isPublic marks a default role, common one that another organization made. Asked for
    // organization 9, a role of organization 7 gets isPublic 0 and common true. A default role
    // gets isPublic 1 and common false, because its missing id falls back to 9 itself.
    const rows = rolesOffered(who.world, organizationId)
      .filter((role) => role.roleName.includes(roleName.trim()))
      .map((role) => ({
        roleId: role.roleId,
        roleName: role.roleName,
        roleDesc: role.roleDesc,
        menuIds: idsGrantedBy(role.permissions, [...menuTrees.web, ...menuTrees.app]),
        isPublic: role.organizationId === undefined ? 1 : 0,
        common: (role.organizationId ?? organizationId) !== organizationId,
        createTime: formatdate(role.createTime),
      }))
    return ok<PageResult<RoleRow>>(c, paged(rows, paging))
  })

  .get(`${app}/roleApp/findAllPerms/:roleId`, (c) => {
    const { role } = roleOf(caller(c, MANAGE), c.req.query('orgId'), c.req.param('roleId'))
    return ok<PermissionTrees>(c, treesOf(role.permissions))
  })

  .post(`${app}/roleApp/addRole`, async (c) => {
    const who = caller(c, MANAGE)
    const body = await c.req.json<RoleFields & { orgId: Numeric }>()
    const maker = organizationOf(who, body.orgId)
    const roles = rolesOf(who.world)
    const roleId = nextId(roles.map((role) => role.roleId))
    // A new role is applied to no other organization until its range is set.
    const made = { organizationId: maker.organizationId, appliedTo: [], createTime: Date.now() }
    // fieldsIn runs before the push, so a refused role never enters the list. With roleId 12 the
    // authRole is ROLE_12.
    roles.push({ ...fieldsIn(who, maker, body), ...made, roleId, authRole: `ROLE_${roleId}` })
    return done(c)
  })

  .post(`${app}/roleApp/updateRole`, async (c) => {
    const who = caller(c, MANAGE)
    const body = await c.req.json<RoleFields & { id: Numeric }>()
    // The search covers the whole world, not only what the caller is offered. Whether the caller
    // may act for the role's organization is left to organizationOf below.
    const role = rolesOf(who.world).find(({ roleId }) => roleId === Number(body.id))
    // Or anybody could give themselves more.
    if (!role?.organizationId || who.roles.includes(role)) throw new Refusal(400, '不能修改该角色')
    // Changing the role in place keeps its id, its maker, its range and its creation time. Name
    // and rights are judged for the organization that owns the role, which need not be the one the
    // caller works in.
    Object.assign(role, fieldsIn(who, organizationOf(who, role.organizationId), body, role))
    return done(c)
  })

  .post(`${app}/roleApp/delOrgRoles`, async (c) => {
    const who = caller(c, MANAGE)
    const { organizationId, roleIds } = await c.req.json<{ organizationId: Numeric; roleIds?: Numeric[] }>()
    const { organization, role } = roleOf(who, organizationId, roleIds?.[0])
    // roleOf also finds default roles and those of other organizations, as they may be used here.
    // Deleting is for the organization that owns the role.
    if (role.organizationId !== organization.organizationId) throw new Refusal(400, '不能删除该角色')
    // Accounts refer to roles by id, so a role still in use would leave them with an id that leads
    // nowhere.
    if (accountsOf(who.world).some((account) => account.roleIds.includes(role.roleId)))
      throw new Refusal(400, '角色正被账号使用')
    const roles = rolesOf(who.world)
    roles.splice(roles.indexOf(role), 1)
    return ok<boolean>(c, true)
  })

  .get(`${app}/roleApp/range`, (c) => {
    const who = caller(c, MANAGE)
    const { organization, role } = roleOf(who, c.req.query('orgId'), c.req.query('roleId'))
    // The organization asked about heads the list whether or not appliedTo names it; the rest are
    // those below it that the caller may see.
    const others = seenBelow(who, organization).filter((node) => role.appliedTo.includes(node.organizationId))
    const rows = [organization, ...others].map(
      ({ organizationId, organizationName, organizationType, organizationLevel }) => ({
        organizationId,
        organizationName,
        organizationType,
        organizationLevel,
      }),
    )
    return ok<OrganizationSummary[]>(c, rows)
  })

  // What it is applied to beside and above that organization stays.
  .post(`${app}/roleApp/range`, async (c) => {
    const who = caller(c, MANAGE)
    const { orgId, roleId, orgIds } = await c.req.json<RoleRef & { orgIds: Numeric[] }>()
    const { organization, role } = roleOf(who, orgId, roleId)
    if (role.organizationId === undefined) throw new Refusal(400, '默认角色适用于全部组织')
    // Only these can be changed by this call, so organizations below that the caller may not see
    // keep the role too. With 31 and 32 here and appliedTo at 31 and 40, 40 stays in any case,
    // while 31 depends on orgIds.
    const below = seenBelow(who, organization).map((node) => node.organizationId)
    role.appliedTo = [
      ...among(below, (id) => id, orgIds, '组织'),
      ...role.appliedTo.filter((id) => !below.includes(id)),
    ]
    return done(c)
  })
