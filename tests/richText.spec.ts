/*
 * Opens the gallery's text section and checks how rich text from outside is shown. The first test
 * covers its look and its links: an outside address gets a page of its own without an opener,
 * while the privacy agreement opens in a frame within the app. The second taps what a hostile
 * notice offers, then looks for traces of it: requests, a page that was left, a changed title, a
 * password field.
 */
import { expect, test } from './walk'

test('a notice keeps its text styles, fits its pictures and opens its links the one way', async ({ app, context }) => {
  await context.route('https://news.example/**', (route) => route.fulfill({ body: 'news' }))
  await app.openGallery('文本')
  await expect(app.text('02:00 至 04:00')).toHaveCSS('color', 'rgb(224, 46, 38)')
  const picture = app.screen.getByAltText('活动')
  // Until the picture has loaded it may have no real height, so the width is compared only after
  // this.
  await expect.poll(async () => (await picture.boundingBox())?.height).toBeGreaterThan(60)
  expect((await picture.boundingBox())?.width).toBe((await app.text('系统升级通知').boundingBox())?.width)

  // What stands around a link may open something of its own.
  await app.screen.evaluate((page) => page.addEventListener('click', () => page.setAttribute('data-tapped', '')))
  // Waiting starts before the tap, since a page that opened in between would be missed.
  const opened = context.waitForEvent('page')
  await app.text('升级说明').click()
  const outside = await opened
  await expect(outside).toHaveURL('https://news.example/upgrade')
  expect(await outside.evaluate(() => window.opener)).toBeNull()
  await outside.close()
  await expect(app.screen).not.toHaveAttribute('data-tapped')

  await app.text('隐私协议').click()
  await expect(app.screen.frameLocator('iframe').getByRole('heading')).toHaveText('Quellmark隐私协议')
})

test('nothing in a hostile notice runs, loads, asks for input or covers the app', async ({ app, page }) => {
  const leaks: string[] = []
  page.on('request', (request) => request.url().endsWith('/leak') && leaks.push(request.url()))
  await app.openGallery('文本')
  // The natural width is known only after loading, so a load handler would have had its chance by
  // now.
  await expect(app.screen.getByAltText('带事件的图片')).toHaveJSProperty('naturalWidth', 366)
  for (const text of ['带事件的段落', '脚本链接', '站内链接']) await app.text(text).click()
  await app.expectToast('无法打开该链接')

  await app.expectTitle('控件一览')
  await expect(app.text('想盖住整页的文字')).toHaveCSS('position', 'static')
  await expect(app.field('请再次输入密码')).toHaveCount(0)
  await expect(page).toHaveTitle('Quellmark')
  expect(leaks).toEqual([])
})
