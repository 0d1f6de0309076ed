/*
 * Drives the home tab in a browser, checking its figures, pull-down hint, refresh, entries, rights
 * and analytics. A test logs in through the app fixture, which also taps, pulls down and leaves
 * for the background, while page.route puts canned or failing replies in place of single calls.
 * Where several routes match a call, Playwright uses the one registered last, so a later answer
 * overrides an earlier one until it is unrouted. What must not miss an early event, such as a
 * listener, an overheard channel or a fixed clock, is set up before the login or step that causes
 * it.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../walk'
import { answer, cell, overhear, tip, visit } from './homeWalk'

/**
 * The refusal lies in the body only: fulfill without a status replies with HTTP 200, so the app
 * has to judge by code 500. The route stays until it is unrouted.
 */
const fail = (page: Page, path: string | RegExp) =>
  page.route(path, (route) => route.fulfill({ json: { code: 500, message: '服务繁忙' } }))
/**
 * The average follows from the fixed count of 2 orders, so 1234.5 gives 617.25.
 */
const sales = (saleTotalAmount: number) => ({
  saleTotalAmount,
  saleOrderTotalNum: 2,
  perOrderAmount: saleTotalAmount / 2,
})

test('the pull-down hint stays away once it is understood', async ({ app, page }) => {
  await app.logIn(1)
  await expect(app.text('下拉刷新页面，获取最新数据')).toBeVisible()
  await app.tap('我知道了')
  await expect(app.button('我知道了')).toBeHidden()
  await page.reload()
  // Waiting for the loaded page first matters, as toBeHidden would also pass on a page that is
  // still empty.
  await expect(app.text('运营中心')).toBeVisible()
  await expect(app.button('我知道了')).toBeHidden()
})

test('the sales figures are those of the marked period, however late another reply comes', async ({ app, page }) => {
  await app.logIn(1)
  const figures = app.region('销售数据')
  // Needs digits in all three places, so a figure still reading "--" does not match.
  const numbers = /销售额\(元\)[\d,.]+订单量\(笔\)\d+平均客单价\(元\)[\d.]+$/
  await expect(figures).toHaveText(numbers)
  // allTextContents does not wait, hence the wait for real numbers just above.
  const today = await figures.getByRole('strong').allTextContents()

  // The call for the month stays unanswered until release() is called. The canned 1234.5 is
  // registered after that call was caught, so it serves the call for yesterday.
  const release = await app.hold('**/getFirstDataStatisticsByApp', () => app.tap('本月'))
  await expect(cell(app, '本月销售额(元)')).toContainText('--')
  await answer(page, 'getFirstDataStatisticsByApp', sales(1234.5))
  await app.tap('昨日')
  await expect(figures).toContainText('昨日销售额(元)1,234.50订单量(笔)2平均客单价(元)617.25')

  // The wait is set up before the release, otherwise the event could pass unseen.
  const late = page.waitForEvent('requestfinished', (request) => request.url().endsWith('ByApp'))
  release()
  await late
  await expect(app.button('昨日')).toHaveAttribute('aria-pressed', 'true')
  await expect(figures).toContainText('昨日销售额(元)1,234.50')

  // Drops the canned figures, so that the month and today are read from the back end again.
  await page.unrouteAll()
  await app.tap('本月')
  await expect(figures).toHaveText(numbers)
  await app.tap('今日')
  await expect(figures.getByRole('strong')).toHaveText(today)
})

test('a figure whose call failed reads "--", and keeps its number once it has one', async ({ app, page }) => {
  const calls = /ByApp|getHomePage|ComplaintTotalNum|getTodoItemList/
  const figures = ['今日销售额(元)', '货柜总数', '客诉订单'].map((text) => cell(app, text).getByRole('strong'))
  await fail(page, calls)
  await app.logIn(1)
  await app.expectToast('服务繁忙')
  // This count comes from none of the four refused calls and so has its number while its
  // neighbours read "--".
  await expect(cell(app, '异常订单')).toHaveText(/^异常订单\d+$/)
  for (const figure of figures) await expect(figure).toHaveText('--')
  await expect(cell(app, '待办事项')).toContainText('加载失败')

  await page.unroute(calls)
  await answer(page, 'getTodoItemList', [])
  await app.pullToRefresh()
  await expect(cell(app, '待办事项')).toContainText('暂无待办事项')
  for (const figure of figures) await expect(figure).toHaveText(/\d/)

  // The same calls fail again, now with numbers on show: the to-do list reports the failure, but
  // the figures must not fall back to "--".
  await fail(page, calls)
  await app.leaveAndReturn()
  await expect(cell(app, '待办事项')).toContainText('加载失败')
  for (const figure of figures) await expect(figure).toHaveText(/\d/)
})

