/*
 * Builds the filter tags and items from dictionary entries, and turns the chosen state into query
 * fields. The keys in Key tie these together: codes are kept under them, and queryOf reads them
 * from there.
 */
import type { FilterItem, FilterState, FilterTag } from '@/utils/filters'
import type { DictEntry } from '@/utils/records'

type Key = 'strategyStatus' | 'strategyType'

export const NO_FILTER: FilterState<Key> = { codes: { strategyStatus: [], strategyType: [] } }

export const filterTags = (statuses: DictEntry[] = []): FilterTag<Key>[] =>
  statuses.map(({ dictLabel, dictValueStr }) => ({
    type: 'text',
    key: 'strategyStatus',
    text: dictLabel,
    value: dictValueStr,
  }))

/**
 * The statuses take as many columns as there are entries, but at most 4: three give 3, six give 4.
 * An empty or absent list gives 4 too.
 */
export const filterItems = (statuses?: DictEntry[], types?: DictEntry[]): FilterItem<Key>[] => [
  { key: 'machine', title: '货柜信息' },
  { key: 'organization', title: '所属商户' },
  {
    key: 'strategyStatus',
    title: '策略状态',
    options: statuses,
    isCancel: true,
    col: Math.min(statuses?.length || 4, 4),
  },
  { key: 'strategyType', title: '策略类型', options: types, isCancel: true, col: 2 },
]

/**
 * Only the first code of each key is sent; without a choice the field is undefined.
 */
export const queryOf = ({ codes, merchant, machine }: FilterState<Key>) => ({
  type: codes.strategyType[0],
  status: codes.strategyStatus[0],
  merchantName: merchant?.merchantName,
  machineCode: machine?.machineCode,
})
