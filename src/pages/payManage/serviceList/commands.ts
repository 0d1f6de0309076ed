/*
 * Runs the list's actions on a payment configuration: deleting it, linking it, and registering it
 * with Alipay again. Each asks through confirmWrite before its request is sent, and what follows
 * waits for the outcome.
 */
import {
  applySubMchPayInfoForOrg,
  delSecondaryMerchant,
  getFranchiseeEntry,
  type PayInfo,
} from '@/api/onboarding/payManage'
import { $showModal, confirmWrite, toast, toastSuccess } from '@/utils/feedback'

export const deleteConfig = ({ payInfoId, payInfoName }: PayInfo) =>
  confirmWrite({ title: '提示', content: `是否确认删除${payInfoName ?? ''}？`, success: '删除成功' }, () =>
    delSecondaryMerchant(payInfoId),
  )

const FOR_MERCHANT = {
  content: '后续本商户下所有的货柜，收款到此支付配置中签约成功的微信和支付宝的收款账户',
  warning: '重复关联将被替换为新的支付配置',
}
const FOR_ORGANIZATION = {
  content:
    '关联后可将此支付配置分配给下级组织或商户，商户下所有的货柜，收款到此支付配置中签约成功的微信和支付宝的收款账户。',
  tip: '分配支付配置在pc端:\n组织-组织树(选择任意下层组织或商户)-支付配置-修改支付配置',
}

export async function linkConfig({ payInfoId }: PayInfo, isMerchant: boolean) {
  // A merchant is warned that a repeated link replaces the old configuration; an organization is
  // told how to hand it on to those below.
  const question = { title: '是否关联此支付配置', ...(isMerchant ? FOR_MERCHANT : FOR_ORGANIZATION), success: '' }
  await confirmWrite(question, () => applySubMchPayInfoForOrg(payInfoId))
  const content = '为确保支付流程正常，请勿在短时间内对同一商户进行重复绑定！'
  // Only a merchant's link takes effect for its own cabinets, so only there does the caution
  // against quick repeats follow.
  if (isMerchant) await $showModal({ title: '绑定成功！', content, delCancel: true })
}

/** True if Alipay has taken it this time. */
export async function registerAgain({ payInfoId }: PayInfo) {
  const question = { title: '支付宝登记', content: '确定发起二级商户的登记入驻申请', success: '' }
  // A request that went through can still report that the registration failed, so the reply picks
  // the message.
  const isRegistered = await confirmWrite(question, () => getFranchiseeEntry(payInfoId))
  if (isRegistered) toastSuccess('登记成功')
  else toast('登记失败')
  return isRegistered
}
