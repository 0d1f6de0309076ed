/*
 * Checks the tag text and colour of a door's fittings, and the labels of its exception codes.
 */
import { expect, test } from 'vitest'
import { exceptionLabels, formatDoorKind } from './cabinetLabels'

// Face payment is named only where `nfc` is exactly NONE: the second row lacks it and shows the
// kind alone.
test.each([
  [{ nfc: 'NONE', faceModeType: 'ALI' }, '视觉柜·支付宝刷脸', 'primary'],
  [{ faceModeType: 'ALI' }, '视觉柜', 'primary'],
  [{ gravity: 'AIR_ECOLOGY', nfc: 'NONE', faceModeType: 'WECHAT' }, '视觉柜·微信刷脸', 'primary'],
  [{ gravity: 'ANT_QR_GRAVITY', nfc: 'ANT_NFC_RS485', faceModeType: 'ALI' }, '视重柜·NFC', 'warning'],
  [{ gravity: 'ANT_FACE_GRAVITY', nfc: 'ANT_NF_RS232' }, '视重柜·脸N一体', 'warning'],
  [{ gravity: 'AIR_GRAVITY', nfc: 'NEW_READER', faceModeType: 'ALI' }, '视重柜', 'warning'],
])('the door %o reads %s', (door, text, type) => {
  expect(formatDoorKind(door)).toEqual({ text, type })
})

// An unknown code keeps its place as an empty label, so labels and codes stay aligned.
test.each([
  [null, []],
  [
    ['MACHINE-OFFLINE-EXCEPTION', 'NEW-EXCEPTION', 'LOCK-OFFLINE-EXCEPTION'],
    ['离线', '', '锁异常'],
  ],
])('the exceptions %j are labelled %j', (codes, labels) => {
  expect(exceptionLabels(codes)).toEqual(labels)
})
