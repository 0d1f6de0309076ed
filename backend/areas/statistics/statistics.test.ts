// @vitest-environment node
import dayjs from 'dayjs'
import { afterAll, expect, test, vi } from 'vitest'
import { apiConfig, PASSWORD_GRANT } from '../../../src/utils/apiConfig'
import { createBackEnd } from '../../server'
import { CLIENT } from '../../tokens'
import { FIRST_PASSWORD } from '../../world'

vi.setSystemTime(new Date('2026-05-20 15:00'))
afterAll(() => vi.useRealTimers())

const backEnd = createBackEnd()

async function reporterOf(username: string, company: string, organization: string) {
  const post = async (path: string, headers: Record<string, string>, body: BodyInit) =>
    (await backEnd.request(path, { method: 'POST', headers, body })).json()
  const grant = new URLSearchParams({ username, password: FIRST_PASSWORD, grant_type: PASSWORD_GRANT })
  const { data } = await post(`${apiConfig.uaa}/oauth/token`, { Authorization: CLIENT }, grant)
  const headers = {
    Authorization: `Bearer ${data.access_token}`,
    'x-company-header': company,
    'x-organization-header': organization,
  }
  return (path: string, body: object) =>
    post(apiConfig.reporter + path, headers, JSON.stringify({ pageSize: 9999, ...body }))
}

const days = (first: string, last: string) => ({
  startTime: dayjs(first).valueOf(),
  endTime: dayjs(`${last} 23:59:59`).valueOf(),
  dates: [first, last],
})
const total = (rows: Record<string, number>[], field: string) =>
  Number(rows.reduce((sum, row) => sum + Number(row[field]), 0).toFixed(2))

const OVERVIEW = '/reporter/getFirstDataStatistics'
const MERCHANTS = '/reporter/getMerchantSalePageToApp'
const MARGINS = '/report/getMerchantCostMonthReport'

test.each([
  ['2026-05-20', '2026-05-20'],
  ['2026-04-10', '2026-05-19'],
])('from %s to %s the chart and every ranking add up to the overview', async (first, last) => {
  const ask = await reporterOf('13800000002', '12', '1200')
  const period = days(first, last)
  const { saleTotalAmount, saleOrderTotalNum } = (await ask(OVERVIEW, period)).data
  expect(saleTotalAmount).toBeGreaterThan(0)

  for (const [path, amount, count] of [
    ['/reporter/getLineChartStatisticsByApp', 'saleAmount', 'saleOrderNum'],
    ['/reporter/getMachineSalePagesToApp', 'saleAmount', 'orderNum'],
    [MERCHANTS, 'saleAmount', 'orderNum'],
    ['/reporter/getSkuSalePagesToApp', 'saleAmount'],
    ['/reporter/getMachineSaleSkuPageToApp', 'skuSaleAmount'],
    ['/reporter/getMerchantSkuSalePageToApp', 'skuSaleAmount'],
  ] as const) {
    const { data } = await ask(path, { ...period, sortFiled: amount })
    const rows = data.records ?? data
    expect(total(rows, amount), path).toBe(saleTotalAmount)
    if (count) expect(total(rows, count), path).toBe(saleOrderTotalNum)
  }
})

test.each([
  ['a day', days('2026-05-19', '2026-05-19'), days('2026-05-18', '2026-05-18')],
  ['a week', days('2026-05-13', '2026-05-19'), days('2026-05-06', '2026-05-12')],
  ['the month so far', days('2026-05-01', '2026-05-20'), days('2026-04-01', '2026-04-20')],
])('%s is compared with the same length of time before', async (_, period, former) => {
  const ask = await reporterOf('13800000001', '20', '2000')
  const [now, before] = [(await ask(OVERVIEW, period)).data, (await ask(OVERVIEW, former)).data]
  expect(now.ratio).toBeCloseTo((now.saleTotalAmount / before.saleTotalAmount - 1) * 100, 1)
})

test.each([
  ['staff without the right', OVERVIEW, '13800000003', '20', '2030'],
  ['a merchant', MERCHANTS, '13800000001', '20', '2000'],
  ['an organization', MARGINS, '13800000002', '12', '1200'],
])('%s is refused %s', async (_, path, ...who) => {
  expect(await (await reporterOf(...who))(path, {})).toMatchObject({ code: 403 })
})
