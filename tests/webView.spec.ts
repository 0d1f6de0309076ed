/*
 * Opens agreements, documents and activities in the app's frame and checks what passes between the
 * two: which addresses are loaded, who receives the login, and whose messages move the app.
 * Outside hosts are answered by serveOutside, which has to be called before a page on one of them
 * is opened. Messages go through post, which returns once the app's window has received them, so a
 * check that nothing happened doesn't run too early.
 */
import { type App, expect, test } from './walk'

const ACTIVITY_HOST = 'https://activity.quellmark.example'
/**
 * This is source text and not an object, because post builds it into the code that it runs inside
 * the frame.
 */
const BACK = "{ type: 'backToApp' }"

const framed = (app: App) => app.screen.frameLocator('iframe')

/** Answers every outside host with a small page, and returns the addresses asked for. */
async function serveOutside(app: App) {
  // The handler goes on pushing into this array after it has been returned, so a test can look at
  // it at its end.
  const asked: string[] = []
  // The route is set on the context and not on the page, so it also answers windows that the app
  // opens outside. The heading names the host, which tells the tests whose page is in the frame.
  await app.page.context().route(/^https:\/\/[^/]+\.example\//, (route) => {
    asked.push(route.request().url())
    const body = `<h1>${new URL(route.request().url()).host}</h1><a href="https://elsewhere.example/">leave</a>`
    return route.fulfill({ contentType: 'text/html', body })
  })
  return asked
}

async function openAsActivity(app: App, url?: string) {
  await app.openGallery('网页')
  // Without an address the field keeps what the gallery has put there.
  if (url) await app.field('请输入地址').fill(url)
  await app.tap('作为活动打开')
}

/** Posts to the app from the frame on screen, or from the app's own window, and waits until it has arrived. */
async function post(app: App, message: string, from = framed(app).getByRole('heading')) {
  // The listener must be in place before the message is sent. Its promise is wrapped in an object
  // because evaluateHandle would wait for a bare one, and so block before anything was posted.
  const watch = await app.page.evaluateHandle(() => ({
    arrived: new Promise((resolve) => addEventListener('message', () => resolve(true), { once: true })),
  }))
  // The code runs in the window that holds the given element, so the message carries that window
  // as its source and that window's origin.
  await from.evaluate((_, message) => new Function(`top.postMessage(${message}, '*')`)(), message)
  await watch.evaluate(({ arrived }) => arrived)
}

test('an agreement can be read before the login, and cannot reach what the app has stored', async ({ app, page }) => {
  await page.goto('/')
  await app.field('请输入手机号').fill('13800000001')
  // Holding the reply keeps the loading state on screen long enough to be seen; it has to end once
  // the document is released.
  const release = await app.hold('**/local/documents/operator')
  await app.tap('《运营商服务协议》')
  await expect(app.screen.getByRole('progressbar')).toBeVisible()
  release()
  await expect(framed(app).getByRole('heading')).toHaveText('运营商服务协议')
  await expect(app.screen.getByRole('progressbar')).toBeHidden()

  const body = framed(app).locator('body')
  // The browser refuses the frame even a storage of its own, as it does for a document with an
  // opaque origin, and the parent's is refused as well.
  await expect(body.evaluate(() => localStorage.length)).rejects.toThrow('SecurityError')
  await expect(body.evaluate(() => parent.localStorage.length)).rejects.toThrow('SecurityError')
  await app.tap('返回')
  await expect(app.field('请输入手机号')).toHaveValue('13800000001')
})

test('a link into the app can neither frame a foreign page nor have the login handed out', async ({ app, page }) => {
  const asked = await serveOutside(app)
  await app.logIn(1)
  for (const [path, url, text] of [
    ['webView/webView', 'https://elsewhere.example/', '无法打开该链接'],
    ['webView/webView', 'javascript:alert(1)', '无法打开该链接'],
  ] as const) {
    // Encoding keeps the address, with its own slashes and colon, together as one parameter of the
    // route.
    await page.goto(`/#/pages/${path}?title=常见问题&url=${encodeURIComponent(url)}`)
    await expect(app.text(text)).toBeVisible()
    await app.expectTitle('常见问题')
    await expect(page.locator('iframe')).toHaveCount(0)
  }
  // Even the host whose activities are framed in the tests below is turned away when it comes by
  // link: the app goes home instead of showing a message.
  await page.goto(`/#/pages/activityWebview/activityWebview?url=${encodeURIComponent(`${ACTIVITY_HOST}/`)}`)
  await expect(page).toHaveURL(/index\/index$/)
  await expect(page.locator('iframe')).toHaveCount(0)
  // The watch has run since before the login, so this covers the link to the activity as well as
  // the one to the foreign page.
  expect(asked).toEqual([])
})

