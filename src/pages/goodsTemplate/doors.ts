import { ref } from 'vue'
import type { DoorFilter } from '@/api/shelves/deadlineWarning'
import type { ShelfDoor } from '@/api/shelves/doorGoods'
import type { TemplateMachine } from '@/api/templates/goodsTemplate'
import { doorKey } from '@/utils/cabinetCode'
import { searchedBy, usePagedList } from '@/utils/pagedList'
import type { ApiResponse, PageQuery, PageResult } from '@/utils/records'

/** A row as a call names its door. */
export const doorRef = ({ doorNum, machineCode, machineId }: ShelfDoor) => ({ doorNum, machineCode, machineId })

/** A list of doors, with what `door-search` edits. */
export function useTemplateDoors(
  load: (query: PageQuery & DoorFilter) => Promise<ApiResponse<PageResult<TemplateMachine> | null>>,
) {
  const filter = ref<DoorFilter>({ machineName: '', machineCode: '', groupId: '' })
  return { list: usePagedList(searchedBy(filter, load), { key: doorKey }), filter }
}
