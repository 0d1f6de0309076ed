import { expect, test } from 'vitest'
import { thresholdQuestion } from './threshold'

test.each([
  [3, 2, '设置为中门槛，可能会增加资损。确定要操作么？'],
  [2, 1, '设置为低门槛、高准入，可能会增加资损。确定要操作么？'],
  [2, 2, '确定要操作么？'],
  [2, 3, '确定要操作么？'],
  [undefined, 1, '确定要操作么？'],
  [9, 1, '确定要操作么？'],
])('from threshold %s to %d it asks %s', (stored, chosen, question) => {
  expect(thresholdQuestion(stored, chosen)).toBe(question)
})
