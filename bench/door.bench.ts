/*
 * Measures the browser's work for one tap on a stepper's plus with 300 goods on the screen, and
 * reports it as a multiple of that with 20. Each request for goods is answered with copies of the
 * first real item, as many as `size` then says, so a run sets `size` before it scans the door.
 * Both sizes take turns on one logged-in page, so each run has to find its way home again.
 */
import { cards, expectHome, scanDoor } from '../tests/door/doorWalk'
import { expect, test } from '../tests/walk'
import { median, report, watchWork } from './figures'

const ROUNDS = 5
const TAPS = 20

test("a stepper's tap at a door of 300 goods", async ({ app, page }) => {
  let size = 0
  await page.route(/getSkuList/, async (route) => {
    const { data } = await (await route.fetch()).json()
    const goods = { ...data[0], operType: 'REPLENISHMENT', confirmReplenish: 1 }
    await route.fulfill({
      json: { code: 200, data: Array.from({ length: size }, (_, skuId) => ({ ...goods, skuId })) },
    })
  })
  await app.logIn(1)
  const workSoFar = await watchWork(page)

  /** With every other line entered already, which is when there is most to save. */
  async function costAmong(goods: number) {
    size = goods
    await scanDoor(app, '扫码配货', 'QM2000004')
    await expect(cards(app)).toHaveCount(size)
    const pluses = cards(app).locator('[aria-label="增加"]')
    await pluses.evaluateAll((all: HTMLElement[]) => all.map((each) => each.click()))
    const plus = await pluses.first().elementHandle()
    // Lets the work set off by the clicks on all the lines run out before the first reading, or
    // the taps would be charged for it.
    await page.waitForTimeout(500)
    const before = await workSoFar()
    await plus?.evaluate(async (element: HTMLElement, taps) => {
      // Without a frame after each click, the twenty changes could be drawn as one and a tap would
      // look too cheap.
      for (let tap = 0; tap < taps; tap++) {
        element.click()
        await new Promise(requestAnimationFrame)
      }
    }, TAPS)
    const cost = ((await workSoFar()) - before) / TAPS
    await page.goBack()
    await app.answer('确定')
    await expectHome(app)
    // The back end tells of the job that was left once, before it opens another.
    await Promise.all([page.waitForResponse(/verifyByShoppingCode/), scanDoor(app, '扫码配货', 'QM2000004')])
    await page.goBack()
    return cost
  }

  const few: number[] = []
  const many: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    few.push(await costAmong(20))
    many.push(await costAmong(300))
  }
  const detail = `${median(many).toFixed(2)} ms against ${median(few).toFixed(2)} ms of script, saving, layout and paint`
  report("A stepper's tap among 300 goods, as a multiple of one among 20", median(many) / median(few), 2, '', detail)
})
