/*
 * Checks the statistics tab by its visible figures and by the queries it sends. openReport starts
 * the app on one of the reports; a test then filters, sorts or changes the period, and either
 * reads the cards or catches the request body with nextQuery. Failures and late replies are staged
 * with page.route and app.hold, which have to be in place before the action that sends the call.
 * Ranking is judged from the numbers within the cards, so the tests need no fixed amounts.
 */
import dayjs from 'dayjs'
import { type App, expect, test } from '../walk'

const HEAD_OFFICE = '云栖智售总部'
/**
 * Accepts 1,234.50 but neither 0.50 nor "--", so a match means that a real, non-zero amount has
 * arrived.
 */
const AMOUNT = /^[1-9][\d,]*\.\d\d$/

const tabs = (app: App) => app.screen.getByRole('tab')
const figure = (app: App, name: string) => app.screen.locator('dl', { hasText: name }).getByRole('definition')
/**
 * Sees only requests sent after it was called: start it before the tap, keep the promise, and
 * await it afterwards.
 */
const nextQuery = async (app: App, path: string) => (await app.page.waitForRequest(`**/${path}`)).postDataJSON()
const scrollToEnd = (app: App) => app.screen.locator('.qmv-list-end').scrollIntoViewIfNeeded()

async function openReport(app: App, name: string, organization?: string) {
  await app.startOn('/pages/statistics/statistics', organization ? 2 : 1, organization)
  await app.tab(name).click()
}

/**
 * The sort button bears the title of the current order, so it is found by its ending, whichever
 * order is set.
 */
async function sortBy(app: App, title: string) {
  await app.tap(/[升降]序$/)
  await app.option(title).click()
}

/** The first rows stand in that order of the figure that the pattern finds in them. */
async function expectRanked(app: App, pattern: RegExp, direction: 'asc' | 'desc') {
  // Rows are replaced while a query runs, so reading and comparing are repeated together until one
  // reading fits.
  await expect(async () => {
    const values = (await app.cards.allTextContents()).map((text) => Number(text.match(pattern)?.[1]))
    // Needs two positive values, because 0, 0, 5 would count as sorted while proving nothing. A
    // card without the figure gives NaN and is not counted.
    expect(values.filter((value) => value > 0).length).toBeGreaterThan(1)
    expect(values).toEqual(values.toSorted((a, b) => (direction === 'asc' ? a - b : b - a)))
  }).toPass()
}

test('the overview shows a period against the one before, and its chart zooms', async ({ app, page }) => {
  await openReport(app, '数据总览')
  await expect(figure(app, '总销售额(元)')).toHaveText(AMOUNT)
  await expect(figure(app, '订单量')).toHaveText(/^[1-9]\d*$/)
  await expect(figure(app, '微信消费人数')).toHaveText(/^[1-9]\d*$/)
  // The explanation belongs to a comparison, which appears only after 昨日 is chosen.
  await expect(app.button('对比说明')).toBeHidden()

  await app.tap('昨日')
  await expect(app.text(/^\d+\.\d\d%$/)).toBeVisible()
  await app.tap('对比说明')
  await expect(app.text('同比前一日')).toBeVisible()

  // A whole day has 24 hours, of which the first fifth lies outside the window at first.
  const chart = app.screen.getByRole('img', { name: '销售图表' })
  await expect(chart.getByText('12:00')).toBeVisible()
  await expect(chart.getByText('00:00')).toBeHidden()
  const box = await chart.boundingBox()
  // Playwright's own touchscreen can only tap, so a gesture with two fingers goes through the
  // DevTools protocol, which ties this test to Chromium.
  const finger = await page.context().newCDPSession(page)
  // The fingers lie either side of x = 195: a gap of 150 puts them at 345 and 45. The ids follow
  // the index, so each finger keeps its identity from one event to the next.
  const touches = (gap: number) => [195 + gap, 195 - gap].map((x, id) => ({ id, x, y: (box?.y ?? 0) + 150 }))
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: touches(150) })
  // The last gap sent is 30, so the fingers close from 300 to 60 pixels apart, which widens the
  // visible window until it includes 00:00.
  for (let gap = 140; gap > 20; gap -= 10)
    await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: touches(gap) })
  // An empty list of points means that both fingers have been lifted.
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await expect(chart.locator('svg').getByText('00:00')).toBeVisible()

  await app.tap(/ 至 /)
  await expect(app.dialog.getByRole('gridcell', { name: '当天' })).toHaveText(/^\d+当天$/)
  // Going back closes the calendar without applying anything, so 昨日 stays pressed.
  await page.goBack()
  await expect(app.dialog).toBeHidden()
  await expect(app.button('昨日')).toHaveAttribute('aria-pressed', 'true')

  await app.tap(/ 至 /)
  // In the month before, days 20 to 26 are past whatever today's date is.
  await app.dialog.locator('.van-calendar__header-subtitle .van-icon-arrow-left').click()
  for (const day of [/^20$/, /^26$/]) await app.dialog.getByRole('gridcell').filter({ hasText: day }).click()
  await app.answer('确定')
  await expect(app.button(/-20 至 .*-26$/)).toBeVisible()
  // A day between the two ends appears on the axis: over several days the chart counts in days,
  // not hours.
  await expect(chart.getByText(/-21$/)).toBeVisible()
})

