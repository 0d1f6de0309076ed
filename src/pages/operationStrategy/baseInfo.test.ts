/*
 * Checks what becomes of a strategy record: the base information sent back, the start values of
 * the form and the text of its period. Two records serve all tests, one that holds for good and
 * one with its own times, status and scope. Expected times are worked out in UTC, independently of
 * the code under test.
 */
import { expect, test, vi } from 'vitest'
import type { SkuPolicy } from '@/api/strategies/operationStrategy'
import { echoOf, formOf, periodText, terminationOf } from './baseInfo'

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
/**
 * Takes a time of day in China, which is 8 hours ahead of UTC: march(1, 10, 30) is 02:00:30 UTC on
 * 1 March. Months count from 0, so 2 is March.
 */
const march = (day: number, hour: number, second: number) => Date.UTC(2027, 2, day, hour - 8, 0, second)

// Tokyo is an hour ahead of China, so a conversion that used the local time zone would be off by
// an hour and fail here.
vi.stubEnv('TZ', 'Asia/Tokyo')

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
  [custom, 'SCOPE_MACHINE'],
  [lasting, 'SCOPE_ORGANIZATION'],
])('a termination names the kind of scope, case %#', (strategy, scopeType) => {
  expect(terminationOf(strategy)).toMatchObject({ status: 'POLICY_END', scopeType })
})

test('the echo keeps status and seconds, and the form works on whole minutes', () => {
  expect(echoOf(custom)).toMatchObject({
    status: 'POLICY_OFF',
    createStartTime: march(1, 10, 30),
    createEndTime: march(2, 18, 0),
  })
  // The start loses its 30 seconds, and the end runs to second 59, so that its last minute counts
  // in full.
  expect(formOf(custom).period).toEqual({ createStartTime: march(1, 10, 0), createEndTime: march(2, 18, 59) })
})

test.each([
  ['lacks a time', { ...custom, invalidTime: null }, ''],
  ['holds for good', { ...custom, timeType: 'LONG_TIME' as const }, '长期'],
])('a strategy that %s has no period', (_, strategy, text) => {
  expect([formOf(strategy).period, periodText(strategy)]).toEqual([undefined, text])
})
