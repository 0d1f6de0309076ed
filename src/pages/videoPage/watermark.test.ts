/*
 * Pins the watermark's local date, its masked and fallback texts, and how far its grid reaches.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { watermarkPlaces, watermarkText } from './watermark'

afterEach(() => [vi.useRealTimers(), vi.unstubAllEnvs()])

test.each([
  ['13812345678', '晨光便利', '138****5678 | 2026-03-02 | 晨光便利 '],
  ['8521234567', null, '8521234567 | 2026-03-02 | 未知商户 '],
  [undefined, '晨光便利', '未知用户 | 2026-03-02 | 晨光便利 '],
])('at half past one in China, %s of %s is marked %j', (mobile, merchant, text) => {
  vi.stubEnv('TZ', 'Asia/Shanghai')
  // In UTC this is still 17:30 on 1 March, so a date not taken in local time would fail.
  vi.setSystemTime('2026-03-02T01:30:00+08:00')
  expect(watermarkText(mobile, merchant)).toBe(text)
})

// Height 375 gives ceil(1.5) + 2 = 4 rows, the last at 3 × 500; width 812 gives ceil(5.41) + 1 = 7
// columns, the last at 6 × 250.
test('the grid reaches across a turned screen', () =>
  expect(watermarkPlaces({ width: 812, height: 375 }).at(-1)).toEqual({ top: 1500, left: 1500 }))
