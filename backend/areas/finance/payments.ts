/*
 * Lets an organization see what it owes, pay it through Alipay or by bank transfer, and look up
 * its past payments. Both ways of paying go through `startPayment`, which records an attempt over
 * the whole sum owed under one fee code. An Alipay attempt settles the charges once its page
 * reports the payment, while a transfer is recorded as AUDITING with its voucher. The payments are
 * one list per world, newest first, and lookups by status depend on that order. Sums are held in
 * cents and turned into yuan on the way out.
 */
import type { Context } from 'hono'
import type * as api from '../../../src/api/finance/fees'
import { formatdate } from '../../../src/utils/dates'
import type { PageResult } from '../../../src/utils/records'
import type { OssUploadCredential } from '../../../src/utils/upload/form'
import { apiConfig, area, type Caller, caller, type Env, localUrl, ok, paged, Refusal } from '../../http'
import { amountOfAll, busCodes, chargesOf, unpaidCharges, unpaidTotal } from '../../records/fees'
import { cents, yuan } from '../../records/goods'
import { isMerchant, nextId, perWorld } from '../../world'
import { issueCredential, storedPath } from '../uploads/bucket'
import { periodOf } from './access'
import { alipayPage } from './alipay'

const { app } = apiConfig

/** In cents and milliseconds. */
interface Payment {
  id: number
  organizationId: number
  busCode: NonNullable<api.OnlinePaymentRecord['busCode']>
  ifType: NonNullable<api.OnlinePaymentRecord['ifType']>
  /** One through Alipay waits until it is paid, and is closed by the next attempt. */
  status: NonNullable<api.OnlinePaymentRecord['status']> | 'WAITING' | 'CLOSED'
  amount: number
  /**
   * When the attempt was made; an Alipay payment that succeeds moves it to the moment of paying.
   */
  time: number
  remark?: string
  /** A path below `/local`. */
  voucher?: string
}

const DAY = 86_400_000
/**
 * The keys also decide which codes `unpaidFees` goes through and in what order, so a code that is
 * missing here could not be paid.
 */
const feeNames: Record<api.BusCode, string> = {
  DEVICE_DEBT: '设备款',
  RECOG_PAYMENT: '算法识别费',
  SERVICE_PAYMENT: '运营服务费',
}

/** Newest first. */
const paymentsOf = perWorld('feePayments', (world, random) =>
  world.organizations.filter(isMerchant).flatMap(({ organizationId }): Payment[] => {
    // Days count back from the creation of the world and may be fractions: 0.01 is 864,000 ms, a
    // little over 14 minutes.
    const made = (days: number) => ({
      id: random.between(100_000, 999_999),
      organizationId,
      time: world.createdAt - days * DAY,
    })
    const activation = { busCode: 'DEVICE_DOWN_PAYMENT', status: 'SUCCESS' } as const
    const owed = chargesOf(world).filter((charge) => !charge.paidBy && busCodes[charge.feeCode] === 'SERVICE_PAYMENT')
    // Its amount is the sum of the unpaid service charges, so the debtor starts with a refused
    // transfer for a fee that is still open.
    const rejected: Payment = {
      ...made(0.01),
      busCode: 'SERVICE_PAYMENT',
      ifType: 'offline',
      status: 'AUDIT_FAILED',
      amount: amountOfAll(owed),
      remark: '已从对公账户转出',
      voucher: '/papers/voucher',
    }
    // The entries stand in the order of their age, 0.01, 12 and 45 days, as the list has to begin
    // with the newest.
    return [
      ...(world.persona === 'debtor' ? [rejected] : []),
      { ...made(12), ...activation, ifType: 'alipay', amount: 120_000 },
      { ...made(45), ...activation, ifType: 'wxpay', amount: 59_950 },
    ]
  }),
)

/**
 * The filter makes a new array of the same payment objects. Changing a status through it reaches
 * the world's list, but a new payment has to be added to `paymentsOf` itself.
 */
const ownPayments = ({ world, organization }: Caller) =>
  paymentsOf(world).filter((payment) => payment.organizationId === organization.organizationId)

/**
 * The search covers the caller's own payments only, so the id of another organization's payment is
 * as unknown as a missing one.
 */
const namedPayment = (c: Context<Env>) =>
  ownPayments(caller(c)).find(({ id }) => String(id) === c.req.query('onlinePaymentRecordId'))

