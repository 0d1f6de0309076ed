/*
 * Lists the tabs with the permissions they need, and picks those that the user may see.
 */
import type { TabPath } from '@/routes'
import type { PermissionKey } from '@/utils/permissionTable'
import { hasPermission } from '@/utils/permissionUtil'

const tabs: { path: TabPath; icon: string; anyOf?: PermissionKey[] }[] = [
  { path: '/pages/index/index', icon: 'index' },
  { path: '/pages/container/container', icon: 'container', anyOf: ['tabbar_machine_page'] },
  { path: '/pages/order/order', icon: 'order', anyOf: ['tabbar_order_page'] },
  {
    path: '/pages/statistics/statistics',
    icon: 'statistics',
    anyOf: ['app_data_all_basic', 'app_data_machine', 'app_data_sku', 'app_data_gross_margin'],
  },
  { path: '/pages/my/my', icon: 'my' },
]

/**
 * One permission out of `anyOf` is enough. A tab without that list is granted to everyone, so the
 * result always has the index and my tabs.
 */
export const grantedTabs = () => tabs.filter(({ anyOf }) => anyOf?.some(hasPermission) ?? true)
