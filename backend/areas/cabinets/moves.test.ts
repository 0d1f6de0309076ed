/*
 * Sends the move call as a signed-in caller and checks the records behind it. The first test
 * follows a successful move, with and without the goods; the second goes through the refusals and
 * expects the cabinet to be unchanged after each. Both rely on doorOf handing out the very record
 * that the call changes.
 */
import { expect, test } from 'vitest'
import { doorOf } from '../../cabinetAccess'
import { apiConfig } from '../../http'
import { ledgerAt } from '../../records/ledger'
import { pickingListsOf } from '../../records/pickingLists'
import { signIn } from '../../testing'

const MOVE = `${apiConfig.app}/companyMachine/changeOrganization`

test.each([true, false])(
  'a moved cabinet has no stock or picking list, and its goods only if asked: %s',
  async (isSyncSku) => {
    const { who, post } = await signIn('13800000002', 1200)
    const { cabinet, door } = doorOf(who, { machineId: 1211002, doorNum: 'DEFAULT_DOOR' })
    // This is the shelf array itself, not a copy, so the comparison below means something only
    // because the move gives the door a new array.
    const before = door.shelf
    expect(pickingListsOf(who.world).has(door)).toBe(true)
    await post(MOVE, { organizationId: 1220, machineId: [1211002], isSyncSku })

    expect(cabinet).toMatchObject({ merchantId: 1220, organizationName: '滨江鲜食', groupIds: [] })
    expect(door.shelf).toEqual(isSyncSku ? before.map((each) => ({ ...each, stock: 0, skuGroupId: 122001 })) : [])
    expect(pickingListsOf(who.world).has(door)).toBe(false)
    // The change is booked under 1211, the former owner, because the doors are emptied before the
    // cabinet changes hands.
    expect(ledgerAt(who.world, door).changes[0]).toMatchObject({ after: 0, place: { organizationId: 1211 } })
  },
)

// Each row holds the caller's own organization, the target, the cabinets and the expected message.
test.each([
  [1211, 1211, [1211001], '仅组织可执行该操作'],
  [1210, 1220, [1211001], '无权访问该组织'],
  [1200, 1220, [1211001, 1211004], '货柜存在待支付或待退件的工单，不可变更'],
  [1200, 1220, [1211001, 1211012], '返厂的货柜不可变更'],
  [700, 710, [700003, 700001], '新商户的支付配置不支持所选货柜'],
  [700, 720, [700003], '该商户无支付配置'],
])('%i moving to %i the cabinets %j moves none: %s', async (own, organizationId, machineId, message) => {
  const { who, post } = await signIn('13800000002', own)
  const { cabinet } = doorOf(who, { machineId: machineId[0], doorNum: 'DEFAULT_DOOR' })
  // A deep copy is needed, since comparing the record with itself would always succeed.
  const before = structuredClone(cabinet)
  expect(await post(MOVE, { organizationId, machineId })).toMatchObject({ message })
  expect(cabinet).toEqual(before)
})
