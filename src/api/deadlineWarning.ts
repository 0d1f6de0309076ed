import { app } from '@/utils/address'
import type { PageResult, Wire } from '@/utils/records'
import { read } from '@/utils/request'
import type { DoorRef } from './cabinet'

export type Expiry = Wire<{
  /** "ADVENT" near its expiry, "NO_ADVENT" not yet, "EXPIRE" past it. */
  adventSkuStatus: string
  /** The days left, or those since it expired. */
  adventSkuDays: number
}>

export type ExpiringGoods = Expiry &
  Wire<
    {
      skuId: number
      skuName: string
      mainImageUrl: string
    },
    'skuId'
  >

/** The first hundred goods of a door that are near or past their expiry. */
export const getMachineAdventSkuPage = ({ machineId, doorNum }: DoorRef) =>
  read<PageResult<ExpiringGoods> | null>(app`/adventSku/getMachineAdventSkuPage`, {
    body: { machineId, doorNum, pageNum: 1, pageSize: 100 },
    hideLoading: true,
  })
