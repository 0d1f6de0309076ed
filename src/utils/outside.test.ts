/*
 * Checks which addresses reach `launch` and which are refused before it, with the platform call
 * and the toast replaced by mocks.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { HandledError } from './errors'
import { callPhone, openOutside } from './outside'

/**
 * `vi.mock` is moved above the imports, so what its factories use must be created in `vi.hoisted`.
 */
const { launch, toast } = vi.hoisted(() => ({ launch: vi.fn(async () => true), toast: vi.fn() }))
vi.mock('@/platform/web', () => ({ launch }))
vi.mock('./feedback', () => ({ toast }))
// Without this, `not.toHaveBeenCalled` would count the launches of earlier rows.
beforeEach(() => void vi.clearAllMocks())

test.each([
  ['itms-apps://apps.example/id1', openOutside, 'itms-apps://apps.example/id1'],
  ['market://details?id=a', openOutside, 'market://details?id=a'],
  ['alipays://platformapi/startapp?url=a', openOutside, 'alipays://platformapi/startapp?url=a'],
  ['0571-8888 0000', callPhone, 'tel:057188880000'],
])('%s is opened', async (text, open, address) => {
  await open(text)
  expect(launch).toHaveBeenCalledWith(address)
})

test.each([
  ['javascript://%0aalert(1)', openOutside],
  ['intent://scan#Intent;end', openOutside],
  ['*#06#', callPhone],
  ['138****0001', callPhone],
])('%s is refused', async (text, open) => {
  await expect(open(text)).rejects.toThrow(HandledError)
  expect(launch).not.toHaveBeenCalled()
})

test('an address that no app takes is told, and ends the action', async () => {
  // False for one call only; the default answer stays true.
  launch.mockResolvedValueOnce(false)
  await expect(openOutside('alipays://pay')).rejects.toThrow(HandledError)
  expect(toast).toHaveBeenCalledWith('无法打开该链接')
})
