import { app } from '@/utils/address'
import { read, write } from '@/utils/request'

export interface SystemNotice {
  notifyRecordUserId: number
  title: string
  /** Rich text. */
  content: string
}

export interface PayInfoNotice {
  title: string
  context: string
  /** The name of the payment configuration. */
  basePayInfoName: string
  storeName: string
}

export const getNewNotice = () => read<SystemNotice | null>(app`/notifyApp/getNewNoticeSystemMessage`)

export const addReadHis = (notifyRecordUserId: number) =>
  write(app`/notifyApp/addReadHis/${notifyRecordUserId}`, { incidental: true })

export const getLoginUserBasePayInfoNotifyRecord = () =>
  read<PayInfoNotice[] | null>(app`/app/basePayInfo/record/getLoginUserBasePayInfoNotifyRecord`)
