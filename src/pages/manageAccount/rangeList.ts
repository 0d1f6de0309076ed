import { ref } from 'vue'
import type { RangeMachine } from '@/api/accounts/account'
import type { LineGroup } from '@/api/statistics/statistics'
import { onOutdated } from '@/stack'
import { type PagedList, usePagedList } from '@/utils/pagedList'
import { type ApiResponse, answered, type Numeric, type PageQuery, type PageResult } from '@/utils/records'
import { type Ticks, useTicks } from '@/utils/ticks'

/** What a range is made of, and the words for it. */
interface Kind<Row> {
  noun: string
  unit: string
  noneTicked: string
  /** A search also takes a scanned code. */
  hasCode: boolean
  key(row: Row): Numeric
  label(row: Row): string
}

export const cabinets: Kind<RangeMachine> = {
  noun: '货柜',
  unit: '台',
  noneTicked: '请选择货柜！',
  hasCode: true,
  key: (row) => row.machineId,
  label: (row) => [row.machineCode || '-', row.machineName].filter(Boolean).join(' | '),
}

export const lineGroups: Kind<LineGroup> = {
  noun: '线路分组',
  unit: '个',
  noneTicked: '请选择线路分组',
  hasCode: false,
  key: (row) => row.groupId,
  label: (row) => row.groupName ?? '',
}

/** For the rows of an account that doesn't exist yet, which are all at hand. */
export const onePage = <Row>(records: Row[]) => answered({ records, total: records.length, pages: 1 })

/** A list that isn't there has no count. */
export const totalText = ({ status, total }: PagedList<unknown>) => (total === 0 && status !== 'nomore' ? '--' : total)

/** Cabinets or line groups that can be searched and ticked. `RangeRows` shows them, `RangeBar` confirms the ticks. */
export function useRangeList<Row extends object>(
  kind: Kind<Row>,
  load: (paging: PageQuery, text: string, ticks: Ticks<Row, Numeric>) => Promise<ApiResponse<PageResult<Row> | null>>,
  { pageSize, initial }: { pageSize?: number; initial?: Row[] } = {},
) {
  let searched = ''
  /** What stands in the search box. */
  const typed = ref('')
  const list = usePagedList((paging) => load(paging, searched, ticks), { key: kind.key, pageSize, immediate: false })
  const ticks: Ticks<Row, Numeric> = useTicks(() => list.rows, { key: kind.key, initial })
  void list.reload()
  onOutdated(list.refresh)

  function search(text = '') {
    typed.value = text
    searched = text
    return list.reload()
  }
  return { kind, list, ticks, typed, search }
}

export type RangeList<Row extends object> = ReturnType<typeof useRangeList<Row>>
