/*
 * Checks that a number taken over from a work order brings a matching area with it, and how a
 * stored door enters the draft.
 */
import { expect, test } from 'vitest'
import { useForm } from '@/utils/form'
import { draftOf, draftRules } from './draft'

test.each([
  ['13800000001', undefined, undefined],
  ['91234567', undefined, undefined],
  ['85291234567', undefined, undefined],
  ['91234567', 'China', '手机号码不正确'],
  ['13800000001', 'HongKong', '手机号码不正确'],
  ['12800000001', undefined, '手机号码不正确'],
])('the number %s, taken over or with the area %s: %s', (contactPhone, area, complaint) => {
  // The area is spread last and so replaces the derived one: 13800000001 passes as China, but
  // fails once HongKong is set.
  const form = useForm({ ...draftOf({ contactPhone }), ...(area && { area }) }, draftRules)
  form.field('contactPhone').onBlur()
  expect(form.errors.contactPhone).toBe(complaint)
})

// An empty text means all doors and must survive; null falls back to door 1.
test.each([
  ['2', 2],
  ['', ''],
  [null, 1],
])('the door %j is taken over as %j', (doorNum, taken) => expect(draftOf({ doorNum }).doorNum).toBe(taken))
