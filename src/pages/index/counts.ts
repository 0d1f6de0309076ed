import dayjs from 'dayjs'
import type { CabinetCounts } from '@/api/home/home'
import { toNumber } from '@/utils/format'
import type { PermissionKey } from '@/utils/permissionTable'
import type { MachineSearchInfo, OrderConfigInfo } from '@/utils/storageUtil'

export const periods = ['今日', '昨日', '本月'] as const
export type Period = (typeof periods)[number]

export function rangeOf(period: Period, now = Date.now()) {
  const day = dayjs(now).subtract(period === '昨日' ? 1 : 0, 'day')
  const unit = period === '本月' ? 'month' : 'day'
  return { startTime: day.startOf(unit).valueOf(), endTime: day.endOf(unit).valueOf() }
}

export type OrderList = OrderConfigInfo['orderTabType']

export interface OrderCell {
  /** What is counted, and the list that shows it. */
  list: OrderList
  /** Its text, in the pieces that stand on lines of their own where there are four cells. */
  lines: string[]
  /** Its name in the analytics. */
  label: string
}

const openOrders: OrderCell[] = [
  { list: 'complaintsOrder', lines: ['客诉订单'], label: '客诉订单' },
  { list: 'abnormalOrder', lines: ['异常订单'], label: '异常订单' },
  { list: 'unPayedOrder', lines: ['超3天', '未支付订单'], label: '未支付订单' },
]
const noPurchase: OrderCell = { list: 'saleOrder', lines: ['今日开门', '未购物订单'], label: '未购物订单' }

export function orderCells(holds: (key: PermissionKey) => boolean): OrderCell[] {
  const first = holds('index_order_data') ? openOrders : []
  if (!holds('index_notShopping_data')) return first
  return holds('order_sale_detail') ? [...first, noPurchase] : []
}

export interface CabinetCell {
  text: string
  count: keyof CabinetCounts
  /** Opens the cabinet tab on the cabinets counted. */
  handOver: MachineSearchInfo
}

const cell = (
  text: string,
  count: CabinetCell['count'],
  tabType: MachineSearchInfo['tabType'],
  searchKey: MachineSearchInfo['searchKey'] = null,
  searchValue: string | null = null,
): CabinetCell => ({ text, count, handOver: { tabType, searchKey, searchValue, machineFrom: 'index' } })

const PLACED = 'ABLE,MERCHANT_DISABLE,FACTORY,DISABLE'

export const cabinetCells = [
  cell('货柜总数', 'machineCount', 'allTab'),
  cell('正常货柜', 'nomalMachine', 'normalTab'),
  cell('异常货柜', 'exceptionMachine', 'abnormalTab', 'operaStatus', PLACED),
  cell('断电货柜', 'unPowerMachine', 'offPowerTab', 'operaStatus', PLACED),
  cell('在售货柜', 'onSellMachine', 'allTab', 'operaStatus', 'ABLE'),
  cell('停售货柜', 'stopSellMachine', 'allTab', 'operaStatus', 'MERCHANT_DISABLE'),
  cell('未投放货柜', 'notReleasedMachine', 'allTab', 'operaStatus', 'UNDISTRIBUTED'),
  cell('返厂货柜', 'factoryMachine', 'allTab', 'operaStatus', 'FACTORY'),
]

/** The links below the cells, each only while there is such a cabinet. */
export const cabinetLinks = (counts: CabinetCounts | undefined, isMerchant: boolean) =>
  [
    // Only a merchant's cabinet tab has a list of its own for these.
    isMerchant
      ? cell('未激活', 'noActivityMachine', 'noActiveTab')
      : cell('未激活', 'noActivityMachine', 'allTab', 'machineWorkStatus', 'NOT_ACTIVE'),
    cell('已锁', 'lockMachine', 'allTab', 'machineWorkStatus', 'COMPANY_DISABLE,ORGANIZATION_DISABLE'),
  ].filter(({ count }) => toNumber(counts?.[count]) > 0)