/**
 * One entry for each code with something owed; a code that is paid up is left out, not listed with
 * 0. The entry also names the latest rejected and the latest audited transfer of that code.
 */
function unpaidFees(who: Caller): api.UnpaidFee[] {
  return (Object.keys(feeNames) as api.BusCode[]).flatMap((busCode) => {
    const unpaid = unpaidTotal(who, busCode)
    const idOf = (status: Payment['status']) =>
      ownPayments(who).find((payment) => payment.busCode === busCode && payment.status === status)?.id
    // `find` stops at the first match, which is the newest one. A rejected transfer is still found
    // after a later attempt, so `hasReject` and `hasAuditing` can both be true.
    const [rejectOrderId, auditingOrderId] = [idOf('AUDIT_FAILED'), idOf('AUDITING')]
    const transfers = { hasReject: !!rejectOrderId, rejectOrderId, hasAuditing: !!auditingOrderId, auditingOrderId }
    return unpaid > 0 ? [{ busCode, unpaidAmount: yuan(unpaid), ...transfers }] : []
  })
}

/** Over all that is owed under the code. */
function startPayment(
  who: Caller,
  busCode: api.BusCode,
  way: Pick<Payment, 'ifType' | 'status' | 'remark' | 'voucher'>,
) {
  // No entry means nothing is owed under the code. This also keeps payments of 0 out of the list.
  const fee = unpaidFees(who).find((each) => each.busCode === busCode)
  if (!fee) throw new Refusal(400, '该费用无需支付')
  // A transfer under audit already covers the whole fee, so a second attempt could pay it twice.
  if (fee.hasAuditing) throw new Refusal(400, '存在审核中的银行转账')
  // This runs before the new payment joins the list, otherwise an Alipay attempt would close
  // itself. A bank transfer closes a waiting Alipay page of the same code too.
  for (const earlier of ownPayments(who))
    if (earlier.busCode === busCode && earlier.status === 'WAITING') earlier.status = 'CLOSED'
  const payments = paymentsOf(who.world)
  // The id is taken over the payments of all organizations in the world, as they share one list.
  // The amount is read again from `unpaidTotal` because the entry in `fee` is in yuan.
  const payment: Payment = {
    ...way,
    id: nextId(payments.map(({ id }) => id)),
    organizationId: who.organization.organizationId,
    busCode,
    amount: unpaidTotal(who, busCode),
    time: Date.now(),
  }
  // Added at the front to keep the newest first.
  payments.unshift(payment)
  return payment
}

const voucherFolder = (who: Caller) => `voucher/${who.organization.organizationId}`

/**
 * Takes exactly one attachment and returns where its picture is kept. An absent list counts as
 * empty and is refused like one with two files.
 */
function voucherPath(who: Caller, [voucher, ...more]: api.Voucher['attacheList'] = []) {
  if (!voucher || more.length > 0) throw new Refusal(400, '请上传一张付款凭证')
  const { storageKey, storageUrl, storageBucket, storageType, size } = voucher
  // The folder must be the one that the upload credential was issued for, which ties the voucher
  // to the caller's organization. The size test is negated so that a missing size fails as well.
  if (storageKey !== voucherFolder(who) || !storageBucket || storageType !== 1 || !(size > 0))
    throw new Refusal(400, '付款凭证信息不完整')
  // Cuts off what precedes the folder: with the key `voucher/2000`, a URL that ends in
  // `/voucher/2000/a.png` becomes `voucher/2000/a.png`.
  return storedPath(storageUrl.slice(storageUrl.indexOf(storageKey)))
}

