/*
 * Lists, reads, creates, changes and deletes the warnings that watch a goods' stock against a
 * threshold. The `id` found in a page of `postHotSkuPage` is what the single read, the door list,
 * the update and the delete ask for. The reads may give null, while the writes pass their replies
 * through `withData`.
 */
import { app } from '@/utils/address'
import { withData } from '@/utils/feedback'
import type { Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { GoodsSearch } from '@/utils/stockCount'
import type { Sku } from '../goods/goods'
import { LOWEST_STOCK_FIRST, type WarnedDoor } from './deadlineWarning'

/** It names the doors that have no more of the goods than `warnStock`. */
export type OutStockWarning = Sku & Wire<{ id: number; warnStock: number; warnMachineNum: number }, 'id'>

/** `totalStock` is that of all the door's goods. */
export type OutStockDoor = WarnedDoor & Wire<{ totalStock: number }>

export interface NewOutStockWarning {
  skuId: number
  /** Digits, as typed. */
  warnStock: string
}

export const postHotSkuPage = (body: PageQuery & Required<GoodsSearch>) =>
  read<PageResult<OutStockWarning> | null>(app`/hotSku/page`, { body })

export const getHotSkuInfo = (id: Numeric) => read<OutStockWarning | null>(app`/hotSku/getHotSkuInfo/${id}`)

/**
 * `LOWEST_STOCK_FIRST` is spread last, so it wins over a sort order already in `query`.
 */
export const getMachineList = (query: PageQuery & { id: Numeric }) =>
  read<PageResult<OutStockDoor> | null>(app`/hotSku/getMachineList`, { body: { ...query, ...LOWEST_STOCK_FIRST } })

export const batchInsertHotSku = (body: NewOutStockWarning[]) =>
  write<unknown>(app`/hotSku/batchInsertHotSku`, { body }).then(withData)

/**
 * Both values travel in the path, without a body: warning 7 with a new threshold of 5 ends in
 * `/7/5`.
 */
export const updateHotSku = (id: Numeric, warnStock: number) =>
  write<unknown>(app`/hotSku/updateHotSku/${id}/${warnStock}`).then(withData)

export const deleteHotSku = (id: Numeric) => write<unknown>(app`/hotSku/deleteHotSku/${id}`).then(withData)
