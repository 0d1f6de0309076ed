import { app } from '@/utils/address'
import type { Maybe, Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { Machine, MachineId } from '../cabinets/cabinet'
import type { OrganizationId, OrganizationNode } from '../organizations/organization'
import type { Role } from '../organizations/role'
import type { LineGroup } from '../statistics/statistics'

const hideLoading = true

/** A country or region that a phone number may belong to. */
export interface Country {
  /** Such as "CN". */
  code: string
  name: string
}

export type AccountStatus = 'ENABLED' | 'DISABLED'

/** The first two are for the accounts of an organization, the others for those of a merchant. */
export type RangeType = 'ALL_ORGANIZATION' | 'PART_ORGANIZATION' | 'ALL_MACHINE' | 'PART_MACHINE' | 'PART_MACHINE_GROUP'

interface Staff {
  userId: Numeric
  userName: string
  /** The login name. */
  mobile: string
  sysRoleSimpleList: Role[]
  machineBelongType: RangeType
}

export type Account = Wire<Staff & { userStatus: AccountStatus; orgName: string; machineCount: number }, 'userId'>

export type AccountDetail = Wire<
  Staff & {
    email: string
    remark: string
    organizationIds: OrganizationId[]
    machineIds: MachineId[]
    /** The stored range no longer suits the account, and has to be chosen again. */
    existOldData: boolean
    /** The area of the number, but not always by its country's code: "CHINA_MAINLAND" is "CN". */
    sysUserAreaType: string
  },
  'userId'
>

export interface AccountFields {
  userName: string
  /** Digits only. */
  mobile: string
  email: string
  remark: string
  roleIds: Role['roleId'][]
}

/** A range as it is saved: whole, as a difference from the stored one, or (with the type null) not at all. */
export interface RangeFields {
  machineBelongType: RangeType | null
  /** [0] is all, here and for the cabinets. */
  selectOrgIds?: OrganizationId[]
  selectMachineIds?: MachineId[]
  selectGroupIds?: Numeric[]
  /** Marks a difference: the "select" list is added, the "del" list removed. */
  isNewInterface?: 1
  delMachineIds?: MachineId[]
  delGroupsIds?: Numeric[]
}

export type NewAccount = AccountFields & RangeFields & { orgId: OrganizationId; area: string }
export type AccountEdit = AccountFields & RangeFields & { userId: Numeric; sysUserAreaType?: string }

export interface AccountQuery extends PageQuery {
  orgId?: OrganizationId
  username: ''
  mobile: ''
  /** Only the accounts whose range holds such a cabinet. */
  machineKey: string
  /** A piece of the number or the name. */
  userKey: string
}

export type RangeMachine = Pick<Machine, 'machineId' | 'machineCode' | 'machineName'>
type MachinePage = PageResult<RangeMachine> | null

interface RangeMachineQuery extends PageQuery {
  userId?: Numeric
  organizationId?: OrganizationId
  /** Left out of the answer. */
  noMachineIds?: MachineId[]
  machineKeyName: string
}

export interface LineGroupQuery extends PageQuery {
  organizationId: OrganizationId
  /** Empty for an account that doesn't exist yet. */
  userId: Numeric
  groupName: string
  /** True: those of the account's range; false: the organization's others. */
  isContain: boolean
  /** Left out of the answer. */
  groupIds: Numeric[]
}

export interface OrganizationMachineQuery {
  orgIds: OrganizationId[]
  machineKeyName: string
  pageNo: number
  pageSize: number
}

export type RangeCounts = Wire<{ selectMachineCount: number; unSelectMachineCount: number }>
export type LineGroupCensus = Wire<{ groupCount: number; machineCount: number }>

/** In the order in which they are offered; the first is the default. */
export const getCountryList = () => read<Country[] | null>(app`/countryApp/list`)

export const getAccountList = (body: AccountQuery) =>
  read<PageResult<Account> | null>(app`/userApp/user/page`, { body, hideLoading })

export const getAccountDetail = (query: { userId: Numeric }) =>
  read<AccountDetail | null>(app`/userApp/user/detail`, { query, hideLoading })

export const addAccount = (body: NewAccount) =>
  write(app`/userApp/account`, { query: { orgId: body.orgId }, body, hideLoading })

export const editAccount = (body: AccountEdit) => write(app`/userApp/update`, { body, hideLoading })

export const changeAccountStatus = (body: { userId: Numeric; userStatus: AccountStatus }) =>
  write(app`/userApp/editSysUserStatus`, { body, hideLoading })

export const deleteAccount = (body: { userId: Numeric }) => write(app`/userApp/delSysUser`, { body, hideLoading })

/** The password becomes the last six digits of the number. */
export const resetPasswordByHKApp = (body: {
  userId: Numeric
  mobile: Maybe<string>
  sysUserAreaType: Maybe<string>
}) => write(app`/userApp/resetPasswordByHKApp`, { body, hideLoading })

/** Those that may be given to an account. */
export const getRoleList = () => read<Role[] | null>(app`/roleApp/selectValidRoles`, { hideLoading })

/** The first organizations in which the user may create accounts. */
export const getUserOrgPage = () =>
  read<PageResult<OrganizationNode> | null>(app`/organizationApp/userOrg/page`, {
    query: { pageNo: 1, pageSize: 10 },
    hideLoading,
  })

export const getOrgTree = (organizationId: OrganizationId) =>
  read<OrganizationNode | null>(app`/organizationApp/getOrgTree/${organizationId}`, { hideLoading })

export const getMachineNum = (query: { userId: Numeric }) =>
  read<RangeCounts | null>(app`/companyMachine/queryUserMachinePermiCountNew`, { query, hideLoading })

export const getSelectedMachine = (query: RangeMachineQuery) =>
  read<MachinePage>(app`/companyMachine/queryUserMachinePermiNew`, { query, hideLoading })

export const getUnSelectedMachine = (query: RangeMachineQuery) =>
  read<MachinePage>(app`/companyMachine/queryUserUnSelectMachinePermiNew`, { query, hideLoading })

export const getOrganizationMachine = (body: OrganizationMachineQuery) =>
  read<MachinePage>(app`/companyMachine/organization`, { body, hideLoading })

export const getLineGroup = (body: LineGroupQuery) =>
  read<PageResult<LineGroup> | null>(app`/merchantMachineGroup/getMerchantMachineGroupPageByUserId`, { body })

export const getLineMachineNum = (body: { orgId?: OrganizationId; userId: Numeric }) =>
  read<LineGroupCensus | null>(app`/merchantMachineGroup/getMerchantMachineGroupCensusByUserId`, { body, hideLoading })

export const getAddLineMachineNum = (body: { groupIds: Numeric[] }) =>
  read<LineGroupCensus | null>(app`/merchantMachineGroup/getMerchantMachineGroupCensusByGroupIds`, { body })

// What the range pickers read when they choose the scope of a price strategy.

export type ScopeMachines = Wire<{ records: RangeMachine[]; total: number }>

export const getSelectOrganizationIds = (query: { skuPolicyId: string }) =>
  read<{ organizationId: OrganizationId }[] | null>(app`/policyScope/selectOrganizationList`, { query, hideLoading })

/** The whole scope at once. */
export const getSelectMachine = (skuPolicyId: string) =>
  read<ScopeMachines | null>(app`/policyScope/machinePageRight`, {
    body: { pageNum: 1, pageSize: 99999, skuPolicyId },
    hideLoading,
  })

/** The cabinets outside the scope; `machineCode` is the search text. */
export const getUnSelectMachine = (body: PageQuery & { skuPolicyId: string; machineCode?: string }) =>
  read<ScopeMachines | null>(app`/policyScope/machinePageLeft`, { body, hideLoading })