test('a pull-down says "刷新成功" only when no call was refused, however silently', async ({ app, page }) => {
  const pull = async (outcome: string) => expect((await app.pullAndRead()).at(-1)).toBe(outcome)
  await app.logIn(1)
  await pull('刷新成功')
  // For the to-dos, as for any list, 201 only says that there are none.
  for (const [path, code] of Object.entries({ getHomePage: 201, 'capitalRisk/query': 201, getTodoItemList: 59998 })) {
    // Clears the route of the round before, so that one call alone is refused in each round.
    await page.unrouteAll()
    // The reply carries a code but no message, so there is no text of the server's to show and the
    // refusal must be noticed by its code.
    await page.route(`**/${path}`, (route) => route.fulfill({ json: { code } }))
    await pull('刷新失败')
  }
  await expect(cell(app, '待办事项')).toContainText('加载失败')
})

test('it reloads after the background, not after a page; over midnight "今日" is the new day', async ({
  app,
  page,
}) => {
  const starts: number[] = []
  // Notes the start of the period that each sales call asks for, which gives both the number of
  // loads and the day they were for.
  page.on('request', (request) => request.url().endsWith('ByApp') && starts.push(request.postDataJSON().startTime))
  // Fixes what Date tells while timers run on. One minute before midnight in +08:00 makes the next
  // return fall on a new day.
  await page.clock.setFixedTime('2030-12-31T23:59:00+08:00')
  await answer(page, 'getFirstDataStatisticsByApp', sales(88))
  await app.logIn(1)
  await expect(cell(app, '今日销售额(元)')).toContainText('88.00')
  await app.tap('备货单')
  await visit(app, '备货单')

  await page.clock.setFixedTime('2031-01-01T07:00:00+08:00')
  // With the new day's call refused, "--" proves that the 88.00 of the old day is not left
  // standing under "今日".
  await fail(page, '**/getFirstDataStatisticsByApp')
  await app.tap('理货记录')
  await app.expectTitle('理货记录')
  await app.leaveAndReturn()
  await visit(app, '理货记录')
  await app.expectToast('服务繁忙')
  await expect(cell(app, '今日销售额(元)')).toContainText('--')
  // Two loads in all, the login and the return from the background; opening 备货单 and coming back
  // added none. Both start at midnight in +08:00, one day apart.
  expect(starts).toEqual([Date.parse('2030-12-31T00:00+08:00'), Date.parse('2031-01-01T00:00+08:00')])
})

test('nothing of the former organization stands under the new name', async ({ app, page }) => {
  // A negative balance is worded as a debt without the sign: -12.5 becomes 欠费12.50元.
  await answer(page, 'rechargeAccount/query', { hasAuth: true, balance: -12.5, warningLimit: 0 })
  await app.logIn(2, '滨江鲜食')
  await expect(tip(app, '储值账户余额告警')).toContainText('储值账户已欠费12.50元，请尽快前往网页版续费以免影响使用')
  await app.answer('关闭')
  await expect(cell(app, '货柜总数')).toHaveText('货柜总数84')
  await expect(app.button('扫码配货')).toBeVisible()

  // Both calls fail after the switch, so a sales figure or balance tip still on show could only be
  // that of the former organization.
  await fail(page, /ByApp|rechargeAccount/)
  await answer(page, 'workerOrderNew/notify', true)
  await app.tap('滨江鲜食')
  await app.text('青禾校园店').click()
  // The list is exact, so a balance tip left over would fail it.
  await expect(app.dialog.getByRole('heading')).toHaveText(['待办事项通知', '工单待处理提醒'])
  await expect(cell(app, '货柜总数')).toHaveText('货柜总数24')
  await expect(cell(app, '今日销售额(元)')).toContainText('--')
  await expect(app.button('扫码理货')).toBeVisible()
})

