import { app } from '@/utils/address'
import { withData } from '@/utils/feedback'
import type { Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { DoorRef, MachineId } from '../cabinets/cabinet'
import type { OnLineSku, Sku, SkuGroup } from '../goods/goods'

/** A door as the changes of its goods name it. */
export interface ShelfDoor extends DoorRef {
  machineCode: string
}

export interface GoodsOrder {
  sortFiled: 'skuName' | 'stock'
  sortType: 'asc' | 'desc'
}

export interface OnLineSkuChange {
  /** "UPDATE" also takes over a goods that the door sells from another library. */
  type: 'PUT_AWAY' | 'UPDATE' | 'SOLD_OUT'
  skuId: number
  skuName?: string | null
  skuGroupId?: Numeric | null
  /** In yuan. */
  price: number
  capacity: number
}

export interface DoorChange extends ShelfDoor {
  onSkuInfoBoList: OnLineSkuChange[]
}

/** A library's goods, with its capacity and stock at the door asked for. */
export type OfferedSku = Sku & Wire<{ capacity: number; stock: number; machineSkuStock: number }>

interface OfferQuery extends DoorRef, PageQuery {
  skuGroupId: Numeric
  /** A piece of the name or the barcode. */
  skuKey?: string
  skuName?: string
  barcode?: string
}

/** `brandNum` places are reserved for the brand, and its goods take `currentNum`. */
export type BrandReserve = Wire<{ brandName: string; brandNum: number; currentNum: number }>

/** Under "CAPACITY" each goods of a door has a capacity of its own. */
export type ModelType = 'CAPACITY' | 'SALES_VOLUME'

type DoorByCode = Omit<ShelfDoor, 'machineId'>

const hideLoading = true

export const BY_NAME = { sortFiled: 'skuName', sortType: 'asc' } as const

export const getOnlineGoods = (query: DoorRef & GoodsOrder & { skuKey?: string }) =>
  read<OnLineSku[] | null>(app`/onLineSkuApp/selectOnLineMachineSkuApp`, { query, hideLoading })

/** Anything but unshelving passes a strategy check first. */
export const submitGoods = (body: DoorChange, hideLoading = false) =>
  write(app`/onLineSkuApp/onLineSkuChangeApp`, { body, hideLoading })

/** How many different goods the door can hold. */
export const getMaxCapacity = ({ machineId, doorNum }: DoorRef) =>
  read<Numeric | null>(app`/replenishmentApp/selectMachineStateApp`, { query: { machineId, doorNum }, hideLoading })

export const getModelType = (query: { merchantId?: Numeric | null }) =>
  read<Numeric | null>(app`/onLineSkuApp/getMerchantConfigApp`, { query, hideLoading })

/** Reads the data of `getModelType`. */
export const modelTypeOf = (data: unknown): ModelType => (Number(data) === 1 ? 'CAPACITY' : 'SALES_VOLUME')

/** The cabinet type, for `isGravity`. */
export const getMachineIsGravityApi = ({ machineId, doorNum }: DoorRef) =>
  read<string | null>(app`/companyMachine/getMachineIsGravity/${machineId}/${doorNum}`, { hideLoading })

/** The first entry counts. */
export const getBrandPolicy = (body: ShelfDoor) =>
  read<Wire<{ brandList: BrandReserve[] }>[] | null>(app`/strategySkuApp/getBrandPolicy`, { body, hideLoading })

/** An organization's libraries; with a cabinet, those from which goods may be put into it. */
export const getLibraryList = (query: { organizationId?: Numeric | null; machineId?: MachineId; groupName?: string }) =>
  read<SkuGroup[] | null>(app`/skuGroupApp/selectGroupApp`, { query, hideLoading })

export const getGoodsDetaillist = (query: OfferQuery) =>
  read<PageResult<OfferedSku> | null>(app`/onLineSkuApp/selectOffLineMachineSkuApp`, { query, hideLoading })

/** The door is out of stock below this percentage. */
export const getThresholdValue = (query: DoorByCode) =>
  read<Wire<{ skuThreshold: number }> | null>(app`/stockApp/selectMachineStateApp`, { query, hideLoading }).then(
    withData,
  )

export const updateThreshold = (query: DoorByCode & { threshold: number }) =>
  write(app`/stockApp/updateThresholdApp`, { query })
