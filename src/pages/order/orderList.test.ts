// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/utils/errors'
import { abnormalOrder } from './lists/abnormalOrder'
import { complaintsOrder } from './lists/complaintsOrder'
import { filterOf, type HandOver, type ListSettings, type OrderFilter } from './lists/listSettings'
import { saleOrder } from './lists/saleOrder'
import { unPayedOrder } from './lists/unPayedOrder'
import { type OrderList, useOrderList } from './orderList'

type Body = Record<string, unknown>

const { read } = vi.hoisted(() => ({ read: vi.fn() }))
vi.mock('@/utils/request', () => ({ read }))

const entries = (...codes: string[]) => codes.map((dictValueStr) => ({ dictValueStr }))
const settle = () => new Promise((resolve) => setTimeout(resolve))
const at = (time: string) => new Date(`2023-${time}`).getTime()

/** By the last word of a call's address; every other call is for a page. */
let answers: Record<string, (body: Body) => unknown>
let lookups: string[]
let bodies: Body[]
let stored: { orderId: string; payStatus?: string }[]

function page(body: Body) {
  bodies.push(body)
  const rows = stored.filter(({ orderId }) => !body.orderId || orderId === body.orderId)
  const start = (Number(body.pageNum) - 1) * 20
  return { records: rows.slice(start, start + 20), total: rows.length, pages: Math.ceil(rows.length / 20) }
}

beforeEach(() => {
  setActivePinia(createPinia())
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
  read.mockImplementation(async (url: string, { body }: { body: Body }) => {
    const name = url.slice(url.lastIndexOf('/') + 1)
    if (/Component|MachineKey/.test(name)) lookups.push(name)
    return { code: 200, data: await (answers[name] ?? page)(body) }
  })
})
afterEach(() => vi.useRealTimers())

async function open(settings: ListSettings, handOver?: HandOver) {
  const list = useOrderList(settings)
  await list.show(handOver)
  await settle()
  return list
}

async function confirm({ state }: OrderList, filter: OrderFilter) {
  Object.assign(state, { filter, periodChosen: true })
  await settle()
}

async function search(list: OrderList, text: string) {
  list.search(text)
  await settle()
}

