import type { PayInfoNotice, SystemNotice } from '../../../src/api/message'
import { apiConfig, area, caller, done, ok, Refusal } from '../../http'
import { messagesOf, payInfoNoticesOf } from './records'

const { app } = apiConfig

export const calls = area()
  .get(`${app}/notifyApp/getNoticeMessageCount`, (c) =>
    ok<number>(c, messagesOf(caller(c).world).filter(({ status }) => status === 'UN_READ').length),
  )
  .get(`${app}/notifyApp/getNewNoticeSystemMessage`, (c) => {
    const notice = messagesOf(caller(c).world).find(({ notifyPushType }) => notifyPushType === 'SYSTEM_NOTICE')
    return ok<SystemNotice | null>(c, notice ?? null)
  })
  .get(`${app}/notifyApp/addReadHis/:id`, (c) => {
    const message = messagesOf(caller(c).world).find((each) => String(each.notifyRecordUserId) === c.req.param('id'))
    if (!message) throw new Refusal(400, '消息不存在')
    message.status = 'READ'
    return done(c)
  })
  .get(`${app}/app/basePayInfo/record/getLoginUserBasePayInfoNotifyRecord`, (c) =>
    ok<PayInfoNotice[]>(c, payInfoNoticesOf(caller(c).world)),
  )
