import type { OrderListType } from '@/api/orders/orderDetail'
import { hasPermission } from '@/utils/permissionUtil'

/** Never on an order from the unpaid list, nor from the abnormal one. */
export const mayRefundExtra = (type: OrderListType) =>
  (type === 'saleOrder' && hasPermission('order_sale_refund')) ||
  (type === 'complaintsOrder' && hasPermission('order_complaint_refund'))
