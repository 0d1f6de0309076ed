/*
 * Walks through cashing out: the amount and destination, the dialog with the fee, the code sent by
 * message, and then the records and account settings. `beginCashout` goes as far as the code and
 * returns the balance read beforehand, which later checks compare with the new one. `enterCode`
 * then completes the payment or has it refused. Several tests hold, abort or replace replies, and
 * collect the requests sent, to show that a cash-out isn't carried out twice or reported wrongly.
 */
import { formatPrice } from '../../src/utils/format'
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import { enterCode, FINANCE, pickDaysSince, yuanIn } from './financeWalk'

const WECHAT = '微信可用余额'
const amountField = (app: App) => app.field('0.00')
const balance = async (app: App) => yuanIn(await app.block(WECHAT).innerText())
/**
 * Polls because the page may still be loading the new balance. Two digits allow for floating-point
 * error but not for a missing cent.
 */
const expectBalance = (app: App, amount: number) => expect.poll(() => balance(app)).toBeCloseTo(amount, 2)

async function openCashout(app: App, label = WECHAT) {
  await app.block(label).getByRole('button', { name: '提现' }).click()
  await app.expectTitle('提现中心')
}

async function choose(app: App, destination: string) {
  await app.tap(/^提现方式/)
  await app.dialog.getByText(destination, { exact: true }).click()
  await app.answer('确定')
  // The dialog has to be gone before the caller goes on, or the next tap could meet it instead of
  // the page.
  await expect(app.dialog).toBeHidden()
}

async function cashOut(app: App, amount: string) {
  await amountField(app).fill(amount)
  await app.tap('提现')
}

/** Up to the dialog that asks for the code. Gives the balance before. */
async function beginCashout(app: App) {
  await app.startOn(FINANCE)
  // Has to be read here, since the next step leaves the page that shows this balance.
  const before = await balance(app)
  await openCashout(app)
  await choose(app, '对私账户')
  await cashOut(app, '100')
  // The rate alone would give ¥0.10 on ¥100, so the fee of ¥1.00 isn't simply amount times rate.
  await expect(app.dialog).toContainText(/￥100.00手续费￥1.00费率0.10%/)
  await app.answer('确定')
  await app.expectToast('验证码已发送')
  return before
}

test('a cash-out lowers the balance once, however slow the line, and its record comes to succeed', async ({ app }) => {
  const before = await beginCashout(app)
  await expectHandy(app)
  // Listening starts before the first code is entered, and the list keeps growing, so the check
  // near the end sees both attempts.
  const sent = app.sentTo(/startCashout/)
  await enterCode(app, '9999')
  await app.expectToast('验证码错误')
  await expect(app.field('请输入验证码')).toHaveValue('9999')

  // No second attempt passes within three seconds of the first, and its button says so.
  await expect(app.dialog.getByRole('button', { name: '确定' })).toHaveClass(/loading/)
  const release = await app.hold(/startCashout/)
  await enterCode(app)
  // Outlasts the three-second lock. From here on, only the request still held can keep the next
  // tap from sending another.
  await app.page.waitForTimeout(3100)
  await app.dialog.getByRole('button', { name: '确定' }).dispatchEvent('click')
  release()
  await expect(app.dialog).toContainText('提现成功')
  await app.answer('确定')
  await app.expectTitle('财务管理')
  // The balance falls by the amount alone; the fee of ¥1.00 isn't taken on top.
  await expectBalance(app, before - 100)
  expect(sent.map(({ code }) => code)).toEqual(['9999', '1234'])

  await app.go('提现记录')
  // A list with one pattern demands exactly one record, so the attempt with the wrong code has
  // left none.
  await expect(app.screen.getByRole('article')).toHaveText([/提现金额：¥ 100\.00到账渠道：银行卡.*提现中/])
  await expectHandy(app)
  await app.tap('提现中详情')
  await app.expectToast('财务转账条目暂无详情信息')
  await app.tap('刷新状态')
  await app.tap('提现成功详情')
  await expect(app.text('银行卡账户 621****866')).toBeVisible()
  await app.go('返回', '提现记录')
  await app.go('返回', '财务管理')
  await app.tap('返回')
  await expect(app.tabBar).toBeVisible()
})

