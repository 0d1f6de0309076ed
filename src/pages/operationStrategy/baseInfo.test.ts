import { expect, test } from 'vitest'
import type { SkuPolicy } from '@/api/operationStrategy'
import { echoOf, formOf, periodText, scopedEchoOf, terminationOf } from './baseInfo'

const lasting: SkuPolicy = {
  skuPolicyId: 7,
  policyName: '限价',
  policyType: 'SKU_PRICE',
  remark: '饮料',
  timeType: 'LONG_TIME',
}
const custom: SkuPolicy = {
  ...lasting,
  status: 'POLICY_OFF',
  scopeType: 'SCOPE_MACHINE',
  timeType: 'CUSTOM_TIME',
  validTime: '2027-03-01 10:00:30',
  invalidTime: '2027-03-02 18:00:00',
}
const march = (day: number, hour: number, second: number) => new Date(2027, 2, day, hour, 0, second).getTime()

test('the echo of a record without times, status or scope', () => {
  expect(echoOf(lasting)).toEqual({
    ...lasting,
    name: '限价',
    type: 'SKU_PRICE',
    skuType: 'BARCODE',
    createStartTime: '',
    createEndTime: '',
    status: 'POLICY_NOW',
  })
})

test.each([
  [echoOf, custom, 'POLICY_OFF', undefined],
  [scopedEchoOf, custom, 'POLICY_OFF', 'SCOPE_MACHINE'],
  [scopedEchoOf, lasting, 'POLICY_NOW', 'SCOPE_ORGANIZATION'],
  [terminationOf, custom, 'POLICY_END', 'SCOPE_MACHINE'],
  [terminationOf, lasting, 'POLICY_END', 'SCOPE_ORGANIZATION'],
])('status and kind of scope, case %#', (bodyOf, strategy, status, scopeType) => {
  const body = bodyOf(strategy)
  expect([body.status, body.scopeType]).toEqual([status, scopeType])
})

test('the echo keeps the seconds, and the form works on whole minutes', () => {
  expect(echoOf(custom)).toMatchObject({ createStartTime: march(1, 10, 30), createEndTime: march(2, 18, 0) })
  expect(formOf(custom).period).toEqual({ createStartTime: march(1, 10, 0), createEndTime: march(2, 18, 59) })
})

test.each([
  ['lacks a time', { ...custom, invalidTime: null }, ''],
  ['holds for good', { ...custom, timeType: 'LONG_TIME' as const }, '长期'],
])('a strategy that %s has no period', (_, strategy, text) => {
  expect([formOf(strategy).period, periodText(strategy)]).toEqual([undefined, text])
})
