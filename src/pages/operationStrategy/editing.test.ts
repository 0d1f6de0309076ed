// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { handleAlive } from '@/api/strategies/operationStrategy'
import { answered } from '@/utils/records'
import { keepAlive } from './editing'

vi.mock('@/api/strategies/operationStrategy', () => ({ handleAlive: vi.fn() }))
// keepAlive uses nothing from this module, so an empty one is enough to import the code under
// test.
vi.mock('@/stack', () => ({}))

const call = vi.mocked(handleAlive)

beforeEach(() => {
  vi.useFakeTimers()
  call.mockReset().mockResolvedValue(answered(null))
})
afterEach(() => void vi.useRealTimers())

/**
 * Takes 7 seconds, longer than the interval of 5.
 */
const slow = () => new Promise<void>((resolve) => setTimeout(resolve, 7000)).then(() => answered(null))

// Calls are due at 5, 10, 15 and 20 seconds, which makes 4. The slow answer arrives at 12 seconds,
// so the call at 10 is left out and 3 remain. A refusal or an error stops the timer after the
// first.
test.each([
  ['is answered', () => {}, 4],
  ['is answered after the next is due', () => call.mockImplementationOnce(slow), 3],
  ['is refused', () => call.mockResolvedValueOnce({ code: 201, message: '' }), 1],
  ['fails', () => call.mockRejectedValueOnce(new Error()), 1],
])('in 24 seconds, when the first keep-alive %s', async (_, arrange, calls) => {
  arrange()
  keepAlive({ skuPolicyId: 1 })
  await vi.advanceTimersByTimeAsync(24_000)
  expect(call).toHaveBeenCalledTimes(calls)
})
