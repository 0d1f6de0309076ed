/*
 * Walks through the home page under several accounts and checks its figures, entries, tip sheet,
 * push and analytics. The helpers find parts by their text and replace replies through Playwright
 * routes, of which the newest match wins, so a test may lay one stub over another midway. Stubs
 * for the first load are set before the login; later ones reach only the calls that follow, such
 * as those of a refresh or a return from the background.
 */
import type { Page } from '@playwright/test'
import { type App, expect, test } from './walk'

const region = (app: App, name: string) => app.screen.getByRole('region', { name })
/** A figure, count or entry: its text, then its number. */
const cell = (app: App, text: string) => app.screen.getByRole('button').filter({ hasText: text })
const bell = (app: App) => cell(app, '消息')
const tip = (app: App, title: string) => app.dialog.getByRole('listitem').filter({ hasText: title })

const answer = (page: Page, path: string, data: unknown) =>
  page.route(`**/${path}*`, (route) => route.fulfill({ json: { code: 200, data } }))
/**
 * The HTTP status stays 200; the refusal lies in the body's code. Unlike above, the path is used
 * as it stands, so a string needs its own leading stars.
 */
const fail = (page: Page, path: string | RegExp) =>
  page.route(path, (route) => route.fulfill({ json: { code: 500, message: '服务繁忙' } }))
const sales = (saleTotalAmount: number) => ({
  saleTotalAmount,
  saleOrderTotalNum: 2,
  perOrderAmount: saleTotalAmount / 2,
})

/** What the browser's stand-ins for push and analytics are told. Call it before the login. */
async function overhear(page: Page, type: 'push' | 'analytics') {
  // The test gets this same array and it grows as events come in, so calls still on their way have
  // to be polled for.
  const heard: object[] = []
  await page.exposeFunction(`hear_${type}`, (detail: object) => heard.push(detail))
  // The script and the exposed function both outlast a navigation, so calls after a reload are
  // heard too.
  await page.addInitScript((type) => {
    addEventListener(type, (event) => Reflect.get(window, `hear_${type}`)((event as CustomEvent).detail))
  }, type)
  return heard
}

/**
 * Ends by going back, so the page must have been opened from one that shows the tab bar.
 */
async function visit(app: App, title: string, address?: string) {
  await app.expectTitle(title)
  if (address) expect(decodeURIComponent(app.page.url())).toContain(address)
  await app.page.goBack()
  await expect(app.tabBar).toBeVisible()
}

test('the pull-down hint stays away once it is understood', async ({ app, page }) => {
  await app.logIn(1)
  await expect(app.text('下拉刷新页面，获取最新数据')).toBeVisible()
  await app.tap('我知道了')
  await expect(app.button('我知道了')).toBeHidden()
  // The reload drops what the page held in memory. Waiting for 运营中心 matters, as on a page still
  // blank the button would be hidden anyway.
  await page.reload()
  await expect(app.text('运营中心')).toBeVisible()
  await expect(app.button('我知道了')).toBeHidden()
})

test('the sales figures are those of the marked period, however late another reply comes', async ({ app, page }) => {
  await app.logIn(1)
  const figures = region(app, '销售数据')
  // A figure that still reads "--" doesn't fit, so matching this also waits for all three numbers.
  const numbers = /销售额\(元\)[\d,.]+订单量\(笔\)\d+平均客单价\(元\)[\d.]+$/
  await expect(figures).toHaveText(numbers)
  const today = await figures.getByRole('strong').allTextContents()

  const release = await app.hold('**/getFirstDataStatisticsByApp')
  await app.tap('本月')
  await expect(cell(app, '本月销售额(元)')).toContainText('--')
  // Set while the reply for 本月 is held back, this one goes to 昨日: 1234.5 over 2 orders gives
  // 617.25.
  await answer(page, 'getFirstDataStatisticsByApp', sales(1234.5))
  await app.tap('昨日')
  await expect(figures).toContainText('昨日销售额(元)1,234.50订单量(笔)2平均客单价(元)617.25')

  // The wait is set up before the release, or the event could pass unheard.
  const late = page.waitForEvent('requestfinished', (request) => request.url().endsWith('ByApp'))
  release()
  await late
  // The reply for 本月 has now come last; a page that simply took the latest reply would show its
  // numbers under 昨日.
  await expect(app.button('昨日')).toHaveAttribute('aria-pressed', 'true')
  await expect(figures).toContainText('昨日销售额(元)1,234.50')

  await page.unrouteAll()
  await app.tap('本月')
  await expect(figures).toHaveText(numbers)
  await app.tap('今日')
  await expect(figures.getByRole('strong')).toHaveText(today)
})

