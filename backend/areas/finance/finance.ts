/*
 * Answers read-only questions about the caller's money: the recharge account, whether a fee
 * carries a rejection, and the unpaid total. Sums leave through `yuan`.
 */
import type { StoredValueAccount } from '../../../src/api/login'
import { apiConfig, area, caller, ok } from '../../http'
import { ownFees, ownRechargeAccount, unpaidTotal } from '../../records/finance'
import { yuan } from '../../records/goods'

const { app } = apiConfig

export const calls = area()
  .get(`${app}/rechargeAccount/query`, (c) => {
    const account = ownRechargeAccount(caller(c))
    // Without an account both sums fall back to 0, and `hasAuth` alone tells that there is none.
    const { balance = 0, warningLimit = 0 } = account ?? {}
    return ok<StoredValueAccount>(c, { hasAuth: !!account, balance: yuan(balance), warningLimit: yuan(warningLimit) })
  })
  .get(`${app}/onlinePaymentRecord/hasReject`, (c) => {
    const hasReject = ownFees(caller(c)).some((fee) => fee.hasReject)
    return ok<boolean>(c, hasReject)
  })
  .get(`${app}/capitalRisk/query`, (c) => ok<{ totalAmount: number }>(c, { totalAmount: yuan(unpaidTotal(caller(c))) }))
