import type { RangeMachine, ScopeMachines } from '@/api/accounts/account'
import { toNumber } from '@/utils/format'
import { removeDuplication } from '@/utils/lists'
import type { Maybe, PageQuery, PageResult } from '@/utils/records'

/**
 * The back end lists only the cabinets outside a strategy's scope. This puts the scope and the ticked cabinets before
 * them; in a search, those of them and of the cabinets listed so far that have the text in their name or code.
 */
export function scopePages(scope: RangeMachine[]) {
  let listed: RangeMachine[] = []
  const both = (first: RangeMachine[], second: RangeMachine[]) => removeDuplication(first, second, 'machineId')

  return (paging: PageQuery, text: string, outside: Maybe<ScopeMachines>, ticked: RangeMachine[]) => {
    const rows = outside?.records ?? []
    const total = toNumber(outside?.total)
    const own = both(scope, ticked)
    const isFound = (row: RangeMachine) => row.machineName?.includes(text) || row.machineCode?.includes(text)
    const leading = text ? both(own, listed).filter(isFound) : own
    if (!text) listed = both(listed, rows)
    const records = paging.pageNum === 1 ? both(leading, rows) : rows
    return { records, total, pages: Math.ceil(total / paging.pageSize) } satisfies PageResult<RangeMachine>
  }
}
