// Pursuing unpaid orders: text messages, calls, and the mark that stops both.
import { app } from '@/utils/address'
import type { PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { OrderRow } from './order'

export type ReminderRecord = Wire<{
  sendTime: string
  /** "MSG" is a text message, anything else a call. */
  sentOrderType: string
  /** "SYSTEM_AUTO_SEND_TYPE" is the platform's own, which is free. */
  messageSendType: string
  orderMessageSendStatus: string
}>

export interface CalledOrder {
  orderId: string
  machineCode: string
  doorNum: string
}

export type CallVerdict = Wire<{
  isSuccess: boolean
  /** Why not. */
  msg: string
}>

/** Newest first. */
export const getOrderNotifyMessageListForCall = (orderId: string) =>
  read<ReminderRecord[] | null>(app`/orderNotifyApp/getOrderNotifyMessageListForCall/${orderId}`, { hideLoading: true })

export const SENT_TOO_SOON = 50266
export const NO_RECHARGE_ACCOUNT = 50267
export const BALANCE_TOO_LOW = 50568

export const sendMessage = (body: { orderId: string }) =>
  write(app`/orderNotifyApp/sendUnpaidNotify`, { body, answers: [SENT_TOO_SOON, NO_RECHARGE_ACCOUNT, BALANCE_TOO_LOW] })

export const avMerchantCallQuery = (body: CalledOrder) =>
  read<CallVerdict | null>(app`/orderNotifyApp/avMerchantCallQuery`, { body })
/** The platform rings `isvPhone` first, then the consumer. */
export const avMerchantCall = (body: CalledOrder & { isvPhone: string }) =>
  write<CallVerdict | null>(app`/orderNotifyApp/avMerchantCall`, { body })

export const addUnpayedTags = (body: { orderId: string; extInfo: string }) =>
  write<boolean | null>(app`/orderApp/unpay/markingExtInfo`, { body })
export const removeUnpayedTags = (body: { orderId: string }) =>
  write<boolean | null>(app`/orderApp/unpay/removeMarkingExtInfo`, { body })

export interface ReminderQuery extends PageQuery {
  startTime: number | null
  endTime: number | null
  payStatusList: string[]
  orderDeductionTypeList: string[]
  orderCreateTypeList: string[]
  orderId: string | null
  customerIdList: number[]
  /** Holds the ids of cabinets. */
  queryMerchantIdList: number[]
  /** "ALL", or one `smsStatus`. */
  status: string
  sortType: 'last_urged_time' | 'create_time'
  sortValue: 'ASC' | 'DESC'
  merchantName?: string
}

export type ReminderRow = OrderRow &
  Wire<{
    /** "ALLOW" while a text message may be sent. */
    smsStatus: string
    lastUrgedTime: string
    doorNum: string
    createType: string
    /** What is still owed, in yuan. */
    amount: number
  }>

export type BatchOutcome = Wire<{ successCount: number; failedCount: number }>

export const getSendMessageList = (body: ReminderQuery) =>
  read<PageResult<ReminderRow> | null>(app`/orderNotifyApp/queryCanSentOrderPage`, { body, hideLoading: true })

export const BATCH_WITHOUT_ACCOUNT = 90020

export const batchSendMessage = (body: { orderIdList: string[] }) =>
  write<BatchOutcome | null>(app`/orderNotifyApp/sendUnpaidNotifyBatch`, { body, answers: [BATCH_WITHOUT_ACCOUNT] })
