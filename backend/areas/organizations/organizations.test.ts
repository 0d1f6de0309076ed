/*
 * Tests creating and editing organizations, and handing rights and roles down the tree, by posting
 * to the handlers as a signed-in user. Most tests start from headquarters, which signs in at
 * organization 1200 and returns helpers with a valid body that a test overrides in part. They then
 * look at the world's records directly, or sign in again with the same logins to see what an
 * account may do.
 */
import { expect, test } from 'vitest'
import { permissionTable } from '../../../src/utils/permissionTable'
import { apiConfig } from '../../http'
import { accountsOf, roleIds, rolesOffered } from '../../records/accounts'
import { cabinetsOf } from '../../records/cabinets'
import { librariesHeldBy } from '../../records/libraries'
import { allMenus, codesOfMenus } from '../../records/menus'
import { operationOf } from '../../records/organizations'
import { payConfigsHeldBy } from '../../records/payConfigs'
import { signIn } from '../../testing'

const { app } = apiConfig
const OPERATE = `${app}/organizationConfigApp/operate`

test("each of the app's rights is granted by a menu", () => {
  // Checks one direction: a permission that no menu grants fails here, while menus may hold
  // further codes.
  expect(allMenus.flatMap((menu) => menu.codes)).toEqual(expect.arrayContaining(Object.values(permissionTable)))
})

/**
 * Organization 1200 is the caller's own, which matters below: it can edit those under it in full,
 * but itself in its settings alone.
 */
async function headquarters() {
  const session = await signIn('13800000002', 1200)
  const { world } = session.who
  const given = { menuIds: [1100, 1101], skuGroupIds: [1], payInfoIds: [] }
  // Copies a full set of settings, because a call that leaves one out is refused, and sets the
  // threshold to 45 so that the change can be told from what was there.
  const organizationConfigs = { ...operationOf(world, 1200).settings, outStorageThreshold: 45 }
  // Valid as it stands, with an organization, a merchant and two administrators. The fields come
  // last in the body, so they replace whole entries: a new defaultMerchant has to repeat
  // customerTel.
  const create = (fields: object = {}) =>
    session.post(`${app}/organizationApp/insert`, {
      ...given,
      organizationConfigs,
      parentId: '1210',
      organizationType: '1',
      organizationName: '苏州片区',
      contactName: '沈立',
      contactTel: '95188',
      payInfoIds: ['21210', '10012'],
      isCreateAdminUser: true,
      defaultSysUser: { nickName: '甲', userName: '13911110000', emailAddress: '', contactArea: 'CN' },
      isCreateMerchant: true,
      defaultMerchant: { merchantName: '园区店', customerTel: '95188' },
      merchantRoleIds: [roleIds.supervisor],
      isCreateMerchantAdminUser: true,
      defaultMerchantSysUser: { nickName: '乙', userName: '91234567', emailAddress: 'yi@example.com', area: 'HK' },
      ...fields,
    })
  const operate = (orgId: number, fields: object = {}) =>
    session.post(OPERATE, { ...given, orgId, organizationConfigs, updateType: 'SAME', ...fields })
  return { ...session, world, create, operate }
}

test('a creation makes both organizations with what they were given, and administrators with no more than that', async () => {
  const { world, create } = await headquarters()
  expect((await create()).code).toBe(200)
  // The organization is added before its merchant, so they are the last two in this order.
  const [group, merchant] = world.organizations.slice(-2)
  expect(merchant).toMatchObject({ organizationName: '园区店', parentId: group?.organizationId, organizationLevel: 4 })
  const id = merchant?.organizationId ?? 0
  expect(operationOf(world, id).settings.outStorageThreshold).toBe(45)
  // Two configs were sent, and a merchant takes the first.
  expect(payConfigsHeldBy(world, id).map((config) => config.payInfoId)).toEqual(['21210'])
  expect(librariesHeldBy(world, id).map((library) => library.groupName)).toEqual(['平台商品库', '默认商品库'])
  expect(rolesOffered(world, id).map((role) => role.roleId)).toContain(roleIds.supervisor)
  const { who } = await signIn('91234567', id, { logins: world.logins, password: '234567' })
  // The administrator role doesn't widen what the organization was given: the rights are those of
  // the two menus.
  expect(who.permissions).toEqual(codesOfMenus([1100, 1101]))
})

