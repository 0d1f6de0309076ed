import type { Page } from '@playwright/test'
import { App, account, test } from '../tests/walk'
import { median, report } from './figures'

/** A round trip on a mobile network, added to every call of the app and of the script alike. */
const LATENCY = 150
const ROUNDS = 7

interface Call {
  url: string
  init?: RequestInit
}

declare global {
  interface Window {
    measured: Promise<{ time: number; calls: Call[] }>
  }
}

/** From the login's last reply until the home tab has had all its replies and has been drawn with them. */
const watchHome = (page: Page, latency: number) =>
  page.addInitScript((latency) => {
    const realFetch = fetch
    const calls: Call[] = []
    let [start, end, open] = [0, 0, 0]
    window.measured = new Promise((resolve) => {
      window.fetch = async (input, init) => {
        const url = String(input)
        if (!url.includes('/api-')) return realFetch(input, init)
        if (start) calls.push({ url, init: { ...init, signal: undefined } })
        open++
        await new Promise((waited) => setTimeout(waited, latency))
        const reply = await realFetch(input, init)
        await reply.clone().text()
        open--
        if (url.endsWith('/loginOrganization')) start = performance.now()
        // The app reads the reply and Vue draws in the next task; the frame after that shows it.
        setTimeout(() => requestAnimationFrame(() => (end = performance.now())))
        setTimeout(() => open === 0 && calls.length > 0 && resolve({ time: end - start, calls }), 1000)
        return reply
      }
    })
  }, latency)

/** All at once, but for the fees: whether to ask for them depends on the reply about a rejected transfer. */
const bareScript = (page: Page, calls: Call[]) =>
  page.evaluate(async (calls) => {
    const send = async ({ url, init }: Call) => (await fetch(url, init)).json()
    const isFees = ({ url }: Call) => url.endsWith('/capitalRisk/query')
    const start = performance.now()
    await Promise.all(
      calls
        .filter((call) => !isFees(call))
        .map(async (call) => {
          await send(call)
          if (call.url.endsWith('/hasReject')) await Promise.all(calls.filter(isFees).map(send))
        }),
    )
    return performance.now() - start
  }, calls)

test('the home tab after login', async ({ browser }) => {
  const [ours, bare]: [number[], number[]] = [[], []]
  let count = 0
  const mobile = account(1)
  for (let round = 0; round <= ROUNDS; round++) {
    const page = await browser.newPage()
    await watchHome(page, LATENCY)
    await page.goto('/')
    await new App(page).submitLogin(mobile)
    const { time, calls } = await page.evaluate(() => window.measured)
    // In the first round the back end makes the account's records, which would count against the app alone.
    if (round > 0) {
      ours.push(time)
      bare.push(await bareScript(page, calls))
    }
    count = calls.length
    await page.close()
  }
  const [app, script] = [median(ours), median(bare)]
  const detail = `${app.toFixed(0)} ms against ${script.toFixed(0)} ms; ${count} calls, ${LATENCY} ms of latency each`
  report('The home tab complete after login, against its calls from a bare script', app / script, 1.2, '×', detail)
})
