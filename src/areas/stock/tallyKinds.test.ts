/*
 * Checks the edge cases of a tally's gain and of its picture list.
 */
import { expect, test } from 'vitest'
import { gainTag, picturesOf } from './tallyKinds'

test('a count without its stock before has gained nothing', () => expect(gainTag(3, null)).toBeUndefined())

test("only secure pictures and the app's own are shown", () => {
  const [secure, own] = ['https://oss.example/a.jpg', 'http://localhost/b.jpg']
  // The third address begins with the app's origin but lacks the slash after it, so it is dropped.
  const picture = [secure, 'null', '', 'http://localhost.example/c.jpg', own].join('&$')
  expect(picturesOf({ picture }, 'http://localhost')).toEqual([secure, own])
})
