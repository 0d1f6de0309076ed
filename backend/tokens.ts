/*
 * Issues, checks and ends the token pairs of one deployment, all held in a map keyed by access
 * token. The middleware must run before the areas' handlers, since it puts the login of a valid
 * token into the context; a call without one passes through with no login set. Password and
 * refresh grants both end in a new pair.
 */
import { randomUUID } from 'node:crypto'
import { PASSWORD_GRANT, REFRESH_GRANT } from '../src/utils/apiConfig'
import type { TokenPair } from '../src/utils/records'
import { apiConfig, area, done, ok, Refusal } from './http'
import { enabledAccounts } from './records/accounts'
import type { Login } from './world'

export const CLIENT = `Basic ${btoa('quellmark-local:local-back-end-only')}`
const ACCESS_SECONDS = 1800
const REFRESH_SECONDS = 7 * 24 * 3600

interface Grant extends TokenPair {
  login: Login
  issuedAt: number
  /** A grant ends with the password that it was given for. */
  password: string
  /** The login's number of changes by then. After a further one, only logging in anew helps. */
  rightsChanges: number
}

/**
 * Compared by identity: a number whose world was dropped may have a new login by now, and old
 * tokens must not reach it.
 */
const isForgotten = (login: Login) => login.world.logins.get(login.mobile) !== login
const hasOldRights = ({ rightsChanges, login }: Grant) => rightsChanges !== login.rightsChanges
const mayEnter = (login: Login) => !isForgotten(login) && enabledAccounts(login).length > 0

/** One deployment's token endpoint; it also tells every later handler whose token a call carries. */
export function tokens() {
  const grants = new Map<string, Grant>()
  const within = (grant: Grant, seconds: number) =>
    grant.password === grant.login.password && mayEnter(grant.login) && Date.now() < grant.issuedAt + seconds * 1000
  const bearer = (header = '') => header.replace(/^Bearer /, '')

  function issue(login: Login): TokenPair {
    // Grants hold their login and so its whole world in memory; this lets dropped worlds go.
    // Merely expired access tokens stay, because their refresh token works for longer.
    for (const [token, grant] of grants) if (isForgotten(grant.login)) grants.delete(token)
    const pair = { access_token: randomUUID(), refresh_token: randomUUID(), expires_in: ACCESS_SECONDS }
    const { password, rightsChanges } = login
    grants.set(pair.access_token, { ...pair, login, issuedAt: Date.now(), password, rightsChanges })
    return pair
  }

  /** A refresh token works once, and ends the access token that came with it. */
  function redeem(refreshToken: string | null, login: Login | undefined): Login {
    // The refresh call has to name the same number as the grant; an unknown number gives no login
    // and so matches nothing.
    const grant = [...grants.values()].find((each) => each.refresh_token === refreshToken && each.login === login)
    // Changed rights only flag an access token, but they refuse a refresh.
    if (!grant || !within(grant, REFRESH_SECONDS) || hasOldRights(grant))
      throw new Refusal(401, 'refresh_token无效', 401)
    grants.delete(grant.access_token)
    return grant.login
  }

  return area()
    .use(async (c, next) => {
      const grant = grants.get(bearer(c.req.header('Authorization')))
      if (grant && within(grant, ACCESS_SECONDS)) {
        c.set('tokenLogin', grant.login)
        c.set('hasOldRights', hasOldRights(grant))
      }
      await next()
    })
    .post(`${apiConfig.uaa}/oauth/token`, async (c) => {
      if (c.req.header('Authorization') !== CLIENT) throw new Refusal(401, '客户端认证失败', 401)
      const form = new URLSearchParams(await c.req.text())
      const login = c.get('loginOf')(form.get('username') ?? '')
      switch (form.get('grant_type')) {
        case PASSWORD_GRANT:
          // An unknown number has no login, so it fails here with the same reply as a wrong
          // password.
          if (login?.password !== form.get('password')) throw new Refusal(201, '用户名或密码错误', 400)
          if (!mayEnter(login)) throw new Refusal(201, '账号已被禁用或删除', 400)
          return ok<TokenPair>(c, issue(login))
        case REFRESH_GRANT:
          return ok<TokenPair>(c, issue(redeem(form.get('refresh_token'), login)))
        default:
          throw new Refusal(201, '不支持的授权类型', 400)
      }
    })
    .post(`${apiConfig.uaa}/oauth/remove/token`, (c) => {
      // The refresh token goes with the grant. An unknown token deletes nothing and is still
      // answered as done.
      grants.delete(bearer(c.req.header('Authorization')))
      return done(c)
    })
}
