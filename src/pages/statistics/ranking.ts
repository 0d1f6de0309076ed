import { computed, ref, shallowReactive, watch } from 'vue'
import type { Category, LineGroup } from '@/api/statistics/statistics'
import { onOutdated, onShow } from '@/stack'
import { toast } from '@/utils/feedback'
import { usePagedList } from '@/utils/pagedList'
import type { ApiResponse, Maybe, Numeric, PageQuery, PageResult } from '@/utils/records'
import { isOutdated, type PeriodChoice, periodOf, renewed } from './periods'

export type CategoryPath = [main: Category, sub: Category]

export const textFields = {
  machineCode: '货柜编码',
  machineName: '货柜名称',
  skuId: '商品ID',
  skuName: '商品名称',
  barcode: '商品条形码',
  skuBrand: '商品品牌',
}

export interface Filter extends Record<keyof typeof textFields | 'merchantName', string> {
  period: PeriodChoice
  category?: CategoryPath
  lineGroup?: LineGroup
}

export type Field = Exclude<keyof Filter, 'period'>

export type Figure = [label: string, value: Maybe<Numeric>, unit: '元' | '件']

/** What a row of a ranking shows. */
export interface Entry {
  /** An entry that an earlier page has listed is dropped: a ranking moves between two of its pages. */
  id: string | number
  /** With a `skuId`, a tap shows the pictures of the goods. */
  picture?: { src: Maybe<string>; skuId?: number }
  title: string
  /** For cabinets, whose names often differ only at their end. */
  shortenMiddle?: boolean
  subtitle?: Maybe<string>
  notes: string[]
  figures: Figure[]
  /** Unfolds at a tap on the row. */
  detail?: string
}

export interface Ranking {
  /** What the switch that leads here is called, in a report with two rankings. */
  name?: string
  dimension?: string
  monthly?: boolean
  fields: Field[]
  /** The second is chosen at first. */
  sorts: { title: string }[]
  /** Told when nothing is found although nothing was filtered. */
  emptyHint?: string
  load(page: PageQuery, filter: Filter, sortIndex: number): Promise<ApiResponse<PageResult<Entry>>>
}

export type Rankings = [first: Ranking, second?: Ranking]

const FIRST_SORT = 1

const emptyFilter = (monthly?: boolean) =>
  shallowReactive<Filter>({
    period: periodOf(monthly ? 'month' : 'today', monthly),
    merchantName: '',
    machineCode: '',
    machineName: '',
    skuId: '',
    skuName: '',
    barcode: '',
    skuBrand: '',
  })

/** The state of a report. Each of its rankings keeps its own period and fields. */
export function useRankings([first, second]: Rankings) {
  const viewOf = (ranking: Ranking) => ({ ranking, filter: emptyFilter(ranking.monthly) })
  const views = shallowReactive({ shown: viewOf(first), other: second && viewOf(second) })
  const ranking = computed(() => views.shown.ranking)
  const filter = computed(() => views.shown.filter)
  const sortIndex = ref(FIRST_SORT)

  /** The filter as it stood at the last search: what has been typed since must not reach the later pages. */
  let asked = { ...filter.value }

  function load(page: PageQuery) {
    if (page.pageNum === 1) asked.period = filter.value.period = renewed(filter.value.period, ranking.value.monthly)
    return ranking.value.load(page, asked, sortIndex.value)
  }
  const list = usePagedList(load, { key: (entry) => entry.id })

  function search() {
    asked = { ...filter.value }
    return list.reload()
  }

  function sortBy(index: number) {
    sortIndex.value = index
    return search()
  }

  function switchRanking() {
    if (views.other) [views.shown, views.other] = [views.other, views.shown]
    return sortBy(FIRST_SORT)
  }

  watch(
    () => list.status === 'nomore' && list.rows.length === 0,
    (isEmpty) => {
      const { emptyHint, fields } = ranking.value
      if (isEmpty && emptyHint && !fields.some((field) => asked[field])) toast(emptyHint)
    },
  )

  onShow(() => isOutdated(filter.value.period, ranking.value.monthly) && list.reload())
  onOutdated(list.refresh)

  const other = computed(() => views.other?.ranking)
  return { ranking, other, filter, sortIndex, list, search, sortBy, switchRanking }
}