const fail = () => Promise.reject(new RequestError('后端接口连接异常'))
const period = (start: string, end: string) => ({ createStartTime: at(`${start} 00:00`), createEndTime: at(end) })
const FIRST = { pageNum: 1, pageSize: 20, orderId: null, customerIdList: [], machineIdList: [] }
const NO_PERIOD = { createStartTime: null, createEndTime: null }
const SALE = {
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
const COMPLAINT = { ...FIRST, createStartTime: '', createEndTime: '', complaintStatusList: ['TODO', 'DOING'] }
const ABNORMAL = {
  ...FIRST,
  ...NO_PERIOD,
  merchantFuzzyName: '',
  recogAnomalyList: [],
  orderAnomalyStatus: ['TODO', 'HANDING'],
  orderCreatTypeList: [],
}
const UNPAID = {
  ...FIRST,
  ...period('02-14', '03-15 23:59:59.999'),
  payStatusList: [],
  deductionTypeList: [],
  createTypeList: [],
}
const OTHERS = ['CARD', 'QILIN_CARD', 'ABC_APP', 'KELVARA_APPLETS', 'COGOLINKS_POS', 'OTHER']
const WEEK = period('03-09', '03-15 23:59:59')

const everything: OrderFilter = {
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

test.each([
  {
    settings: saleOrder,
    first: SALE,
    chosen: {
      ...WEEK,
      merchantFuzzyName: '西湖',
      orderPayStatusList: ['PAY_FAIL'],
      orderRefundStatusList: ['REFUND_SUCCESS', 'REFUND_PART', 'REFUNDING'],
      orderStatusList: ['ORDER_SUCCESS', 'ORDER_CLOSE'],
      closeList: ['CANCEL'],
      orderCreatTypeList: ['WX_FACE', ...OTHERS, 'CARD'],
    },
  },
  { settings: complaintsOrder, first: COMPLAINT, chosen: { merchantFuzzyName: '西湖', complaintStatusList: ['DONE'] } },
  {
    settings: abnormalOrder,
    first: ABNORMAL,
    chosen: {
      ...WEEK,
      merchantFuzzyName: '西湖',
      recogAnomalyList: ['UNFRIENDLY'],
      orderAnomalyStatus: ['DONE'],
      orderCreatTypeList: ['WX_FACE', ...OTHERS, 'CARD'],
    },
  },
  {
    settings: unPayedOrder,
    first: UNPAID,
    chosen: {
      ...WEEK,
      appMerchantName: '西湖',
      payStatusList: ['PAY_FAIL'],
      deductionTypeList: ['MANUAL_PAY_ADJUST', 'AUTO_RECOVERY'],
      createTypeList: ['WX_FACE', ...OTHERS, 'CARD'],
    },
  },
])('what $settings.type asks at first, and with every filter chosen', async ({ settings, first, chosen }) => {
  await confirm(await open(settings), everything)
  expect(bodies).toEqual([first, { ...first, ...chosen }])
})

const WHOLE_WEEK = period('03-09', '03-15 23:59:59.999')

test.each<[string, ListSettings, HandOver, Body]>([
  ['home, sales', saleOrder, { orderFrom: 'index' }, { ...SALE, closeList: ['NO_SHOPPING'] }],
  ['home, complaints', complaintsOrder, { orderFrom: 'index' }, COMPLAINT],
  ['home, anomalies', abnormalOrder, { orderFrom: 'index' }, ABNORMAL],
  ['home, unpaid', unPayedOrder, { orderFrom: 'index' }, { ...UNPAID, ...NO_PERIOD }],
  ['to-do, complaints', complaintsOrder, { orderFrom: 'todo' }, { ...COMPLAINT, complaintStatusList: ['TODO'] }],
  ['to-do, anomalies', abnormalOrder, { orderFrom: 'todo' }, { ...ABNORMAL, orderAnomalyStatus: ['TODO'] }],
  [
    'a door notice',
    abnormalOrder,
    { orderFrom: 'message', checkedDealWithStatus: ['TODO'] },
    { ...ABNORMAL, orderAnomalyStatus: ['TODO'] },
  ],
  [
    'an alarm of no sales',
    saleOrder,
    { orderFrom: 'message', alarmTime: '2023-03-01 08:00:00' },
    { ...SALE, ...period('02-28', '02-28 23:59:59.999') },
  ],
  [
    'a notice of a consumer',
    saleOrder,
    { orderFrom: 'message', searchValue: '139', checkedCloseList: ['NO_SHOPPING'] },
    { ...SALE, ...WHOLE_WEEK, customerIdList: [5], closeList: ['NO_SHOPPING'] },
  ],
  ['a cabinet', saleOrder, { machineCode: 'QM1' }, { ...SALE, ...WHOLE_WEEK, machineIdList: [1, 2] }],
])('a hand-over asks once and leaves no earlier filter in force: %s', async (_, settings, handOver, body) => {
  answers.userComponent = ({ userQueryKey }) => (userQueryKey === '139' ? [{ customerId: 5 }] : [])
  const list = await open(settings)
  await confirm(list, everything)
  list.noteOpened('3')
  bodies = []
  await Promise.all([list.show(handOver), list.catchUp()])
  await settle()
  expect(bodies).toEqual([body])
})

test('without its dictionary a list shows every state', async () => {
  answers.mulitType = fail
  await open(complaintsOrder)
  expect(bodies).toEqual([{ ...COMPLAINT, complaintStatusList: [] }])
})

const ORDER = ['userComponent', 'orderComponent']
const CABINET = ['userComponent', 'getMachineListByMachineKey']
const digits = (count: number) => '9'.repeat(count)

test.each([
  [
    'a consumer, though it reads like an order',
    digits(19),
    { userComponent: () => [{ customerId: 5 }] },
    ['userComponent'],
    [{ customerIdList: [5] }],
  ],
  ['an order number, pasted with spaces', ` ${digits(19)} `, {}, ORDER, [{ orderId: '7' }]],
  ['a payment number', digits(28), {}, ORDER, [{ orderId: '7' }]],
  ['an unknown order, never a cabinet', digits(19), { orderComponent: () => null }, ORDER, []],
  ['18 digits', digits(18), {}, CABINET, [{ machineIdList: [1, 2] }]],
  ['20 digits', digits(20), {}, CABINET, [{ machineIdList: [1, 2] }]],
  ['an unknown cabinet', 'QM0', { getMachineListByMachineKey: () => [] }, CABINET, []],
])('searching %s', async (_, text, known, asked, found) => {
  Object.assign(answers, known)
  const list = await open(saleOrder)
  await search(list, text)
  expect(lookups).toEqual(asked)
  expect(bodies.slice(1)).toEqual(found.map((fields) => ({ ...SALE, ...fields })))
  expect(list.orders.rows.length > 0).toBe(found.length > 0)
})

test('the greyed filters do not hide the order that was searched, and count again afterwards', async () => {
  const list = await open(abnormalOrder)
  await confirm(list, everything)
  await search(list, digits(19))
  expect(bodies[2]).toEqual({ ...ABNORMAL, orderAnomalyStatus: [], orderId: '7' })
  await search(list, '')
  expect(bodies[3]).toEqual(bodies[1])
})

test('a lookup that answers after a newer search changes nothing', async () => {
  let answer = (_: unknown) => {}
  const list = await open(saleOrder)
  answers.userComponent = ({ userQueryKey }) =>
    userQueryKey === '139' ? new Promise((resolve) => (answer = resolve)) : []
  await search(list, '139')
  await search(list, 'QM1')
  answer([{ customerId: 5 }])
  await settle()
  await list.orders.loadMore()
  expect(bodies.slice(1)).toEqual([1, 2].map((pageNum) => ({ ...SALE, machineIdList: [1, 2], pageNum })))
})

test('past midnight the pages of one list stay with their day, until it is shown or loaded again', async () => {
  const list = await open(saleOrder)
  vi.setSystemTime(at('03-16 00:01'))
  await list.orders.loadMore()
  await list.catchUp()
  await list.catchUp()
  expect(bodies.slice(1)).toEqual([
    { ...SALE, pageNum: 2 },
    { ...SALE, ...period('03-16', '03-16 23:59:59.999') },
  ])
})

test.each([
  ['changed', () => stored.splice(3, 1, { orderId: '3', payStatus: 'CLOSE_PAY' })],
  ['gone', () => stored.splice(3, 1)],
])('an opened order that is %s is asked for alone, and paging misses nothing', async (_, change) => {
  const list = await open(saleOrder)
  await list.orders.loadMore()
  list.noteOpened('3')
  change()
  await list.catchUp()
  await list.catchUp()
  expect(bodies.slice(2)).toEqual([{ ...SALE, orderId: '3' }])
  while (await list.orders.loadMore());
  expect(list.orders.rows).toEqual(stored)
  expect(list.orders.total).toBe(stored.length)
})

test('a row that could not be refreshed stays, and is asked for at the next showing', async () => {
  const list = await open(saleOrder)
  list.noteOpened('3')
  stored.splice(3, 1)
  read.mockImplementationOnce(fail)
  await expect(list.catchUp()).rejects.toThrow(RequestError)
  expect(list.orders.rows).toHaveLength(20)
  await list.catchUp()
  expect(list.orders.rows).toHaveLength(19)
})

test('a row that answers under an earlier filter is not taken from the new list', async () => {
  let answer = (_: unknown) => {}
  const list = await open(saleOrder)
  list.noteOpened('3')
  read.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)))
  const refreshed = list.catchUp()
  await confirm(list, everything)
  answer({ code: 200, data: { records: [], total: 0, pages: 0 } })
  await refreshed
  expect(bodies.at(-1)).toMatchObject({ orderId: null })
  expect(list.orders.rows).toHaveLength(20)
})
