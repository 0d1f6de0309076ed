/*
 * Walks through the ways to a new password: forgotten, forced at the first login, too weak or used
 * too long. The reset page ends at the login, so a finished change is followed by a login with
 * NEW_PASSWORD. The answers of POLICY decide which notice appears, and since a notice is tied to
 * the day, nextDay moves the page's clock to bring the next check.
 */
import type { Page } from '@playwright/test'
import { type App, account, expect, PASSWORD, test } from '../walk'

const NEW_PASSWORD = 'fresh-2027'
const POLICY = '**/getPasswordSecurity'
const tooOld = { code: 200, data: { popPasswordExpire: true, passwordRemainDays: 0, passwordUsedMonths: 6 } }

/**
 * Returns right after the tap, so the caller checks the outcome: a wrong code such as 000000 can
 * be tried with it as well.
 */
async function submitPassword(app: App, code = '123456') {
  await app.field('请输入验证码').fill(code)
  await app.field('请输入8-18位密码').fill(NEW_PASSWORD)
  await app.field('请确认密码').fill(NEW_PASSWORD)
  await app.tap('确认修改')
}

/**
 * Needs the reset page open with the phone number already in it. The last line waits for the
 * login's empty password field, so that a login that follows does not type into the page being
 * left.
 */
async function changePassword(app: App) {
  await app.tap('获取验证码')
  await app.expectToast('验证码已发送')
  await submitPassword(app)
  await app.expectToast('修改成功！')
  await expect(app.field('请输入密码')).toHaveValue('')
}

/**
 * Reads the page's own clock, not the runner's, so calls add up: two of them move it by 50 hours.
 * 25 hours are more than a full day and cross midnight at any hour.
 */
const nextDay = async (page: Page) => page.clock.setFixedTime((await page.evaluate(() => Date.now())) + 25 * 3600_000)

test('a forgotten password is replaced: the new one logs in, the old one does not', async ({ app, page }) => {
  const mobile = account(1)
  await page.goto('/')
  await app.tap('忘记密码')
  await app.expectTitle('修改密码')
  await app.tap('确认修改')
  await app.expectToast('请输入完整的信息！')
  await app.tap('获取验证码')
  await app.expectToast('请输入手机号')
  await app.field('请输入手机号').fill('13900000000')
  await app.tap('获取验证码')
  await app.expectToast('账号不存在')

  // Turns 13900000000 into 139 0000 0000, to show that the spaces do no harm, neither here nor at
  // the login below.
  const grouped = mobile.replace(/(...)(....)/, '$1 $2 ')
  await app.field('请输入手机号').fill(grouped)
  await app.tap('获取验证码')
  await app.expectToast('验证码已发送')
  await app.button(/^\d+秒重新获取$/).click({ force: true })
  await app.expectToast('倒计时结束后再发送')
  await app.leaveAndReturn()

  // The first has 7 characters, one too few, and stays low despite three kinds of them; with 8,
  // letters and digits give the middle level and a sign added gives the high one.
  for (const [password, level] of Object.entries({ 'ab12!?c': '低', abcd1234: '中', 'abcd123!': '高' })) {
    await app.field('请输入8-18位密码').fill(password)
    await expect(app.screen.getByLabel('新密码强度')).toHaveText(level)
  }
  await submitPassword(app, '000000')
  await app.expectToast('验证码错误')
  // Only the code is typed again, so the refusal must have left both passwords in the form.
  await app.field('请输入验证码').fill('123456')
  await app.tap('确认修改')
  await app.expectToast('修改成功！')

  await expect(app.button('登录')).toBeVisible()
  await expect(app.field('请输入手机号')).toHaveValue(mobile)
  await app.submitLogin(mobile)
  await app.expectToast('用户名或密码错误')
  await app.submitLogin(grouped, NEW_PASSWORD)
  await expect(app.tabBar).toBeVisible()
})

test('a code for an e-mail address can be asked for again after a minute', async ({ app, page }) => {
  await page.route('**/sendVerificationCode*', (route) => route.fulfill({ json: { code: 200 } }))
  await page.goto('/')
  await app.tap('忘记密码')
  await app.expectTitle('修改密码')
  await app.field('请输入手机号').fill('lin@mail.example')
  await app.tap('获取验证码')
  await app.expectToast('验证码已发送, 请查看邮箱')
  // 61 seconds pass the minute by one. Timers keep their natural pace under setFixedTime, so the
  // countdown has to follow the clock: one that counts ticks would still be running.
  await page.clock.setFixedTime(Date.now() + 61_000)
  await expect(app.button('重新获取')).toBeEnabled()
})

test('a change on the private deployment is made there; the mine tab offers it for the own account alone', async ({
  app,
  page,
}) => {
  const mobile = account(8)
  await page.route(POLICY, (route) => route.fulfill({ json: tooOld }))
  const logIn = async (password: string) => {
    await app.submitLogin(mobile, password)
    await app.dialog.getByRole('radio', { name: '北辰智能零售' }).click()
    await app.dialog.getByLabel('阅读并接受').check()
    await app.answer('确定')
  }
  await page.goto('/')
  await logIn(PASSWORD)
  await app.answer('去修改')
  await changePassword(app)
  await logIn(NEW_PASSWORD)
  await expect(app.tabBar).toBeVisible()

  await app.openTab('我的')
  await app.tap('修改密码')
  await expect(app.field('请输入手机号')).toHaveValue(mobile)
  await expect(app.field('请输入手机号')).not.toBeEditable()
})

