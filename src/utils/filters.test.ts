/*
 * Checks how a filter state becomes a date range, how its tags look, and how taps and clearing
 * change it. The tests share one row of tags and one list of sections, and build each state from
 * an empty one.
 */
import { afterEach, describe, expect, test, vi } from 'vitest'
import type { DateRange } from './dates'
import {
  cleared,
  type FilterItem,
  type FilterState,
  type FilterTag,
  isFiltering,
  periodOf,
  tagLook,
  toggled,
  withTagToggled,
} from './filters'

type Key = 'way' | 'status'

const dates: DateRange = ['2024-03-01', '2024-03-15']
const merchant = { merchantId: 7, merchantName: '西湖便利' }
/**
 * The spread is shallow: a given `codes` replaces both lists, which is why `ways` supplies an
 * empty `status` as well.
 */
const stateOf = (fields: Partial<FilterState<Key>> = {}): FilterState<Key> => ({
  codes: { way: [], status: [] },
  ...fields,
})
const ways = (...way: string[]) => ({ codes: { way, status: [] } })

const auto = { type: 'text', text: '自动', key: 'way', value: 'AUTO' } as const
/**
 * One tag can stand for several codes.
 */
const manual = { type: 'text', text: '手动', key: 'way', value: ['M1', 'M2'] } as const
const open = { type: 'text', text: '进行中', key: 'status', value: 'OPEN' } as const
const ended = { type: 'text', text: '已结束', key: 'status', value: 'ENDED' } as const
/**
 * The order matters: codes chosen by tapping come out in the order of this row.
 */
const tags: FilterTag<Key>[] = [{ type: 'time' }, auto, manual, open, ended]
/**
 * `way` takes several choices, `status` just one, so both rules can be tried on the same state.
 */
const items: FilterItem<Key>[] = [
  { key: 'time', title: '日期' },
  { key: 'way', title: '方式', options: undefined, multiple: true },
  { key: 'status', title: '状态', options: undefined },
]

describe('periods', () => {
  afterEach(() => vi.useRealTimers())

  // Both ends count: 28 February to 5 March 2024 is seven days, with the 29th. A quick time wins
  // over `dates` given beside it.
  test.each([
    [{ timeStatus: '0' }, ['2024-03-04', '2024-03-04']],
    [{ timeStatus: '7', dates }, ['2024-02-28', '2024-03-05']],
    [{ timeStatus: '30' }, ['2024-02-05', '2024-03-05']],
    [{ dates }, dates],
    [{}, undefined],
  ] as const)('%j is %j', (period, range) => {
    // Half past midnight in China is still 4 March in UTC, so a range reckoned in UTC would end a
    // day early.
    vi.setSystemTime('2024-03-05T00:30:00+08:00')
    expect(periodOf(period)).toEqual(range)
  })

  test('today moves on at midnight', () => {
    const period = { timeStatus: '1' } as const
    vi.setSystemTime('2024-03-05T23:59:59+08:00')
    expect(periodOf(period)).toEqual(['2024-03-05', '2024-03-05'])
    vi.setSystemTime('2024-03-06T00:00:00+08:00')
    expect(periodOf(period)).toEqual(['2024-03-06', '2024-03-06'])
  })
})

// A tag with two codes is lit only when both are chosen, in whatever order and whatever else is
// chosen.
test.each<[FilterTag<Key>, Partial<FilterState<Key>>, string, boolean]>([
  [{ type: 'time' }, {}, '日期', false],
  [{ type: 'time' }, { dates }, '03.01-03.15', true],
  [{ type: 'time' }, { dates, timeStatus: '7' }, '最近7天', true],
  [{ type: 'quickTime', value: '0' }, { timeStatus: '0' }, '昨日', true],
  [{ type: 'quickTime', value: '30' }, { dates }, '最近30天', false],
  [{ type: 'organization' }, {}, '所属组织', false],
  [{ type: 'organization' }, { merchant }, '西湖便利', true],
  [manual, ways('M1', 'AUTO'), '手动', false],
  [manual, ways('M2', 'AUTO', 'M1'), '手动', true],
])('the tag %j under %j reads %s, lit: %s', (tag, fields, text, active) => {
  expect(tagLook(tag, stateOf(fields), items)).toMatchObject({ text, active })
})

test('a disabled date section greys the date tag and does not count as a filter', () => {
  const state = stateOf({ timeStatus: '1' })
  const disabled: FilterItem<Key>[] = [{ key: 'time', title: '日期', disabled: true }]
  expect(tagLook({ type: 'time' }, state, disabled)).toEqual({ text: '今日', active: false, disabled: true })
  expect([isFiltering(state, items), isFiltering(state, disabled)]).toEqual([true, false])
})

// With M1 alone "手动" isn't lit, so a tap on "自动" leaves AUTO and drops M1. With M1 and M2 it is
// lit, and both stay behind AUTO.
test.each([
  ['lights in the order of the row', auto, ['M1', 'M2'], ['AUTO', 'M1', 'M2']],
  ['takes all its codes away', manual, ['M2', 'AUTO', 'M1'], ['AUTO']],
  ['completes a part of its codes', manual, ['M2'], ['M1', 'M2']],
  ['drops a code that no lit tag stands for', auto, ['M1'], ['AUTO']],
  ['replaces a single choice', ended, ['OPEN'], ['ENDED']],
  ['clears a single choice', open, ['OPEN'], []],
])('a tapped tag %s', (_, tag, before, after) => {
  // The merchant and the list that wasn't tapped must come through unchanged.
  const others = { way: ['kept'], status: ['kept'] }
  const state = stateOf({ merchant, codes: { ...others, [tag.key]: before } })
  expect(withTagToggled(state, tag, tags, items)).toEqual({ merchant, codes: { ...others, [tag.key]: after } })
  // The state passed in still holds its own list; the change is in the returned one.
  expect(state.codes[tag.key]).toBe(before)
})

// With `multiple` a new code goes to the end, and unlisted ones stay. A single choice can be
// tapped away only under `isCancel`.
test.each([
  [['B', 'unlisted'], { multiple: true }, ['B', 'unlisted', 'A']],
  [['A', 'B'], { multiple: true }, ['B']],
  [['B'], {}, ['A']],
  [['A'], {}, ['A']],
  [['A'], { isCancel: true }, []],
])('a tap on A with %j chosen under %j leaves %j', (chosen, rule, after) => {
  expect(toggled(chosen, 'A', rule)).toEqual(after)
})

// Each field is enough by itself, even a machine with an empty name. A quick time isn't among
// them, since clearing leaves it in place.
test.each([{ merchant }, { machine: { machineCode: 'A1', machineName: '' } }, { dates }, ways('M1')])(
  '%j is a filter until it is cleared',
  (fields) => {
    expect(isFiltering(stateOf(fields), items)).toBe(true)
    expect(isFiltering(cleared(stateOf(fields)), items)).toBe(false)
  },
)

test('clearing keeps the quick time', () => {
  expect(cleared(stateOf({ timeStatus: '7', dates, ...ways('M1') }))).toEqual(stateOf({ timeStatus: '7' }))
})
