/*
 * Plays the app as it runs on a phone, and checks what it asks of the system. All tests but the
 * last call android first, because its script acts only on pages loaded afterwards; they then read
 * `keystore` and `calls`, or change `rights` between two taps. Calls reach these lists some time
 * after the tap, so what is expected there is mostly polled for. The last test needs no container,
 * only a reply that never comes.
 */
import { typeDoor } from './door/doorWalk'
import { android } from './phoneWalk'
import { expect, PASSWORD, test } from './walk'

test('on a phone the login lives in the Keystore alone, and a logout takes its tokens and photos away', async ({
  app,
  page,
}) => {
  const { keystore, calls } = await android(page)
  // Reads the first entry of the keystore as one JSON object. Before the first write there is
  // none, and the empty object lets the poll go on instead of failing in JSON.parse.
  const secrets = () => JSON.parse([...keystore.values()][0] ?? '{}')
  await app.logInByHand(1)
  await expect.poll(secrets).toMatchObject({ password: PASSWORD, 'Admin-Token': expect.stringMatching(/.{30}/) })
  // The browser's own database has to stay unused, or the login would be kept in a second place.
  expect(await page.evaluate(() => indexedDB.databases())).toEqual([])

  // The keystore lives in the test process and survives the reload, so the app can come back
  // signed in without a form.
  await page.reload()
  await expect(app.text('晨光便利')).toBeVisible()
  await expect.poll(() => calls).toContain('Badge.set')

  await app.openTab('我的')
  await app.tap('退出登录')
  await app.answer('确定')
  // The tokens are overwritten with empty text, not removed, so the entry itself stays.
  await expect.poll(secrets).toMatchObject({ 'Admin-Token': '', 'Refresh-Token': '' })
  expect(calls).toContain('Container.forgetPhotos')
})

test('who refuses the camera is told so, though the question itself pauses the app', async ({ app, page }) => {
  await android(page)
  await page.addInitScript(() => {
    // Stands in for the system's question: the app is paused, resumed 50 ms later, and after
    // another 50 ms gets the refusal. An app that drops its request on a pause would never show
    // the message.
    navigator.mediaDevices.getUserMedia = async () => {
      for (const event of ['App.pause', 'App.resume']) {
        dispatchEvent(new Event(event))
        await new Promise((answer) => setTimeout(answer, 50))
      }
      throw new DOMException('', 'NotAllowedError')
    }
  })
  await app.logInByHand(1)
  await app.tap('扫码配货')
  await expect(page.getByRole('alert')).toContainText('未获得相机权限')
})

test('without the right to the camera, a photo leads to the settings; whoever only cancels it hears nothing', async ({
  app,
  page,
}) => {
  const { calls, rights } = await android(page)
  await app.logInByHand(2, '滨江鲜食')
  await typeDoor(app, '扫码配货', 'QM1220002')
  async function takeNone() {
    // The wait is set up before the tap. `cancel` is the event a browser sends to the input when
    // its chooser closes with nothing picked.
    const chooser = page.waitForEvent('filechooser')
    await app.tap('拍照')
    await (await chooser).element().dispatchEvent('cancel')
  }
  // The plugins' answers read `rights` anew at each call, so the change counts from the next check
  // on. With the right granted the cancel passes in silence; with it denied the same cancel brings
  // up the dialog.
  rights.camera = 'granted'
  await takeNone()
  rights.camera = 'denied'
  await takeNone()
  await expect(app.dialog).toContainText('相机权限未开启，请开启')
  await app.answer('去开启')
  await expect.poll(() => calls).toContain('NativeSettings.open')
})

test('while a video is being saved, the next write goes through', async ({ app }) => {
  const { calls } = await android(app.page)
  await app.logInByHand(1)
  await app.openTab('订单')
  await app.tab('未支付订单').click()
  await app.panel
    .getByRole('button', { name: /QM\d+$/ })
    .first()
    .click()
  await app.tap('拉黑')
  await app.answer('信用差')
  await app.answer('确定')
  // From here on this call never ends, as android leaves it unanswered. If it stood in the common
  // queue, the requests of the next taps would wait behind it for good; it has to go through
  // runApart.
  await expect.poll(() => calls).toContain('Media.saveVideo')
  await app.tap('取消拉黑')
  await app.answer('确定')
  await expect(app.text(/^该用户已移入黑名单/)).toBeHidden()
})

test("Android's back key closes a popup, then each page, and leaves the app from a tab", async ({ app, page }) => {
  const { calls, pressBackKey } = await android(page)
  await app.logInByHand(1)
  await page.goto('/#/pages/gallery/gallery?section=页面')
  await app.tap('打开下一页')
  await app.expectTitle('帮助专区')
  // Four presses bring the walk home: one leaves the help page, one closes only the panel, one
  // leaves the gallery, and the one on the tab minimizes the app.
  await pressBackKey()
  await app.tap('打开面板')
  await pressBackKey()
  await expect(app.dialog).toBeHidden()
  await app.expectTitle('控件一览')
  await pressBackKey()
  await expect(app.text('晨光便利')).toBeVisible()
  // Has to be checked before the last press, since `calls` keeps everything from the start of the
  // test.
  expect(calls).not.toContain('App.minimizeApp')
  await pressBackKey()
  await expect.poll(() => calls).toContain('App.minimizeApp')
})

test('Android asks for camera or album, and gets over a chooser that closes without a word', async ({ app, page }) => {
  const { pressBackKey, rights } = await android(page)
  await app.logInByHand(1)
  await page.goto('/#/pages/gallery/gallery?section=图片')
  const banner = page.getByText('权限申请说明')
  async function open(source: string) {
    await app.tap('凭证水印')
    const chooser = page.waitForEvent('filechooser')
    await app.answer(source)
    // `capture` tells the two sources apart: "environment" asks for the rear camera, and null, no
    // such attribute, leaves the choice to the album.
    return (await chooser).element().getAttribute('capture')
  }

  await app.tap('凭证水印')
  await expect(app.dialog).toContainText('从相册选择')
  await pressBackKey()
  await expect(app.dialog).toBeHidden()

  expect(await open('拍摄')).toBe('environment')
  await expect(banner).toBeVisible()
  rights.camera = 'granted'
  // The chooser was neither answered nor cancelled; the window merely regains the focus. That and
  // the granted right have to be enough to take the banner away.
  await page.evaluate(() => dispatchEvent(new Event('focus')))
  await expect(banner).toBeHidden()
  // The time that a chooser takes to open.
  await page.waitForTimeout(1000)
  expect(await open('从相册选择')).toBeNull()
})

test('a forced update hands its store address to the system', async ({ app, page }) => {
  const { calls } = await android(page)
  // Both routes have to stand before the page is opened, because the version is asked for at the
  // start.
  await page.route('**/version-require/**', (route) => route.fulfill({ json: { code: 200, data: '99.0' } }))
  const result = { code: 102, version: '99.0', url: 'market://details?id=quellmark' }
  await page.route('**/local/upgrade*', (route) => route.fulfill({ json: { result } }))
  await page.goto('/')
  await app.tap('立即跳转更新')
  await expect.poll(() => calls).toContain('AppLauncher.openUrl')
})

test('a page whose reply hangs is left by its arrow, the only way back on an iPhone', async ({ app, page }) => {
  // Never released, and set before the start, so that the page stays under its loading overlay for
  // the whole test.
  await app.hold(/selectTemplate/)
  await app.startOn('/pages/goodsTemplate/goodsTemplate')
  await expect(page.locator('.loading-overlay')).toBeVisible()
  await app.tap('返回')
  await expect(app.text('退出登录')).toBeVisible()
})
