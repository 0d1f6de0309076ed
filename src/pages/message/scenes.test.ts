/*
 * Checks where each scene of an alarm leads, whether the cabinet's owner is checked first, and
 * when an order shows its reminders.
 */
import { expect, test } from 'vitest'
import { canBeReminded, destinationOf, needsOwnerCheck } from './scenes'

const alarmTime = '2026-03-02 09:00:00'
const ordersTab = (filter: object) => ({ to: 'ordersTab', handOver: { orderFrom: 'message', ...filter } })

test.each([
  ['MULTI_NOSHOPPING_IN_MACHINE_ORDER_NOTIFY', true, { to: 'cabinet' }],
  ['SALE_ORDER_NUM_ZERO', true, ordersTab({ orderTabType: 'saleOrder', alarmTime })],
  ['EXCEPTION_OPEN_DOOR_NOTIFY', true, ordersTab({ orderTabType: 'abnormalOrder', checkedDealWithStatus: ['TODO'] })],
  [
    'MULTI_NOSHOPPING_IN_CUSTOM_ORDER_NOTIFY',
    false,
    ordersTab({ orderTabType: 'saleOrder', searchValue: '13912345678', checkedCloseList: ['NO_SHOPPING'] }),
  ],
  ['COMPLAIN_ORDER_NOTIFY ', false, { to: 'complaint' }],
  [' MACHINE_LOCK_NOTIFY', true, { to: 'cabinet' }],
  ['SOMETHING_NEW', false, undefined],
  [null, false, undefined],
])('the scene %j', (scenesCode, isChecked, destination) => {
  // Each row gets the same time and phone number, so only the scene's code can cause a difference.
  // The codes with a blank before or after show that both are trimmed.
  const alarm = { notifyRecordUserId: 1, scenesCode, alarmTime, extInfo: { phone: '13912345678' } }
  expect([needsOwnerCheck(alarm), destinationOf(alarm)]).toEqual([isChecked, destination])
})

test.each([
  ['PAY_PART', '13912345678', true],
  ['UN_PAY', '', false],
  ['PAY_SUCCESS', '13912345678', false],
])('an order that is %s, with the number "%s", shows its reminders: %s', (payStatus, phone, shows) => {
  // The two false rows fail for different reasons: UN_PAY lacks a number, PAY_SUCCESS has one but
  // nothing left to pay.
  expect(canBeReminded({ notifyRecordUserId: 1, extInfo: { payStatus, phone } })).toBe(shows)
})
