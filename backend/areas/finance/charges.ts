/*
 * Shows an organization its fees in two ways: what is still unpaid, by cabinet or by day, and
 * statements of a period with their paid and unpaid parts. All of it is computed from the charges
 * on record, and nothing is changed here. Charges are filtered and summed in cents, turned into
 * yuan, and cut into pages last.
 */
import dayjs from 'dayjs'
import type { Context } from 'hono'
import type * as api from '../../../src/api/finance/fees'
import { formatdate, formatTime } from '../../../src/utils/dates'
import { groupBy } from '../../../src/utils/lists'
import type { PageQuery, PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, caller, type Env, ok, paged, Refusal } from '../../http'
import { cabinetsOf } from '../../records/cabinets'
import { amountOfAll, type Charge, ownCharges, unpaidCharges } from '../../records/fees'
import { yuan } from '../../records/goods'
import { dateOf, owner } from './access'

const { app } = apiConfig

/**
 * Counted from the time of the charge.
 */
const DAYS_TO_PAY = 7

const dayOf = ({ time }: Charge) => formatTime(time, 'Y-M-D')
/**
 * Sorts a copy, so the list that was handed in keeps its order.
 */
const newestFirst = (charges: Charge[]) => charges.toSorted((a, b) => b.time - a.time)
const unpaid = (who: Caller, feeCode: api.FeeCode) => unpaidCharges(who).filter((charge) => charge.feeCode === feeCode)
/**
 * May find nothing, which is why its users read the result with ?. and leave the field undefined.
 */
const cabinetOf = ({ world }: Caller, { machineCode }: Charge) =>
  cabinetsOf(world).find((cabinet) => cabinet.machineCode === machineCode)

/** A cabinet is charged once under each of these codes. */
const perCabinet = (who: Caller, feeCode: api.FeeCode) =>
  unpaid(who, feeCode).map((charge): api.FeeItem => {
    const { machineCode, machineName, amount, time } = charge
    const machineWorkStatus = cabinetOf(who, charge)?.operaStatus
    const item = { machineCode, machineName, machineWorkStatus, unPayedAmount: yuan(amount) }
    // Equipment has neither a period nor a deadline, so its item ends here.
    if (feeCode === 'FEE_EQUIPMENT') return item
    // A charge made on the 1st at 10:00 is due on the 8th at 10:00 and OVERDUE after that. The
    // status follows this for both remaining codes, but only FEE_SIM shows the deadline itself.
    const deadline = dayjs(time).add(DAYS_TO_PAY, 'day').valueOf()
    return {
      ...item,
      feeSimRenewStatus: deadline < Date.now() ? 'OVERDUE' : 'INIT',
      payDeadline: feeCode === 'FEE_SIM' ? formatdate(deadline) : undefined,
      curPeriodStartDate: formatdate(time),
    }
  })

/**
 * One item for each day with unpaid charges: three of 30, 30 and 40 cents give a count of 3 and 1
 * yuan. The charges are sorted before they are grouped, as nothing sorts the days afterwards.
 */
const perDay = (who: Caller, feeCode: api.FeeCode) =>
  [...groupBy(newestFirst(unpaid(who, feeCode)), dayOf)].map(
    ([billingDate, charges]): api.FeeItem => ({
      billingDate,
      count: charges.length,
      unPayedAmount: yuan(amountOfAll(charges)),
    }),
  )

/**
 * Makes the handler of a list from the way to build its items and the codes that it accepts.
 */
const feeList =
  (itemsOf: typeof perDay, ...feeCodes: api.FeeCode[]) =>
  async (c: Context<Env>) => {
    const query = await c.req.json<api.FeeQuery>()
    const who = owner(c, query.organizationId)
    // The code comes from the request, so without this test a fee could be listed in the wrong
    // shape, such as FEE_SIM by day.
    if (!feeCodes.includes(query.feeCode)) throw new Refusal(400, '费用类型不正确')
    return ok<PageResult<api.FeeItem>>(c, paged(itemsOf(who, query.feeCode), query))
  }

/**
 * Expects charges of one day and one code, as the first speaks for all of them. The type demands
 * at least one.
 */
function statementOf(charges: [Charge, ...Charge[]]): api.FeeStatement {
  // Compared in cents: with 100 paid and 50 open, the statement is UN_SETTLE with 1 yuan paid and
  // 0.5 unpaid.
  const [amount, paid] = [amountOfAll(charges), amountOfAll(charges.filter(({ paidBy }) => paidBy))]
  const [first] = charges
  return {
    billingDate: dayOf(first),
    feeCode: first.feeCode,
    organizationId: first.organizationId,
    settleStatus: paid === amount ? 'SUCCESS' : 'UN_SETTLE',
    amount: yuan(amount),
    paidAmount: yuan(paid),
    unpaidAmount: yuan(amount - paid),
  }
}

/**
 * Both days belong to the period, the last up to its final millisecond, so giving the same day
 * twice selects that whole day.
 */
function chargesIn(who: Caller, first: unknown, last: unknown) {
  const [start, end] = [dayjs(dateOf(first)).valueOf(), dayjs(dateOf(last)).endOf('day').valueOf()]
  return newestFirst(ownCharges(who).filter(({ time }) => time >= start && time <= end))
}

/**
 * The call for equipment debts names no organization and takes the caller's; the other calls must
 * name it and are refused if it is another's.
 */
export const calls = area()
  .post(`${app}/feePayment/queryDeviceDebtInfo`, async (c) =>
    ok<PageResult<api.FeeItem>>(c, paged(perCabinet(caller(c), 'FEE_EQUIPMENT'), await c.req.json<PageQuery>())),
  )
  .post(`${app}/feePayment/querySimFee`, feeList(perCabinet, 'FEE_SIM'))
  .post(`${app}/feePayment/queryPlatformFee`, feeList(perCabinet, 'FEE_PLATFORM'))
  .post(`${app}/feePayment/queryCommonFee`, feeList(perDay, 'FEE_QMV_RECOG', 'FEE_PHONECHECK'))

  .post(`${app}/feePaymentDetail/page`, async (c) => {
    const query = await c.req.json<api.StatementQuery>()
    const charges = chargesIn(owner(c, query.organizationId, 'capital_payment_detail'), query.startDate, query.endDate)
    // Day and code together form the key, so two fees of one day get a statement each. The order
    // comes from chargesIn, newest first.
    const statements = [...groupBy(charges, (charge) => dayOf(charge) + charge.feeCode).values()].map(statementOf)
    return ok<PageResult<api.FeeStatement>>(c, paged(statements, query))
  })
  .post(`${app}/feePaymentDetail/detail`, async (c) => {
    const query = await c.req.json<api.FeeQuery & { billingDate: string }>()
    const who = owner(c, query.organizationId, 'capital_payment_detail')
    // Selects by the same day and code that make up a statement, so these lines add up to its
    // amount.
    const lines = chargesIn(who, query.billingDate, query.billingDate)
      .filter(({ feeCode }) => feeCode === query.feeCode)
      .map((charge) => {
        const { feeCode, machineCode, machineName, orderId, amount } = charge
        // Only a SIM fee tells the card's number, read from the cabinet as it is now and not from
        // the charge.
        const extInfo = feeCode === 'FEE_SIM' ? cabinetOf(who, charge)?.iccid : undefined
        return { feeCode, machineCode, machineName, orderId, extInfo, amount: yuan(amount) }
      })
    return ok<PageResult<api.FeeStatementLine>>(c, paged(lines, query))
  })
