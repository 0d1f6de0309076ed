import { reactive } from 'vue'
import type { LineGroup } from '@/api/statistics/statistics'
import type { DoorSearch } from '@/api/stock/stock'
import { searchedBy, usePagedList } from '@/utils/pagedList'
import type { ApiResponse, PageQuery, PageResult } from '@/utils/records'

/** A paged list below a `cabinet-search`, with what that edits. `queryOf` gives the rest of the query. */
export function useDoorList<Query extends object, Row>(
  call: (query: Query & DoorSearch & PageQuery) => Promise<ApiResponse<PageResult<Row> | null>>,
  queryOf: () => Query,
  options?: NoInfer<Parameters<typeof usePagedList<Row>>[1]>,
) {
  const fields = reactive<{ machineKey: string; group?: LineGroup }>({ machineKey: '' })
  const wanted = () => ({ ...queryOf(), machineKey: fields.machineKey, groupId: fields.group?.groupId })
  return { list: usePagedList(searchedBy(wanted, call), options), fields }
}
