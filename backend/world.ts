import { type Random, seeded } from './random'

export type Deployment = 'public' | 'private'

/** For whom a world is made; the last digit of their number decides. */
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

export interface OrganizationNode {
  organizationId: number
  organizationName: string
  organizationType: 1 | 2
  organizationLevel: number
  companyId: number
  companyName: string
  parentId?: number
}

/** A person who can log in. What they may do where is said by their accounts (`records/accounts.ts`). */
export interface Login {
  world: World
  mobile: string
  password: string
  /** The organizations last logged into, newest first. */
  recentIds: number[]
  /** How often the roles or the range of one of their accounts have changed. */
  rightsChanges: number
}

/** Those of a whole deployment, by number. */
export type Logins = Map<string, Login>

/** All that one number sees, and the accounts made from it. No two worlds share a record, so tests run side by side. */
export interface World {
  persona: Persona
  /** The number for which it was made. */
  mobile: string
  /** When the world was made; its records are dated back from here. */
  createdAt: number
  organizations: OrganizationNode[]
  logins: Logins
}

export const FIRST_PASSWORD = 'quell2026'

interface Branch {
  id: number
  name: string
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
    }
    return [node, ...(branch.below ?? []).flatMap((child) => nodes(child, level + 1, node))]
  }
  return nodes(top, 1)
}

function organizationsOf(persona: Persona, deployment: Deployment): OrganizationNode[] {
  if (deployment === 'private') return company(30, '北辰智能零售', { id: 3000, name: '北辰机场店' })
  switch (persona) {
    case 'group':
      return [
        ...company(12, '云栖智售', {
          id: 1200,
          name: '云栖智售总部',
          below: [
            { id: 1210, name: '华东大区', below: [{ id: 1211, name: '西湖便利' }] },
            { id: 1220, name: '滨江鲜食' },
          ],
        }),
        ...company(7, '青禾零售', {
          id: 700,
          name: '青禾零售总部',
          below: [
            { id: 710, name: '青禾校园店' },
            { id: 720, name: '青禾社区店' },
          ],
        }),
      ]
    case 'staff':
      return company(20, '晨光零售', {
        id: 2090,
        name: '晨光零售总部',
        below: [{ id: 2030, name: '晨光园区店' }],
      })
    case 'busy':
      return company(21, '万家优选', { id: 2100, name: '万家优选便利' })
    default:
      return company(20, '晨光零售', { id: 2000, name: '晨光便利' })
  }
}

/** Every kind of record that `perWorld` has declared. */
const kinds: ((world: World) => unknown)[] = []

/** Nothing for a number that the deployment doesn't know. */
export function createWorld(mobile: string, deployment: Deployment, logins: Logins = new Map()): World | undefined {
  if (!/^138\d{8}$/.test(mobile)) return undefined
  const persona = personas[mobile.slice(-1)] ?? 'merchant'
  const known = deployment === 'private' ? persona === 'guest' || persona === 'insider' : persona !== 'insider'
  if (!known) return undefined
  const organizations = organizationsOf(persona, deployment)
  const world: World = { persona, mobile, createdAt: Date.now(), organizations, logins }
  const recentIds = persona === 'group' ? [1211, 1200] : []
  logins.set(mobile, { world, mobile, password: FIRST_PASSWORD, recentIds, rightsChanges: 0 })
  for (const seed of kinds) seed(world)
  return world
}

/**
 * One kind of record of a world. All kinds are made with the world, before any call can change what they are made
 * from; one may read another meanwhile. Each has its own seed, so adding one changes no other, and numbers with the
 * same last digit start alike.
 */
export function perWorld<T>(name: string, make: (world: World, random: Random) => T): (world: World) => T {
  const made = new WeakMap<World, T>()
  function recordsOf(world: World) {
    if (!made.has(world)) made.set(world, make(world, seeded(`${name}:${world.persona}`)))
    return made.get(world) as T
  }
  kinds.push(recordsOf)
  return recordsOf
}

export const nextId = (taken: number[]) => taken.reduce((highest, id) => Math.max(highest, id), 0) + 1

/** The organization and all below it. */
export function subtree(world: World, top: OrganizationNode): OrganizationNode[] {
  const children = world.organizations.filter((node) => node.parentId === top.organizationId)
  return [top, ...children.flatMap((child) => subtree(world, child))]
}

/** Whether one organization is the other, or lies anywhere below it. */
export function isWithin(world: World, organizationId: number | undefined, topId: number): boolean {
  const node = world.organizations.find((each) => each.organizationId === organizationId)
  return !!node && (node.organizationId === topId || isWithin(world, node.parentId, topId))
}

export const isMerchant = (node: OrganizationNode) => node.organizationType === 2
