// @vitest-environment happy-dom
import { describe, expect, test, vi } from 'vitest'
import { app, uaa } from '../address'
import { CallDropped } from '../errors'
import * as storage from '../storageUtil'
import { read, write } from '.'
import { raiseSessionNumber } from './session'
import { call, outcome, pair, questions, sent } from './testing'

vi.mock('vant', () => ({ showToast: vi.fn() }))
// `NoReply` stays the real class, since wire.ts recognizes a lost reply by `instanceof`.
vi.mock('@/platform/http', async (original) => ({ ...(await original()), send: vi.fn() }))
vi.mock('../api/aliYunLog', async (original) => ({ ...(await original()), uploadAlisLog: vi.fn() }))

describe('an expired token', () => {
  // An `answer` without a status sends this with 200, so the code in the body alone has to mark
  // the token as expired.
  const expired = { code: 401 }
  const paths = () => sent.map(({ url }) => url.split('/').at(-1))

  test('is refreshed once for all; each call is replayed and fails for itself, a late one too', async () => {
    const replies = Promise.all(['a', 'b', 'c', 'late'].map((name) => outcome(read(app`/${name}`))))
    // Three shapes of expiry: the code under status 200, code and status together, and a bare
    // status with an empty body. Call 3 is held back until the refresh is over.
    await Promise.all([call(0).answer(expired), call(1).answer(expired, 401), call(2).answer('', 401)])
    // Index 4 is the refresh: the four reads took 0 to 3, and the replays follow from 5.
    await call(4).answer({ code: 200, data: pair('new') })
    await call(3).answer(expired)
    // `token` stands here once: `late` learns of its expiry after the refresh and goes straight to
    // its replay at index 8.
    expect(paths()).toEqual(['a', 'b', 'c', 'late', 'token', 'a', 'b', 'c', 'late'])
    expect(sent.slice(5).map(({ headers }) => headers.Authorization)).toEqual(Array(4).fill('Bearer new'))

    await call(5).drop()
    for (const index of [6, 7, 8]) await call(index).answer({ data: index })
    expect(await replies).toMatchObject([{ msg: '后端接口连接异常' }, { data: 6 }, { data: 7 }, { data: 8 }])
    expect(questions()).toEqual([])
    expect(storage.getRefreshToken()).toBe('new-refresh')
  })

  // Call 2 is the refresh, after the reads 0 and 1. The question appears where `isRefused` holds:
  // for the `refresh_token无效` message even under 500, or for a body without a token under 200. A
  // lost reply, an empty 503 or the gateway's report refuses nothing.
  test.each([
    [
      'refuses',
      () => call(2).answer({ code: 401, message: 'refresh_token无效' }, 401),
      ['登录状态已过期，请重新登录！'],
    ],
    [
      'refuses with 500',
      () => call(2).answer({ code: 201, message: 'refresh_token无效' }, 500),
      ['登录状态已过期，请重新登录！'],
    ],
    [
      'is not found by the gateway',
      () => call(2).answer({ code: 201, message: 'Load balancer does not have available server' }),
      [],
    ],
    ['gives no token', () => call(2).answer({ code: 200 }), ['登录状态已过期，请重新登录！']],
    ['does not answer', () => call(2).drop(), []],
    ['is down', () => call(2).answer('', 503), []],
  ])('fails all waiting calls where the token endpoint %s', async (_, answerRefresh, asked) => {
    const replies = Promise.allSettled([read(app`/a`), read(app`/b`)])
    await Promise.all([call(0).answer(expired), call(1).answer(expired)])
    await answerRefresh()
    expect(await replies).toMatchObject([{ status: 'rejected' }, { status: 'rejected' }])
    expect(questions()).toEqual(asked)
    // Even a refusal leaves the tokens alone: leaving the session waits for the answer to the
    // question.
    expect(storage.getToken()).toBe('old')
  })

  test('ends a logout in silence, without a refresh', async () => {
    const failure = outcome(write(uaa`/oauth/remove/token`))
    await call(0).answer(expired, 401)
    expect(await failure).toBeInstanceOf(CallDropped)
    // This is the logout's own path, which ends in `token` too; a refresh would add a second
    // entry.
    expect(paths()).toEqual(['token'])
  })

  test('is not refreshed a second time for a replay', async () => {
    const failure = outcome(read(app`/a`))
    await call(0).answer(expired)
    await call(1).answer({ data: pair('new') })
    await call(2).answer(expired)
    expect(await failure).toMatchObject({ msg: 'token刷新后仍无效' })
    expect(questions()).toEqual(['登录状态已过期，请重新登录！'])
  })

  test('does not come back through a refresh that ends after the logout', async () => {
    const failure = outcome(read(app`/a`))
    await call(0).answer(expired)
    raiseSessionNumber()
    // `renewTokens` then no longer finds the refresh token that it spent in storage, and discards
    // the pair.
    storage.removeToken()
    await call(1).answer({ data: pair('new') })
    expect(await failure).toBeInstanceOf(CallDropped)
    expect(storage.getToken()).toBe('')
  })

  test('is renewed across a change of organization, but the old write is not replayed into the new one', async () => {
    const failure = outcome(write(app`/a`))
    await call(0).answer(expired)
    // Here the stored refresh token is still the one spent, so the new pair is kept, while the
    // write was sent under the earlier number and is dropped.
    raiseSessionNumber()
    await call(1).answer({ data: pair('new') })
    expect(await failure).toBeInstanceOf(CallDropped)
    expect(paths()).toEqual(['a', 'token'])
    expect(storage.getToken()).toBe('new')
  })

  test('is not suspected by a call without a token', async () => {
    storage.removeToken()
    const failure = outcome(read(app`/a`))
    await call(0).answer(expired)
    expect(await failure).toMatchObject({ code: 401 })
    expect(sent).toHaveLength(1)
  })
})
