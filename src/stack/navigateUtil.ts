import { getGrayCheck, type OrderConfigInfo } from '@/utils/storageUtil'
import type { GivenQuery } from './contracts'
import { openPage } from './moves'

export type OrderDetailQuery = {
  orderId: string
  /** The list that the order comes from. */
  type: OrderConfigInfo['orderTabType']
  /** 1 shows the order's reminder messages. */
  showMessage: '0' | '1'
  openPage?: 'abnormal'
}

/** The company's gray flag picks the new or the old order page. */
export const toOrderDetail = (query: GivenQuery<'/pages/orderDetail/orderDetail'>) =>
  openPage(getGrayCheck() ? '/pages/orderDetail/orderDetail' : '/pages/orderDetail/oldOrderDetail', query)
