/*
 * Drives the app's stack of pages from outside: pages are opened by taps and left through the
 * browser history or the on-page back button. The assertions then read the title, the URL and the
 * text left in a field to tell which page is in front. The picker tests start with openPicker,
 * which lays one gallery over another, and read through `heard` what the lower one was told. Where
 * a file or a call is held back, the order of hold, tap, step back and release is the very thing
 * tested.
 */
import { type App, expect, test } from './walk'

// The arrow of the title bar is wired to what the phone's back key does.
const ways: Record<string, (app: App) => Promise<unknown>> = {
  "the browser's back button": (app) => app.page.evaluate(() => history.back()),
  'the back key': (app) => app.button('返回').dispatchEvent('click'),
}

// Both tests in this block are registered once per way, so their bodies must hold for a history
// step and for the button alike.
for (const [way, goBack] of Object.entries(ways)) {
  test(`three pages deep, a reload brings the page and ${way} its way back`, async ({ app, page }) => {
    await app.openGallery('页面')
    await app.tap('打开下一页')
    await app.expectTitle('帮助专区')
    // A reload drops what the pages kept in memory, so the way back has to be rebuilt from
    // something that outlives it.
    await page.reload()
    await app.expectTitle('帮助专区')
    await goBack(app)
    await app.expectTitle('控件一览')
    await goBack(app)
    await expect(app.text('晨光便利')).toBeVisible()
    // Going forward works only if the steps back moved within the history; a newly pushed entry
    // would have cut off the forward ones.
    await page.goForward()
    await app.expectTitle('控件一览')
  })

  test(`${way} closes a popup first, and a page with unsaved text asks`, async ({ app }) => {
    await app.openGallery('页面')
    await app.field('写点什么再返回').fill('草稿')
    await app.tap('打开面板')
    // This step is spent on the open popup. The next one raises the question, the third closes the
    // question again, and the page with its text stays through all three.
    await goBack(app)
    await expect(app.dialog).toBeHidden()

    await goBack(app)
    await expect(app.dialog).toContainText('确定离开吗？')
    await goBack(app)
    await expect(app.dialog).toBeHidden()
    await expect(app.field('写点什么再返回')).toHaveValue('草稿')

    // A question that was dismissed once must come up again, and only the answer, not the step
    // itself, leaves the page.
    await goBack(app)
    await app.answer('离开')
    await expect(app.text('晨光便利')).toBeVisible()
    await expect(app.page).toHaveURL(/my\/my$/)
  })
}

test('two quick presses of back do not slip past a page that asks', async ({ app, page }) => {
  await app.openGallery('页面')
  await app.field('写点什么再返回').fill('草稿')
  await page.evaluate(() => {
    // The listener takes the second step as soon as the first one lands, before anybody could
    // answer. Without `once` every further popstate would step back again.
    addEventListener('popstate', () => history.back(), { once: true })
    history.back()
  })
  await expect(app.dialog).toContainText('确定离开吗？')
  // The dialog alone would not prove it: the address must not have run ahead of the page either.
  await expect(page).toHaveURL(/gallery/)
  await expect(app.field('写点什么再返回')).toHaveValue('草稿')
})

test('back, pressed while a reload is still loading the page, leads to the page below', async ({ app, page }) => {
  await app.openGallery('页面')
  // Waiting for `commit` returns once the new document has begun; the default would wait for its
  // load event, too late for a step back during loading.
  const release = await app.hold('**/assets/gallery-*.js', () => page.reload({ waitUntil: 'commit' }))
  await page.evaluate(() => history.back())
  release()
  await expect(app.text('晨光便利')).toBeVisible()
})

test('a double tap opens one page, and the page below stays as it was', async ({ app }) => {
  await app.openGallery('页面')
  await app.field('写点什么再返回').fill('草稿')
  // Both clicks run in one script, so no promise callback or repaint comes between them, as it
  // could between two separate taps.
  await app.button('打开下一页').evaluate((button: HTMLElement) => {
    button.click()
    button.click()
  })
  await app.expectTitle('帮助专区')
  await app.tap('返回')
  // One tap on 返回 is enough to see the draft again; a second copy of the opened page would still
  // cover it.
  await expect(app.field('写点什么再返回')).toHaveValue('草稿')
})

