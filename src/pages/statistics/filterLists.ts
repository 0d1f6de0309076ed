import { getGoodsCategory, getMerchantSelectList, groupList } from '@/api/statistics/statistics'
import { onShow } from '@/stack'
import { useUserStore } from '@/store/user'
import { useLoaded } from '@/utils/loaded'

/** What the reports' fields offer. A merchant filters by line group, any other organization by merchant. */
export function useFilterLists() {
  const categories = useLoaded(getGoodsCategory, { immediate: false })
  const merchants = useLoaded(getMerchantSelectList, { immediate: false })
  const lineGroups = useLoaded(groupList, { immediate: false })
  onShow(() => Promise.all([categories.refresh(), (useUserStore().isMerchant ? lineGroups : merchants).refresh()]))
  return { categories, merchants, lineGroups }
}

export type FilterLists = ReturnType<typeof useFilterLists>
