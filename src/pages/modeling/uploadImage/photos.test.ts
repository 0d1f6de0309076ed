/*
 * Drives awaitProcessed with a fake clock and a stubbed ask, and tries isJpeg on a list of names.
 * start begins the polling without waiting for its end, so a test can move the clock, let a poll
 * fail or abort in between. What counts afterwards is how often ask was called and what was left
 * in the slot.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { PhotoSlot } from '@/store/modelInfo'
import { awaitProcessed, isJpeg } from './photos'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const record = { skuImageTemporaryRecordId: 9, fileNameBefore: 'a.jpg' }

/** Each answer takes 100 ms; the one of that number brings the picture. */
function start(readyAt: number) {
  const slot: PhotoSlot = { code: 'BACK', label: '', state: 'failed' }
  const leaving = new AbortController()
  const ask = vi.fn(async (_isFirst: boolean) => {
    await new Promise((resolve) => setTimeout(resolve, 100))
    // The polls run one after another, so the number of calls made so far is the number of the
    // poll being answered.
    return { ...record, attachmentExtUrlAfter: ask.mock.calls.length === readyAt ? 'after.png' : '' }
  })
  return { slot, ask, leaving, ended: awaitProcessed(slot, record, ask, leaving.signal) }
}

// Ten polls are the limit: a picture ready at the tenth is still taken, while one ready at the
// eleventh leaves the slot failed.
test.each([
  [1, 1, 'after.png', undefined],
  [10, 10, 'after.png', undefined],
  [11, 10, undefined, 'failed'],
])('a picture that is ready at poll %i is asked for %i times', async (readyAt, polls, url, state) => {
  const { slot, ask } = start(readyAt)
  await vi.runAllTimersAsync()
  expect([ask.mock.calls.length, slot.photo?.storageUrl, slot.state]).toEqual([polls, url, state])
})

test('the next poll follows a second after the empty answer', async () => {
  const { slot, ask } = start(3)
  // The first answer comes at 100 ms and the pause takes 1000 ms, so the second poll is due at
  // 1100 ms exactly.
  await vi.advanceTimersByTimeAsync(1099)
  expect([ask.mock.calls, slot.state]).toEqual([[[true]], 'processing'])
  await vi.advanceTimersByTimeAsync(1)
  expect(ask.mock.calls).toEqual([[true], [false]])
})

// At 500 ms the pause after the first answer is running. At 1150 ms the second poll is out, and
// its answer at 1200 ms would bring the picture, but must be dropped.
test.each([
  ['between two polls', 500, 1],
  ['while the picture is on its way', 1150, 2],
])('after leaving %s nothing is asked, taken or marked', async (_, time, polls) => {
  const { slot, ask, leaving } = start(2)
  await vi.advanceTimersByTimeAsync(time)
  leaving.abort()
  await vi.runAllTimersAsync()
  expect([ask.mock.calls.length, slot.photo]).toEqual([polls, undefined])
  expect(slot.state).not.toBe('failed')
})

test('a failed poll frees the slot for another picture', async () => {
  const { slot, ask, ended } = start(5)
  // The first poll has already gone out within start, so this failure meets the second.
  ask.mockRejectedValueOnce(new Error('no line'))
  // The expectation comes before the timers run, so that the rejection finds a handler when it
  // happens.
  await Promise.all([expect(ended).rejects.toThrow('no line'), vi.runAllTimersAsync()])
  expect(slot.state).toBe('failed')
})

test('only the four spellings of JPEG pass', () => {
  const names = ['a.jpg', 'a.JPG', 'a.jpeg', 'a.b.JPEG', 'a.Jpg', 'a.png', 'a.jpg.png', 'jpg']
  expect(names.filter(isJpeg)).toEqual(names.slice(0, 4))
})