test('figures that failed read "--" and can be tried again; a late reply changes nothing', async ({ app, page }) => {
  await app.logIn(1)
  // The two aborts are shared by both addresses, so one figure query and one chart query can fail
  // while the other figures load.
  await page.route(/getFirstDataStatistics$|getLineChart/, (route) => route.abort(), { times: 2 })
  await app.openTab('数据')
  await expect(figure(app, '微信消费人数')).toHaveText(/\d/)
  await expect(app.button('加载失败，点击重试')).toBeVisible()
  await expect(figure(app, '总销售额(元)')).toHaveText('--')
  await app.tap('加载失败，点击重试')
  await page.route('**/assets/chartParts*', (route) => route.abort(), { times: 1 })
  // First the chart's points had failed; now they come, and its code doesn't.
  await Promise.all([page.waitForEvent('requestfailed'), app.tap('重试')])
  await app.tap('重试')
  await expect(figure(app, '总销售额(元)')).toHaveText(AMOUNT)
  await expect(app.text('销售金额')).toBeVisible()
  // Kept for comparison: the reply for 昨日 must not replace this value, however late it comes.
  const today = await figure(app, '总销售额(元)').innerText()

  const release = await app.hold(/getFirstDataStatistics$/, () => app.tap('昨日'))
  // Playwright asks the route added last first, so the coming query for 今日 passes while the
  // earlier one stays held.
  await page.route(/getFirstDataStatistics$/, (route) => route.continue())
  await expect(figure(app, '总销售额(元)')).toHaveText('--')
  await app.tap('今日')
  await expect(figure(app, '总销售额(元)')).toHaveText(today)
  // The listener has to exist before the release, or the reply could finish unnoticed and the wait
  // would never end.
  const late = page.waitForEvent('requestfinished', (request) => request.url().endsWith('getFirstDataStatistics'))
  release()
  await late
  await app.openTab('首页')
  await app.openTab('数据')
  // By now the late reply has arrived, so a figure that had accepted it would differ from `today`.
  await expect(figure(app, '总销售额(元)')).toHaveText(today)
})

test('goods are filtered and sorted, and a name without sales finds nothing', async ({ app }) => {
  await openReport(app, '商品数据', HEAD_OFFICE)
  await expectRanked(app, /销售(\d+)\(件\)/, 'desc')
  await sortBy(app, '销售金额(元)升序')
  await expectRanked(app, /销售([\d.]+)\(元\)/, 'asc')

  await app.field('商品分类').click()
  await app.dialog.getByText('零食').click()
  await expect(app.dialog.getByText('膨化食品')).toBeVisible()
  await app.answer('确定')
  await expect(app.field('商品分类')).toHaveValue('零食/膨化食品')
  await expect(app.cards.first()).toContainText('商品分类: 零食/膨化食品')
  // No card may lack the category; looking at the first card alone would miss a stray one further
  // down.
  await expect(app.cards.filter({ hasNotText: '膨化食品' })).toHaveCount(0)

  // The spaces must not count: the same text finds the cola once the category is cleared. Until
  // then both filters apply together, and nothing matches.
  await app.field('商品名称').fill(' 可乐 ')
  await app.tap('搜索')
  await expect(app.text('暂无数据')).toBeVisible()
  await app.tap('清除分类')
  // A list with one pattern demands exactly one card.
  await expect(app.cards).toHaveText([/泡泡岛经典可乐330ml/])
  await app.tap('查看图片')
  await expect(app.page.locator('.van-image-preview img').first()).toBeVisible()
})

