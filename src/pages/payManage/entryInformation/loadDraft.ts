import { getBankInfo, getLastSubMchInfoWithAttachment } from '@/api/onboarding/payManage'
import { doWithout } from '@/utils/errors'
import { dataOrNone } from '@/utils/feedback'
import { answered } from '@/utils/records'
import { bankQuery } from './application'
import { type Draft, draftOf } from './draft'
import type { Locks } from './locks'

/** Where the bank can't be found, a branch too many is better than one too few. */
async function needsBranch({ basic, settlement }: Draft) {
  const reply = await getBankInfo(bankQuery(basic.subMerchantType, settlement.bankAliasName)).catch(doWithout)
  const bank = reply?.data?.records?.find(({ bankAliasCode }) => String(bankAliasCode) === settlement.bankName)
  return bank?.needBankBranch !== 'NO'
}

/** The saved application, or an empty one. */
export async function loadDraft(payInfoId: string, locks: Locks) {
  const saved = dataOrNone(await getLastSubMchInfoWithAttachment(payInfoId))
  const draft = draftOf(saved?.subMchInfo?.payInfoId ? saved : {}, locks)
  if (draft.settlement.bankName && !locks.wx) draft.settlement.needsBranch ||= await needsBranch(draft)
  return answered(draft)
}
