import { card, cards, openCabinets } from './cabinetWalk'
import { expectHandy, faultsOf } from './handy'
import { type App, expect, test } from './walk'

async function expectLoadedAndHandy(app: App) {
  await app.page.waitForLoadState('networkidle')
  await expectHandy(app)
}

test('the login and a forgotten password fit the smallest phone', async ({ app, page }) => {
  await page.goto('/')
  await expect(app.button('登录')).toBeVisible()
  await expectHandy(app)
  await app.tap(/忘记密码/)
  await expect(app.button('获取验证码')).toBeVisible()
  await expectHandy(app)
})

test('home and "我的" fit the smallest phone', async ({ app }) => {
  await app.logIn(4)
  await expect(app.dialog).toBeVisible()
  await expectLoadedAndHandy(app)
  await app.page.keyboard.press('Escape')
  await expectLoadedAndHandy(app)
  await app.openTab('我的')
  await expectLoadedAndHandy(app)
})

test('the cabinets, their filter and a detail fit the smallest phone', async ({ app }) => {
  await openCabinets(app, 1)
  await expect(cards(app).first()).toBeVisible()
  await expectHandy(app)
  await app.tap('筛选')
  await expectHandy(app)
  await app.answer('关闭')
  await card(app, 'QM2000001').click()
  await expect(app.button('重启货柜')).toBeVisible()
  await expectLoadedAndHandy(app)
  await app.tap('音量设置')
  await expect(app.dialog).toBeVisible()
  await expectHandy(app)
})

for (const name of ['order', 'statistics']) {
  test(`the ${name} tab fits the smallest phone`, async ({ app }) => {
    await app.startOn(`/pages/${name}/${name}`, 2, '云栖智售总部')
    await expect(app.screen.getByRole('tab').first()).toBeVisible()
    for (const tab of await app.screen.getByRole('tab').all()) {
      await tab.click()
      await expect(app.screen.locator('article:visible, dd:visible, .qmv-empty:visible').first()).toBeVisible()
      await expectHandy(app)
    }
  })
}

test('the house controls fit the smallest phone', async ({ app }) => {
  await app.openGallery('基础')
  for (const section of ['基础', '表单', '校验', '搜索', '筛选', '勾选', '图片']) {
    await app.screen.getByRole('navigation').getByRole('button', { name: section }).click()
    await expectHandy(app)
  }
})

test('the check itself finds what is small, faint, cut off or nameless', async ({ app }) => {
  await app.startOn('/pages/my/aboutUs/aboutUs')
  await app.screen.locator('main').evaluate((main) => {
    main.innerHTML = `<button style="min-height: 30px"></button>
      <p style="width: 400px; font-size: 11px; color: #aaa">浅色小字</p><p style="width: 400px">太宽</p>`
  })
  expect((await faultsOf(app)).join('\n')).toMatch(
    /touch area of \d+ × \d+.*below 12 px.*beyond the edge: 太宽.*button-name.*#aaaaaa on/s,
  )
})
