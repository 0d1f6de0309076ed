// For the request layer's tests, which mock `send`: each begins with a fresh session and an empty wire.
import { afterEach, beforeEach, expect, vi } from 'vitest'
import { NoReply, send } from '@/platform/http'
import { prompts } from '../feedback'
import type { Organization } from '../records'
import * as storage from '../storageUtil'
import { host, raiseSessionNumber, storeTokens } from './session'

export interface Sent {
  url: string
  headers: Record<string, string>
  answer(body: unknown, status?: number): Promise<void>
  drop(timedOut?: boolean): Promise<void>
}

/** The calls on the wire; a test answers each when and how it likes. */
export let sent: Sent[]
export const call = (index: number) => sent[index] ?? expect.unreachable(`call ${index} was not sent`)
/**
 * `setImmediate` fires once the queued promise callbacks have run, so after an awaited `answer`
 * the calls that it sets off are already in `sent`.
 */
export const settle = () => new Promise<void>((resolve) => setImmediate(resolve))
/**
 * Catches at once, so that a call failing before the test awaits it isn't reported as an unhandled
 * rejection.
 */
export const outcome = (promise: Promise<unknown>) => promise.catch((error: unknown) => error)
export const questions = () => prompts.map((prompt) => prompt.content)
export const pair = (name: string) => ({ access_token: name, refresh_token: `${name}-refresh`, expires_in: 60 })
export const workIn = (organizationType: number | string) =>
  storage.setOrganizationInfo({ organizationType } as Organization)

beforeEach(() => {
  vi.clearAllMocks()
  sent = []
  vi.mocked(send).mockImplementation(
    (url, init) =>
      new Promise((resolve, reject) => {
        // Pushed as `send` is called, so an index gives the order of sending.
        sent.push({
          url,
          headers: init?.headers as Record<string, string>,
          answer(body, status = 200) {
            // A text goes out bare: `''` makes an empty reply, for which `parseBody` gives no
            // body.
            resolve({ status, text: typeof body === 'string' ? body : JSON.stringify(body) })
            return settle()
          },
          drop(timedOut = false) {
            reject(new NoReply(timedOut))
            return settle()
          },
        })
      }),
  )
  raiseSessionNumber()
  storeTokens(pair('old'))
  workIn(2)
  host.isTabOnTop = () => false
  host.senders = () => []
})

afterEach(async () => {
  // Has to come before `settle`, which would hang on a faked `setImmediate`.
  vi.useRealTimers()
  vi.unstubAllGlobals()
  // A question left open would keep `isAskingToLogIn` set, and the next test's question would not
  // be shown.
  for (const prompt of [...prompts]) prompt.cancel()
  await settle()
})