test('a refused creation makes nothing', async () => {
  const { world, create } = await headquarters()
  const counts = () => [world.organizations.length, accountsOf(world).length]
  const before = counts()
  const taken = { nickName: '乙', userName: '91234567', emailAddress: 'ya@example.com', area: 'HK' }
  // Each row spoils one field of a body that otherwise passes, so the message shows which check
  // refused it. '10012' needs a company id when it stands alone, though not beside '21210' as in
  // the default body.
  for (const [fields, message] of [
    [{ defaultMerchant: { merchantName: '西湖便利', customerTel: '95188' } }, '该名称已经存在'],
    [{ defaultMerchantSysUser: taken }, '该邮箱已被使用'],
    [{ organizationType: '2' }, '商户之下不能创建组织或商户'],
    [{ merchantRoleIds: [roleIds.accountant] }, '角色不存在或无权分配'],
    [{ payInfoIds: ['10012'] }, '公司ID不能为空'],
    [{ businessCertAttachmentIds: [12000] }, '资质图片不存在或无权分配'],
    [{ parentId: '700' }, '无权访问该组织'],
  ] as const)
    expect(await create(fields)).toMatchObject({ message })
  // Counted once after all the calls, so anything left behind by one of them shows up here.
  expect(counts()).toEqual(before)
})

test.each([
  ['SAME', [20, 45]],
  ['ALL', [45]],
])("a threshold for %s leaves a merchant's doors with %j", async (updateType, thresholds) => {
  const { world, operate } = await headquarters()
  // The distinct thresholds of one merchant's doors, so the expected lists don't depend on how
  // many doors it has.
  const thresholdsIn = (id: number) => {
    const doors = cabinetsOf(world).flatMap((each) => (each.merchantId === id ? each.companyMachineStatusVOList : []))
    return [...new Set(doors.map((door) => door.skuThreshold))].sort()
  }
  expect((await operate(1220, { updateType })).code).toBe(200)
  // 1211 is another merchant, whose doors must stay at 30 whatever is done to 1220.
  expect([thresholdsIn(1220), thresholdsIn(1211)]).toEqual([thresholds, [30]])
})

test('an organization can take rights from those below it, and give none to itself', async () => {
  const { world, operate, get } = await headquarters()
  const before = (await get(`${OPERATE}?orgId=1200`)).data
  // The default body names menus and a library, which is what gets it refused here; with those
  // lists empty the same call goes through and changes the threshold alone.
  expect((await operate(1200)).message).toBe('不能修改当前组织自身的权限')
  await operate(1200, { menuIds: [], skuGroupIds: [] })
  expect((await get(`${OPERATE}?orgId=1200`)).data).toEqual({
    ...before,
    configs: { ...before.configs, outStorageThreshold: 45 },
  })

  // Cuts 1210 down to two menus. The edit doesn't touch 1211, yet an account there loses the rest
  // as well, because rights are limited by those above.
  await operate(1210)
  const { who } = await signIn('13800000002', 1211, { logins: world.logins })
  expect(who.permissions).toEqual(codesOfMenus([1100, 1101]))
  // Menu 1201 is no longer among the rights of 1210, so it can't be handed on to 1211.
  expect((await operate(1211, { menuIds: [1201] })).message).toBe('功能权限不存在或无权分配')
})

test("a changed role changes its accounts' rights, and a range set further down leaves the rest of it alone", async () => {
  const { world, post, get } = await headquarters()
  const roleId = roleIds.supervisor
  await post(`${app}/roleApp/updateRole`, { id: roleId, roleName: '区域督导', desc: '管账号', menuIds: [1700, 1701] })
  // Signs in anew after the role was changed, so the rights are worked out from its new menus.
  const { who } = await signIn('15600000002', 1200, { logins: world.logins })
  expect(who.permissions).toContain(permissionTable.account_manage)

  await post(`${app}/roleApp/range`, { orgId: 1210, roleId, orgIds: [1211] })
  const { data } = await get(`${app}/roleApp/range?orgId=1200&roleId=${roleId}`)
  // The array has to match in length and order. 1200 and 1220 are still there although the range
  // set from 1210 named just 1211.
  expect(data).toMatchObject([1200, 1210, 1211, 1220].map((organizationId) => ({ organizationId })))
  expect((await post(`${app}/roleApp/delOrgRoles`, { organizationId: 1210, roleIds: [roleId] })).message).toBe(
    '不能删除该角色',
  )
})
