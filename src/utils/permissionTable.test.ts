/*
 * Pins down when a list of codes grants a key: by the code for all rights or by an exact match,
 * while partial wildcards and unknown keys grant nothing.
 */
import { expect, test } from 'vitest'
import { grants, type PermissionKey } from './permissionTable'

test.each([
  [['*:*:*'], 'order_sale_refund', true],
  [['*:*:*'], 'no_such_key', false],
  [['order:sale:customRefund'], 'order_sale_refund', true],
  [['order:sale:detail', 'order:*:*'], 'order_sale_refund', false],
  [undefined, 'order_sale_refund', false],
])('the codes %j grant %s: %s', (codes, key, expected) => {
  // The cast lets `no_such_key` past the compiler to the lookup at run time.
  expect(grants(codes, key as PermissionKey)).toBe(expected)
})