test('one tap leads back, however many links were followed in the document', async ({ app, page }) => {
  await serveOutside(app)
  await app.openGallery('网页')
  await app.field('请输入地址').fill(`${ACTIVITY_HOST}/`)
  await app.tap('作为文档打开')
  // Each change of the hash adds an entry to the history that frame and app share. A single plain
  // step back would go from chapter 7 to chapter 6 and stay in the document.
  for (let chapter = 1; chapter <= 7; chapter++) {
    await framed(app)
      .getByRole('heading')
      .evaluate((_, chapter) => location.assign(`#${chapter}`), chapter)
  }
  await app.tap('返回')
  await app.expectTitle('控件一览')
  await expect(page).toHaveURL(/gallery\/gallery/)
})

test('an activity gets the login, which the app keeps out of its own records', async ({ app, page }) => {
  const call = page.waitForRequest(/\/local\/activities\/1\?/)
  await openAsActivity(app)
  await app.expectTitle('物料申领')
  await expect(framed(app).getByText('申领组织编号：2000')).toBeVisible()
  // The token's value can't be known beforehand, so it is split off and checked for presence. The
  // rest is compared exactly, and a further parameter would fail.
  const { token, ...others } = Object.fromEntries(new URL((await call).url()).searchParams)
  expect(others).toEqual({ authRole: 'ROLE_ADMIN', organizationId: '2000', companyId: '20', activityId: '1' })
  expect(token).toBeTruthy()
  // Address, history state and both storages are joined into one string, so a single search covers
  // the four places.
  const kept = await page.evaluate(() => JSON.stringify([location.href, history.state, localStorage, sessionStorage]))
  expect(kept).not.toContain(token)

  await framed(app).getByRole('button', { name: '返回首页' }).click()
  await expect(page).toHaveURL(/index\/index$/)
})

test('an activity on a foreign host opens outside, without the login', async ({ app, context }) => {
  await serveOutside(app)
  const opened = context.waitForEvent('page')
  await openAsActivity(app, 'https://elsewhere.example/spring')
  // The exact address shows that no parameter was added to it.
  await expect(await opened).toHaveURL('https://elsewhere.example/spring')
  await app.expectTitle('控件一览')
})

test('only the page that was opened can send the user home', async ({ app, page }) => {
  await serveOutside(app)
  await openAsActivity(app, `${ACTIVITY_HOST}/spring`)
  // Four messages follow that must have no effect: another type, then the right one from the app's
  // own window, from a frame inside the frame, and from a foreign origin.
  await post(app, "{ type: 'share' }")
  await post(app, BACK, page.locator('body'))
  // The right origin, but another frame.
  await framed(app)
    .locator('body')
    .evaluate((body) => body.insertAdjacentHTML('beforeend', '<iframe src="/inner"></iframe>'))
  // The path /inner resolves against the activity's host, so the inner page shares its origin and
  // differs in its window alone.
  await post(app, BACK, framed(app).frameLocator('iframe').getByRole('heading'))
  // The right frame, but another origin.
  await framed(app).getByText('leave').click()
  // Waiting for the new heading makes sure that the message comes from the foreign page and not
  // from the one being left.
  await expect(framed(app).getByRole('heading')).toHaveText('elsewhere.example')
  await post(app, BACK)

  // Moves wait for each other, so an obeyed message would show here.
  await app.tap('返回')
  await app.expectTitle('控件一览')
  // The counterpart: the same message from the page that was opened is obeyed, so the ones above
  // were ignored for their sender.
  await app.tap('作为活动打开')
  await post(app, BACK)
  await expect(page).toHaveURL(/index\/index$/)
})

test('a page that forbids framing can be opened outside', async ({ app, context }) => {
  await serveOutside(app)
  await openAsActivity(app, `${ACTIVITY_HOST}/claim`)
  const opening = context.waitForEvent('page')
  await app.tap('浏览器打开')
  await expect(await opening).toHaveURL(`${ACTIVITY_HOST}/claim`)
})
