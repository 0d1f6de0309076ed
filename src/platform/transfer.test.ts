/*
 * Tests `sendFile` as on a phone, with fake timers and a fake of the container's kept request
 * parts. `line` is the transfer under way, whose handlers the tests call to play the network;
 * `container` stands for the fallback through `fetch`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sendFile } from './transfer'

vi.mock('./device', () => ({ isPhone: true }))

let line: Transfer
class Transfer {
  status = 200
  upload = { onprogress(_: { loaded: number }) {} }
  onload() {}
  onerror() {}
  onabort() {}
}
const container = vi.fn<typeof fetch>()
const post = () => sendFile('https://bucket.example', new FormData(), 100_000_000)

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', container.mockReset())
  vi.stubGlobal('CapacitorWebXMLHttpRequest', {
    fullObject: Transfer,
    open(this: Transfer) {
      // `open` is copied onto the transfer, so `this` is the object that `sendFile` set its
      // handlers on.
      line = this
    },
    send() {},
    abort: () => line.onabort(),
  })
})
afterEach(() => void vi.useRealTimers())

test('a transfer may take ten minutes while it moves', async () => {
  const status = post()
  // 12 steps of 50 s make 600 s, and each report restarts the minute's limit.
  for (let loaded = 1; loaded <= 12; loaded++) {
    await vi.advanceTimersByTimeAsync(50_000)
    line.upload.onprogress({ loaded })
  }
  line.onload()
  expect(await status).toBe(200)
})

test.each([
  ['stands still for a minute', () => vi.advanceTimersByTime(60_000), true],
  ['breaks off', () => line.onerror(), false],
])('one that %s fails, and is not sent again', async (_, fault, timedOut) => {
  const status = post()
  // Progress marks the transfer as begun, which rules out the fallback.
  line.upload.onprogress({ loaded: 1 })
  fault()
  await expect(status).rejects.toMatchObject({ timedOut })
  expect(container).not.toHaveBeenCalled()
})

test('where the web view may not begin, the container carries it, with time for its size', async () => {
  // 100,000,000 bytes at 50 a millisecond allow 2,000,000 ms beyond the usual limit, so 600,000
  // fit.
  container.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 600_000, new Response(''))))
  const status = post()
  line.onerror()
  await vi.advanceTimersByTimeAsync(600_000)
  expect(await status).toBe(200)
})
