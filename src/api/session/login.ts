import { app, business, uaa } from '@/utils/address'
import type { LoginUserInfo, Organization, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'

/** Names its token and back end itself: the phone has forgotten both by then. */
export const logout = (token: string, baseUrl: string) =>
  write(uaa`/oauth/remove/token`, {
    method: 'POST',
    baseUrl,
    headers: { Authorization: `Bearer ${token}` },
    hideLoading: true,
    incidental: true,
  })

/** The back end learns the chosen organization from the headers. */
export const loginOrganization = ({ companyId, organizationId }: Organization) =>
  write<LoginUserInfo | null>(app`/userApp/loginOrganization`, {
    body: {},
    incidental: true,
    headers: { 'x-company-header': String(companyId), 'x-organization-header': String(organizationId) },
  })

export const featureGrayCheck = (query: { featureKey: string; companyId: number }) =>
  read<boolean>(business`/api/feature/gray/check`, { query, hideLoading: true, appWide: true })

export const getOrganizationList = (query: { pageNo: number; pageSize: number; orgName?: string }) =>
  read<PageResult<Organization> | null>(app`/organizationApp/user/page`, { query })

export const getRecentOrganizationList = () => read<Organization[] | null>(app`/organizationApp/user/recent`)

export type PasswordSecurity = Wire<{
  /** The first-login rule is on. */
  popPasswordModified: boolean
  passwordModified: boolean
  /** The age rule is on. */
  popPasswordExpire: boolean
  passwordRemainDays: number
  passwordUsedMonths: number
  /** The weak-password rule is on. */
  popWeakPassword: boolean
  /** "WEAK" is the one value that matters. */
  passwordStrength: string
  weakPasswordRemainDays: number
}>

export interface PasswordReset {
  /** A mobile number or an e-mail address. */
  mobile: string
  password: string
  code: string
}

export const getPasswordSecurity = () => read<PasswordSecurity | null>(app`/userApp/getPasswordSecurity`)

/** Reports the password in use as weak. */
export const markedPassword = () => write(app`/userApp/markWeakPassword`, { incidental: true, hideLoading: true })

export const getVerificationCode = (mobile: string) =>
  write(app`/userApp/sendVerificationCode`, { query: { mobile }, incidental: true })

export const resetPwd = (body: PasswordReset) => write(app`/userApp/resetPwd`, { method: 'PUT', body })

/** Amounts are in yuan. */
export type StoredValueAccount = Wire<{
  /** Whether the organization has such an account at all. */
  hasAuth: boolean
  balance: number
  warningLimit: number
}>

export const judgeAccountStatus = () => read<StoredValueAccount | null>(app`/rechargeAccount/query`)

export const onlinePaymentRecordHasReject = () => read<boolean | null>(app`/onlinePaymentRecord/hasReject`)

/** The fees that are overdue, in yuan. */
export const capitalRiskQuery = () => read<Wire<{ totalAmount: number }> | null>(app`/capitalRisk/query`)
