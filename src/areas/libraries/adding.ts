import { addGoods, getSelectLibraryList, type LibrarySku } from '@/api/libraries/goodsLibrary'
import { openPage } from '@/stack'
import { HandledError } from '@/utils/errors'
import { $showModal, dataOf, dataOrNone, toast } from '@/utils/feedback'
import { isEmpty } from '@/utils/format'
import type { Maybe, Numeric } from '@/utils/records'

/** Opens the page on the first library that may feed this one. */
export async function openAddGoods(
  target: { skuGroupId: Numeric; organizationId: Maybe<Numeric> },
  fromType: 'add' | 'create',
) {
  const source = dataOrNone(await getSelectLibraryList(target))?.[0]
  if (!source) return toast('暂无可选择的商品库！')
  const query = { from: 'library', skuGroupId: target.skuGroupId, fromType } as const
  await openPage('/pages/libraryDetail/addGoods/addGoods', query, {
    source,
    originalOrganizationId: target.organizationId,
  })
}

/** Resolves only if all were added. Where some are refused for their price, the library may have taken the others. */
export async function addToLibrary(targetId: string, chosen: LibrarySku[], onSomeTaken: () => void) {
  const skuBoList = chosen.map(({ price, skuGroupId, skuId, skuName, skuSourceId }) => ({
    price,
    skuGroupId,
    skuId,
    skuName,
    skuSourceId,
  }))
  const result = dataOf(await addGoods({ skuGroupId: targetId, skuBoList }))
  if (String(result) === '1') return
  onSomeTaken()
  const refused = (typeof result === 'object' && result?.PRICE_ERROR) || []
  const names = refused.map(({ skuName }) => isEmpty(skuName)).join(',')
  if (names) void $showModal({ content: `添加失败，添加失败的商品: ${names}`, delCancel: true })
  else toast('添加失败')
  throw new HandledError('not all goods were added')
}
