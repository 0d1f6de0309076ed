/*
 * Follows fees from the payment page to an outside Alipay page or a bank transfer, and on to the
 * records, ledgers and statements. For Alipay, `payByAlipay` returns the opened page, and the test
 * decides when to confirm there; the app learns of it by asking the server, for instance when the
 * user comes back. A transfer is instead filed with a voucher and waits for review. The tests
 * reorder these events, by holding replies, leaving the app or blocking the window, and check that
 * a settled fee isn't offered again.
 */
import { expectHandy } from '../handy'
import { choose, picture } from '../pictureWalk'
import { type App, expect, test } from '../walk'
import { FINANCE, yuanIn } from './financeWalk'

const PAYMENT = '/pages/cashPage/payment/payment'
const RECOGNITION = '算法识别费'
const SERVICE = '运营服务费'

/**
 * Matches the whole name, since a fee can also have buttons such as 1笔转账审核中 beside 支付 and 明细.
 */
const tapOn = (app: App, fee: string, name: string) =>
  app.region(fee).getByRole('button', { name, exact: true }).click()

async function pay(app: App, fee: string, method: string) {
  await tapOn(app, fee, '支付')
  await app.dialog.getByText(method).click()
  await app.answer('确定')
}

/** Gives the page that has opened outside the app. */
async function payByAlipay(app: App, fee: string) {
  // Listens before the payment starts, because the page may open before a later listener is in
  // place.
  const opened = app.page.context().waitForEvent('page')
  await pay(app, fee, '支付宝支付')
  return opened
}

test('fees are paid by Alipay, also when the app was ended meanwhile', async ({ app, page }) => {
  // Three pages of history, so that the two returns at the end lead to the finance page and then
  // home.
  await app.startOn(['/pages/index/index', FINANCE, PAYMENT], 4)
  // The sum of ¥86.50 for recognition and ¥240.00 for service; the device fee has nothing due.
  await expect(app.region('待支付金额')).toContainText('¥326.50')
  await tapOn(app, '设备款', '支付')
  await app.expectToast('无需支付！')

  const started = app.sentTo(/startDeviceDebtPayment/)
  const first = await payByAlipay(app, RECOGNITION)
  await expect(first.getByText('¥86.50')).toBeVisible()
  await expect(app.dialog).toContainText('如您已完成支付，请勿重复发起！')
  await app.answer('我知道了')
  // A return without having paid doesn't end the watch.
  const asked = page.waitForResponse(/queryStatus/)
  await app.leaveAndReturn()
  // Paying before this reply had come could let the first return already find the fee paid, and
  // the unpaid case would go untested.
  await asked
  await expect(app.dialog).toBeHidden()
  await first.getByRole('button', { name: '确认付款' }).click()
  await app.leaveAndReturn()
  await app.expectToast('支付成功')
  await expect(app.region(RECOGNITION)).toContainText('¥0.00')

  const second = await payByAlipay(app, SERVICE)
  // Ends the app with the payment still open. Coming back loads it anew, so it has to know of the
  // payment from something that outlived the page.
  await page.goto('about:blank')
  await second.getByRole('button', { name: '确认付款' }).click()
  await expect(second.getByText('付款成功')).toBeVisible()
  await page.goBack()
  await app.expectToast('支付成功')
  await expect(app.region('待支付金额')).toContainText('¥0.00')
  // One request for each payment: neither the returns nor the reload started another.
  expect(started.map(({ amount }) => amount)).toEqual([86.5, 240])

  await app.go('返回', '财务管理')
  await expect(app.block('待支付费用').last()).toContainText('¥0.00')
  await app.go('费用支付记录', '支付记录')
  await expect(app.cards).toHaveText([
    /运营服务费支付完成¥240.*支付宝/,
    /算法识别费支付完成¥86.5/,
    /激活费用支付完成¥1200/,
  ])
  await app.tap('今日')
  await expect(app.cards).toHaveCount(2)
  await app.go('返回', '财务管理')
  await app.tap('返回')
  // This check comes first because it waits for the dialog; the negative one alone would also pass
  // on a dialog not yet filled.
  await expect(app.dialog).toContainText('储值账户余额告警')
  await expect(app.dialog).not.toContainText('费用欠费告警')
})

test('a payment page that the browser blocks is offered again', async ({ app, page }) => {
  await app.startOn(PAYMENT, 4)
  await page.evaluate(() => {
    const { open } = window
    window.open = () => {
      // Puts the real function back before returning null, the answer of a browser that blocks a
      // window. So the first attempt fails and the tap on 打开 succeeds.
      window.open = open
      return null
    }
  })
  await pay(app, RECOGNITION, '支付宝支付')
  await expect(app.dialog).toContainText('浏览器拦截了新窗口')
  const opened = page.context().waitForEvent('page')
  await app.answer('打开')
  await expect((await opened).getByText('¥86.50')).toBeVisible()
  await expect(app.dialog).toContainText('支付正在处理中')
})

