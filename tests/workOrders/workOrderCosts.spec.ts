/*
 * Pays the costs of work orders from a balance or through Alipay and checks that no cost is paid
 * or offered twice, even where replies are lost or the payment is settled elsewhere. Requests are
 * recorded or altered on their way, so the tests see what was sent as well as what is shown. A
 * payment outside is played by posting to the address that payByWeb has returned.
 */
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import { cards, LIST, openWorkOrder } from './workOrderWalk'

const way = (app: App, name: string) => app.dialog.getByRole('radio', { name })

test('what is left of a cost is paid from a balance that covers it', async ({ app }) => {
  const sent = app.sentTo(/workerOrderNew\/pay$/)
  await openWorkOrder(app, 'QM2100004')
  await expect(app.panel).toContainText(/您的工单待支付！\d日内不支付/)
  await app.actions.click()
  await app.answer('确认支付')
  await app.expectToast('可用余额不足，请选择其他支付方式')
  await way(app, '储值账户').click()
  await app.answer('确认支付')
  await expectHandy(app)
  await app.answer('关闭')
  await app.tap('返回')

  await app.field('货柜编码').fill('QM2100006')
  await app.tap('搜索')
  await cards(app).filter({ hasText: 'QM2100006' }).click()
  // This cost has been paid in part: ¥70.20 is settled and ¥29.90 is still open, which is the sum
  // the dialog must ask for.
  await expect(app.infoRow('支付时间1')).toContainText('(已支付¥70.20元)')
  await app.infoRow('支付时间2').getByRole('button').click()
  await expect(app.dialog).toContainText('待支付费用: ¥29.90')
  await way(app, '储值账户').click()
  await app.dialog.getByRole('button', { name: '确认支付' }).dblclick()
  await expect(app.infoRow('支付时间2')).toContainText('(已支付¥29.90元)')
  await expect(app.actions).toHaveCount(0)
  // The single entry shows that neither the attempts on the first work order nor the second click
  // of the double click sent a payment.
  expect(sent).toEqual([{ accountType: 'rechargepay', subWorkOrderId: 6, remark: '铰链及人工费' }])
})

for (const reply of ['arrives', 'is lost'])
  test(`a paid cost isn't offered again where the reply ${reply} and the work order can't be read anew`, async ({
    app,
    page,
  }) => {
    await openWorkOrder(app, 'QM2100006')
    await app.actions.click()
    await way(app, '储值账户').click()
    // Set after the work order has opened, so that the one failure hits the reading that follows
    // the payment. The retry then gets through.
    await page.route(/workerOrderNew\/page/, (route) => route.abort(), { times: 1 })
    await page.route(/workerOrderNew\/pay$/, async (route) => {
      // The payment reaches the back end in both cases; what differs is whether the app learns of
      // it.
      const response = await route.fetch()
      await (reply === 'arrives' ? route.fulfill({ response }) : route.abort())
    })
    await app.answer('确认支付')
    if (reply === 'is lost') await app.answer('确定')
    await expect(app.button('重试')).toBeVisible()
    // With the state unknown, a pay button here would invite a second payment of a settled cost.
    await expect(app.button(/支付$/)).toHaveCount(0)
    await app.tap('重试')
    await expect(app.infoRow('费用状态')).toContainText('已支付')
  })

test('a cost that was paid otherwise while a payment is watched shows as paid on the return', async ({ app, page }) => {
  await openWorkOrder(app, 'QM2100004')
  await page.evaluate(() => addEventListener('launch', (event) => event.preventDefault()))
  // The watch hears WAIT_PAY to the end, so the paid state below has to come from reading the work
  // order itself anew.
  await page.route(/getWorkOrderPaymentResult/, (route) => route.fulfill({ json: { code: 200, data: 'WAIT_PAY' } }))
  await app.actions.getByText('去支付').click()
  await way(app, '支付宝支付').click()
  const begun = page.waitForResponse(/payByWeb$/)
  await app.answer('确认支付')
  await app.answer('我知道了')
  // This goes to the back end directly and past the app's pages, which therefore can't notice it
  // by themselves.
  await page.request.post((await (await begun).json()).data.url)
  await app.leaveAndReturn()
  await expect(app.infoRow('费用状态')).toContainText('已支付')
})

test('a payment outside is watched on its own work order alone, and told once', async ({ app, page }) => {
  await app.startOn(LIST, 4)
  await page.evaluate(() => addEventListener('launch', (event) => event.preventDefault()))
  await app.tab(/^待支付/).click()
  await cards(app).filter({ hasText: 'QM2100004' }).click()
  await app.actions.getByText('去支付').click()
  await way(app, '支付宝支付').click()
  const begun = page.waitForResponse(/payByWeb$/)
  // With the reply held back, the sheet is caught in the middle of starting the payment, when
  // Escape must not close it.
  const release = await app.hold(/payByWeb$/)
  await app.answer('确认支付')
  // If sheet and page could be left now, Alipay would open with nobody watching.
  await page.keyboard.press('Escape')
  await expect(app.dialog).toContainText('工单支付')
  release()
  const { url } = (await (await begun).json()).data
  await expect(app.dialog).toContainText('支付正在处理中')

  const polls = app.sentTo(/getWorkOrderPaymentResult/)
  await app.answer('我知道了')
  await app.tap('返回')
  await cards(app).filter({ hasText: 'QM2100006' }).click()
  await expect(app.infoRow('支付时间1')).toContainText('已支付')
  await page.request.post(url)
  // Emptying the array in place keeps it the one that sentTo fills. Polls from the first work
  // order are dropped, and what comes now would stem from the other one, where a return must not
  // ask.
  polls.length = 0
  await app.leaveAndReturn()
  await app.tap('返回')
  expect(polls).toEqual([])

  await cards(app).filter({ hasText: 'QM2100004' }).click()
  await app.expectToast('支付成功')
  await expect(app.infoRow('费用状态')).toContainText('已支付')
  await app.leaveAndReturn()
  await app.tap('返回')
  await expect(app.tab(/^待支付/)).toHaveText(/1$/)
  // Opening the work order again asked once and reported the success. The return after it added no
  // poll, since the outcome was known.
  expect(polls).toHaveLength(1)
})
