/*
 * Provides a paged list of template doors that can be searched, and reduces a row to the three
 * fields that identify its door. The search fields live outside the list and are read at each
 * load, so later pages keep the same filter.
 */
import type { DoorFilter } from '@/api/shelves/deadlineWarning'
import type { ShelfDoor } from '@/api/shelves/doorGoods'
import type { TemplateMachine } from '@/api/templates/goodsTemplate'
import { doorKey } from '@/utils/cabinetCode'
import { usePagedList } from '@/utils/pagedList'
import type { ApiResponse, PageQuery, PageResult } from '@/utils/records'

/** A row as a call names its door. */
export const doorRef = ({ doorNum, machineCode, machineId }: ShelfDoor) => ({ doorNum, machineCode, machineId })

/** A list of doors, with what `door-search` calls. */
export function useTemplateDoors(
  load: (query: PageQuery & DoorFilter) => Promise<ApiResponse<PageResult<TemplateMachine> | null>>,
) {
  let wanted: DoorFilter = { machineName: '', machineCode: '', groupId: '' }
  const list = usePagedList((paging) => load({ ...paging, ...wanted }), { key: doorKey })

  function search(fields: DoorFilter) {
    // Must come before the reload, which reads it.
    wanted = fields
    return list.reload()
  }
  return { list, search }
}
