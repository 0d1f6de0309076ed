/*
 * Checks the 我的 tab: its header and entries for different accounts, the change of organization,
 * the about page with its agreements, the update mark and the logout. The entries are compared as
 * exact lists, so one too many fails as well as one too few. The logout tests share two helpers:
 * logOut goes through the dialog to the login page, and expectToStayOut then tries to get back in
 * by moving through the history and reloading.
 */
import { android } from '../phoneWalk'
import { type App, expect, test } from '../walk'

const entries = (app: App) => app.screen.locator('.entry')
/**
 * Leaves the number open, so that a new release does not break the lists that use it.
 */
const ABOUT = /^关于Quellmark\s*版本\d+\.\d+/

async function logOut(app: App) {
  await app.openTab('我的')
  await app.tap('退出登录')
  await expect(app.dialog).toContainText('确定要退出登录吗？')
  await app.answer('确定')
  await expect(app.button('登录')).toBeVisible()
}

async function expectToStayOut(app: App) {
  for (const move of ['goBack', 'goForward', 'reload'] as const) {
    await app.page[move]()
    await expect(app.button('登录')).toBeVisible()
    // Exactly one page may be mounted: a second would mean that one from the session is still kept
    // behind the login.
    await expect(app.page.locator('.page')).toHaveCount(1)
  }
}

test('a merchant sees the account and manages its own organization', async ({ app, page }) => {
  const mobile = await app.logIn(1)
  await app.openTab('我的')
  await expect(app.screen.locator('header')).toHaveText(
    new RegExp(`^林\\s*林晓 \\(${mobile}\\)\\s*系统管理员\\s*晨光便利\\s*切换组织\\s*$`),
  )
  await expect(entries(app)).toHaveText([
    '账号管理',
    '修改密码',
    '组织管理',
    '商户进件管理',
    '帮助专区',
    '联系客服',
    ABOUT,
    '退出登录',
  ])
  await app.tap('组织管理')
  await expect(page).toHaveURL(/orgManage\?organizationType=2$/)
  expect(await page.evaluate(() => localStorage.getItem('orgManageInfo'))).toContain('晨光便利')
  await app.tap('返回')
  await app.tap('联系客服')
  await app.expectTitle('联系客服')
})

test('staff see only the entries that need no right', async ({ app }) => {
  await app.logIn(3)
  await app.openTab('我的')
  await expect(entries(app)).toHaveText(['修改密码', '帮助专区', ABOUT, '退出登录'])
})

test('an organization chooses whom to manage; after a change the tab is that of the new one', async ({ app, page }) => {
  await app.logIn(2, '华东大区')
  await app.openTab('我的')
  // Each entry leads to the same page for choosing, and from tells it what the choice is for.
  for (const [entry, from] of Object.entries({ 组织管理: 'manage', 新增组织: 'add' })) {
    await app.tap(entry)
    await expect(page).toHaveURL(new RegExp(`selectOrganization\\?from=${from}$`))
    await app.tap('返回')
  }

  await app.tap('切换组织')
  await expect(app.screen.getByRole('button', { pressed: true }).last()).toContainText('华东大区')
  await app.text('青禾校园店').click()
  // The tab was already opened under 华东大区, so opening it again shows whether role, name and
  // entries were renewed.
  await app.openTab('我的')
  await expect(app.screen.locator('header')).toContainText(/运营主管\s*青禾校园店/)
  await expect(entries(app)).toHaveText(['修改密码', '商户进件管理', '帮助专区', '联系客服', ABOUT, '退出登录'])
  await expect(page.locator('meta[name="theme-color"]')).toHaveAttribute('content', '#159329')
})

test('the about page tells the version and leads to the agreements, also after a reload', async ({ app, page }) => {
  const heading = app.screen.frameLocator('iframe').getByRole('heading')
  await app.logIn(1)
  await app.openTab('我的')
  await app.tap(ABOUT)
  await expect(app.text(/^Version \d+\.\d+/)).toBeVisible()
  await app.tap('版本更新')
  await app.expectToast('当前已是最新版本')

  await app.tap('运营商服务协议')
  await expect(heading).toHaveText('运营商服务协议')
  // The agreement page has an empty title of its own; the heading is read inside the iframe.
  await app.expectTitle('')
  await page.reload()
  await expect(heading).toHaveText('运营商服务协议')
  await page.goBack()
  await app.tap('平台隐私政策')
  await expect(heading).toHaveText('Quellmark隐私协议')
})

test('a newer version marks the way to the update', async ({ app, page }) => {
  await android(page)
  // The check made around the login must be answered before the route below takes over, so that
  // the newer version is first heard of afterwards. Listening and logging in start together, lest
  // the reply be missed.
  await Promise.all([page.waitForResponse('**/local/upgrade-check'), app.logInByHand(1)])
  const result = { code: 102, version: '99.0.0', url: 'https://store.example/', title: '更新', contents: '更快了' }
  await page.route('**/local/upgrade-check', (route) => route.fulfill({ json: { result } }))
  await app.openTab('我的')
  await app.tap(/^关于Quellmark 有新版本/)
  await app.tap('版本更新 有新版本')
  await expect(app.text('更快了')).toBeVisible()
})

test('a logout asks first, ends the token and leaves no way back', async ({ app, page, request }) => {
  await app.logIn(1)
  await app.openTab('我的')
  await app.tap('退出登录')
  await app.answer('取消')
  // A real call is caught for its address and headers, with which it can be repeated after the
  // logout.
  const call = page.waitForRequest('**/organizationApp/user/recent')
  await app.tap('切换组织')
  const sent = await call
  // Sent outside the page, so the status shows what the server thinks of the old login: 200 before
  // the logout, 401 after it.
  const sendAgain = async () => (await request.get(sent.url(), { headers: sent.headers() })).status()
  expect(await sendAgain()).toBe(200)
  await app.tap('返回')

  await logOut(app)
  // Polled, because the login page may appear before the server has ended the token.
  await expect.poll(sendAgain).toBe(401)
  await expectToStayOut(app)
})

test('a logout holds when the back end is out of reach', async ({ app, page }) => {
  await app.logIn(1)
  await page.reload()
  await app.openTab('我的')
  // Aborted calls get no reply at all, unlike a refusal, and the logout must still reach the login
  // page.
  await page.route(/\/(api-|local\/)/, (route) => route.abort())
  // The server that is gone may be the one that has the app's files too.
  await page.route('**/assets/**', (route) => route.abort())
  await logOut(app)
  // The reloads that follow need the app's files again, but the back end stays out of reach.
  await page.unroute('**/assets/**')
  await expectToStayOut(app)
})
