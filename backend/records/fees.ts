// What the platform charges an organization. Money is in cents, times are in milliseconds.
import dayjs from 'dayjs'
import type { BusCode, FeeCode } from '../../src/api/finance/fees'
import { isMerchant, perWorld, type World } from '../world'
import type { Caller } from './accounts'
import { type Cabinet, cabinetsOf } from './cabinets'
import { totalOf } from './orderBook'
import { ordersOf } from './orders'

export interface Charge {
  organizationId: number
  feeCode: FeeCode
  time: number
  amount: number
  machineCode: string
  machineName: string
  orderId?: string
  /** "balance": taken from the organization's ledger on the day of the charge. */
  paidBy?: 'balance' | 'payment'
}

/**
 * Several fee codes share SERVICE_PAYMENT, so asking for that code returns SIM, platform and phone
 * check charges together.
 */
export const busCodes: Record<FeeCode, BusCode> = {
  FEE_EQUIPMENT: 'DEVICE_DEBT',
  FEE_QMV_RECOG: 'RECOG_PAYMENT',
  FEE_SIM: 'SERVICE_PAYMENT',
  FEE_PLATFORM: 'SERVICE_PAYMENT',
  FEE_PHONECHECK: 'SERVICE_PAYMENT',
}

type Charged = Pick<Charge, 'time' | 'machineCode' | 'machineName' | 'orderId'>

/** Up to yesterday: a day is charged once it is over. */
function seedCharges(world: World, organizationId: number): Charge[] {
  // Days are counted from the world's creation, not from the present clock, so the seeded charges
  // stay put while the world is in use.
  const today = dayjs(world.createdAt).startOf('day')
  const midnight = today.valueOf()
  const isBehind = world.persona === 'busy' || world.persona === 'debtor'
  const orders = ordersOf(world)
    .filter(({ merchantId, createTime }) => merchantId === organizationId && createTime < midnight)
    .map(({ createTime, machineCode, machineName, orderId }) => ({
      time: createTime,
      machineCode,
      machineName,
      orderId,
    }))
  const cabinets = cabinetsOf(world).filter((cabinet) => cabinet.merchantId === organizationId)
  // Takes each `every`-th cabinet from the first: with 3, those at positions 0, 3 and 6.
  const renewals = (every: number) =>
    cabinets
      .filter((_, index) => index % every === 0)
      .map(({ machineCode, machineName }: Cabinet, index) => {
        // The index counts the cabinets already picked. The offset runs from 1 to 57 days and then
        // wraps: index 14 gives 57 days ago, index 15 gives 60 % 58 + 1 = 3. The 1 keeps every
        // renewal before today.
        const time = today.subtract(1 + ((index * 4) % 58), 'day').hour(2)
        return { time: time.valueOf(), machineCode, machineName }
      })

  /** Of a merchant that is behind, the first `owed` are unpaid. */
  const charge = (feeCode: FeeCode, amount: number, owed: number, rows: Charged[]) =>
    rows.map(
      (row, index): Charge => ({
        ...row,
        organizationId,
        feeCode,
        amount,
        paidBy: isBehind && index < owed ? undefined : 'balance',
      }),
    )
  // Every sixth order, starting with the first, stands for a visit that needed a phone check.
  const firstVisits = orders.filter((_, index) => index % 6 === 0)
  // The third argument counts unpaid rows from the start of each list, so with 865 or more orders
  // a merchant that is behind owes 865 × 10 = 8,650 cents for recognition. The equipment charge
  // goes to at most three cabinets, and just the debtor leaves two of them unpaid.
  return [
    charge('FEE_QMV_RECOG', 10, 865, orders),
    charge('FEE_PHONECHECK', 20, 100, firstVisits),
    charge('FEE_SIM', 3_000, 4, renewals(1)),
    charge('FEE_PLATFORM', 5_000, 2, renewals(3)),
    charge('FEE_EQUIPMENT', 120_000, world.persona === 'debtor' ? 2 : 0, renewals(9).slice(0, 3)),
  ].flat()
}

export const chargesOf = perWorld('charges', (world) =>
  world.organizations.filter(isMerchant).flatMap(({ organizationId }) => seedCharges(world, organizationId)),
)

// Money is each organization's own: one above it neither owes nor holds it.
export const ownCharges = ({ world, organization }: Caller) =>
  chargesOf(world).filter((charge) => charge.organizationId === organization.organizationId)

/**
 * A charge is unpaid while `paidBy` is unset. Without a `busCode`, unpaid charges of every fee
 * code are returned.
 */
export const unpaidCharges = (who: Caller, busCode?: BusCode) =>
  ownCharges(who).filter((charge) => !charge.paidBy && (!busCode || busCodes[charge.feeCode] === busCode))

export const amountOfAll = (rows: { amount: number }[]) => totalOf(rows, ({ amount }) => amount)

export const unpaidTotal = (who: Caller, busCode?: BusCode) => amountOfAll(unpaidCharges(who, busCode))
