import type { AccountDetail, AccountFields, LineGroupCensus, RangeFields, RangeType } from '@/api/accounts/account'
import { isNumEmpty } from '@/utils/format'
import { digitsOf } from '@/utils/numbers'
import type { Maybe, Numeric } from '@/utils/records'

export const rangeLabels: Record<RangeType, string> = {
  ALL_ORGANIZATION: '全部组织',
  PART_ORGANIZATION: '部分组织',
  ALL_MACHINE: '全部货柜',
  PART_MACHINE: '部分货柜',
  PART_MACHINE_GROUP: '线路分组',
}

/** What an account of a merchant, or of an organization, may have. The first is "all". */
export const rangeTypes = (isMerchant: boolean): [RangeType, ...RangeType[]] =>
  isMerchant ? ['ALL_MACHINE', 'PART_MACHINE', 'PART_MACHINE_GROUP'] : ['ALL_ORGANIZATION', 'PART_ORGANIZATION']

/** A type that is missing or doesn't suit the account is shown as the last one. */
export const shownRangeType = (isMerchant: boolean, type: Maybe<RangeType>): RangeType =>
  rangeTypes(isMerchant).find((each) => each === type) ?? (isMerchant ? 'PART_MACHINE_GROUP' : 'PART_ORGANIZATION')

export const isAll = (type?: RangeType) => type === 'ALL_ORGANIZATION' || type === 'ALL_MACHINE'

export const cabinetsText = (count: Numeric) => `已选择${count}台货柜`

/** A figure that isn't known shows as dashes. Of a new account, the number of groups always is. */
export const lineGroupsText = (census: Maybe<LineGroupCensus>, groupCount?: number) =>
  `已选择${groupCount ?? isNumEmpty(census?.groupCount)}个线路分组，共计${isNumEmpty(census?.machineCount)}台货柜`

/** A stored account, as the pages that change it are handed it. Each saves it with one of the ranges below. */
export interface AccountInfo extends AccountFields {
  userId: Numeric
  /** Null while the range has to be chosen again. */
  machineBelongType: RangeType | null
}

export const accountInfoOf = (detail: AccountDetail, isMerchant: boolean): AccountInfo => ({
  userId: detail.userId,
  userName: detail.userName ?? '',
  mobile: digitsOf(detail.mobile ?? ''),
  email: detail.email?.trim() ?? '',
  remark: detail.remark ?? '',
  roleIds: (detail.sysRoleSimpleList ?? []).map((role) => role.roleId),
  machineBelongType: detail.existOldData && !isMerchant ? null : (detail.machineBelongType ?? null),
})

export const unchangedRange: RangeFields = { machineBelongType: null }

/** `ids` are those of a partial range. */
export function wholeRange(machineBelongType: RangeType, ids: Numeric[] = []): RangeFields {
  const list = isAll(machineBelongType) ? [0] : ids
  if (machineBelongType === 'PART_MACHINE_GROUP') return { machineBelongType, selectGroupIds: list }
  return { machineBelongType, [machineBelongType.endsWith('MACHINE') ? 'selectMachineIds' : 'selectOrgIds']: list }
}

/** Added to a range of another type, the additions become the range. */
export function rangeDifference(
  machineBelongType: 'PART_MACHINE' | 'PART_MACHINE_GROUP',
  { added = [], removed = [] }: { added?: Numeric[]; removed?: Numeric[] },
): RangeFields {
  const removal = machineBelongType === 'PART_MACHINE' ? { delMachineIds: removed } : { delGroupsIds: removed }
  return { ...wholeRange(machineBelongType, added), ...removal, isNewInterface: 1 }
}
