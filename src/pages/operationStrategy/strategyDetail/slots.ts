import type { Brand, ReserveItems } from '@/api/strategies/operationStrategy'

/** The slots that rows take together; an empty count takes none. */
export const slotsIn = (counts: string[]) => counts.reduce((sum, count) => sum + Number(count), 0)

/** The counts within the free slots. The row typed in last gives way first. */
export function withinBudget(counts: string[], free: number, typedIndex: number) {
  const kept = [...counts]
  const others = [...counts.keys()].filter((index) => index !== typedIndex)
  for (const index of [typedIndex, ...others.toReversed()]) {
    const excess = slotsIn(kept) - free
    if (excess > 0 && kept[index]) kept[index] = String(Math.max(0, Number(kept[index]) - excess))
  }
  return kept
}

export function brandListOf(rows: { brand?: Brand; count: string }[], total: number): ReserveItems['brandList'] {
  let maxNum = total
  return rows.flatMap(({ brand, count }) => {
    if (!brand) return []
    maxNum -= Number(count)
    return { brandId: brand.brandId, brandName: brand.brandName, brandNum: Number(count), maxNum }
  })
}
