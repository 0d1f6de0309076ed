// Every screen, as the table reaches it: on the smallest phone, with gaps in its replies, and with its calls failing.
import { faultsOf } from './handy'
import { screens } from './screens'
import { type Change, changed, depthOf, gapsDownTo, numbersAsText } from './screens/gaps'
import type { Answer, Call } from './screens/line'
import { type Reading, readScreen } from './screens/reading'
import { type Visit, visitsOf } from './screens/visit'
import { expect, test } from './walk'

const LEAK = /.{0,20}(null|undefined|NaN|Invalid Date|\[object ).{0,20}/g
/** After a failure, nothing may claim that there is nothing, or that it is still coming. */
const UNTRUE = /暂无|^没有|加载中/
const MOMENT = /\d{4}-\d\d-\d\d +\d\d:\d\d:\d\d/g
const FAILURE: Answer = { status: 500, body: '{"code":500,"message":"系统繁忙"}' }

const kindOf = ({ url }: Call) => new URL(url).pathname.replace(/\/[^/]*\d{3}[^/]*|(?<=\/dict)\/.*/g, '')
const placeOf = (call: Call) => `${kindOf(call)} of ${call.from}`
const timesSaid = (text: string, reading?: Reading) =>
  reading ? [...reading.texts, reading.toast].filter((each) => each === text).length : 0

for (const { path, screen, title } of screens)
  test(title, async ({ app, page }) => {
    test.setTimeout(300_000)
    const start = Date.now() - 1000
    const visit = await visitsOf(app, path, screen)
    let faults: string[] = []
    page.on('pageerror', (error) => faults.push(error.message))
    page.on('console', (message) => /^\w*Error/.test(message.text()) && faults.push(message.text()))

    /** Nothing may throw or be blank, and no null, undefined or NaN may be shown or put into an address. */
    async function round(name: string, { tamper, ...how }: Partial<Visit>) {
      const readings: Reading[] = []
      const calls = new Set<string>()
      const everyCall = new Set<string>()
      faults = []
      await visit({
        lenient: true,
        ...how,
        tamper(call, answer) {
          everyCall.add(placeOf(call))
          if (call.from === path) calls.add(kindOf(call))
          faults.push(...(call.url.match(LEAK) ?? []))
          return tamper?.(call, answer) ?? answer
        },
        async look(step) {
          const reading = await readScreen(page)
          readings[step] = reading
          faults.push(...([...reading.texts, reading.toast, page.url()].join('\n').match(LEAK) ?? []))
          if (reading.isBlank) faults.push(`blank after step ${step}`)
          await how.look?.(step)
        },
      })
      expect.soft([...new Set(faults)], name).toEqual([])
      return { readings, calls: [...calls], everyCall: [...everyCall] }
    }

    const changing =
      (change: Change, kept = screen.sure ?? []) =>
      (_: Call, answer: Answer) => {
        const reply = JSON.parse(answer.body)
        return { ...answer, body: JSON.stringify({ ...reply, data: changed(reply.data, change, kept) }) }
      }

    let deepest = -1
    const asSent = await round('as sent', {
      lenient: false,
      look: async () => faults.push(...(await faultsOf(app))),
    })
    const withoutClock = (text: string) =>
      text.replace(MOMENT, (time) => (Date.parse(time) >= start && Date.parse(time) <= Date.now() ? 'now' : time))
    const textsOf = ({ readings }: typeof asSent) => readings.map(({ texts }) => texts.map(withoutClock))
    expect(textsOf(asSent).join(), 'the table must lead to a screen that loads').not.toContain('加载失败')

    const asText = await round('numbers as text', {
      fromTheStart: true,
      tamper(call, answer) {
        deepest = Math.max(deepest, depthOf(JSON.parse(answer.body).data))
        return changing(numbersAsText)(call, answer)
      },
    })
    expect.soft(textsOf(asText), 'numbers as text').toEqual(textsOf(asSent))
    if (deepest < 0) return

    /** Gaps in one reply can keep further calls from being made. Those get the same gaps next, the others none. */
    async function bear(name: string, tamper: ReturnType<typeof changing>) {
      const left = new Set(asText.everyCall)
      for (let spared: string[] = []; left.size > 0; ) {
        const { everyCall } = await round(spared.length > 0 ? `${name}, only in ${[...left]}` : name, {
          fromTheStart: true,
          tamper: (call, answer) => (spared.includes(placeOf(call)) ? answer : tamper(call, answer)),
        })
        if (everyCall.filter((each) => left.delete(each)).length === 0) break
        spared = [...spared, ...everyCall]
      }
    }

    for (const [name, change] of gapsDownTo(deepest)) await bear(name, changing(change))
    if (screen.steering) {
      const kept = [...(screen.sure ?? []), ...screen.steering]
      for (const [name, change] of gapsDownTo(-1))
        await bear(`${name}, but for ${screen.steering}`, changing(change, kept))
    }

    for (const failing of asSent.calls) {
      const name = `${failing} fails`
      const { readings } = await round(name, {
        tamper: (call, answer) => (kindOf(call) === failing ? FAILURE : answer),
      })
      const news = readings.flatMap((reading, step) =>
        [...reading.texts, reading.toast].filter(
          (text) => UNTRUE.test(text) && timesSaid(text, reading) > timesSaid(text, asSent.readings[step]),
        ),
      )
      expect.soft([...new Set(news)], name).toEqual([])
    }
  })
