// Pursuing unpaid orders: text messages, calls, and the mark that stops both.
import { app } from '@/utils/address'
import type { Wire } from '@/utils/records'
import { read, write } from '@/utils/request'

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
