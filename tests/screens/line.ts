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

const QUIET_TIME = 150

/** Runs in the page. Cheaper than `page.route`, which would also stop each of the app's files on its way. */
function divertCalls() {
  const { fetch, answerCall } = window as typeof window & { answerCall(call: Call): Promise<Answer> }
  window.fetch = async (input, init) => {
    const from = location.hash.slice(1).split('?')[0] ?? ''
    if (!String(input).includes('/api-')) return fetch(input, init)
    const request = new Request(input, init)
    const { method, url } = request
    const call = { method, url, headers: Object.fromEntries(request.headers), data: await request.text(), from }
    const { status, body } = await answerCall(call)
    return new Response(body, { status })
  }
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
  await page.addInitScript(divertCalls)

  return {
    /** For a new start of the app: the answers are given from the first again. */
    rewind() {
      asked.clear()
      open.clear()
    },

    /** Waits until nothing has been under way for a moment, also by the page's own clock. */
    async quiet() {
      let since: number
      do {
        since = Date.now()
        await page.evaluate((time) => new Promise((done) => setTimeout(requestAnimationFrame, time, done)), QUIET_TIME)
      } while (open.size > 0 || lastEnd >= since)
    },
  }
}
