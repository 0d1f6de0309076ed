/*
 * Shows an order's complaints to the merchant and takes the answers: a message, a suspension, a
 * rejection or a finish. Handlers find the order through orderOf, which checks what the caller may
 * see, and look up complaints only within it. A decision changes the complaints through
 * changeComplaints and also leaves a remark at the front of the order's list. Notes and pictures
 * are checked before anything is written, so a refused request leaves no half-made answer.
 */
import type { Context } from 'hono'
import type * as api from '../../../src/api/orders/complaint'
import { formatdate } from '../../../src/utils/dates'
import { apiConfig, area, done, localUrl, ok, Refusal } from '../../http'
import { changeComplaints, isOpen, orderIdIn } from '../../records/orderBook'
import type { Complaint, Order } from '../../records/orders'
import { storedPath } from '../uploads/bucket'
import { noteBy, orderOf, refuseDuringAudit } from './access'

const { app } = apiConfig

/**
 * The undefined stage of NONE drops the field from the JSON answer.
 */
export const complaintStages = {
  NONE: undefined,
  TODO: 'WAIT_HANDLE',
  DOING: 'HANDLING',
  AUDITING: 'PLATFORM_AUDITING',
  DONE: 'FINISH_COMPONENT',
} as const

const devResults = { amended: 1, closed: 2, rejected: 3, finished: 6 }

const isFromMiniProgram = ({ source }: Complaint) => source === 'WX_APPLETS' || source === 'ALI_APPLETS'
/**
 * Without pictures the answer is null, not an empty list.
 */
const urls = (c: Context, paths: string[] = []) => (paths.length > 0 ? paths.map((path) => localUrl(c, path)) : null)

/**
 * The search stays within the order, so a complaint of another order is refused just like an
 * unknown or absent id.
 */
function complaintOf(order: Order, id?: string) {
  const complaint = order.complaints.find((each) => each.orderComplaintId === id)
  if (!complaint) throw new Refusal(40004, '客诉不存在')
  return complaint
}

/** Those of the ids, each of which must still wait for the merchant. */
function openComplaints(order: Order, ids: (string | undefined)[]) {
  // A single complaint under audit blocks the whole order, even if the ids name others. All ids
  // are looked up and tested before the caller gets any of them, so either all are changed or
  // none.
  refuseDuringAudit(order)
  const complaints = ids.map((id) => complaintOf(order, id))
  if (!complaints.every(isOpen)) throw new Refusal(40010, '客诉已处理')
  return complaints
}

function picturesOf(keys: string[] = []) {
  // Four pictures pass and a fifth refuses the whole request.
  if (keys.length > 4) throw new Refusal(400, '最多上传4张图片')
  return keys.map(storedPath)
}

/**
 * Shared by the list and the conversation, so both report the same stage and result. Until the
 * complaint is handled, devResult is undefined and handleUrls null.
 */
const common = (c: Context, { source, status, desc, handling }: Complaint) => ({
  complaintSource: source,
  orderComplaintExtStatus: complaintStages[status],
  desc,
  devResult: handling && devResults[handling.result],
  handleUrls: urls(c, handling?.pictures),
})

