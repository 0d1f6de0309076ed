import type { Context } from 'hono'
import type { PermissionKey } from '../../../src/utils/permissionTable'
import { caller, type Env, Refusal } from '../../http'

/** For a call that names an organization: money is shown to nobody but its owner. */
export function owner(c: Context<Env>, organizationId: unknown, ...anyOf: PermissionKey[]) {
  const who = caller(c, ...anyOf)
  if (String(organizationId) !== String(who.organization.organizationId)) throw new Refusal(403, '无权访问该组织')
  return who
}

/** A day of a request, which is compared as text. */
export function dateOf(given: unknown) {
  if (typeof given !== 'string' || !/^\d{4}-\d\d-\d\d$/.test(given)) throw new Refusal(400, '日期格式不正确')
  return given
}

/** The test for a request's period of milliseconds. */
export function periodOf({ startTime, endTime }: { startTime?: unknown; endTime?: unknown }) {
  if (typeof startTime !== 'number' || typeof endTime !== 'number') throw new Refusal(400, '时间格式不正确')
  return (time: number) => time >= startTime && time <= endTime
}
