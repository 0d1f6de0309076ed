// Cashing a balance out, the accounts that it goes to, and the records of it. Amounts are in yuan.
import { app } from '@/utils/address'
import type { Maybe, Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { Channel } from './finance'

/** "WECHAT" is WeChat change, "FINANCIAL_TRANSFER" an offline transfer by the platform's finance department. */
export type CashoutAccountType = 'ALIPAY' | 'WECHAT' | 'BANK_CARD' | 'FINANCIAL_TRANSFER'

export interface CardEntry {
  orgAccountType: Channel
  cashoutAccountType: 'BANK_CARD'
  bankCardType: 'PRIVATE' | 'PUBLIC'
  bankNo: string
  bankReservedPhone: string
  accountNo: string
  accountName: string
  /** The bank's code for WeChat, its name for Alipay. */
  bankInstName: string
  bankInstText: string
}

/** The channel's own account: one of Alipay, or WeChat change, whose number is an openid. */
export interface OwnEntry {
  orgAccountType: Channel
  cashoutAccountType: 'ALIPAY' | 'WECHAT'
  accountNo: string
  accountName: string
}

export type CashoutAccount = Wire<
  Omit<CardEntry, 'cashoutAccountType'> & {
    cashoutAccountId: number
    orgAccountId: number
    cashoutAccountType: CashoutAccountType
    /** Besides "ENABLE" and "DISABLE_NO_CASHOUT_INFO", any value says that the quota is used up. */
    cashoutAccountEnableState: string
    /** Of an offline transfer: the branch on record. */
    bankBranchName: string
  }
>

export type CashoutOptions = Wire<
  Record<CashoutAccountType, CashoutAccount> & { organizationAccountBalance: Wire<{ availableBalance: number }> }
>

export type OfflineRange = Wire<{ minAmount: number; maxAmount: number }>

export interface CashoutRequest {
  orgAccountId: Maybe<Numeric>
  cashoutAccountId: Numeric | null
  amount: number
  isOfflineCashout: boolean
  accountBankBranchCode?: string
  accountBankBranchName?: string
  /** The card that an offline transfer goes to. */
  dependentCashoutAccountId?: Maybe<Numeric>
  /** The code of the branch's region. */
  bankCode?: string
}

export type CashoutQuote = Wire<{ amount: number; serviceFee: number }>

export type Branch = Wire<{ branchName: string; branchCode: string }>

export interface AccountSetting {
  cashoutAccountList: [CardEntry | (OwnEntry & { bankForm: CardEntry })]
  orgAccountId: Numeric
  organizationId: Numeric
  code: string
}

export type Authorization = Wire<{ url: string; state: string }>

export type CashoutRecord = Wire<
  {
    cashoutRecordId: number
    cashoutAmount: number
    cashoutAccountType: CashoutAccountType
    accountNo: string
    accountName: string
    status: 'ING' | 'SUCCESS' | 'FAIL'
    createTime: string
    createBy: string
    arrivalTime: number
    companyName: string
    organizationName: string
    /** Why it failed. */
    notifyDesc: string
  },
  'cashoutRecordId'
>

export interface RecordQuery extends PageQuery {
  cashoutAccountType: null
  cashoutStatus: null
  startTime: number
  endTime: number
  organizationIds: Numeric[]
}

export type CashoutReceipt = Wire<{ receiptMessage: string; receiptUrl: string }>

export const getEnableCashout = (organizationId: Numeric, accountType: Channel) =>
  read<CashoutOptions | null>(app`/cashoutAccount/getEnableCashout`, { query: { organizationId, accountType } })

export const getCashoutAmountLimit = () => read<OfflineRange | null>(app`/cashoutAccount/getCashoutAmountLimit`)

export const preCashout = (body: CashoutRequest) =>
  read<CashoutQuote | null>(app`/organizationAccount/preCashout`, { body })

export const startCashout = (body: CashoutRequest & { code: string }) =>
  write<unknown>(app`/organizationAccount/startCashout`, { body })

export const sendSafeVerificationCode = (query: { mobile: string; userAreaType: 'CHINA_MAINLAND' }) =>
  write(app`/pay/safeVerification/sendSafeVerificationCode`, { query, incidental: true })

export const getOpeningBank = (query: { regionCode: string; bankCode: Maybe<string> }) =>
  read<Branch[] | null>(app`/bankInfo/getBankInfoList`, { query })

export const getCashoutAccount = (organizationId: Numeric) =>
  read<CashoutAccount[] | null>(app`/cashoutAccount/queryByOrganizationId/${organizationId}`)

/** It has succeeded only if the reply's message is "success". */
export const setCashoutAccount = (body: AccountSetting) => write(app`/cashoutAccount/setCashoutAccount`, { body })

export const buildAuthorizationUrl = (callbackUrl: string) =>
  read<Authorization | null>(app`/cashoutAccount/buildAuthorizationUrl`, { body: callbackUrl })

export const getOpenIdByState = (state: string) => read<string | null>(app`/cashoutAccount/getOpenIdByState/${state}`)

export const getDataPage = (body: RecordQuery) =>
  read<PageResult<CashoutRecord> | null>(app`/cashoutRecord/page`, { body })

export const queryCashoutByCashoutRecordId = (query: Pick<CashoutRecord, 'cashoutRecordId'>) =>
  read<Pick<CashoutRecord, 'status'> | null>(
    app`/cashoutRecord/queryCashoutByCashoutRecordId/${query.cashoutRecordId}`,
    { query },
  )

export const getReceipt = (cashoutRecordId: Numeric) =>
  read<CashoutReceipt | null>(app`/organizationAccount/getReceiptInfo`, { query: { cashoutRecordId } })
