import { app } from '@/utils/address'
import type { Wire } from '@/utils/records'
import { read } from '@/utils/request'

export type UnpaidOverview = Wire<{
  deadlineTime: string
  totalOrderCount: number
  unpayOrderCount: number
  /** Created before yesterday and paid yesterday. */
  receiptOrderCount: number
  receiptOrderAmount: number
}>

export type UnpaidSplit = Wire<{
  deadlineTime: string
  /** Collected automatically, under a deduction contract. */
  contractualUnpayOrderCount: number
  nonContractualUnpayOrderCount: number
}>

export type ReceiptDay = Wire<{ accountPeriod: string; receiptOrderCount: number }>

/** A cabinet with its code, or a merchant with its id. */
export type UnpaidRank = Wire<{ dimensionName: string; dimensionCode: string; unpayOrderCount: number }>

const quietly = { hideLoading: true }

export const getDataOverview = () => read<UnpaidOverview | null>(app`/orderApp/unpay/dataOverview`, quietly)
/** Of the unpaid orders older than that many days. */
export const getPieDataAnalyse = (body: { day: number }) =>
  read<UnpaidSplit | null>(app`/orderApp/unpay/dataAnalyse`, { body, ...quietly })
export const getLineDataAnalyse = () => read<ReceiptDay[] | null>(app`/orderApp/unpay/receiptDataAnalyse`, quietly)
export const getMachineRank = () => read<UnpaidRank[] | null>(app`/orderApp/unpay/machineTopAnalyse`, quietly)
export const getMerchantRank = () => read<UnpaidRank[] | null>(app`/orderApp/unpay/merchantTopAnalyse`, quietly)
