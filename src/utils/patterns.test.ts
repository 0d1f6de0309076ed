/*
 * Runs the phone, mail and password rules on samples just inside and just outside each one, so a
 * loosened anchor, digit count or character class fails a case.
 */
import { expect, test } from 'vitest'
import { checkHkPhone, checkPasswordStrength, emailReg, phoneHongKongReg, phoneReg } from './patterns'

test.each([
  [phoneReg, '16212345678', true],
  [phoneReg, '12812345678', false],
  [phoneReg, '138123456789', false],
  [phoneHongKongReg, '41234567', true],
  [phoneHongKongReg, '31234567', false],
  [emailReg, 'first.last+x@mail.info', true],
  [emailReg, 'a b@mail.info', false],
  [emailReg, 'a@mail', false],
])('%s on "%s": %s', (pattern, text, expected) => {
  // None of the patterns carries a `g` flag, so `test` keeps no position and the cases can share
  // one regex.
  expect(pattern.test(text)).toBe(expected)
})

test('Hong Kong numbers include fixed lines and the area code', () => {
  // 32123456 fails because a fixed line on 3 needs 1, 4, 5, 6, 7 or 9 next.
  expect(['0085271234567', '21234567', '32123456'].map(checkHkPhone)).toEqual([true, true, false])
})

test.each([
  ['', 'lower'],
  ['abcDEFgh', 'lower'],
  ['abcd efgh', 'lower'],
  ['abc123', 'medium'],
  ['abc123!', 'hight'],
])('the password "%s" rates %s', (password, strength) => {
  expect(checkPasswordStrength(password)).toBe(strength)
})
