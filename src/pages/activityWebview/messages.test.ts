/*
 * Checks that only the first message decides, and that a bare text, an empty list or null doesn't
 * count.
 */
import { expect, test } from 'vitest'
import { asksBackToApp } from './messages'

test.each([
  [{ type: 'backToApp' }, true],
  [[{ type: 'backToApp' }, { type: 'share' }], true],
  [[{ type: 'share' }, { type: 'backToApp' }], false],
  ['backToApp', false],
  [[], false],
  [null, false],
])('%j leads back to the app: %s', (posted, expected) => {
  expect(asksBackToApp(posted)).toBe(expected)
})
