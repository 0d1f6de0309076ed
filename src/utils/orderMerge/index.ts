export { isPlaceholder, type OrderItem, UNFRIENDLY_SKU_ID, UNKNOWN_SKU_ID } from './orderItem'
export { type ChildLine, handleRectificationList, handleSkuDetailSimList, type ParentLine } from './orderLines'
export { orderSubMerge, type SubOrderEntry } from './subOrderEntries'
