/*
 * Pins the order of the refusals as well as the limits of length.
 */
import { expect, test } from 'vitest'
import { refusalOf } from './passwordForm'

const twice = (password: string) => ({ password, confirmation: password })

// Each change is laid over a valid form. The lengths tried are 7 and 19, just outside the range,
// and 18, just inside.
test.each([
  [{ account: '' }, '请输入完整的信息！'],
  [{ code: '', confirmation: 'other' }, '请输入完整的信息！'],
  [{ password: '' }, '请输入完整的信息！'],
  [{ confirmation: '' }, '两次密码不一致！'],
  [{ password: '1' }, '两次密码不一致！'],
  [twice('ab12!?c'), '请输入8-18位密码！'],
  [twice('a'.repeat(19)), '请输入8-18位密码！'],
  [twice('12345678'), '请按要求设置密码'],
  [twice('abcdEFGH'), '请按要求设置密码'],
  [twice('abcd1234'), undefined],
  [twice(`${'1'.repeat(17)}!`), undefined],
])('%o: %s', (change, refusal) => {
  expect(refusalOf({ account: '13800000001', code: '123456', ...twice('abcd1234'), ...change })).toBe(refusal)
})
