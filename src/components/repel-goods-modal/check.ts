import { checkRepleGoods, type SkuAdvicePair } from '@/api/goods/goods'
import { useDialogs } from '@/stack'
import { HandledError } from '@/utils/errors'
import { dataOf } from '@/utils/feedback'
import { type PagedList, usePagedList } from '@/utils/pagedList'
import { answered, type Numeric, type PageQuery } from '@/utils/records'
import ExclusiveGoods from './repel-goods-modal.vue'

/** Goods that are to be sold together, with those that the door sells or the template holds already. */
export interface SoldTogether {
  goods?: readonly { skuId: number }[]
  door?: { machineId: Numeric; doorNum: string }
  templateId?: Numeric
}

/** The pairs that may not be sold together. The dialog reads on where there are many. */
export type Conflicts = PagedList<SkuAdvicePair>

const pageSize = 10

/** Nothing where all may be sold together. A check that fails ends the action. */
export async function findExclusive({ goods = [], door, templateId }: SoldTogether): Promise<Conflicts | undefined> {
  const query = {
    skuIds: goods.map(({ skuId }) => skuId),
    extSkuType: door ? 1 : templateId ? 2 : '',
    machineId: door?.machineId ?? '',
    doorNum: door?.doorNum ?? null,
    skuTemplateId: templateId ?? '',
  } as const
  const read = async (paging: PageQuery) => answered(dataOf(await checkRepleGoods({ ...paging, ...query })))
  const first = await read({ pageNum: 1, pageSize })
  if (!first.data?.records?.length) return undefined
  const conflicts = usePagedList(async (paging) => (paging.pageNum === 1 ? first : read(paging)), {
    pageSize,
    immediate: false,
  })
  await conflicts.reload()
  return conflicts
}

/**
 * For a component that puts goods on sale: `await requireCompatible({ goods, door })` ends the action unless all of them
 * may be sold together. The user is then shown which exclude each other.
 */
export function useExclusionCheck() {
  const showDialog = useDialogs()

  return async function requireCompatible(together: SoldTogether) {
    const conflicts = await findExclusive(together)
    if (!conflicts) return
    // Not awaited: the action is over, and its button must not look busy beneath the explanation.
    void showDialog(ExclusiveGoods, { conflicts })
    throw new HandledError('some goods exclude each other')
  }
}
