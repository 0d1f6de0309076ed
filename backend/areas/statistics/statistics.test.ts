/*
 * Checks that the sales figures agree with each other rather than with fixed amounts: the chart
 * and the rankings must add up to the overview, and its ratio must follow from two overviews. The
 * last test covers who is turned away. All of it depends on the clock set below, because periods
 * that reach today are cut off or compared differently.
 */
import dayjs from 'dayjs'
import { afterAll, expect, test, vi } from 'vitest'
import { apiConfig } from '../../http'
import { signIn } from '../../testing'

// Fake timers are not switched on, so only the date is mocked and real timers go on running. The
// afternoon hour leaves part of the last day still to come.
vi.setSystemTime(new Date('2026-05-20 15:00'))
afterAll(() => vi.useRealTimers())

/**
 * Signs in once and returns a function for many requests. The large page size puts all rows on one
 * page, without which the sums would miss some.
 */
async function reporterOf(mobile: string, organizationId: number) {
  const { post } = await signIn(mobile, organizationId)
  return (path: string, body: object) => post(apiConfig.reporter + path, { pageSize: 9999, ...body })
}

/**
 * Carries both forms of a period, since the chart reads dates and the other reports read the two
 * times.
 */
const days = (first: string, last: string) => ({
  startTime: dayjs(first).valueOf(),
  endTime: dayjs(`${last} 23:59:59`).valueOf(),
  dates: [first, last],
})
/**
 * Rounding to cents removes the noise of adding fractions: 0.1 + 0.2 gives 0.3 again.
 */
const total = (rows: Record<string, number>[], field: string) =>
  Number(rows.reduce((sum, row) => sum + Number(row[field]), 0).toFixed(2))

const OVERVIEW = '/reporter/getFirstDataStatistics'
const MERCHANTS = '/reporter/getMerchantSalePageToApp'
const MARGINS = '/report/getMerchantCostMonthReport'

// The first period is a single day and is charted by the hour, the second spans 40 days and is
// charted by the day.
test.each([
  ['2026-05-20', '2026-05-20'],
  ['2026-04-10', '2026-05-19'],
])('from %s to %s the chart and every ranking add up to the overview', async (first, last) => {
  const ask = await reporterOf('13800000002', 1200)
  const period = days(first, last)
  const { saleTotalAmount, saleOrderTotalNum } = (await ask(OVERVIEW, period)).data
  // Keeps the comparisons below from passing with nothing but zeros.
  expect(saleTotalAmount).toBeGreaterThan(0)

  // The rankings by goods have no third entry: one order can hold several goods, so their counts
  // do not add up to the number of orders.
  for (const [path, amount, count] of [
    ['/reporter/getLineChartStatisticsByApp', 'saleAmount', 'saleOrderNum'],
    ['/reporter/getMachineSalePagesToApp', 'saleAmount', 'orderNum'],
    [MERCHANTS, 'saleAmount', 'orderNum'],
    ['/reporter/getSkuSalePagesToApp', 'saleAmount'],
    ['/reporter/getMachineSaleSkuPageToApp', 'skuSaleAmount'],
    ['/reporter/getMerchantSkuSalePageToApp', 'skuSaleAmount'],
  ] as const) {
    const { data } = await ask(path, { ...period, sortFiled: amount })
    // The chart answers with a plain list, the rankings with a page that has records.
    const rows = data.records ?? data
    expect(total(rows, amount), path).toBe(saleTotalAmount)
    if (count) expect(total(rows, count), path).toBe(saleOrderTotalNum)
  }
})

// The last case tells the two rules apart: 1 to 20 May is compared with 1 to 20 April, not with
// the 20 days just before.
test.each([
  ['a day', days('2026-05-19', '2026-05-19'), days('2026-05-18', '2026-05-18')],
  ['a week', days('2026-05-13', '2026-05-19'), days('2026-05-06', '2026-05-12')],
  ['the month so far', days('2026-05-01', '2026-05-20'), days('2026-04-01', '2026-04-20')],
])('%s is compared with the same length of time before', async (_, period, former) => {
  const ask = await reporterOf('13800000001', 2000)
  const [now, before] = [(await ask(OVERVIEW, period)).data, (await ask(OVERVIEW, former)).data]
  // The amounts here are already in yuan and the ratio is rounded, so they are compared to one
  // decimal.
  expect(now.ratio).toBeCloseTo((now.saleTotalAmount / before.saleTotalAmount - 1) * 100, 1)
})

test.each([
  ['staff without the right', OVERVIEW, '13800000003', 2030],
  ['a merchant', MERCHANTS, '13800000001', 2000],
  ['an organization', MARGINS, '13800000002', 1200],
])('%s is refused %s', async (_, path, ...who) => {
  // An empty body is enough, because the refusal comes before the query is read.
  expect(await (await reporterOf(...who))(path, {})).toMatchObject({ code: 403 })
})
