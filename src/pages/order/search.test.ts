// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { abnormalOrder } from './lists/abnormalOrder'
import { saleOrder } from './lists/saleOrder'
import type { OrderList } from './orderList'
import { lookUp, lookUpByForm } from './search'
import { ABNORMAL, answers, bodies, confirm, everything, lookups, open, SALE, settle } from './testing'

// `read` becomes a bare mock here, and the `beforeEach` in `./testing` gives it its answers, which
// also record lookups and page requests.
vi.mock('@/utils/request', () => ({ read: vi.fn() }))

async function search(list: OrderList, text: string) {
  list.search(text)
  await settle()
}

const ORDER = ['userComponent', 'orderComponent']
const CABINET = ['userComponent', 'getMachineListByMachineKey']
const digits = (count: number) => '9'.repeat(count)

// A row holds the text, the answers that replace the defaults, the lookups expected in order, and
// the fields by which the page request differs from `SALE`. An empty last column means that no
// page is asked for. Eighteen digits fit neither 19 nor 28, so the text goes to the cabinets,
// whose default answer is 1 and 2.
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
  // The first body belongs to opening the list, so it is left out.
  expect(bodies.slice(1)).toEqual(found.map((fields) => ({ ...SALE, ...fields })))
  // Where nothing is found, the rows from opening must be gone as well.
  expect(list.orders.rows.length > 0).toBe(found.length > 0)
})

test.each(['139-0000-0004', '(+86) 139 0000 0004'])('a consumer is found by %j', async (text) => {
  // Only the bare eleven digits are known here, so both spellings must be stripped before the
  // question is asked.
  answers.userComponent = ({ userQueryKey }) => (userQueryKey === '13900000004' ? [{ customerId: 5 }] : [])
  expect(await lookUp(text)).toMatchObject({ customerIdList: [5] })
  expect(await lookUpByForm(text)).toMatchObject({ customerIdList: [5] })
})

test('the greyed filters do not hide the order that was searched, and count again afterwards', async () => {
  const list = await open(abnormalOrder)
  await confirm(list, everything)
  await search(list, digits(19))
  expect(bodies[2]).toEqual({ ...ABNORMAL, orderAnomalyStatus: [], orderId: '7' })
  await search(list, '')
  // Body 1 came from confirming the filters, so equality shows that the search left them as they
  // were.
  expect(bodies[3]).toEqual(bodies[1])
})

test('a lookup that answers after a newer search changes nothing', async () => {
  let answer = (_: unknown) => {}
  const list = await open(saleOrder)
  // The promise stays open until the test calls `answer`, by which time the search for "QM1" has
  // finished.
  answers.userComponent = ({ userQueryKey }) =>
    userQueryKey === '139' ? new Promise((resolve) => (answer = resolve)) : []
  await search(list, '139')
  await search(list, 'QM1')
  answer([{ customerId: 5 }])
  await settle()
  // The second page shows which search the list still holds, which the first page alone could not.
  await list.orders.loadMore()
  expect(bodies.slice(1)).toEqual([1, 2].map((pageNum) => ({ ...SALE, machineIdList: [1, 2], pageNum })))
})
