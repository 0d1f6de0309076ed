/*
 * Lists the merchant types with their labels and an explanation of where the money arrives and
 * what withdrawing it costs, sharing the fee texts between types; the summary looks up its label
 * here by `value`.
 */
import type { MerchantType } from '@/api/onboarding/payManage'

const PRIVATE_FEE = '个人支付宝账户余额提现到银行卡收取0.1%的手续费（以支付宝规则为准）'
const CORPORATE_FEES =
  '企业支付宝账户提现单笔、单日限额500万元；实时到账10万元（含）以内费率0.2%（最低2元，最高25元），10万元以上费率0.025%（无上下限）；T+1到账免费。'

export const MERCHANT_TYPES: { value: MerchantType; label: string; explanation: string }[] = [
  {
    value: 'PERSON',
    label: '个人商户',
    explanation: `支付宝的收款进入个人支付宝账户；微信的收款进入微信账户，可提现到进件时绑定的银行卡。${PRIVATE_FEE}，老用户可能享有每日免费额度。`,
  },
  {
    value: 'INDIVIDUAL',
    label: '个体工商户',
    explanation: `收款进入支付宝账户和微信账户，结算账户可选对私或对公。${PRIVATE_FEE}。${CORPORATE_FEES}`,
  },
  { value: 'COMPANY', label: '企业', explanation: `收款进入企业支付宝账户和微信账户。${CORPORATE_FEES}` },
]
