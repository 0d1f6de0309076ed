import type { Page } from '@playwright/test'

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