test('a figure whose call failed reads "--", and keeps its number once it has one', async ({ app, page }) => {
  // 异常订单 comes by a call outside this pattern, so its number must appear although the others fail.
  const calls = /ByApp|getHomePage|ComplaintTotalNum|getTodoItemList/
  const figures = ['今日销售额(元)', '货柜总数', '客诉订单'].map((text) => cell(app, text).getByRole('strong'))
  await fail(page, calls)
  await app.logIn(1)
  await app.expectToast('服务繁忙')
  await expect(cell(app, '异常订单')).toHaveText(/^异常订单\d+$/)
  for (const figure of figures) await expect(figure).toHaveText('--')
  await expect(cell(app, '待办事项')).toContainText('加载失败')

  await page.unroute(calls)
  await answer(page, 'getTodoItemList', [])
  await app.pullToRefresh()
  await expect(cell(app, '待办事项')).toContainText('暂无待办事项')
  for (const figure of figures) await expect(figure).toHaveText(/\d/)

  // The same failure as at the login, but now there are numbers to keep; the to-dos still have to
  // say that loading failed.
  await fail(page, calls)
  await app.leaveAndReturn()
  await expect(cell(app, '待办事项')).toContainText('加载失败')
  for (const figure of figures) await expect(figure).toHaveText(/\d/)
})

test('a pull-down says "刷新成功" only when no call was refused, however silently', async ({ app, page }) => {
  // Waits until the message has gone, or the next pull could take the old one for its own.
  const pull = async (outcome: string) => {
    await app.pullToRefresh()
    await expect(app.text(/^刷新(成功|失败)$/)).toHaveText(outcome)
    await expect(app.text(outcome)).toBeHidden()
  }
  await app.logIn(1)
  await pull('刷新成功')
  // For the to-dos, as for any list, 201 only says that there are none.
  for (const [path, code] of Object.entries({ getHomePage: 201, 'capitalRisk/query': 201, getTodoItemList: 59998 })) {
    // Clearing the routes leaves one refused call per round, so each path has to cause the failure
    // by itself. The replies carry a code but no message.
    await page.unrouteAll()
    await page.route(`**/${path}`, (route) => route.fulfill({ json: { code } }))
    await pull('刷新失败')
  }
  await expect(cell(app, '待办事项')).toContainText('加载失败')
})

test('it reloads after the background, not after a page; over midnight "今日" is the new day', async ({
  app,
  page,
}) => {
  // Collects the start of the period from each sales request, which tells both how many went out
  // and for which day.
  const starts: number[] = []
  page.on('request', (request) => request.url().endsWith('ByApp') && starts.push(request.postDataJSON().startTime))
  // Set before the login, so that the first request already asks for 31 December.
  await page.clock.setFixedTime('2030-12-31T23:59:00+08:00')
  await answer(page, 'getFirstDataStatisticsByApp', sales(88))
  await app.logIn(1)
  await expect(cell(app, '今日销售额(元)')).toContainText('88.00')
  await app.tap('备货单')
  await visit(app, '备货单')

  await page.clock.setFixedTime('2031-01-01T07:00:00+08:00')
  // With the call failing, 88.00 could only be the day before's figure. It must give way to "--"
  // and not be kept, as it would be after a failure on the same day.
  await fail(page, '**/getFirstDataStatisticsByApp')
  await app.tap('理货记录')
  await app.expectTitle('理货记录')
  await app.leaveAndReturn()
  await visit(app, '理货记录')
  await app.expectToast('服务繁忙')
  await expect(cell(app, '今日销售额(元)')).toContainText('--')
  // Two calls and no more: one at the login, one after the background. The return from 备货单 added
  // none.
  expect(starts).toEqual([Date.parse('2030-12-31T00:00+08:00'), Date.parse('2031-01-01T00:00+08:00')])
})

