import { toast } from '@/utils/feedback'
import { toNumber } from '@/utils/format'
import { isMerchant } from '@/utils/organizationTree'
import { hasPermission } from '@/utils/permissionUtil'
import {
  getGrayCheck,
  getOrganizationInfo,
  type OrderConfigInfo,
  setOrderConfigInfo,
  setOrgManageInfo,
} from '@/utils/storageUtil'
import type { GivenQuery } from './contracts'
import { openPage, switchTab } from './moves'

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

/** Opens the orders tab on a filter, for whoever has that tab. */
export async function toOrdersTab(handOver: OrderConfigInfo) {
  if (!hasPermission('tabbar_order_page')) return toast('暂无权限')
  setOrderConfigInfo(handOver)
  await switchTab('/pages/order/order')
}

/** A merchant manages itself; an organization first chooses whom. */
export function toOrgManagement() {
  const own = getOrganizationInfo()
  if (!own || !isMerchant(own))
    return openPage('/pages/addOrganization/selectOrganization/selectOrganization', { from: 'manage' })
  setOrgManageInfo(own)
  return openPage('/pages/addOrganization/orgManage/orgManage', { organizationType: toNumber(own.organizationType) })
}
