/*
 * Walks the app the way a hand, a keyboard or a mouse does, and checks what a quick second tap
 * would hit, where focus goes, which motion runs and whether things stay in place. The double tap
 * tests click inside the page, move animations or the clock to a moment soon after the first tap,
 * and ask the browser which element lies at a point. That second tap is not sent, so a failure
 * shows as a wrong hit and not as a changed record. The other tests act through the shared walk
 * object and compare positions, names of motions or the number of pages left.
 */
import type { Locator } from '@playwright/test'
import { card, cards, openCabinets } from './cabinets/cabinetWalk'
import { type App, expect, test } from './walk'

// With `isHasty` false the fixture leaves `--double-tap` at the app's own value. Set to 0s, as it
// is by default, there would be no delay for these tests to measure.
test.use({ reducedMotion: 'no-preference', isHasty: false })

/**
 * An element without a box gives NaN, which fails a `toBeLessThan` check, where 0 would pass for a
 * real position.
 */
const topOf = async (element: Locator) => (await element.boundingBox())?.y ?? Number.NaN

async function openDetail(app: App) {
  await openCabinets(app, 1)
  await card(app, 'QM2000001').click()
}

/** The names of the animations and transitions that start from now on. */
async function watchMotion({ page }: App) {
  // The handle keeps the array alive in the page, so the listeners go on filling it after this
  // call has returned. Call this before the action whose motion is expected.
  const seen = await page.evaluateHandle(() => {
    const names: string[] = []
    const note = (name: string, { target }: Event) => {
      // The direction is read when the event fires, from the classes around the target. A
      // `transform` transition inside `.page-leave-active` is noted as "transform out", and an
      // animation name is cut at its first hyphen.
      const isLeaving = (target as Element).closest('.leaving, .page-leave-active')
      names.push(`${name.split('-')[0]} ${isLeaving ? 'out' : 'in'}`)
    }
    document.addEventListener('animationstart', (event) => note(event.animationName, event))
    document.addEventListener('transitionrun', (event) => note(event.propertyName, event))
    return names
  })
  // Each poll copies the whole list anew. Names stay in it, so a motion that ended between two
  // polls is still found.
  return (name: string) => expect.poll(() => seen.jsonValue()).toContain(name)
}

test('the second half of a double tap does not confirm a reboot', async ({ app, page }) => {
  await openDetail(app)
  await app.button('重启货柜').waitFor()
  // Within the page, so that a busy machine can't make the second tap a late one.
  const hitConfirm = await app.button('重启货柜').evaluate(async (button: HTMLElement) => {
    button.click()
    // Gives the dialog a frame to be rendered before it is looked up; a missing button would make
    // the measuring below throw.
    await new Promise(requestAnimationFrame)
    const confirm = document.querySelector('[role=dialog] .confirm') as Element
    // Puts every running animation at 455 ms, however much time has really passed, so the buttons
    // are measured where they stand at that moment.
    for (const animation of document.getAnimations()) animation.currentTime = 455
    const { x, y, width, height } = confirm.getBoundingClientRect()
    // `elementFromPoint` respects stacking and `pointer-events`, so it names what a tap at the
    // middle of the button would really reach.
    return confirm.contains(document.elementFromPoint(x + width / 2, y + height / 2))
  })
  expect(hitConfirm).toBe(false)

  // An ordinary click waits until the button can be hit, which proves that the delay also ends.
  await app.answer('确定')
  await expect(page.getByText('指令下发成功！')).toBeVisible()
})

test('the second half of a double tap that closes a page does not press the button of the page below', async ({
  app,
}) => {
  await app.startOn('/pages/container/selectMachine/selectMachine', 2, '云栖智售总部')
  await app.screen.getByRole('checkbox', { name: /QM1211001/ }).click()
  await app.tap('下一步,选择组织')
  // A trial click waits until the button can be tapped but doesn't tap it, so the opening of this
  // page is over before its closing is measured.
  await app.button('上一步').click({ trial: true })
  const hitBelow = await app.button('上一步').evaluate(async (button: HTMLElement) => {
    // Looked up before the click, while its page still lies beneath and carries that class.
    const below = document.querySelector('.beneath .qmv-action-bar button') as Element
    button.click()
    // The page below is inert until it becomes the top one. A hit test before that would miss its
    // button for the wrong reason.
    while (below.closest('[inert]')) await new Promise(requestAnimationFrame)
    for (const animation of document.getAnimations()) animation.currentTime = 455
    const { x, y, width, height } = below.getBoundingClientRect()
    // Two points count: the middle of the button below, and the middle of the window, where no
    // part of a page may be hit either.
    const hit = (x: number, y: number) => document.elementFromPoint(x, y)
    return (
      below.contains(hit(x + width / 2, y + height / 2)) || !!hit(innerWidth / 2, innerHeight / 2)?.closest('.page')
    )
  })
  expect(hitBelow).toBe(false)
})

test('the second half of a double tap that opens a page changes nothing there', async ({ app }) => {
  await app.startOn('/pages/my/my')
  const hit = await app.button(/^关于/).evaluate(async (button: HTMLElement) => {
    button.click()
    for (;;) {
      await new Promise(requestAnimationFrame)
      // Paused, so that a busy machine can't end the guard before the page has come.
      for (const animation of document.getAnimations()) {
        animation.pause()
        animation.currentTime = 455
      }
      const element = document.elementFromPoint(innerWidth / 2, innerHeight / 2)
      // Goes on frame by frame until the pushed page is what lies under the middle of the window.
      if (element?.closest('.is-pushed')) return element.className
    }
  })
  // The class must begin with "page", so the hit was the page element itself and not a control
  // within it.
  expect(hit).toMatch(/^page /)
})