test('a count opens its tab and leaves it the filter', async ({ app, page }) => {
  const events = await overhear(page, 'analytics')
  // The tabs spend a hand-over at once, so it is caught as it is stored.
  const written: string[] = []
  await page.exposeFunction('noteStored', (text: string) => written.push(text))
  await page.addInitScript(() => {
    // The original setItem is kept and called with the same this, so storage still works and the
    // text is merely noted on its way. The filter takes texts in which a key ending in From holds
    // "index".
    const { setItem } = Storage.prototype
    Storage.prototype.setItem = function (key, text) {
      if (text.includes('From":"index"')) Reflect.get(window, 'noteStored')(text)
      setItem.call(this, key, text)
    }
  })
  await app.logIn(1)
  await cell(app, '未支付订单').click()
  await expect(app.tabBar.getByRole('button', { name: '订单' })).toHaveAttribute('aria-current', 'page')
  await app.openTab('首页')
  await app.tap(/^已锁\d+台$/)
  await expect(app.tabBar.getByRole('button', { name: '货柜' })).toHaveAttribute('aria-current', 'page')

  expect(written.map((text) => JSON.parse(text))).toMatchObject([
    { orderTabType: 'unPayedOrder' },
    { tabType: 'allTab', searchKey: 'machineWorkStatus' },
  ])
  for (const text of ['未支付订单', '已锁'])
    expect(events).toContainEqual(expect.objectContaining({ event: '首页数据大盘', label: { [text]: text } }))
  const views = ['首页', '订单', '首页', '货柜'].flatMap((tab) =>
    ['onPageBegin', 'onPageEnd'].map((call) => ({ call, page: `导航页-${tab}` })),
  )
  // The four tabs give eight events, a begin and an end for each. The last end is cut off because
  // 货柜 is still open, which leaves seven.
  await expect.poll(() => events.filter((event) => 'page' in event)).toEqual(views.slice(0, -1))
})

test('each entry opens its page', async ({ app }) => {
  await app.logIn(1)
  const entries = [
    ['扫码配货', '扫码', '?from=replenish&type=1&isStock=1'],
    ['扫码盘点', '扫码', '?from=replenish&type=2&isStock=1'],
    ['备货单', '备货单'],
    ['理货记录', '理货记录'],
    ['商品库', '商品库'],
    ['商品模板', '商品模版', '?from=index'],
    ['库存管理', '库存管理'],
    ['断品预警', '断品预警'],
    ['商品建模', '商品建模'],
    ['货柜激活', '扫码', '?from=active'],
    ['财务管理', '财务管理'],
    ['售后工单', '售后工单'],
    ['临期预警', '临期预警'],
    ['货柜检测', '货柜编码'],
    ['物料改造', '改造列表'],
    ['运营策略', '运营策略'],
    ['价格白名单', '价格白名单'],
    ['待办事项', '待办事项'],
    ['消息', '消息列表'],
    ['客服', '联系客服'],
  ] as const
  // Pairs without a third part give an undefined query, and visit then checks the title alone. It
  // also goes back, so the next entry is again found on the home tab.
  for (const [text, title, query] of entries) {
    await app.text(text).click()
    await visit(app, title, query)
  }
})

test('staff see what their rights give, no refusal, and no way into a tab that they lack', async ({ app, page }) => {
  // Holds promises, because a body is read asynchronously; they are awaited together at the end.
  const codes: Promise<number>[] = []
  page.on('response', (reply) => {
    if (reply.url().includes('/api-merchant')) codes.push(reply.json().then(({ code }) => code))
  })
  await app.logIn(3)
  await expect(app.region('快捷操作').getByRole('button')).toHaveText(['扫码配货', '扫码盘点', '备货单', '理货记录'])
  await expect(app.region('运营中心').getByRole('button')).toHaveText([/^库存管理\d+$/])
  await expect(app.screen.getByText(/销售额|客诉订单|待办事项|客服/)).toHaveCount(0)

  await expect(
    app
      .region('货柜数据')
      .getByRole('button', { name: /^未激活/ })
      .locator('.van-icon'),
  ).toHaveCount(0)
  await cell(app, '货柜总数').click()
  // Set up before the pull, so that the reply can not slip by. Waiting for it also gives the tap
  // on 货柜总数 time to show that it led nowhere.
  const lastReply = page.waitForResponse('**/capitalRisk/query')
  await app.pullToRefresh()
  await lastReply
  expect(page.url()).toContain('/pages/index/index')
  // A set of just 200 means that no merchant call was refused, even one whose refusal was not
  // shown.
  expect(new Set(await Promise.all(codes))).toEqual(new Set([200]))
})

test('analytics starts only once the agreements are accepted', async ({ app, page }) => {
  const events = await overhear(page, 'analytics')
  await page.goto('/')
  await expect(app.button('登录')).toBeVisible()
  // The login button is awaited first, so the empty list is read once the app has started.
  expect(events).toEqual([])
  await app.logInByHand(1)
  await expect.poll(() => events.slice(0, 2)).toMatchObject([{ call: 'init' }, { call: 'onPageBegin' }])
})
