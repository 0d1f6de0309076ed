import type { PermissionMenu } from '@/api/organizations/role'
import type { Numeric } from '@/utils/records'

type Menus = readonly PermissionMenu[]
type Ids = readonly Numeric[]

const isSame = (a: Numeric, b: Numeric) => String(a) === String(b)
export const holds = (ids: Ids, { id }: PermissionMenu) => ids.some((each) => isSame(each, id))
export const childrenOf = (menu: PermissionMenu) => menu.children ?? []

const flat = (menus: Menus) => menus.flatMap((menu) => [menu, ...childrenOf(menu)])

/** Each menu's id, followed by its children's. */
export const idsOf = (menus: Menus) => flat(menus).map((menu) => menu.id)

/** Those of the ids that the tree has, in its order. */
export const idsWithin = (menus: Menus, ids: Ids) => flat(menus).flatMap((menu) => (holds(ids, menu) ? menu.id : []))

export const checkedNum = (menu: PermissionMenu, ids: Ids) => childrenOf(menu).filter((each) => holds(ids, each)).length

/** A menu's id is stored with the first of its children, but its box is ticked only with the last. */
export const isComplete = (menus: Menus, ids: Ids) => menus.length > 0 && flat(menus).every((menu) => holds(ids, menu))

const without = (ids: Ids, gone: Ids) => ids.filter((id) => !gone.some((each) => isSame(each, id)))

export function toggleMenu(ids: Ids, menu: PermissionMenu) {
  const others = without(ids, idsOf([menu]))
  return isComplete([menu], ids) ? others : [...others, ...idsOf([menu])]
}

export function toggleChild(ids: Ids, menu: PermissionMenu, child: PermissionMenu) {
  const changed = holds(ids, child) ? without(ids, [child.id]) : [...ids, child.id]
  return [...without(changed, [menu.id]), ...(checkedNum(menu, changed) > 0 ? [menu.id] : [])]
}
