/*
 * Tests the message centre and the to-do list: unread counts, where each card leads, and what
 * happens when a card belongs to another organization or would interrupt unfinished work. `handle`
 * finds and taps the cards, and the tests then check the address, the page shown and at times the
 * request sent. Several tests make the change of organization fail once through a replaced reply,
 * to see that nothing is left half changed. Listeners for requests are set up before the tap that
 * causes the request.
 */
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import { handle } from './messageWalk'

const CENTRE = '/pages/message/message'
const TODOS = '/pages/todoList/todoList'

const dots = (app: App) => app.screen.getByRole('img', { name: '未读' })
const bell = (app: App) => app.button(/消息$/)
/**
 * Takes the first run of digits. A text without digits gives NaN and not 0, so a missing count
 * fails the comparison that uses it.
 */
const numberIn = async (text: Promise<string>) => Number((await text).match(/\d+/)?.[0])

async function showOnly(app: App, filter: string) {
  await app.screen.locator('.qmv-sort > button').click()
  await app.screen.getByRole('option', { name: filter }).click()
}

test('reading one alarm and all of a priority lowers the counts, and the bell follows', async ({ app }) => {
  await app.logIn(4)
  await expect(app.dialog.getByRole('listitem')).toHaveCount(5)
  await expect(app.text('系统公告')).toBeVisible()
  await app.answer('关闭')
  await expect(bell(app)).toHaveText(/\d/)
  const all = await numberIn(bell(app).innerText())
  await app.text('待办事项').click()
  await app.expectTitle('待办事项')
  await bell(app).click()
  await expect(app.tab(/^重要告警/)).toHaveText(/12$/)
  const general = await app.tab(/^普通告警/).innerText()

  await showOnly(app, '未读')
  const first = app.card('工单待支付')
  // Both clicks happen in one call in the browser, before the page can react to the first. The
  // count may still fall just by one, from 12 to 11.
  await first
    .getByRole('button')
    .first()
    .evaluate((button: HTMLElement) => [button.click(), button.click()])
  await expect(first).toBeHidden()
  await expect(app.tab(/^重要告警/)).toHaveText(/11$/)
  await app.tap('全部已读')
  await expect(app.text('暂无数据')).toBeVisible()
  await expect(app.tab(/^重要告警/)).toHaveText('重要告警')
  // The text was read with `innerText`, so it has to be compared the same way. Reading all of one
  // priority must leave the other alone.
  await expect(app.tab(/^普通告警/)).toHaveText(general, { useInnerText: true })

  await app.tap('返回')
  await expect(app.text('运营中心')).toBeVisible()
  // One alarm and then the other 11 were read, so the bell loses 12. The non-digit behind the
  // number keeps 5 from matching 50.
  await expect(bell(app)).toHaveText(new RegExp(`^${all - 12}\\D`))
})

test('alarms lead to the cabinet, the order, the work order and the orders tab', async ({ app, page }) => {
  await app.startOn(CENTRE, 4)
  async function visit(title: string, address: RegExp, shown: string | RegExp) {
    await handle(app, title)
    await expect(page).toHaveURL(address)
    await expect(app.screen).toContainText(shown)
    await app.tap('返回')
    await app.expectTitle('消息列表')
  }
  await visit('工单已驳回', /workOrder\/detail/, '重新提交')
  await visit('货柜断电告警', /containerDetail\?id=2100005/, 'QM2100005')
  await handle(app, '已退租货柜离线')
  await app.expectToast('当前无该货柜权限！')
  // An alarm whose cabinet may not be opened stays unread.
  await expect(app.card('已退租货柜离线').getByRole('img', { name: '未读' })).toBeVisible()

  await app.tab(/^普通告警/).click()
  await visit('客诉处理提醒', /orderDetail\/orderDetail\?orderId=\d+&showMessage=\d&type=complaintsOrder/, '客诉')
  await handle(app, '固件升级完成')
  await app.expectToast('暂无配置')
  await app.tab(/^重要告警/).click()
  await app.tab(/^普通告警/).click()
  const asked = app.sentTo(/findAppSaleOrderPage/)
  await handle(app, '用户多次未购物')
  await expect(app.tab(/^销售订单/)).toHaveAttribute('aria-selected', 'true')
  // The array must have one element, so the orders are asked for once and already with the filter,
  // not first without it.
  await expect.poll(() => asked).toMatchObject([{ closeList: ['NO_SHOPPING'] }])
})