test('taps on other entries while a page is on its way open nothing more', async ({ app }) => {
  await app.logIn(1)
  await app.openTab('我的')
  // While this file is held, the first tap has a page on its way, and the second tap falls into
  // that gap.
  const release = await app.hold('**/assets/organization-*.js')
  await app.tap('切换组织')
  await app.tap('帮助专区')
  release()
  await app.expectTitle('组织选择')
  await app.tap('返回')
  await expect(app.button('退出登录')).toBeVisible()
})

test('a page that "forward" reaches after a change of tab still asks before it is left', async ({ app, page }) => {
  await app.startOn(['/pages/index/index', '/pages/gallery/gallery?section=页面'])
  await app.tap('返回')
  await app.openTab('我的')
  // The forward entry still exists here, so the change of tab cannot have pushed an entry of its
  // own.
  await page.evaluate(() => history.forward())
  await app.field('写点什么再返回').fill('草稿')
  await page.evaluate(() => history.back())
  await app.answer('离开')
  // The step back leads to the tab below the gallery in the history, not to 我的, which was opened
  // in between.
  await expect(page).toHaveURL(/index\/index$/)
})

test('a typed address leads to its tab, or home where it names no page for this user', async ({ app, page }) => {
  await app.logIn(1)
  // The patterns end in `$`, so `?from=mail` must be gone from the address as well.
  for (const [typed, reached] of [
    ['/pages/my/my?from=mail', /my\/my$/],
    ['/pages/login/login?from=mail', /index\/index$/],
    ['/pages/nowhere', /index\/index$/],
  ] as const) {
    // An address that differs only after the `#` loads no new document, so the running app has to
    // notice the change itself.
    await page.goto(`/#${typed}`)
    await expect(page).toHaveURL(reached)
  }
})

test('a page whose file does not arrive says so and leaves the user where they were', async ({ app, page }) => {
  await app.logIn(1)
  await page.route('**/assets/organization-*.js', (route) => route.abort())
  await app.text('晨光便利').click()
  await app.expectToast('跳转失败')
  // Changing the tab afterwards shows that the failed jump has not left the app stuck.
  await app.openTab('我的')
})

test("on a tab the browser's back button leaves the app", async ({ app, page }) => {
  await app.logIn(1)
  await app.openTab('我的')
  await page.evaluate(() => history.back())
  // A new browser page starts at about:blank, so landing there means that opening the tab added no
  // entry to step through.
  await expect(page).toHaveURL('about:blank')
})

const SAVE = /markWeakPassword/
const heard = (app: App) => app.screen.getByText(/需要刷新|没有选择|可乐/)

/** The gallery, opened over itself as a picker. */
async function openPicker(app: App) {
  await app.openGallery('页面')
  // This text marks the lower gallery. The upper one starts with an empty field, so the wait below
  // ends only when the picker is in front.
  await app.field('写点什么再返回').fill('下面一页')
  await app.tap('到下一页选择')
  await expect(app.field('写点什么再返回')).toHaveValue('')
}

// Choosing hands down the typed value. Saving tells two things, whose order is left open.
for (const [way, told] of [
  ['选好并返回', '可乐'],
  ['保存并返回', /^(没有选择、需要刷新|需要刷新、没有选择)$/],
] as const) {
  test(`"${way}" closes the page without its question, and the page below hears of it`, async ({ app }) => {
    await openPicker(app)
    // Text in this field is what makes a page ask when it is left by a step back; these two
    // buttons must get past that.
    await app.field('写点什么再返回').fill('可乐')
    await app.tap(way)
    await expect(heard(app)).toHaveText(told)
  })
}

test('a page that was left during its write closes no other, and the page below still hears of it', async ({ app }) => {
  await openPicker(app)
  const release = await app.hold(SAVE)
  await app.tap('保存并返回')
  await app.page.evaluate(() => history.back())
  // Leaving the picker is reported at once, the write only after its reply: the second message
  // joins the first instead of replacing it.
  await expect(heard(app)).toHaveText('没有选择')
  release()
  await expect(heard(app)).toHaveText('没有选择、需要刷新')
  await app.expectToast('修改成功！')
  // The marker text proves that the late end of the write did not close the lower gallery in the
  // picker's stead.
  await expect(app.field('写点什么再返回')).toHaveValue('下面一页')
})

