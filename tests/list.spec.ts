/*
 * Tests the gallery's long list: pulling to refresh, loading further pages, failed requests and
 * keeping its place. Each test starts with the list open and its first row in sight. `scrollUntil`
 * walks down inside the browser and reports the rows it passed, from which missing or doubled rows
 * can be told, while `toggleNetwork` makes requests fail or work again.
 */
import { type App, expect, test } from './walk'

const scroller = (app: App) => app.screen.locator('.qmv-scroll-view')
const track = (app: App) => app.screen.locator('.van-pull-refresh__track')
const head = (app: App) => app.screen.locator('.van-pull-refresh__head')
/**
 * The characters around the number keep row 1 from matching row 11 or 21.
 */
const row = (app: App, number: number) => app.screen.locator('article', { hasText: `第${number}行` })
const upTo = (last: number) => Array.from({ length: last }, (_, index) => index + 1)

/** Scrolls down by half a screen at a time until the text is in the page; gives the rows passed, as they stood. */
const scrollUntil = (app: App, text: string) =>
  scroller(app).evaluate(async (list, text) => {
    // Rows are keyed by their place in the whole list, so one seen at two scroll steps is kept
    // once, while a row drawn at two places appears twice. A title 200 px down at a scroll of 300
    // gives 500 / 4 = 125, and after scrolling 150 more, 50 + 450 gives 125 again. Rounding to 4
    // px absorbs small shifts.
    const passed = new Map<number, number>()
    for (;;) {
      // Rows stand in their final places only once they have been measured.
      for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
      const box = list.getBoundingClientRect()
      for (const title of list.querySelectorAll('h3')) {
        const { top } = title.getBoundingClientRect()
        const place = Math.round((top - box.top + list.scrollTop) / 4)
        // Titles outside the visible box are ignored, as they may be drawn but not seen. Cutting
        // the first and last character turns "第19行" into 19.
        if (top > box.top && top < box.bottom) passed.set(place, Number(title.textContent?.slice(1, -1)))
      }
      const goal = [...list.querySelectorAll('h3, button')].find((each) => each.textContent?.trim() === text)
      // The rows in sight are recorded before this check, so the result can run past the goal and
      // callers cut it to length. If the text never appears, the loop goes on until the test times
      // out.
      if (goal && goal.getBoundingClientRect().top < box.bottom) return [...passed.values()]
      // Half a screen at a time makes neighbouring views overlap, so no row slips between two
      // steps.
      list.scrollBy(0, list.clientHeight / 2)
    }
  }, text)

async function pullSlowly(app: App) {
  // A pull of 60 is too short to refresh, as the test of short pulls shows, so the first message
  // is passed before the full pull.
  await app.pull(track(app), 60)
  await app.pullToRefresh()
}

/**
 * The same tap cuts and restores the connection, so a second call undoes the first. It ends on the
 * list's tab, which callers rely on.
 */
async function toggleNetwork(app: App) {
  await app.tab('设置').click()
  await app.text('断开网络').click()
  await app.tab('2000行').click()
}

test.beforeEach(async ({ app }) => {
  await app.openGallery('列表')
  await expect(row(app, 1)).toBeVisible()
})

test('a pull says how it stands, and never that a failed refresh succeeded', async ({ app }) => {
  const said = await app.pullAndRead(() => pullSlowly(app))
  expect(said).toEqual(['下拉刷新', '释放立即刷新', '正在加载...', '刷新成功'])
  await toggleNetwork(app)
  expect((await app.pullAndRead()).slice(-2)).toEqual(['正在加载...', '刷新失败'])
  await expect(row(app, 1)).toBeVisible()
})

test('neither a short pull nor one below the very top refreshes', async ({ app }) => {
  await (await app.pull(track(app), 60))()
  expect(await head(app).textContent()).toBe('')
  // Being 5 px below the top is already enough for a pull not to count.
  await scroller(app).evaluate((list) => list.scrollTo(0, 5))
  await app.pull(track(app))
  expect(await head(app).textContent()).toBe('')
})

test('a row takes a tap as soon as the list stands still', async ({ app }) => {
  const isHit = await scroller(app).evaluate(async (list) => {
    list.scrollBy(0, 100)
    // Two frames are all the list gets; a retrying assertion would hide a delay. If something
    // still covered the row, `elementFromPoint` would return that instead of the title. A missing
    // title also gives false.
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame)
    const title = list.querySelectorAll('h3')[2]
    const { left, top } = title?.getBoundingClientRect() ?? new DOMRect()
    return document.elementFromPoint(left + 2, top + 2) === title
  })
  expect(isHit).toBe(true)
})

test('the failed page offers another try, and no row is missing or doubled', async ({ app }) => {
  await scrollUntil(app, '加载失败，点击重试')
  // Deleting a loaded row moves the later ones up by one, so a next page counted from the old
  // places would skip a row. Of the numbers 1 to 70, 69 remain without 19, hence the slice below.
  await row(app, 19).getByRole('button', { name: '删除' }).click()
  await app.tap('加载失败，点击重试')
  await scroller(app).evaluate((list) => list.scrollTo(0, 0))
  await expect(app.text('共1999行')).toBeInViewport()
  const passed = await scrollUntil(app, '第70行')
  expect(passed.slice(0, 69)).toEqual(upTo(70).filter((number) => number !== 19))
  // Of 1999 rows, just those near the visible part may be in the page.
  expect(await app.screen.locator('article').count()).toBeLessThan(25)
})

test('the list goes on after a refresh failed while its end came into sight', async ({ app }) => {
  await toggleNetwork(app)
  await app.pullToRefresh()
  await scroller(app).evaluate((list) => list.scrollTo(0, list.scrollHeight))
  await expect(app.button('加载失败，点击重试')).toBeVisible()
})

test('the place is kept under another page or tab; a new query starts at the top', async ({ app, page }) => {
  await scrollUntil(app, '加载失败，点击重试')
  await app.tap('加载失败，点击重试')
  await scrollUntil(app, '第50行')
  const open = row(app, 48).getByRole('button', { name: '打开' })
  // Reaching for the button may still scroll, so that is done before the place is taken and not again.
  await open.click({ trial: true })
  const place = await row(app, 48).boundingBox()
  // The box must be equal to the pixel; polling leaves time for the place to be restored.
  const expectSamePlace = () => expect.poll(() => row(app, 48).boundingBox()).toEqual(place)

  await open.dispatchEvent('click')
  // The list must be gone before going back, or the unchanged old view would satisfy the next
  // check.
  await expect(scroller(app)).toHaveCount(0)
  await page.goBack()
  await expectSamePlace()
  await app.tab('设置').click()
  await expect(row(app, 48)).toBeHidden()
  await app.tab('2000行').click()
  await expectSamePlace()

  await app.tab('设置').click()
  await app.tap('重新查询')
  await app.tab('2000行').click()
  await expect(row(app, 1)).toBeInViewport()
})

test('a failed first page reads neither "暂无数据" nor loads for ever', async ({ app }) => {
  await toggleNetwork(app)
  await app.tab('设置').click()
  await app.tap('重新查询')
  await app.expectToast('后端接口连接异常')
  // Restoring the connection does not reload by itself: the failure stays on show until the retry
  // is tapped.
  await toggleNetwork(app)
  await expect(app.text('加载失败')).toBeVisible()
  await app.tap('重试')
  await expect(row(app, 1)).toBeVisible()
})
