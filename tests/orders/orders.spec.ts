/*
 * Drives the lists of the orders tab through a browser: their filters, search, scroll place,
 * failures, the return from an order and limited permissions. Steps act on the page as a user
 * would, while `app.sentTo` collects requests whose number or body is asserted later. Where a test
 * needs a failure, a changed row or fewer permissions, `page.route` aborts or rewrites a reply, so
 * the route has to stand before the step that sends the request.
 */
import type { Locator } from '@playwright/test'
import { type App, expect, test } from '../walk'
import { box, cards, choose, expectAll, expectTotal, openOrders, PAGES, REGULAR, totalLine } from './orderListWalk'

const scroller = (app: App) => app.panel.locator('.qmv-scroll-view')
/**
 * Takes the first run of 19 digits in the card as the order's number; a card without one gives an
 * empty string.
 */
const idOf = async (card: Locator) => (await card.innerText()).match(/\d{19}/)?.[0] ?? ''

async function search(app: App, text: string) {
  await box(app).fill(text)
  await box(app).press('Enter')
}

test('the tab opens on the open complaints, and each list keeps its filters and its place', async ({ app }) => {
  await app.logIn(1)
  const calls = app.sentTo(PAGES)
  await app.openTab('订单')
  await expect(app.panel).toHaveAccessibleName('客诉订单')
  await expect(app.pressed(app.panel)).toHaveText(['待处理', '处理中'])
  await expectAll(app, /(待处理|处理中).*去处理/)
  await expect(cards(app).first().getByRole('img', { name: '未读' })).toBeVisible()
  await expect(cards(app).nth(1).getByRole('img', { name: '未读' })).toBeHidden()
  await scroller(app).evaluate((list) => list.scrollTo(0, 300))

  await app.tab('异常订单').click()
  await expectAll(app, '去处理')
  await choose(app, '未上架')
  await expectAll(app, '未上架')
  await expect(cards(app).filter({ hasText: '非友好·未上架' }).first()).toBeVisible()
  // 待处理 and 处理中 are already picked, so answering them again takes them away and leaves 处理完成 alone.
  await choose(app, '待处理', '处理中', '处理完成')
  await expect(app.pressed(app.panel)).toHaveText(['处理完成'])
  await expectAll(app, /处理完成.*处理时间：\d{4}/)
  await expect(app.panel.getByText(/去处理|未上架/)).toHaveCount(0)

  await app.tab('客诉订单').click()
  await app.openTab('首页')
  await app.openTab('订单')
  await expect(app.panel).toHaveAccessibleName('客诉订单')
  await expect(scroller(app)).toHaveJSProperty('scrollTop', 300)
  await app.tab('异常订单').click()
  await expect(app.pressed(app.panel)).toHaveText(['处理完成'])
  // One request for the first opening of each of the two lists, and one for each of the two
  // confirmed filters. Coming back to a tab adds none, because the lists are kept.
  expect(calls).toHaveLength(4)
})

test("today's sales are narrowed by tag and by sheet, and a slow reply doesn't mix in", async ({ app, page }) => {
  await openOrders(app, '销售订单', 2, '云栖智售总部')
  await expect(app.pressed(app.panel)).toHaveText(['今日'])
  // The Swedish locale writes the local day as year, month and day with leading zeros, such as
  // 2024-03-05, which is how the cards show it.
  await expectAll(app, new Date().toLocaleDateString('sv'))
  const all = await totalLine(app).innerText()

  const release = await app.hold(/findAppSaleOrderPage/, () => app.tap('已完成'))
  // Playwright tries the route added last first, so requests from here on go straight through
  // while the held one still waits for `release`.
  await page.route(/findAppSaleOrderPage/, (route) => route.continue())
  // 已完成 was picked by the tap whose reply is held, so answering it here unpicks it and only 已关闭
  // remains.
  await choose(app, '已完成', '已关闭')
  await expectAll(app, /未购物|商家关单/)
  // Listening has to start before the release, or the end of the held request could be missed.
  const late = page.waitForEvent('requestfinished', (request) => PAGES.test(request.url()))
  release()
  await late
  await app.tap('筛选')
  // By now the late reply is in. Had it replaced the newer one, completed orders would show here.
  await expectAll(app, /未购物|商家关单/)

  await app.field('所属商户').fill('滨江')
  await app.screen.getByRole('option').click()
  await expect(app.dialog.getByText('Kelvara微信')).toBeHidden()
  // 已关闭 is still picked from the choice before, so this answer removes it and leaves 创建中 and 支付中.
  for (const option of ['最近7天', '已关闭', '创建中', '支付中', '确定']) await app.answer(option)
  await expect(app.pressed(app.panel)).toHaveText(['最近7天'])
  await expectAll(app, /(创建中|支付中).*QM1220/)
  await expect(cards(app).filter({ hasText: '支付中' })).toHaveCount(1)

  await app.tap('筛选')
  // The reset needs no 确定: the total returns to the one read at the start.
  await app.answer('重置')
  await expect(totalLine(app)).toHaveText(all)
})

