/*
 * Checks the figures on the home page: the time span behind each period, the order counts that a
 * user's rights allow, and the list, tab and filter that a cabinet count opens.
 */
import { expect, test } from 'vitest'
import type { CabinetCounts } from '@/api/home/home'
import { formatTimestamp } from '@/utils/dates'
import type { PermissionKey } from '@/utils/permissionTable'
import { cabinetCells, cabinetLinks, orderCells, rangeOf } from './counts'

// The dates sit on edges: the first second of a day, yesterday across a new year, and February of
// a leap year. A month runs to its last day, not just to the present moment.
test.each([
  ['今日', '2026-03-01 00:00:00', '2026-03-01', '2026-03-01'],
  ['昨日', '2026-01-01 23:59:59', '2025-12-31', '2025-12-31'],
  ['本月', '2026-12-31 08:00:00', '2026-12-01', '2026-12-31'],
  ['本月', '2028-02-01 00:00:00', '2028-02-01', '2028-02-29'],
] as const)('%s at %s runs from %s to %s', (period, now, first, last) => {
  const { startTime, endTime } = rangeOf(period, new Date(now).getTime())
  // Milliseconds are included, so an end at 23:59:59.000 would fail.
  const ends = [startTime, endTime].map((time) => formatTimestamp(time, 'YYYY-MM-DD HH:mm:ss.SSS'))
  expect(ends).toEqual([`${first} 00:00:00.000`, `${last} 23:59:59.999`])
})

const three = ['客诉订单 complaintsOrder', '异常订单 abnormalOrder', '超3天未支付订单 unPayedOrder']
const noPurchase = '今日开门未购物订单 saleOrder'

// The count of openings without a purchase needs both `index_notShopping_data` and
// `order_sale_detail`. With the first but not the second there are no cells at all, not even the
// three that `index_order_data` gives on its own.
test.each<[PermissionKey[], string[]]>([
  [['index_order_data'], three],
  [['index_order_data', 'order_sale_detail'], three],
  [
    ['index_order_data', 'index_notShopping_data', 'order_sale_detail'],
    [...three, noPurchase],
  ],
  [['index_notShopping_data', 'order_sale_detail'], [noPurchase]],
  [['index_order_data', 'index_notShopping_data'], []],
  [['index_notShopping_data'], []],
  [['order_sale_detail'], []],
])('the order counts of %j', (rights, expected) => {
  const cells = orderCells((key) => rights.includes(key))
  expect(cells.map(({ lines, list }) => `${lines.join('')} ${list}`)).toEqual(expected)
})

const counts = (noActivityMachine: number, lockMachine: number) => ({ noActivityMachine, lockMachine }) as CabinetCounts

// The link "未激活" depends on the user: a merchant gets a tab of its own, anyone else the full list
// filtered by `machineWorkStatus`. A null key means that the tab alone does the filtering.
test.each([
  ['货柜总数', true, 'allTab', null, null],
  ['正常货柜', true, 'normalTab', null, null],
  ['异常货柜', true, 'abnormalTab', 'operaStatus', 'ABLE,MERCHANT_DISABLE,FACTORY,DISABLE'],
  ['断电货柜', true, 'offPowerTab', 'operaStatus', 'ABLE,MERCHANT_DISABLE,FACTORY,DISABLE'],
  ['在售货柜', true, 'allTab', 'operaStatus', 'ABLE'],
  ['停售货柜', true, 'allTab', 'operaStatus', 'MERCHANT_DISABLE'],
  ['未投放货柜', true, 'allTab', 'operaStatus', 'UNDISTRIBUTED'],
  ['返厂货柜', true, 'allTab', 'operaStatus', 'FACTORY'],
  ['未激活', true, 'noActiveTab', null, null],
  ['未激活', false, 'allTab', 'machineWorkStatus', 'NOT_ACTIVE'],
  ['已锁', false, 'allTab', 'machineWorkStatus', 'COMPANY_DISABLE,ORGANIZATION_DISABLE'],
])('%s (a merchant: %s) opens %s with %s = %s', (text, isMerchant, tabType, searchKey, searchValue) => {
  // Both counts are 1, because a link with a count of zero is left out and could not be found
  // here.
  const cell = [...cabinetCells, ...cabinetLinks(counts(1, 1), isMerchant)].find((each) => each.text === text)
  expect(cell?.handOver).toEqual({ tabType, searchKey, searchValue, machineFrom: 'index' })
})

// Counts that haven't loaded give no links, just like zeros, and each link depends on its own
// count alone.
test.each([
  [undefined, []],
  [counts(0, 0), []],
  [counts(0, 3), ['已锁']],
  [counts(2, 0), ['未激活']],
])('the links for %j', (given, texts) => {
  expect(cabinetLinks(given, true).map(({ text }) => text)).toEqual(texts)
})
