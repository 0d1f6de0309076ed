import { globalData } from '@/store/globalData'
import { getOrderConfigInfo, setOrderConfigInfo } from '@/utils/storageUtil'
import type { HandOver } from './lists/listSettings'

/** What another screen has left for the list that the stored record names. It can be taken only once. */
export function takeHandOver(): HandOver | undefined {
  const { orderTabType, ...left } = getOrderConfigInfo()
  const { machineCode } = globalData
  setOrderConfigInfo({ orderTabType, orderFrom: null })
  globalData.machineCode = ''

  if (machineCode && orderTabType === 'saleOrder') return { machineCode }
  // Only a message brings filters of its own; other screens may write over the rest of an older record.
  if (left.orderFrom === 'message') return left
  return left.orderFrom ? { orderFrom: left.orderFrom } : undefined
}
