/*
 * Tests logging in, staying logged in and being logged out through the pages themselves, with
 * failures put in by routes on single calls. The number given to `account` selects the user, and
 * with it the tabs, organizations and back ends on offer. Two tests open a second page in the same
 * browser context, which shares its storage with the first, to see what one tab leaves for
 * another.
 */
import { App, account, expect, PASSWORD, test } from '../walk'

test('a merchant logs in, by way of the usual mistakes, and stays logged in', async ({ app, page }) => {
  const mobile = account(1)
  await page.goto('/')
  for (const text of ['Quellmark', '忘记密码', '《运营商服务协议》', '《Quellmark隐私协议》', /^当前版本\d+\.\d+/]) {
    await expect(app.text(text)).toBeVisible()
  }
  await app.tap('登录')
  await app.expectToast('请输入完整的信息！')

  await app.submitLogin(mobile, 'wrong-password')
  await app.expectToast('用户名或密码错误')
  // A refused login leaves both fields filled, so only the password has to be typed again.
  await expect(app.field('请输入手机号')).toHaveValue(mobile)
  await expect(app.field('请输入密码')).toHaveValue('wrong-password')

  await app.field('请输入密码').fill(PASSWORD)
  // With the terms unticked, 登录 asks about them first; 同意并登录 then logs in without another tap on
  // 登录.
  await app.screen.getByLabel('阅读并接受').uncheck()
  await app.tap('登录')
  await expect(app.dialog).toContainText('请阅读并接受以下条款')
  await app.answer('同意并登录')
  await expect(app.text('晨光便利')).toBeVisible()
  await expect(app.tabBar.getByRole('button')).toHaveText(['首页', '货柜', '订单', '数据', '我的'])
  // For a number ending in 0001 the pattern wants 138****0001, followed by the date and the time
  // to the minute.
  await expect(page.locator('.water-mask span').first()).toHaveAttribute(
    'data-text',
    new RegExp(`^[\\da-f.:]+ 林晓\\(138\\*{4}${mobile.slice(-4)}\\) \\d{4}-\\d\\d-\\d\\d \\d\\d:\\d\\d$`),
  )

  // Set up before the reload and awaited after the tap, so that the request can't slip by.
  const call = page.waitForRequest('**/organizationApp/user/recent')
  await page.reload()
  await app.text('晨光便利').click()
  const token = (await call).headers().authorization?.replace('Bearer ', '')
  const plain = await page.evaluate(() => JSON.stringify([localStorage, sessionStorage, history.state]))
  // Without this, a missing token would make the next check meaningless.
  expect(token).toBeTruthy()
  expect(plain).not.toContain(token)
  expect(plain).not.toContain(PASSWORD)
})

test('staff see only the tabs that they may use, whatever address they type', async ({ app, page }) => {
  await app.logInByHand(3)
  await expect(app.tabBar.getByRole('button')).toHaveText(['首页', '我的'])
  // The address names a page whose tab this account lacks, and the app turns to the home page.
  await page.goto('/#/pages/order/order')
  await expect(page).toHaveURL(/index\/index$/)
})

test('an account on both back ends chooses its operator, and every call goes there', async ({ app, page }) => {
  await page.goto('/')
  await app.submitLogin(account(5))
  await expect(app.dialog).toContainText(/选择运营商\s*北辰智能零售\s*其他/)
  await app.answer('确定')
  await app.expectToast('请选择要登录的运营商')
  await app.dialog.getByRole('radio', { name: '北辰智能零售' }).click()
  await app.answer('确定')
  await app.expectToast('请阅读并接受《运营商服务协议》')
  await app.dialog.getByLabel('阅读并接受').check()
  await app.answer('确定')
  await expect(app.text('北辰机场店')).toBeVisible()

  // The refresh token kept must be that back end's too.
  await page.route('**/organizationApp/user/page*', (route) => route.fulfill({ json: { code: 401 } }), { times: 1 })
  // The list is refused just once, so the region can appear only if the app renews its token and
  // asks again.
  await app.text('北辰机场店').click()
  await expect(app.screen.getByRole('region', { name: '北辰智能零售' })).toContainText('北辰机场店')
})

test('an account that only the private deployment knows can log in', async ({ app, page }) => {
  await page.goto('/')
  await app.submitLogin(account(8))
  await expect(app.dialog).toContainText('北辰智能零售')
  await expect(app.dialog).not.toContainText('其他')
})

test('a login without a line says so', async ({ app, page }) => {
  await page.goto('/')
  await page.route('**/oauth/token', (route) => route.abort())
  await app.submitLogin(account(1))
  await app.expectToast('后端接口连接异常')
})

test('a login that was left at the choice of organization is no session', async ({ app, page }) => {
  await page.goto('/')
  await app.submitLogin(account(2))
  await app.expectTitle('组织选择')
  // The reload comes before an organization is chosen, so the login form returns, with the
  // password still filled in.
  await page.reload()
  await expect(app.field('请输入密码')).toHaveValue(PASSWORD)
  await expect(app.tabBar).toBeHidden()
})

test('an expired login asks once and leaves none of its pages behind', async ({ app, page }) => {
  await app.logInByHand(1)
  // Refused without a limit, so that asking again can't help and the session has to end.
  await page.route('**/organizationApp/user/**', (route) => route.fulfill({ status: 401, json: { code: 401 } }))
  await app.text('晨光便利').click()
  await expect(app.dialog).toContainText('登录状态已过期，请重新登录！')
  await app.answer('确定')
  await expect(app.button('登录')).toBeVisible()
  await expect(app.dialog).toBeHidden()
  await expect(page.locator('.page')).toHaveCount(1)
})

test('two tabs of a browser share one session: its tokens, its organization and its end', async ({ app, context }) => {
  await app.logInByHand(2, '华东大区')
  const other = new App(await context.newPage())
  await other.page.goto('/')
  await expect(other.text('华东大区')).toBeVisible()

  // Each tab in turn is refused once. The second one has to renew after the first has already done
  // so, and therefore with the tokens that the first has left.
  for (const tab of [app, other]) {
    await tab.page.route('**/organizationApp/user/page*', (route) => route.fulfill({ json: { code: 401 } }), {
      times: 1,
    })
    await tab.text('华东大区').click()
    await expect(tab.text('青禾校园店')).toBeVisible()
  }

  await other.text('青禾校园店').click()
  await app.openTab('我的')
  await expect(app.screen.locator('header')).toContainText('青禾校园店')

  // Logging out here must bring the other tab to the login form, with no tap or reload there.
  await app.tap('退出登录')
  await app.answer('确定')
  await expect(other.button('登录')).toBeVisible()
})

test('a new install does not inherit the credentials of the old one', async ({ app, page, context }) => {
  await app.logInByHand(1)
  // Out of the app first: its home tab may still have something to store.
  await page.goto('/local/documents/privacy')
  // Clears local storage only; what lies in IndexedDB stays. The empty password field at the end
  // shows that the app doesn't take it up.
  await page.evaluate(() => localStorage.clear())
  const fresh = new App(await context.newPage())
  await fresh.page.goto('/')
  await expect(fresh.field('请输入密码')).toHaveValue('')
})
