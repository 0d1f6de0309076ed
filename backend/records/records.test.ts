/*
 * Checks the generated demo records as two accounts see them. Each test goes through seenBy, which
 * builds a world, takes the account's first organization and returns the cabinets and orders
 * visible there. The block for both accounts checks coverage, unique numbers, times and totals,
 * with limits of its own for each account. The tests after it pin filters and stock rules to known
 * cabinets of the first account, so a change to the order of the seeded situations shows up there.
 */
import dayjs from 'dayjs'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { createWorld } from '../world'
import { callerIn } from './accounts'
import { type CabinetFilter, cabinetCounts, isOutOfStock, matchesCabinet, visibleCabinets } from './cabinets'
import { codesOf, dictionaries, lookUp } from './dictionaries'
import * as rules from './orders'

/** What the first organization of an account sees. */
function seenBy(mobile: string) {
  // Either lookup may come back empty. The optional chaining carries that down to the one check
  // below, which names the account instead of letting a test run on empty lists.
  const login = createWorld(mobile, 'public')?.logins.get(mobile)
  const top = login?.world.organizations[0]
  const viewer = login && top && callerIn(login, top)
  if (!viewer) throw new Error(`${mobile} has no world`)
  return { cabinets: visibleCabinets(viewer), orders: rules.visibleOrders(viewer) }
}

/**
 * Serves for counting and for coverage: toEqual compares sets without regard to order, so two of
 * them are equal when the same values occur.
 */
const distinct = <T>(items: T[]) => new Set(items)
/**
 * Midnight in local time. daysAgo(0) is the start of today and daysAgo(-1) the start of tomorrow,
 * so daysAgo(days - 1) - 1 is the last millisecond of a day.
 */
const daysAgo = (days: number) => dayjs().subtract(days, 'day').startOf('day').valueOf()

// One test moves the clock, and without this the tests after it would still run at that moment.
afterEach(() => vi.useRealTimers())

// cabinetCount is matched exactly, while ordersIn30Days is only a lower limit.
describe.each([
  { mobile: '13800000001', cabinetCount: 30, ordersIn30Days: 400 },
  { mobile: '13800000002', cabinetCount: 216, ordersIn30Days: 2500 },
])('account $mobile', ({ mobile, cabinetCount, ordersIn30Days }) => {
  test('has cabinets of every status and size, each with its own name and codes', () => {
    const { cabinets } = seenBy(mobile)
    const doors = cabinets.flatMap((cabinet) => cabinet.companyMachineStatusVOList)
    expect(distinct(cabinets.map((each) => each.machineName)).size).toBe(cabinetCount)
    expect(distinct(doors.map((door) => door.qrcode)).size).toBe(doors.length)
    expect(distinct(cabinets.map((each) => each.doors))).toEqual(distinct([1, 2, 3, 4]))
    // Equality works both ways: a code in the dictionary that no cabinet has fails, and so does a
    // status that the dictionary lacks.
    expect(distinct(cabinets.map((each) => each.operaStatus))).toEqual(
      distinct(codesOf(dictionaries.machine_work_status)),
    )
    // Doors carry their particular lock, never the general "DISABLE" that the filter uses, so it
    // is added by hand to match the dictionary.
    expect(distinct([...doors.map((door) => door.operaStatus), 'DISABLE'])).toEqual(
      distinct(codesOf(dictionaries.machine_operate_status)),
    )
    expect(Object.values(cabinetCounts(cabinets))).not.toContain(0)
    // A shelf that lists some goods twice has fewer distinct goods than entries. Comparing the
    // doors themselves with an empty list shows the offending ones on failure.
    expect(doors.filter(({ shelf }) => distinct(shelf.map((each) => each.goods)).size < shelf.length)).toEqual([])
  })

  test.each(['2026-03-01T00:00:05', '2026-01-01T08:30:00', '2026-07-31T23:59:59'])(
    'has orders to show at %s',
    (now) => {
      // This comes before seenBy, so that the world and the day limits below go by the same clock.
      // Five seconds after midnight, today must still have over 20 orders, none of them in the
      // future.
      vi.setSystemTime(new Date(now))
      const { orders } = seenBy(mobile)
      const times = orders.map((order) => order.createTime)
      // Sorted as a copy, because sort works in place and would otherwise compare the list with
      // itself.
      expect(times).toEqual([...times].sort((a, b) => b - a))
      const moments = orders.flatMap((each) => [each.createTime, each.handleTime, each.reminders[0]?.sendTime])
      // A missing handling or reminder time counts as 0, which can't raise the maximum.
      expect(Math.max(...moments.map((time) => time ?? 0))).toBeLessThanOrEqual(Date.now())

      for (const days of [0, 1]) {
        const ofDay = orders.filter((order) => rules.createdIn(order, daysAgo(days), daysAgo(days - 1) - 1))
        expect(ofDay.length).toBeGreaterThan(20)
        expect(ofDay.some(rules.isNoPurchase) && ofDay.some(rules.isSale)).toBe(true)
      }
      // With today as the first, daysAgo(29) begins the thirtieth day; whatever it leaves out is
      // older.
      const older = orders.filter((order) => !rules.createdIn(order, daysAgo(29)))
      expect(orders.length - older.length).toBeGreaterThan(ordersIn30Days)
      // Keeps the rules that no older order meets, so an empty result means that each of the three
      // occurs among them.
      expect(
        [rules.hasOpenComplaint, rules.hasOpenAnomaly, rules.isUnpaid].filter((rule) => !older.some(rule)),
      ).toEqual([])
      // Equal counts mean that no unpaid order is too recent to be long unpaid, which storyTeller
      // keeps by its choice of days.
      expect(orders.filter(rules.isLongUnpaid).length).toBe(orders.filter(rules.isUnpaid).length)
    },
  )

  test('can find each order by its numbers, and each consumer by phone', () => {
    const { orders } = seenBy(mobile)
    const numbers = orders.flatMap((order) => [order.orderId, ...order.orderPayIds])
    expect(distinct(numbers).size).toBe(numbers.length)
    // Joined by commas, an order reads as 19 digits followed by 28 digits for each payment. One
    // without payments is just the 19 digits.
    expect(orders.filter((each) => !/^\d{19}(,\d{28})*$/.test([each.orderId, ...each.orderPayIds].join()))).toEqual([])
    const reachable = orders.filter((order) => order.phone)
    expect(distinct(reachable.map((each) => each.phone)).size).toBe(
      distinct(reachable.map((each) => each.customerId)).size,
    )
  })

  test('sells the same amount by goods as by orders', () => {
    const { orders } = seenBy(mobile)
    const byGoods = orders.flatMap(rules.soldGoods).reduce((sum, sold) => sum + sold.amount, 0)
    expect(byGoods).toBe(rules.salesOf(orders).amount)
  })
})

