import { expect, test } from 'vitest'
import { formatDecimals, formatDict, formatPrice, isNumEmpty, maskMobile, toFixedTwo, toNumber } from './format'

test.each([
  [0, 0, 0],
  ['0', 0, 0],
  ['36.80', 36.8, 36.8],
  [' ', 50, '--'],
  ['12件', 50, '--'],
  [null, 50, '--'],
  [undefined, 50, '--'],
])('%j counts as %d where 50 is the default, and shows as %s', (value, number, shown) => {
  expect([toNumber(value, 50), isNumEmpty(value)]).toEqual([number, shown])
})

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
  ['面议', '0.00'],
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

test('a null code does not take the label of an entry that has a null value', () => {
  expect(formatDict(JSON.parse('[{"dictLabel":"通电","dictValue":null,"dictValueStr":"POWERED"}]'), null)).toBe('')
})

test('a mobile number is masked unless it is too short', () => {
  expect(['13812340000', '1234567'].map(maskMobile)).toEqual(['138****0000', '1234567'])
})
