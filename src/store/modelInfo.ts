import { defineStore } from 'pinia'
import type { ModelingGoods, SavedAttachment, SlotCode } from '@/api/modeling/modeling'

export interface PhotoSlot {
  code: SlotCode
  label: string
  photo?: SavedAttachment
  /** Of the last picture taken, while there is no photo. */
  state?: 'processing' | 'failed'
}

/** A modelling application on its way between the form and the photo page. `$reset()` drops it. */
export const useModelStore = defineStore('modelInfo', {
  state: () => ({
    modelInfoData: undefined as ModelingGoods | undefined,
    uploadImageInfo: undefined as { skuAuditId: string; slots: PhotoSlot[] } | undefined,
    /** The goods' name in the last save whose reply was lost. */
    unconfirmedName: '',
    /** Such a save has turned out to have made a draft. */
    hasArrived: false,
  }),
})