test('a fee that has been paid is never offered again', async ({ app, page }) => {
  await app.startOn(PAYMENT, 4)
  const release = await app.hold(/startDeviceDebtPayment/)
  const opened = page.context().waitForEvent('page')
  await pay(app, RECOGNITION, '支付宝支付')
  // While the request is on its way, Escape must not close the dialog, as the payment may already
  // have been started.
  await page.keyboard.press('Escape')
  await expect(app.dialog).toContainText('请选择付款方式')
  release()
  const first = await opened
  await app.answer('我知道了')
  const second = await payByAlipay(app, SERVICE)
  await app.answer('我知道了')

  // The second payment has taken the watch from the first.
  await first.getByRole('button', { name: '确认付款' }).click()
  await expect(first.getByText('付款成功')).toBeVisible()
  // The first payment is no longer watched, yet the fee drops to zero, because the return also
  // makes the page read the fees again.
  await app.leaveAndReturn()
  await expect(app.region(RECOGNITION)).toContainText('¥0.00')

  // From here the page can learn that the second payment succeeded but not what is still due. It
  // has to withdraw its pay buttons, since the old amounts would invite paying twice.
  await page.route(/queryUnpaidt/, (route) => route.abort())
  await second.getByRole('button', { name: '确认付款' }).click()
  // Nobody returns to the app here, so the page has to notice the payment by itself, which takes
  // longer than an ordinary check.
  await expect(app.button('重试')).toBeVisible({ timeout: 10_000 })
  await expect(app.button('支付')).toHaveCount(0)
})

test('the back key on the notice of a payment leaves the page what it is reading', async ({ app, page }) => {
  await app.startOn(PAYMENT, 4)
  const first = await payByAlipay(app, RECOGNITION)
  await app.answer('我知道了')
  await payByAlipay(app, SERVICE)
  await expect(app.dialog).toContainText('支付正在处理中')
  await first.getByRole('button', { name: '确认付款' }).click()
  await expect(first.getByText('付款成功')).toBeVisible()

  // Holds the reading of the fees that the return sets off, so that the notice is closed in the
  // middle of it. The reply released afterwards still has to reach the page.
  const release = await app.hold(/queryUnpaidt/, () => app.leaveAndReturn())
  await page.goBack()
  await expect(app.dialog).toBeHidden()
  release()
  await expect(app.region(RECOGNITION)).toContainText('¥0.00')
})

test('a rejected transfer is pointed to until it has been seen, and a new one goes to review', async ({
  app,
  page,
}) => {
  await app.startOn(PAYMENT, 9)
  await tapOn(app, SERVICE, '1笔转账已驳回')
  await expect(app.dialog).toContainText(/已驳回应付金额 ¥240.00.*备注：已从对公账户转出/)
  await expectHandy(app)
  await app.answer('确认')
  await page.reload()
  // The text has to end with the two plain buttons. As this comes after a reload, the notice once
  // seen is remembered beyond the page.
  await expect(app.region(SERVICE)).toHaveText(/明细\s*支付$/)

  await tapOn(app, SERVICE, '支付')
  await app.answer('确定')
  await app.expectToast('请选择支付方式！')
  await app.dialog.getByText('银行转账').click()
  await app.answer('确定')
  await app.answer('确认')
  await expect(app.dialog.getByRole('alert')).toHaveText('请上传付款凭证')
  await choose(app, app.button('添加图片'), [await picture(app, 'voucher.png', 300, 200)])
  await expect(app.dialog.getByRole('alert')).toBeHidden()
  await app.field('请输入内容').fill('重新转账')
  await expectHandy(app)

  // Fails once. The dialog has to stay open with the picture and the note, because the next
  // attempt sends them without filling anything in again.
  await page.route(/startOffline/, (route) => route.fulfill({ json: { code: 500, message: '服务繁忙' } }), { times: 1 })
  await app.answer('确认')
  await app.expectToast('服务繁忙')
  const release = await app.hold(/startOffline/)
  await app.answer('确认')
  // As with Alipay, Escape is refused while the transfer is being sent; the note still in its
  // field shows that the dialog stayed.
  await page.keyboard.press('Escape')
  await expect(app.field('请输入内容')).toHaveValue('重新转账')
  release()
  await app.expectToast('提交成功！')
  await tapOn(app, SERVICE, '1笔转账审核中')
  await expect(app.dialog).toContainText(/审核中应付金额 ¥240.00.*备注：重新转账/)
  await expect(app.dialog.getByRole('img', { name: '图片1' })).toHaveJSProperty('naturalWidth', 300)
  await app.answer('确认')
  await tapOn(app, SERVICE, '支付')
  // A transfer under review bars any other payment of this fee, or it could be paid twice.
  await app.expectToast('存在银行转账审核中，暂不支持进行支付！')
})

