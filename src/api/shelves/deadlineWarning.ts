import { app } from '@/utils/address'
import { withData } from '@/utils/feedback'
import type { Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { GoodsSearch } from '@/utils/stockCount'
import type { DoorRef, MachineId } from '../cabinets/cabinet'
import type { Expiry, Sku } from '../goods/goods'

export type ExpiringGoods = Expiry &
  Wire<
    {
      skuId: number
      skuName: string
      mainImageUrl: string
    },
    'skuId'
  >

export type RangeType = 'ALL' | 'PART'

export type ExpiryWarning = Sku &
  Expiry &
  Wire<
    {
      id: number
      /** Begins with the date. */
      expireTime: string
      /** From so many days before, the goods is near its expiry. */
      warnSkuDays: number
      warnMachineType: RangeType
      warnMachineNum: number
    },
    'id'
  >

/** It goes back as it came, and so does its `doorNum`, which here is what stands before "门". */
export type ExpiryWarningDoor = Wire<
  { machineId: MachineId; machineCode: string; machineName: string; sceneName: string; doors: number; doorNum: string },
  'machineId'
>

/** `stock` is that of the warning's goods. */
export type WarnedDoor = Wire<{
  machineName: string
  machineCode: string
  doors: number
  doorNum: string
  stock: number
}>

export interface ExpiryRange {
  warnMachineType: RangeType
  merchantMachineSkuList: (ExpiryWarningDoor & { sourceType: 'ADVENT'; checked?: true })[]
}

export interface NewExpiryWarning {
  skuId: number
  skuName?: string | null
  adventDay: number
  /** "YYYY-MM-DD". */
  expireTimeText: string
  /** The local midnight with which that day begins. */
  expireTime: number
}

/** Empty for any. */
export interface DoorFilter {
  machineCode: string
  machineName: string
  groupId: Numeric
}

type OfWarning = { sourceId: Numeric; machineSourceTypeEnum: 'ADVENT' }

export const LOWEST_STOCK_FIRST = { sortName: 'stock', sortType: 'ASC' } as const

export const adventSkuPage = (body: PageQuery & Required<GoodsSearch> & { adventSkuStatus?: string }) =>
  read<PageResult<ExpiryWarning> | null>(app`/adventSku/page`, { body })

export const getAdventSkuInfo = (id: Numeric) => read<ExpiryWarning | null>(app`/adventSku/getAdventSkuInfo/${id}`)

export const getMerchantAdventSkuCensus = (id: Numeric) =>
  read<Wire<{ totalMachineCount: number }> | null>(app`/adventSku/getMerchantAdventSkuCensus/${id}`)

export const getAdventSkuMachinePage = (query: PageQuery & DoorFilter & { sourceId: Numeric }) =>
  read<PageResult<WarnedDoor> | null>(app`/adventSku/getAdventSkuMachinePage`, {
    body: { ...query, ...LOWEST_STOCK_FIRST },
  })

// A list of doors becomes a warning's whole range, so a reply without one is a failure and not an empty list.

export const getAllSkuMachinePage = (body: DoorFilter | OfWarning | Record<string, never>) =>
  read<ExpiryWarningDoor[] | null>(app`/companyMachineSku/getAllMachineList`, { body }).then(withData)

export const getAdventSkuSelectedMachinePage = (body: OfWarning) =>
  read<ExpiryWarningDoor[] | null>(app`/companyMachineSku/getSelectedMachineList`, { body }).then(withData)

export const insertBatchMerchantAdventSkuConfig = (body: (NewExpiryWarning & ExpiryRange)[]) =>
  write<boolean>(app`/adventSku/insertBatchMerchantAdventSkuConfig`, { body }).then(withData)

export const deleteMerchantAdventSkuConfig = (id: Numeric) =>
  write<boolean>(app`/adventSku/deleteMerchantAdventSkuConfig/${id}`).then(withData)

/** Here the time is midnight UTC of the date. */
export const updateMerchantAdventSkuExpireTimeConfig = (id: Numeric, time: number) =>
  write<boolean>(app`/adventSku/updateMerchantAdventSkuExpireTimeConfig/${id}/${time}`).then(withData)

export const updateMerchantAdventSkuAdventDayConfig = (id: Numeric, days: number) =>
  write<boolean>(app`/adventSku/updateMerchantAdventSkuAdventDayConfig/${id}/${days}`).then(withData)

export const updateMerchantAdventSkuMachineTypeConfig = (
  body: { id: Numeric } & ({ warnMachineType: 'ALL' } | ExpiryRange),
) => write<boolean>(app`/adventSku/updateMerchantAdventSkuMachineTypeConfig`, { body }).then(withData)

/** The first hundred goods of a door that are near or past their expiry. */
export const getMachineAdventSkuPage = ({ machineId, doorNum }: DoorRef) =>
  read<PageResult<ExpiringGoods> | null>(app`/adventSku/getMachineAdventSkuPage`, {
    body: { machineId, doorNum, pageNum: 1, pageSize: 100 },
    hideLoading: true,
  })