test('figures of eight digits stay within their card', async ({ app, page }) => {
  // The real reply is fetched and only two fields are overwritten, so the other parts of each row
  // stay as the server sent them.
  await page.route('**/getMachineSalePagesToApp', async (route) => {
    const reply = await (await route.fetch()).json()
    for (const row of reply.data.records) Object.assign(row, { saleAmount: 47514000.5, perOrderPrice: 18123456.25 })
    await route.fulfill({ json: reply })
  })
  await page.setViewportSize({ width: 320, height: 568 })
  await openReport(app, '货柜数据')
  await expect(app.cards.first()).toContainText('销售47514000.50(元)')
  const figures = app.cards.first().locator('.figures')
  // Content wider than its box makes scrollWidth exceed clientWidth; zero means that nothing
  // sticks out.
  expect(await figures.evaluate((line) => line.scrollWidth - line.clientWidth)).toBe(0)
})

test('a failed page keeps the rows; filter, rows and place outlast a visit to another tab', async ({ app, page }) => {
  await openReport(app, '商品数据', HEAD_OFFICE)
  await app.field('商品条形码').fill('699')
  await app.tap('昨日')
  await expect(app.cards.first()).toBeVisible()
  // Typed but never searched. The query for page 2 must repeat the last search, so it carries the
  // barcode and an empty brand.
  await app.field('商品品牌').fill('还没搜索')

  await page.route('**/getSkuSalePagesToApp', (route) => route.abort(), { times: 1 })
  await scrollToEnd(app)
  await expect(app.button('加载失败，点击重试')).toBeVisible()
  await expect(app.text('20')).toBeVisible()
  const second = nextQuery(app, 'getSkuSalePagesToApp')
  await app.tap('加载失败，点击重试')
  expect(await second).toMatchObject({ pageNum: 2, barcode: '699', skuBrand: '' })
  // The first page ends at rank 20, so rank 21 is the first row of the second page and proves that
  // the retry added to the list.
  const row = app.cards.filter({ has: page.locator('.rank', { hasText: /^21$/ }) })
  await expect(row).toBeInViewport()

  await app.openTab('首页')
  await app.openTab('数据')
  // Seeing the same row without scrolling shows that both the rows and the scroll position were
  // kept.
  await expect(row).toBeInViewport()
  await expect(app.field('商品条形码')).toHaveValue('699')
  await expect(app.button('昨日')).toHaveAttribute('aria-pressed', 'true')
})

test('"今日" is the new day on a phone that was left on over midnight', async ({ app, page }) => {
  await openReport(app, '货柜数据')
  await expect(app.cards.first()).toBeVisible()
  // Local midnight of the coming day; the phone is woken seven hours later, yet the query must
  // start at midnight, not at 07:00.
  const tomorrow = dayjs().add(1, 'day').startOf('day')
  // Only the date jumps, while timers run on as before, so the new day is not noticed through a
  // timer that fires early.
  await page.clock.setSystemTime(tomorrow.add(7, 'hour').toDate())
  const query = nextQuery(app, 'getMachineSalePagesToApp')
  await app.leaveAndReturn()
  expect(await query).toMatchObject({ startTime: tomorrow.valueOf() })
  await expect(app.button(/ 至 /)).toContainText(tomorrow.format('YYYY-MM-DD'))
})