test('a first login gets no further without a password of its own', async ({ app, page }) => {
  const mobile = account(6)
  // Somebody else has passed the check on this phone today, and the reset page has been told the newcomer's name.
  await app.logIn(1)
  await page.evaluate(() => localStorage.removeItem('isCheckAgreement'))
  await page.reload()
  await app.tap('忘记密码')
  await app.expectTitle('修改密码')
  await app.field('请输入手机号').fill(mobile)
  await app.tap('获取验证码')
  await app.expectToast('验证码已发送')
  await page.goBack()
  await expect(app.button('登录')).toBeVisible()

  await app.submitLogin(mobile)
  await expect(app.dialog).toContainText(/修改密码提示\s*首次登录，请您修改为自定义密码/)
  await expect(app.dialog.getByRole('button')).toHaveText(['去修改'])
  await app.answer('去修改')
  await expect(app.text(`账号: ${mobile}`)).toBeVisible()
  await page.goBack()
  await expect(app.dialog).toContainText('首次登录')
  await page.reload()
  await app.submitLogin(mobile)
  await app.answer('去修改')
  await submitPassword(app)
  await expect(app.field('请输入密码')).toHaveValue('')

  await nextDay(page)
  await app.submitLogin(mobile, NEW_PASSWORD)
  await expect(app.tabBar).toBeVisible()
})

test('a weak password is warned of once a day until it is changed', async ({ app, page }) => {
  const mobile = account(7)
  let checks = 0
  // Counts the policy requests: the login's one must also serve the home tab, both on arrival and
  // on coming back to it.
  page.on('request', (request) => request.url().endsWith('/getPasswordSecurity') && checks++)
  await page.goto('/')
  await app.submitLogin(mobile)
  await expect(app.dialog).toContainText(/密码风险提示\s*您的密码强度低，为了您的信息安全请在3天内及时修改密码/)
  await expect(app.button('登录')).not.toHaveClass(/loading/)
  await app.answer('稍后修改')
  await expect(app.tabBar).toBeVisible()
  await app.openTab('我的')
  await app.openTab('首页')
  expect(checks).toBe(1)

  await nextDay(page)
  await app.leaveAndReturn()
  await app.answer('去修改')
  await changePassword(app)
  await nextDay(page)
  await app.submitLogin(mobile, NEW_PASSWORD)
  await expect(app.tabBar).toBeVisible()
})

test('a notice that was put off does not come back with a late answer', async ({ app, page }) => {
  await app.logIn(7)
  await nextDay(page)
  await app.leaveAndReturn()
  await expect(app.dialog).toContainText('密码风险提示')
  // The first notice is still open while a second answer is held back; it is put off before that
  // answer comes.
  const release = await app.hold(POLICY, () => app.leaveAndReturn())
  await app.answer('稍后修改')
  const answered = page.waitForResponse(POLICY)
  release()
  // finished() waits for the whole body, so the page has been sent the late answer before the tabs
  // are changed.
  await (await answered).finished()
  await app.openTab('我的')
  await app.openTab('首页')
  await expect(app.dialog).toBeHidden()
})

test('a change that the home tab forces cannot be put off', async ({ app, page }) => {
  await app.logIn(1)
  await page.route(POLICY, (route) => route.fulfill({ json: tooOld }))
  const answer = await app.hold(POLICY)
  await nextDay(page)
  await app.leaveAndReturn()
  await app.openTab('我的')
  answer()

  const stillAsks = () => expect(app.screen.getByRole('dialog')).toContainText('您当前密码已使用6月')
  await stillAsks()
  // Runs in the browser and asks which element lies at the tab's middle. With the dialog in front,
  // that is neither the tab nor a child of it, so the result is false.
  const takesTaps = (tab: Element) => {
    const { x, y, width, height } = tab.getBoundingClientRect()
    return tab.contains(document.elementFromPoint(x + width / 2, y + height / 2))
  }
  expect(await app.tabBar.getByRole('button', { name: '我的' }).evaluate(takesTaps)).toBe(false)
  for (const attempt of [() => page.goBack(), () => app.leaveAndReturn(), () => page.reload()]) {
    await attempt()
    await stillAsks()
  }
  await app.answer('去修改')
  await app.expectTitle('修改密码')
  await page.reload()
  await app.expectTitle('修改密码')
  await page.goBack()
  await stillAsks()
})

test('a login waits for a policy that failed, and goes on with one that is empty', async ({ app, page }) => {
  await page.route(POLICY, (route) => route.fulfill({ json: { code: 200 } }))
  // Playwright tries the route added last first, so this one breaks the first request and, spent
  // after one use, leaves the second to the empty answer above.
  await page.route(POLICY, (route) => route.abort(), { times: 1 })
  await page.goto('/')
  await app.submitLogin(account(1))
  await app.expectToast('后端接口连接异常')
  await app.tap('登录')
  await expect(app.tabBar).toBeVisible()
})

test('the home tab reports a weak remembered password, and none that it does not know', async ({ app, page }) => {
  // The back end hands out no weak password, so the typed one is swapped on the way.
  await page.route('**/oauth/token', (route) =>
    route.fallback({ postData: route.request().postData()?.replace('password=weakling', `password=${PASSWORD}`) }),
  )
  await page.goto('/')
  await app.submitLogin(account(1), 'weakling')
  await expect(app.tabBar).toBeVisible()
  await nextDay(page)
  await app.leaveAndReturn()
  await expect(app.dialog).toContainText('密码风险提示')

  // A change of name makes the phone forget the password.
  await page.goto('/#/pages/login/forget?from=login')
  await app.expectTitle('修改密码')
  await app.field('请输入手机号').fill(account(1))
  await app.tap('获取验证码')
  await app.expectToast('验证码已发送')
  // Whichever of the two requests comes first is caught. With the password forgotten there is
  // nothing to report, so the policy is asked for at once.
  const next = page.waitForRequest(/markWeakPassword|getPasswordSecurity/)
  await page.goBack()
  expect((await next).url()).toContain('getPasswordSecurity')
})
