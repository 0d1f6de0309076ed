import type { OrderRow } from '../src/api/orders/order'
import { expect, test } from '../tests/walk'
import { median, report, watchWork } from './figures'

const PAGES = 100
const RUNS = 7

test('scrolling through 2,000 orders', async ({ app, page }) => {
  test.setTimeout(900_000)
  await app.logIn(1)
  await app.openTab('订单')

  // Every page holds the same twenty orders under new numbers, so that pages differ in nothing but their place.
  let records: OrderRow[] | undefined
  const waiting = new Map<number, () => Promise<void>>()
  await page.route(/findAppSaleOrderPage/, async (route) => {
    records ??= (await (await route.fetch()).json()).data.records
    const { pageNum } = route.request().postDataJSON()
    const renumbered = records?.map((order) => ({ ...order, orderId: `${1000 + pageNum}${order.orderId.slice(4)}` }))
    // One page more than is loaded, so that the list ends alike after the tenth and the last.
    const data = { records: renumbered, total: 20 * (PAGES + 1), pages: PAGES + 1 }
    waiting.set(pageNum, () => route.fulfill({ json: { code: 200, data } }))
  })
  await app.tab('销售订单').click()
  // A turning spinner repaints the list at every frame, which is no part of adding rows.
  await page.addStyleTag({ content: '.van-loading, .van-loading * { animation: none !important }' })
  const { panel } = app
  const scroller = await panel.locator('.qmv-scroll-view').elementHandle()

  const workSoFar = await watchWork(page)
  const frames = () =>
    page.evaluate(async () => {
      for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
    })

  /** Scrolls to the end, and gives the work from the page's arrival until its first cards are drawn. */
  async function add(pageNum: number) {
    do {
      await scroller?.evaluate((list) => list.scrollTo(0, list.scrollHeight))
      await frames()
    } while (!waiting.has(pageNum))
    const drawn = await scroller?.evaluateHandle(
      (list, prefix) => ({
        done: new Promise<void>((resolve) => {
          const observer = new MutationObserver(() => {
            if (!list.querySelector(`[aria-label^="订单${prefix}"]`)) return
            observer.disconnect()
            resolve()
          })
          observer.observe(list, { childList: true, subtree: true })
        }),
      }),
      1000 + pageNum,
    )
    const before = await workSoFar()
    await waiting.get(pageNum)?.()
    waiting.delete(pageNum)
    await drawn?.evaluate(({ done }) => done)
    await frames()
    const time = (await workSoFar()) - before
    return { time, elements: await page.evaluate(() => document.querySelectorAll('*').length) }
  }

  const runs: Awaited<ReturnType<typeof add>>[][] = []
  for (let run = 0; run <= RUNS; run++) {
    const added = []
    for (let pageNum = 1; pageNum <= PAGES; pageNum++) added.push(await add(pageNum))
    // The first run only warms the engine up, which would make the tenth page look slow.
    if (run > 0) runs.push(added)
    await app.tap('搜索')
    await expect(panel.getByRole('article')).toHaveCount(0)
  }

  /** Over all runs, of that page and the four before it. */
  const around = (pageNum: number, what: 'time' | 'elements') =>
    median(runs.flatMap((added) => added.slice(pageNum - 5, pageNum).map((each) => each[what])))
  const both = (what: 'time' | 'elements', digits: number) =>
    `${around(PAGES, what).toFixed(digits)} against ${around(10, what).toFixed(digits)}`
  const ratio = (what: 'time' | 'elements') => around(PAGES, what) / around(10, what)
  report(
    'Adding the last page of 2,000 orders, against the tenth',
    ratio('time'),
    1.2,
    '×',
    `${both('time', 1)} ms of work`,
  )
  report('Elements in the page then, against the tenth', ratio('elements'), 1, '×', both('elements', 0))
})
