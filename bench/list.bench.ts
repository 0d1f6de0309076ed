import { type App, expect, test } from '../tests/walk'
import { heapSize, median, report, watchWork } from './figures'

const SIDES = ['qmv-scroll-view', 'van-list']
const ROUNDS = 15

async function openAnew(app: App) {
  await app.page.reload()
  await expect(app.text('0行')).toBeVisible()
}

/** Goes to the end of the list, where it asks for its next page. */
async function reachEnd(app: App, rows: number) {
  await expect(async () => {
    await app.screen.locator('.compared').evaluate((list) => list.scrollTo(0, list.scrollHeight))
    await expect(app.screen.locator('output')).toHaveText(`${rows}行，等待下一页`, { timeout: 1000 })
  }).toPass()
}

test('adding 20 rows to 2,000', async ({ app, page }) => {
  await app.openGallery('列表对比')
  const workSoFar = await watchWork(page)

  const times: number[] = []
  for (const side of SIDES) {
    await openAnew(app)
    // A turning spinner repaints the list at every frame, which is no part of adding rows.
    await page.addStyleTag({ content: '.van-loading, .van-loading * { animation: none !important }' })
    const button = await app.button('送达下一页').elementHandle()
    async function deliver() {
      const before = await workSoFar()
      // Three frames: a list that measures its new rows finishes only after the first.
      await button?.evaluate(async (element: HTMLElement) => {
        element.click()
        for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
      })
      return (await workSoFar()) - before
    }

    // With no list on the page yet, this is what the measuring itself costs.
    const empty: number[] = []
    for (let round = 0; round < ROUNDS; round++) empty.push(await deliver())

    await app.tap(`${side} 2000`)
    const rounds: number[] = []
    for (let round = 0; round < ROUNDS; round++) {
      await reachEnd(app, 2000 + 20 * round)
      rounds.push(await deliver())
    }
    times.push(median(rounds) - median(empty))
  }
  const [ours = Number.NaN, theirs = Number.NaN] = times
  const detail = `${ours.toFixed(1)} ms against ${theirs.toFixed(1)} ms of script, layout and paint`
  report('Adding 20 rows to 2,000, as a share of van-list', ours / theirs, 0.1, '', detail)
})

test('the heap at 5,000 rows', async ({ app, page }) => {
  await app.openGallery('列表对比')
  const sizes: number[] = []
  for (const side of SIDES) {
    await openAnew(app)
    await app.tap(`${side} 5000`)
    await reachEnd(app, 5000)
    sizes.push((await heapSize(page)) / 1e6)
  }
  const [ours = Number.NaN, theirs = Number.NaN] = sizes
  const detail = `${ours.toFixed(1)} MB against ${theirs.toFixed(1)} MB for the whole app`
  report('The heap at 5,000 rows, as a share of van-list', ours / theirs, 0.1, '', detail)
})