test('a write that ends after its page and the one below were left is heard further down', async ({ app, page }) => {
  await openPicker(app)
  await app.tap('到下一页选择')
  await expect(page.locator('.page.is-pushed')).toHaveCount(3)
  const release = await app.hold(SAVE)
  await app.tap('保存并返回')
  // Waiting for the count after each step keeps the two steps from running into one. The gallery
  // that remains did not open the saving page itself, yet it must hear of the write.
  for (const left of [2, 1]) {
    await page.evaluate(() => history.back())
    await expect(page.locator('.page.is-pushed')).toHaveCount(left)
  }
  release()
  await expect(heard(app)).toHaveText('没有选择、需要刷新')
})

test("a jump back in the browser's history does not pass a page that asks", async ({ app, page }) => {
  await app.openGallery('页面')
  await app.field('写点什么再返回').fill('草稿')
  await app.tap('打开下一页')
  await app.expectTitle('帮助专区')
  // A jump of two entries passes over the gallery in one move, without stopping there.
  await page.evaluate(() => history.go(-2))
  await expect(app.field('写点什么再返回')).toHaveValue('草稿')
})

test('a finished page leads back to a named page, or gives its place to another', async ({ app, page }) => {
  await openPicker(app)
  await app.tap('换成关于页')
  await expect(page).toHaveURL(/aboutUs$/)
  // The step back reaches the gallery below, so 关于页 took over the picker's place in the history
  // instead of lying on top of it.
  await page.evaluate(() => history.back())
  await expect(heard(app)).toContainText('需要刷新')
  await app.tap('保存并回到我的')
  await expect(app.button('退出登录')).toBeVisible()
  await expect(page).toHaveURL(/my\/my$/)
})

test('neither a reload nor "forward" brings back a page that nobody waits for any more', async ({ app, page }) => {
  await openPicker(app)
  await page.evaluate(() => history.back())
  await expect(heard(app)).toHaveText('没有选择')
  await page.evaluate(() => history.forward())
  // The picker's entry must vanish from the history itself; this happens a moment after the step,
  // hence the poll.
  await expect.poll(() => page.evaluate(() => navigation.canGoForward)).toBe(false)
  await expect(heard(app)).toBeVisible()

  // The tap is repeated until the text is covered by a new picker; the short timeout lets a tap
  // without effect be tried again soon.
  await expect(async () => {
    await app.tap('到下一页选择')
    await expect(heard(app)).toBeHidden({ timeout: 1000 })
  }).toPass()
  await page.reload()
  // A single 返回 reaches the tab bar, so the reload restored the gallery without the picker above
  // it.
  await app.tap('返回')
  await expect(app.tabBar).toBeVisible()
})

test('polling makes one call at a time, rests under another page and ends with its own', async ({ app, page }) => {
  await app.openGallery('页面')
  // The clock must be replaced before polling starts, or its timers would run on real time and
  // runFor could not drive them.
  await page.clock.install()
  const release = await app.hold(/user\/page/)
  await app.tap('开始轮询')
  await page.clock.runFor(12_000)
  // Twelve seconds pass while the first reply is held, and the counter still reads 1: the next
  // call waits for the reply, not just for the interval.
  await expect(app.button('已轮询1次')).toBeVisible()
  release()
  await app.tap('打开下一页')
  await app.expectTitle('帮助专区')
  // Counting starts once the page is covered, so the calls made before do not matter.
  const sent = app.sentTo(/user\/page/)
  await page.clock.runFor(12_000)
  expect(sent).toHaveLength(0)
  await app.tap('返回')
  await expect.poll(() => sent.length).toBe(1)
  await app.tap('返回')
  await expect(app.tabBar).toBeVisible()
  // The count is taken after the page has closed, since further calls may have gone out until
  // then.
  const before = sent.length
  await page.clock.runFor(12_000)
  expect(sent).toHaveLength(before)
})
