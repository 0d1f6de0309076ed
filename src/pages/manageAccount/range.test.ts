/*
 * Checks how an account's range is turned into the fields of a request, how a stored account is
 * prepared for editing, and which page a choice of range opens. The tables run one case per row,
 * while the account is put together by hand so that a single object covers blanks, missing fields
 * and the merchant flag. The functions are called directly and their results compared, so no page
 * and no back end is involved.
 */
import { expect, test } from 'vitest'
import type { RangeType } from '@/api/accounts/account'
import { nextPicker } from './edit/nextPicker'
import { accountInfoOf, rangeDifference, wholeRange } from './range'

test.each<[RangeType, object]>([
  ['ALL_ORGANIZATION', { selectOrgIds: [0] }],
  ['PART_ORGANIZATION', { selectOrgIds: [7, 8] }],
  ['ALL_MACHINE', { selectMachineIds: [0] }],
  ['PART_MACHINE', { selectMachineIds: [7, 8] }],
  ['PART_MACHINE_GROUP', { selectGroupIds: [7, 8] }],
])('the whole range %s carries its own list alone', (machineBelongType, list) => {
  // The same ids go in for each type, so the [0] in the two ALL rows shows that a full range
  // ignores them.
  expect(wholeRange(machineBelongType, [7, 8])).toEqual({ machineBelongType, ...list })
})

test.each([
  ['PART_MACHINE', { added: [7, 8] }, { selectMachineIds: [7, 8], delMachineIds: [] }],
  ['PART_MACHINE', { removed: [7] }, { selectMachineIds: [], delMachineIds: [7] }],
  ['PART_MACHINE_GROUP', { added: [7] }, { selectGroupIds: [7], delGroupsIds: [] }],
  ['PART_MACHINE_GROUP', { removed: [7] }, { selectGroupIds: [], delGroupsIds: [7] }],
] satisfies [...Parameters<typeof rangeDifference>, object][])('a difference of %s: %j', (type, change, lists) => {
  // Each row gives just one of the two changes; the other falls back to an empty list, which is
  // still sent. With removed: [7] the additions are thus [], not absent.
  expect(rangeDifference(type, change)).toEqual({ machineBelongType: type, isNewInterface: 1, ...lists })
})

test('what is handed on of an account has its roles, the digits of its number, no null and no blanks', () => {
  const stored = {
    userId: 5,
    mobile: '138 0000-0001',
    email: 'xu@example.com ',
    sysRoleSimpleList: [{ roleId: 2 }, { roleId: 9 }],
  }
  // The flag existOldData matters only for an organization's account: this same object keeps
  // PART_MACHINE for a merchant, but gets a null type below, so the range must be chosen again.
  const old = { ...stored, machineBelongType: 'PART_MACHINE', existOldData: true } as const
  expect(accountInfoOf(old, true)).toEqual({
    userId: 5,
    userName: '',
    mobile: '13800000001',
    email: 'xu@example.com',
    remark: '',
    roleIds: [2, 9],
    machineBelongType: 'PART_MACHINE',
  })
  expect(accountInfoOf(old, false).machineBelongType).toBeNull()
})

test.each([
  ['ALL_MACHINE', 'unSelectMachine', 'lineGroupSelect'],
  ['PART_MACHINE', 'machine', 'lineGroupSelect'],
  ['PART_MACHINE_GROUP', 'unSelectMachine', 'lineGroupManage'],
] as const)('from %s, some cabinets lead to %s and line groups to %s', (stored, ...pages) => {
  const paths = [nextPicker(stored, 'PART_MACHINE'), nextPicker(stored, 'PART_MACHINE_GROUP')]
  // Only the last part of the path is compared: '/pages/manageAccount/machine/machine' gives
  // 'machine'.
  expect(paths.map((path) => path.split('/').at(-1))).toEqual(pages)
})