test('the second half of a double tap that closes a sheet reaches nothing beneath it', async ({ app, page }) => {
  await openCabinets(app, 1)
  await app.tap('筛选')
  const { x, y, width, height } = (await app.tabBar.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  const hitsTabBar = () =>
    page.evaluate(([x, y]) => !!document.elementFromPoint(x, y)?.closest('.tab-bar'), [
      x + width / 2,
      y + height / 2,
    ] as const)
  await page.clock.install()
  // The clock can only be paused at a time still to come, hence the ten seconds ahead. From here
  // on timers move only with `runFor`.
  await page.clock.pauseAt(Date.now() + 10_000)
  await app.answer('关闭')
  await page.clock.runFor(455)
  expect(await hitsTabBar()).toBe(false)
  // Brings the time since closing to 555 ms: at 455 the tab bar must still be out of reach, and
  // now it must be free.
  await page.clock.runFor(100)
  expect(await hitsTabBar()).toBe(true)
})

test('a question is named, keeps the focus, and gives it back after Escape', async ({ app, page }) => {
  await openDetail(app)
  // Opened by key, so that the button holds the focus that Escape has to give back.
  await app.button('重启货柜').press('Enter')
  await expect(app.dialog).toHaveAccessibleName(/./)
  await expect(app.dialog).toBeFocused()
  // Four steps forward and two back must each leave the focus on something inside the dialog, even
  // where they pass its last or first control.
  for (const key of ['Tab', 'Tab', 'Tab', 'Tab', 'Shift+Tab', 'Shift+Tab']) {
    await page.keyboard.press(key)
    await expect(app.dialog.locator(':focus')).toHaveCount(1)
  }
  await page.keyboard.press('Escape')
  await expect(app.dialog).toBeHidden()
  await expect(app.button('重启货柜')).toBeFocused()
})

test('sheets and pages come and go with motion, and leave nothing behind', async ({ app, page }) => {
  await openCabinets(app, 1)
  const expectMotion = await watchMotion(app)
  await app.tap('筛选')
  await expectMotion('rise in')
  await app.answer('关闭')
  await expectMotion('rise out')
  await expect(page.locator('.qmv-layer')).toHaveCount(0)

  await cards(app).first().click()
  await expectMotion('transform in')
  await expect(app.tabBar).toBeHidden()
  await page.goBack()
  await expectMotion('transform out')
  await expect(page.locator('.page')).toHaveCount(1)
})

test('the door tabs stay under the finger when the reply comes and when the door changes', async ({ app, page }) => {
  await page.setViewportSize({ width: 375, height: 667 })
  await openCabinets(app, 1)
  // Holds the reply back, so that the tabs can be measured while the page is still loading.
  const release = await app.hold(/getMachineNewDetail/)
  await card(app, 'QM2000001').click()
  const tab = app.screen.getByRole('tab').nth(1)
  await expect(app.screen.getByRole('status', { name: '加载中' })).toBeVisible()
  const before = await topOf(tab)
  release()
  await app.button('重启货柜').waitFor()
  // A long address may take a second line.
  expect((await topOf(tab)) - before).toBeLessThan(22)

  // Scrolled away from the top first, since a jump back to the start would otherwise not show.
  await app.screen.locator('main').evaluate((main) => main.scrollTo(0, 200))
  const scrolled = await topOf(tab)
  // Not `click`: while a late call still covers the page, it would scroll it to try again.
  await tab.dispatchEvent('click')
  await expect(tab).toHaveAttribute('aria-selected', 'true')
  await app.button('重启货柜').waitFor()
  expect(await topOf(tab)).toBe(scrolled)
})

test('a list can be used on a phone held sideways', async ({ app, page }) => {
  await page.setViewportSize({ width: 667, height: 375 })
  await openCabinets(app, 1)
  const list = app.panel.locator('.qmv-scroll-view')
  await list.scrollIntoViewIfNeeded()
  await expect(list).toBeInViewport({ ratio: 0.99 })
  expect((await list.boundingBox())?.height).toBeGreaterThan(180)
})

test.describe('on a desktop', () => {
  test.use({ isMobile: false, hasTouch: false })

  test('a press shows, and the mouse pulls a list without opening the card that it holds', async ({ app, page }) => {
    await openCabinets(app, 1)
    // What lets a mouse pull is loaded apart.
    await page.waitForFunction(() => 'createTouch' in document)
    await cards(app).first().hover()
    await page.mouse.down()
    await expect(cards(app).first()).toHaveCSS('opacity', '0.6')
    const said = await app.pullAndRead(async () => {
      // Pulls to 260 pixels below the top of the card, in five steps, so that the page sees a drag
      // and not one leap. The button went down earlier, outside the recorded part.
      await page.mouse.move(195, (await topOf(cards(app).first())) + 260, { steps: 5 })
      await page.mouse.up()
    })
    expect(said).toContain('刷新成功')
    // Still a single page: letting go of the mouse did not count as a click on the card.
    await expect(page.locator('.page')).toHaveCount(1)
  })
})
