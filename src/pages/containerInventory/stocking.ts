import type { DoorRef } from '@/api/cabinets/cabinet'
import { getConfigAllDetail } from '@/api/home/home'
import { getInventoryList } from '@/api/stock/stock'
import { useUserStore } from '@/store/user'
import { doorKey } from '@/utils/cabinetCode'
import { dataOf } from '@/utils/feedback'
import { hasPermission } from '@/utils/permissionUtil'
import { type Stocking, stockingOf, stockingOfRow } from './figures'

/** How a door's merchant refills. An organization is told by the door's row in the stock list, if it may see that. */
export async function readStocking({ machineCode, ...door }: DoorRef & { machineCode: string }): Promise<Stocking> {
  if (useUserStore().isMerchant)
    return stockingOf(dataOf(await getConfigAllDetail({ subBusinessCode: 'MERCHANT_TALLY_CONF' })) ?? [])
  if (!hasPermission('index_stock')) return {}
  const everyDoor = { organizationName: '', stockStatusType: '', sortType: 'asc', pageNum: 1, pageSize: 20 } as const
  const found = dataOf(await getInventoryList({ ...everyDoor, machineKey: machineCode }))
  const row = found?.records?.find((each) => doorKey(each) === doorKey(door))
  return row ? stockingOfRow(row) : {}
}
