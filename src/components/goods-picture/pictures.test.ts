/*
 * Checks the order in which the pictures of a goods come out, and that a label goes to no more
 * than the first of a group.
 */
import { expect, test } from 'vitest'
import { picturesOf } from './pictures'

test.each([
  [
    'in the order main, looks, related',
    ['SERIES', 'VIEWS', 'VIEWS'],
    ['0 主商品 主商品', '2 其余外观 其余外观', '3 其余外观', '1 关联单品 关联单品'],
  ],
  ['related goods alone', ['SERIES', 'SERIES'], ['0 主商品 主商品', '1 关联单品 关联单品', '2 关联单品']],
  [
    'an unknown kind last, without a label',
    ['OTHER', null, 'VIEWS'],
    ['0 主商品 主商品', '3 其余外观 其余外观', '1 主商品', '2 主商品'],
  ],
])('pictures with id, title and label: %s', (_, kinds, expected) => {
  // Ids count from 1 in the order given, so an expected id tells which variant landed there.
  const skuGroupDetailVOList = kinds.map((skuStandardCode, index) => ({ skuId: index + 1, skuStandardCode }))
  const pictures = picturesOf({ skuId: 0, skuGroupDetailVOList })
  expect(pictures.map(({ skuId, title, label }) => [skuId, title, label].join(' ').trim())).toEqual(expected)
})
