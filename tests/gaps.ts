// The real back end leaves out what the local one sends, and sends numbers as text.
import type { Locator, Page } from '@playwright/test'
import { type App, expect, test } from './walk'

/** What a value of a reply becomes. The reply's `data` has depth 0, its fields depth 1. */
type Change = (value: unknown, depth: number) => unknown

interface Options {
  /** Tapped in this order, each if it is there; the screen is read after every tap. A text names a button. */
  taps?: (string | Locator)[]
  /** The fields that the `Wire` types name as sure. Those called `id` or `…Id` need not be listed. */
  sure?: string[]
}

const LEAK = /.{0,20}(null|undefined|NaN|Invalid Date|\[object ).{0,20}/g
const QUIET_TIME = 200

const isNested = (value: unknown): value is object => typeof value === 'object' && value !== null

function changed(value: unknown, change: Change, sure: string[], depth = 0): unknown {
  const within = (inner: unknown): unknown => {
    if (Array.isArray(inner)) return inner.map(within)
    if (!isNested(inner)) return inner
    const isSure = (name: string) => /^id$|Id$/.test(name) || sure.includes(name)
    return Object.fromEntries(
      Object.entries(inner).map(([name, field]) => [
        name,
        isSure(name) ? field : changed(field, change, sure, depth + 1),
      ]),
    )
  }
  return within(change(value, depth))
}

/** The function returned waits until no call has been under way for a moment. */
function watchCalls(page: Page) {
  const open = new Set<unknown>()
  let lastEnd = 0
  function end(request: unknown) {
    open.delete(request)
    lastEnd = Date.now()
  }
  page.on('request', (request) => open.add(request))
  page.on('requestfinished', end).on('requestfailed', end)
  page.on('domcontentloaded', () => open.clear())
  return async () => {
    await page.evaluate(() => new Promise(requestAnimationFrame))
    lastEnd = Date.now()
    while (open.size > 0 || Date.now() - lastEnd < QUIET_TIME) await page.waitForTimeout(40)
  }
}

const readScreen = (page: Page) =>
  page.evaluate(() => {
    const all = <T extends Element>(selector: string) => [...document.querySelectorAll<T>(selector)]
    return [
      ...all('body *')
        .filter((each) => !each.matches('script, style'))
        .flatMap((each) => [...each.childNodes].filter((node) => node instanceof Text).map((node) => node.data)),
      ...all<HTMLInputElement>('input, textarea').map((field) => field.value),
      ...all('[aria-label]').map((each) => each.getAttribute('aria-label')),
      ...all('[aria-pressed=true], [aria-checked=true]').map((each) => `chosen: ${each.textContent}`),
    ].join('\n')
  })

/**
 * Reloads the open page again and again while the replies to `calls` lose their values, then their lists and records
 * level by level. Nothing may throw, and no null, undefined or NaN may be shown or put into an address. With numbers
 * as text the screen must read exactly as it does with numbers. The taps must not write anything.
 */
export async function expectToBearGaps(app: App, calls: RegExp, { taps = [], sure = [] }: Options = {}) {
  test.slow()
  const { page } = app
  const quiet = watchCalls(page)
  const start = await page.evaluate(() => ({ state: history.state, url: location.href, stored: { ...localStorage } }))
  let change: Change
  let faults: string[]

  page.on('pageerror', (error) => faults?.push(error.message))
  page.on('console', (message) => /^\w*Error/.test(message.text()) && faults?.push(message.text()))
  // The name of a built file ends in a hash, which may spell anything.
  page.on(
    'request',
    (request) => request.url().includes('/assets/') || faults?.push(...(request.url().match(LEAK) ?? [])),
  )
  await page.route(calls, async (route) => {
    if (route.request().resourceType() !== 'fetch') return route.fallback()
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: changed(reply.data, change, sure) } })
  })

  async function round(name: string, how: Change, tapsAll = false) {
    change = how
    faults = []
    await page.evaluate(({ state, url, stored }) => {
      history.replaceState(state, '', url)
      localStorage.clear()
      Object.assign(localStorage, stored)
    }, start)
    await page.reload()
    await expect(app.screen).toBeVisible()
    await quiet()
    const screens = [await readScreen(page)]
    for (const tap of taps) {
      const target = typeof tap === 'string' ? page.getByRole('button', { name: tap, exact: true }).last() : tap
      if (!tapsAll && !((await target.isVisible()) && (await target.isEnabled()))) continue
      await target.click()
      await quiet()
      screens.push(await readScreen(page))
    }
    expect.soft([...new Set([...faults, ...(screens.join('\n').match(LEAK) ?? [])])], name).toEqual([])
    return screens
  }

  let deepest = -1
  const measure: Change = (value, depth) => {
    deepest = Math.max(deepest, isNested(value) ? depth : 0)
    return value
  }
  const asSent = await round('as sent', measure, true)
  expect(deepest, `no reply to ${calls}`).toBeGreaterThanOrEqual(0)

  const asText = await round('numbers as text', (value) => (typeof value === 'number' ? String(value) : value))
  expect.soft(asText.join('\n'), 'numbers as text').toBe(asSent.join('\n'))
  // The flags stay at first, since they decide what is shown at all.
  await round('values null', (value) => (isNested(value) || typeof value === 'boolean' ? value : null))
  await round('values missing', (value) => (isNested(value) ? value : undefined))
  for (let level = deepest; level >= 0; level--)
    await round(`lists and records null at depth ${level}`, (value, depth) =>
      depth === level && isNested(value) ? null : value,
    )
}
