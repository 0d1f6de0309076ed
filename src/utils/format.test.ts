import { expect, test } from 'vitest'
import { formatDecimals, formatDict, formatPrice, maskMobile, toFixedTwo } from './format'

test.each([
  [1.005, '1.00'],
  [0.125, '0.13'],
  ['3', '3.00'],
  ['abc', '0.00'],
  [null, '0.00'],
])('%s with two decimals is %s', (value, text) => {
  expect(toFixedTwo(value)).toBe(text)
})

test.each([
  [-1234.5, '-1,234.50'],
  [999, '999.00'],
  ['￥1,234,567.891', '1,234,567.89'],
  ['', '0.00'],
])('the price %s reads %s', (value, text) => {
  expect(formatPrice(value)).toBe(text)
})

test('only what has more than two decimals is rounded', () => {
  expect([1.5, 1.256].map(formatDecimals)).toEqual([1.5, '1.26'])
})

test.each([
  ['2', '2门'],
  ['RIGHT_DOOR', '2门'],
  [3, ''],
  [undefined, ''],
])('the code %s is labelled "%s"', (code, label) => {
  expect(formatDict([{ dictLabel: '2门', dictValue: 2, dictValueStr: 'RIGHT_DOOR' }], code)).toBe(label)
})

test('a mobile number is masked unless it is too short', () => {
  expect(['13812340000', '1234567'].map(maskMobile)).toEqual(['138****0000', '1234567'])
})
