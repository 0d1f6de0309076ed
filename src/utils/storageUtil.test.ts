// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { stored } from './storageUtil'

test('a save that fails says so, and its value lasts for this run', () => {
  const setItem = vi.fn()
  vi.stubGlobal('localStorage', { getItem: () => null, setItem })
  const [getCount, setCount] = stored('count', 0)
  expect(setCount(1)).toBe(true)
  setItem.mockImplementation(() => {
    throw new Error('full')
  })
  // The array is filled from left to right, so the getter runs after the failed write and must
  // give 2, not the saved 1.
  expect([setCount(2), getCount()]).toEqual([false, 2])
})
