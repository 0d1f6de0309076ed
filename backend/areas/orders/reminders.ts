/*
 * Sends text messages and records calls about an order, and keeps the mark that puts both on hold.
 * The objection functions judge without changing anything, so a screen can ask beforehand under
 * the same rules that apply to the sending. Each success goes to the front of order.reminders, and
 * the frequency limits count from that list. Text messages cost the caller money, while calls are
 * just recorded.
 */
import type { Context } from 'hono'
import type * as api from '../../../src/api/orders/reminder'
import { formatdate } from '../../../src/utils/dates'
import { apiConfig, area, type Caller, done, type Env, ok, Refusal } from '../../http'
import { ownRechargeAccount, spend } from '../../records/finance'
import { hasOpenAnomaly, isUnpaid, type Order } from '../../records/orders'
import { noteBy, orderOf } from './access'

const { app } = apiConfig

const HOUR = 3_600_000
/** In cents. */
const MESSAGE_PRICE = 5

/**
 * The window slides with the clock and its far end is open: a message sent exactly 2 hours ago no
 * longer counts.
 */
const sentWithin = (order: Order, type: 'MSG' | 'CALL', hours: number) =>
  order.reminders.filter((each) => each.sentOrderType === type && Date.now() - each.sendTime < hours * HOUR).length

/** Why no text message can go out about an order now, whoever would pay for it. */
export function messageObjection(order: Order) {
  // The refusal is returned rather than thrown, so that the batch list can use it as a yes or no.
  // The first matching reason is the one the user sees.
  if (!isUnpaid(order) || !order.phone) return new Refusal(40010, '该订单无法发送催缴短信')
  if (order.mark) return new Refusal(40010, '订单已标记为暂不处理，无法催缴')
  // Automatic messages count too, since the type alone is looked at.
  if (sentWithin(order, 'MSG', 2) > 0) return new Refusal(50266, '短信发送过于频繁')
  return undefined
}

/** Sends one at the cost of the caller's stored-value account, or refuses. */
export function sendReminder(who: Caller, order: Order) {
  // The order is judged before the account, so a marked order gives the same reason whether or not
  // the account could pay.
  const objection = messageObjection(order)
  if (objection) throw objection
  const account = ownRechargeAccount(who)
  // An order can carry a refusal of its own in messageRefusal, which applies even if the account
  // exists and has enough money.
  if (!account || order.messageRefusal === 50267) throw new Refusal(50267, '未开通储值账户')
  // A balance of 5 is still enough, one of 4 is not.
  if (account.balance < MESSAGE_PRICE || order.messageRefusal === 50568) throw new Refusal(50568, '储值账户余额不足')
  // Charging and recording come after all the refusals, so a refused message neither costs
  // anything nor counts towards the 2 hours.
  spend(who, 'rechargepay', 'smsFeeOut', MESSAGE_PRICE)
  // It has to go to the front: the lists take the first entry as the latest reminder.
  order.reminders.unshift({ sendTime: Date.now(), sentOrderType: 'MSG' })
}

/**
 * Gives the reason as text, since an objection to a call is an ordinary answer and not a refused
 * request.
 */
function callObjection(order: Order) {
  if (order.createType !== 'AV_ALI_NFC' || !(isUnpaid(order) || hasOpenAnomaly(order))) return '该订单不支持外呼'
  if (order.mark) return '订单已标记为暂不处理，无法催缴'
  if (Date.now() - order.createTime > 30 * 24 * HOUR) return '订单已超过30天，不支持外呼'
  // Three calls within 24 hours are allowed and the fourth is not.
  if (sentWithin(order, 'CALL', 24) >= 3) return '该用户24小时内已被呼叫3次'
  return undefined
}

/**
 * Shared by the query and the call itself, so both judge by the same rules. A cabinet or door that
 * does not fit the order is refused outright, whereas an objection ends up in the verdict.
 */
async function calledOrder(c: Context<Env>) {
  const { orderId, machineCode, doorNum } = await c.req.json<api.CalledOrder>()
  const { order } = orderOf(c, orderId)
  if (machineCode !== order.machineCode || doorNum !== order.doorNum) throw new Refusal(400, '货柜信息与订单不符')
  const msg = callObjection(order)
  return { order, verdict: { isSuccess: !msg, msg } }
}

export const calls = area()
  .get(`${app}/orderNotifyApp/getOrderNotifyMessageListForCall/:orderId`, (c) =>
    ok<api.ReminderRecord[]>(
      c,
      orderOf(c).order.reminders.map(({ sendTime, sentOrderType, isAutomatic }) => ({
        sendTime: formatdate(sendTime),
        sentOrderType,
        messageSendType: isAutomatic ? 'SYSTEM_AUTO_SEND_TYPE' : 'MANUAL_SEND_TYPE',
        orderMessageSendStatus: 'SEND_SUCCESS',
      })),
    ),
  )
  .post(`${app}/orderNotifyApp/sendUnpaidNotify`, async (c) => {
    const { who, order } = orderOf(c, (await c.req.json<{ orderId: string }>()).orderId)
    sendReminder(who, order)
    return done(c)
  })

  .post(`${app}/orderNotifyApp/avMerchantCallQuery`, async (c) =>
    ok<api.CallVerdict>(c, (await calledOrder(c)).verdict),
  )
  .post(`${app}/orderNotifyApp/avMerchantCall`, async (c) => {
    const { order, verdict } = await calledOrder(c)
    // The body was already read in calledOrder. Hono keeps it, so it can be read again.
    const { isvPhone = '' } = await c.req.json<{ isvPhone?: string }>()
    // Eleven digits starting with 1. A missing number becomes the empty string and fails here.
    if (!/^1\d{10}$/.test(isvPhone)) throw new Refusal(400, '外呼号码不正确')
    // A call that is objected to leaves no record, yet the request succeeds and carries the
    // reason.
    if (verdict.isSuccess) order.reminders.unshift({ sendTime: Date.now(), sentOrderType: 'CALL' })
    return ok<api.CallVerdict>(c, verdict)
  })

  .post(`${app}/orderApp/unpay/markingExtInfo`, async (c) => {
    const { orderId, extInfo } = await c.req.json<{ orderId: string; extInfo: string }>()
    const { who, order } = orderOf(c, orderId)
    if (!isUnpaid(order)) throw new Refusal(40010, '仅未支付订单可以标记')
    // The text doubles as the switch: as long as it is there, messages and calls are both objected
    // to.
    order.mark = noteBy(who, extInfo, { required: true, longest: 20 }).content
    return ok<boolean>(c, true)
  })
  .post(`${app}/orderApp/unpay/removeMarkingExtInfo`, async (c) => {
    // Unlike marking, this does not ask whether the order is unpaid, so a mark can still be taken
    // off after payment.
    orderOf(c, (await c.req.json<{ orderId: string }>()).orderId).order.mark = undefined
    return ok<boolean>(c, true)
  })
