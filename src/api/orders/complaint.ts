/*
 * Carries the complaints of an order: listing them, settling or suspending them, and the exchange
 * of messages about one. The calls under `/orderApp` work from the order's id, those under
 * `/orderComplaintMsgApp` on a single complaint. Nothing is kept here between calls, so a caller
 * takes `orderComplaintId` from the list and passes it on to read or answer the conversation.
 */
import { app } from '@/utils/address'
import type { Wire } from '@/utils/records'
import { read, write } from '@/utils/request'

type Complaint = Wire<{
  complaintSource: string
  orderComplaintExtStatus: string
  desc: string
  /** How it was settled: 1 amended, 2 closed, 6 finished, anything else rejected. */
  devResult: number
  /** The merchant's pictures. */
  handleUrls: string[]
}>

/** A complaint as its order lists it. */
export type OrderComplaint = Complaint &
  Wire<
    {
      orderComplaintId: string
      /** "TODO", "DOING", "HANDING", "AUDITING" or "DONE". */
      orderComplaintStatus: string
      reason: string
      applyTime: string
      mainImageUrls: string[]
      handleTime: string
      handlingRemark: string
      /** Of a suspension. */
      unHandlingTime: string
      unHandlingRemark: string
      isRepeatComplaint: string
      /** "NO" while it has unread messages. */
      msgReadStatus: string
    },
    'orderComplaintId'
  >

/**
 * Has neither the complaint's id nor its `orderComplaintStatus`, so whoever opens a conversation
 * must hold on to the id to reply.
 */
type ComplaintDetail = Complaint &
  Wire<{
    orderId: string
    createTime: string
    /** The consumer's pictures. */
    urls: string[]
    devRemark: string
    devTime: string
    handlerInfo: string
    auditBy: string
  }>

export type ComplaintMessage = Wire<{
  msgSourceType: string
  createTime: string
  msgContext: string
  msgImgUrlList: string[]
}>

export type Conversation = Wire<{
  orderComplaintVO: ComplaintDetail
  orderComplaintMsgRecordVOList: ComplaintMessage[]
}>

export interface ComplaintPicture {
  bucket: string
  storageKey: string
  url: string
}

export interface ComplaintReply {
  orderId: string
  orderComplaintId: string
  msg: string
  images: ComplaintPicture[]
}

/**
 * One remark and one set of vouchers cover every complaint in the list, all under the same order.
 */
export interface Rejection {
  orderId: string
  orderComplaintIdList: string[]
  remark: string
  /** The vouchers' keys in the bucket. */
  orderComplaintAttatchmentKeyList: string[]
}

/**
 * Shared by the complaint and the abnormal order calls; the complaint's id may be left out.
 */
export interface Suspension {
  orderId: string
  orderComplaintId?: string
  unableRemark: string
}

export const getComplaintList = (orderId: string) =>
  read<OrderComplaint[] | null>(app`/orderApp/findOrderComplaintListByApp/${orderId}`, { hideLoading: true })

/**
 * Names no complaint, only the order, unlike a rejection.
 */
export const dealwithComplaint = (body: { orderId: string; remark: string }) =>
  write<boolean | null>(app`/orderApp/finishComplaintByApp`, { body })
export const rejectComplaint = (body: Rejection) => write(app`/orderApp/rejectComplaintByApp`, { body })
export const complaintUnableHandle = (body: Suspension) => write(app`/orderApp/unableHandleAppComplaintOrder`, { body })
export const abnormalUnableHandle = (body: Suspension) => write(app`/orderApp/unableHandleAbnormalOrder`, { body })

/**
 * The id goes out as `complaintId` here, not `orderComplaintId`; the key becomes the query's, so
 * renaming it changes the request.
 */
export const getComplaintDetailAndMsgRecordList = (query: { orderId: string; complaintId: string }) =>
  read<Conversation | null>(app`/orderComplaintMsgApp/getComplaintDetailAndMsgRecordList`, { query, hideLoading: true })
/**
 * The id is sent twice, in the path and in the query.
 */
export const readMsgs = (orderComplaintId: string) =>
  write<boolean | null>(app`/orderComplaintMsgApp/readMsgs/${orderComplaintId}`, {
    query: { orderComplaintId },
    hideLoading: true,
    incidental: true,
  })
export const replyComplaintMsg = (body: ComplaintReply) =>
  write<boolean | null>(app`/orderComplaintMsgApp/replyComplaintMsg`, { body })
