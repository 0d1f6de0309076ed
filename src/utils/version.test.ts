/*
 * Checks that versions are compared piece by piece as numbers, so 1.10.0 is above 1.9.9.
 */
import { expect, test } from 'vitest'
import { compareVersions } from './version'

// `beta` becomes NaN and is passed over, so 2 against 3 decides.
test.each([
  ['1.2', '1.2.0', 0],
  ['1.2', '1.2.0.1', -1],
  ['1.9.9', '1.10.0', -1],
  ['1.10.0', '1.9.9', 1],
  ['2.0.0', '1.99', 1],
  ['1..1', '1.0.1', 0],
  ['1.beta.2', '1.5.3', -1],
  ['0.0.1', undefined, 1],
  ['0.0.0', null, 0],
])('version %s against %s is %i', (installed, lowest, order) => {
  expect(compareVersions(installed, lowest)).toBe(order)
})