test('without the right to pay, the page can only be read', async ({ app }) => {
  await app.startOn(PAYMENT, 3)
  await tapOn(app, SERVICE, '支付')
  await app.expectToast('暂无权限')
})

test('each fee has its lists', async ({ app }) => {
  await app.startOn(PAYMENT, 9)
  await tapOn(app, '设备款', '明细')
  await expect(app.cards).toHaveText([/丨.*启用中应付金额: ¥1,200.00/, /丨.*已锁定应付金额: ¥1,200.00/])
  await app.go('返回', '费用支付')
  await tapOn(app, RECOGNITION, '明细')
  await expect(app.cards.first()).toHaveText(/^条数: \d+条应付金额: ¥\d\.\d0日期: \d{4}-\d\d-\d\d$/)
  await app.go('返回', '费用支付')
  await tapOn(app, SERVICE, '明细')
  await expect(app.panel.getByRole('article').last()).toHaveText(
    /逾期未续费应付金额: ¥30.00支付截止时间: [\d-]{10}到期时间: [\d-]{10}$/,
  )
  await app.tab('平台服务费').click()
  await expect(app.panel.getByRole('article')).toHaveText([/启用中-待续费应付金额: ¥50.00/, /¥50.00/])
})

test("a day's lines add up to the day, in both ledgers", async ({ app, page }) => {
  // On the first of a month the usual period has no finished day.
  const yesterday = new Date(Date.now() - 86_400_000).toLocaleDateString('sv')
  // Changes the start date in the request body and passes it on, so the period holds yesterday and
  // today whatever the day of the month.
  await page.route(/dailyBill\/page/, (route) =>
    route.fallback({ postData: { ...route.request().postDataJSON(), startBillingDate: yesterday } }),
  )
  await app.startOn('/pages/cashPage/billList/billList')
  await expect(app.cards.first()).toContainText('未出账')

  for (const [ledger, days] of [
    ['资金账单', 2],
    ['储值账单', 1],
  ] as const) {
    await app.tab(ledger).click()
    await expect(app.cards).toHaveCount(days)
    // Drops the first bold figure of the card; what remains is income at index 0 and spending at
    // 1, in the order of the two regions read below.
    const totals = (await app.cards.last().locator('b').allInnerTexts()).slice(1).map(Number)
    await app.cards.last().getByRole('button').click()
    // `allInnerTexts` doesn't wait, so the page has to be drawn before the lines are read.
    // Otherwise an empty list would add up to 0.
    await expect(app.region('支出汇总')).toBeVisible()
    for (const [index, title] of ['收入汇总', '支出汇总'].entries()) {
      const lines = await app.region(title).locator('.value').allInnerTexts()
      // A missing total becomes NaN, which is close to no number, so the check fails instead of
      // passing by chance.
      expect(lines.reduce((sum, line) => sum + yuanIn(line), 0)).toBeCloseTo(totals[index] ?? NaN, 2)
    }
    // Makes sure that the comparison wasn't merely 0 with 0.
    expect(totals[1]).toBeGreaterThan(0)
    await app.go('返回', '财务帐单')
  }
})

test('statements follow the last of several quick choices, and open their lines', async ({ app }) => {
  const asked = app.sentTo(/feePaymentDetail\/page/)
  await app.startOn('/pages/cashPage/expenseDetail/expenseDetail', 9)
  const statements = app.button(/应付金额/)
  await expect(statements).toHaveCount(5)
  await app.screen.evaluate((screen) => {
    // All three clicks happen in one go inside the page, with no pause for a reply. The last one,
    // index 1, has to win.
    for (const index of [2, 0, 1]) screen.querySelectorAll<HTMLElement>('.tag')[index]?.click()
  })
  await expect.poll(() => statements.count()).toBeGreaterThan(5)
  // Counts both ends: the same start and end date gives 1, and dates six days apart give 7.
  const days = ({ startDate, endDate }: Record<string, unknown>) =>
    (Date.parse(`${endDate}`) - Date.parse(`${startDate}`)) / 86_400_000 + 1
  // One request for today on opening and one for the final choice; the two choices passed over
  // sent none.
  expect(asked.map(days)).toEqual([1, 7])

  await app.tap('自定义日期')
  await app.answer('确定')
  await expect(app.button(/^\d\d\.\d\d-\d\d\.\d\d$/)).toBeVisible()
  await expect(app.button('最近7天')).toHaveAttribute('aria-pressed', 'false')
  await expect.poll(() => asked.length).toBe(3)

  await statements.filter({ hasText: '手机号验证服务费' }).first().click()
  await app.expectTitle('费用详情')
  // The ¥0.80 is the sum of the four orders of ¥0.20 listed under it.
  await expect(app.screen).toContainText('未结清应付金额¥0.80已付金额¥0.00待付金额¥0.80')
  await expect(app.cards).toHaveText(Array(4).fill(/^订单编号: \d{19}应付金额: ¥0.20$/))
  await expectHandy(app)
})
