/*
 * Holds three independent measurements of the app's frame: the gzipped scripts and styles that the
 * login page loads, the time of twenty calls whose token has expired, and the growth of the heap
 * as one page is opened again and again. Each sets up its own listeners or routes, brings the app
 * to the state in question and hands a ratio or a size to `report` with its limit.
 */
import { setTimeout } from 'node:timers/promises'
import { gzipSync } from 'node:zlib'
import { expect, test } from '../tests/walk'
import { heapSize, median, objectBytes, report, watchQuiet } from './figures'

test('what the login page needs', async ({ app, page }) => {
  const sizes: Promise<number>[] = []
  const fonts: Promise<Buffer>[] = []
  // Listens before `goto`, or the document itself would be missed. Bodies arrive later, so
  // promises are collected and awaited once the page is quiet.
  page.on('response', (response) => {
    if (response.url().endsWith('.woff2')) fonts.push(response.body())
    // The document holds a script too.
    if (/(\/|\.js|\.css)$/.test(response.url())) sizes.push(response.body().then((body) => gzipSync(body).length))
  })
  const quiet = watchQuiet(page)
  await page.goto('/')
  await expect(app.button('登录')).toBeVisible()
  // What it fetches right after it is drawn counts too.
  await quiet(1000)
  const bytes = (await Promise.all(sizes)).reduce((sum, size) => sum + size)
  await page.evaluate(() => document.fonts.ready)
  const detail = `the icon font, which it doesn't wait for, adds ${Math.round(Buffer.concat(await Promise.all(fonts)).length / 1000)} kB`
  report('JavaScript and CSS until the login page can be used, gzipped', bytes / 1000, 100, ' kB', detail)
})

test('twenty calls with an expired token', async ({ app, page }) => {
  const LATENCY = 200
  await app.openGallery('页面')
  // Holds whole authorization headers. A call that carries one of them gets a 401, while calls
  // with a newer token or none go through.
  const expired = new Set<string | undefined>()
  let newest: string | undefined
  await page.route('**/api-*/**', async (route) => {
    const { authorization } = route.request().headers()
    if (authorization?.startsWith('Bearer')) newest = authorization
    await setTimeout(LATENCY)
    await (expired.has(authorization) ? route.fulfill({ status: 401, json: { code: 401 } }) : route.fallback())
  })
  async function callTwenty() {
    await app.tap('同时发出20个请求')
    return Number((await app.screen.locator('output').innerText()).replace(/\D/g, ''))
  }
  // The route delays this call as well, so a round trip includes the same 200 ms as the app's
  // calls.
  const oneRoundTrip = () =>
    page.evaluate(async () => {
      const start = performance.now()
      await fetch('/api-uaa/oauth/remove/token', { method: 'POST' })
      return performance.now() - start
    })

  // Not timed: it lets the route see a token, so that the first run has one to expire.
  await callTwenty()
  const [ours, trips]: [number[], number[]] = [[], []]
  for (let run = 0; run < 5; run++) {
    expired.add(newest)
    ours.push(await callTwenty())
    trips.push(await oneRoundTrip())
  }
  const detail = `${median(ours)} ms against 3 × ${Math.round(median(trips))} ms`
  // With 700 ms for the calls and a round trip of 210 ms this gives 700 / 630, about 1.11, which
  // meets the limit.
  report('20 calls with an expired token, in three round trips', median(ours) / (3 * median(trips)), 1.2, '×', detail)
})

test('opening and closing a page', async ({ app, page }) => {
  await app.logIn(2, '滨江鲜食')
  async function openAndClose(times: number) {
    for (let time = 0; time < times; time++) {
      await app.text('滨江鲜食').click()
      await expect(app.text('青禾校园店')).toBeVisible()
      await app.tap('返回')
      await expect(app.tabBar).toBeVisible()
      // Without it Vue's weak maps fill with dead entries between collections, and the engine doubles their tables.
      await page.requestGC()
    }
    return { objects: await objectBytes(page), all: await heapSize(page) }
  }
  const afterTen = await openAndClose(10)
  // These 40 follow the first ten on the same page, which makes 50.
  const afterFifty = await openAndClose(40)
  const both = (what: 'objects' | 'all') =>
    `${Math.round(afterFifty[what] / 1000)} kB against ${Math.round(afterTen[what] / 1000)} kB`
  const detail = `${both('objects')}; with the code that the engine compiled meanwhile, ${both('all')}`
  const growth = afterFifty.objects / afterTen.objects
  report('Objects on the heap after opening a page 50 times, against 10 times', growth, 1.01, '×', detail)
})