test('the search finds a consumer, an order, a payment and a cabinet', async ({ app, page }) => {
  await openOrders(app, '销售订单')
  await search(app, REGULAR)
  await expect(app.button('今日')).toBeDisabled()
  // The third card is not of today although 今日 was the filter, so this search reaches across all
  // dates until the switch is turned off. Its order serves below as one that the day filter would
  // leave out.
  await expect(cards(app).nth(2)).not.toContainText(new Date().toLocaleDateString('sv'))
  const old = await idOf(cards(app).nth(2))
  await app.panel.getByRole('switch', { name: '全量时间' }).click()
  await expectTotal(app, 2)
  await expect(app.pressed(app.panel)).toHaveText(['今日'])

  await app.tap('已关闭')
  await expectTotal(app, 1)
  // An order's number is looked up past the filters: this order is not of today, yet it is found
  // while 今日 is in force.
  await search(app, old)
  await expect(cards(app)).toHaveText([new RegExp(old)])
  await expect(app.button('筛选')).toBeDisabled()
  await app.tap('清除')
  await app.tap('已关闭')
  await expectTotal(app, 26)

  // No list shows a payment number, so this one is traded for its order's on the way.
  const payment = '4'.repeat(28)
  // A request without a body has no `postData`, and the optional call then lets it go on
  // unchanged.
  await page.route(/orderComponent/, (route) =>
    route.continue({ postData: route.request().postData()?.replace(payment, old) }),
  )
  await search(app, payment)
  await expect(cards(app)).toHaveText([new RegExp(old)])

  await search(app, 'QM2000002')
  await expectAll(app, 'QM2000002')
  await search(app, '没有这台')
  await expect(app.panel.getByText('暂无数据')).toBeVisible()
  await box(app).clear()
  // Leaving the emptied box is enough to bring the whole list back; no Enter is pressed.
  await box(app).blur()
  await expectTotal(app, 26)
})

test('a failed lookup reads as a failure under any filter, and can be tried again', async ({ app, page }) => {
  await openOrders(app, '未支付订单')
  const calls = app.sentTo(PAGES)
  // A cabinet's number is first turned into ids by a request of its own. Aborting that one ends
  // the search before any list is asked for, hence the empty `calls` below.
  await page.route(/userComponent/, (route) => route.abort())
  await search(app, 'QM2000001')
  await expect(app.panel.getByText('加载失败')).toBeVisible()
  await expect(app.panel.getByText('共--条订单')).toBeVisible()
  await app.tap('自动追缴')
  await expect(app.panel.getByText('加载失败')).toBeVisible()
  expect(calls).toEqual([])

  await page.unroute(/userComponent/)
  await app.tap('重试')
  // An array in `toMatchObject` has to match in length too, so this means exactly one list
  // request. It carries the id found on the retry and also the filter that was tapped during the
  // failure.
  await expect
    .poll(() => calls)
    .toMatchObject([{ machineIdList: [expect.any(Number)], deductionTypeList: ['AUTO_RECOVERY'] }])
  await expect(app.panel.getByText('加载失败')).toBeHidden()
})

test('a filter sheet whose options could not be loaded asks for them at each opening, and when told to', async ({
  app,
  page,
}) => {
  await page.route(/mulitType/, (route) => route.abort())
  await openOrders(app, '未支付订单')
  const asked = app.sentTo(/mulitType/)
  await app.tap('筛选')
  const retry = app.dialog.getByRole('button', { name: '加载失败，点击重试' })
  await expect(retry).toHaveCount(2)
  // Collecting began after the list had opened, so the one request comes from opening the sheet.
  // It serves both groups of options, which is why one retry later clears both messages.
  expect(asked).toHaveLength(1)
  await page.unroute(/mulitType/)
  await retry.first().click()
  await app.answer('手动支付-协议失效')
  await expect(retry).toHaveCount(0)
})

