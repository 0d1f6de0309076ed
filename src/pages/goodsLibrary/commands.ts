/*
 * Toggles the default mark of a goods library and deletes a library, both with a question to the
 * user before the write. Toggling reads the library's details first and sends their name and
 * remark back with the new mark. Deleting has the service verify the request first, and its answer
 * helps decide which prompt appears.
 */
import type { SkuGroup } from '@/api/goods/goods'
import { deleteLibrary, deleteVerify, getLibraryDetail, updateLibrary } from '@/api/libraries/goodsLibrary'
import { deletionPrompt, isDefault } from '@/areas/libraries/rules'
import { useUserStore } from '@/store/user'
import { $showModal, confirmWrite, dataOf, withData } from '@/utils/feedback'

export async function setDefault(library: SkuGroup) {
  const { skuGroupId } = library
  const { organizationId } = useUserStore()
  // They are sent back with the mark, and a colleague may have changed them since the list was read.
  const { groupName, remark } = dataOf(withData(await getLibraryDetail({ skuGroupId })))
  const [question, next] = isDefault(library)
    ? ([{ title: '取消默认商品库', content: '确定要取消默认库吗？' }, 'UN_IS_DEFAULT'] as const)
    : ([{ title: '设置默认商品库', content: '确定要设为默认库吗？' }, 'IS_DEFAULT'] as const)
  return confirmWrite(question, () => updateLibrary({ groupName, remark, skuGroupId, isDefault: next, organizationId }))
}

/** True if the library is gone. */
export async function remove(library: SkuGroup) {
  const { organizationId, isMerchant } = useUserStore()
  const body = { organizationId, skuGroupIdList: [library.skuGroupId] }
  const prompt = deletionPrompt(library, { remindDel: dataOf(await deleteVerify(body))?.remindDel, isMerchant })
  if (!prompt) return false
  // A prompt with `delCancel` is shown without any deletion behind it, so the result is false
  // whichever way the user closes it.
  if (prompt.delCancel) return $showModal(prompt).then(() => false)
  return confirmWrite({ ...prompt, success: '删除成功！' }, async () =>
    withData(await deleteLibrary(body), '删除失败！'),
  )
}
