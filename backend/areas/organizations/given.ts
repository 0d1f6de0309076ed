// What an organization is given from above. Each `…In` checks what a call names, and changes nothing.
import type { Numeric } from '../../../src/utils/records'
import { type Caller, Refusal } from '../../http'
import { rolesOffered } from '../../records/accounts'
import { type Library, librariesHeldBy, librariesOf } from '../../records/libraries'
import { allMenus, codesOfMenus, idsGrantedBy, menuTrees, rightsWithin } from '../../records/menus'
import type { OrganizationNode, World } from '../../world'

export function parentOf({ organizations }: World, { parentId }: OrganizationNode) {
  return organizations.find((node) => node.organizationId === parentId)
}

/** The offered records of these ids, which are all to be among them. */
export function among<T>(offered: T[], idOf: (each: T) => Numeric, ids: Numeric[] | undefined, name: string) {
  const found = (ids ?? []).map((id) => offered.find((each) => String(idOf(each)) === String(id)))
  if (found.includes(undefined)) throw new Refusal(400, `${name}不存在或无权分配`)
  return [...new Set(found)] as T[]
}

/** The codes of these menus, which that organization must have itself. */
export function rightsIn(world: World, giver: OrganizationNode, menuIds?: Numeric[]) {
  const own = idsGrantedBy(rightsWithin(world, giver), [...menuTrees.web, ...menuTrees.app])
  const offered = allMenus.filter((menu) => own.includes(menu.id))
  const menus = among(offered, (menu) => menu.id, menuIds, '功能权限')
  if (menus.length === 0) throw new Refusal(400, '功能权限不能为空')
  return codesOfMenus(menus.map((menu) => menu.id))
}

/** Any library of an organization that the caller sees may be handed on. */
export function librariesIn({ world, sees }: Caller, skuGroupIds?: Numeric[]) {
  const offered = world.organizations.flatMap(({ organizationId }) =>
    sees(organizationId) ? librariesHeldBy(world, organizationId) : [],
  )
  const libraries = among(offered, (library) => library.skuGroupId, skuGroupIds, '商品库')
  if (libraries.length === 0) throw new Refusal(400, '商品权限不能为空')
  return libraries
}

/** From now on the organization holds these besides its own. */
export function grantLibraries(world: World, organizationId: number, given: Library[]) {
  for (const library of librariesOf(world).filter((each) => each.organizationId !== organizationId)) {
    library.grantedTo = library.grantedTo.filter((each) => each !== organizationId)
    if (given.includes(library)) library.grantedTo.push(organizationId)
  }
}

/** The default roles are everybody's already. */
export const rolesToHandDown = (world: World, { organizationId }: OrganizationNode) =>
  rolesOffered(world, organizationId).filter((role) => role.organizationId !== undefined)
