/*
 * Checks how a quick word enters and leaves a remark.
 */
import { expect, test } from 'vitest'
import { withoutWord, withWord } from './quickWords'

// Only the first occurrence goes, with a separator directly behind it.
test.each([
  ['信用差,余额不足,', ',', '余额不足,'],
  ['信用差且拒付', ',', '且拒付'],
  ['信用差,信用差,', ',', '信用差,'],
  ['信用,', ',', '信用,'],
  ['信用差余额不足', '', '余额不足'],
])('unmarking 信用差 in %j with the separator %j leaves %j', (text, separator, left) =>
  expect(withoutWord(text, '信用差', separator)).toBe(left),
)

// Six characters leave room for four.
test('a word never makes the remark longer than its field allows', () =>
  expect(withWord('123456', '无法找到用户', ',', 10)).toBe('123456无法找到'))
