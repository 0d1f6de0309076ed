import { app } from '@/utils/address'
import type { Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read } from '@/utils/request'
import type { ShelfDoor } from '../shelves/doorGoods'
import type { OnLineSku, Sku } from './goods'

// The goods for which the consumer of an order may be charged afterwards.

/** `selectType` marks a goods that the door only sold in the past. */
export type PickedGoods = OnLineSku & { selectType?: 'history' }

export type NoLineGoods = Wire<{
  /** True while there is room for them, whatever its name says; false once the door is full. */
  isExceedSkuNum: boolean
  skuGroupDetailList: OnLineSku[]
}>

export const selectSkuInGroup = (body: PageQuery & { skuGroupId: Numeric; skuName: string; barcode: string }) =>
  read<PageResult<Sku> | null>(app`/skuGroupApp/selectSkuInGroupApp`, { body })

/** On sale at the order's door. */
export const getCurrentGoods = (query: PageQuery & { orderId: string; skuName: string; barcode: string }) =>
  read<PageResult<OnLineSku> | null>(app`/orderApp/selectOnLineSkuPage`, { query })

/** All that the order's door has sold. */
export const getHistoricalGoods = (query: { orderId: string; skuName: string; barCode: string }) =>
  read<Sku[] | null>(app`/orderApp/findOrderMachineSkuHisByApp`, { query })

/** Which of these goods the door doesn't sell; nothing if it sells them all. */
export const getNoLineMachineSkuList = (body: ShelfDoor & { onSkuInfoBoList: Sku[] }) =>
  read<NoLineGoods | null>(app`/onLineSkuApp/getNoLineMachineSkuList`, { body })
