// Every screen, as the table reaches it: on the smallest phone, with gaps in its replies, and with its calls failing.
import { isDeepStrictEqual } from 'node:util'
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

interface Gap {
  change: Change
  /** The fields that keep their values. */
  kept?: string[]
}
const AS_SENT: Gap = { change: (value) => value }

const kindOf = ({ url }: Call) => new URL(url).pathname.replace(/\/[^/]*\d{3}[^/]*|(?<=\/dict)\/.*/g, '')
const placeOf = (call: Call) => `${kindOf(call)} of ${call.from}`
const timesSaid = (text: string, reading?: Reading) =>
  reading ? [...reading.texts, reading.toast].filter((each) => each === text).length : 0

interface Round extends Partial<Visit> {
  /** What is wrong with what was read. */
  judge?: (readings: Reading[]) => string[]
}

for (const { path, screen, title } of screens)
  test(title, async ({ app, page }) => {
    test.setTimeout(300_000)
    const start = Date.now() - 1000
    const visit = await visitsOf(app, path, screen)
    let faults: string[] = []
    page.on('pageerror', (error) => faults.push(error.message))
    page.on('console', (message) => /^\w*Error/.test(message.text()) && faults.push(message.text()))

    /** Nothing may throw or be blank, and no null, undefined or NaN may be shown or put into an address. */
    async function round(name: string, { judge, tamper, ...how }: Round) {
      const readings: Reading[] = []
      const places = new Map<string, Answer[]>()
      faults = []
      await visit({
        lenient: true,
        ...how,
        hear: (call, answer) => places.set(placeOf(call), [...(places.get(placeOf(call)) ?? []), answer]),
        tamper(call, answer) {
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
      faults.push(...(judge?.(readings) ?? []))
      // It may come from what an earlier round has left behind in the running app.
      if (faults.length > 0 && how.runsOn) return round(name, { judge, tamper, ...how, runsOn: false })
      expect.soft([...new Set(faults)], name).toEqual([])
      return { readings, places, ranOn: how.runsOn }
    }

    const gapped = ({ body }: Answer, { change, kept = screen.sure ?? [] }: Gap) => {
      const reply = JSON.parse(body)
      return JSON.stringify({ ...reply, data: changed(reply.data, change, kept) })
    }

    const asSent = await round('as sent', {
      lenient: false,
      look: async () => faults.push(...(await faultsOf(app))),
    })
    const withoutClock = (text: string) =>
      text.replace(MOMENT, (time) => (Date.parse(time) >= start && Date.parse(time) <= Date.now() ? 'now' : time))
    const textsOf = ({ readings }: typeof asSent) => readings.map(({ texts }) => texts.map(withoutClock))
    expect(textsOf(asSent).join(), 'the table must lead to a screen that loads').not.toContain('加载失败')

    const roundAsText = (runsOn: boolean) =>
      round('numbers as text', {
        runsOn,
        fromTheStart: true,
        tamper: (_, answer) => ({ ...answer, body: gapped(answer, { change: numbersAsText }) }),
      })
    let asText = await roundAsText(true)
    const isRepeated = asText.ranOn && isDeepStrictEqual(textsOf(asText), textsOf(asSent))
    /** What the running app asks for again. */
    const askedAgain = new Set(isRepeated ? asText.places.keys() : [])
    const places = [...asSent.places.keys()]
    const mayRunOn = places.every((place) => askedAgain.has(place))
    if (asText.ranOn && !mayRunOn) asText = await roundAsText(false)
    expect.soft(textsOf(asText), 'numbers as text').toEqual(textsOf(asSent))

    /**
     * Gaps in one reply can keep further calls from being made. Those get the same gaps next, the others none. Replies
     * that are the same with the gaps `known` need no round of their own.
     */
    async function bear(name: string, gap: Gap, { known = AS_SENT, runsOn = mayRunOn } = {}) {
      const isNew = (answer: Answer) => gapped(answer, gap) !== gapped(answer, known)
      const left = new Set(places.filter((place) => asSent.places.get(place)?.some(isNew)))
      for (let spared: string[] = []; left.size > 0; ) {
        const asked = await round(spared.length > 0 ? `${name}, only in ${[...left]}` : name, {
          runsOn,
          fromTheStart: true,
          tamper: (call, answer) =>
            spared.includes(placeOf(call)) ? answer : { ...answer, body: gapped(answer, gap) },
        })
        const met = [...asked.places.keys()]
        if (met.filter((each) => left.delete(each)).length === 0) break
        spared = [...spared, ...met]
      }
    }

    const replies = [...asSent.places.values()].flat()
    const deepest = Math.max(...replies.map(({ body }) => depthOf(JSON.parse(body).data)))
    // What an earlier round has left in the running app could fill a gap, so the first ones come upon a new start.
    for (const [index, [name, change]] of gapsDownTo(deepest).entries())
      await bear(name, { change }, { runsOn: mayRunOn && index > 0 })
    if (screen.steering) {
      const kept = [...(screen.sure ?? []), ...screen.steering]
      for (const [name, change] of gapsDownTo(-1))
        await bear(`${name}, but for ${screen.steering}`, { change, kept }, { known: { change } })
    }

    for (const place of places.filter((each) => each.endsWith(` of ${path}`))) {
      const [failing] = place.split(' of ')
      await round(`${failing} fails`, {
        runsOn: askedAgain.has(place),
        tamper: (call, answer) => (kindOf(call) === failing ? FAILURE : answer),
        judge: (readings) =>
          readings.flatMap((reading, step) =>
            [...reading.texts, reading.toast].filter(
              (text) => UNTRUE.test(text) && timesSaid(text, reading) > timesSaid(text, asSent.readings[step]),
            ),
          ),
      })
    }
  })
