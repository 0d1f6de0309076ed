// Balances, and the daily bills behind them. Amounts are in yuan, dates "YYYY-MM-DD".
import { app } from '@/utils/address'
import type { Numeric, PageResult, Wire } from '@/utils/records'
import { read } from '@/utils/request'

/** Where consumers' money comes in, and from where it is cashed out. */
export type Channel = 'alipay' | 'wxpay'

export type OrgAccount = Wire<
  { orgAccountId: number; organizationId: number; orgAccountType: Channel | 'rechargepay'; availableBalance: number },
  'orgAccountId'
>

export type OrganizationAccount = Wire<{
  /** Of all its accounts together. */
  availableBalance: number
  unPayAmount: number
  orgAccountList: OrgAccount[]
}>

export type DailyBill = Wire<{ billingDate: string; totalIn: number; totalOut: number }, 'billingDate'>

export type IncomeKind =
  | 'orderIn'
  | 'passageIn'
  | 'recogIn'
  | 'equipIn'
  | 'equipCycleIn'
  | 'goodsIn'
  | 'positionIn'
  | 'phoneCheckFeeIn'
  | 'divisionIn'
  | 'rechargeIn'

export type ExpenseKind =
  | 'orderOut'
  | 'passageOut'
  | 'recogOut'
  | 'equipOut'
  | 'equipCycleOut'
  | 'goodsOut'
  | 'positionOut'
  | 'platformOut'
  | 'simOut'
  | 'divisionOut'
  | 'cashOut'
  | 'cashFeeOut'
  | 'smsFeeOut'
  | 'phoneCheckFeeOut'
  | 'platformAnnualOut'
  | 'depositOut'
  | 'warningOrderSmsFeeAmount'

export type DailyBillDetail = Wire<Record<IncomeKind | ExpenseKind, number>>

export interface BillQuery {
  startBillingDate: string
  endBillingDate: string
}

export const getOrdAccountData = (organizationId: Numeric) =>
  read<OrganizationAccount | null>(app`/organizationAccount/queryByOrganizationId/${organizationId}`)

// The "savings" bills are those of the funds, the "day" bills those of the stored value.
export const getSavingsBill = (body: BillQuery) => read<PageResult<DailyBill> | null>(app`/dailyBill/page`, { body })

export const getDayBill = (body: BillQuery) =>
  read<PageResult<DailyBill> | null>(app`/dailyBill/pageRecharge`, { body })

export const getSavingsBillDetail = (body: { billingDate: string }) =>
  read<DailyBillDetail | null>(app`/dailyBill/query`, { body })

export const getDayBillDetail = (body: { billingDate: string }) =>
  read<DailyBillDetail | null>(app`/dailyBill/queryRecharge`, { body })
