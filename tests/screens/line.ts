import type { Page } from '@playwright/test'

export interface Call {
  method: string
  url: string
  headers: Record<string, string>
  data: string
  /** The address of the page that was on top when it was sent. */
  from: string
}

export interface Answer {
  status: number
  body: string
}

type WatchedWindow = typeof window & {
  answerCall(call: Call): Promise<Answer>
  comeToRest(moment: number): Promise<void>
}

/** In milliseconds. */
const QUIET_TIME = 150
/** A timer that takes longer belongs to what goes on for as long as the screen is open. */
const LONGEST_TIMER = 300

/** Runs in the page. */
function watchPage(longestTimer: number) {
  const { fetch, setTimeout, clearTimeout, answerCall } = window as WatchedWindow
  /** Calls and timers. */
  const underWay = new Set<unknown>()

  /** Cheaper than `page.route`, which would also stop each of the app's files on its way. */
  async function divert(request: Request) {
    const from = location.hash.slice(1).split('?')[0] ?? ''
    const { method, url } = request
    const call = { method, url, headers: Object.fromEntries(request.headers), data: await request.text(), from }
    const { status, body } = await answerCall(call)
    // The browser's own way of reading it takes a while that nobody could see.
    return Object.assign(new Response(body, { status }), { text: async () => body })
  }
  window.fetch = async (input, init) => {
    if (!String(input).includes('/api-')) return fetch(input, init)
    const request = new Request(input, init)
    underWay.add(request)
    return divert(request).finally(() => underWay.delete(request))
  }

  const start = (work: TimerHandler, delay = 0, ...given: unknown[]) => {
    const run = () => {
      underWay.delete(timer)
      ;(work as (...given: unknown[]) => void)(...given)
    }
    const timer = setTimeout(run, delay)
    if (delay <= longestTimer) underWay.add(timer)
    return timer
  }
  const stop = (timer?: number) => {
    underWay.delete(timer)
    clearTimeout(timer)
  }

  const isMoving = ({ playState, effect }: Animation) =>
    playState === 'running' && Number.isFinite(effect?.getComputedTiming().endTime)
  /**
   * Over once that moment has passed and nothing is about to happen by itself. What one frame brings may cause something
   * in the next, but for what goes on forever nobody waits.
   */
  const comeToRest = (moment: number) =>
    new Promise<void>((done) => {
      let [frames, quiet] = [0, 0]
      function look() {
        frames++
        quiet = underWay.size > 0 || document.getAnimations().some(isMoving) ? 0 : quiet + 1
        if (quiet === 3 || frames === 20) done()
        else requestAnimationFrame(look)
      }
      setTimeout(requestAnimationFrame, moment, look)
    })
  Object.assign(window, { setTimeout: start, clearTimeout: stop, comeToRest })
}

/**
 * Stands between the app and the back end from the app's next start on. A call that was answered before gets the same answer
 * again, so that a way can be gone many times although it opens a door or makes a record. `tamper` has the last word.
 */
export async function tapLine(page: Page, tamper: (call: Call, answer: Answer) => Answer) {
  const answers = new Map<string, Promise<Answer>[]>()
  const asked = new Map<string, number>()
  const open = new Set<unknown>()
  let lastEnd = 0

  function end(request: unknown) {
    open.delete(request)
    lastEnd = Date.now()
  }

  async function send({ url, method, headers, data }: Call) {
    const reply = await page.request.fetch(url, { method, headers, data: data ? Buffer.from(data) : undefined })
    return { status: reply.status(), body: await reply.text() }
  }

  function answerTo(call: Call) {
    const key = `${call.method} ${call.url} ${call.data}`
    const turn = asked.get(key) ?? 0
    asked.set(key, turn + 1)
    const known = answers.get(key) ?? []
    answers.set(key, known)
    known[turn] ??= send(call)
    return known[turn]
  }

  // A video holds its request open for as long as it likes.
  page.on('request', (request) => request.resourceType() === 'media' || open.add(request))
  page.on('requestfinished', end).on('requestfailed', end)
  await page.exposeFunction('answerCall', async (call: Call) => {
    open.add(call)
    try {
      return tamper(call, await answerTo(call))
    } finally {
      end(call)
    }
  })
  await page.addInitScript(watchPage, LONGEST_TIMER)

  return {
    /** For a new visit: the answers are given from the first again. */
    rewind() {
      asked.clear()
      open.clear()
    },

    /**
     * Waits until nothing has been under way for a moment, also by the page's own clock. Where the app's files have all
     * come, the page itself knows what is still to happen, which spares the moment.
     */
    async quiet(hasFiles: boolean) {
      let since: number
      do {
        since = Date.now()
        await page.evaluate((moment) => (window as WatchedWindow).comeToRest(moment), hasFiles ? 0 : QUIET_TIME)
      } while (open.size > 0 || lastEnd >= since)
    },
  }
}
