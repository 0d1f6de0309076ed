/*
 * Tests the library rules by making the calls as a signed-in user, then reading the replies or the
 * world's own records.
 */
import { expect, test } from 'vitest'
import { doorOf } from '../../cabinetAccess'
import { apiConfig } from '../../http'
import { librariesFor, librariesOf } from '../../records/libraries'
import { signIn } from '../../testing'

const LIBRARIES = `${apiConfig.app}/skuGroupApp`

// The paths differ, but each must reach `ownLibraryOf`, whose message is expected. A row therefore
// also fails if some other check refuses first.
test.each([
  ['PUT', 'updateSkuGroupApp', { groupName: '改名' }],
  ['PUT', 'updateSkuToGroupApp', { skuId: 1001, price: 1 }],
  ['POST', 'addSkuToGroupApp', { skuBoList: [{ skuId: 1020, skuGroupId: 122001, price: 1 }] }],
  ['DELETE', 'delSkuToGroupApp', { skuId: [1001] }],
  ['DELETE', 'delSkuGroupApp', { skuGroupIdList: [120002] }],
])('%s %s is refused on a library that was only given', async (method, path, body) => {
  const { call } = await signIn('13800000002', 1220)
  const reply = await call(method, `${LIBRARIES}/${path}`, { ...body, skuGroupId: 120002 })
  expect(reply).toMatchObject({ message: '只能修改本组织创建的商品库' })
})

test('a cabinet unbound without sync goes on selling, but takes no more from the library', async () => {
  const { who, post } = await signIn('13800000002', 1200)
  const { cabinet, door } = doorOf(who, { machineId: 1220001, doorNum: 'DEFAULT_DOOR' })
  const { shelf } = door
  // The caller's organization has to hold the library, or `libraryOf` would refuse the unbinding.
  librariesOf(who.world)
    .find(({ skuGroupId }) => skuGroupId === 122001)
    ?.grantedTo.push(1200)
  await post(`${apiConfig.app}/skuGroupMachineApp/remove`, { skuGroupId: 122001, machineIds: [1220001], sync: false })
  expect(door.shelf).toEqual(shelf)
  // The cabinet's other library stays, so only the unbound one is gone.
  expect(librariesFor(who.world, cabinet).map(({ skuGroupId }) => skuGroupId)).toEqual([122002])
})

test("a merchant's new library can be sold from at once, and never has the id of a deleted one", async () => {
  const { who, call, post } = await signIn('13800000001', 2000)
  const create = async () => (await post(`${LIBRARIES}/addSkuGroupApp`, { groupName: '早餐', remark: '早' })).data
  const first = await create()
  // This also frees the name, since `describe` refuses a second library of the same name for one
  // owner.
  await call('DELETE', `${LIBRARIES}/delSkuGroupApp`, { skuGroupIdList: [first] })
  const second = await create()
  const { cabinet } = doorOf(who, { machineId: 2000020, doorNum: 'DEFAULT_DOOR' })
  expect(second).not.toBe(first)
  // No binding call is made in between: a new library starts out bound to the cabinets whose
  // merchant is its owner.
  expect(librariesFor(who.world, cabinet).map(({ skuGroupId }) => skuGroupId)).toContain(second)
})
