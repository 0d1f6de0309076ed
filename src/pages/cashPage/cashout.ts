/*
 * Holds the rules of a cash-out, from the destinations on offer to the request that is sent.
 * `destinationsOf` lists them and `obstacleOf` tells which are barred; `correctedAmount` works on
 * the text while it is typed, and the two complaint functions judge what was entered. These checks
 * return a message to show, or undefined when there is nothing to object to. Nothing is kept
 * between calls, and `requestOf` doesn't repeat the checks, so a caller has to make them first.
 */
import type { CashoutAccount, CashoutOptions, CashoutRequest, OfflineRange } from '@/api/finance/cashout'
import type { Channel } from '@/api/finance/finance'
import { isNumEmpty, toNumber } from '@/utils/format'
import { cleanPrice } from '@/utils/numbers'

/** To the channel's own account, to the bank card, or to that card by an offline transfer. */
export type Kind = 'own' | 'card' | 'offline'

export interface Destination {
  kind: Kind
  name: string
  account: CashoutAccount
}

/** Where a cash-out comes from and goes to. */
export interface Way {
  channel: Channel
  kind?: Kind
}

/** The bank branch of an offline transfer. */
export interface OpeningBank {
  /** The user has turned the branch on record down. */
  isChanged: boolean
  regionCode: string
  branchCode: string
  branchName: string
}

/**
 * The own account and the card are listed even without an entry in the options: they get an empty
 * account, which `obstacleOf` then reports as not set up.
 */
export function destinationsOf(channel: Channel, options: CashoutOptions): Destination[] {
  const card = options.BANK_CARD ?? {}
  const offline = options.FINANCIAL_TRANSFER
  return [
    channel === 'wxpay'
      ? { kind: 'own', name: '微信零钱', account: options.WECHAT ?? {} }
      : { kind: 'own', name: '支付宝账户', account: options.ALIPAY ?? {} },
    { kind: 'card', name: card.bankCardType === 'PUBLIC' ? '对公账户' : '对私账户', account: card },
    ...(offline ? [{ kind: 'offline' as const, name: '线下转账', account: offline }] : []),
  ]
}

/** Why a destination can't be chosen, if it can't. */
export function obstacleOf({ kind, account: { cashoutAccountEnableState: state } }: Destination) {
  if (state === 'ENABLE') return undefined
  // Stands before the other reasons, so an offline transfer gets this text whatever its state is.
  if (kind === 'offline') return '未配置微信银行卡提现信息，请先配置微信银行卡提现信息！'
  // No state at all counts as not set up; any state left over is told as a limit reached.
  const isMissing = !state || state === 'DISABLE_NO_CASHOUT_INFO'
  return isMissing ? '提现信息未配置，请先配置提现信息' : '已到达转账额度上限，请选择其余提现方式'
}

const isWeChatChange = ({ channel, kind }: Way) => channel === 'wxpay' && kind === 'own'

/**
 * The most for one cash-out. Offline it is unlimited here because `rangeComplaint` takes those
 * bounds from the data. A WeChat way without a kind gets the card's 20,000.
 */
function mostFor({ channel, kind }: Way) {
  if (channel === 'alipay') return 50_000
  return kind === 'offline' ? Infinity : kind === 'own' ? 500 : 20_000
}

/** What the field makes of typed text. Only WeChat change has its limit applied while typing. */
export function correctedAmount(typed: string, way: Way, balance: number) {
  const text = cleanPrice(typed)
  // With a balance of 1200, WeChat change gives 500; with 300 it gives 300. The outer `Math.max`
  // keeps a negative balance from becoming a negative limit.
  const most = Math.max(0, isWeChatChange(way) ? Math.min(mostFor(way), balance) : balance)
  // The text itself is returned while it is within the limit, so a half-typed "800." isn't
  // rewritten under the user's fingers.
  return Number(text) > most ? String(most) : text
}

export const allThatGoes = (way: Way, balance: number) => String(Math.max(0, Math.min(balance, mostFor(way))))

/** An offline range that isn't known is left to the back end. */
export function rangeComplaint(amount: number, way: Way, offline: OfflineRange = {}) {
  if (way.channel === 'wxpay' && way.kind === 'offline') {
    // A missing maximum falls back to Infinity and so refuses nothing.
    const isOutside = amount < toNumber(offline.minAmount) || amount > toNumber(offline.maxAmount, Infinity)
    const [least, most] = [isNumEmpty(offline.minAmount), isNumEmpty(offline.maxAmount)]
    return isOutside ? `提现区间请在¥ ${least} ～ ¥${most}之间` : undefined
  }
  // Only the lower bound differs for this way: 9.99 stops here, while 50,000.01 goes on to the
  // general check below.
  if (way.channel === 'alipay' && way.kind === 'card' && amount < 10) return '提现区间请在¥10 ～ ¥50000之间'
  return amount < 1 || amount > mostFor(way) ? `提现区间请在¥1 ～ ¥${mostFor(way)}之间` : undefined
}

export function notesOf({ channel, kind }: Way, offline: OfflineRange = {}) {
  const transfer =
    kind === 'offline' ? [`转账金额在${isNumEmpty(offline.minAmount)}~${isNumEmpty(offline.maxAmount)}元`] : []
  if (channel === 'wxpay')
    return kind === 'card' ? ['手续费：0', '提现范围：1.00-20,000元', '费率：0.1%，最低1.00元，最高25.00元;'] : transfer
  return kind === 'card'
    ? ['提现范围：10.00-50,000元', '费率：0.1%，最低0.01元，最高25.00元;']
    : [...transfer, '手续费：0']
}

/**
 * Gives an empty text both when the branch was turned down and when none is recorded, so callers
 * can use the result as a test and as the name.
 */
export const branchOnRecord = (account: CashoutAccount, bank: OpeningBank) =>
  (!bank.isChanged && account.bankBranchName) || ''

export function bankComplaint({ kind, account }: Destination, bank: OpeningBank) {
  // A recorded branch that still stands needs no choice, so the empty fields of `bank` are not
  // looked at.
  if (kind !== 'offline' || branchOnRecord(account, bank)) return undefined
  if (!bank.regionCode) return '请选择开户省市'
  return bank.branchName ? undefined : '请选择开户行支行'
}

export function requestOf(
  { kind, account }: Destination,
  amount: number,
  bank: OpeningBank,
  card?: CashoutAccount | null,
): CashoutRequest {
  // The default replaces only undefined, and a null stays null; both let the card's id step in
  // below.
  const { orgAccountId, cashoutAccountId = null } = account
  const request = { orgAccountId, cashoutAccountId, amount, isOfflineCashout: kind === 'offline' }
  if (kind !== 'offline') return request
  const onRecord = branchOnRecord(account, bank)
  return {
    ...request,
    accountBankBranchCode: onRecord ? '' : bank.branchCode,
    accountBankBranchName: onRecord || bank.branchName,
    dependentCashoutAccountId: cashoutAccountId ?? card?.cashoutAccountId,
    bankCode: onRecord ? '' : bank.regionCode,
  }
}
