/*
 * Runs the account rules through the real `useForm` and compares the last toast with the expected
 * complaint, then checks how numbers are spaced and stored areas are read.
 */
import { expect, test, vi } from 'vitest'
import type { RangeType } from '@/api/accounts/account'
import { useForm } from '@/utils/form'
import { accountRules, areaOf, spacedMobile } from './accountRules'

/**
 * `vi.mock` is moved above the imports, and `vi.hoisted` makes the list that its factory uses
 * exist before it.
 */
const { toasts } = vi.hoisted(() => ({ toasts: [] as string[] }))
vi.mock('@/utils/feedback', () => ({ toast: (text: string) => toasts.push(text) }))
vi.mock('@/platform/sight', () => ({ revealInvalidField: vi.fn() }))

/**
 * Passes the rules as it stands, so a complaint comes from what a case changes.
 */
const sound = {
  userName: '许诺',
  mobile: '139 0000 0001',
  area: 'CN',
  email: '',
  roleIds: [3],
  machineBelongType: 'ALL_MACHINE' as RangeType | null,
  chosen: [] as number[],
}
const email = 'xu@example.com'

// Cases with several faults show which is told first. With the e-mail 'xu', a missing cabinet or
// organization comes before the address, but a missing route group after it, as that rule stands
// in the second set.
test.each<[Partial<typeof sound>, string | undefined]>([
  [{}, undefined],
  [{ email }, undefined],
  [{ email: 'xu' }, '邮箱地址格式不正确！'],
  [{ userName: '', mobile: '139' }, '账号信息未填写完整！'],
  [{ area: 'SG', mobile: '+-', email }, '账号信息未填写完整！'],
  [{ mobile: '139 0000 000', roleIds: [] }, '手机号格式有误！'],
  [{ area: 'HK', mobile: '51234567' }, '邮箱地址格式不正确！'],
  [{ area: 'HK', mobile: '21234567', email }, '手机号格式有误！'],
  [{ area: 'US', mobile: '1-202-5550143', email }, undefined],
  [{ area: 'US', mobile: '202555014', email }, '手机号格式有误！'],
  [{ area: 'BR', mobile: '1198765432', email }, '手机号格式有误！'],
  [{ area: 'SG', mobile: '8', email }, undefined],
  [{ roleIds: [], machineBelongType: null }, '请选择角色！'],
  [{ machineBelongType: null }, '请选择货柜范围！'],
  [{ machineBelongType: 'PART_MACHINE', email: 'xu' }, '请选择货柜！'],
  [{ machineBelongType: 'PART_ORGANIZATION', email: 'xu' }, '请选择组织！'],
  [{ machineBelongType: 'PART_MACHINE_GROUP', email: 'xu' }, '邮箱地址格式不正确！'],
  [{ machineBelongType: 'PART_MACHINE_GROUP' }, '请选择线路分组！'],
  [{ machineBelongType: 'PART_MACHINE_GROUP', chosen: [7] }, undefined],
])('an account with %j: %s', (values, complaint) => {
  // `pop` also empties the list for the next case, and gives undefined where nothing was
  // complained of.
  useForm({ ...sound, ...values }, accountRules, { toast: true }).check()
  expect(toasts.pop()).toBe(complaint)
})

// A space appears only once the next group has a digit: 138 stays as it is, 1381 becomes 138 1.
test.each([
  ['138', 'CN', '138'],
  ['1381', 'CN', '138 1'],
  ['138 1234 ', 'CN', '138 1234'],
  ['138-1234-5678', 'CN', '138 1234 5678'],
  ['1-202-555-0100', 'US', '2025550100'],
  ['(+65) 9246 7788', 'SG', '92467788'],
])('"%s" in %s shows as "%s"', (typed, area, shown) => expect(spacedMobile(typed, area)).toBe(shown))

test.each([
  [null, 'CN'],
  ['', 'CN'],
  ['CHINA_MAINLAND', 'CN'],
  ['CHINA_HONG_KONG', 'HK'],
  ['BR', 'BR'],
])('the stored area %j is %s', (stored, code) => expect(areaOf(stored)).toBe(code))
