import { type Context, Hono } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import { grants, type PermissionKey } from '../src/utils/permissionTable'
import type { PageResult } from '../src/utils/records'
import { type OrganizationNode, type Role, subtree, type World } from './world'

export { apiConfig } from '../src/utils/apiConfig'

export interface Env {
  Variables: {
    /** The world of a login name on this deployment, if it has one. */
    worldOf: (mobile: string) => World | undefined
    /** The world of the access token, if a valid one was sent. */
    tokenWorld?: World
  }
}

/** The calls of one business area; `server.ts` mounts it on both deployments. */
export const area = () => new Hono<Env>()

/** Thrown anywhere below a handler, it becomes the reply. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
    readonly status: ContentfulStatusCode = 200,
  ) {
    super(message)
  }
}

/** Name the type of `src/api` that the data has, so that both sides break together. */
export const ok = <T>(c: Context, data: NoInfer<T>) => c.json({ code: 200, message: '操作成功', data })
export const done = (c: Context) => ok<null>(c, null)

/** For the few calls that come before an organization is chosen. */
export function signedIn(c: Context<Env>): World {
  const world = c.get('tokenWorld')
  if (!world) throw new Refusal(401, '访问令牌无效或已过期', 401)
  return world
}

export interface Caller {
  world: World
  /** The organization named in the headers. */
  organization: OrganizationNode
  role: Role
  /** Whether records of that organization are the caller's to see. */
  sees(organizationId: number): boolean
}

/** Who calls, for which organization. With keys, the caller's role must grant at least one of them. */
export function caller(c: Context<Env>, ...anyOf: PermissionKey[]): Caller {
  const world = signedIn(c)
  const organization = world.organizations.find(
    ({ organizationId, companyId }) =>
      String(organizationId) === c.req.header('x-organization-header') &&
      String(companyId) === c.req.header('x-company-header'),
  )
  const role = organization?.role
  if (!organization || !role) throw new Refusal(403, '无权访问该组织')
  if (anyOf.length > 0 && !anyOf.some((key) => grants(role.permissions, key))) throw new Refusal(403, '没有权限')
  const visible = new Set(subtree(world, organization).map((node) => node.organizationId))
  return { world, organization, role, sees: (organizationId) => visible.has(organizationId) }
}

export function paged<T>(rows: T[], query: { pageNum?: number | string; pageSize?: number | string }): PageResult<T> {
  const size = Number(query.pageSize) || 20
  const start = ((Number(query.pageNum) || 1) - 1) * size
  return { records: rows.slice(start, start + size), total: rows.length, pages: Math.ceil(rows.length / size) }
}

/** The full address of something that the local back end serves outside the services, such as a picture. */
export const localUrl = (c: Context, path: string) => `${new URL(c.req.url).origin}/local${path}`
