import type { RangeType } from '@/api/accounts/account'

/** Where a merchant's account goes on to: a range that it has already is looked over, any other is picked anew. */
export function nextPicker(stored: RangeType | null, chosen: 'PART_MACHINE' | 'PART_MACHINE_GROUP') {
  if (chosen === 'PART_MACHINE')
    return stored === 'PART_MACHINE'
      ? '/pages/manageAccount/machine/machine'
      : '/pages/manageAccount/unSelectMachine/unSelectMachine'
  return stored === 'ALL_MACHINE' || stored === 'PART_MACHINE'
    ? '/pages/manageAccount/lineGroupSelect/lineGroupSelect'
    : '/pages/manageAccount/lineGroupManage/lineGroupManage'
}
