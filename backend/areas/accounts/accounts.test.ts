/*
 * Runs account edits, deletions, a password reset and the route census through the API and checks
 * the answers against the stored records. A session carries its world, so a test can send a
 * request and then look at the very account that the handler changed. Where several sessions have
 * to meet in one world, the later sign-ins are given the first one's logins. The cabinet and route
 * numbers expected here come from the seeded data.
 */
import { expect, test } from 'vitest'
import { apiConfig } from '../../http'
import { accountsOf } from '../../records/accounts'
import { signIn } from '../../testing'

const { app } = apiConfig

/**
 * Signs in and finds an account by its name. The returned edit sends the account's current fields
 * with the test's own laid over them. As machineBelongType is null by default, an edit that names
 * no range type leaves the stored range alone.
 */
async function editing(nickName: string, organizationId = 1211) {
  const session = await signIn('13800000002', organizationId)
  const { world } = session.who
  const account = accountsOf(world).find((each) => each.nickName === nickName) ?? expect.fail()
  const { userId, mobile, email, roleIds } = account
  const fields = { userId, userName: nickName, mobile, email, roleIds, machineBelongType: null }
  const edit = (body: object) => session.post(`${app}/userApp/update`, { ...fields, ...body })
  return { ...session, world, account, edit }
}

/**
 * Builds cabinet ids of merchant 1211: cabinets(5, 9) is [1211005, 1211009].
 */
const cabinets = (...numbers: number[]) => numbers.map((each) => 1211000 + each)
/**
 * With isNewInterface at 1, the ids sent are additions and removals, not the complete new range.
 */
const difference = { isNewInterface: 1, machineBelongType: 'PART_MACHINE' }

// The account starts with cabinets 1 to 5. Sending [0] without a type changes nothing; adding 5
// and 9 adds only 9, as 5 is held already; an id sent as text still removes its cabinet. A list
// without the difference flag replaces the range, and a difference of another type starts from
// nothing.
test.each([
  [{ selectMachineIds: [0] }, 'PART_MACHINE', cabinets(1, 2, 3, 4, 5)],
  [{ ...difference, selectMachineIds: cabinets(5, 9), delMachineIds: [] }, 'PART_MACHINE', cabinets(1, 2, 3, 4, 5, 9)],
  [{ ...difference, selectMachineIds: [], delMachineIds: ['1211002'] }, 'PART_MACHINE', cabinets(1, 3, 4, 5)],
  [{ machineBelongType: 'PART_MACHINE', selectMachineIds: cabinets(9) }, 'PART_MACHINE', cabinets(9)],
  [{ ...difference, machineBelongType: 'PART_MACHINE_GROUP', selectGroupIds: [12114] }, 'PART_MACHINE_GROUP', [12114]],
  [{ machineBelongType: 'ALL_MACHINE', selectMachineIds: [0] }, 'ALL_MACHINE', []],
])('five cabinets edited with %j become %s %j', async (body, type, ids) => {
  const { account, edit } = await editing('王一鸣')
  expect((await edit(body)).code).toBe(200)
  expect(account.range).toEqual({ type, ids })
})

test("a refused edit changes nothing; an address is taken by any account but one's own", async () => {
  const { account, edit, get } = await editing('陈嘉禾')
  // The handler edits the account object in place, so only a deep copy can show what it was
  // before.
  const before = structuredClone(account)
  // The bodies fail at different checks, yet each also carries a valid new name. A handler that
  // wrote the name before finishing its checks would fail the comparison below. The taken address
  // differs from the stored one in case and by a trailing space, and still counts as taken.
  for (const [body, message] of [
    [{ machineBelongType: 'ALL_MACHINE', selectMachineIds: [] }, '范围不能为空'],
    [{ machineBelongType: 'ALL_ORGANIZATION', selectOrgIds: [0] }, '范围类型不正确'],
    [{ ...difference, selectMachineIds: [1220001] }, '范围不正确'],
    [{ roleIds: undefined }, '角色不能为空'],
    [{ email: 'KaYan@example.com ' }, '该邮箱已被使用'],
  ] as const)
    expect(await edit({ ...body, userName: '改名' })).toMatchObject({ message })
  expect(account).toEqual(before)

  // Without a userId no account is exempt, so even the account's own address is reported as taken.
  const check = `${app}/userApp/checkEmailUnique?email=${account.email}`
  expect((await get(check)).code).toBe(400)
  expect((await get(`${check}&userId=${account.userId}`)).code).toBe(200)
})

