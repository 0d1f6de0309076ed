import { shallowRef } from 'vue'
import { credentials } from '@/platform/credentials'
import { keyValue } from '@/platform/keyValue'
import type { LoginUserInfo, Numeric, Organization, OrganizationSummary } from './records'

type Accessors<Read, Write> = [get: () => Read, set: (value: Write) => boolean, remove: () => void]

/** Whether what an earlier run has left is of the form that this one expects. */
type Fits<T> = (found: Partial<T>) => boolean

/** The keys whose values live in memory only. */
const unsaved = new Set<string>()

function parse(text: string | null) {
  try {
    return text === null ? undefined : (JSON.parse(text) ?? undefined)
  } catch {
    return undefined
  }
}

/**
 * The accessors of one key; declare each key once. Reading is reactive, so what is shown follows what is stored.
 * The setter gives false if the phone couldn't save the value, which then lasts until the app is closed.
 */
export function stored<T>(key: string, absent?: undefined, fits?: Fits<T>): Accessors<T | undefined, T>
export function stored<T>(key: string, absent: T, fits?: Fits<T>): Accessors<T, T>
export function stored<T>(
  key: string,
  absent?: T,
  fits: Fits<T> = (found) => absent === undefined || typeof found === typeof absent,
): Accessors<T | undefined, T> {
  const found = parse(keyValue.read(key))
  const current = shallowRef<T | undefined>(found !== undefined && fits(found) ? found : undefined)
  return [
    () => current.value ?? absent,
    (value) => {
      const text = JSON.stringify(value ?? null)
      const isSaved = keyValue.write(key, text)
      if (isSaved) unsaved.delete(key)
      else unsaved.add(key)
      current.value = parse(text)
      return isSaved
    },
    () => {
      keyValue.remove(key)
      unsaved.delete(key)
      current.value = undefined
    },
  ]
}

// Secrets live in the credential store.
export const getToken = () => credentials.get('Admin-Token')
export const setToken = (token: string) => credentials.set('Admin-Token', token)
export const getRefreshToken = () => credentials.get('Refresh-Token')
export const setRefreshToken = (token: string) => credentials.set('Refresh-Token', token)
export const getPassword = () => credentials.get('password')
export const setPassword = (password: string) => credentials.set('password', password)
export const removePassword = () => setPassword('')
export function removeToken() {
  setToken('')
  setRefreshToken('')
}

// The session.
export const [getExpiresIn, setExpiresIn, removeExpiresIn] = stored('Admin-Expires-In', -1)
export const [getUsername, setUsername] = stored('username', '')
export const [getAuthRole, setAuthRole, removeAuthRole] = stored('authRole', '')
export const [getBaseUrl, setBaseUrl, removeBaseUrl] = stored('baseUrl', '')
export const [getCheckAgreement, setCheckAgreement] = stored<boolean>('isCheckAgreement')
export const [getUserInfo, setUserInfo, removeUserInfo] = stored<LoginUserInfo>(
  'userInfo',
  undefined,
  ({ permissions, nickName, mobile }) =>
    Array.isArray(permissions) && [nickName, mobile].every((text) => typeof (text ?? '') === 'string'),
)
export const [getCompanyId, setCompanyId, removeCompanyId] = stored<number>('companyId')
export const [getOrganizationId, setOrganizationId, removeOrganizationId] = stored<number>('organizationId')
export const [getOrganizationInfo, setOrganizationInfo, removeOrganizationInfo] =
  stored<Organization>('organizationInfo')
export const [getGrayCheck, setGrayCheck, removeGrayCheck] = stored('grayCheck', false)
export const [getThemeClass, setThemeClass] = stored<'theme-orange' | 'theme-green'>('themeClass', 'theme-orange')
export const [getCheckPwdTime, setCheckPwdTime, removeCheckPwdTime] = stored<number>('checkPwdTime')
export const [getShowAccountTips, setShowAccountTips] = stored('showAccountTips', true)
export const [getShowMachineTips, setShowMachineTips] = stored('showMachineTips', true)

/** The last step of a login. A session that was saved by halves must not be taken up by the next start. */
export function markSignedIn() {
  setCheckAgreement(true)
  if (unsaved.size > 0) keyValue.remove('isCheckAgreement')
}

// What one screen leaves for another.
export interface MachineSearchInfo {
  tabType: 'allTab' | 'normalTab' | 'abnormalTab' | 'offPowerTab' | 'unallocatedTab' | 'noActiveTab'
  searchKey: 'operaStatus' | 'machineWorkStatus' | 'groupId' | '' | null
  /** Codes, comma-separated. */
  searchValue: string | null
  /** "index" until the cabinet tab has applied the home tab's filter. */
  machineFrom: 'index' | '' | null
}

export interface OrderConfigInfo {
  orderTabType: 'complaintsOrder' | 'abnormalOrder' | 'saleOrder' | 'unPayedOrder'
  /** Who left the record, until the orders tab has applied it. */
  orderFrom: 'index' | 'message' | 'todo' | '' | null
  alarmTime?: string
  checkedCloseList?: string[]
  searchValue?: string
  checkedDealWithStatus?: string[]
  selectAbnormalStatus?: boolean
}

export const [getMachineSearchInfo, setMachineSearchInfo, removeMachineSearchInfo] = stored<MachineSearchInfo>(
  'machineSearchInfo',
  { tabType: 'allTab', machineFrom: null, searchValue: null, searchKey: null },
)
export const [getOrderConfigInfo, setOrderConfigInfo, removeOrderConfigInfo] = stored<OrderConfigInfo>(
  'orderConfigInfo',
  { orderTabType: 'complaintsOrder', orderFrom: null },
)

/** The organization that is managed, or the one under which a new one is created. */
export interface OrgManageInfo extends OrganizationSummary {
  pOrganizationId?: Numeric
  /** A parent has roles to hand down. */
  hasRole?: boolean
}

export const [getOrgManageInfo, setOrgManageInfo, removeOrgManageInfo] = stored<OrgManageInfo>('orgManageInfo')

// Explanations that have been accepted.
export const [getIsReadExplanation, setIsReadExplanation] = stored('isReadExplanation', false)
