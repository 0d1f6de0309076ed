/*
 * Chooses the one notice to show about a password. First login, age and weakness are tried in this
 * order, and the first rule that applies wins, so a forced change is never hidden behind the
 * milder warning.
 */
import type { PasswordSecurity } from '@/api/session/login'
import { isNumEmpty, toNumber } from '@/utils/format'

export interface PolicyNotice {
  title: string
  content: string
  isForced: boolean
}

const forced = (content: string) => ({ title: '修改密码提示', content, isForced: true })

/** What the policy asks of the user, if anything. A rule that names no days left asks nothing. */
export function policyNotice(policy: PasswordSecurity): PolicyNotice | undefined {
  if (policy.popPasswordModified && !policy.passwordModified) return forced('首次登录，请您修改为自定义密码')
  if (policy.popPasswordExpire && toNumber(policy.passwordRemainDays, Infinity) <= 0)
    return forced(`您当前密码已使用${isNumEmpty(policy.passwordUsedMonths)}月，为提升账号安全性，请您修改为新密码`)

  // Infinity marks a count that isn't named, which keeps it apart from 0, where the change is
  // forced.
  const days = toNumber(policy.weakPasswordRemainDays, Infinity)
  if (!policy.popWeakPassword || policy.passwordStrength !== 'WEAK' || days === Infinity) return undefined
  if (days <= 0) return forced('您的密码强度低，为不影响您正常使用，请您修改密码')
  return {
    title: '密码风险提示',
    content: `您的密码强度低，为了您的信息安全请在${days}天内及时修改密码`,
    isForced: false,
  }
}