// The home tab and its notices lead here whatever the user's rights, so only paying needs one.
export const calls = area()
  .get(`${app}/capitalRisk/query`, (c) => ok<{ totalAmount: number }>(c, { totalAmount: yuan(unpaidTotal(caller(c))) }))
  .get(`${app}/onlinePaymentRecord/hasReject`, (c) => {
    // A rejection counts as answered while a newer transfer of the same fee is under audit, though
    // the rejected payment stays in the list.
    const isUnanswered = unpaidFees(caller(c)).some((fee) => fee.hasReject && !fee.hasAuditing)
    return ok<boolean>(c, isUnanswered)
  })
  .get(`${app}/feePayment/queryUnpaidtBusCodeByOrganizationId`, (c) => {
    const who = caller(c)
    return ok<api.UnpaidSummary>(c, { totalAmount: yuan(unpaidTotal(who)), unPayedDetailList: unpaidFees(who) })
  })

  .post(`${app}/onlinePaymentRecord/startDeviceDebtPayment`, async (c) => {
    const who = caller(c, 'capital_payment')
    const { amount, busCode, ifType } = await c.req.json<api.FeePayment>()
    if (ifType !== 'alipay') throw new Refusal(400, '不支持的支付方式')
    // Compared in cents, so 86.5 has to meet 8650 exactly. A page opened before the debt changed
    // is refused here, and part of a fee cannot be paid.
    if (cents(amount) !== unpaidTotal(who, busCode)) throw new Refusal(400, '待支付金额已变化，请重新进入页面')
    const payment = startPayment(who, busCode, { ifType, status: 'WAITING' })
    const payUrl = alipayPage(c, {
      title: feeNames[busCode],
      amount: payment.amount,
      // Reads the status at the time of the call, so a page whose payment a later attempt has
      // closed is no longer due.
      isDue: () => payment.status === 'WAITING',
      onPaid() {
        // The charges are looked up when the payment arrives, and marking each as paid is what
        // takes the fee off the cards.
        for (const charge of unpaidCharges(who, busCode)) charge.paidBy = 'payment'
        Object.assign(payment, { status: 'SUCCESS', time: Date.now() })
      },
    })
    return ok<api.StartedPayment>(c, { onlinePaymentRecordId: payment.id, payUrl })
  })
  .get(`${app}/onlinePaymentRecord/queryStatus`, (c) => {
    const payment = namedPayment(c)
    if (!payment) throw new Refusal(201, '支付记录不存在')
    return ok<{ status: string }>(c, { status: payment.status })
  })

  .get(`${app}/ad/attachment/getUploadAdPolicyPath`, (c) => {
    const storageKey = voucherFolder(caller(c))
    const credential = issueCredential(localUrl(c, '/bucket/oss'), `${storageKey}/`)
    // The client sends `storageKey` back with the voucher, where `voucherPath` compares it, so it
    // goes out without the slash that the credential's prefix has. The undefined `ossPath` drops
    // out of the JSON.
    return ok<OssUploadCredential>(c, { ...credential, ossPath: undefined, storageKey })
  })
  .post(`${app}/onlinePaymentRecord/startOfflineDeviceDebtPayment`, async (c) => {
    const who = caller(c, 'capital_payment')
    const { attacheList, busCode, remark = '' } = await c.req.json<api.Voucher>()
    if (remark.length > 500) throw new Refusal(400, '备注不能超过500个字')
    // The voucher is checked before the payment starts, so a refused one leaves a waiting Alipay
    // attempt open.
    const voucher = voucherPath(who, attacheList)
    return ok<number>(c, startPayment(who, busCode, { ifType: 'offline', status: 'AUDITING', remark, voucher }).id)
  })
  .get(`${app}/onlinePaymentRecord/queryOfflineDetail`, (c) => {
    const payment = namedPayment(c)
    // Alipay and WeChat payments carry no voucher and are refused like an unknown id.
    if (!payment?.voucher) throw new Refusal(400, '转账记录不存在')
    return ok<api.BankTransfer>(c, {
      amount: yuan(payment.amount),
      remark: payment.remark || null,
      createTime: formatdate(payment.time),
      attachments: [localUrl(c, payment.voucher)],
    })
  })

  .post(`${app}/onlinePaymentRecord/query`, async (c) => {
    const who = caller(c, 'capital_payment_record')
    const query = await c.req.json<api.PaymentQuery>()
    const isInPeriod = periodOf(query)
    // Attempts that are waiting or closed are no payments yet and stay out of the records. They
    // are dropped before paging, so that they leave no gaps in a page.
    const rows = ownPayments(who).flatMap(({ busCode, ifType, status, time, amount }) =>
      status === 'WAITING' || status === 'CLOSED' || !isInPeriod(time)
        ? []
        : { busCode, ifType, status, payTime: formatdate(time), paidAmount: yuan(amount) },
    )
    return ok<PageResult<api.OnlinePaymentRecord>>(c, paged(rows, query))
  })
