import { isOpenForEditing } from '@/utils/payChannels'

export interface FormQuery {
  payInfoId: string
  wxApplymentStatus?: string
  aliApplymentStatus?: string
  /** Only for viewing. */
  entrySuccess?: '1'
}

export type Locks = ReturnType<typeof locksOf>

/** What a channel has taken can't be changed any more; `either` locks the fields that both of them get. */
export function locksOf({ wxApplymentStatus, aliApplymentStatus, entrySuccess }: Partial<FormQuery>) {
  const all = entrySuccess === '1'
  const wx = all || !isOpenForEditing(wxApplymentStatus)
  const ali = all || !isOpenForEditing(aliApplymentStatus)
  return { all, wx, ali, either: wx || ali }
}
