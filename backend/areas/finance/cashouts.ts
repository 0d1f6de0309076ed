/*
 * Checks, prices and records cash-outs from a merchant's Alipay and WeChat balances, and reports
 * how they fare. A quote and a real cash-out pass through the same checks; the real one then
 * spends the safety code, joins the list of its world and is booked against the balance. List and
 * bookings are separate records, so a cash-out that succeeds or is under way needs both. The
 * status is not stored but worked out from the failure, the arrival and the clock.
 */
import type { Context } from 'hono'
import type * as api from '../../../src/api/finance/cashout'
import type { Channel } from '../../../src/api/finance/finance'
import { formatdate, isNotToday } from '../../../src/utils/dates'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, caller, type Env, localUrl, ok, paged, Refusal } from '../../http'
import { amountOfAll, unpaidTotal } from '../../records/fees'
import { balanceOf, book, orgAccountIdOf } from '../../records/finance'
import { cents, yuan } from '../../records/goods'
import { isMerchant, nextId, perWorld, type World } from '../../world'
import { owner, periodOf } from './access'
import { branchesOf, CHANNELS, channelOf, destinationsAt, ownTypeOf, spendSafetyCode } from './cashoutAccounts'

const { app } = apiConfig

/** In cents and milliseconds. */
interface Cashout {
  id: number
  organizationId: number
  channel: Channel
  /**
   * FINANCIAL_TRANSFER is a way to pay, not a stored account: the money goes to the bank card of
   * the same channel.
   */
  type: api.CashoutAccountType
  accountNo: string
  accountName: string
  /** What leaves the balance. The fee is taken out of it. */
  amount: number
  time: number
  by: string
  /** From then on it has succeeded. */
  arrival: number
  /**
   * The reason, shown as notifyDesc. It outranks the arrival, so a cash-out that has one never
   * turns into a success.
   */
  failure?: string
}

const DAY = 86_400_000
/**
 * Milliseconds from the request to the arrival of a new cash-out.
 */
const TRAVEL_TIME = 30_000
/**
 * In cents, so 2,000 yuan a day. It limits cash-outs of type WECHAT only.
 */
const DAILY_CHANGE_QUOTA = 200_000

/**
 * In cents, with both limits allowed. Without a leastFee there is no fee at all.
 */
type Terms = { min: number; max: number; leastFee?: number }

/**
 * Also what the call for the amount limit answers, so both stay in step.
 */
const OFFLINE: Terms = { min: 500_000, max: 10_000_000 }
/**
 * A type that is missing under a channel cannot be cashed out to there: asked refuses it.
 */
const terms: Record<Channel, Partial<Record<api.CashoutAccountType, Terms>>> = {
  wxpay: {
    WECHAT: { min: 100, max: 50_000 },
    BANK_CARD: { min: 100, max: 2_000_000, leastFee: 100 },
    FINANCIAL_TRANSFER: OFFLINE,
  },
  alipay: { ALIPAY: { min: 100, max: 5_000_000 }, BANK_CARD: { min: 1_000, max: 5_000_000, leastFee: 1 } },
}

/**
 * A thousandth of the amount, but at least leastFee and at most 2,500 cents. From wxpay to a card,
 * 10,000 cents would cost 10 and is raised to 100, while 500,000 cost 500. From alipay to a card,
 * 5,000,000 would cost 5,000 and is cut to 2,500.
 */
function feeOf({ channel, type, amount }: Pick<Cashout, 'channel' | 'type' | 'amount'>) {
  const leastFee = terms[channel][type]?.leastFee
  return leastFee ? Math.min(2_500, Math.max(leastFee, Math.round(amount / 1000))) : 0
}

/**
 * Splits what leaves the balance into two entries, as the fee has a kind of its own. An amount of
 * 10,000 with a fee of 100 is booked as -9,900 and -100, together the full 10,000.
 */