test("another organization's alarm asks, changes all or nothing, and leaves tabs that are built anew", async ({
  app,
  page,
}) => {
  // The cabinets tab is opened under the first organization on purpose, so that the end of the
  // test can show it built anew for the other.
  await app.startOn('/pages/container/container', 2, '西湖便利')
  await expect(app.screen).toContainText('QM1211001')
  await app.openTab('首页')
  await app.text('待办事项').click()
  await app.expectTitle('待办事项')
  await bell(app).click()

  // With `times: 1` just the first change of organization fails; the later one reaches the
  // backend.
  await page.route(/loginOrganization$/, (route) => route.fulfill({ json: { code: 500, message: '服务繁忙' } }), {
    times: 1,
  })
  await handle(app, '货柜离线告警')
  await expect(app.dialog).toContainText('确定将系统切换组织至【青禾校园店(710)】处理该异常？')
  await app.answer('确定')
  await app.expectToast('服务繁忙')
  await app.answer('取消')
  await expect(app.screen.locator('.choice-bar')).toContainText('西湖便利')
  // The alarm counts as read although the change of organization failed.
  await expect(app.card('货柜离线告警').getByRole('img', { name: '未读' })).toBeHidden()
  // The page and the stored ids must agree: a failed change may not leave the new company beside
  // the old organization.
  expect(await page.evaluate(() => [localStorage.companyId, localStorage.organizationId])).toEqual(['12', '1211'])

  // Its company has the old order pages.
  await app.tab(/^普通告警/).click()
  await handle(app, '非友好购物订单')
  await app.answer('确定')
  await expect(page).toHaveURL(/oldOrderDetail\?.*openPage=abnormal/)
  await app.tap('返回')
  await expect(app.screen.locator('.choice-bar')).toContainText('青禾校园店')
  await expect(app.tab(/^普通告警/)).toHaveAttribute('aria-selected', 'true')
  await page.goBack()
  await expect(app.button('青禾校园店')).toBeVisible()
  // This tab was already built for the former organization, so cabinets of the new one prove that
  // it was not simply shown again.
  await app.openTab('货柜')
  await expect(app.screen).toContainText('QM0710001')
})

test('a push notice over a count of stock closes it only with a yes, and under its own organization', async ({
  app,
  page,
}) => {
  const counting = '/pages/containerDetail/editInventory/editInventory?machineId=1220001&machineCode=QM1220001'
  // Two addresses are opened, one over the other, so the count has a page beneath it.
  await app.startOn(['/pages/index/index', `${counting}&doorNum=DEFAULT_DOOR`], 2, '滨江鲜食')
  const count = app.screen.getByRole('spinbutton').first()
  await count.fill('77')
  async function tapNotice() {
    // Sends the event that stands for a tap on a push notice, as no real notice can be tapped
    // here.
    await page.evaluate(() => dispatchEvent(new CustomEvent('push-tap', { detail: {} })))
    await app.expectTitle('消息列表')
  }
  async function goBack() {
    await app.tap('返回')
    // The number was never submitted, so finding it again proves that the page stayed open under
    // the messages.
    await expect(count).toHaveValue('77')
  }
  await tapNotice()
  await goBack()

  await tapNotice()
  await handle(app, '异常开门告警')
  await expect(app.dialog).toContainText('未完成的操作会丢失，确定要继续吗？')
  await app.answer('取消')
  await page.route(/loginOrganization$/, (route) => route.fulfill({ json: { code: 500, message: '服务繁忙' } }), {
    times: 1,
  })
  await handle(app, '货柜离线告警')
  // The loss of work and the change of organization are put in a single question, so one yes
  // covers both.
  await expect(app.dialog).toContainText(/未完成的操作会丢失.*青禾校园店/)
  await app.answer('确定')
  await app.expectToast('服务繁忙')
  await app.answer('取消')
  await goBack()

  await tapNotice()
  await handle(app, '货柜离线告警')
  // The wait starts before the answer, or a quick request could be missed.
  const discarding = page.waitForRequest(/cleanInventory/)
  await app.answer('确定')
  // The count is discarded under the organization it was made in, not under the one being changed
  // to.
  expect((await discarding).headers()['x-organization-header']).toBe('1220')
  await expect(page).toHaveURL(/containerDetail\?id=710/)
})

