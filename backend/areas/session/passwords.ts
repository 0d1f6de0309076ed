/*
 * Tells how old and how strong a login's password is, and resets a password by a texted code. What
 * is known of a password beyond its text sits in `states`, made by stateOf on first use and
 * changed in place afterwards. A reset goes through its checks first, then changes the login and
 * its state, and uses up the code last.
 */
import type { Context } from 'hono'
import type { PasswordReset, PasswordSecurity } from '../../../src/api/session/login'
import { checkPasswordStrength } from '../../../src/utils/patterns'
import { apiConfig, area, done, type Env, ok, Refusal, signedIn } from '../../http'
import { textCodes } from '../../textCodes'
import type { Login } from '../../world'

const { app } = apiConfig

const codes = textCodes('123456')
const DAY = 24 * 3600_000
const PASSWORD_DAYS = 180
const WEAK_DAYS = 3

interface PasswordState {
  isOwn: boolean
  setAt: number
  weakSince?: number
}

/**
 * Held weakly by login, so a state goes when its login is no longer in use.
 */
const states = new WeakMap<Login, PasswordState>()

function stateOf(login: Login): PasswordState {
  const { world } = login
  // The persona belongs to the world's own mobile number; other logins start with a password of
  // their own that is not weak.
  const persona = login.mobile === world.mobile ? world.persona : undefined
  const state = states.get(login) ?? {
    isOwn: persona !== 'newcomer',
    setAt: world.createdAt,
    weakSince: persona === 'careless' ? world.createdAt : undefined,
  }
  states.set(login, state)
  return state
}

const daysSince = (time: number) => Math.floor((Date.now() - time) / DAY)

function loginNamed(c: Context<Env>, mobile = '') {
  const login = c.get('loginOf')(mobile)
  if (!login) throw new Refusal(201, '账号不存在')
  return login
}

export const calls = area()
  .get(`${app}/userApp/getPasswordSecurity`, (c) => {
    const { isOwn, setAt, weakSince } = stateOf(signedIn(c))
    // A password set 45 days ago has 180 - 45 = 135 days left and counts as used for 1 month. Only
    // whole days count, and past the limit the remaining days turn negative.
    return ok<PasswordSecurity>(c, {
      popPasswordModified: true,
      passwordModified: isOwn,
      popPasswordExpire: true,
      passwordRemainDays: PASSWORD_DAYS - daysSince(setAt),
      passwordUsedMonths: Math.floor(daysSince(setAt) / 30),
      popWeakPassword: true,
      passwordStrength: weakSince ? 'WEAK' : 'STRONG',
      weakPasswordRemainDays: weakSince ? WEAK_DAYS - daysSince(weakSince) : null,
    })
  })
  .get(`${app}/userApp/markWeakPassword`, (c) => {
    // Only the first mark sets the time, so marking again does not start the 3 days anew.
    stateOf(signedIn(c)).weakSince ??= Date.now()
    return done(c)
  })
  .get(`${app}/userApp/sendVerificationCode`, (c) => {
    codes.send(loginNamed(c, c.req.query('mobile')))
    return done(c)
  })
  .put(`${app}/userApp/resetPwd`, async (c) => {
    const { mobile, password = '', code } = await c.req.json<Partial<PasswordReset>>()
    const login = loginNamed(c, mobile)
    const state = stateOf(login)
    if (password.length < 8 || password.length > 18 || checkPasswordStrength(password) === 'lower')
      throw new Refusal(201, '密码须为8-18位，且至少含数字、字母、特殊符号中的两种')
    // Comes after the check of the password's form, so a badly formed password does not cost a
    // guess at the code.
    codes.check(login, code)
    if (password === login.password) throw new Refusal(201, '新密码不能与原密码相同')
    login.password = password
    Object.assign(state, { isOwn: true, setAt: Date.now(), weakSince: undefined })
    // Reached only when nothing was refused, so a code outlives a reset that failed on the new
    // password.
    codes.useUp(login)
    return done(c)
  })
