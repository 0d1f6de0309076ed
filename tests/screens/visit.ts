import { reopenPages, sessionOf, startApp, stopApp } from '../session'
import { type App, account, expect, PASSWORD, stackOf } from '../walk'
import { type Answer, type Call, tapLine } from './line'
import type { Screen, Step } from './screen'

export interface Visit {
  /** Opens the pages anew in the running app, which takes half the time. It doesn't ask again for what it keeps. */
  runsOn?: boolean
  /** Told of every call, also of those on the way. */
  hear?: (call: Call, answer: Answer) => void
  /** What becomes of the answers, from the screen's first call on. */
  tamper?: (call: Call, answer: Answer) => Answer
  /** Also of the answers on the way, from which comes what the screen is handed. The way may then end early. */
  fromTheStart?: boolean
  /** A tap that can't be made is left out. */
  lenient?: boolean
  /** What is kept on the phone, beside the session. */
  stored?: Record<string, unknown>
  /** Called on the screen, with 0, and after each of its taps. */
  look: (step: number) => Promise<unknown>
}

/** For a step that needn't be possible. Everything has come to rest before it. */
const PATIENCE = 3000

/** Logs in. The function returned goes to the screen and through its taps, each time from the same beginning. */
export async function visitsOf(app: App, path: string, screen: Screen) {
  const { page } = app
  const { as = [1], query, from = query ? `${path}?${query}` : path } = screen
  const session = as === 'nobody' ? { secrets: {}, plain: {} } : await sessionOf(page, account(as[0]), PASSWORD, as[1])
  const urls = stackOf(from)
  let current: Partial<Visit> = {}
  let hasBegun = false
  let ranOn = false

  // There is none. The browser would take now more, now less time to find out.
  await page.addInitScript(() => {
    const noCamera = async () => Promise.reject(new DOMException('', 'NotFoundError'))
    Object.assign(navigator.mediaDevices ?? {}, { getUserMedia: noCamera })
  })
  const line = await tapLine(page, (call, answer) => {
    current.hear?.(call, answer)
    hasBegun ||= call.from === path
    return (hasBegun && current.tamper?.(call, answer)) || answer
  })

  async function rest() {
    await line.quiet(ranOn)
    await expect(app.screen).toBeVisible()
  }

  async function take(step: Step, mayFail = false) {
    const target = typeof step === 'string' ? page.getByRole('button', { name: step, exact: true }).last() : step
    const isTap = typeof target !== 'function'
    if (mayFail && isTap && !((await target.isVisible()) && (await target.isEnabled()))) return false
    page.setDefaultTimeout(mayFail ? PATIENCE : 5 * PATIENCE)
    try {
      await (isTap ? target.click() : target())
    } catch (error) {
      if (mayFail) return false
      throw error
    } finally {
      page.setDefaultTimeout(0)
    }
    await rest()
    return true
  }

  const shown = async () =>
    (await page.locator('.page.is-overlay').isVisible())
      ? '/pages/forcedUpdating/forcedUpdating'
      : new URL(page.url()).hash.slice(1).split('?')[0]

  async function start(stored?: object) {
    if (page.url() === 'about:blank') await stopApp(page)
    await page.evaluate(() => {
      // A running app is hidden by its end, and would store something then.
      addEventListener('visibilitychange', (event) => event.stopImmediatePropagation(), { capture: true })
      localStorage.clear()
    })
    await startApp(page, urls, { ...session, plain: { ...session.plain, ...stored } })
  }

  return async (visit: Visit) => {
    const { fromTheStart = false, lenient = false, stored, look } = visit
    line.rewind()
    current = visit
    hasBegun = fromTheStart
    ranOn = !!visit.runsOn && (await reopenPages(page, urls))
    if (!ranOn) await start(stored)
    await expect(app.screen).toBeVisible()
    await rest()
    for (const step of screen.way?.(app) ?? []) if (!(await take(step, fromTheStart))) return
    if (!lenient) await expect.poll(shown).toBe(path)
    await look(0)
    for (const [index, step] of (screen.taps?.(app) ?? []).entries())
      if (await take(step, lenient)) await look(index + 1)
  }
}