export const calls = area()
  .get(`${app}/orderApp/findOrderComplaintListByApp/:orderId`, (c) =>
    ok<api.OrderComplaint[]>(
      c,
      orderOf(c).order.complaints.map((complaint) => ({
        ...common(c, complaint),
        orderComplaintId: complaint.orderComplaintId,
        orderComplaintStatus: complaint.status,
        reason: complaint.reason,
        applyTime: formatdate(complaint.applyTime),
        mainImageUrls: urls(c, complaint.pictures),
        handleTime: formatdate(complaint.handling?.time),
        handlingRemark: complaint.handling?.content,
        unHandlingTime: formatdate(complaint.suspension?.time),
        unHandlingRemark: complaint.suspension?.content,
        isRepeatComplaint: complaint.isRepeat ? 'YES' : 'NO',
        msgReadStatus: complaint.isUnread ? 'NO' : 'YES',
      })),
    ),
  )
  .get(`${app}/orderComplaintMsgApp/getComplaintDetailAndMsgRecordList`, (c) => {
    const { order } = orderOf(c, c.req.query('orderId'))
    const complaint = complaintOf(order, c.req.query('complaintId'))
    return ok<api.Conversation>(c, {
      orderComplaintVO: {
        ...common(c, complaint),
        orderId: order.orderId,
        createTime: formatdate(complaint.applyTime),
        urls: urls(c, complaint.pictures),
        devRemark: complaint.handling?.content,
        devTime: formatdate(complaint.handling?.time),
        handlerInfo: complaint.handling?.by,
      },
      orderComplaintMsgRecordVOList: complaint.messages.map(({ from, time, text, pictures }) => ({
        msgSourceType: from,
        createTime: formatdate(time),
        msgContext: text,
        msgImgUrlList: urls(c, pictures),
      })),
    })
  })
  .get(`${app}/orderComplaintMsgApp/readMsgs/:id`, (c) => {
    // The order is found from the id in the path, the complaint from the query. Despite being a
    // GET this changes the record: the list reports msgReadStatus YES from then on.
    const { order } = orderOf(c, orderIdIn(c.req.param('id')))
    complaintOf(order, c.req.query('orderComplaintId')).isUnread = false
    return ok<boolean>(c, true)
  })
  .post(`${app}/orderComplaintMsgApp/replyComplaintMsg`, async (c) => {
    const { orderId, orderComplaintId, msg, images = [] } = await c.req.json<api.ComplaintReply>()
    const { who, order } = orderOf(c, orderId)
    const complaint = complaintOf(order, orderComplaintId)
    // Complaints from the two mini programs take no messages at all; the others take them until
    // they are DONE, so also during an audit.
    if (isFromMiniProgram(complaint) || complaint.status === 'DONE') throw new Refusal(40010, '该客诉不支持留言')
    if (complaint.source === 'ALI_PLATFORM_TRANSFER_COMPLAINT' && images.length > 0)
      throw new Refusal(400, '该客诉不支持图片')
    // Text and pictures are both judged before the push, so a fifth picture doesn't leave a
    // message without its images.
    const { content, time } = noteBy(who, msg, { required: true })
    const pictures = picturesOf(images.map((image) => image.storageKey))
    complaint.messages.push({ from: 'BUSINESS', time, text: content, pictures })
    return ok<boolean>(c, true)
  })

  .post(`${app}/orderApp/unableHandleAppComplaintOrder`, async (c) => {
    const { orderId, orderComplaintId, unableRemark } = await c.req.json<api.Suspension>()
    const { who, order } = orderOf(c, orderId, ['order_complaint_unable'])
    // The remark isn't required here: an empty string passes, but a missing one is refused, as
    // noteBy wants a string of at most 100 characters.
    const suspension = noteBy(who, unableRemark)
    changeComplaints(order, openComplaints(order, [orderComplaintId]), { status: 'DOING', suspension })
    order.remarks.unshift({ ...suspension, type: 'UNABLE_HANDLE' })
    return done(c)
  })
  .post(`${app}/orderApp/unableHandleAbnormalOrder`, async (c) => {
    const { orderId, unableRemark } = await c.req.json<api.Suspension>()
    const { who, order } = orderOf(c, orderId, ['order_abnormal_unable'])
    if (order.anomalyStatus !== 'TODO') throw new Refusal(40010, '订单状态已变更')
    order.remarks.unshift({ ...noteBy(who, unableRemark), type: 'UNABLE_HANDLE' })
    order.anomalyStatus = 'HANDING'
    return done(c)
  })
  .post(`${app}/orderApp/rejectComplaintByApp`, async (c) => {
    const body = await c.req.json<api.Rejection>()
    const { who, order } = orderOf(c, body.orderId, ['order_complaint_reject'])
    const note = noteBy(who, body.remark, { required: true })
    const complaints = openComplaints(order, body.orderComplaintIdList ?? [])
    // An empty list passes the check in openComplaints, because every() holds for no elements, so
    // it needs its own refusal.
    if (complaints.length === 0) throw new Refusal(400, '请选择客诉')
    // One complaint decides for all: if two are rejected together and one is a repeat, both go to
    // AUDITING, and the order then refuses further decisions until the audit is over.
    const needsAudit = complaints.some((each) => each.isRepeat || !isFromMiniProgram(each))
    // The pictures are resolved while this argument is built, before any complaint changes.
    changeComplaints(order, complaints, {
      status: needsAudit ? 'AUDITING' : 'DONE',
      handling: { ...note, result: 'rejected', pictures: picturesOf(body.orderComplaintAttatchmentKeyList) },
    })
    order.remarks.unshift({ ...note, type: 'REJECT' })
    return done(c)
  })
  .post(`${app}/orderApp/finishComplaintByApp`, async (c) => {
    const { orderId, remark } = await c.req.json<{ orderId: string; remark: string }>()
    const { who, order } = orderOf(c, orderId)
    refuseDuringAudit(order)
    const note = noteBy(who, remark, { required: true })
    // No ids are sent: finishing settles whatever is open on the order. Unlike a rejection it
    // leads straight to DONE, without an audit.
    const complaints = order.complaints.filter(isOpen)
    if (complaints.length === 0) throw new Refusal(40010, '客诉已处理')
    changeComplaints(order, complaints, { status: 'DONE', handling: { ...note, result: 'finished', pictures: [] } })
    order.remarks.unshift({ ...note, type: 'FINISH' })
    return ok<boolean>(c, true)
  })
