// The goods that stand in an order for what could not be recognised.
export const UNFRIENDLY_SKU_ID = '2'
export const UNKNOWN_SKU_ID = '10'

export const isPlaceholder = (skuId?: number | string | null) =>
  [UNFRIENDLY_SKU_ID, UNKNOWN_SKU_ID].includes(String(skuId))