test('a notice that was opened is shown as read in its place; any later return reads the list anew', async ({
  app,
  page,
}) => {
  await app.startOn(CENTRE, 4)
  await page.evaluate(() => addEventListener('launch', (event) => event.preventDefault()))
  await app.tab(/^系统公告/).click()
  await expect(dots(app)).toHaveCount(2)
  // Collecting starts once the list is shown, so its first load is not counted. Coming back from
  // the notice must remove its dot without a request, while leaving and returning to the app
  // causes exactly one.
  const loads = app.sentTo(/findAppNotifyUserPage/)
  await app.card('结算系统').click()
  await expect(app.screen).toContainText('期间暂停提现')
  await app.tap('返回')
  await expect(dots(app)).toHaveCount(1)
  expect(loads).toHaveLength(0)
  await app.leaveAndReturn()
  await expect.poll(() => loads).toHaveLength(1)

  await app.tab(/^品牌与营销/).click()
  await app.card('新品陈列').click()
  await expect(app.text(/^\d{4}-\d\d-\d\d$/)).toBeVisible()
  await expect(app.button(/^https:/)).toBeVisible()
  await expectHandy(app)
  await app.tap('返回')

  await app.tab(/^用户反馈/).click()
  await app.card('的用户反馈').first().click()
  // A brand that was not given is shown as a dash.
  await expect(app.screen).toContainText(/期望商品.*无糖乌龙茶.*全麦三明治品牌:-/)
  await app.tap('返回')
  await expect(dots(app)).toHaveCount(1)

  await app.tab(/^其他/).click()
  // The cards differ in how they can be acted on: the last one has no action here and points to
  // the computer.
  await expect(app.cards).toHaveText([/去查看$/, /去处理$/, /请至电脑端查看$/])
  await app.tap('去查看')
  await app.expectTitle('组织管理')
})

test('each to-do leads to just what it counts', async ({ app, page }) => {
  await app.startOn(TODOS, 4)
  await expect(app.cards.getByRole('heading')).toHaveText([
    '客诉订单',
    '异常订单',
    '售后工单',
    '待支付费用',
    '储值账户',
  ])
  await handle(app, '售后工单')
  await expect(app.tab(/^待我处理/)).toHaveText(/5$/)
  await app.tap('返回')
  // The card must show the same 5 that the tab of the opened page counted.
  await expect(app.card('售后工单')).toContainText('5个')
  await handle(app, '待支付费用')
  await app.expectTitle('费用支付')
  await app.tap('返回')

  for (const [title, call] of [
    ['客诉订单', /findAppComplaintOrderPage/],
    ['异常订单', /findAppAbnormalOrderPage/],
  ] as const) {
    const counted = await numberIn(app.card(title).getByText('当前存在').innerText())
    const listed = page.waitForResponse(call)
    await handle(app, title)
    expect((await (await listed).json()).data.total).toBe(counted)
    await expect(app.tab(new RegExp(`^${title}`))).toHaveAttribute('aria-selected', 'true')
    // Loads the to-do list again, so the next round starts from it and not from the orders.
    await page.goto(`/#${TODOS}`)
  }
})

test("help opens the company's own goods rules, and the chat knows who is asking", async ({ app, page }) => {
  await app.startOn('/pages/helpArea/helpArea', 2, '青禾校园店')
  // The locator is looked up anew at each use, so one constant serves every page that shows a
  // frame.
  const shown = page.frameLocator('iframe')
  for (const title of ['常见问题', '快速运营手册', '商品运营规范', '平台使用手册']) {
    await app.tap(title)
    await app.expectTitle(title)
    // Only the rules for goods carry the company's name; the other pages show their plain title.
    await expect(shown.getByRole('heading')).toHaveText(title === '商品运营规范' ? `青禾零售${title}` : title)
    await app.tap('返回')
    await app.expectTitle('帮助专区')
  }
  await app.tap('返回')
  await app.tap('联系客服')
  await expect(shown.locator('body')).toContainText(/用户：周敏.*组织：青禾校园店（710）.*来源：Saas-App/)
  // The chat learns who is asking, but the address of the app's page must not carry the token.
  expect(page.url()).not.toContain('jwt')
})
