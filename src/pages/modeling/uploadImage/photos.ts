// The way of a picture into its slot.
import type { ModelingAttachment, ModelingImageRecord, SavedAttachment, SlotCode } from '@/api/modeling/modeling'
import type { PhotoSlot } from '@/store/modelInfo'
import type { Maybe } from '@/utils/records'
import { SLOTS } from '../application'

const MOST_POLLS = 10
const POLL_PAUSE = 1000

export const isJpeg = (fileName: string) => /\.(jpe?g|JPE?G)$/.test(fileName)

function photoOf(attachmentType: SlotCode, stored: ModelingAttachment): SavedAttachment | undefined {
  if (!stored.attachmentExtUrl) return undefined
  return {
    storageUrl: stored.attachmentExtUrl,
    attachmentType,
    fileName: stored.fileName,
    storageBucket: stored.storageBucket,
    storageKey: stored.storageKey,
    uploadType: 'APP',
    skuAuditAttachmentId: stored.skuAuditAttachmentId ?? '',
    skuImageTemporaryRecordId: stored.skuImageTemporaryRecordId,
  }
}

export const slotsOf = (photos: ModelingAttachment[]): PhotoSlot[] =>
  SLOTS.map(({ code, label }) => ({
    code,
    label,
    photo: photoOf(code, photos.find(({ attachmentType }) => attachmentType === code) ?? {}),
  }))

/**
 * Asks until the processed picture is there, and puts it into the slot. A slot that ends without one has failed.
 * Once the page has been left, nothing more is asked or taken.
 */
export async function awaitProcessed(
  slot: PhotoSlot,
  record: ModelingImageRecord,
  ask: (isFirst: boolean) => Promise<Maybe<ModelingImageRecord>>,
  left: AbortSignal,
) {
  if (left.aborted) return
  slot.state = 'processing'
  try {
    for (let poll = 1; poll <= MOST_POLLS && !slot.photo; poll++) {
      if (poll > 1) await new Promise((resolve) => setTimeout(resolve, POLL_PAUSE))
      const answer = left.aborted ? undefined : await ask(poll === 1)
      if (left.aborted) return
      slot.photo = photoOf(slot.code, {
        attachmentExtUrl: answer?.attachmentExtUrlAfter,
        fileName: record.fileNameBefore,
        storageBucket: answer?.storageBucketAfter,
        storageKey: answer?.storageKeyAfter,
        skuImageTemporaryRecordId: record.skuImageTemporaryRecordId,
      })
    }
  } finally {
    if (!left.aborted) slot.state = slot.photo ? undefined : 'failed'
  }
}