test('back from an order: the same place, the row fresh, and gone once it no longer belongs', async ({
  app,
  page,
  context,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await openOrders(app, '销售订单')
  const id = await idOf(cards(app).nth(3))
  // Found by its number and not by its index, so the locator stays with this order when rows
  // change or go.
  const card = cards(app).filter({ hasText: id })
  await card.getByText(id).click()
  await app.expectToast('复制成功')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(id)
  await scroller(app).evaluate((list) => list.scrollTo(0, 400))

  // Opens the order and comes back, with the next list request answered by the real reply after
  // `meanwhile` has changed its records. The route is added only once the order's page is open,
  // and `times: 1` leaves later requests alone.
  async function visit(meanwhile: (records: object[]) => object[]) {
    // Not `click`, which scrolls the list about while it waits for it to come to rest.
    await card.getByRole('button', { name: /QM\d+/ }).dispatchEvent('click')
    await expect(page).toHaveURL(new RegExp(`orderDetail\\?orderId=${id}&type=saleOrder&showMessage=0$`, 'i'))
    await page.route(
      PAGES,
      async (route) => {
        const reply = await (await route.fetch()).json()
        await route.fulfill({ json: { ...reply, data: { ...reply.data, records: meanwhile(reply.data.records) } } })
      },
      { times: 1 },
    )
    await page.goBack()
  }
  await visit((records) => records.map((order) => ({ ...order, payStatus: 'CLOSE_PAY' })))
  await expect(card).toContainText('交易关闭')
  await expect(scroller(app)).toHaveJSProperty('scrollTop', 400)

  // No record in the reply means that the order has left the list, so its row goes and the total
  // drops by one, from 26 to 25.
  await visit(() => [])
  await expect(card).toBeHidden()
  await expectTotal(app, 25)
  await app.tap('已关闭')
  await expectAll(app, /未购物|商家关单/)
})

test('unpaid orders by deduction type, with their reminders and their explanation', async ({ app, page }) => {
  await openOrders(app, '未支付订单', 2, '云栖智售总部')
  await expect(app.pressed(app.panel)).toHaveText(['最近30天'])
  await app.tap('手动支付')
  await expectAll(app, '手动支付-')
  await expect(cards(app).filter({ hasText: '协议失效' }).first()).toContainText('已人工呼叫催缴')
  await expect(cards(app).filter({ hasText: '订单修正' }).first()).toContainText('已发送短信催缴')
  // The tap on 手动支付 picked all its kinds, so answering two of them removes these and leaves 订单修正.
  // The quick button is then no longer pressed, as its group is only partly picked.
  await choose(app, '手动支付-协议失效', '手动支付-金额超限')
  await expect(app.pressed(app.panel)).toHaveText(['最近30天'])
  await expectAll(app, '手动支付-订单修正')
  await app.tap('自动追缴')
  await expectAll(app, '自动追缴')

  await app.tap('未支付说明')
  await expect(app.dialog.getByRole('term')).toHaveText(['自动追缴订单', '手动支付订单', '平台支付约束'])
  await app.answer('关闭')
  await cards(app).first().click()
  await expect(page).toHaveURL(/type=unPayedOrder&showMessage=1$/)
  await page.goBack()
  await app.tap('批量催缴')
  await expect(page).toHaveURL(/order\/message\/message$/)
  await page.goBack()
  await app.tap('数据分析')
  await app.expectTitle('未支付订单分析')
})

test('a user with nothing but the tab sees the orders, and no way to act on them', async ({ app, page }) => {
  // Has to stand before the login, whose reply brings the permissions; all but the one for the tab
  // are dropped.
  await page.route(/loginOrganization/, async (route) => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, permissions: ['app:Frame:OrderPage'] } } })
  })
  await app.logInByHand(1)
  await app.openTab('订单')
  await expect(cards(app).first()).toBeVisible()
  await expect(app.button('去处理')).toHaveCount(0)
  await cards(app).first().click()
  await app.expectToast('暂无权限')
  await app.tab('未支付订单').click()
  // An array demands exactly these buttons, so the other two names in the pattern must be absent.
  await expect(app.panel.getByRole('button', { name: /批量催缴|未支付说明|数据分析/ })).toHaveText(['未支付说明'])
})
