/*
 * Checks the reminders for unpaid orders and the analysis of those orders. Tests enter through the
 * unpaid list, read its total and compare it with the next page's, which shows whether filters and
 * search were handed over. `total` waits for a real number, so `openUnpaid` and `openReminder`
 * return only when their count is there. Collectors from `app.sentTo` have to be set up before the
 * step that sends the request.
 */
import { type App, expect, test } from '../walk'

const LIST = /queryCanSentOrderPage/
const SEND = /sendUnpaidNotifyBatch/

const boxes = (app: App) => app.screen.locator('.qmv-scroll-view').getByRole('checkbox')
/**
 * Both locators must match the same element, so disabled boxes drop out and an index here can
 * differ from the same index in `boxes`. It is evaluated anew at each use.
 */
const sendable = (app: App) => boxes(app).and(app.screen.locator(':enabled'))
const chosen = (app: App) => app.screen.getByText(/^已选/)
/**
 * The pattern needs digits, so this waits while the line still reads 共--条订单. 共26条订单 then gives 26.
 */
const total = async (within: App['screen']) =>
  Number((await within.getByText(/^共\d+条订单$/).innerText()).match(/\d+/)?.[0])

async function openUnpaid(app: App, digit = 1, organization?: string) {
  await app.startOn('/pages/order/order', digit, organization)
  await expect(app.panel.getByRole('article').first()).toBeVisible()
  await app.tab('未支付订单').click()
  await expect(app.button('批量催缴')).toBeVisible()
  // The number is dropped; the call only waits until the list has its count.
  await total(app.panel)
}

async function openReminder(app: App) {
  await app.tap('批量催缴')
  await app.expectTitle('批量催缴')
  await total(app.screen)
}

/**
 * Opens the sorting by the label of the preset order, so it works only while that order is still
 * in force.
 */
async function sortBy(app: App, name: string) {
  await app.tap('最后催缴时间降序')
  await app.screen.getByRole('option', { name }).click()
}

test('orders of a filtered list are ticked, charged once, and can not be ticked again', async ({ app }) => {
  await openUnpaid(app)
  const all = await total(app.panel)
  await app.tap('自动追缴')
  // The count from before the filter is a number as well, so `total` alone could return the old
  // one. Polling waits until it has fallen.
  await expect.poll(() => total(app.panel)).toBeLessThan(all)
  const listed = await total(app.panel)
  const [asked, sent] = [app.sentTo(LIST), app.sentTo(SEND)]
  await openReminder(app)
  expect(await total(app.screen)).toBe(listed)
  // The match also fixes the length: opening the page asks for the list once, with the filter
  // taken over.
  expect(asked).toMatchObject([
    { orderDeductionTypeList: ['AUTO_RECOVERY'], status: 'ALL', sortType: 'last_urged_time' },
  ])
  await expect(app.button('立即发送')).toBeDisabled()

  // The oldest: among the newest are those whose messages the back end refuses.
  await sortBy(app, '订单创建时间升序')
  await sendable(app).nth(0).click()
  await sendable(app).nth(1).click()
  // Two messages at ¥0.05 each.
  await expect(chosen(app)).toHaveText('已选2件，短信费¥0.10')
  await app.tap('立即发送')
  await expect(app.dialog).toContainText('本次共计：0.10元')
  // The second press comes before the reply can close the dialog, and `sent` must still hold a
  // single request.
  await app.dialog.getByRole('button', { name: '确定' }).dblclick()
  await app.expectToast('发送成功')
  expect(sent).toEqual([{ orderIdList: [expect.any(String), expect.any(String)] }])
  await expect(chosen(app)).toHaveText('已选0件，短信费¥0.00')
  // Counted in `boxes`, because `sendable` no longer contains orders that have been sent to.
  for (const index of [0, 1]) await expect(boxes(app).nth(index)).toBeDisabled()
})

test('the head office reminds the consumers of the merchant that it has chosen, and no others', async ({
  app,
  page,
}) => {
  await openUnpaid(app, 2, '云栖智售总部')
  const all = await total(app.panel)
  await app.tap('筛选')
  await app.field('所属商户').fill('滨江')
  await app.screen.getByRole('option').click()
  // The wait is set up before the filter is confirmed so that the reply can't be missed. It is
  // read further down, for the number of an order that surely belongs to the filtered list.
  const listing = page.waitForResponse(/getUnPayOrderPages/)
  await app.answer('确定')
  await expect.poll(() => total(app.panel)).toBeLessThan(all)
  const listed = await total(app.panel)
  await openReminder(app)
  expect(await total(app.screen)).toBe(listed)

  // An order that was searched for greys the filters, and takes none away.
  await app.tap('返回')
  await app.search((await (await listing).json()).data.records[0].orderId)
  await expect.poll(() => total(app.panel)).toBe(1)
  await openReminder(app)
  expect(await total(app.screen)).toBe(1)
  await app.search('')
  // Emptying the search gives the merchant's total and not `all`, so the filter was handed over
  // beneath the order's number.
  await expect.poll(() => total(app.screen)).toBe(listed)
})

