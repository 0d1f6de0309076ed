import { ALL_RIGHTS, type PermissionKey, permissionTable } from '../../src/utils/permissionTable'
import { Refusal } from '../refusal'
import {
  FIRST_PASSWORD,
  isMerchant,
  type Login,
  nextId,
  type OrganizationNode,
  type Persona,
  perWorld,
  subtree,
  type World,
} from '../world'
import { codesOfMenus, rightsWithin } from './menus'

export interface Role {
  roleId: number
  /** Who made it. The default roles have no maker, and are everybody's. */
  organizationId?: number
  /** The organizations below its maker that may use it too. */
  appliedTo: number[]
  roleName: string
  roleDesc: string
  authRole: string
  /** In milliseconds. */
  createTime: number
  /** Values of the app's `permissionTable`. */
  permissions: string[]
}

/** Whose cabinets an account may see. The first two are for accounts of an organization, the rest for a merchant's. */
export interface Range {
  type: 'ALL_ORGANIZATION' | 'PART_ORGANIZATION' | 'ALL_MACHINE' | 'PART_MACHINE' | 'PART_MACHINE_GROUP'
  /** Of organizations, cabinets or line groups, as the type says; empty for all. */
  ids: number[]
}

/** A person's place in one organization, from which they may also work in those below it. */
export interface Account {
  userId: number
  organizationId: number
  /** Names its `Login`, which the person's accounts in other organizations share. */
  mobile: string
  /** The country of the number: "CN", "HK" … */
  area: string
  nickName: string
  email: string
  remark?: string
  userStatus: 'ENABLED' | 'DISABLED'
  roleIds: number[]
  range: Range
}

export const roleIds = { administrator: 1, manager: 2, replenisher: 3, supervisor: 4, accountant: 5 }

const rights = (keys: PermissionKey[]) => keys.map((key) => permissionTable[key])
const allKeys = Object.keys(permissionTable) as PermissionKey[]

type SeededRole = Omit<Role, 'appliedTo' | 'createTime'> & Partial<Role>

const defaultRoles: SeededRole[] = [
  {
    roleId: roleIds.administrator,
    roleName: '系统管理员',
    roleDesc: '拥有所在组织的全部权限',
    authRole: 'ROLE_ADMIN',
    permissions: [ALL_RIGHTS],
  },
  {
    roleId: roleIds.manager,
    roleName: '运营主管',
    roleDesc: '除财务、账号与组织之外的全部权限',
    authRole: 'ROLE_MANAGER',
    permissions: rights(allKeys.filter((key) => !/^(account|cash|capital)_|organization/.test(key))),
  },
  {
    roleId: roleIds.replenisher,
    roleName: '补货员',
    roleDesc: '到柜配货与盘点',
    authRole: 'ROLE_REPLENISHER',
    permissions: rights([
      'scan_code_replenish',
      'scan_code_inventory',
      'picking_list',
      'picking_list_detail',
      'tallying_record',
      'index_stock',
      'index_machine_data',
    ]),
  },
]

/** What a world's first organization has made, if there is one; the first role is handed down to those under it. */
function madeRoles({ organizations }: World): SeededRole[] {
  const organizationId = organizations.find((node) => !isMerchant(node))?.organizationId
  if (!organizationId) return []
  return [
    {
      roleId: roleIds.supervisor,
      organizationId,
      appliedTo: organizations.flatMap((node) => (node.parentId === organizationId ? node.organizationId : [])),
      roleName: '区域督导',
      roleDesc: '巡查货柜，处理客诉',
      authRole: 'ROLE_SUPERVISOR',
      permissions: codesOfMenus([201, 1003, 1100, 1101, 1200, 1203]),
    },
    {
      roleId: roleIds.accountant,
      organizationId,
      roleName: '财务专员',
      roleDesc: '对账、提现与缴费',
      authRole: 'ROLE_ACCOUNTANT',
      permissions: codesOfMenus([501, 1601, 1602]),
    },
  ]
}

/** Change and delete them in place. */
export const rolesOf = perWorld('roles', (world): Role[] =>
  [...defaultRoles, ...madeRoles(world)].map((role) => ({
    appliedTo: [],
    createTime: world.createdAt - (400 - 60 * role.roleId) * 86_400_000,
    ...structuredClone(role),
  })),
)

/** Those that may be given to an account from within that organization. */
export const rolesOffered = (world: World, organizationId: number) =>
  rolesOf(world).filter(
    (role) => (role.organizationId ?? organizationId) === organizationId || role.appliedTo.includes(organizationId),
  )

/** What the person for whom a world is made is in which organization, if the world has it. */
const firstRoles: Record<number, number | undefined> = {
  700: roleIds.manager,
  1200: roleIds.administrator,
  2000: roleIds.administrator,
  2030: roleIds.replenisher,
  2100: roleIds.administrator,
  3000: roleIds.administrator,
}
const nickNames: Partial<Record<Persona, string>> = { group: '周敏', staff: '赵小川', busy: '孙立' }

/** What an account needs to be made; without a range it sees all. */
type NewAccount = Pick<Account, 'mobile' | 'nickName' | 'roleIds'> & Partial<Pick<Account, 'area' | 'email' | 'range'>>

