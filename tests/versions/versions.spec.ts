/*
 * Checks when the app asks for an update, when that question can be declined, and what becomes of
 * the page below it. Both version calls are answered here from one shared record. A test changes
 * that record and then sends the app to the background and back, which makes it check again. Where
 * `android` is called first the app behaves as in its container; the last test leaves it out and
 * stays a plain browser.
 */
import type { Page } from '@playwright/test'
import { android } from '../phoneWalk'
import { account, expect, test } from '../walk'

/** Answers both version calls from the record returned, which the walk may change. */
async function publish(page: Page, start: { lowest?: string; newest?: string; url?: string }) {
  const published = { url: 'https://store.example/quellmark', ...start }
  await page.route('**/version-require/android/*', (route) =>
    route.fulfill({ json: { code: 200, data: published.lowest } }),
  )
  await page.route('**/upgrade-check', (route) => {
    // Read at each call and not once at the start, so a later change to the record shows in the
    // next reply. Without a newest version the code is 0.
    const { newest: version, url } = published
    const result = { code: version ? 102 : 0, version, url, title: `版本${version}`, contents: '修复了一些问题' }
    return route.fulfill({ json: { result } })
  })
  return published
}

test('a forced update cannot be left, and lets go of the page below as it was', async ({ app, page }) => {
  const { calls } = await android(page)
  // Nothing is published yet, so the walk can reach the form and leave a code in it.
  const published = await publish(page, {})
  await page.goto('/')
  await app.tap('忘记密码')
  await app.expectTitle('修改密码')
  await app.field('请输入验证码').fill('4711')

  Object.assign(published, { lowest: '99.0', newest: '99.1' })
  await app.leaveAndReturn()
  await expect(app.dialog).toContainText(/版本99\.1\s*发现新版本\s*修复了一些问题/)
  await expect(app.button('关闭')).toBeHidden()
  // Searched in the whole document, because `app.field` only sees a page that is not inert.
  await expect(page.getByPlaceholder('请输入验证码')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/forget/)
  await app.leaveAndReturn()

  await app.tap('立即跳转更新')
  await expect.poll(() => calls).toContain('AppLauncher.openUrl')

  // 99.1 is still the newest, but nothing forces it any more, and the code typed before must still
  // be there.
  published.lowest = '0.1'
  await app.leaveAndReturn()
  await expect(app.field('请输入验证码')).toHaveValue('4711')
})

test('neither a login that ends meanwhile, a typed address nor a reload gets past it', async ({ app, page }) => {
  await android(page)
  const published = await publish(page, {})
  await page.goto('/')
  // Keeps the login under way while the forced update appears; its reply then changes the page
  // beneath the prompt.
  const finishLogin = await app.hold('**/loginOrganization')
  await app.submitLogin(account(1))
  Object.assign(published, { lowest: '99.0', newest: '99.0' })
  await app.leaveAndReturn()
  await expect(app.text('发现新版本')).toBeVisible()

  finishLogin()
  await expect(page).toHaveURL(/index\/index$/)
  await expect(app.text('发现新版本')).toBeVisible()
  await page.goto('/#/pages/login/forget?from=my')
  await expect(page.getByText('确认修改')).toBeVisible()
  await expect(app.text('发现新版本')).toBeVisible()
  await page.reload()
  await expect(app.text('发现新版本')).toBeVisible()
})

test('a check that a login has overtaken is made again', async ({ app, page }) => {
  await android(page)
  await publish(page, { lowest: '99.0', newest: '99.0' })
  // Must come after `publish`: the route added last runs first, and its fallback hands the held
  // call on to the answer registered there.
  const answer = await app.hold('**/version-require/**')
  await app.logInByHand(1)
  answer()
  await expect(app.text('发现新版本')).toBeVisible()
})

test('a declined version comes back only by hand, as a newer one, or forced', async ({ app, page }) => {
  await android(page)
  const published = await publish(page, { newest: '99.0' })
  await page.goto('/')
  await app.tap('关闭')

  // Waits for the network to fall silent, since a prompt that has not come yet would also count as
  // hidden.
  await page.reload({ waitUntil: 'networkidle' })
  await expect(app.text('发现新版本')).toBeHidden()
  await app.field('请输入手机号').fill('138')
  await app.tap('有新版本，下载更新')
  await app.tap('关闭')
  await expect(app.field('请输入手机号')).toHaveValue('138')

  published.newest = '99.1'
  await app.leaveAndReturn()
  await expect(app.text('版本99.1')).toBeVisible()
  await app.tap('关闭')

  // The same version that was just declined returns once it is the lowest allowed, now without a
  // way to close it.
  published.lowest = '99.1'
  await app.leaveAndReturn()
  await expect(app.text('版本99.1')).toBeVisible()
  await expect(app.button('关闭')).toBeHidden()
})

test('an update address that is no web address is not opened', async ({ app, page }) => {
  const { calls } = await android(page)
  await publish(page, { newest: '99.0', url: 'javascript:alert(1)' })
  await page.goto('/')
  await app.tap('立即跳转更新')
  // Waiting for the message first makes the check below count: by then the app has dealt with the
  // tap.
  await app.expectToast('无法打开更新地址，请稍后重试')
  expect(calls).not.toContain('AppLauncher.openUrl')
})

test('a browser is not made to update', async ({ app, page }) => {
  await publish(page, { lowest: '99.0', newest: '99.0' })
  // Listens before the page loads, or an early check would be missed.
  const checks = app.sentTo(/version-require/)
  await page.goto('/')
  await expect(page.getByText('有新版本，下载更新')).toBeVisible()
  expect(checks).toHaveLength(0)
})
