import type { NewAdministrator } from '@/api/organizations/organizationSetup'
import type { Role } from '@/api/organizations/role'
import { emailReg, isLoginNumber, MAINLAND, phoneReg } from '@/utils/patterns'
import { matches, required, when } from '@/utils/rules'
import type { BasicForm } from './basicInfo'
import { isContactNumber, WRONG_NUMBER } from './phones'

export const boxLabels = {
  isCreateAdminUser: '快捷创建一个组织系统管理员',
  isCreateMerchant: '在该组织下创建一个商户',
  isCreateMerchantAdminUser: '为上述商户快捷创建一个系统管理员',
  none: '以上都不用',
}

export type Box = keyof typeof boxLabels

export const isBoxDisabled = (ticked: readonly Box[], box: Box) =>
  box === 'isCreateMerchantAdminUser' && !ticked.includes('isCreateMerchant')

/** The ticked boxes after a tap on one. */
export function checkboxChange(ticked: readonly Box[], box: Box): Box[] {
  if (isBoxDisabled(ticked, box)) return [...ticked]
  if (!ticked.includes(box)) return box === 'none' ? [box] : [...ticked.filter((each) => each !== 'none'), box]
  const left = ticked.filter((each) => each !== box)
  return left.filter((each) => !isBoxDisabled(left, each))
}

export const LONGEST_USER_NAME = 10

export interface AdministratorForm extends NewAdministrator {
  area: string
}

export interface MerchantForm {
  merchantName: string
  desc: string
  customerTel: string
  area: string
  merchantRolesArr: Role[]
}

/** What is created along with an organization. A block that is hidden keeps what was typed into it. */
export interface QuickCreation {
  createModeList: Box[]
  defaultSysUser: AdministratorForm
  defaultMerchant: MerchantForm
  defaultMerchantSysUser: AdministratorForm
  /** What the basic information suggested last for the administrator. */
  suggested: Pick<AdministratorForm, 'nickName' | 'userName' | 'area'>
}

/**
 * As it was left, if it was. Where the administrator is blank, or still is what the basic information suggested last,
 * it gets the new suggestion.
 */
export function quickCreationFor({ organizationName, contactTel, contactArea: area }: BasicForm, left?: QuickCreation) {
  const suggested = {
    nickName: organizationName.slice(0, LONGEST_USER_NAME),
    userName: phoneReg.test(contactTel) ? contactTel : '',
    area,
  }
  const nobody = { nickName: '', userName: '', emailAddress: '', area }
  const start: QuickCreation = left ?? {
    createModeList: ['isCreateAdminUser'],
    defaultSysUser: nobody,
    defaultMerchant: { merchantName: '', desc: '', customerTel: '', area, merchantRolesArr: [] },
    defaultMerchantSysUser: nobody,
    suggested,
  }
  const { defaultSysUser: user, suggested: last } = start
  const isTyped = (field: 'nickName' | 'userName') => user[field] !== '' && user[field] !== last[field]
  const hasOwnNumber = isTyped('userName') || user.area !== last.area
  const { nickName } = isTyped('nickName') ? user : suggested
  const { userName, area: userArea } = hasOwnNumber ? user : suggested
  return { ...start, suggested, defaultSysUser: { ...user, nickName, userName, area: userArea } }
}

/** Nothing is created below a merchant, whatever was ticked while it was still to be an organization. */
export function flagsOf(ticked: readonly Box[], isMerchant: boolean) {
  return {
    isCreateAdminUser: ticked.includes('isCreateAdminUser'),
    isCreateMerchant: !isMerchant && ticked.includes('isCreateMerchant'),
    isCreateMerchantAdminUser: !isMerchant && ticked.includes('isCreateMerchantAdminUser'),
  }
}

export const isAbroad = ({ area }: { area: string }) => area !== MAINLAND

export const administratorRules = {
  nickName: [required('请输入用户名称')],
  userName: [
    required('请输入登录账号'),
    (number: string, { area }: AdministratorForm) => !isLoginNumber(number, area) && WRONG_NUMBER,
  ],
  emailAddress: [
    when<string, AdministratorForm>(isAbroad, required('请输入邮箱')),
    matches(emailReg, '邮箱格式不正确'),
  ],
}

export const merchantRules = {
  merchantName: [required('请输入商户名称')],
  customerTel: [
    required('请输入客服电话'),
    (number: string, { area }: MerchantForm) => !isContactNumber(number, area) && WRONG_NUMBER,
  ],
}
