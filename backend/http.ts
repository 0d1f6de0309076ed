import { type Context, Hono } from 'hono'
import { grants, type PermissionKey } from '../src/utils/permissionTable'
import { type Caller, callerIn } from './records/accounts'
import { Refusal } from './refusal'
import type { Login } from './world'

export { apiConfig } from '../src/utils/apiConfig'
export { type Caller, Refusal }

export interface Env {
  Variables: {
    /** Who has that number on this deployment, if anybody. */
    loginOf: (mobile: string) => Login | undefined
    /** Whose access token was sent, if it is valid. */
    tokenLogin?: Login
    /** The token is from before their rights changed. */
    hasOldRights?: boolean
  }
}

/** Exported as `calls` by a file below `areas/`, it is answered by both deployments. */
export const area = () => new Hono<Env>()

/** Name the type of `src/api` that the data has, so that both sides break together. */
export const ok = <T>(c: Context, data: NoInfer<T>) => c.json({ code: 200, message: '操作成功', data })
export const done = (c: Context) => ok<null>(c, null)

/** For the few calls that come before an organization is chosen. */
export function signedIn(c: Context<Env>): Login {
  const login = c.get('tokenLogin')
  if (!login) throw new Refusal(401, '访问令牌无效或已过期', 401)
  if (c.get('hasOldRights')) throw new Refusal(406, '权限变更，请重新登录')
  return login
}

/** Who calls, for the organization named in the headers. With keys, their roles must grant at least one of them. */
export function caller(c: Context<Env>, ...anyOf: PermissionKey[]): Caller {
  const login = signedIn(c)
  const organization = login.world.organizations.find(
    ({ organizationId, companyId }) =>
      String(organizationId) === c.req.header('x-organization-header') &&
      String(companyId) === c.req.header('x-company-header'),
  )
  const who = organization && callerIn(login, organization)
  if (!who) throw new Refusal(403, '无权访问该组织')
  if (anyOf.length > 0 && !anyOf.some((key) => grants(who.permissions, key))) throw new Refusal(403, '没有权限')
  return who
}

export function paged<T>(rows: T[], query: { pageNum?: number | string; pageSize?: number | string }) {
  const size = Number(query.pageSize) || 20
  const start = ((Number(query.pageNum) || 1) - 1) * size
  return { records: rows.slice(start, start + size), total: rows.length, pages: Math.ceil(rows.length / size) }
}

/** The full address of something that the local back end serves outside the services, such as a picture. */
export const localUrl = (c: Context, path: string) => `${new URL(c.req.url).origin}/local${path}`