test('after a lost reply nothing is left to send again, and the balance tells what happened', async ({ app, page }) => {
  const before = await beginCashout(app)
  await page.route(/startCashout/, async (route) => {
    // The server receives the request and carries it out; the abort then hides its reply. To the
    // page this looks like a network failure, though the money has gone.
    await route.fetch()
    await route.abort()
  })
  for (const balance of [/getEnableCashout/, /queryByOrganizationId/])
    await page.route(balance, (route) => route.abort())
  await enterCode(app)
  await expect(app.dialog).toContainText('操作结果未知')
  await app.answer('确定')
  await expect(app.dialog).toBeHidden()
  // While the line is still down, no page shows the old balance as if nothing had gone.
  await expect(app.button('重试')).toBeVisible()
  // The two queries come back one at a time: this one revives the cash-out page, while the finance
  // page still has to fail and offer its own retry.
  await page.unroute(/getEnableCashout/)
  await app.tap('重试')
  // An empty amount means that the retry has brought back the page without the old order, which
  // could otherwise be sent twice.
  await expect(amountField(app)).toHaveValue('')
  await expect(app.text(`可用余额：¥${formatPrice(before - 100)}`)).toBeVisible()
  await app.go('返回', '财务管理')
  await expect(app.button('重试')).toBeVisible()
  await page.unroute(/queryByOrganizationId/)
  await app.tap('重试')
  await expectBalance(app, before - 100)
})

test('the countdown goes on when the dialog is opened again, and no second code is sent', async ({ app }) => {
  await beginCashout(app)
  // Starts after `beginCashout`, so the code already sent isn't in the list and an empty list
  // means no second one.
  const asked = app.sentTo(/sendSafeVerificationCode/)
  await app.field('请输入验证码').fill('12')
  await app.answer('取消')
  await expect(app.dialog).toContainText('手续费')
  await app.answer('确定')
  await app.expectToast('倒计时结束后再发送')
  // The half-typed '12' must not survive the closing of the dialog.
  await expect(app.field('请输入验证码')).toHaveValue('')
  await expect(app.button(/^\d+s$/)).toBeDisabled()
  expect(asked).toEqual([])
})

test('each limit refuses in its words, and a cancelled pick changes nothing', async ({ app }) => {
  await app.startOn(FINANCE)
  await openCashout(app)
  await expect(app.button('提现')).toBeDisabled()
  await choose(app, '对私账户')
  await cashOut(app, '20001')
  await app.expectToast('提现区间请在¥1 ～ ¥20000之间')
  await expectHandy(app)
  await choose(app, '微信零钱')
  // The amount isn't entered again: 20001 stays in the field and is now measured against the limit
  // of the new destination.
  await app.tap('提现')
  await app.expectToast('提现区间请在¥1 ～ ¥500之间')

  await app.tap(/^提现方式/)
  await app.dialog.getByText('对私账户').click()
  await expectHandy(app)
  await app.answer('取消')
  await cashOut(app, '800')
  // With 对私账户 the dialog would show ¥800.00, which its limit allows. ¥500.00, the most for 微信零钱,
  // proves that the cancelled pick didn't take effect.
  await expect(app.dialog).toContainText(/￥500.00手续费￥0.00\s*取消/)
  await app.answer('取消')
  await expect(app.dialog).toBeHidden()

  await app.tap('取消')
  await openCashout(app, '支付宝可用余额')
  await choose(app, '对公账户')
  await cashOut(app, '9.99')
  await app.expectToast('提现区间请在¥10 ～ ¥50000之间')
  await app.tap('全部提现')
  // Filled with 50000, the top of the range that the refusal has just named.
  await expect(amountField(app)).toHaveValue('50000')
})

test('an offline transfer names its branch, which is then on record', async ({ app }) => {
  await app.startOn(FINANCE)
  await openCashout(app)
  await choose(app, '线下转账')
  // One yuan below the minimum. The refusals come in a fixed order: first the amount, then the
  // city, then the branch, so each is reached by mending the one before.
  await cashOut(app, '4999')
  await app.expectToast('提现区间请在¥ 5000 ～ ¥100000之间')
  await cashOut(app, '5000')
  await app.expectToast('请选择开户省市')
  await app.tap('请选择开户省市')
  await app.dialog.getByText('湖北省').click()
  await app.dialog.getByText('仙桃市').click()
  await app.tap('提现')
  await app.expectToast('请选择开户行支行')
  await expectHandy(app)
  await app.tap('请选择支行全称')
  await app.field('输入关键词进行搜索').fill('高新')
  // Waits until the search has narrowed the list to one branch.
  await expect(app.dialog.getByRole('radio')).toHaveCount(1)
  await expectHandy(app)
  await app.dialog.getByText('招商银行仙桃市高新支行').click()
  await app.tap('提现')
  // Nothing but white space may stand between the amount and the button, so no fee is shown for
  // this destination.
  await expect(app.dialog).toContainText(/￥5,000.00\s*取消/)
  await app.answer('确定')
  await enterCode(app)
  await expect(app.dialog).toContainText('提现成功')
  await app.answer('确定')

  await openCashout(app)
  await choose(app, '线下转账')
  await expect(app.text('招商银行仙桃市高新支行')).toBeVisible()
  await app.tap('修改支行')
  await expect(app.text('请选择开户省市')).toBeVisible()
})

