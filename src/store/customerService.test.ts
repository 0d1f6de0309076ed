// @vitest-environment happy-dom
import { createPinia } from 'pinia'
import { afterEach, expect, test, vi } from 'vitest'
import { openPage } from '@/stack'
import { hasPermission } from '@/utils/permissionUtil'
import { setCompanyId, setUsername } from '@/utils/storageUtil'
import { useCustomerServiceStore } from './customerService'

vi.mock('@/stack', () => ({ openPage: vi.fn() }))
vi.mock('@/utils/permissionUtil', () => ({ hasPermission: vi.fn() }))
vi.mock('@/settings', () => ({
  settings: { customerServiceHiddenLoginName: '13800000009', customerServiceHiddenCompanyId: '7' },
}))
afterEach(() => vi.useRealTimers())

// The first row meets all three conditions, and each other row breaks just one. Company 7 is
// stored as a number but set as the text '7', so the last row also needs the comparison to be made
// as text.
test.each([
  { right: true, name: '13800000001', company: 12, offered: true },
  { right: false, name: '13800000001', company: 12, offered: false },
  { right: true, name: '13800000009', company: 12, offered: false },
  { right: true, name: '13800000001', company: 7, offered: false },
])('right $right, login $name, company $company: offered $offered', ({ right, name, company, offered }) => {
  vi.mocked(hasPermission).mockReturnValue(right)
  setUsername(name)
  setCompanyId(company)
  expect(useCustomerServiceStore(createPinia()).isOffered).toBe(offered)
})

test('a tap counts only after two seconds without one', () => {
  vi.useFakeTimers()
  const { open } = useCustomerServiceStore(createPinia())
  // The first tap counts at once, since the store's last tap starts at minus the pause. The third
  // comes 3000 ms after the page opened, but only 1500 after the ignored second, so it is ignored
  // too.
  const openedSoFar = [0, 1500, 1500, 2000].map((pause) => {
    vi.advanceTimersByTime(pause)
    // Needs no await: `open` calls `openPage` before it first waits.
    void open()
    return vi.mocked(openPage).mock.calls.length
  })
  expect(openedSoFar).toEqual([1, 1, 1, 2])
})