function bookOut(world: World, cashout: Cashout) {
  const { organizationId, channel: account, amount, time } = cashout
  const fee = feeOf(cashout)
  book(world, organizationId, { account, time, kind: 'cashOut', amount: fee - amount })
  if (fee > 0) book(world, organizationId, { account, time, kind: 'cashFeeOut', amount: -fee })
}

/**
 * The past that each merchant starts with; days count back from the creation of the world.
 */
const earlier: (Pick<Cashout, 'channel' | 'type' | 'accountNo' | 'amount' | 'failure'> & { days: number })[] = [
  { days: 2, channel: 'wxpay', type: 'BANK_CARD', accountNo: '6214830000008866', amount: 120_000 },
  {
    days: 3,
    channel: 'alipay',
    type: 'BANK_CARD',
    accountNo: '6222020000005120',
    amount: 80_050,
    failure: '收款户名与卡号不符',
  },
  { days: 5, channel: 'wxpay', type: 'FINANCIAL_TRANSFER', accountNo: '6214830000008866', amount: 500_000 },
  { days: 20, channel: 'alipay', type: 'ALIPAY', accountNo: 'pay@shop.example', amount: 200_000 },
]

/** Newest first. */
const cashoutsOf = perWorld('cashouts', (world, random) => {
  const cashouts = world.organizations.filter(isMerchant).flatMap(({ organizationId }) =>
    earlier.map(({ days, ...each }): Cashout => {
      const time = world.createdAt - days * DAY
      const id = random.between(100_000, 999_999)
      // Half a day of travel: even the youngest, two days old, arrived before the world was
      // created.
      return { ...each, id, organizationId, accountName: '林晓', by: '林晓', time, arrival: time + DAY / 2 }
    }),
  )
  // A failed cash-out stays on the list but took no money, so booking it would make the balance
  // too low.
  for (const cashout of cashouts) if (!cashout.failure) bookOut(world, cashout)
  return cashouts
})

/**
 * Filtering keeps the order, newest first, and the objects are the stored ones, so a change to one
 * lasts.
 */
const ownCashouts = ({ world, organization }: Caller) =>
  cashoutsOf(world).filter((cashout) => cashout.organizationId === organization.organizationId)

/**
 * A new cash-out is ING until its arrival is reached, and SUCCESS from that millisecond on.
 */
const statusOf = ({ failure, arrival }: Cashout) => (failure ? 'FAIL' : arrival <= Date.now() ? 'SUCCESS' : 'ING')

/**
 * Searches the caller's own cash-outs alone, so the id of another organization's gets the same
 * refusal as one that does not exist.
 */
function namedCashout(c: Context<Env>) {
  const cashout = ownCashouts(caller(c, 'cash_cashRecord')).find(
    ({ id }) => String(id) === c.req.query('cashoutRecordId'),
  )
  if (!cashout) throw new Refusal(400, '提现记录不存在')
  return cashout
}

/**
 * Counts today's cash-outs to WeChat change: after two of 50,000 cents, 100,000 are left.
 */
const changeQuotaLeft = (who: Caller) =>
  DAILY_CHANGE_QUOTA - amountOfAll(ownCashouts(who).filter(({ type, time }) => type === 'WECHAT' && !isNotToday(time)))

const rightFor = (channel: Channel) => (channel === 'wxpay' ? 'cash_wxCash' : 'cash_aliCash')

/**
 * Lists the ways to cash out a channel's balance, usable or not, each with a state that tells why.
 */
