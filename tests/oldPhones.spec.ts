/*
 * Runs the app in a current browser made to look old. The function age deletes newer built-ins
 * before the app's scripts start, so the app has to bring its own replacements; these are tried in
 * use and then compared with the real ones. The last test makes the browser too old to be served
 * at all.
 */
import { expect, test } from './walk'

/** Takes away what came after Android's WebView 88. */
function age() {
  const newer: [object, string][] = [
    [Array.prototype, 'at findLast findLastIndex toReversed toSorted toSpliced with'],
    [String.prototype, 'at isWellFormed toWellFormed'],
    [Object.getPrototypeOf(Uint8Array.prototype), 'at findLast findLastIndex toReversed toSorted with'],
    [Object, 'hasOwn groupBy'],
    [Map, 'groupBy'],
    [Array, 'fromAsync'],
    [Promise, 'withResolvers try'],
    [Set.prototype, 'union intersection difference isSubsetOf'],
    [URL, 'canParse parse'],
    [URLSearchParams.prototype, 'size'],
    [AbortSignal, 'abort any timeout'],
    [AbortSignal.prototype, 'reason throwIfAborted'],
    [Crypto.prototype, 'randomUUID'],
    [HTMLElement.prototype, 'inert'],
    [CanvasRenderingContext2D.prototype, 'roundRect reset'],
    [window, 'structuredClone reportError Iterator VideoEncoder'],
  ]
  // Reflect.deleteProperty returns false where delete could throw, so a name that cannot be
  // removed does not stop the rest.
  for (const [owner, names] of newer) for (const name of names.split(' ')) Reflect.deleteProperty(owner, name)
}

test('the oldest web view logs in, shows every tab and starts the scanner', async ({ app, page }) => {
  // The function is sent to the page as text, so it may use nothing from outside its own body.
  await page.addInitScript(age)
  await page.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = async () => {
      const canvas = document.createElement('canvas')
      // A canvas stream yields frames only when something is painted, so the false camera repaints
      // all the time.
      setInterval(() => canvas.getContext('2d')?.fillRect(0, 0, 9, 9), 50)
      return canvas.captureStream()
    }
  })
  await app.logInByHand(1)
  await app.openTab('订单')
  await expect(app.panel.getByText(/^共[1-9]/).first()).toBeVisible()
  await app.openTab('数据')
  await expect(app.screen.locator('.qmv-chart :is(svg, canvas)').first()).toBeVisible()
  await app.openTab('货柜')
  await expect(app.panel.getByText(/^共[1-9]/).first()).toBeVisible()

  // This browser would block the taps by the attribute alone.
  const covered = page.locator('.page[inert] button').first()
  await expect(covered).toHaveCSS('pointer-events', 'none')

  // The wait starts before the tap. The decoder being fetched is the sign that the scanner has
  // started.
  const decoder = page.waitForResponse(/\.wasm$/)
  await app.screen.getByRole('button', { name: /扫/ }).first().click()
  await decoder
})

test('the stand-ins answer as the built-ins do', async ({ page }) => {
  // This runs twice, in the aged page and here with the real built-ins, so it too must stand
  // alone. The list is returned as well, to show that the copying methods left it unchanged.
  function answers() {
    const list = [3, 1, 4, 1]
    const found = [list.at(-1), list.at(4), 'ab'.at(-1), list.findLast((n) => n > 1), list.findLastIndex((n) => n > 9)]
    const copies = [list.toSorted((a, b) => b - a), list.toReversed(), list.toSpliced(1, 2, 9), list.with(-1, 9)]
    return [found, copies, list, Object.hasOwn(list, 0), Object.hasOwn(list, 'map')]
  }
  await page.addInitScript(age)
  await page.goto('/')
  expect(await page.evaluate(answers)).toEqual(answers())
})

test('an older one is told what to update', async ({ page }) => {
  // Every feature query now fails, which makes the browser count as outdated.
  await page.addInitScript(() => (CSS.supports = () => false))
  await page.goto('/')
  // The pattern is anchored at both ends, so the page may show nothing before the message.
  await expect(page.locator('body')).toHaveText(/^系统版本过低.*WebView.*iOS 15[^登]*$/)
})
