/*
 * Calls a throttled function once a second on fake timers and records which calls ran.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { throttle } from './throttle'

test('calls within the wait are dropped, and do not prolong it', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const ran: number[] = []
  const tap = throttle((time: number) => ran.push(time), 3000)
  for (let time = 0; time <= 4000; time += 1000) {
    tap(time)
    vi.advanceTimersByTime(1000)
  }
  // The dropped calls at 1000 and 2000 leave the wait counted from 0, so 3000 runs and 4000 is
  // dropped.
  expect(ran).toEqual([0, 3000])
})
