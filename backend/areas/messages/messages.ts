/*
 * Serves a person's messages, the wishes that consumers left with orders, and the notices on
 * payment details. Messages come from `inboxOf` by login, so they span the person's organizations,
 * while wishes are limited to what the current caller sees. Reading a message sets a mark for that
 * person alone, but `processed` sits on the wish itself and is shared by all who see it. Replies
 * are built by leaving out the fields that are for internal use.
 */
import type { Context } from 'hono'
import type * as api from '../../../src/api/messages/message'
import { formatdate } from '../../../src/utils/dates'
import { grants } from '../../../src/utils/permissionTable'
import type { PageQuery, PageResult } from '../../../src/utils/records'
import { apiConfig, area, caller, done, type Env, localUrl, ok, paged, Refusal, signedIn } from '../../http'
import { callerIn } from '../../records/accounts'
import { seesAtCabinet, visibleCabinets } from '../../records/cabinets'
import { type Delivered, feedbackOf, inboxOf, payInfoNoticesOf } from './records'

const { app } = apiConfig

/**
 * Feedback isn't listed, because it has no message kind and is marked in a different way.
 */
const READ_ALL_KINDS: Record<string, api.MessageKind | undefined> = {
  ORDER_NOTICE: 'BUSINESS_ALARM',
  SYSTEM_NOTICE: 'SYSTEM_NOTICE',
  BRAND_PROMOTION_NOTICE: 'BRAND_PROMOTION_NOTICE',
  OTHER_NOTICE: 'OTHER_NOTICE',
}

/**
 * The caller is resolved first but not used further: the messages belong to the login, not to the
 * organization being worked in.
 */
const inbox = (c: Context<Env>) => caller(c) && inboxOf(signedIn(c))
const unread = (c: Context<Env>) => inbox(c).filter(({ status }) => status === 'UN_READ')
/**
 * Without a priority every message of the kind passes.
 */
const isOfKind = (kind?: string, priority?: string) => (message: Delivered) =>
  message.kind === kind && (!priority || message.priority === priority)

function readOne(c: Context<Env>, id?: string) {
  // The search stays within the person's own inbox, so another person's id is answered as not
  // existing. A missing id matches nothing.
  const message = inbox(c).find(({ notifyRecordUserId }) => String(notifyRecordUserId) === id)
  if (!message) throw new Refusal(400, '消息不存在')
  // Adds the mark for later requests. The message returned here keeps the status that it was built
  // with.
  message.markRead()
  return message
}

/**
 * Names the fields to hold back, among them the `markRead` function, so the rest can be spread
 * into the reply. The send time is set five seconds after the alarm.
 */
function rowOf(
  c: Context,
  { kind, organization, machineId, picture, time, markRead, ...shown }: Delivered,
): api.NotifyMessage {
  // A message may belong to no organization, and then both fields stay undefined.
  const { organizationId, organizationName } = organization ?? {}
  const contentImagePath = picture && localUrl(c, picture)
  return {
    ...shown,
    organizationId,
    organizationName,
    contentImagePath,
    alarmTime: formatdate(time),
    sendTime: formatdate(time + 5000),
  }
}

function visibleFeedback(c: Context<Env>) {
  const who = caller(c)
  const sees = seesAtCabinet(who)
  // The filter keeps the stored wishes themselves, so setting `processed` on a result lasts beyond
  // the request.
  return feedbackOf(who.world).filter(({ order }) => sees(order.merchantId, order.machineId))
}

