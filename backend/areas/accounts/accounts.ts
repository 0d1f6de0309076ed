/*
 * Answers the calls that list, show, create, edit, block and delete accounts, reset their
 * passwords and offer them roles. A handler first gets the caller, with a named right in nearly
 * all cases, then finds the organization or account within the caller's reach, and then checks the
 * body. Creating and editing share fieldsOf for the personal fields and rangeOf for the cabinets
 * or organizations an account covers. Changes are made in place on the world's accounts and
 * logins, so checks have to come before the first write.
 */
import { isDeepStrictEqual } from 'node:util'
import type {
  AccountDetail,
  AccountEdit,
  AccountFields,
  AccountQuery,
  Account as AccountRow,
  AccountStatus,
  NewAccount,
  RangeFields,
} from '../../../src/api/accounts/account'
import type { Role } from '../../../src/api/organizations/role'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, caller, done, ok, paged, Refusal } from '../../http'
import {
  type Account,
  accountsOf,
  addAccount,
  firstPasswordOf,
  organizationOf,
  type Range,
  refuseTakenEmail,
  rolesOf,
  rolesOffered,
} from '../../records/accounts'
import { matchesCabinet } from '../../records/cabinets'
import { isMerchant, type OrganizationNode, subtree } from '../../world'
import { accountOf, cabinetsBelow, cabinetsInRange, groupsOf, idsOfType } from './access'

const { app } = apiConfig

/** Two areas are stored under older names. */
const storedAreas: Record<string, string | undefined> = { CN: 'CHINA_MAINLAND', HK: 'CHINA_HONG_KONG' }
/**
 * An area without an older name is passed on as it is: HK becomes CHINA_HONG_KONG, SG stays SG.
 */
const storedAreaOf = ({ area }: Account) => storedAreas[area] ?? area

/**
 * Organization ranges belong to organizations, cabinet and line group ranges to merchants. The two
 * sides must differ: PART_MACHINE at a merchant gives false !== true and suits, ALL_ORGANIZATION
 * at a merchant gives true !== true and doesn't.
 */
const suits = (type: Range['type'], organization: OrganizationNode) =>
  type.endsWith('ORGANIZATION') !== isMerchant(organization)

const roleRow = ({ roleId, roleName }: Pick<Role, 'roleId' | 'roleName'>): Role => ({ roleId, roleName })

/**
 * The part of an account that the list and the detail share. Roles come in the order of the
 * world's roles, not of the account's roleIds, and an id without a role is left out.
 */
const staffOf = ({ world }: Caller, account: Account) => ({
  userId: account.userId,
  userName: account.nickName,
  mobile: account.mobile,
  machineBelongType: account.range.type,
  sysRoleSimpleList: rolesOf(world)
    .filter(({ roleId }) => account.roleIds.includes(roleId))
    .map(roleRow),
})

/**
 * Checks the personal fields and returns them under the names used in the record. Missing fields
 * default to empty values, so they meet the same refusals as empty ones. Pass the stored account
 * when editing; without it only the roles on offer are accepted.
 */
function fieldsOf(who: Caller, body: Partial<AccountFields>, stored?: Account) {
  const { userName = '', mobile = '', email = '', remark } = body
  const roleIds = (body.roleIds ?? []).map(Number)
  const offered = rolesOffered(who.world, who.organization.organizationId).map((role) => role.roleId)
  // Blanks alone are no name, but the length is taken untrimmed, as the name is also stored
  // untrimmed.
  if (!userName.trim() || userName.length > 32) throw new Refusal(400, '名称须为1-32个字符')
  if (!/^\d+$/.test(mobile)) throw new Refusal(400, '手机号只能由数字组成')
  if (roleIds.length === 0) throw new Refusal(400, '角色不能为空')
  // A role that the account already has may stay even if it is no longer offered; otherwise such
  // an account couldn't be edited without losing it.
  if (!roleIds.every((id) => offered.includes(id) || stored?.roleIds.includes(id))) throw new Refusal(400, '角色不存在')
  return { nickName: userName, mobile, email, remark, roleIds }
}

