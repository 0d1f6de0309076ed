// A list has one filter state. Its sections and tags only describe what can be chosen; whatever is shown as chosen,
// and the request, are derived from the state. A state is never changed in place: watch the ref that holds it.
import { type DateRange, getDate } from './dates'
import type { DictEntry } from './records'

export const quickTimes = {
  '0': { text: '昨日', from: -1, to: -1 },
  '1': { text: '今日', from: 0, to: 0 },
  '7': { text: '最近7天', from: -6, to: 0 },
  '30': { text: '最近30天', from: -29, to: 0 },
}
export type QuickTime = keyof typeof quickTimes

export interface Period {
  /** While it is set, `dates` don't count. */
  timeStatus?: QuickTime
  dates?: DateRange
}

/** `Key` names the list's choice sections. */
export interface FilterState<Key extends string = never> extends Period {
  /** In the order of choice; a single-choice section holds at most one. */
  codes: Record<Key, string[]>
  machine?: { machineCode: string; machineName: string }
  merchant?: { merchantId: number; merchantName: string }
}

export type Choice = Pick<DictEntry, 'dictLabel' | 'dictValueStr'>

interface ChoiceRule {
  multiple?: boolean
  /** Single choice: tapping the chosen option clears it. */
  isCancel?: boolean
}

export interface ChoiceItem<Key extends string> extends ChoiceRule {
  key: Key
  title: string
  /** Undefined until its dictionary has come. */
  options: readonly Choice[] | undefined
  col?: number
}

export interface TimeItem {
  key: 'time'
  title: string
  timeTitle?: string
  timeSubtitle?: string
  /** The longest range in months of 31 days; 12 is one year. */
  limitation?: number
  clearable?: boolean
  /** Offers "昨日" in place of "今日". */
  showYesterday?: boolean
  /** The period is not in force: the section and the date tag are greyed. */
  disabled?: boolean
}

/** One section of the filter sheet. */
export type FilterItem<Key extends string = never> =
  ChoiceItem<Key> | TimeItem | { key: 'machine'; title: string } | { key: 'organization'; title: string }

interface ChoiceTag<Key extends string> {
  type: 'text'
  text: string
  key: Key
  /** With several codes, the tag is lit when all of them are chosen. */
  value: string | readonly string[]
}

/** One tag of the filter row. The date tag and the merchant tag open the sheet; the others choose by themselves. */
export type FilterTag<Key extends string = never> =
  ChoiceTag<Key> | { type: 'quickTime'; value: QuickTime } | { type: 'time' } | { type: 'organization' }

/** The first and last day. Ask when the request is built: "今日" moves on at midnight. */
export function periodOf({ timeStatus, dates }: Period): DateRange | undefined {
  if (!timeStatus) return dates
  const { from, to } = quickTimes[timeStatus]
  return [getDate(from), getDate(to)]
}

export function periodText({ timeStatus, dates }: Period) {
  if (timeStatus) return quickTimes[timeStatus].text
  return dates?.map((date) => date.slice(5).replace('-', '.')).join('-')
}

/** The chosen codes after a tap on one. Codes that no option shows stay in a multiple choice. */
export function toggled(chosen: readonly string[], code: string, { multiple, isCancel }: ChoiceRule) {
  if (!chosen.includes(code)) return multiple ? [...chosen, code] : [code]
  return multiple || isCancel ? chosen.filter((each) => each !== code) : [...chosen]
}

export const isChoiceItem = <Key extends string>(item: FilterItem<Key>): item is ChoiceItem<Key> => 'options' in item

export const isTimeItem = (item: FilterItem<string>): item is TimeItem => item.key === 'time'

const isTimeDisabled = (items: readonly FilterItem<string>[]) => items.some((item) => isTimeItem(item) && item.disabled)

const codesOf = (tag: ChoiceTag<string>) => [tag.value].flat()

const isLit = <Key extends string>(tag: ChoiceTag<Key>, state: FilterState<Key>) =>
  codesOf(tag).every((code) => state.codes[tag.key].includes(code))

export function tagLook<Key extends string>(
  tag: FilterTag<Key>,
  state: FilterState<Key>,
  items: readonly FilterItem<Key>[],
): { text: string; active: boolean; disabled?: boolean } {
  switch (tag.type) {
    case 'text':
      return { text: tag.text, active: isLit(tag, state) }
    case 'quickTime':
      return { text: quickTimes[tag.value].text, active: state.timeStatus === tag.value }
    case 'organization':
      return { text: state.merchant?.merchantName || '所属组织', active: !!state.merchant }
    case 'time': {
      const [text, disabled] = [periodText(state), isTimeDisabled(items)]
      return { text: text ?? '日期', active: !!text && !disabled, disabled }
    }
  }
}

/** After a tap on a choice tag its section holds just what the lit tags stand for, in the row's order. */
export function withTagToggled<Key extends string>(
  state: FilterState<Key>,
  tapped: ChoiceTag<Key>,
  tags: readonly FilterTag<Key>[],
  items: readonly FilterItem<Key>[],
): FilterState<Key> {
  const multiple = items.filter(isChoiceItem).find((item) => item.key === tapped.key)?.multiple
  const codes = tags.flatMap((tag) => {
    if (tag.type !== 'text' || tag.key !== tapped.key) return []
    const lit = tag === tapped ? !isLit(tag, state) : multiple && isLit(tag, state)
    return lit ? codesOf(tag) : []
  })
  return withCodes(state, tapped.key, codes)
}

export const withCodes = <Key extends string>(state: FilterState<Key>, key: Key, codes: string[]) => ({
  ...state,
  codes: { ...state.codes, [key]: codes },
})

/** Whether anything narrows the list. */
export const isFiltering = <Key extends string>(state: FilterState<Key>, items: readonly FilterItem<Key>[]) =>
  !!(state.machine || state.merchant || (periodText(state) && !isTimeDisabled(items))) ||
  Object.values<string[]>(state.codes).some((codes) => codes.length > 0)

/** What "重置" gives where a list names no initial state: nothing chosen but the quick time. */
export function cleared<Key extends string>({ codes, timeStatus }: FilterState<Key>): FilterState<Key> {
  const none = Object.keys(codes).map((key) => [key, []])
  return { codes: Object.fromEntries(none), timeStatus }
}