// The numbers are places in the merchant's fleet, counted from 1. For "MERCHANT_DISABLE", 3, 6 and
// 14 come straight from the situations list, and 26 is index 25, which takes situation 25 / 5 = 5
// again.
test.each<[string, CabinetFilter, number[]]>([
  [
    'one stopped door is enough, and one in the warehouse reads stopped',
    { operaStatus: 'MERCHANT_DISABLE' },
    [3, 6, 14, 26],
  ],
  ['"DISABLE" is any lock', { operaStatus: 'DISABLE' }, [9, 10, 13]],
  ['"ABLE" is no piece of "DISABLE"', { machineWorkStatusList: 'COMPANY_DISABLE,ORGANIZATION_DISABLE' }, [9, 10]],
  ['a fault of the second door', { runningStatusTypeNums: ['MACHINE-ASS-CAMERA-EXCEPTION'] }, [15]],
  ['filters narrow each other', { doors: 'TWO_NUM', runningStatusTypeNums: ['NORMAL'], groupId: '20001' }, [1, 10, 25]],
  ['a shopping code in small letters', { machineKey: ' r2000001', operaStatus: '', doors: '' }, [1]],
  ['a merchant has nothing to allocate', { isUndistributed: '1' }, []],
])('cabinet filter: %s', (_, filter, expected) => {
  const found = seenBy('13800000001').cabinets.filter((cabinet) => matchesCabinet(cabinet, filter))
  expect(found.map((cabinet) => cabinet.machineId % 1000)).toEqual(expected)
})

test('a door is out of stock when its goods run low, not when it has none', () => {
  const short = seenBy('13800000001').cabinets.filter((each) => each.companyMachineStatusVOList.some(isOutOfStock))
  // These are the two situations with lowStock, at indexes 1 and 15. Doors with an empty shelf
  // must not turn up here.
  expect(short.map((cabinet) => cabinet.machineCode)).toEqual(['QM2000002', 'QM2000016'])
})

test('dictionaries are looked up by name, with door numbers as values and faults below "ERROR"', () => {
  // "constructor" exists on every plain object by inheritance, so it checks that lookUp answers
  // only for real dictionaries.
  const found = lookUp(dictionaries, ['machine_opera_door', 'runing_type', 'constructor'])
  expect(Object.keys(found).sort()).toEqual(['machine_opera_door', 'runing_type'])
  expect(found.machine_opera_door?.[1]).toEqual({ dictLabel: '2门', dictValue: 2, dictValueStr: 'RIGHT_DOOR' })
  expect(found.runing_type?.[1]?.children?.[0]).toMatchObject({ dictValueStr: 'MACHINE-OFFLINE-EXCEPTION' })
})
