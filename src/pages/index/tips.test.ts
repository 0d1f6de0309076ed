/*
 * Checks the stored-value tip at its limits, and the order and gaps of the to-do lines.
 */
import { expect, test } from 'vitest'
import type { TodoItem } from '@/api/home/home'
import { storedValueTip, todoLines } from './tips'

// The comparison with the limit is strict, so 100 under a limit of 100 gives no tip. A debt comes
// before the limit: -12.5 is an arrearage under 0 as under 100.
test.each([
  [true, 0, 0, undefined],
  [true, 0, 100, { type: 'warning', balance: 0 }],
  [true, 100, 100, undefined],
  [true, -12.5, 0, { type: 'arrearage', balance: 12.5 }],
  [true, -12.5, 100, { type: 'arrearage', balance: 12.5 }],
  [false, -12.5, 100, undefined],
])('an account (%s) with %d under a limit of %d', (hasAuth, balance, warningLimit, tip) => {
  expect(storedValueTip({ hasAuth, balance, warningLimit })).toEqual(tip)
})

test('to-dos keep their order, and an unknown scene adds no line', () => {
  const items = [
    { todoItemSubCode: 'RECHARGE_ACCOUNT_TODO_SCENE', paramsMap: { balance: 0 } },
    { todoItemSubCode: 'LICENCE_TODO_SCENE', paramsMap: {} },
    { todoItemSubCode: 'ABNORMAL_ORDER_TODO_SCENE', paramsMap: { abnormalOrderNum: 3 } },
  ] as TodoItem[]
  expect(todoLines(items)).toEqual(['储值账户剩余余额0.00元，已低于预警额度', '当前存在3笔异常订单待处理'])
})

// Amounts can be strings and must be compared as numbers: as text, "36.80" would not be below
// "100.00".
test.each([
  ['36.80', { type: 'warning', balance: 36.8 }],
  [null, undefined],
])('a balance of %j against a limit of "100.00" gives %j', (balance, tip) => {
  expect(storedValueTip({ hasAuth: true, balance, warningLimit: '100.00' })).toEqual(tip)
})