test('nothing of the former organization stands under the new name', async ({ app, page }) => {
  // A negative balance reads as a debt: -12.5 becomes 12.5 owed.
  await answer(page, 'rechargeAccount/query', { hasAuth: true, balance: -12.5, warningLimit: 0 })
  await app.logIn(2, '滨江鲜食')
  await expect(tip(app, '储值账户余额告警')).toContainText('储值账户已欠费12.5元，请尽快前往网页版续费以免影响使用')
  await app.answer('关闭')
  await expect(cell(app, '货柜总数')).toHaveText('货柜总数84')
  await expect(app.button('扫码配货')).toBeVisible()

  // With no new reply to overwrite them, a sales figure or balance tip kept from the first
  // organization would still be on show.
  await fail(page, /ByApp|rechargeAccount/)
  await answer(page, 'workerOrderNew/notify', true)
  await app.tap('滨江鲜食')
  await app.text('青禾校园店').click()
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
    // The original is kept and called with the same this, so that the app's storing goes on as
    // before.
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
  // Four visits to tabs give eight calls, a begin and an end for each. The last end is cut off
  // below, as 货柜 is still open.
  const views = ['首页', '订单', '首页', '货柜'].flatMap((tab) =>
    ['onPageBegin', 'onPageEnd'].map((call) => ({ call, page: `导航页-${tab}` })),
  )
  await expect.poll(() => events.filter((event) => 'page' in event)).toEqual(views.slice(0, -1))
})

test('each entry opens its page', async ({ app }) => {
  await app.logIn(1)
  // The text to tap, the title it leads to and, for some, a part of the address. 扫码配货 and 扫码盘点
  // share the title 扫码, so only type=1 or type=2 tells them apart.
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
  for (const [text, title, query] of entries) {
    await app.text(text).click()
    await visit(app, title, query)
  }
})

test('staff see what their rights give, no refusal, and no way into a tab that they lack', async ({ app, page }) => {
  const codes: Promise<number>[] = []
  page.on('response', (reply) => {
    if (reply.url().includes('/api-merchant')) codes.push(reply.json().then(({ code }) => code))
  })
  await app.logIn(3)
  await expect(region(app, '快捷操作').getByRole('button')).toHaveText(['扫码配货', '扫码盘点', '备货单', '理货记录'])
  await expect(region(app, '运营中心').getByRole('button')).toHaveText([/^库存管理\d+$/])
  await expect(app.screen.getByText(/销售额|客诉订单|待办事项|客服/)).toHaveCount(0)

  await cell(app, '货柜总数').click()
  // Waiting for this reply gives a wrong change of tab time to show before the address is read.
  const lastReply = page.waitForResponse('**/capitalRisk/query')
  await app.pullToRefresh()
  await lastReply
  expect(page.url()).toContain('/pages/index/index')
  // The set folds equal codes into one, so a single refusal would stand beside the 200.
  expect(new Set(await Promise.all(codes))).toEqual(new Set([200]))
})