export const calls = area()
  .get(`${app}/notifyApp/getNoticeMessageCount`, (c) => ok<number>(c, unread(c).length))
  .get(`${app}/notifyApp/getNoticeMessageUnreadTotal`, (c) => {
    // Counts two fixed priorities and then drops the zeros: with three important alarms and no
    // general one, the reply has a single row.
    const counts = (['IMPORTANT_NOTICE', 'GENERAL_NOTICE'] as const).map((priority) => ({
      priority,
      unreadNum: unread(c).filter(isOfKind('BUSINESS_ALARM', priority)).length,
    }))
    return ok<api.NotifyUnreadCount[]>(
      c,
      counts.filter(({ unreadNum }) => unreadNum > 0),
    )
  })
  .get(`${app}/notifyApp/getNewNoticeSystemMessage`, (c) => {
    // The inbox is newest first, so this is the latest notice, whether it has been read or not.
    const notice = inbox(c).find(isOfKind('SYSTEM_NOTICE'))
    return ok<api.SystemNotice | null>(c, notice ? rowOf(c, notice) : null)
  })
  .get(`${app}/notifyApp/findAppNotifyUserPage`, (c) => {
    const { notifyPushType, notifyReadType, priority, phone } = c.req.query()
    // The phone serves only as a check, and the rows come from the login in any case.
    if (phone !== signedIn(c).mobile) throw new Refusal(403, '没有权限')
    const rows = inbox(c)
      .filter(isOfKind(notifyPushType, priority))
      .filter(({ status }) => notifyReadType === 'ALL' || notifyReadType === status)
      .map((message) => rowOf(c, message))
    return ok<PageResult<api.NotifyMessage>>(c, paged(rows, c.req.query()))
  })
  .get(`${app}/notifyApp/findAppNotifyUserRecordDetail`, (c) =>
    ok<api.NotifyMessage>(c, rowOf(c, readOne(c, c.req.query('notifyRecordUserId')))),
  )
  .get(`${app}/notifyApp/addReadHis/:id`, (c) => readOne(c, c.req.param('id')) && done(c))
  .get(`${app}/notifyApp/updateAllRead/:noticeType`, (c) => {
    const noticeType = c.req.param('noticeType')
    const kind = READ_ALL_KINDS[noticeType]
    // A call without a priority marks the whole kind. Feedback has no kind, so it falls to the
    // next branch, and any other word is refused.
    if (kind) for (const message of inbox(c).filter(isOfKind(kind, c.req.query('priority')))) message.markRead()
    else if (noticeType === 'FEED_BACK_NOTICE') for (const wish of visibleFeedback(c)) wish.processed = true
    else throw new Refusal(400, '消息类型不正确')
    return done(c)
  })
  .post(`${app}/app/feedback/expected-goods/page`, async (c) => {
    const { notifyReadType, ...paging } = await c.req.json<PageQuery & { notifyReadType: api.ReadType }>()
    // `processed` plays the part of the read mark: `READ` asks for true, and `UN_READ` for false.
    const rows = visibleFeedback(c)
      .filter(({ processed }) => notifyReadType === 'ALL' || processed === (notifyReadType === 'READ'))
      .map(({ id, order, processed }) => ({ id, machineCode: order.machineCode, processed }))
    return ok<{ page: PageResult<api.ExpectedGoodsFeedback> }>(c, { page: paged(rows, paging) })
  })
  .get(`${app}/app/feedback/expected-goods/:id`, (c) => {
    const wish = visibleFeedback(c).find(({ id }) => String(id) === c.req.param('id'))
    if (!wish) throw new Refusal(400, '反馈不存在')
    // Opening a wish marks it, and this comes before the fields are copied, so the reply already
    // shows it as processed.
    wish.processed = true
    // The order is taken out so that only four of its fields reach the reply.
    const { order, ...shown } = wish
    const { machineCode, orderId, phone: contactPhone, createTime } = order
    return ok<api.ExpectedGoodsFeedback>(c, {
      ...shown,
      machineCode,
      orderId,
      contactPhone,
      submitTime: formatdate(createTime),
    })
  })
  .get(`${app}/companyMachine/checkMachineOwner`, (c) => {
    // Tries each organization that the person may work in, not just the current one. The right and
    // the view of the cabinet must both hold in the same organization: having one here and the
    // other elsewhere gives false.
    const callers = caller(c).world.organizations.flatMap((organization) => callerIn(signedIn(c), organization) ?? [])
    const isAsked = ({ machineId }: { machineId: number }) => String(machineId) === c.req.query('machineId')
    return ok<boolean>(
      c,
      callers.some((who) => grants(who.permissions, 'machine_detail') && visibleCabinets(who).some(isAsked)),
    )
  })
  .get(`${app}/app/basePayInfo/record/getLoginUserBasePayInfoNotifyRecord`, (c) =>
    ok<api.PayInfoNotice[]>(c, payInfoNoticesOf(caller(c).world)),
  )