test('a merchant ranks cabinets by line group, and an emptied field means all groups', async ({ app }) => {
  // Listening starts before the tap because Promise.all takes its entries in order; `[0]` is the
  // body of the request.
  const search = async () => (await Promise.all([nextQuery(app, 'getMachineSalePagesToApp'), app.tap('搜索')]))[0]
  await openReport(app, '货柜数据')
  await expect(tabs(app)).toHaveText(['数据总览', '商品数据', '货柜数据', '毛利数据'])
  await expect(app.field('所属商户')).toBeHidden()
  await expectRanked(app, /销售([\d.]+)\(元\)/, 'desc')
  await app.cards.first().click()
  await app.cards.nth(1).click()
  // The name shows in one card only, the second: opening a card closes the one opened before.
  await expect(app.cards.getByText('晨光便利')).toHaveCount(1)
  await expect(app.cards.nth(1)).toContainText('晨光便利')

  await app.field('线路分组').click()
  await app.option('城西线').click()
  expect(await search()).toMatchObject({ machineLineGroupId: 20001 })
  // The group is entered a second time by keyboard. Enter must turn the typed name into the same
  // id that a tap on the option gave.
  await app.field('线路分组').fill('')
  await app.field('线路分组').fill('城西线')
  const entered = nextQuery(app, 'getMachineSalePagesToApp')
  await app.field('线路分组').press('Enter')
  expect(await entered).toMatchObject({ machineLineGroupId: 20001 })
  await app.field('线路分组').fill('')
  await app.field('线路分组').blur()
  // An emptied field must not keep the old id 20001, which would go on filtering unseen.
  expect(await search()).toMatchObject({ machineLineGroupId: '' })

  await app.field('货柜编码').fill('QM2000001')
  await sortBy(app, '销售金额(元)升序')
  await app.tap('销售商品数据')
  // The goods view starts with its own empty filter and does not take over the code typed for the
  // cabinets.
  await expect(app.field('货柜编码')).toHaveValue('')
  await expectRanked(app, /销售(\d+)\(件\)/, 'desc')
  await app.tap('销售金额数据')
  // Back in the cabinet view the ascending order is gone, but the cabinet code still narrows the
  // list to one card.
  await expect(app.button('销售金额(元)降序')).toBeVisible()
  await expect(app.cards).toHaveText([/货柜编码：QM2000001/])
})

test('an organization ranks its merchants; a change of organization starts the tab anew', async ({ app }) => {
  await openReport(app, '商户数据', HEAD_OFFICE)
  await expect(tabs(app)).toHaveText(['数据总览', '商品数据', '货柜数据', '商户数据'])
  await expect(app.cards).toHaveCount(2)

  await app.field('所属商户').fill('滨江')
  await expect(app.screen.getByRole('option')).toHaveText(['滨江鲜食'])
  // The field is left with part of a name and no option tapped; the search must still settle on
  // the one merchant that fits.
  await app.field('所属商户').blur()
  await app.tap('搜索')
  await expect(app.cards).toHaveText([/滨江鲜食.*订单数量: \d+.*客单价\d+\.\d\d\(元\)/])
  await app.field('所属商户').fill('')
  await app.option('西湖便利').click()
  await app.tap('搜索')
  await expect(app.cards).toHaveText([/西湖便利/])

  await app.openTab('首页')
  await app.text(HEAD_OFFICE).click()
  await app.text('青禾校园店').click()
  await app.openTab('数据')
  // The last tab was 商户数据 for the organization, so 毛利数据 shows that the tabs were built again for
  // the merchant.
  await expect(tabs(app).last()).toHaveText('毛利数据')
  await expect(figure(app, '总销售额(元)')).toHaveText(AMOUNT)
})

test('margins are shown by month, and a month without any says why', async ({ app }) => {
  const HINT = '该月份未设置商品成本价，不存在销售毛利数据。'
  await openReport(app, '毛利数据')
  await app.tap('上月')
  await expectRanked(app, /毛利([\d.]+)\(元\)/, 'desc')
  await sortBy(app, '销售数量(件)升序')
  await expectRanked(app, /销售(\d+)\(件\)/, 'asc')

  await app.field('商品ID').fill('1')
  await app.tap('搜索')
  await expect(app.text('暂无数据')).toBeVisible()
  // This reads the toasts once without waiting, so it must come after the empty list has appeared.
  // Here the ID causes the emptiness, not the month, and the hint would be wrong.
  expect(await app.toast.allTextContents()).not.toContain(HINT)

  // Counted from last month, the one selected above: in January that is December of the old year,
  // and the result is the year before that one.
  const yearBefore = `${dayjs().subtract(1, 'month').year() - 1}年`
  // With the ID removed, an empty list can be due only to the month, which is when the hint is
  // due.
  await app.field('商品ID').fill('')
  await app.tap(/^\d{4}年\d\d月$/)
  await app.dialog.getByText(yearBefore).click()
  await app.answer('确定')
  await expect(app.button(/^\d{4}年\d\d月$/)).toContainText(yearBefore)
  await app.expectToast(HINT)
})