test('the sheet gathers all that waits, and each entry leads on', async ({ app, page }) => {
  await app.logIn(4)
  await expect(app.dialog.getByRole('heading', { level: 2 })).toHaveText(['系统公告', '待办事项通知'])
  await expect(app.dialog.getByRole('article').getByRole('strong')).toHaveText('本周日 02:00 至 04:00')
  await expect(app.dialog.getByRole('listitem')).toContainText([
    '当前费用待支付326.5元，请尽快支付，以免影响使用，逾期可能导致货柜无法正常使用',
    '储值账户可用余额36.8元，已低于预警额度，请尽快前往网页版续费以免影响使用 网页版：资金 - 储值概览 - 充值',
    '请尽快完成签约。支付配置名称：微信收款等2个店铺简称：万家优选等2个',
    '您存在待处理的工单。超时不退件、不支付系统将自动锁柜影响您的售卖；超时不验收、不重提系统将自动验收、关闭工单',
    '您当前未设置支付配置，请及时设置以免影响售卖；若您需要开通收直支付能力，请至我的-商户进件管理中上传对应资料；如有其他疑问也可以直接联系售后沟通',
  ])

  await expect(bell(app)).toHaveText(/^\d/)
  const unread = Number.parseInt(await bell(app).innerText(), 10)
  await app.dialog.getByRole('article').getByRole('button', { name: '查看详情' }).click()
  await visit(app, '消息详情', 'notifyPushType=SYSTEM_NOTICE')
  // The \D ends the number; without it an expected 1 would also match 12.
  await expect(bell(app)).toHaveText(new RegExp(`^${unread - 1}\\D`))
  await app.answer('立即查看')
  await visit(app, '服务商进件')
  await tip(app, '添加支付配置提示').getByText('去开通').click()

  // The check that this return starts is answered only after the sheet has been closed.
  const release = await app.hold('**/capitalRisk/query')
  await visit(app, '服务商进件')
  await tip(app, '费用欠费告警').getByText('去支付').click()
  await app.expectTitle('费用支付')
  const late = page.waitForEvent('requestfinished', (request) => request.url().endsWith('capitalRisk/query'))
  release()
  await late
  await visit(app, '费用支付')
  // The late reply belongs to a check begun before the sheet was closed, so it must not open it
  // again.
  await expect(app.dialog).toBeHidden()

  // After a restart the tips are back, but not the notice that has been shown.
  await page.reload()
  await expect(app.dialog.getByRole('heading')).toHaveText([
    '待办事项通知',
    '费用欠费告警',
    '储值账户余额告警',
    '进件审核通过',
    '工单待处理提醒',
    '添加支付配置提示',
  ])
  await tip(app, '工单待处理提醒').getByText('查看详情').click()
  await visit(app, '售后工单')
  await expect(app.dialog).toBeHidden()
})

test('a rejected transfer stands in place of the overdue fees, and comes back after the background', async ({
  app,
}) => {
  await app.logIn(9)
  await expect(app.dialog.getByRole('heading')).toHaveText(['待办事项通知', '费用支付未通过提醒'])
  await expect(app.dialog).toContainText('您提交的银行转账未通过审核，请前往费用详情进行处理！')
  await app.answer('去处理')
  await visit(app, '费用支付')
  // Seen closed first, so that the tip below has to be a new showing.
  await expect(app.dialog).toBeHidden()
  await app.leaveAndReturn()
  await expect(tip(app, '费用支付未通过提醒')).toBeVisible()
})

test('a forced change of password lies above a sheet that comes later', async ({ app, page }) => {
  await app.logIn(1)
  await expect(cell(app, '货柜总数')).toHaveText(/\d/)
  // Stubbed after the first load, so that both the demand and the work order tip come with the
  // return from the background.
  await answer(page, 'getPasswordSecurity', { popPasswordModified: true, passwordModified: false })
  await answer(page, 'workerOrderNew/notify', true)
  const release = await app.hold('**/workerOrderNew/notify')
  await page.clock.setFixedTime(Date.now() + 86_400_000)
  await app.leaveAndReturn()
  const forced = app.screen.getByRole('dialog').filter({ hasText: '修改密码提示' })
  await expect(forced).toBeVisible()
  // Let go only once the demand is on screen, so that the sheet surely comes second.
  release()
  await expect(app.text('工单待处理提醒')).toBeVisible()
  // Playwright clicks only if the target itself would receive it, so a sheet lying over the button
  // would fail this step.
  await forced.getByRole('button', { name: '去修改' }).click()
  await app.expectTitle('修改密码')
})

