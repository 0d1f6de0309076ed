import { reactive } from 'vue'
import type { LineGroup } from '@/api/statistics/statistics'
import type { DoorSearch } from '@/api/stock/stock'
import { usePagedList } from '@/utils/pagedList'
import type { ApiResponse, PageQuery, PageResult } from '@/utils/records'

/**
 * A paged list below a `cabinet-search`, with what that edits. `queryOf` gives the rest of the query, and is asked for
 * each first page: further pages continue that search, whatever has been typed since.
 */
export function useDoorList<Query, Row>(
  call: (query: Query & DoorSearch & PageQuery) => Promise<ApiResponse<PageResult<Row> | null>>,
  queryOf: () => Query,
  options?: NoInfer<Parameters<typeof usePagedList<Row>>[1]>,
) {
  const fields = reactive<{ machineKey: string; group?: LineGroup }>({ machineKey: '' })
  let query: Query & DoorSearch

  const list = usePagedList((paging) => {
    if (paging.pageNum === 1) query = { ...queryOf(), machineKey: fields.machineKey, groupId: fields.group?.groupId }
    return call({ ...query, ...paging })
  }, options)
  return { list, fields }
}
