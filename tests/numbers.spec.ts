import type { Locator } from '@playwright/test'
import { type App, expect, test } from './walk'

type Gesture = (app: App, field: Locator) => Promise<void>

const erase: Gesture = (app, field) => app.erase(field)
const type =
  (text: string, after?: number): Gesture =>
  (app, field) =>
    app.type(field, text, after)
const paste =
  (text: string): Gesture =>
  (app, field) =>
    app.paste(field, text)

/** What the field held, what the hand does, and what it holds once it is left. */
async function expectAll(app: App, field: Locator, cases: [before: string, gestures: Gesture[], after: string][]) {
  for (const [place, [before, gestures, after]] of cases.entries()) {
    await field.fill(before)
    await field.blur()
    for (const gesture of gestures) await gesture(app, field)
    await field.blur()
    await expect.soft(field, `case ${place + 1}, from "${before}"`).toHaveValue(after)
  }
}

test('a price takes a comma for its point, unless that groups digits', async ({ app }) => {
  await app.openGallery('校验')
  await expectAll(app, app.screen.getByLabel('零售价'), [
    ['12.50', [erase], ''],
    ['', [type('.5')], '0.50'],
    ['', [type('3,50')], '3.50'],
    ['', [type('３。５')], '3.50'],
    ['', [paste('¥1,200.05')], '1200.05'],
  ])
})
