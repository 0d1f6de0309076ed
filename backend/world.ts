import { ALL_RIGHTS, type PermissionKey, permissionTable } from '../src/utils/permissionTable'
import { type Random, seeded } from './random'

export type Deployment = 'public' | 'private'

/** Who an account is; the last digit of its number decides. */
export type Persona = 'merchant' | 'group' | 'staff' | 'busy' | 'guest' | 'newcomer' | 'careless' | 'insider' | 'debtor'

const personas: Record<string, Persona> = {
  2: 'group',
  3: 'staff',
  4: 'busy',
  5: 'guest',
  6: 'newcomer',
  7: 'careless',
  8: 'insider',
  9: 'debtor',
}

export interface Role {
  name: string
  authRole: string
  permissions: string[]
}

export interface OrganizationNode {
  organizationId: number
  organizationName: string
  organizationType: 1 | 2
  organizationLevel: number
  companyId: number
  companyName: string
  parentId?: number
  /** What the account is here; without a role the organization isn't the account's. */
  role?: Role
}

/** All that one account sees. No two accounts share anything, so tests can run side by side. */
export interface World {
  persona: Persona
  mobile: string
  nickName: string
  password: string
  /** When the world was made; its records are dated back from here. */
  createdAt: number
  organizations: OrganizationNode[]
  /** The organizations last logged into, newest first. */
  recentIds: number[]
}

export const FIRST_PASSWORD = 'quell2026'

const role = (name: string, authRole: string, keys: PermissionKey[]): Role => ({
  name,
  authRole,
  permissions: keys.map((key) => permissionTable[key]),
})

const administrator: Role = { name: '系统管理员', authRole: 'ROLE_ADMIN', permissions: [ALL_RIGHTS] }
const manager = role(
  '运营主管',
  'ROLE_MANAGER',
  (Object.keys(permissionTable) as PermissionKey[]).filter((key) => !/^(account|cash|capital)_|organization/.test(key)),
)
const replenisher = role('补货员', 'ROLE_REPLENISHER', [
  'scan_code_replenish',
  'scan_code_inventory',
  'picking_list',
  'picking_list_detail',
  'tallying_record',
  'index_stock',
  'index_machine_data',
])

interface Branch {
  id: number
  name: string
  role?: Role
  /** A branch without this is a merchant. */
  below?: Branch[]
}

function company(companyId: number, companyName: string, top: Branch): OrganizationNode[] {
  const nodes = (branch: Branch, level: number, parent?: OrganizationNode): OrganizationNode[] => {
    const node: OrganizationNode = {
      organizationId: branch.id,
      organizationName: branch.name,
      organizationType: branch.below ? 1 : 2,
      organizationLevel: level,
      companyId,
      companyName,
      parentId: parent?.organizationId,
      role: branch.role ?? parent?.role,
    }
    return [node, ...(branch.below ?? []).flatMap((child) => nodes(child, level + 1, node))]
  }
  return nodes(top, 1)
}

function organizationsOf(persona: Persona, deployment: Deployment): OrganizationNode[] {
  if (deployment === 'private')
    return company(30, '北辰智能零售', { id: 3000, name: '北辰机场店', role: administrator })
  switch (persona) {
    case 'group':
      return [
        ...company(12, '云栖智售', {
          id: 1200,
          name: '云栖智售总部',
          role: administrator,
          below: [
            { id: 1210, name: '华东大区', below: [{ id: 1211, name: '西湖便利' }] },
            { id: 1220, name: '滨江鲜食' },
          ],
        }),
        ...company(7, '青禾零售', {
          id: 700,
          name: '青禾零售总部',
          role: manager,
          below: [{ id: 710, name: '青禾校园店' }],
        }),
      ]
    case 'staff':
      return company(20, '晨光零售', {
        id: 2090,
        name: '晨光零售总部',
        below: [{ id: 2030, name: '晨光园区店', role: replenisher }],
      })
    case 'busy':
      return company(21, '万家优选', { id: 2100, name: '万家优选便利', role: administrator })
    default:
      return company(20, '晨光零售', { id: 2000, name: '晨光便利', role: administrator })
  }
}

const nickNames: Partial<Record<Persona, string>> = { group: '周敏', staff: '赵小川', busy: '孙立' }

/** Nothing for a number that the deployment doesn't know. */
export function createWorld(mobile: string, deployment: Deployment): World | undefined {
  if (!/^138\d{8}$/.test(mobile)) return undefined
  const persona = personas[mobile.slice(-1)] ?? 'merchant'
  const known = deployment === 'private' ? persona === 'guest' || persona === 'insider' : persona !== 'insider'
  if (!known) return undefined
  return {
    persona,
    mobile,
    nickName: nickNames[persona] ?? '林晓',
    password: FIRST_PASSWORD,
    createdAt: Date.now(),
    organizations: organizationsOf(persona, deployment),
    recentIds: persona === 'group' ? [1211, 1200] : [],
  }
}

/**
 * One kind of record of a world, made when it is first asked for and kept from then on.
 * Each kind has its own seed, so adding one changes no other; accounts with the same last digit start alike.
 */
export function perWorld<T>(name: string, make: (world: World, random: Random) => T): (world: World) => T {
  const made = new WeakMap<World, T>()
  return (world) => {
    if (!made.has(world)) made.set(world, make(world, seeded(`${name}:${world.persona}`)))
    return made.get(world) as T
  }
}

/** The organization and all below it. */
export function subtree(world: World, top: OrganizationNode): OrganizationNode[] {
  const children = world.organizations.filter((node) => node.parentId === top.organizationId)
  return [top, ...children.flatMap((child) => subtree(world, child))]
}

export const isMerchant = (node: OrganizationNode) => node.organizationType === 2
