import type { RangeType } from '@/api/accounts/account'
import { digitsOf } from '@/utils/numbers'
import { emailReg, isLoginNumber, MAINLAND, mobileDigits } from '@/utils/patterns'
import type { Maybe } from '@/utils/records'
import { required, when } from '@/utils/rules'

/** The areas that the back end may store under a name of its own. */
export const storedAreas: Record<string, { code: string; label: string } | undefined> = {
  CHINA_MAINLAND: { code: MAINLAND, label: '中国' },
  CHINA_HONG_KONG: { code: 'HK', label: '中国香港' },
}

/** The country's code of a stored area. */
export const areaOf = (stored: Maybe<string>) => (stored ? (storedAreas[stored]?.code ?? stored) : MAINLAND)

/** A mainland number is spaced 3-4-4. */
export function spacedMobile(text: string, area: string) {
  const digits = mobileDigits(text, area)
  if (area !== MAINLAND) return digits
  return [digits.slice(0, 3), digits.slice(3, 7), digits.slice(7)].filter(Boolean).join(' ')
}

const INCOMPLETE = '账号信息未填写完整！'

const numberRules = (isTested = (_area: string) => true) => [
  (mobile: string) => !digitsOf(mobile) && INCOMPLETE,
  (mobile: string, { area }: { area: string }) =>
    isTested(area) && !isLoginNumber(digitsOf(mobile), area) && '手机号格式有误！',
]

// Outside the mainland, codes arrive by e-mail.
const emailRule = (email: string, { area }: { area: string }) =>
  (area !== MAINLAND || email !== '') && !emailReg.test(email) && '邮箱地址格式不正确！'

const neededFor = (type: RangeType, text: string) =>
  when((values: { machineBelongType: RangeType | null }) => values.machineBelongType === type, required(text))

/** For a change of the name or the address. */
export const contactRules = {
  userName: [required(INCOMPLETE)],
  mobile: numberRules((area) => area === MAINLAND || area === 'HK'),
  email: [emailRule],
}

export const roleRules = { roleIds: [required('请选择角色！')] }

/** For an account that is saved with its whole range. `chosen` is the list of a partial one. */
export const accountRules = [
  {
    userName: contactRules.userName,
    mobile: numberRules(),
    ...roleRules,
    machineBelongType: [required('请选择货柜范围！')],
    chosen: [neededFor('PART_MACHINE', '请选择货柜！'), neededFor('PART_ORGANIZATION', '请选择组织！')],
    email: contactRules.email,
  },
  { chosen: [neededFor('PART_MACHINE_GROUP', '请选择线路分组！')] },
]
