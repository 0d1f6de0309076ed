/*
 * Tests what an account may see and do, largely through the calls that the app makes. `hire` signs
 * in an existing person, adds an account to that person's world and returns a `logIn` for it. A
 * test can then change the account or the world in place and look at what the next call answers.
 * Later sign-ins pass on `world.logins`, so that they find the world already made.
 */
import { expect, test } from 'vitest'
import { apiConfig } from '../http'
import { signIn } from '../testing'
import { createWorld, perWorld } from '../world'
import { accountsOf, addAccount, type Range, roleIds } from './accounts'
import { cabinetsOf } from './cabinets'
import { visibleLedger } from './ledger'
import { bindToDefaultLibrary, librariesFor, librariesHeldBy } from './libraries'
import { visibleOrders } from './orders'
import { addOrganization } from './organizations'

const { app } = apiConfig
// Of the kind that would otherwise be given a world of its own.
const MOBILE = '13811112221'
const newcomer = { mobile: MOBILE, nickName: '许诺', roleIds: [roleIds.manager] }

async function hire(organizationId: number, fields: Partial<Parameters<typeof addAccount>[2]> = {}) {
  const { world, organization } = (await signIn('13800000002', organizationId)).who
  const account = addAccount(world, organization, { ...newcomer, ...fields })
  const logIn = (at = organizationId, password?: string) =>
    signIn(account.mobile, at, { logins: world.logins, password })
  return { world, organization, account, logIn }
}

// In the first row three ids give two cabinets: 1220001 lies in 1220, which `sees` leaves out for
// a caller working in 1211, though the range names it.
test.each<[number, Range, number]>([
  [1211, { type: 'PART_MACHINE', ids: [1211001, 1211002, 1220001] }, 2],
  [1211, { type: 'PART_MACHINE_GROUP', ids: [12114] }, 20],
  [1200, { type: 'PART_ORGANIZATION', ids: [1220] }, 84],
])('an account of %i with the range %j sees %i cabinets, and nothing of any other', async (at, range, count) => {
  const { who, get, post } = await (await hire(at, { range })).logIn()
  const { records } = (await get(`${app}/companyMachine/page?pageSize=999`)).data
  const machineIds = records.map((row: { machineId: number }) => row.machineId)
  expect(machineIds).toHaveLength(count)
  expect((await post(`${app}/companyMachine/getHomePage`)).data.machineCount).toBe(count)
  // 1211003 lies outside all three ranges, and the answer is that there is no such cabinet, not
  // that access is denied.
  const outside = await get(`${app}/companyMachine/getMachineNewDetail/1211003/DEFAULT_DOOR`)
  expect(outside.message).toBe('货柜不存在')

  const named = [...visibleOrders(who), ...visibleLedger(who).changes.map((change) => change.place)]
  // `arrayContaining` accepts anything when its own list is empty, so the check below would prove
  // nothing without a named cabinet.
  expect(named.length).toBeGreaterThan(0)
  expect(machineIds).toEqual(expect.arrayContaining([...new Set(named.map((each) => each.machineId))]))
})

test('an account has the rights of its roles, in the organizations of its range', async () => {
  const range: Range = { type: 'PART_ORGANIZATION', ids: [1220] }
  const { account, logIn } = await hire(1200, { roleIds: [roleIds.replenisher], range })
  const { get, post } = await logIn(1220)
  const { records } = (await get(`${app}/organizationApp/user/page`)).data
  expect(records).toMatchObject([{ organizationId: 1200 }, { organizationId: 1220, roles: [{ name: '补货员' }] }])
  expect((await post(`${app}/userApp/loginOrganization`)).data).toMatchObject({ nickName: '许诺', mobile: MOBILE })

  const detail = () => get(`${app}/companyMachine/getMachineNewDetail/1220001/DEFAULT_DOOR`)
  expect((await detail()).code).toBe(403)
  // The open session gains the right with its next call, since permissions are worked out from
  // `roleIds` when the caller is looked up.
  account.roleIds.push(roleIds.manager)
  expect((await detail()).code).toBe(200)
})

test('a disabled or deleted account loses its session and is refused', async () => {
  const { world, account, logIn } = await hire(1211)
  const { get } = await logIn()
  account.userStatus = 'DISABLED'
  expect((await get(`${app}/companyMachine/page`)).code).toBe(401)
  await expect(logIn()).rejects.toThrow('账号已被禁用或删除')
  // Enabled again first, so that the second refusal can only come from the deletion. `pop` removes
  // the hired account because `addAccount` appends.
  account.userStatus = 'ENABLED'
  accountsOf(world).pop()
  await expect(logIn()).rejects.toThrow('账号已被禁用或删除')
})

test('a number from abroad starts with its last six digits, and no number is taken from its owner', async () => {
  // The area isn't CN, so 61234567 starts with the password 234567.
  const { world, organization, logIn } = await hire(1211, { mobile: '61234567', area: 'HK' })
  await expect(logIn()).rejects.toThrow('用户名或密码错误')
  await logIn(1211, '234567')
  // Puts 13800000001 into the shared `logins` with another world. It is then refused for belonging
  // there, and 61234567 for having an account in 1211 already.
  await signIn('13800000001', 2000, { logins: world.logins })
  for (const mobile of ['61234567', '13800000001'])
    expect(() => addAccount(world, organization, { ...newcomer, mobile })).toThrow('该手机号已被注册')
})

test('a new merchant can be worked in at once, with default settings and a library for its first cabinet', async () => {
  const { world, organization } = (await signIn('13800000002', 1200)).who
  const { organizationId } = addOrganization(world, organization, { organizationName: '新店', organizationType: 2 })
  const { get, post } = await signIn('13800000002', organizationId, { logins: world.logins })
  const config = `${app}/organizationConfigApp/getConfigDetailByOrganizationIdAndConfigCode?configCode=USED_REPLENISHMENT`
  expect((await get(config)).data.configValue).toBe('true')
  expect((await post(`${app}/orderApp/findAppSaleOrderPage`)).data.total).toBe(0)
  expect((await get(`${app}/app/todo/getTodoItemList`)).data).toEqual([])
  expect(librariesHeldBy(world, organizationId).map((each) => each.groupName)).toEqual(['平台商品库', '默认商品库'])

  // Moves a live cabinet by changing it in place; after the binding it must have exactly one
  // library, the new merchant's default.
  const moved = Object.assign(cabinetsOf(world)[0] ?? expect.fail(), { organizationId, merchantId: organizationId })
  bindToDefaultLibrary(world, moved)
  expect(librariesFor(world, moved)).toMatchObject([{ organizationId, isDefault: true }])
})

test('records are seeded when their world is made, not when they are first read', () => {
  // Registered before the world is made, so that it counts that world's single organization. Run
  // at the first read, after the `pop`, it would give 0.
  const countOf = perWorld('organizationCount', (world) => world.organizations.length)
  const world = createWorld('13800000001', 'public') ?? expect.fail()
  world.organizations.pop()
  expect(countOf(world)).toBe(1)
})
