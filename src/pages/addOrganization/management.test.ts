// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { AuditStatus } from '@/api/organizations/organizationSetup'
import { overallAudit } from './licences'
import { dealwithData, isSameOperation, newOperation, type OperationForm, operationFormOf } from './operation'
import { canDelete, changeRadio, kindOf, othersIn, rangeOf } from './roles'

/**
 * Ticks two of the three photo scenes that mode 2 knows, so a result shows both a ticked and an
 * unticked one.
 */
const unifiedTallying: OperationForm['unifiedTallying'] = {
  usedReplenishment: false,
  replenishmentType: 2,
  photoList: ['inventoryBeforePhoto', 'tallyPhoto'],
}
/**
 * The given fields go in last and override the fixture. The form holds 'A1' throughout, so a
 * missing id in a result means that dealwithData left it out.
 */
const configsOf = (fields: Partial<OperationForm>, isMerchant = true) =>
  dealwithData({ ...newOperation(), unifiedTallying, thirdMerchantId: 'A1', ...fields }, isMerchant).organizationConfigs

test('only a merchant sends how it tallies, and only the chosen panel', () => {
  const common = configsOf({}, false)
  // tallyType slips through this case-sensitive pattern, as it is sent for either kind of
  // organization. Without its first letter, 'eplenishment' catches both usedReplenishment and
  // replenishmentType.
  expect(Object.keys(common).filter((name) => /inventory|Photo|eplenishment|Tallying/.test(name))).toEqual([])
  const separate = { inventoryTallyType: 1, usedReplenishment: true, replenishmentType: 1, tallyPhoto: false }
  // Mode 1 comes from newOperation, whose panel has no photo ticked, so the photos of the unified
  // panel must not show up here.
  expect(configsOf({})).toEqual({ ...common, ...separate, inventoryPhoto: false, inventoryBeforePhoto: false })
  const unified = { inventoryTallyType: 2, usedReplenishment: false, replenishmentType: 2, tallyPhoto: true }
  expect(configsOf({ inventoryTallyType: 2 })).toEqual({
    ...common,
    ...unified,
    inventoryPhoto: false,
    inventoryBeforePhoto: true,
  })
})

// The company's pay configuration has to stand alone: a second one beside it, or none at all,
// keeps the id out of the request.
test.each([
  [['10012'], 'A1'],
  [['10012', '10000'], undefined],
  [[], undefined],
])('with the pay configurations %j the company id is %s', (payInfoIds, id) => {
  expect(configsOf({ payInfoIds }).thirdMerchantId).toBe(id)
})

/**
 * The configurations come from the saving side, and 2 isn't the default, so a value lost in
 * loading would show. The pay configuration's id is a number here but a string in the form.
 */
const stored = {
  webPerms: [1, 2],
  appPerms: [3],
  groupInformationList: [{ skuGroupId: 5 }],
  payConfigInfoList: [{ payInfoId: 10012 }],
  configs: { ...configsOf({ inventoryTallyType: 2, payInfoIds: ['10012'] }), allowAlipaySettleingOrder: 2 },
}

test('what was loaded is saved as it was, but for the lists of one’s own organization', () => {
  const saved = (isOwn: boolean) => dealwithData(operationFormOf(stored, { isMerchant: true, isOwn }), true)
  // The app's permission 3 comes before the web's 1 and 2, and toEqual holds menuIdsOf to that
  // order.
  expect(saved(false)).toEqual({
    menuIds: [3, 1, 2],
    skuGroupIds: [5],
    payInfoIds: ['10012'],
    organizationConfigs: stored.configs,
  })
  expect(saved(true)).toMatchObject({ menuIds: [], skuGroupIds: [], payInfoIds: [] })
})

test('an unknown order limit becomes 0, and a missing setting is asked for instead of guessed', () => {
  const form = operationFormOf(
    { configs: { allowSettleingOrder: '5', allowWechatSettleingOrder: '5' } },
    { isMerchant: true },
  )
  // ORDER_LIMITS bind only the first of these limits, so the other keeps its 5. The threshold is
  // null and not the 50 of a new organization.
  expect(form).toMatchObject({
    allowSettleingOrder: 0,
    allowWechatSettleingOrder: 5,
    outStorageThreshold: null,
    skuLiquor: null,
  })
})

// Mode 2 is chosen, so the independent panel isn't sent and can't make a difference. Permissions
// are compared without regard to order or type: '2' and 1 equal the stored 1 and 2.
test.each<[string, Partial<OperationForm>, boolean]>([
  ['the same permissions in another order', { functionAuth: { web: ['2', 1], app: [3] } }, true],
  ['the panel that isn’t chosen', { independentTallying: unifiedTallying }, true],
  ['a permission less', { functionAuth: { web: [1], app: [3] } }, false],
  ['a photo less', { unifiedTallying: { ...unifiedTallying, photoList: ['tallyPhoto'] } }, false],
])('%s is no change: %s', (_, change, isSame) => {
  const form = operationFormOf(stored, { isMerchant: true })
  expect(isSameOperation({ ...form, ...change }, form, true)).toBe(isSame)
})

// A picture without a state keeps the whole waiting, even beside a rejected one.
test.each<[(AuditStatus | undefined)[], AuditStatus]>([
  [[], 'WAIT_AUDIT'],
  [['PASS'], 'PASS'],
  [['PASS', 'WAIT_AUDIT'], 'WAIT_AUDIT'],
  [['WAIT_AUDIT', 'REJECT'], 'REJECT'],
  [['REJECT', undefined], 'WAIT_AUDIT'],
])('pictures %j are %s as a whole', (states, whole) => {
  expect(overallAudit(states.map((auditStatus) => ({ auditStatus })))).toBe(whole)
})

// The first kind that fits wins: role 7 is held in three rows, but isPublic 1 and then common are
// asked first. Without isPublic, canDelete falls back to -1, so role 8 can't be deleted.
test.each([
  [{ roleId: 7, isPublic: '1', common: true }, 'default', false],
  [{ roleId: 7, isPublic: 0, common: true }, 'handedDown', false],
  [{ roleId: '7', isPublic: 0 }, 'held', true],
  [{ roleId: 8 }, 'own', false],
])('for who holds role 7, %j is %s, and can be deleted: %s', (role, kind, isDeletable) => {
  expect([kindOf(role, [7]), canDelete(role)]).toEqual([kind, isDeletable])
})

test.each([
  [[], false, []],
  [[1], false, []],
  [[2], true, [2]],
  [[1, 2, 3], true, [2, 3]],
])('the range %j of organization 1 is shared: %s; shared again, it sends %j', (ids, isShared, sent) => {
  const range = rangeOf(ids, '1')
  expect(range.isShared).toBe(isShared)
  // For [1, 2, 3] the stored ids return and organization 1 is taken out, which leaves 2 and 3.
  expect(othersIn(changeRadio(true, range, '1'), '1')).toEqual(sent)
  expect(othersIn(changeRadio(false, range, '1'), '1')).toEqual([])
})
