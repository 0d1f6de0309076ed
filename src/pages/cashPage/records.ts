/*
 * Turns the raw codes of a cash-out record into what a page shows, and checks a period before it
 * is searched. The functions keep no state, and a code missing from the tables yields nothing to
 * show rather than an error.
 */
import dayjs from 'dayjs'
import type { CashoutAccountType, CashoutRecord } from '@/api/finance/cashout'
import type { DateRange } from '@/utils/dates'
import type { StateTag } from '@/utils/statusTexts'

const states: Record<string, StateTag | undefined> = {
  ING: { text: '提现中', type: 'warning' },
  SUCCESS: { text: '提现成功', type: 'success' },
  FAIL: { text: '提现失败', type: 'danger' },
}

export const stateOf = ({ status }: CashoutRecord) => states[status ?? '']

const kindNames: Record<CashoutAccountType, string | undefined> = {
  ALIPAY: '支付宝',
  BANK_CARD: '银行卡',
  FINANCIAL_TRANSFER: '财务转账',
  WECHAT: '微信',
}

export const kindNameOf = ({ cashoutAccountType: type }: CashoutRecord) => (type && kindNames[type]) ?? ''

export const isOffline = (record: CashoutRecord) => record.cashoutAccountType === 'FINANCIAL_TRANSFER'

/**
 * Up to six characters stay readable, since first and last three would cover them all. Four stars
 * stand for any number of hidden ones.
 */
export const maskAccount = (accountNo?: string | null) =>
  accountNo && accountNo.length > 6 ? `${accountNo.slice(0, 3)}****${accountNo.slice(-3)}` : (accountNo ?? '')

/** Both ends count. */
export const periodObjection = ([first, last]: DateRange) =>
  dayjs(last).diff(first, 'day') + 1 >= 90 ? '查询时间禁止超过三个月，请重新选择' : undefined
