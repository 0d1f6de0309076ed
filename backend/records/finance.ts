// Each organization has one ledger, from which its balances and its bills are computed. Money is in cents.
import type { FeeCode } from '../../src/api/finance/fees'
import type { ExpenseKind, IncomeKind, OrgAccount } from '../../src/api/finance/finance'
import { Refusal } from '../refusal'
import { isMerchant, type OrganizationNode, perWorld, type World } from '../world'
import type { Caller } from './accounts'
import { amountOfAll, chargesOf } from './fees'
import { amountOf, stepsOf } from './orderBook'
import { ordersOf } from './orders'

type AccountType = NonNullable<OrgAccount['orgAccountType']>

/**
 * Amounts are signed, so a balance is the plain sum of an account's entries.
 */
export interface Entry {
  account: AccountType
  /** Its line on the bill. "carriedOver" is from before the first bill. */
  kind: IncomeKind | ExpenseKind | 'carriedOver'
  /** Below 0 where money goes out. */
  amount: number
  time: number
}

const DAY = 86_400_000
/**
 * The share of each payment that the channel keeps: 60 cents of 10,000.
 */
const CHANNEL_RATE = 0.006
const WARNING_LIMIT = 10_000

/**
 * Decides which account a charge paid from the balance is drawn on, and under which line it
 * appears.
 */
const feeEntries: Record<FeeCode, Pick<Entry, 'account' | 'kind'>> = {
  FEE_QMV_RECOG: { account: 'wxpay', kind: 'recogOut' },
  FEE_SIM: { account: 'alipay', kind: 'simOut' },
  FEE_PLATFORM: { account: 'alipay', kind: 'platformOut' },
  FEE_EQUIPMENT: { account: 'alipay', kind: 'equipOut' },
  FEE_PHONECHECK: { account: 'rechargepay', kind: 'phoneCheckFeeOut' },
}

function seedEntries(world: World, { organizationId }: OrganizationNode): Entry[] {
  const daysAgo = (days: number) => world.createdAt - days * DAY
  const stored = (kind: Entry['kind'], amount: number, days: number): Entry => ({
    account: 'rechargepay',
    kind,
    amount,
    time: daysAgo(days),
  })
  // Unpaid charges are left out, since they have not touched a balance. The sign turns because a
  // charge is held as a positive amount, while money going out is negative here.
  const entries = chargesOf(world)
    .filter((charge) => charge.organizationId === organizationId && charge.paidBy === 'balance')
    .map(({ feeCode, amount, time }): Entry => ({ ...feeEntries[feeCode], amount: -amount, time }))
  // Must come before `moved` is summed, or the recharge would be added on top of the intended
  // balance.
  entries.push(stored('rechargeIn', 2_000, 3))

  const storedValue = world.persona === 'busy' ? 3_680 : 150_000
  // The carried-over amount is worked backwards so that the account ends at `storedValue`. If
  // phone checks took 500 cents, `moved` is 2,000 - 500 = 1,500, and a busy merchant carries over
  // 3,680 - 1,500 = 2,180.
  const moved = amountOfAll(entries.filter(({ account }) => account === 'rechargepay'))
  return [
    stored('carriedOver', storedValue - moved, 61),
    { account: 'wxpay', kind: 'carriedOver', amount: 2_600_000, time: daysAgo(61) },
    { account: 'alipay', kind: 'carriedOver', amount: 5_800_000, time: daysAgo(61) },
    ...entries,
  ]
}

/** All but the orders' money, by organization. */
const booksOf = perWorld(
  'books',
  (world) =>
    new Map(world.organizations.filter(isMerchant).map((node) => [node.organizationId, seedEntries(world, node)])),
)

/**
 * Puts a new array in place of the old one, so a list read earlier doesn't grow. An organization
 * without a book gets one here.
 */
export function book(world: World, organizationId: number, ...entries: Entry[]) {
  booksOf(world).set(organizationId, [...(booksOf(world).get(organizationId) ?? []), ...entries])
}

/** Read from the orders themselves, so that every supplement and refund is on the ledger at once. */
function orderEntries({ world, organization }: Caller, account: AccountType): Entry[] {
  return ordersOf(world)
    .filter((order) => order.merchantId === organization.organizationId && order.ifType === account)
    .flatMap(stepsOf)
    .flatMap((step): Entry[] => {
      // A step without a pay time or with an amount of zero moved no money and leaves no entry.
      const [amount, time] = [amountOf(step), step.payTime]
      if (!time || !amount) return []
      // Worked out on the absolute amount, so a refund returns the fee at the same rate: 1,000
      // cents in costs 6, and 1,000 refunded brings 6 back. Small amounts can round to no fee, as
      // 50 cents does.
      const fee = Math.round(Math.abs(amount) * CHANNEL_RATE)
      return [
        { account, time, kind: amount > 0 ? 'orderIn' : 'orderOut', amount },
        { account, time, kind: amount > 0 ? 'passageOut' : 'passageIn', amount: amount > 0 ? -fee : fee },
      ]
    })
}

/**
 * Booked entries come first and order entries after them, not sorted by time.
 */
export const ownEntries = (who: Caller, account: AccountType) => [
  ...(booksOf(who.world).get(who.organization.organizationId) ?? []).filter((entry) => entry.account === account),
  ...orderEntries(who, account),
]

export const balanceOf = (who: Caller, account: AccountType) => amountOfAll(ownEntries(who, account))

/**
 * The last digit tells the account, so ids of different organizations can't collide: organization
 * 2000 has 20002 for wxpay.
 */
export const orgAccountIdOf = (organizationId: number, account: AccountType) =>
  organizationId * 10 + { alipay: 1, wxpay: 2, rechargepay: 3 }[account]

/** An organization has such an account once something has been put into it. */
export function ownRechargeAccount(who: Caller): Readonly<{ balance: number; warningLimit: number }> | undefined {
  // Goes by entries and not by the balance, so an account that has been spent down to zero still
  // exists.
  const entries = ownEntries(who, 'rechargepay')
  return entries.length > 0 ? { balance: amountOfAll(entries), warningLimit: WARNING_LIMIT } : undefined
}

export function ownBalances(who: Caller) {
  const accounts: AccountType[] = ['alipay', 'wxpay', ...(ownRechargeAccount(who) ? ['rechargepay' as const] : [])]
  return accounts.map((account) => ({ account, balance: balanceOf(who, account) }))
}

/** Takes the amount from a balance, or refuses. */
export function spend(who: Caller, account: AccountType, kind: ExpenseKind, amount: number) {
  // Spending the exact balance is allowed. The balance is summed afresh from the ledger on each
  // call, so an amount booked by an earlier call already counts.
  if (amount > balanceOf(who, account)) throw new Refusal(400, '可用余额不足')
  book(who.world, who.organization.organizationId, { account, kind, amount: -amount, time: Date.now() })
}
