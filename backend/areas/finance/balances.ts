/*
 * Answers the calls for an organization's balances and for its daily bills. No bill is stored: a
 * request collects the entries of the caller's three accounts, assigns them to one of two bills,
 * groups them by day and sums them. The list of days and the detail of one day start from the same
 * grouping, which is why the lines of a day add up to its totals. Sums are made in cents and
 * turned into yuan for the reply.
 */
import type { Context } from 'hono'
import type { BillQuery, DailyBill, DailyBillDetail, OrganizationAccount } from '../../../src/api/finance/finance'
import type { StoredValueAccount } from '../../../src/api/session/login'
import { formatTime } from '../../../src/utils/dates'
import { groupBy } from '../../../src/utils/lists'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, caller, type Env, ok } from '../../http'
import { amountOfAll, unpaidTotal } from '../../records/fees'
import { type Entry, orgAccountIdOf, ownBalances, ownEntries, ownRechargeAccount } from '../../records/finance'
import { yuan } from '../../records/goods'
import { totalOf } from '../../records/orderBook'
import { dateOf, owner } from './access'

const { app } = apiConfig

type Bill = 'funds' | 'storedValue'

/**
 * A kind in this list counts for the stored value only when the account is 'rechargepay' too; on
 * another account it stays on the funds' bill.
 */
const STORED_VALUE_LINES: Entry['kind'][] = [
  'rechargeIn',
  'phoneCheckFeeIn',
  'recogIn',
  'smsFeeOut',
  'phoneCheckFeeOut',
  'recogOut',
  'warningOrderSmsFeeAmount',
]

/** What the stored value's bill has no line for, such as a work order, is on that of the funds, whichever balance paid. */
const billOf = ({ account, kind }: Entry): Bill =>
  account === 'rechargepay' && STORED_VALUE_LINES.includes(kind) ? 'storedValue' : 'funds'

/**
 * Checks the right to see the money, then maps each day to its entries on the given bill. A
 * balance carried over is no movement of that day and is left out. Days without entries are
 * missing from the map.
 */
function entriesByDay(c: Context<Env>, bill: Bill) {
  const who = caller(c, 'cash_manage')
  const entries = (['alipay', 'wxpay', 'rechargepay'] as const)
    .flatMap((account) => ownEntries(who, account))
    .filter((entry) => entry.kind !== 'carriedOver' && billOf(entry) === bill)
  // The key has to keep the form that dateOf accepts, since days are looked up and compared as
  // this text.
  return groupBy(entries, ({ time }) => formatTime(time, 'Y-M-D'))
}

const bills = (bill: Bill) => async (c: Context<Env>) => {
  const days = entriesByDay(c, bill)
  const query = await c.req.json<BillQuery>()
  const [first, last] = [dateOf(query.startBillingDate), dateOf(query.endBillingDate)]
  // Both ends of the period count, and the newest day comes first. Entries of 500, 300 and -200
  // cents give a totalIn of 8 and a totalOut of -2; a sum of zero becomes null.
  const records = [...days]
    .filter(([date]) => date >= first && date <= last)
    .sort(([a], [b]) => b.localeCompare(a))
    .map(([billingDate, entries]) => ({
      billingDate,
      totalIn: yuan(amountOfAll(entries.filter(({ amount }) => amount > 0))) || null,
      totalOut: yuan(amountOfAll(entries.filter(({ amount }) => amount < 0))) || null,
    }))
  return ok<PageResult<DailyBill>>(c, { records, total: records.length })
}

const billDetail = (bill: Bill) => async (c: Context<Env>) => {
  const days = entriesByDay(c, bill)
  const { billingDate } = await c.req.json<{ billingDate: string }>()
  // A day without entries gives an empty object, not a refusal. Otherwise there is one field for
  // each kind that occurs: two smsFeeOut entries of -10 cents become smsFeeOut: -0.2.
  const kinds = groupBy(days.get(dateOf(billingDate)) ?? [], ({ kind }) => kind)
  const sums = [...kinds].map(([kind, entries]) => [kind, yuan(amountOfAll(entries))])
  return ok<DailyBillDetail>(c, Object.fromEntries(sums))
}

export const calls = area()
  .get(`${app}/organizationAccount/queryByOrganizationId/:organizationId`, (c) => {
    const who = owner(c, c.req.param('organizationId'), 'cash_manage')
    // Taken from the caller, since the one in the path is text.
    const { organizationId } = who.organization
    const balances = ownBalances(who)
    return ok<OrganizationAccount>(c, {
      availableBalance: yuan(totalOf(balances, ({ balance }) => balance)),
      unPayAmount: yuan(unpaidTotal(who)),
      orgAccountList: balances.map(({ account, balance }) => ({
        orgAccountId: orgAccountIdOf(organizationId, account),
        organizationId,
        orgAccountType: account,
        availableBalance: yuan(balance),
      })),
    })
  })
  .get(`${app}/rechargeAccount/query`, (c) => {
    // Asks for no particular right, unlike the calls around it. Without an account the reply has
    // hasAuth false and zeros.
    const account = ownRechargeAccount(caller(c))
    const { balance = 0, warningLimit = 0 } = account ?? {}
    return ok<StoredValueAccount>(c, { hasAuth: !!account, balance: yuan(balance), warningLimit: yuan(warningLimit) })
  })
  .post(`${app}/dailyBill/page`, bills('funds'))
  .post(`${app}/dailyBill/pageRecharge`, bills('storedValue'))
  .post(`${app}/dailyBill/query`, billDetail('funds'))
  .post(`${app}/dailyBill/queryRecharge`, billDetail('storedValue'))
