// For the order lists' tests, which mock `read`: a back end of fifty orders, on a fixed day.
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, vi } from 'vitest'
import { read } from '@/utils/request'
import { filterOf, type HandOver, type ListSettings, type OrderFilter } from './lists/listSettings'
import { type OrderList, useOrderList } from './orderList'

export type Body = Record<string, unknown>

const entries = (...codes: string[]) => codes.map((dictValueStr) => ({ dictValueStr }))
/**
 * A timer fires only after the promise callbacks already queued, and those they queue in turn, so
 * chains of mocked replies have run by then.
 */
export const settle = () => new Promise((resolve) => setTimeout(resolve))
export const at = (time: string) => new Date(`2023-${time}`).getTime()

/** By the last word of a call's address; every other call is for a page. */
export let answers: Record<string, (body: Body) => unknown>
/**
 * These are assigned anew before each test. Importers see the new values because module bindings
 * are live, but a copy kept from an earlier test would be stale.
 */
export let lookups: string[]
export let bodies: Body[]
export let stored: { orderId: string; payStatus?: string }[]

function page(body: Body) {
  bodies.push(body)
  // Only an order id narrows the rows. Consumers and cabinets don't, so tests must check those in
  // `bodies`.
  const rows = stored.filter(({ orderId }) => !body.orderId || orderId === body.orderId)
  // The size is fixed at 20, whatever the body asks. Page 3 of the fifty orders starts at 40 and
  // holds the last ten.
  const start = (Number(body.pageNum) - 1) * 20
  return { records: rows.slice(start, start + 20), total: rows.length, pages: Math.ceil(rows.length / 20) }
}

beforeEach(() => {
  setActivePinia(createPinia())
  // Fake timers are not switched on, so this fixes the date only, and the `setTimeout` in `settle`
  // still fires.
  vi.setSystemTime(at('03-15 10:00'))
  lookups = []
  bodies = []
  stored = Array.from({ length: 50 }, (_, index) => ({ orderId: `${index}` }))
  answers = {
    mulitType: () => ({
      c_complaint_order_page_status: entries('NONE', 'TODO', 'DOING', 'AUDITING', 'DONE'),
      order_anomaly_status: entries('NONE', 'TODO', 'HANDING', 'DONE'),
    }),
    userComponent: () => [],
    orderComponent: () => [{ orderId: '7' }],
    getMachineListByMachineKey: () => [{ machineId: 1 }, { machineId: 2 }],
  }
  vi.mocked(read).mockImplementation(async (url, options) => {
    const name = url.slice(url.lastIndexOf('/') + 1)
    // The dictionaries are answered too but not recorded, so `lookups` holds nothing but search
    // calls.
    if (/Component|MachineKey/.test(name)) lookups.push(name)
    // The answer is awaited, so a test can return a promise and hold a reply back.
    return { code: 200, message: '', data: await (answers[name] ?? page)(options?.body as Body) }
  })
})
afterEach(() => vi.useRealTimers())

export async function open(settings: ListSettings, handOver?: HandOver) {
  const list = useOrderList(settings)
  await list.show(handOver)
  await settle()
  return list
}

/**
 * Expects a list that is already open, and waits until the request that follows the new filter has
 * been answered.
 */
export async function confirm({ state }: OrderList, filter: OrderFilter) {
  state.filter = filter
  await settle()
}

/**
 * The start is a day, taken from midnight; the end must bring its own time.
 */
export const period = (start: string, end: string) => ({
  createStartTime: at(`${start} 00:00`),
  createEndTime: at(end),
})
export const FIRST = { pageNum: 1, pageSize: 20, orderId: null, customerIdList: [], machineIdList: [] }
export const NO_PERIOD = { createStartTime: null, createEndTime: null }
/**
 * What the sale list asks for when it is just opened: its period is the day fixed in `beforeEach`,
 * so the two must change together.
 */
export const SALE = {
  ...FIRST,
  ...period('03-15', '03-15 23:59:59.999'),
  merchantFuzzyName: '',
  queryAll: true,
  orderPayStatusList: [],
  orderRefundStatusList: [],
  orderStatusList: [],
  closeList: [],
  orderCreatTypeList: [],
}
export const ABNORMAL = {
  ...FIRST,
  ...NO_PERIOD,
  merchantFuzzyName: '',
  recogAnomalyList: [],
  orderAnomalyStatus: ['TODO', 'HANDING'],
  orderCreatTypeList: [],
}

export const everything: OrderFilter = {
  ...filterOf(
    {
      subTabTypeList: ['ORDER_CLOSE', 'ORDER_SUCCESS'],
      checkedCloseList: ['CANCEL'],
      checkedOrderPayStatus: ['PAY_FAIL'],
      checkedRefundStatus: ['REFUND_SUCCESS,REFUND_PART', 'REFUNDING'],
      checkedOrderCreateStatus: ['WX_FACE', 'OTHERS', 'CARD'],
      checkedDealWithStatus: ['DONE'],
      checkedAbnormalStatus: ['UNFRIENDLY'],
      checkedOrderDeductionStatus: ['AUTO_RECOVERY', 'MANUAL_PAY_ADJUST'],
    },
    { timeStatus: '7' },
  ),
  merchant: { merchantId: 1, merchantName: '西湖' },
}
