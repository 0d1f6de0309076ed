import { expect, test } from 'vitest'
import { brandListOf, withinBudget } from './slots'

test.each([
  [['20', '15'], 30, 1, ['20', '10']],
  [['20', '15'], 30, 0, ['15', '15']],
  [['20', '', '10'], 30, 2, ['20', '', '10']],
  [['3'], 0, 0, ['0']],
  // Two rows typed in before the first was corrected, and a row that has been removed since.
  [['40', '5'], 30, 1, ['30', '0']],
  [['40', ''], 30, -1, ['30', '']],
])('%j of %i free slots, typed in row %i, become %j', (counts, free, typedIndex, kept) => {
  expect(withinBudget(counts, free, typedIndex)).toEqual(kept)
})

test('each row names what is left of all slots after it', () => {
  const rows = ['10', '05', '20'].map((count, brandId) => ({ brand: { brandId }, count }))
  expect(brandListOf(rows, 50).map(({ brandNum, maxNum }) => [brandNum, maxNum])).toEqual([
    [10, 40],
    [5, 35],
    [20, 15],
  ])
})