function newAccount(userId: number, organization: OrganizationNode, fields: NewAccount): Account {
  const all: Range = { type: isMerchant(organization) ? 'ALL_MACHINE' : 'ALL_ORGANIZATION', ids: [] }
  const { area = 'CN', email = '', range = all } = fields
  return { ...fields, userId, organizationId: organization.organizationId, area, email, range, userStatus: 'ENABLED' }
}

/** Change and delete them in place; it holds from the next call on. A phone tells users apart by id, so no two worlds share one. */
export const accountsOf = perWorld('accounts', ({ organizations, mobile, persona }) =>
  organizations.flatMap((organization, index) => {
    const roleId = firstRoles[organization.organizationId]
    if (!roleId) return []
    const fields = { mobile, nickName: nickNames[persona] ?? '林晓', roleIds: [roleId] }
    return [newAccount(Number(mobile.slice(3)) * 10_000 + index, organization, fields)]
  }),
)

/** No two accounts share an address. `userId` is the account that wants it, if that exists already. */
export function refuseTakenEmail(world: World, email: string, userId?: number) {
  const plain = (address: string) => address.trim().toLowerCase()
  const isTaken = accountsOf(world).some((each) => each.userId !== userId && plain(each.email) === plain(email))
  if (email && isTaken) throw new Refusal(400, '该邮箱已被使用')
}

/** A number has one account in an organization, and none in another world. */
export function refuseTakenMobile(world: World, mobile: string, organizationId?: number) {
  const isElsewhere = (world.logins.get(mobile)?.world ?? world) !== world
  if (isElsewhere || accountsOf(world).some((each) => each.mobile === mobile && each.organizationId === organizationId))
    throw new Refusal(400, '该手机号已被注册')
}

/** The mainland's numbers all start with the same password; any other starts with its own last six digits. */
export const firstPasswordOf = ({ area, mobile }: Account) => (area === 'CN' ? FIRST_PASSWORD : mobile.slice(-6))

/**
 * The account can log in at once. A number belongs to one world of the deployment, so the numbers of seeded accounts
 * are made from `world.mobile`.
 */
export function addAccount(world: World, organization: OrganizationNode, fields: NewAccount): Account {
  const accounts = accountsOf(world)
  const userId = nextId(accounts.map((each) => each.userId))
  const account = newAccount(userId, organization, fields)
  const { mobile, organizationId } = account
  refuseTakenMobile(world, mobile, organizationId)
  refuseTakenEmail(world, account.email)
  const password = firstPasswordOf(account)
  if (!accounts.some((each) => each.mobile === mobile))
    world.logins.set(mobile, { world, mobile, password, recentIds: [], rightsChanges: 0 })
  accounts.push(account)
  return account
}

export const enabledAccounts = ({ world, mobile }: Login) =>
  accountsOf(world).filter((account) => account.mobile === mobile && account.userStatus === 'ENABLED')

export function inRange(
  { type, ids }: Range,
  cabinet: { organizationId: number; machineId: number; groupIds: number[] },
) {
  if (type === 'PART_ORGANIZATION') return ids.includes(cabinet.organizationId)
  if (type === 'PART_MACHINE') return ids.includes(cabinet.machineId)
  return type !== 'PART_MACHINE_GROUP' || cabinet.groupIds.some((groupId) => ids.includes(groupId))
}

export interface Caller {
  world: World
  /** The organization that is being worked in: the account's own, or one below it. */
  organization: OrganizationNode
  account: Account
  roles: Role[]
  /** Those of all the roles together, as far as the organization has them. */
  permissions: string[]
  /** Whether records of that organization are the caller's to see. For a cabinet's records see `seesAtCabinet`. */
  sees(organizationId: number): boolean
}

const covers = ({ organizationId: own, range }: Account, organizationId: number) =>
  organizationId === own || range.type !== 'PART_ORGANIZATION' || range.ids.includes(organizationId)

/** The account in that organization, or else in the nearest one above it. */
function accountFor(login: Login, organization: OrganizationNode, at = organization): Account | undefined {
  const { organizationId } = organization
  const found = enabledAccounts(login).find(
    (account) => account.organizationId === at.organizationId && covers(account, organizationId),
  )
  if (found) return found
  const parent = login.world.organizations.find((node) => node.organizationId === at.parentId)
  return parent && accountFor(login, organization, parent)
}

/** What a person is in an organization; nothing if they may not work there. */
export function callerIn(login: Login, organization: OrganizationNode): Caller | undefined {
  const { world } = login
  const account = accountFor(login, organization)
  if (!account) return undefined
  const roles = rolesOf(world).filter(({ roleId }) => account.roleIds.includes(roleId))
  const permissions = rightsWithin(world, organization, [...new Set(roles.flatMap((role) => role.permissions))])
  const below = subtree(world, organization).map((node) => node.organizationId)
  const visible = new Set(below.filter((organizationId) => covers(account, organizationId)))
  return { world, organization, account, roles, permissions, sees: (organizationId) => visible.has(organizationId) }
}

/** The organization that a call names: the caller's own, or one below it within their range. */
export function organizationOf({ world, sees }: Caller, organizationId?: number | string): OrganizationNode {
  const found = world.organizations.find((node) => String(node.organizationId) === String(organizationId))
  if (!found || !sees(found.organizationId)) throw new Refusal(403, '无权访问该组织')
  return found
}
