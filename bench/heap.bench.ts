/*
 * Checks whether the heap keeps growing as the app goes through the same pages again and again. It
 * measures after the first round and after the last, in the same browser page, and reports the
 * ratio of the app's own objects, with nodes and listeners as detail.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../tests/walk'
import { heapSize, objectBytes, report } from './figures'
import { prepareTour } from './tour'

const ROUNDS = 10

async function measure(page: Page) {
  // Comes first because it collects garbage: the counters below then leave out nodes that nothing
  // holds any more.
  const all = await heapSize(page)
  const browser = await page.context().newCDPSession(page)
  // Also those that have left the document and are still held.
  const { nodes, jsEventListeners } = await browser.send('Memory.getDOMCounters')
  await browser.detach()
  return { all, objects: await objectBytes(page), nodes, jsEventListeners }
}

test('opening and closing twenty pages ten times', async ({ app, page }) => {
  test.setTimeout(900_000)
  const tour = await prepareTour(app)
  const pages = await tour()
  expect(pages).toBeGreaterThanOrEqual(20)
  const first = await measure(page)
  // Starts at 1 because the tour above was the first round.
  for (let round = 1; round < ROUNDS; round++) await tour()
  const last = await measure(page)

  const both = (what: keyof typeof last, unit = 1) =>
    `${Math.round(last[what] / unit)} against ${Math.round(first[what] / unit)}`
  const detail = [
    `${both('objects', 1000)} kB`,
    `${both('nodes')} nodes, ${both('jsEventListeners')} listeners`,
    `with the code that the engine compiled meanwhile, ${both('all', 1000)} kB (${(last.all / first.all).toFixed(2)}×)`,
  ].join('; ')
  const name = `Objects on the heap after ${ROUNDS} rounds through ${pages} pages, against the first`
  report(name, last.objects / first.objects, 1.05, '×', detail)
})