test('earlier records are found by their days, with a receipt or the reason of a failure', async ({ app }) => {
  await app.startOn('/pages/cashPage/cashRecord')
  await expect(app.text('暂无数据')).toBeVisible()
  await app.field('选择时间').click()
  await pickDaysSince(app, 3)
  await app.expectToast('查询时间禁止超过三个月，请重新选择')
  await pickDaysSince(app, 1)
  await app.tap('搜索')
  await expect(app.screen.getByRole('article')).toHaveCount(4)

  await app.tap('提现失败详情')
  await expect(app.text('提现失败原因：收款户名与卡号不符')).toBeVisible()
  await app.tap('返回')
  await app.screen.getByRole('article').filter({ hasText: '财务转账' }).getByRole('button').click()
  await expect(app.screen).toContainText('回执说明: 已转账至尾号8866的银行卡')
  // A picture that fails to load has a natural width of 0, so this proves more than the presence
  // of the element.
  await expect(app.screen.getByRole('img', { name: '回执图片' })).toHaveJSProperty('naturalWidth', 360)
})

test('unpaid fees block a cash-out, and an organization over merchants is offered none', async ({ app }) => {
  await app.startOn(FINANCE, 4)
  await app.block(WECHAT).getByRole('button').click()
  await app.expectToast('您还有设备欠款未缴清，暂不支持提现')
  await app.expectTitle('财务管理')

  await app.startOn(FINANCE, 2, '华东大区')
  // The text has to end with the amount, which leaves no room for a 提现 button after it.
  await expect(app.block(WECHAT)).toHaveText(/¥0.00$/)
  await expect(app.block('储值余额').filter({ hasNotText: '账户余额' })).toHaveCount(0)
})

test('a bank card and a WeChat account are set up', async ({ app, page }) => {
  await app.startOn('/pages/cashPage/cashSetting', 9)
  const configure = (name: string) => app.region(name).getByRole('button').click()
  await expect(app.region('银行卡账户(微信)')).toContainText('未配置- (-)')
  await expectHandy(app)

  const failure = { json: { code: 500, message: '账户查询失败' } }
  // Registered before the form opens, so that its first two account queries fail and the third
  // gets through.
  await page.route(/organizationAccount\/queryByOrganizationId/, (route) => route.fulfill(failure), { times: 2 })
  const sent = app.sentTo(/setCashoutAccount/)
  await configure('银行卡账户(微信)')
  await expect(app.screen.getByRole('radio', { name: '对公账户' })).toBeDisabled()
  await app.tap('提交')
  await expect(app.screen.getByRole('alert')).toHaveText(['请填写持卡户名', '请填写持卡卡号', '请填机构名称'])
  await expectHandy(app)
  await app.field('请填持卡户名').fill('林晓')
  // Typed with dots and a space, which the saved account shown later no longer has.
  await app.field('请填持卡卡号').fill('6222.0200 0000.5120')
  await app.tap('请填机构名称')
  await app.dialog.getByText('工商银行').click()
  await app.answer('确定')
  await app.tap('提交')
  await expect(app.dialog).toContainText(/账户：138 \d{4} \d{4}/)
  // A refusal that arrives with code 200: the page has to go by the message too, or it would
  // report success.
  await page.route(/setCashoutAccount/, (route) => route.fulfill({ json: { code: 200, message: '户名不符' } }), {
    times: 1,
  })
  await enterCode(app)
  await app.expectToast('账户查询失败')
  await app.answer('确定')
  await app.expectToast('户名不符')
  // One request so far: the confirmation whose account query failed sent nothing. The one that did
  // go out carries the account's id.
  expect(sent).toMatchObject([{ orgAccountId: expect.any(Number) }])
  await app.answer('确定')
  await app.expectToast('添加成功')
  await expect(app.region('银行卡账户(微信)')).toContainText('对私银行卡账户6222020000005120 (林晓)')

  // The wait begins before the tap that causes the reply and is awaited later; begun afterwards,
  // it could miss it.
  const built = page.waitForResponse(/buildAuthorizationUrl/)
  await configure('微信零钱')
  await expect(app.screen.getByRole('img', { name: '微信授权二维码' })).toBeVisible()
  await app.tap('我已扫描,点击自动获取OpenID')
  await app.expectToast('请重新扫码，或者手机扫描完成进行复制粘贴')
  // Plays the part of the phone by posting to the address from the reply. The first tap came
  // before this and found no OpenID.
  await page.request.post((await (await built).json()).data.url)
  await app.tap('我已扫描,点击自动获取OpenID')
  await expect(app.field('请填写微信OpenID')).toHaveValue(/^o\w{27}$/)
  await app.field('请填写姓名').fill('林晓')
  await app.tap('提交')
  await enterCode(app)
  await expect(app.region('微信零钱')).toContainText(/o\w{27} \(林晓\)/)
})
