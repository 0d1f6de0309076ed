/*
 * Checks what number fields make of typed, pasted and erased text. A case names a starting value,
 * gestures that run in order, and the value expected after the field is left.
 */
import type { Locator } from '@playwright/test'
import { type App, expect, test } from './walk'

type Gesture = (app: App, field: Locator) => Promise<void>

const erase: Gesture = (app, field) => app.erase(field)
/**
 * The number says how many characters stand before the caret: '.5' typed after 1 in '120' loses
 * its point and gives '1520'.
 */
const type =
  (text: string, after?: number): Gesture =>
  (app, field) =>
    app.type(field, text, after)
const paste =
  (text: string): Gesture =>
  (app, field) =>
    app.paste(field, text)

/** Takes the first digit back, and types another in its place. */
const replaceFirst =
  (digit: string): Gesture =>
  async (app, field) => {
    // The caret stays where the digit was, so '0.50' becomes '.50' and then '1.50'.
    await app.erase(field, 1, 1)
    await app.page.keyboard.type(digit)
  }

/** What the field held, what the hand does, and what it holds once it is left. */
async function expectAll(app: App, field: Locator, cases: [before: string, gestures: Gesture[], after: string][]) {
  for (const [place, [before, gestures, after]] of cases.entries()) {
    await field.fill(before)
    // Leaving the field settles the starting value, which an emptied stepper goes back to.
    await field.blur()
    for (const gesture of gestures) await gesture(app, field)
    await field.blur()
    // A soft check lets the remaining cases run after a failure.
    await expect.soft(field, `case ${place + 1}, from "${before}"`).toHaveValue(after)
  }
}

test('a stepper that is emptied is what it was, and no key takes digits away', async ({ app }) => {
  await app.openGallery('勾选')
  // A typed point is skipped and its digits are kept, whereas a pasted '1.5' is read as a number
  // and cut to 1.
  await expectAll(app, app.screen.getByRole('spinbutton').first(), [
    ['10', [erase], '10'],
    ['10', [erase, type('7'), erase], '10'],
    ['120', [type('.5', 1)], '1520'],
    ['120', [type('-5', 1)], '1520'],
    ['120', [erase, type('１２')], '12'],
    ['120', [erase, paste('1.5')], '1'],
    ['120', [erase, paste('1,200件')], '1200'],
  ])
})

test('a price takes a comma for its point, unless that groups digits', async ({ app }) => {
  await app.openGallery('校验')
  await expectAll(app, app.screen.getByLabel('零售价'), [
    ['12.50', [erase], ''],
    ['', [type('.5')], '0.50'],
    ['12.50', [type('.9', 1)], '192.50'],
    ['0.50', [replaceFirst('1')], '1.50'],
    ['', [type('3,50')], '3.50'],
    ['', [type('３。５')], '3.50'],
    ['', [paste('¥1,200.05')], '1200.05'],
  ])
  // This field takes whole numbers, so the point is dropped and the 9 stays.
  await expectAll(app, app.screen.getByLabel('容量'), [['123', [type('.9', 1)], '1923']])
})
