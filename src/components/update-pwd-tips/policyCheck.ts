import { getPasswordSecurity } from '@/api/session/login'
import { isNotToday } from '@/utils/dates'
import { dataOf } from '@/utils/feedback'
import { getCheckPwdTime, setCheckPwdTime } from '@/utils/storageUtil'
import { policyNotice } from './policyNotice'

/** Until the password has passed today, or been put off. A forced change is asked for until it is made. */
export function isCheckDue() {
  const checked = getCheckPwdTime()
  return !checked || isNotToday(checked)
}

/** What the policy asks of the user, if anything. */
export async function checkPassword() {
  const notice = policyNotice(dataOf(await getPasswordSecurity()) ?? {})
  if (!notice) setCheckPwdTime(Date.now())
  return notice
}
