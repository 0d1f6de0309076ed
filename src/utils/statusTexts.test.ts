/*
 * Pins the texts that door, work order and cabinet codes turn into, including codes that are
 * missing, unknown or sent as strings.
 */
import { expect, test } from 'vitest'
import { formatOperateStatus, formatterWorkStatus, isGravity, selectDictLabelByCabinetType } from './statusTexts'

test.each([
  ['AFTER_SALE_LOCK', '锁定中'],
  ['WAREHOUSE', '停售'],
  ['SOMETHING_NEW', ''],
  [null, ''],
])('a door that is %s reads "%s"', (status, text) => expect(formatOperateStatus(status).text).toBe(text))

// Codes 1, 1, 2 give all three parts, in that order. A null state must not count as 0, which reads
// 待受理. State 9 returns early, so the parts and payment codes beside it add nothing.
test.each([
  [1, 1, 2, '待退件/待支付/处理中', ''],
  ['2', '1', '2', '待退件/待支付/待验收', ''],
  [null, null, null, '', ''],
  [0, null, null, '待受理', ''],
  [3, 0, 0, '', '验收通过'],
  [4, 0, 4, '待支付', '验收未通过'],
  [9, 1, 2, '已完结', ''],
  [7, 0, 1, '', ''],
])('work order %s, parts %s, payment %s', (statusToMerchant, faultPartsStatus, payStatus, statusText, checkText) => {
  expect(formatterWorkStatus({ statusToMerchant, faultPartsStatus, payStatus })).toEqual({ statusText, checkText })
})

test.each([
  [undefined, '视觉柜', false],
  ['AIR_ECOLOGY', '视觉柜', true],
  ['ANT_QR_GRAVITY', '视重柜', true],
  ['SOMETHING_NEW', '视重柜', false],
])('cabinet type %s is a %s', (type, label, weighs) => {
  expect([selectDictLabelByCabinetType(type), isGravity(type)]).toEqual([label, weighs])
})
