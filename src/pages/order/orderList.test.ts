// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { RequestError } from '@/utils/errors'
import { read } from '@/utils/request'
import { abnormalOrder } from './lists/abnormalOrder'
import { complaintsOrder } from './lists/complaintsOrder'
import type { HandOver, ListSettings } from './lists/listSettings'
import { saleOrder } from './lists/saleOrder'
import { unPayedOrder } from './lists/unPayedOrder'
import {
  ABNORMAL,
  answers,
  at,
  type Body,
  bodies,
  confirm,
  everything,
  FIRST,
  NO_PERIOD,
  open,
  period,
  SALE,
  settle,
  stored,
} from './testing'

// Vitest hoists this above the imports, so the lists already get the fake `read`, while their own
// code runs unchanged.
vi.mock('@/utils/request', () => ({ read: vi.fn() }))

/**
 * A function, so that the rejected promise arises only when asked for; one made up front would
 * count as an unhandled rejection.
 */
const fail = () => Promise.reject(new RequestError('后端接口连接异常'))
const COMPLAINT = { ...FIRST, createStartTime: '', createEndTime: '', complaintStatusList: ['TODO', 'DOING'] }
/**
 * The period spans 30 days, the last of which is today, 15 March.
 */
const UNPAID = {
  ...FIRST,
  ...period('02-14', '03-15 23:59:59.999'),
  payStatusList: [],
  deductionTypeList: [],
  createTypeList: [],
}
/**
 * Written out here and not imported, so that a change to the list in `common` makes these tests
 * fail.
 */
const OTHERS = ['CARD', 'QILIN_CARD', 'ABC_APP', 'KELVARA_APPLETS', 'COGOLINKS_POS', 'OTHER']
const WEEK = period('03-09', '03-15 23:59:59.999')

// `chosen` names just the fields that differ from `first`. The last "CARD" is expected because it
// is chosen beside "OTHERS", and the expansion keeps repeats. Complaints have no week, since their
// request blanks the period.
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
  // Comparing the whole array also proves that opening and confirming ask once each.
  expect(bodies).toEqual([first, { ...first, ...chosen }])
})

// The last column is the one body expected. WEEK remains only for the consumer and the cabinet,
// where `saleOrder.start` carries the earlier period over; the other rows fall back to a period of
// their own, or to none.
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
    { ...SALE, ...WEEK, customerIdList: [5], closeList: ['NO_SHOPPING'] },
  ],
  ['a cabinet', saleOrder, { machineCode: 'QM1' }, { ...SALE, ...WEEK, machineIdList: [1, 2] }],
])('a hand-over asks once and leaves no earlier filter or search in force: %s', async (_, settings, handOver, body) => {
  answers.userComponent = ({ userQueryKey }) => (userQueryKey === '139' ? [{ customerId: 5 }] : [])
  const list = await open(settings)
  list.search('139')
  await confirm(list, everything)
  // The mark on this order must vanish with the old list, or its row would be asked for as well.
  list.noteOpened('3')
  bodies.length = 0
  // `show` clears `listed` before it first waits, so `catchUp`, called right after it, finds
  // nothing to compare and returns. If it were cleared later, a second body could go out.
  await Promise.all([list.show(handOver), list.catchUp()])
  await settle()
  expect(bodies).toEqual([body])
})

// `start` waits with `allSettled`, so the failure doesn't stop it; with no options, `codesOf`
// gives an empty list.
test('without its dictionary a list shows every state', async () => {
  answers.mulitType = fail
  await open(complaintsOrder)
  expect(bodies).toEqual([{ ...COMPLAINT, complaintStatusList: [] }])
})

test('past midnight the pages of one list stay with their day, until it is shown or loaded again', async () => {
  const list = await open(saleOrder)
  vi.setSystemTime(at('03-16 00:01'))
  // Page 2 is asked with the stored selection, hence still with the period of 15 March.
  await list.orders.loadMore()
  await list.catchUp()
  // The first call saw another start time and reloaded. This one finds the times equal and no
  // opened order, so it sends nothing.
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
  // Once its row is fresh, the order is no longer marked, so the second call asks for nothing.
  await list.catchUp()
  expect(bodies.slice(2)).toEqual([{ ...SALE, orderId: '3' }])
  while (await list.orders.loadMore());
  // When order 3 is gone, later orders move up by one place. Paging on by the old count would skip
  // one, and the comparison with `stored` would show it.
  expect(list.orders.rows).toEqual(stored)
  expect(list.orders.total).toBe(stored.length)
})

// The failed read throws before the order's mark is deleted. The next `catchUp` therefore asks
// again, gets no row, and takes the order off the list: 20 rows become 19.
test('a row that could not be refreshed stays, and is asked for at the next showing', async () => {
  const list = await open(saleOrder)
  list.noteOpened('3')
  stored.splice(3, 1)
  vi.mocked(read).mockImplementationOnce(fail)
  await expect(list.catchUp()).rejects.toThrow(RequestError)
  expect(list.orders.rows).toHaveLength(20)
  await list.catchUp()
  expect(list.orders.rows).toHaveLength(19)
})

test('a row that answers under an earlier filter is not taken from the new list', async () => {
  let answer = (_: Awaited<ReturnType<typeof read>>) => {}
  const list = await open(saleOrder)
  list.noteOpened('3')
  // Holds the answer back until the test calls `answer`, so that a new list can load in between.
  vi.mocked(read).mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)))
  // Not awaited yet, as it can't finish before the answer comes.
  const refreshed = list.catchUp()
  await confirm(list, everything)
  answer({ code: 200, message: '', data: { records: [], total: 0, pages: 0 } })
  await refreshed
  expect(bodies.at(-1)).toMatchObject({ orderId: null })
  // The empty answer would mean that order 3 is gone. But the new list has cleared the marks, so
  // `readAgain` finds a different opening and leaves the rows alone.
  expect(list.orders.rows).toHaveLength(20)
})