test('badges and to-dos count what waits, and the banner leads to its page and back', async ({ app, page }) => {
  await app.logIn(4)
  await expect(app.dialog.getByRole('listitem')).toHaveCount(5)
  await expect(app.text('系统公告')).toBeVisible()
  await app.answer('关闭')
  const grid = region(app, '运营中心').getByRole('button').filter({ hasText: /\d/ })
  await expect(grid).toHaveText(['库存管理2', '商品建模2', '售后工单5'])

  const todos = cell(app, '待办事项')
  const lines = todos.locator('.van-swipe-item')
  await expect(lines).toHaveText([
    /^当前存在\d+笔客诉订单待处理$/,
    /^当前存在\d+笔异常订单待处理$/,
    '当前存在5个售后工单待处理',
    '当前已产生待支付费用326.5元',
    '储值账户剩余余额36.8元，已低于预警额度',
  ])
  await todos.scrollIntoViewIfNeeded()
  // Nothing swipes here: the second line has to come up by itself, hence the long time limit.
  await expect(lines.nth(1)).toBeInViewport({ ratio: 0.9, timeout: 20_000 })

  await app.screen.locator('.banner').click()
  await app.expectTitle('物料申领')
  const activity = page.frameLocator('iframe')
  await expect(activity.getByText('申领组织编号：2100')).toBeVisible()
  await activity.getByRole('button', { name: '返回首页' }).click()
  await expect(app.text('运营中心')).toBeVisible()
})

test('push follows the session, and the bell and the app badge return to 0', async ({ app, page }) => {
  const phone = await overhear(page, 'push')
  const send = (type: string, detail?: object) =>
    page.evaluate(([type, detail]) => dispatchEvent(new CustomEvent(type, { detail })), [type, detail] as const)
  // Looks for the call anywhere in what was heard, so it proves nothing about order.
  const told = (call: object) => expect.poll(() => phone).toContainEqual(call)

  // Above 99 the bell shows 99+, while the app badge gets the full 120.
  await answer(page, 'getNoticeMessageCount', 120)
  const account = await app.logIn(1)
  await expect(bell(app)).toHaveText(/^99\+/)
  await told({ call: 'bind', account })
  await told({ call: 'clearNotifications' })
  await told({ call: 'setBadge', count: 120 })

  await send('push-message', { title: '货柜断电', content: '星澜大厦1楼大厅已断电' })
  await told({ call: 'notify', title: '货柜断电', content: '星澜大厦1楼大厅已断电' })
  await answer(page, 'getNoticeMessageCount', 0)
  await send('push-tap', { priority: 'GENERAL_NOTICE' })
  await expect(app.tab('普通告警')).toHaveAttribute('aria-selected', 'true')
  await visit(app, '消息列表', '?type=GENERAL_NOTICE')
  await expect(bell(app)).toHaveText('消息')
  await told({ call: 'setBadge', count: 0 })

  // Checked before the logout, so that the release at the end must come from it.
  expect(phone).not.toContainEqual({ call: 'release' })
  await app.openTab('我的')
  await app.tap('退出登录')
  await app.answer('确定')
  await expect(app.button('登录')).toBeVisible()
  await expect.poll(() => phone.at(-1)).toEqual({ call: 'release' })
})

test('analytics starts only once the agreements are accepted', async ({ app, page }) => {
  const events = await overhear(page, 'analytics')
  await page.goto('/')
  // An empty list means something only once the page has come up.
  await expect(app.button('登录')).toBeVisible()
  expect(events).toEqual([])
  await app.logInByHand(1)
  await expect.poll(() => events.slice(0, 2)).toMatchObject([{ call: 'init' }, { call: 'onPageBegin' }])
})
