import type { Context } from 'hono'
import type { PasswordReset, PasswordSecurity } from '../../../src/api/login'
import { checkPasswordStrength } from '../../../src/utils/patterns'
import { apiConfig, area, done, type Env, ok, Refusal, signedIn } from '../../http'
import type { Login } from '../../world'

const { app } = apiConfig

/** No message is sent from here, so every code is this one. It still has to be asked for. */
const LOCAL_CODE = '123456'
const CODE_LIFE = 5 * 60_000
const CODE_TRIES = 5
/** A little under the app's countdown, which starts before the call arrives. */
const RESEND_PAUSE = 55_000
const DAY = 24 * 3600_000
const PASSWORD_DAYS = 180
const WEAK_DAYS = 3

interface PasswordState {
  isOwn: boolean
  setAt: number
  weakSince?: number
  code?: { sentAt: number; triesLeft: number }
}

const states = new WeakMap<Login, PasswordState>()

function stateOf(login: Login): PasswordState {
  const { world } = login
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
    stateOf(signedIn(c)).weakSince ??= Date.now()
    return done(c)
  })
  .get(`${app}/userApp/sendVerificationCode`, (c) => {
    const state = stateOf(loginNamed(c, c.req.query('mobile')))
    if (state.code && Date.now() < state.code.sentAt + RESEND_PAUSE)
      throw new Refusal(201, '验证码发送过于频繁，请稍后再试')
    state.code = { sentAt: Date.now(), triesLeft: CODE_TRIES }
    return done(c)
  })
  .put(`${app}/userApp/resetPwd`, async (c) => {
    const { mobile, password = '', code } = await c.req.json<Partial<PasswordReset>>()
    const login = loginNamed(c, mobile)
    const state = stateOf(login)
    if (password.length < 8 || password.length > 18 || checkPasswordStrength(password) === 'lower')
      throw new Refusal(201, '密码须为8-18位，且至少含数字、字母、特殊符号中的两种')
    if (!state.code?.triesLeft || Date.now() > state.code.sentAt + CODE_LIFE)
      throw new Refusal(201, '验证码已失效，请重新获取')
    // Every try counts, or a code would let its holder guess the old password without end.
    state.code.triesLeft--
    if (code !== LOCAL_CODE) throw new Refusal(201, '验证码错误')
    if (password === login.password) throw new Refusal(201, '新密码不能与原密码相同')
    login.password = password
    Object.assign(state, { isOwn: true, setAt: Date.now(), weakSince: undefined, code: undefined })
    return done(c)
  })
