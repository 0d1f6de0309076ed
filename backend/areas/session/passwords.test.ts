/*
 * Tests the reset of a password by a texted code, through requests to a back end of its own for
 * each test. start sets up the back end and a faked clock, ask requests a code and reset tries to
 * use it. The steps within a test build on each other: a code has to survive some refusals and be
 * ended by others.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { PASSWORD_GRANT } from '../../../src/utils/apiConfig'
import { apiConfig } from '../../http'
import { createBackEnd } from '../../server'
import { FIRST_PASSWORD } from '../../world'

const MOBILE = '13800000001'
const [DONE, VOID] = ['操作成功', '验证码已失效，请重新获取']

function start() {
  // Only Date is faked. Real timers keep running, so awaited requests still finish while the tests
  // move the clock.
  vi.useFakeTimers({ toFake: ['Date'] })
  const backEnd = createBackEnd()
  const call = async (path: string, init?: RequestInit) =>
    (await (await backEnd.request(`${apiConfig.app}/userApp/${path}`, init)).json()).message
  // Without changes this is a reset that succeeds once a code has been sent; a test overrides just
  // the field it is about.
  const reset = (change = {}) =>
    call('resetPwd', {
      method: 'PUT',
      body: JSON.stringify({ mobile: MOBILE, password: 'fresh2027', code: '123456', ...change }),
    })
  return { backEnd, call, reset, ask: () => call(`sendVerificationCode?mobile=${MOBILE}`) }
}

afterEach(() => vi.useRealTimers())

test('a code works once it is asked for, for that account, for a sound new password, once', async () => {
  const { ask, reset } = start()
  expect(await reset()).toBe(VOID)
  await ask()
  expect(await reset({ mobile: '13800000002' })).toBe(VOID)
  // In turn: digits alone, 3 characters, and 20 characters where 18 are allowed.
  for (const password of ['12345678', 'ab1', 'a1'.repeat(10)]) expect(await reset({ password })).toMatch(/^密码须为/)
  // Neither these refusals nor this one use up the code, which is why the next reset still goes
  // through with it.
  expect(await reset({ password: FIRST_PASSWORD })).toBe('新密码不能与原密码相同')
  expect(await reset()).toBe(DONE)
  expect(await reset({ password: 'other2027' })).toBe(VOID)
})

test('five guesses or five minutes end a code, and the next one has to wait', async () => {
  const { ask, reset } = start()
  await ask()
  for (let guess = 0; guess < 5; guess++) expect(await reset({ code: `00000${guess}` })).toBe('验证码错误')
  // The right code comes as the sixth try and is refused all the same.
  expect(await reset()).toBe(VOID)
  expect(await ask()).toMatch(/过于频繁/)
  // The wait is one minute from the last sending.
  vi.advanceTimersByTime(60_000)
  expect(await ask()).toBe(DONE)
  // One second past the five minutes that a code lasts.
  vi.advanceTimersByTime(301_000)
  expect(await reset()).toBe(VOID)
})

test('a new password ends the sessions of the old one', async () => {
  const { backEnd, call, ask, reset } = start()
  const grant = await backEnd.request(`${apiConfig.uaa}/oauth/token`, {
    method: 'POST',
    headers: { Authorization: `Basic ${btoa('quellmark-local:local-back-end-only')}` },
    body: new URLSearchParams({ grant_type: PASSWORD_GRANT, username: MOBILE, password: FIRST_PASSWORD }),
  })
  const headers = { Authorization: `Bearer ${(await grant.json()).data.access_token}` }
  expect(await call('getPasswordSecurity', { headers })).toBe(DONE)
  await ask()
  await reset()
  // The same token that was accepted before the reset.
  expect(await call('getPasswordSecurity', { headers })).toBe('访问令牌无效或已过期')
})
