/*
 * Takes an account with several organizations through the choice of one: searching by name,
 * entering, changing, and staying put when the back end refuses. The headings, the colour of the
 * tab bar and the headers of the next request show which organization is in force.
 */
import { account, expect, test } from '../walk'

test('a user of several organizations finds one, works in it and changes to another', async ({ app, page }) => {
  const section = (name: string) => app.screen.getByRole('region', { name })
  await page.goto('/')
  await app.submitLogin(account(2))
  await app.expectTitle('组织选择')
  await expect(app.screen.getByRole('heading', { level: 2 })).toHaveText(['最近登录', '青禾零售', '云栖智售'])
  await expect(section('青禾零售')).toContainText(/1级组织\s*组织\s*青禾零售总部\s*2级组织&商户\s*商户\s*青禾校园店/)

  // The & would split a query string if it were sent unencoded.
  await app.field('请输入组织或商户名称').fill('没有这家&店')
  await app.tap('搜索')
  await expect(app.screen.getByRole('heading', { level: 2 })).toHaveText(['最近登录'])
  await app.tap('清除')

  await section('云栖智售').getByText('滨江鲜食').click()
  // The two companies colour the tab bar differently, so the colour tells whose theme is on.
  await expect(app.tabBar.getByText('首页')).toHaveCSS('color', 'rgb(255, 111, 79)')
  await app.text('滨江鲜食').click()
  await expect(section('云栖智售').getByRole('button', { pressed: true })).toContainText('滨江鲜食')
  await section('青禾零售').getByText('青禾校园店').click()
  await expect(app.tabBar.getByText('首页')).toHaveCSS('color', 'rgb(21, 147, 41)')
  await expect(app.text('青禾校园店')).toBeVisible()
})

test('a search emptied by hand shows all again, and takes no row from under the finger', async ({ app }) => {
  const companies = app.screen.getByRole('heading', { level: 2 })
  const searchAndErase = async () => {
    await app.type(app.field('请输入组织或商户名称'), '滨江')
    await app.tap('搜索')
    await expect(companies).toHaveText(['最近登录', '云栖智售'])
    await app.erase(app.field('请输入组织或商户名称'))
  }
  await app.startOn('/pages/organization/organization', 2)
  await searchAndErase()
  await expect(companies).toHaveText(['最近登录', '青禾零售', '云栖智售'])
  await searchAndErase()
  // No wait stands between the erasing and this click: a list that redraws in that moment must not
  // move the row away.
  await app
    .region('云栖智售')
    .getByRole('button', { name: /滨江鲜食$/ })
    .click()
  await expect(app.tabBar).toBeVisible()
})

test('a change of organization that fails changes nothing', async ({ app, page }) => {
  await app.logIn(2, '滨江鲜食')
  await app.text('滨江鲜食').click()
  await page.route('**/loginOrganization', (route) => route.fulfill({ json: { code: 500, message: '服务繁忙' } }))
  await app.text('青禾校园店').click()
  await app.expectToast('服务繁忙')

  // The wait has to be set up before the tap, or the request could be gone before anyone listens.
  const call = page.waitForRequest('**/organizationApp/user/page*')
  await app.tap('搜索')
  expect((await call).headers()).toMatchObject({ 'x-company-header': '12', 'x-organization-header': '1220' })
  await app.tap('返回')
  await expect(app.tabBar).toBeVisible()
  await expect(app.text('滨江鲜食')).toBeVisible()
})