test("the first 50 are chosen of more, at the partner's price, and a reload empties the choice", async ({
  app,
  page,
}) => {
  // One order that may not be sent to and 60 that may: enough to pass the limit of 50, and the
  // first must be skipped.
  const records = Array.from({ length: 61 }, (_, index) => ({
    orderId: String(index),
    smsStatus: index === 0 ? 'NOT_ALLOW' : 'ALLOW',
  }))
  await page.route(LIST, (route) => route.fulfill({ json: { data: { records, total: 61, pages: 1 } } }))
  await page.route(SEND, (route) => route.fulfill({ json: { data: { successCount: 48, failedCount: 2 } } }))
  await openUnpaid(app, 2, '青禾校园店')
  await openReminder(app)
  const tickAll = () => app.screen.getByRole('checkbox', { name: '批量选择' }).click()
  await tickAll()
  await app.expectToast('最多可勾选50条')
  // 50 messages at ¥0.10 each, twice the price in the first test.
  await expect(chosen(app)).toHaveText('已选50件，短信费¥5.00')
  await app.pullToRefresh()
  await expect(chosen(app)).toContainText('已选0件')

  const sent = app.sentTo(SEND)
  await tickAll()
  await app.tap('立即发送')
  await app.answer('确定')
  await expect(app.dialog).toContainText('短信发送成功48条，失败2条')
  // `slice(1, 51)` gives the ids 1 to 50, so neither the refused order 0 nor any beyond the limit
  // is sent.
  expect(sent).toEqual([{ orderIdList: records.slice(1, 51).map(({ orderId }) => orderId) }])
})

test('an organization without a stored-value account is told how to get one', async ({ app }) => {
  await openUnpaid(app, 2, '云栖智售总部')
  await openReminder(app)
  await sendable(app).first().click()
  await app.tap('立即发送')
  await app.answer('确定')
  await expect(app.dialog).toContainText('尚未开通储值账户，请前往商户后台开通')
  await expect(app.toast).toBeHidden()
})

test('a text that found nothing is not handed over; here a mobile number finds only consumers', async ({ app }) => {
  await openUnpaid(app)
  await app.search('13700000000')
  await expect.poll(() => total(app.panel)).toBe(0)
  await openReminder(app)
  await expect(app.screen.getByRole('searchbox')).toHaveValue('')

  const [asked, cabinets] = [app.sentTo(LIST), app.sentTo(/getMachineListByMachineKey/)]
  await app.search('13700000000')
  await expect.poll(() => total(app.screen)).toBe(0)
  // The total reached 0 without a request for the list or for cabinets: a mobile number that
  // matches no consumer ends the search there.
  expect([asked, cabinets]).toEqual([[], []])
  await app.search('QM2000001')
  await sortBy(app, '订单创建时间升序')
  // Search and sorting can each ask for the list, so the newest request is polled until it carries
  // both.
  await expect
    .poll(() => asked.at(-1))
    .toMatchObject({ queryMerchantIdList: [expect.anything()], sortType: 'create_time', sortValue: 'ASC' })
})

test('a call is offered beside an order of an NFC cabinet, and ticks nothing', async ({ app }) => {
  await openUnpaid(app)
  await app.tap('手动支付')
  await openReminder(app)
  await sortBy(app, '订单创建时间降序')
  await app.button('人工呼叫').first().click()
  await expect(app.dialog).toContainText('外呼号码')
  await expect(chosen(app)).toContainText('已选0件')
})

test('the analysis agrees with the list that the home tab opens', async ({ app }) => {
  await app.logIn(2, '云栖智售总部')
  await app.tap(/未支付订单/)
  const unpaid = await total(app.panel)
  await app.tap('数据分析')
  await expect(app.region('概览').getByRole('listitem').nth(1)).toHaveText(
    new RegExp(`^${unpaid}单\\s*未支付订单数量$`),
  )
  const counts = app.region('数据分析').locator('strong')
  // `allInnerTexts` doesn't wait, so the count is awaited first.
  await expect(counts).toHaveCount(2)
  // Adds the numbers before a closing 单: 3单 and 5单 give 8. A text without one turns the sum into
  // NaN, which fails the comparison.
  const sumOf = (texts: string[]) => texts.reduce((sum, text) => sum + Number(text.match(/(\d+)单$/)?.[1]), 0)
  expect(sumOf(await counts.allInnerTexts())).toBe(unpaid)
  const merchants = app.region('商户未支付订单数量排行').getByRole('listitem')
  await expect(merchants).toHaveCount(2)
  expect(sumOf(await merchants.allInnerTexts())).toBe(unpaid)

  await app.tab('超90天').click()
  await expect(counts).toHaveText(['0单', '0单'])
  const cabinets = app.region('货柜未支付订单数量排行').getByRole('listitem')
  await expect(cabinets).toHaveCount(5)
  await app.tap('展开')
  await expect(cabinets).toHaveCount(10)
  await app.tap('未支付订单率')
  await expect(app.dialog).toContainText('未支付订单率=未支付订单数量/总订单数量')
})
