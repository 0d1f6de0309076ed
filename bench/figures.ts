import { readFileSync } from 'node:fs'
import { setTimeout } from 'node:timers/promises'
import type { Locator, Page } from '@playwright/test'
import type { Library } from '../scripts/build/largeLibraries'

/** Prints a figure beside its limit. Missing a limit fails nothing: times depend on the machine. */
export function report(name: string, value: number, limit: number, unit = '', detail = '') {
  const verdict = value <= limit ? 'met' : 'MISSED'
  console.log(`${name}: ${Number(value.toPrecision(3))}${unit} (at most ${limit}${unit}: ${verdict}) ${detail}`)
}

export const median = (values: number[]) =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN

/** The bytes of the page's JavaScript heap that survive a collection. */
export async function heapSize(page: Page) {
  const browser = await page.context().newCDPSession(page)
  await browser.send('HeapProfiler.collectGarbage')
  await browser.send('HeapProfiler.collectGarbage')
  const { usedSize } = await browser.send('Runtime.getHeapUsage')
  await browser.detach()
  return usedSize
}

/** The part of that heap that is the app's own: the engine also keeps there the code that it compiles as it warms up. */
export async function objectBytes(page: Page) {
  const browser = await page.context().newCDPSession(page)
  let text = ''
  browser.on('HeapProfiler.addHeapSnapshotChunk', ({ chunk }) => (text += chunk))
  await browser.send('HeapProfiler.takeHeapSnapshot')
  await browser.detach()
  const { snapshot, nodes } = JSON.parse(text)
  const fields: string[] = snapshot.meta.node_fields
  const [kinds]: [string[]] = snapshot.meta.node_types
  let bytes = 0
  for (let at = 0; at < nodes.length; at += fields.length) {
    const kind = kinds[nodes[at + fields.indexOf('type')]]
    if (kind !== 'code' && kind !== 'native') bytes += nodes[at + fields.indexOf('self_size')]
  }
  return bytes
}

/** Gives a function that tells how many milliseconds the page's thread has worked so far. */
export async function watchWork(page: Page) {
  const browser = await page.context().newCDPSession(page)
  await browser.send('Performance.enable', { timeDomain: 'threadTicks' })
  return async () => {
    const { metrics } = await browser.send('Performance.getMetrics')
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN)
  }
}

/** The work of one tap on a mark, up to the frame that shows it. */
export async function costOfTicks(mark: Locator, workSoFar: () => Promise<number>, ticks = 20) {
  const handle = await mark.elementHandle()
  const before = await workSoFar()
  await handle?.evaluate(async (element: HTMLElement, ticks) => {
    for (let tick = 0; tick < ticks; tick++) {
      element.click()
      await new Promise(requestAnimationFrame)
    }
  }, ticks)
  return ((await workSoFar()) - before) / ticks
}

/** Reports the cost at the larger size as a multiple of that at the smaller. They take turns, so a busy moment hits both. */
export async function reportGrowth(
  name: string,
  costAt: (size: number) => Promise<number>,
  [small, large]: [number, number],
  limit: number,
) {
  const few: number[] = []
  const many: number[] = []
  for (let round = 0; round < 5; round++) {
    few.push(await costAt(small))
    many.push(await costAt(large))
  }
  const detail = `${median(many).toFixed(2)} ms against ${median(few).toFixed(2)} ms of script, layout and paint`
  report(name, median(many) / median(few), limit, '', detail)
}

/** Gives a function that resolves once the page has neither sent a request nor got a reply for that many milliseconds. */
export function watchQuiet(page: Page) {
  let last = 0
  const note = () => (last = Date.now())
  page.on('request', note).on('requestfinished', note)
  return async (time: number) => {
    note()
    while (Date.now() - last < time) await setTimeout(50)
  }
}

/** The large libraries in one of the app's files, by the modules that the build has put into it. */
export const librariesIn = (url: string): Library[] =>
  JSON.parse(readFileSync('dist-demo/libraries.json', 'utf8'))[new URL(url).pathname.slice(1)] ?? []
