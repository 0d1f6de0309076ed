/*
 * Runs the money helpers on fixed inputs. `toBe` compares exactly, so a binary rounding error in
 * the last digit or a negative zero where 0 is expected fails its row.
 */
import { expect, test } from 'vitest'
import { add, multiply, round, share, subtract } from './money'

test.each([
  ['a sum', add(0.1, '0.2'), 0.3],
  ['what is no number', add(1, null, undefined, '', '.', Number.NaN), 1],
  ['a difference', subtract(1.1, 0.2, 0.9), 0],
  ['a product', multiply(1.15, 3), 3.45],
  ['a half', round(1.005), 1.01],
  ['a half below zero', round(-1.005), -1.01],
  ['no negative zero', round(-0.001), 0],
  ['a share that ends on a half', share(0.01, 3, 6), 0.01],
  ['a share with more places', share(10, 1, 3, 4), 3.3333],
  ['a share of nothing', share(10, 1, 0), 0],
])('%s', (_, computed, expected) => expect(computed).toBe(expected))