/** A difference changes the stored range if that is of its type, and otherwise replaces it. */
function rangeOf(who: Caller, organization: OrganizationNode, body: RangeFields, stored?: Range): Range {
  // The type is checked first because it picks the entry in the table below.
  const type = body.machineBelongType
  if (!type || !suits(type, organization)) throw new Refusal(400, '范围类型不正确')
  // Each type lists the ids selected, the ids deleted and the ids on offer, in that order; what is
  // missing becomes an empty list. Number lets ids sent as text match the stored ones.
  const [selected = [], deleted = [], offered = []] = {
    ALL_ORGANIZATION: [body.selectOrgIds],
    ALL_MACHINE: [body.selectMachineIds],
    PART_ORGANIZATION: [
      body.selectOrgIds,
      [],
      subtree(who.world, organization)
        .map((each) => each.organizationId)
        .filter(who.sees),
    ],
    PART_MACHINE: [
      body.selectMachineIds,
      body.delMachineIds,
      cabinetsBelow(who, organization).map((each) => each.machineId),
    ],
    PART_MACHINE_GROUP: [
      body.selectGroupIds,
      body.delGroupsIds,
      groupsOf(who, organization).map((each) => each.groupId),
    ],
  }[type].map((ids) => ids?.map(Number))

  // A difference may select nothing, for instance when it only removes cabinets.
  const isDifference = body.isNewInterface === 1
  if (selected.length === 0 && !isDifference) throw new Refusal(400, '范围不能为空')
  // A range of everything is sent as exactly [0] and stored without ids, so the type alone carries
  // its meaning.
  if (type.startsWith('ALL')) {
    if (selected.join() !== '0') throw new Refusal(400, '范围不正确')
    return { type, ids: [] }
  }
  // Ids already held pass the check even if the caller isn't offered them, so a range can be sent
  // back unchanged.
  const held = idsOfType(stored, type)
  if (!selected.every((id) => offered.includes(id) || held.includes(id))) throw new Refusal(400, '范围不正确')
  // Selected ids are added after the deletions, so an id in both lists stays. With 1 to 5 held, 2
  // deleted and 5 and 9 selected, the result is 1, 3, 4, 5, 9; the Set drops the second 5.
  const kept = isDifference ? held.filter((id) => !deleted.includes(id)) : []
  return { type, ids: [...new Set([...kept, ...selected])] }
}

/** Nobody locks themselves out. */
function othersAccount(who: Caller, userId?: number | string) {
  const { account } = accountOf(who, userId)
  // Compares the objects themselves, which works as long as the caller's account is the very
  // record in the world's list.
  if (account === who.account) throw new Refusal(400, '不能对当前登录的账号执行该操作')
  return account
}

