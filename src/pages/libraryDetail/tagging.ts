/*
 * Compares the worn tag with the chosen one and makes at most one call: delete, update or add.
 */
import {
  addLibraryGoddsTag,
  deleteLibraryGoddsTag,
  type SkuTag,
  type Tag,
  updateLibraryGoddsTag,
} from '@/api/goods/goodsTag'
import { dataOf, toastSuccess, withData } from '@/utils/feedback'
import type { Maybe } from '@/utils/records'

/** Attaches, changes or detaches the tag of a barcode, and gives what it wears afterwards. */
export async function changeTag(barcode: string, worn: Maybe<SkuTag>, chosen?: Tag): Promise<SkuTag | undefined> {
  // A record without `tagsId` counts as no tag, so a choice then adds instead of updating.
  const id = worn?.tagsId ? worn.id : undefined
  if (!chosen) {
    if (!id) return undefined
    dataOf(withData(await deleteLibraryGoddsTag(id)))
    toastSuccess('移除成功')
    return undefined
  }
  const attachment = { tagsId: chosen.tagsId, barcode }
  if (id) dataOf(withData(await updateLibraryGoddsTag({ ...attachment, id })))
  // An update keeps its id, while an addition takes it from the reply, which a later change needs.
  const attached = { ...chosen, id: id || dataOf(withData(await addLibraryGoddsTag(attachment))) }
  toastSuccess(id ? '修改成功' : '添加成功')
  return attached
}
