/*
 * Takes a picked picture through the name check, cropping, upload and registration, and then polls
 * until its processed version lies in the slot. The slots come from the store and are changed in
 * place. The upload credential is loaded when the page opens and renewed on demand, and leaving
 * the page aborts the polling.
 */
import { onUnmounted } from 'vue'
import { getAliConfig, getImageUrl, type ModelingAttachment, temporaryFile } from '@/api/modeling/modeling'
import { pickFrom } from '@/stack'
import { type PhotoSlot, useModelStore } from '@/store/modelInfo'
import { dataOf, dataOrNone, toast, withOverlay } from '@/utils/feedback'
import { useLoaded } from '@/utils/loaded'
import upload from '@/utils/upload/upload'
import { awaitProcessed, isJpeg, slotsOf } from './photos'

/** The slots lie in the store, so they outlast a visit to the form; what was still being processed doesn't. */
export function usePhotoSlots(skuAuditId: string, imagesData: ModelingAttachment[]) {
  const store = useModelStore()
  // Coming back to the same application keeps its slots with the pictures added meanwhile; another
  // id replaces them with slots made from imagesData.
  if (store.uploadImageInfo?.skuAuditId !== skuAuditId)
    store.uploadImageInfo = { skuAuditId, slots: slotsOf(imagesData) }
  const { slots } = store.uploadImageInfo
  // The polling ended with the page that had started it, so nothing else would ever take such a
  // slot out of this state.
  for (const slot of slots) if (slot.state === 'processing') slot.state = undefined

  const leaving = new AbortController()
  onUnmounted(() => leaving.abort())

  const aliConfig = useLoaded(() => getAliConfig(skuAuditId))

  async function register(slot: PhotoSlot, file: File) {
    // Checked before each upload, because the credential can expire while the page stays open.
    if (!aliConfig.data || Date.parse(aliConfig.data.Expiration) <= Date.now()) await aliConfig.reload()
    const credential = aliConfig.data
    const { url } = await upload(credential, file, { compress: false })
    const reply = await temporaryFile({
      attachmentExtUrlBefore: url,
      attachmentType: slot.code,
      fileNameBefore: file.name,
      storageBucketBefore: credential?.bucket ?? '',
      storageTypeBefore: 'ALI',
      uploadType: 'APP',
      skuAuditId,
    })
    return dataOf(reply)
  }

  async function take(slot: PhotoSlot, picked: File) {
    if (!isJpeg(picked.name)) return toast('图片格式不合规,仅支持jpeg、jpg、JPEG、JPG格式')
    const cropped = await pickFrom('/pages/modeling/cropImage/cropImage', {}, picked)
    if (!cropped) return
    // The overlay covers upload and registration only. If either fails, the slot stays as it was,
    // since its state first changes in awaitProcessed.
    const record = await withOverlay(() => register(slot, cropped), '上传中...')
    const { skuImageTemporaryRecordId } = record
    const ask = (isFirst: boolean) => getImageUrl({ skuImageTemporaryRecordId }, !isFirst).then(dataOrNone)
    // The slot has to be empty by now: awaitProcessed asks nothing while there is a photo in it.
    await awaitProcessed(slot, record, ask, leaving.signal)
  }

  return { slots, take }
}