export const calls = area()
  .post(`${app}/userApp/user/page`, async (c) => {
    const who = caller(c, 'account_manage')
    const { orgId, userKey, machineKey, ...paging } = await c.req.json<AccountQuery>()
    const organization = organizationOf(who, orgId)
    // Keeps the accounts directly in this organization, not those in organizations below it, and
    // matches the key against name or number.
    const rows = accountsOf(who.world)
      .filter((account) => account.organizationId === organization.organizationId)
      .filter(({ nickName, mobile }) => [nickName, mobile].some((text) => text.includes(userKey.trim())))
      .flatMap((account): AccountRow[] => {
        const cabinets = cabinetsInRange(who, organization, account.range)
        // A cabinet key keeps only accounts whose range holds a matching cabinet.
        if (machineKey && !cabinets.some((cabinet) => matchesCabinet(cabinet, { machineKey }))) return []
        // Only ranges of chosen cabinets or line groups get a count. For other types, and for a
        // count of 0, it becomes undefined and so drops out of the JSON.
        const machineCount = (account.range.type.startsWith('PART_MACHINE') && cabinets.length) || undefined
        const { userStatus } = account
        return [{ ...staffOf(who, account), userStatus, orgName: organization.organizationName, machineCount }]
      })
    // Reversed before paging, so that the first page starts with the end of the stored list.
    return ok<PageResult<AccountRow>>(c, paged(rows.reverse(), paging))
  })
  .get(`${app}/userApp/user/detail`, (c) => {
    const who = caller(c, 'account_manage')
    const { account, organization } = accountOf(who, c.req.query('userId'))
    const { type, ids } = account.range
    // existOldData marks a range whose type doesn't fit the organization, such as cabinets held by
    // an organization's account. The id lists are null unless the range is of their type.
    return ok<AccountDetail>(c, {
      ...staffOf(who, account),
      email: account.email || null,
      remark: account.remark,
      existOldData: !suits(type, organization),
      sysUserAreaType: storedAreaOf(account),
      organizationIds: type === 'PART_ORGANIZATION' ? ids : null,
      machineIds: type === 'PART_MACHINE' ? ids : null,
    })
  })
  .post(`${app}/userApp/account`, async (c) => {
    const who = caller(c, 'account_manage_add')
    const body = await c.req.json<NewAccount>()
    const organization = organizationOf(who, c.req.query('orgId'))
    // The organization is named in both the query and the body, and the two must agree.
    if (Number(body.orgId) !== organization.organizationId) throw new Refusal(400, '所属组织不正确')
    // Outside CN an email address is required as well.
    if (!body.area || (body.area !== 'CN' && !body.email)) throw new Refusal(400, '所属地或邮箱不能为空')
    const fields = { ...fieldsOf(who, body), area: body.area, range: rangeOf(who, organization, body) }
    addAccount(who.world, organization, fields)
    return done(c)
  })
  .post(`${app}/userApp/update`, async (c) => {
    const who = caller(c, 'account_manage_edit')
    const body = await c.req.json<AccountEdit>()
    const { account, organization } = accountOf(who, body.userId)
    // From here to the assignment every step may refuse and none touches the record, so a refused
    // edit leaves no trace.
    const fields = fieldsOf(who, body, account)
    if (fields.mobile !== account.mobile) throw new Refusal(400, '手机号不能修改')
    refuseTakenEmail(who.world, fields.email, account.userId)
    // Only null keeps the range; leaving the type out goes to rangeOf and is refused there.
    const range = body.machineBelongType === null ? account.range : rangeOf(who, organization, body, account.range)
    const login = who.world.logins.get(account.mobile)
    // The order of ids counts: the same roles in another order are taken as a change.
    const isSame = isDeepStrictEqual([fields.roleIds, range], [account.roleIds, account.range])
    // Ends the sessions granted under the old rights, which then get a 406. A new name or address
    // alone must not do that.
    if (login && !isSame) login.rightsChanges++
    Object.assign(account, fields, { range })
    return done(c)
  })
  .post(`${app}/userApp/editSysUserStatus`, async (c) => {
    const who = caller(c, 'account_manage_block')
    const { userId, userStatus } = await c.req.json<{ userId?: number; userStatus: AccountStatus }>()
    // The type on the JSON is a promise that nothing enforces at run time, so the value is checked
    // here.
    if (!['ENABLED', 'DISABLED'].includes(userStatus)) throw new Refusal(400, '账号状态不正确')
    othersAccount(who, userId).userStatus = userStatus
    return done(c)
  })
  .post(`${app}/userApp/delSysUser`, async (c) => {
    const who = caller(c, 'account_manage_delete')
    const account = othersAccount(who, (await c.req.json<{ userId?: number }>()).userId)
    // Removes the record from the live array itself; a filtered copy would leave the world's list
    // unchanged.
    accountsOf(who.world).splice(accountsOf(who.world).indexOf(account), 1)
    return done(c)
  })
  .post(`${app}/userApp/resetPasswordByHKApp`, async (c) => {
    const who = caller(c, 'account_manage_edit')
    const { userId, mobile, sysUserAreaType } = await c.req.json<Partial<AccountEdit>>()
    const { account } = accountOf(who, userId)
    const login = who.world.logins.get(account.mobile)
    // The caller has to repeat the number and the area, the latter under its stored name, so HK
    // has to arrive as CHINA_HONG_KONG.
    if (!login || mobile !== account.mobile || sysUserAreaType !== storedAreaOf(account))
      throw new Refusal(400, '账号信息不匹配')
    if (account.area === 'CN') throw new Refusal(400, '中国大陆账号请通过短信验证码重置密码')
    login.password = firstPasswordOf(account)
    return done(c)
  })
  .get(`${app}/userApp/checkEmailUnique`, (c) => {
    const { email = '', userId } = c.req.query()
    // Without a userId this is NaN, which equals no id, so no account is exempt from the search.
    refuseTakenEmail(caller(c).world, email, Number(userId))
    return done(c)
  })
  .get(`${app}/roleApp/selectValidRoles`, (c) => {
    const { world, organization } = caller(c, 'account_manage')
    return ok<Role[]>(c, rolesOffered(world, organization.organizationId).map(roleRow))
  })
