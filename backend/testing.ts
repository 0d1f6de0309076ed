/*
 * Lets tests drive the whole back end in memory, without opening a port. It gets a token through
 * the real token endpoint, then hands back request helpers that carry it, beside the caller's
 * records, so a test can compare replies with the world behind them.
 */
import { apiConfig, PASSWORD_GRANT } from '../src/utils/apiConfig'
import { callerIn } from './records/accounts'
import { createBackEnd } from './server'
import { CLIENT } from './tokens'
import { FIRST_PASSWORD, type Logins } from './world'

/**
 * Logs in as the app does, for a test of calls. The world is a fresh one, unless its `logins` are given;
 * `who` is the way to its records.
 */
export async function signIn(
  mobile: string,
  organizationId: number,
  { logins = new Map(), password = FIRST_PASSWORD }: { logins?: Logins; password?: string } = {},
) {
  const backEnd = createBackEnd(logins)
  const granted = await backEnd.request(`${apiConfig.uaa}/oauth/token`, {
    method: 'POST',
    headers: { Authorization: CLIENT },
    body: new URLSearchParams({ username: mobile, password, grant_type: PASSWORD_GRANT }),
  })
  const { data, message } = await granted.json()
  // The token request itself fills the map, as the first mention of a number makes its world;
  // looked up earlier, the login could be missing.
  const login = logins.get(mobile)
  if (!data || !login) throw new Error(message)
  const organization = login.world.organizations.find((node) => node.organizationId === organizationId)
  const who = organization && callerIn(login, organization)
  if (!who) throw new Error(`${mobile} can't work in ${organizationId}`)

  const headers = {
    Authorization: `Bearer ${data.access_token}`,
    'x-company-header': String(who.organization.companyId),
    'x-organization-header': String(organizationId),
  }
  // Without a body, JSON.stringify gives undefined, so a GET is sent with none.
  const call = async (method: string, address: string, body?: unknown) =>
    (await backEnd.request(address, { method, headers, body: JSON.stringify(body) })).json()
  return {
    who,
    call,
    get: (address: string) => call('GET', address),
    post: (address: string, body: unknown = {}) => call('POST', address, body),
  }
}
