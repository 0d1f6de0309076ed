/*
 * Checks how a status list's query comes about and how news from the detail page changes a row.
 * Each query case runs the whole path: stored hand-over, `firstFilter`, the user's choices on top,
 * `listQuery`, then the text of the address. Comparing that text also pins which values drop out
 * and in which order the rest stand.
 */
import { expect, test } from 'vitest'
import type { Machine } from '@/api/cabinets/cabinet'
import { queryText } from '@/utils/address'
import type { DictEntry } from '@/utils/records'
import type { MachineSearchInfo } from '@/utils/storageUtil'
import { type CabinetFilter, firstFilter, listQuery, patchRow } from './statusLists'

const entry = (code: string, children?: DictEntry[]) => ({ dictLabel: '', dictValue: 0, dictValueStr: code, children })
const runningTypes = [entry('NORMAL'), entry('ERROR', [entry('CAMERA'), entry('LOCK')])]
const idle: MachineSearchInfo = { tabType: 'allTab', machineFrom: null, searchKey: null, searchValue: null }

// The organization is missing from the "allTab" queries, because that list drops it. In the last
// case the list's fixed NOT_ACTIVE replaces the empty work status but keeps its place before
// `doors`.
test.each<[string, Partial<MachineSearchInfo>, Partial<CabinetFilter>, string]>([
  ['nothing chosen', {}, {}, ''],
  [
    "home's abnormal cabinets",
    { tabType: 'abnormalTab', machineFrom: 'index', searchKey: 'operaStatus', searchValue: 'ABLE,DISABLE' },
    {},
    'organizationId=12&operaStatus=ABLE,DISABLE&powerStatus=POWERED&runningStatusTypeNums=CAMERA&runningStatusTypeNums=LOCK',
  ],
  [
    "home's locked cabinets",
    { machineFrom: 'index', searchKey: 'machineWorkStatus', searchValue: 'COMPANY_DISABLE,ORGANIZATION_DISABLE' },
    {},
    'machineWorkStatusList=COMPANY_DISABLE,ORGANIZATION_DISABLE',
  ],
  ['a hand-over that has been applied', { machineFrom: '', searchKey: 'operaStatus', searchValue: 'ABLE' }, {}, ''],
  [
    'a search among the cabinets that are not activated',
    { tabType: 'noActiveTab', machineFrom: 'index', searchKey: 'machineWorkStatus', searchValue: '' },
    { machineKey: ' QM1 ', group: { groupId: 3, groupName: '城西线' }, doors: ['TWO_NUM'] },
    'organizationId=12&machineKey=QM1&groupId=3&machineWorkStatusList=NOT_ACTIVE&doors=TWO_NUM',
  ],
])('the query for %s', (_, stored, chosen, expected) => {
  const info = { ...idle, ...stored }
  const query = listQuery(info.tabType, { ...firstFilter(info), ...chosen }, { organizationId: 12, runningTypes })
  expect(query && decodeURIComponent(queryText(query))).toBe(expected)
})

// An ERROR entry with an empty list of children counts like no entry at all.
test('the abnormal list has no query without the kinds of fault', () => {
  expect(listQuery('abnormalTab', firstFilter(idle), { runningTypes: [entry('ERROR', [])] })).toBeUndefined()
})

test('a row takes what the detail read of doors 1 and 2, and keeps what came empty', () => {
  // All three doors share this one object, so a patch that wrote into it instead of copying would
  // show up at the other doors.
  const onSale = { operaStatus: 'ABLE', nfc: 'ANT_NFC' }
  const row: Machine = {
    machineId: 1,
    machineCode: 'QM1',
    addressDetail: '旧址',
    doors: 3,
    powerStatus: 'POWERED',
    operaStatus: 'ABLE',
    companyMachineStatusVOList: [onSale, onSale, onSale],
  }
  // The patches build on each other: the second one's empty strings must keep the address and
  // status set by the first, and the third has no door status, so door 3 stays as it was.
  const patched = [
    { machineId: 1, addressDetail: '新址', operaStatus: 'COMPANY_DISABLE', doorNumber: 1, doorStatus: 'FACTORY' },
    { machineId: 1, addressDetail: '', operaStatus: '', doorNumber: 2, doorStatus: 'WAREHOUSE' },
    { machineId: 1, operaStatus: '', doorNumber: 3 },
  ].reduce(patchRow, row)
  expect(patched).toEqual({
    ...row,
    addressDetail: '新址',
    operaStatus: 'COMPANY_DISABLE',
    companyMachineStatusVOList: [
      { ...onSale, operaStatus: 'FACTORY' },
      { ...onSale, operaStatus: 'WAREHOUSE' },
      onSale,
    ],
  })
})
