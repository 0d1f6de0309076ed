/*
 * Checks that a phone's call through the mocked container ends when the container rejects, and
 * that the time elapsed decides `timedOut`: 40 s is under the read limit of 60 s, 75 s is over it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { send } from './http'

const request = vi.hoisted(() => vi.fn())
vi.mock('@capacitor/core', () => ({ CapacitorHttp: { request } }))
vi.mock('./device', () => ({ isPhone: true, platformName: 'android' }))

afterEach(() => void vi.useRealTimers())

test.each([
  ['is not to be reached', 40_000, false],
  ['does not answer', 75_000, true],
])('on a phone, a call to a server that %s is given up when the container ends it', async (_, time, timedOut) => {
  vi.useFakeTimers()
  request.mockImplementation(() => new Promise((__, reject) => setTimeout(reject, time)))
  const onGivenUp = vi.fn()
  send('https://back.example', { method: 'POST', body: '{}' }).catch(onGivenUp)
  // `send` sets no timer of its own here, so even at 74,999 ms nothing has been given up.
  await vi.advanceTimersByTimeAsync(time - 1)
  expect(onGivenUp).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(onGivenUp).toHaveBeenCalledWith(expect.objectContaining({ timedOut }))
  expect(request).toHaveBeenCalledWith(expect.objectContaining({ connectTimeout: 20_000, readTimeout: 60_000 }))
})
