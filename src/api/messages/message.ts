// A user's messages, from all the organizations that they work in.
import { app } from '@/utils/address'
import type { Maybe, Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'

export type MessageKind = 'BUSINESS_ALARM' | 'SYSTEM_NOTICE' | 'BRAND_PROMOTION_NOTICE' | 'OTHER_NOTICE'
export type Priority = 'IMPORTANT_NOTICE' | 'GENERAL_NOTICE'
export type ReadType = 'ALL' | 'READ' | 'UN_READ'

/** What "read all" calls the kinds: business alarms are "ORDER_NOTICE". */
export type NoticeType = Exclude<MessageKind, 'BUSINESS_ALARM'> | 'ORDER_NOTICE' | 'FEED_BACK_NOTICE'

/** What a message is about; each scene fills only its own fields. */
type NotifyExtInfo = Wire<{
  machineId: number
  machineCode: string
  orderId: string
  payStatus: string
  /** The consumer's. */
  phone: string
  workOrderId: number
  workOrderCode: string
  eventMaterialType: string
  eventMaterialAuditStatus: string
}>

export type NotifyMessage = Wire<
  {
    notifyRecordUserId: number
    title: string
    /** A summary. Like `content`, it is rich text. */
    firstLevelTitle: string
    content: string
    status: 'READ' | 'UN_READ'
    priority: Priority
    /** What has happened, which decides where it is handled. */
    scenesCode: string
    busScenesType: 'MACHINE_NOTICE' | 'ORDER_NOTICE' | 'WORK_ORDER_NOTICE'
    extInfo: NotifyExtInfo
    organizationId: number
    organizationName: string
    alarmTime: string
    sendTime: string
    contentImagePath: string
    webUrl: string
  },
  'notifyRecordUserId'
>

export type SystemNotice = Pick<NotifyMessage, 'notifyRecordUserId' | 'title' | 'content'>

export type NotifyUnreadCount = Wire<{ priority: Priority; unreadNum: number }>

/** A consumer's wish for goods. A row of the list has only the first three fields. */
export type ExpectedGoodsFeedback = Wire<
  {
    id: number
    machineCode: string
    processed: boolean
    submitTime: string
    orderId: string
    contactPhone: string
    items: Wire<{ goodsName: string; brand: string }>[]
  },
  'id'
>

export type PayInfoNotice = Wire<{
  title: string
  context: string
  /** The name of the payment configuration. */
  basePayInfoName: string
  storeName: string
}>

interface MessageQuery extends PageQuery {
  companyId?: number
  organizationId?: number
  notifyPushType: MessageKind
  notifyReadType: ReadType
  /** The user's own. */
  phone: Maybe<string>
  /** Of business alarms. */
  priority?: Priority
}

export const getMessageList = (query: MessageQuery) =>
  read<PageResult<NotifyMessage> | null>(app`/notifyApp/findAppNotifyUserPage`, { query })

export const getNoticeMessageUnreadTotal = () =>
  read<NotifyUnreadCount[] | null>(app`/notifyApp/getNoticeMessageUnreadTotal`)

/** Fetching a message counts as reading it. */
export const getDetailData = (query: { notifyRecordUserId: Numeric }) =>
  read<NotifyMessage | null>(app`/notifyApp/findAppNotifyUserRecordDetail`, { query })

export const addReadHis = (notifyRecordUserId: number) =>
  write(app`/notifyApp/addReadHis/${notifyRecordUserId}`, { incidental: true })

export const readAll = (query: { noticeType: NoticeType; priority?: Priority }) =>
  write(app`/notifyApp/updateAllRead/${query.noticeType}`, { query })

export const getExpectedGoods = (body: PageQuery & { notifyReadType: ReadType }) =>
  read<Wire<{ page: PageResult<ExpectedGoodsFeedback> }> | null>(app`/app/feedback/expected-goods/page`, { body })

export const getExpectedGoodsDetails = (query: PageQuery & { id: Numeric }) =>
  read<ExpectedGoodsFeedback | null>(app`/app/feedback/expected-goods/${query.id}`, { query })

/** Whether the user may act on the cabinet, in whichever of their organizations. */
export const checkMachineOwner = (query: { machineId: Maybe<Numeric> }) =>
  read<boolean | null>(app`/companyMachine/checkMachineOwner`, { query })

export const getNewNotice = () => read<SystemNotice | null>(app`/notifyApp/getNewNoticeSystemMessage`)

export const getLoginUserBasePayInfoNotifyRecord = () =>
  read<PayInfoNotice[] | null>(app`/app/basePayInfo/record/getLoginUserBasePayInfoNotifyRecord`)
