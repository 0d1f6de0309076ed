/*
 * Tests logging in and entering an organization with the token that this gives. The helpers chain
 * up: logIn gets tokens through grant, and enter uses an access token against a company, an
 * organization and a deployment. All tests share one back end but log in afresh, so none depends
 * on another's tokens.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { apiConfig, PASSWORD_GRANT, REFRESH_GRANT } from '../../../src/utils/apiConfig'
import { createBackEnd } from '../../server'
import { CLIENT } from '../../tokens'
import { FIRST_PASSWORD } from '../../world'

const backEnd = createBackEnd()
const username = '13800000003'

async function post(path: string, headers: Record<string, string>, body?: URLSearchParams) {
  return (await backEnd.request(path, { method: 'POST', headers, body })).json()
}

const grant = (fields: Record<string, string>) =>
  post(`${apiConfig.uaa}/oauth/token`, { Authorization: CLIENT }, new URLSearchParams({ username, ...fields }))
const logIn = async () => (await grant({ grant_type: PASSWORD_GRANT, password: FIRST_PASSWORD })).data

/**
 * The defaults are the account's own company and organization, so a case names only what differs.
 */
const enter = (token: string, { company = '20', organization = '2030', base = '' } = {}) =>
  post(`${base}${apiConfig.app}/userApp/loginOrganization`, {
    Authorization: `Bearer ${token}`,
    'x-company-header': company,
    'x-organization-header': organization,
  })

afterEach(() => vi.useRealTimers())

test.each([
  ['its own organization', {}, 200],
  ['the organization above its own', { organization: '2090' }, 403],
  ['its own organization in another company', { company: '12' }, 403],
  ['the other deployment', { base: '/private' }, 401],
])('a token used for %s', async (_, where, code) => {
  // The code is read from the answer's body, not from the HTTP status.
  expect(await enter((await logIn()).access_token, where)).toMatchObject({ code })
})

test('an access token expires, and its refresh token works once', async () => {
  const first = await logIn()
  // expires_in is in seconds and the clock in milliseconds. This moves Date alone, to the moment
  // of expiry, and it stays there for the refresh below.
  vi.setSystemTime(Date.now() + first.expires_in * 1000)
  expect(await enter(first.access_token)).toMatchObject({ code: 401 })

  const refresh = () => grant({ grant_type: REFRESH_GRANT, refresh_token: first.refresh_token })
  expect(await enter((await refresh()).data.access_token)).toMatchObject({ code: 200 })
  // The same refresh token a second time.
  expect(await refresh()).toMatchObject({ code: 401 })
})
