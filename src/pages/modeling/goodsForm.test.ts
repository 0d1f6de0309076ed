/*
 * Checks the goods form from typing to sending: how numbers are trimmed while typed, when a size
 * is refused, and what name and fields are sent. Forms start from formOf, and settled runs before
 * goodsToSave where an amount may be half typed.
 */
import { expect, test } from 'vitest'
import type { ModelingGoods } from '@/api/modeling/modeling'
import { boundedPrice, formatSpec, formatVolume, formOf, goodsToSave, lacksSide, settled } from './goodsForm'

const goods = (fields: Partial<ModelingGoods>) => ({ ...formOf(), skuName: '乌龙茶', price: '5', ...fields })

test.each([
  [formatSpec, '12.345', '12.35'],
  [formatSpec, '2.675', '2.67'],
  [formatSpec, '1.25', '1.25'],
  [formatSpec, '5.', '5.'],
  [formatSpec, '500ml', '500'],
  [formatVolume, '3.14', '3.1'],
  [boundedPrice, '', '0.01'],
  [boundedPrice, '0', '0.01'],
  [boundedPrice, '10000', '9999.99'],
  [boundedPrice, '5.678', '5.68'],
])('number %#: $1 becomes $2', (format, typed, kept) => {
  // A trailing point survives, so typing can go on after '5.'. The nearest binary number to 2.675
  // lies just below it, hence 2.67 and not 2.68.
  expect(format(typed)).toBe(kept)
})

test.each([
  ['', '', '', false],
  ['10', '6', '0.5', false],
  ['10', '', '', true],
  ['10', '0.0', '5', true],
])('size %s × %s × %s is refused: %s', (length, width, height, isRefused) => {
  // No side at all is accepted, but one side calls for the others, and '0.0' doesn't count as
  // given.
  expect(lacksSide(goods({ length, width, height }))).toBe(isRefused)
})

test.each([
  ['SUBMIT', '乌龙茶', '500', 'ML', '乌龙茶500ml'],
  ['SUBMIT', '乌龙茶', '2.', 'L', '乌龙茶2L'],
  ['SUBMIT', '乌龙茶500ml', '500', 'ML', '乌龙茶500ml'],
  ['SUBMIT', '冬枣', '', 'BULK', '冬枣'],
  ['DRAFT', '乌龙茶', '500', 'ML', '乌龙茶'],
] as const)('%s of %s, %s %s is named %s', (status, skuName, spec, specUnit, sent) => {
  // A submitted name gains the amount unless it already ends with it; a draft's name stays as
  // typed.
  expect(goodsToSave(settled(goods({ skuName, spec, specUnit })), status, false).skuName).toBe(sent)
})

test('a resubmission may change the amount, and takes along the category but nothing of the failure', () => {
  const form = formOf({
    status: 'FAIL',
    rejectRemark: '模糊',
    skuName: '薯片70g',
    spec: 70,
    specUnit: 'GRAM',
    categorySubId: 8,
  })
  // The old 70g in the name is replaced, not followed, by the new amount.
  const sent = goodsToSave({ ...form, spec: '104' }, 'SUBMIT', false)
  expect(sent).toMatchObject({ skuName: '薯片104g', categorySubId: 8 })
  expect(sent).not.toHaveProperty('rejectRemark')
})

test('a stored draft sends back all its fields, but no amount for bulk goods', () => {
  const form = formOf({ organizationId: 7, spec: 0, specUnit: 'BULK', remark: null })
  expect(goodsToSave(form, 'DRAFT', true)).toMatchObject({ organizationId: 7, spec: '', remark: '' })
})
