import { computed, ref } from 'vue'
import type { SkuGroup } from '@/api/goods'
import { usePagedList } from '@/utils/pagedList'
import type { ApiResponse, Numeric, PageQuery, PageResult } from '@/utils/records'

type Load = (query: { groupName: string }, paging: PageQuery) => Promise<ApiResponse<PageResult<SkuGroup> | null>>

/** A list of libraries that is searched by name, and of which one is marked: at first the one in use. */
export function useLibraryChoice(load: Load, inUse?: Numeric) {
  let groupName = ''
  const list = usePagedList((paging) => load({ groupName }, paging), { key: (row) => row.skuGroupId })
  const markedId = ref(String(inUse))

  return {
    list,
    /** Nothing while the list doesn't show it. */
    marked: computed(() => list.rows.find(({ skuGroupId }) => String(skuGroupId) === markedId.value)),
    mark: ({ skuGroupId }: SkuGroup) => (markedId.value = String(skuGroupId)),
    search(text = '') {
      groupName = text
      return list.reload()
    },
  }
}
