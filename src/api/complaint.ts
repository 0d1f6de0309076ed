/*
 * Lists the complaints of an order, settles or suspends them, and carries the conversation about
 * one of them. The order's id gives the list; a conversation, its read mark and a reply are then
 * addressed by a single complaint's id. Most received fields may be absent or null, so callers
 * have to allow for both.
 */
import { app } from '@/utils/address'
import { read, write } from '@/utils/request'

/**
 * Shared by the list entry and the detail. The detail declares no `orderComplaintId`, so a caller
 * has to keep the id from the list.
 */
interface Complaint {
  complaintSource?: string | null
  orderComplaintExtStatus?: string | null
  desc?: string | null
  /** How it was settled: 1 amended, 2 closed, 6 finished, anything else rejected. */
  devResult?: number | string | null
  /** The merchant's pictures. */
  handleUrls?: string[] | null
}

/** A complaint as its order lists it. */
export interface OrderComplaint extends Complaint {
  orderComplaintId: string
  /** "TODO", "DOING", "HANDING", "AUDITING" or "DONE". */
  orderComplaintStatus?: string | null
  reason?: string | null
  applyTime?: string | null
  mainImageUrls?: string[] | null
  handleTime?: string | null
  handlingRemark?: string | null
  /** Of a suspension. */
  unHandlingTime?: string | null
  unHandlingRemark?: string | null
  isRepeatComplaint?: string | null
  /** "NO" while it has unread messages. */
  msgReadStatus?: string | null
}

export interface ComplaintDetail extends Complaint {
  orderId?: string | null
  createTime?: string | null
  /** The consumer's pictures. */
  urls?: string[] | null
  devRemark?: string | null
  devTime?: string | null
  handlerInfo?: string | null
  auditBy?: string | null
}

export interface ComplaintMessage {
  msgSourceType?: string | null
  createTime?: string | null
  msgContext?: string | null
  msgImgUrlList?: string[] | null
}

export interface Conversation {
  orderComplaintVO?: ComplaintDetail | null
  orderComplaintMsgRecordVOList?: ComplaintMessage[] | null
}

/**
 * Each picture goes with its bucket, key and url, whereas a rejection sends its vouchers as keys
 * alone.
 */
export interface ComplaintReply {
  orderId: string
  orderComplaintId: string
  msg: string
  images: { bucket: string; storageKey: string; url: string }[]
}

export interface Rejection {
  orderId: string
  orderComplaintIdList: string[]
  remark: string
  /** The vouchers' keys in the bucket. */
  orderComplaintAttatchmentKeyList: string[]
}

/**
 * Serves both suspending calls. With `orderComplaintId` left out, the body names just the order.
 */
export interface Suspension {
  orderId: string
  orderComplaintId?: string
  unableRemark: string
}

export const getComplaintList = (orderId: string) =>
  read<OrderComplaint[] | null>(app`/orderApp/findOrderComplaintListByApp/${orderId}`, { hideLoading: true })

/**
 * The body carries no complaint id, so it can't single out one of an order's several complaints.
 */
export const dealwithComplaint = (body: { orderId: string; remark: string }) =>
  write<boolean | null>(app`/orderApp/finishComplaintByApp`, { body })
/**
 * One call can reject several complaints of the same order, which then share the remark and the
 * vouchers.
 */
export const rejectComplaint = (body: Rejection) => write(app`/orderApp/rejectComplaintByApp`, { body })
export const complaintUnableHandle = (body: Suspension) => write(app`/orderApp/unableHandleAppComplaintOrder`, { body })
export const abnormalUnableHandle = (body: Suspension) => write(app`/orderApp/unableHandleAbnormalOrder`, { body })

export const getComplaintDetailAndMsgRecordList = (query: { orderId: string; complaintId: string }) =>
  read<Conversation | null>(app`/orderComplaintMsgApp/getComplaintDetailAndMsgRecordList`, { query, hideLoading: true })
/**
 * The id is sent twice, in the path and in the query.
 */
export const readMsgs = (orderComplaintId: string) =>
  write<boolean | null>(app`/orderComplaintMsgApp/readMsgs/${orderComplaintId}`, { query: { orderComplaintId } })
export const replyComplaintMsg = (body: ComplaintReply) =>
  write<boolean | null>(app`/orderComplaintMsgApp/replyComplaintMsg`, { body })
