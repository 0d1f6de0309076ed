import type { Machine, MachineQuery, Merchant } from '@/api/cabinets/cabinet'
import type { LineGroup } from '@/api/statistics/statistics'
import type { NewsOf } from '@/stack/contracts'
import type { DictEntry } from '@/utils/records'
import type { MachineSearchInfo } from '@/utils/storageUtil'

export type TabType = MachineSearchInfo['tabType']

/** What the sheet chooses, each as a list of codes. */
export interface SheetChoices {
  workStatuses: string[]
  operaStatuses: string[]
  /** One at most. */
  doors: string[]
}

/** All that the user narrows a status list by. */
export interface CabinetFilter extends SheetChoices {
  machineKey: string
  merchant?: Merchant
  group?: LineGroup
}

/** Each list's name and its own filter, which no choice of the user lifts. */
export const statusLists: Record<TabType, { name: string; fixed: MachineQuery }> = {
  allTab: { name: '全部', fixed: {} },
  normalTab: { name: '正常', fixed: { powerStatus: 'POWERED', runningStatusTypeNums: ['NORMAL'] } },
  abnormalTab: { name: '异常', fixed: { powerStatus: 'POWERED' } },
  offPowerTab: { name: '断电', fixed: { powerStatus: 'OFF_POWER' } },
  unallocatedTab: { name: '未分配', fixed: { isUndistributed: 1 } },
  noActiveTab: { name: '未激活', fixed: { machineWorkStatusList: 'NOT_ACTIVE' } },
}

export function tabsFor(isMerchant: boolean) {
  const types = [
    'allTab',
    'normalTab',
    'abnormalTab',
    'offPowerTab',
    isMerchant ? 'noActiveTab' : 'unallocatedTab',
  ] as const
  return types.map((type) => ({ type, name: statusLists[type].name }))
}

const noChoices = (): SheetChoices => ({ workStatuses: [], operaStatuses: [], doors: [] })

/** The filter that a list starts with: the home tab's, while that waits to be applied. */
export function firstFilter(info: Partial<MachineSearchInfo> = {}): CabinetFilter {
  const { tabType, searchKey, searchValue, machineFrom } = info
  const codes = machineFrom === 'index' && searchValue ? searchValue.split(',') : []
  return {
    ...noChoices(),
    machineKey: '',
    operaStatuses: searchKey === 'operaStatus' ? codes : [],
    workStatuses: searchKey === 'machineWorkStatus' && tabType === 'allTab' ? codes : [],
  }
}

/** Nothing for the abnormal list while the running types name no fault: it would hold every powered cabinet. */
export function listQuery(
  type: TabType,
  filter: CabinetFilter,
  { organizationId, runningTypes }: { organizationId?: number; runningTypes?: DictEntry[] },
): MachineQuery | undefined {
  const query = {
    organizationId: type === 'allTab' ? undefined : organizationId,
    machineKey: filter.machineKey.trim(),
    merchantId: filter.merchant?.organizationId,
    groupId: filter.group?.groupId,
    machineWorkStatusList: filter.workStatuses.join(),
    operaStatus: filter.operaStatuses.join(),
    doors: filter.doors[0],
    ...statusLists[type].fixed,
  }
  if (type !== 'abnormalTab') return query
  const faults = runningTypes?.find((entry) => entry.dictValueStr === 'ERROR')?.children
  return faults?.length ? { ...query, runningStatusTypeNums: faults.map((entry) => entry.dictValueStr) } : undefined
}

/** A row with what the detail has read of its cabinet. An empty value changes nothing. */
export const patchRow = (row: Machine, news: NewsOf<'/pages/containerDetail/containerDetail'>): Machine => ({
  ...row,
  machineName: news.machineName || row.machineName,
  addressDetail: news.addressDetail || row.addressDetail,
  operaStatus: news.operaStatus || row.operaStatus,
  companyMachineStatusVOList: row.companyMachineStatusVOList?.map((door, index) =>
    index + 1 === news.doorNumber && news.doorStatus ? { ...door, operaStatus: news.doorStatus } : door,
  ),
})
