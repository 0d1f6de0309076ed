import { type AccountEdit, editAccount, type RangeFields } from '@/api/accounts/account'
import { checkEmailUnique } from '@/api/organizations/organization'
import { onBackPress, usePage } from '@/stack'
import { dataOf, useBusy } from '@/utils/feedback'
import type { Numeric } from '@/utils/records'

/** Ends the action if another account has the address. */
export async function checkEmail({ email, userId }: { email: string; userId?: Numeric }) {
  if (email) dataOf(await checkEmailUnique({ email, userId }))
}

/** For the pages above an account's detail: saves the account with that range, and returns to the detail. */
export function useSaveAccount() {
  const page = usePage()
  const [save, isSaving] = useBusy(async (account: AccountEdit, range: RangeFields, { checksEmail = false } = {}) => {
    if (checksEmail) await checkEmail(account)
    dataOf(await editAccount({ ...account, ...range }))
    await page.finish('编辑成功！', { backTo: '/pages/manageAccount/detail/detail' })
  })
  // Meanwhile the detail still has the old account, and a change made there would undo this one.
  onBackPress(() => isSaving.value)
  return save
}
