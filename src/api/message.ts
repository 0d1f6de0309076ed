/*
 * Fetches the notices meant for the logged-in user, one system message and a list about payment
 * configurations, and reports a system message as read.
 */
import { app } from '@/utils/address'
import type { Wire } from '@/utils/records'
import { read, write } from '@/utils/request'

export type SystemNotice = Wire<
  {
    notifyRecordUserId: number
    title: string
    /** Rich text. */
    content: string
  },
  'notifyRecordUserId'
>

export type PayInfoNotice = Wire<{
  title: string
  context: string
  /** The name of the payment configuration. */
  basePayInfoName: string
  storeName: string
}>

export const getNewNotice = () => read<SystemNotice | null>(app`/notifyApp/getNewNoticeSystemMessage`)

/**
 * The id comes from a SystemNotice; a PayInfoNotice carries none, so it can't be marked here.
 */
export const addReadHis = (notifyRecordUserId: number) =>
  write(app`/notifyApp/addReadHis/${notifyRecordUserId}`, { incidental: true })

export const getLoginUserBasePayInfoNotifyRecord = () =>
  read<PayInfoNotice[] | null>(app`/app/basePayInfo/record/getLoginUserBasePayInfoNotifyRecord`)
