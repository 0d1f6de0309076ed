// Replies and storage as a merchant's phone meets them, which the local back end and a fresh browser never show.
import { type App, account, expect, test } from './walk'

const DETAIL = '/pages/containerDetail/containerDetail?id=2000001&machineCode=QM2000001&doorNum=2'

test('a volume sent as text is counted up as a number', async ({ app, page }) => {
  // The value comes as text. Added to as it stands, '30' and 1 would make '301'; the request has
  // to carry the number 31.
  const data = { machineConfigVO: { promptVolume: true }, machineConfigValueVO: { promptVolume: '30' } }
  await page.route(/getMachineConfigNew/, (route) => route.fulfill({ json: { code: 200, data } }))
  await app.startOn(DETAIL)
  const saved = app.sentTo(/setMachineConfig/)
  await app.tap('音量设置')
  await app.dialog.getByRole('button', { name: '增加' }).last().click()
  await app.answer('确定')
  await app.expectToast('配置成功！')
  expect(saved).toMatchObject([{ promptVolume: 31 }])
})

test('two complaints about one order are both listed', async ({ app, page }) => {
  // Both records have the same orderId and differ only in their state, so the order alone can't
  // tell the rows apart. Of the two only the open one offers 去处理.
  const records = ['DONE', 'TODO'].map((complaintStatus) => ({ orderId: '1', complaintStatus }))
  await page.route(/findAppComplaintOrderPage/, (route) => route.fulfill({ json: { code: 200, data: { records } } }))
  await app.startOn('/pages/order/order')
  await expect(app.panel.getByRole('article')).toHaveCount(2)
  await expect(app.button('去处理')).toHaveCount(1)
})

test('a private deployment that stays silent holds the login only briefly, and is named', async ({ app, page }) => {
  // The clock has to be replaced before the page loads, or its timers would run on real time.
  await page.clock.install()
  await page.goto('/')
  await app.hold(/\/private\//)
  await app.submitLogin(account(1), 'mistyped')
  // Each round moves the clock on by 15 seconds and looks again, as the wait to be ended may begin
  // only after an earlier jump. The pattern's s flag lets the dot cross a line break between the
  // two messages.
  await expect(async () => {
    await page.clock.fastForward(15_000)
    await expect(app.toast).toHaveText(/^北辰智能零售暂时无法连接.*密码/s, { timeout: 1000 })
  }).toPass()
  // The deployment is still silent, but with the right password its failure is only reported, and
  // the login goes through.
  await app.submitLogin(account(1))
  await app.expectToast('北辰智能零售暂时无法连接')
  await expect(app.tabBar).toBeVisible()
})

test('a new start opens the orders tab on the complaints', async ({ app, page }) => {
  await app.startOn('/pages/order/order')
  await app.tab('销售订单').click()
  // Ends the running page, so a tab remembered in memory is gone and only what was stored could
  // bring it back.
  await page.goto('about:blank')
  await page.goto('/')
  await app.openTab('订单')
  await expect(app.tab('客诉订单')).toHaveAttribute('aria-selected', 'true')
})

/**
 * The common measure of the two tests below: a login and a tab that reacts are enough to call the
 * app working.
 */
async function workAsUsual(app: App) {
  await app.logInByHand(1)
  await app.openTab('订单')
  await app.tab('销售订单').click()
  await expect(app.tab('销售订单')).toHaveAttribute('aria-selected', 'true')
}

test('with the storage denied the app works from memory', async ({ app, page }) => {
  // The getter throws when the storage is merely touched, earlier than any read or write, and from
  // the first line of the app's code on.
  await page.addInitScript(() =>
    Object.defineProperty(window, 'localStorage', {
      get() {
        throw new DOMException('denied', 'SecurityError')
      },
    }),
  )
  await workAsUsual(app)
})

test('a session that a full storage took only in part works, and ends with the run', async ({ app, page }) => {
  // Three keys fail and the others are written, so the stored session has gaps while the one in
  // memory is whole.
  await page.addInitScript(() => {
    const { setItem } = Storage.prototype
    Storage.prototype.setItem = function (key, text) {
      if (['baseUrl', 'organizationId', 'orderConfigInfo'].includes(key))
        throw new DOMException('full', 'QuotaExceededError')
      setItem.call(this, key, text)
    }
  })
  await workAsUsual(app)
  // The reload leaves only the stored part, which must lead to the login and not to a half-known
  // user.
  await page.reload()
  await expect(app.button('登录')).toBeVisible()
})

test('a stored user of another form leads to the login', async ({ app, page }) => {
  await app.logIn(1)
  // The text is valid JSON and parses without an error, so the app has to notice by the form of
  // the value that it can't use it.
  await page.evaluate(() => localStorage.setItem('userInfo', '{"permissions":{"all":true}}'))
  await page.reload()
  await expect(app.button('登录')).toBeVisible()
})