function optionsOf(who: Caller, channel: Channel): api.CashoutOptions {
  const orgAccountId = orgAccountIdOf(who.organization.organizationId, channel)
  // The second parameter is the type to look for among the stored accounts. It differs from the
  // first for an offline transfer, which borrows the bank card.
  const optionOf = (cashoutAccountType: api.CashoutAccountType, stored = cashoutAccountType): api.CashoutAccount => {
    const found = destinationsAt(who, channel).find((each) => each.cashoutAccountType === stored)
    const isUsedUp = cashoutAccountType === 'WECHAT' && changeQuotaLeft(who) <= 0
    // A missing account is reported before a used-up quota.
    const state = found ? (isUsedUp ? 'DISABLE_AMOUNT_LIMIT' : 'ENABLE') : 'DISABLE_NO_CASHOUT_INFO'
    // These fields follow the spread, so a borrowed card is shown under the type that was asked
    // for, and orgAccountId is there even if no account was found.
    return { ...found, orgAccountId, cashoutAccountType, cashoutAccountEnableState: state }
  }
  // Has no id of its own: the request names the card in dependentCashoutAccountId.
  const offline = { ...optionOf('FINANCIAL_TRANSFER', 'BANK_CARD'), cashoutAccountId: null }
  return {
    [ownTypeOf(channel)]: optionOf(ownTypeOf(channel)),
    BANK_CARD: optionOf('BANK_CARD'),
    FINANCIAL_TRANSFER: channel === 'wxpay' ? offline : undefined,
    organizationAccountBalance: { availableBalance: yuan(balanceOf(who, channel)) },
  }
}

/** The cash-out that a request asks for, if it may be made. */
async function asked(c: Context<Env>) {
  const request = await c.req.json<api.CashoutRequest & { code?: string }>()
  // The right to ask for depends on the channel, and the channel on the caller's organization, so
  // the caller is fetched twice.
  const channel = channelOf(caller(c), request.orgAccountId)
  const who = caller(c, rightFor(channel))
  if (unpaidTotal(who) > 0) throw new Refusal(400, '存在未缴清的费用，暂不支持提现')

  const { isOfflineCashout, accountBankBranchCode: branchCode, accountBankBranchName: branchName } = request
  const id = isOfflineCashout ? request.dependentCashoutAccountId : request.cashoutAccountId
  const to = destinationsAt(who, channel).find(({ cashoutAccountId }) => cashoutAccountId === Number(id))
  const type = isOfflineCashout ? 'FINANCIAL_TRANSFER' : to?.cashoutAccountType
  // No range means that the channel lacks this type, as alipay does for an offline transfer.
  const range = type && terms[channel][type]
  if (!to || !range) throw new Refusal(400, '提现账户不存在')
  if (isOfflineCashout) {
    // The request's bankCode is the code of a region, and the bank comes from the stored card. The
    // list of branches is built anew, so a branch passes only if it was on offer.
    const offered = branchCode ? branchesOf(request.bankCode, to.bankInstName) : []
    // Without a code, or with one that is not on the list, the branch of the last transfer to this
    // card counts.
    const known = offered.find((branch) => branch.branchCode === branchCode)?.branchName ?? to.bankBranchName
    if (!branchName || branchName !== known) throw new Refusal(400, '开户行支行不正确')
  }

  const amount = cents(request.amount)
  // Written as a negation so that NaN, which fails both comparisons, is refused too.
  if (!(amount >= range.min && amount <= range.max)) throw new Refusal(400, '提现金额超出范围')
  // The amount already contains the fee, so nothing has to be left over for it.
  if (amount > balanceOf(who, channel)) throw new Refusal(400, '可提现余额不足')
  if (type === 'WECHAT' && amount > changeQuotaLeft(who)) throw new Refusal(400, '超出微信零钱的单日转账额度')
  // The code is passed on unchecked, since a quote has to work without one.
  return { who, to, code: request.code, branchName, wanted: { channel, type, amount } }
}

