// What an organization owes the platform, and its payments. Amounts are in yuan, dates "YYYY-MM-DD".
import { app } from '@/utils/address'
import type { Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { OssUploadCredential } from '@/utils/upload/form'

/** Fees are paid by business code, and charged by fee code. */
export type BusCode = 'DEVICE_DEBT' | 'RECOG_PAYMENT' | 'SERVICE_PAYMENT'
/**
 * Wider than BusCode and not matched to it by type: three business codes against five fee codes. A
 * value of one can't stand in for the other, so any mapping between them has to be spelled out by
 * the caller.
 */
export type FeeCode = 'FEE_QMV_RECOG' | 'FEE_SIM' | 'FEE_PLATFORM' | 'FEE_PHONECHECK' | 'FEE_EQUIPMENT'

export type UnpaidFee = Wire<
  {
    busCode: BusCode
    unpaidAmount: number
    /** A bank transfer for it has been rejected. */
    hasReject: boolean
    rejectOrderId: number
    /** A bank transfer for it is under review. */
    hasAuditing: boolean
    auditingOrderId: number
  },
  'busCode'
>

export type UnpaidSummary = Wire<{ totalAmount: number; unPayedDetailList: UnpaidFee[] }>

/** What one cabinet, or one day, adds to an unpaid fee. */
export type FeeItem = Wire<{
  /**
   * The same notion is spelled `unpaidAmount` in UnpaidFee and FeeStatement. These types are not
   * checked at run time, so renaming the field here alone would still compile but read undefined
   * from the reply.
   */
  unPayedAmount: number
  machineCode: string
  machineName: string
  /** Anything but "ABLE" is locked. */
  machineWorkStatus: string
  feeSimRenewStatus: 'INIT' | 'OVERDUE' | 'UN_RENEW'
  payDeadline: string
  curPeriodStartDate: string
  count: number
  billingDate: string
}>

/** The charges of one fee code on one day. */
export type FeeStatement = Wire<
  {
    billingDate: string
    feeCode: FeeCode
    organizationId: number
    /** Anything but "SUCCESS" is not settled. */
    settleStatus: string
    amount: number
    paidAmount: number
    unpaidAmount: number
  },
  'billingDate' | 'feeCode' | 'organizationId'
>

export type FeeStatementLine = Wire<{
  feeCode: FeeCode
  machineCode: string
  machineName: string
  orderId: string
  /** The SIM card. */
  extInfo: string
  amount: number
}>

export type OnlinePaymentRecord = Wire<{
  /**
   * A record can carry a code that BusCode lacks, so it can't be passed on to FeePayment or
   * Voucher without narrowing it first.
   */
  busCode: BusCode | 'DEVICE_DOWN_PAYMENT'
  /**
   * Records list three ways of paying, while FeePayment admits "alipay" alone and Voucher has no
   * such field. Code that shows records must therefore cover more cases than code that starts a
   * payment.
   */
  ifType: 'alipay' | 'wxpay' | 'offline'
  status: 'SUCCESS' | 'AUDITING' | 'AUDIT_FAILED'
  payTime: string
  paidAmount: number
}>

export type BankTransfer = Wire<{ amount: number; remark: string; createTime: string; attachments: string[] }>

export type StartedPayment = Wire<{ onlinePaymentRecordId: Numeric; payUrl: string }, 'onlinePaymentRecordId'>

export interface FeePayment {
  amount: number
  busCode: BusCode
  ifType: 'alipay'
}

/**
 * Has no amount, in contrast to FeePayment: the request carries just the uploaded files, the
 * business code and a remark.
 */
export interface Voucher {
  attacheList: { size: number; storageBucket: string; storageKey: string; storageType: 1; storageUrl: string }[]
  busCode: BusCode
  remark: string
}

export interface FeeQuery extends PageQuery {
  feeCode: FeeCode
  organizationId?: Numeric
}

export interface StatementQuery extends PageQuery {
  organizationId?: Numeric
  startDate: string
  endDate: string
}

/**
 * The range is given in numbers, whereas StatementQuery takes its range as date strings, so the
 * two can't share one value.
 */
export interface PaymentQuery extends PageQuery {
  startTime: number
  endTime: number
}

type PaymentRef = { onlinePaymentRecordId: Numeric }
/**
 * Four queries answer with this one row type, so which of FeeItem's fields are filled can differ
 * by query; check a field before showing it.
 */
type FeeItems = PageResult<FeeItem> | null

export const getUnpayedData = () => read<UnpaidSummary | null>(app`/feePayment/queryUnpaidtBusCodeByOrganizationId`)

/**
 * Despite its name this gives no payment settings, but the credential for a form upload to OSS.
 */
export const getAliConfig = () => read<OssUploadCredential | null>(app`/ad/attachment/getUploadAdPolicyPath`)

/**
 * Serves each BusCode, although the address speaks of device debt. The reply opens the payment and
 * doesn't settle it: keep its `onlinePaymentRecordId`, which getPayStatus needs to learn the
 * outcome, and handle null before using `payUrl`.
 */
export const payFee = (body: FeePayment) =>
  write<StartedPayment | null>(app`/onlinePaymentRecord/startDeviceDebtPayment`, { body })

/**
 * The reply is typed unknown, so unlike with payFee no record id can be read from it without
 * narrowing.
 */
export const payOfflineFee = (body: Voucher) =>
  write<unknown>(app`/onlinePaymentRecord/startOfflineDeviceDebtPayment`, { body })

export const getOfflinePayStatus = (query: PaymentRef) =>
  read<BankTransfer | null>(app`/onlinePaymentRecord/queryOfflineDetail`, { query })

/**
 * `hideLoading` lets this be asked repeatedly without a loading indicator each time. The status is
 * a plain string here, so the compiler won't catch a misspelt comparison.
 */
export const getPayStatus = (query: PaymentRef) =>
  read<Wire<{ status: string }> | null>(app`/onlinePaymentRecord/queryStatus`, { query, hideLoading: true })

export const getDeviceDetail = (body: PageQuery) => read<FeeItems>(app`/feePayment/queryDeviceDebtInfo`, { body })

/**
 * FeeQuery accepts any fee code, so the caller must choose the one that belongs to this address;
 * the type won't object to a mismatch.
 */
export const getSimDetail = (body: FeeQuery) => read<FeeItems>(app`/feePayment/querySimFee`, { body })

export const getPlatformDetail = (body: FeeQuery) => read<FeeItems>(app`/feePayment/queryPlatformFee`, { body })

export const getCountList = (body: FeeQuery) => read<FeeItems>(app`/feePayment/queryCommonFee`, { body })

export const getExpenseList = (body: StatementQuery) =>
  read<PageResult<FeeStatement> | null>(app`/feePaymentDetail/page`, { body })

/**
 * Takes a single day and fee code, which a row of getExpenseList supplies as `billingDate` and
 * `feeCode`. Pass that row's `organizationId` too when the list spans several organizations.
 */
export const getExpenseDetail = (body: FeeQuery & { billingDate: string }) =>
  read<PageResult<FeeStatementLine> | null>(app`/feePaymentDetail/detail`, { body })

export const getPaymentList = (body: PaymentQuery) =>
  read<PageResult<OnlinePaymentRecord> | null>(app`/onlinePaymentRecord/query`, { body })
