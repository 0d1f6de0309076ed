import type { SkuGroup } from '@/api/goods/goods'
import type { PromptOptions } from '@/utils/feedback'
import { isEmpty, toNumber } from '@/utils/format'
import type { Maybe } from '@/utils/records'
import { required } from '@/utils/rules'

export const isPlatforms = (library: SkuGroup) => toNumber(library.isQmv) === 1

export const isEditable = (library: SkuGroup) => !isPlatforms(library) && library.isDel !== 'NOT_DEL'

/** What can be edited of one. */
export type LibraryFields = Pick<SkuGroup, 'groupName' | 'remark' | 'isDefault'>

export const isDefault = (library: LibraryFields) => library.isDefault === 'IS_DEFAULT'

export const libraryRules = { groupName: [required('请输入商品库名称')], remark: [required('请输入描述')] }
export const INCOMPLETE = '请输入完整的信息'

/** What the check before a removal has found, and for whom. */
interface Removal {
  remindDel: Maybe<string>
  isMerchant: boolean
}

const SALES_GO_ON = {
  content: '仅会删除本商品（库），不影响其他商品库（中的商品），不影响货柜已上架商品，确定要操作吗？',
}

/** One without a cancel button is a refusal. Nothing for an answer of the check that isn't known. */
export function deletionPrompt({ groupName }: SkuGroup, { remindDel, isMerchant }: Removal): PromptOptions | undefined {
  const question = `确定要删除${isEmpty(groupName)}商品库吗？`
  if (remindDel === 'IS_SUCCESS')
    return { content: isMerchant ? question : `将会同步删除关联下级组织的该商品库，${question}` }
  if (remindDel !== 'IS_ON_LINE_SKU') return undefined
  if (isMerchant) return SALES_GO_ON
  return { content: '删除失败！该商品库中存在已经在货柜中上架的商品，请下架该商品后再删除商品库。', delCancel: true }
}

export function goodsRemovalPrompt({ remindDel, isMerchant }: Removal): PromptOptions {
  const title = '移除商品'
  if (remindDel === 'IS_SUCCESS')
    return { title, content: '将会同步移除赋予下级该商品库中的所选商品。确定要移除商品吗？' }
  return isMerchant
    ? SALES_GO_ON
    : { title, content: '有商品已在货柜上架。', tip: '移除后不影响当前已上架的货柜正常售卖' }
}

export const PRICE_REFUSAL = '请输入价格，价格需大于0,小于9999'