export const calls = area()
  .get(`${app}/cashoutAccount/getCashoutAmountLimit`, (c) => {
    caller(c)
    return ok<api.OfflineRange>(c, { minAmount: yuan(OFFLINE.min), maxAmount: yuan(OFFLINE.max) })
  })
  .get(`${app}/cashoutAccount/getEnableCashout`, (c) => {
    const channel = CHANNELS.find((each) => each === c.req.query('accountType'))
    if (!channel) throw new Refusal(400, '资金账户不存在')
    return ok<api.CashoutOptions>(c, optionsOf(owner(c, c.req.query('organizationId'), rightFor(channel)), channel))
  })
  .post(`${app}/organizationAccount/preCashout`, async (c) => {
    const { wanted } = await asked(c)
    return ok<api.CashoutQuote>(c, { amount: yuan(wanted.amount), serviceFee: yuan(feeOf(wanted)) })
  })
  .post(`${app}/organizationAccount/startCashout`, async (c) => {
    const { who, to, code, branchName, wanted } = await asked(c)
    // Comes after all the checks, so a refused request costs no code, and before the first change,
    // so a wrong code leaves nothing behind.
    spendSafetyCode(c, code)
    const cashouts = cashoutsOf(who.world)
    const cashout: Cashout = {
      ...wanted,
      id: nextId(cashouts.map(({ id }) => id)),
      organizationId: who.organization.organizationId,
      accountNo: to.accountNo,
      accountName: to.accountName,
      by: who.account.nickName,
      time: Date.now(),
      arrival: Date.now() + TRAVEL_TIME,
    }
    // To the front, as the list runs from newest to oldest. From here on it counts towards the
    // daily quota.
    cashouts.unshift(cashout)
    bookOut(who.world, cashout)
    // Kept on the stored card, so the next transfer may give the name without a code.
    if (wanted.type === 'FINANCIAL_TRANSFER') to.bankBranchName = branchName
    return ok<number>(c, cashout.id)
  })

  .post(`${app}/cashoutRecord/page`, async (c) => {
    const query = await c.req.json<api.RecordQuery>()
    // Joined into one text, the ids match the caller's organization only if there is exactly one;
    // two of them, or none, are refused.
    const who = owner(c, query.organizationIds?.join(), 'cash_cashRecord')
    const isInPeriod = periodOf(query)
    // cashoutAmount includes the fee, and arrivalTime stays null until the cash-out has succeeded.
    const rows = ownCashouts(who)
      .filter(({ time }) => isInPeriod(time))
      .map(
        (cashout): api.CashoutRecord => ({
          cashoutRecordId: cashout.id,
          cashoutAmount: yuan(cashout.amount),
          cashoutAccountType: cashout.type,
          accountNo: cashout.accountNo,
          accountName: cashout.accountName,
          status: statusOf(cashout),
          createTime: formatdate(cashout.time),
          createBy: cashout.by,
          arrivalTime: statusOf(cashout) === 'SUCCESS' ? cashout.arrival : null,
          companyName: who.organization.companyName,
          organizationName: who.organization.organizationName,
          notifyDesc: cashout.failure,
        }),
      )
    return ok<PageResult<api.CashoutRecord>>(c, paged(rows, query))
  })
  // Asks the channel itself, which has paid out long before it reports so.
  .get(`${app}/cashoutRecord/queryCashoutByCashoutRecordId/:cashoutRecordId`, (c) => {
    const cashout = namedCashout(c)
    // Brings the arrival forward to now and keeps an earlier one. The change is stored, so the
    // list shows the success from then on as well. An offline transfer has to wait out its time.
    if (cashout.type !== 'FINANCIAL_TRANSFER') cashout.arrival = Math.min(cashout.arrival, Date.now())
    return ok<Pick<api.CashoutRecord, 'status'>>(c, { status: statusOf(cashout) })
  })
  .get(`${app}/organizationAccount/getReceiptInfo`, (c) => {
    const cashout = namedCashout(c)
    // No receipt yet is an answer of null, not a refusal; other types never have one.
    if (cashout.type !== 'FINANCIAL_TRANSFER' || statusOf(cashout) !== 'SUCCESS') return ok<null>(c, null)
    const receiptMessage = `已转账至尾号${cashout.accountNo.slice(-4)}的银行卡，请注意查收`
    return ok<api.CashoutReceipt>(c, { receiptMessage, receiptUrl: localUrl(c, '/papers/receipt') })
  })