test("nobody reaches another merchant's accounts, acts without the right, or locks themselves out", async () => {
  const { world, account, who, post } = await editing('王一鸣')
  // The sender is a parameter so that the same deletion can be tried from different sessions. The
  // one that succeeds comes last, since the refusals before it need the account to exist.
  const remove = (send: typeof post, userId: number) => send(`${app}/userApp/delSysUser`, { userId })
  const neighbour = await signIn('13800000002', 1220, { logins: world.logins })
  expect((await remove(neighbour.post, account.userId)).message).toBe('账号不存在')
  const manager = await signIn('15000000002', 1211, { logins: world.logins })
  expect((await remove(manager.post, account.userId)).code).toBe(403)
  // The same person signed in at the organization above is still the same account, so deleting it
  // is refused there too.
  const top = await signIn('13800000002', 1200, { logins: world.logins })
  expect((await remove(top.post, who.account.userId)).message).toBe('不能对当前登录的账号执行该操作')
  expect((await remove(post, account.userId)).code).toBe(200)
})

test('new roles or a new range end what was granted before, a new name does not', async () => {
  const { world, account, edit } = await editing('王一鸣')
  const signInAnew = () => signIn(account.mobile, 1211, { logins: world.logins })
  const codeOf = async ({ get }: Awaited<ReturnType<typeof signIn>>) => (await get(`${app}/countryApp/list`)).code
  // The first body sends the range that is already stored, so only the name differs. The second
  // changes the roles. The third repeats those roles, which leaves the range as the only cause of
  // the 406.
  for (const [body, code] of [
    [{ userName: '王二鸣', machineBelongType: 'PART_MACHINE', selectMachineIds: account.range.ids }, 200],
    [{ roleIds: [2] }, 406],
    [{ roleIds: [2], machineBelongType: 'ALL_MACHINE', selectMachineIds: [0] }, 406],
  ] as const) {
    // Each round needs a session opened before its edit, because the one from the round before may
    // have been ended.
    const session = await signInAnew()
    await edit(body)
    expect(await codeOf(session)).toBe(code)
    expect(await codeOf(await signInAnew())).toBe(200)
  }
})

test('the census counts a cabinet on two routes once', async () => {
  const { post } = await signIn('13800000001', 2000)
  const census = async (...groupIds: number[]) =>
    (await post(`${app}/merchantMachineGroup/getMerchantMachineGroupCensusByGroupIds`, { groupIds })).data
  // Every cabinet of the night route is on the first day route too.
  expect(await census(20004)).toEqual({ groupCount: 1, machineCount: 5 })
  // The night route adds one to the groups but nothing to the cabinets, as its five are already
  // counted through route 20001.
  expect(await census(20001, 20004)).toEqual({ groupCount: 2, machineCount: (await census(20001)).machineCount })
})

test('a reset gives a number from abroad its first password again', async () => {
  const { world, account, post } = await editing('何嘉欣')
  const { userId, mobile } = account
  // Puts another password in place first, so that the reset has something to undo.
  Object.assign(world.logins.get(mobile) ?? expect.fail(), { password: 'own password' })
  await post(`${app}/userApp/resetPasswordByHKApp`, { userId, mobile, sysUserAreaType: 'CHINA_HONG_KONG' })
  await signIn(mobile, 1211, { logins: world.logins, password: '000002' })
})
