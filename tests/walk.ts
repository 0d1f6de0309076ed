import { randomInt } from 'node:crypto'
import { test as base, expect, type Locator, type Page } from '@playwright/test'
import { resume } from './session'

export { expect }

export const PASSWORD = 'quell2026'

const TAB = /^\/pages\/(index|container|order|statistics|my)\/\1$/

/** A number that no other walk uses, and so a world of its own. The last digit says who it is. */
export const account = (digit: number) => `138${randomInt(1_000_000, 10_000_000)}${digit}`

export const stackOf = (wanted: string | string[]) =>
  Array.isArray(wanted) ? wanted : TAB.test(wanted) ? [wanted] : ['/pages/my/my', wanted]

/** The app as a person handles it. */
export class App {
  /** The page on top, with its popups. Pages below it are in the document too. */
  readonly screen: Locator
  readonly toast: Locator
  /** The open dialog, sheet or prompt. */
  readonly dialog: Locator
  readonly tabBar: Locator
  /** The panel of the selected tab; those visited before are in the document too. */
  readonly panel: Locator
  /** The records of a list. */
  readonly cards: Locator
  /** The buttons at the foot of the page. */
  readonly actions: Locator

  constructor(readonly page: Page) {
    this.screen = page.locator('.page:not([inert])')
    this.toast = page.locator('.van-toast')
    this.dialog = page.getByRole('dialog').and(page.locator(':not(.van-toast)')).last()
    this.tabBar = page.getByRole('navigation', { name: '主导航' })
    this.panel = this.screen.getByRole('tabpanel')
    this.cards = this.screen.getByRole('article')
    this.actions = this.screen.locator('.qmv-action-bar').getByRole('button')
  }

  text = (text: string | RegExp) => this.screen.getByText(text, { exact: true })
  button = (name: string | RegExp) => this.screen.getByRole('button', { name, exact: true })
  field = (placeholder: string) => this.screen.getByPlaceholder(placeholder, { exact: true })
  /** A tab within the page; those of the tab bar are opened by `openTab`. */
  tab = (name: string | RegExp) => this.screen.getByRole('tab', { name, exact: true })
  region = (name: string) => this.screen.getByRole('region', { name, exact: true })
  checkbox = (name: string | RegExp) => this.screen.getByRole('checkbox', { name }).last()
  radio = (name: string | RegExp) => this.screen.getByRole('radio', { name })
  option = (name: string) => this.screen.getByRole('option', { name, exact: true })
  card = (text: string) => this.cards.filter({ hasText: text })
  /** Any white card, whether or not it is a record. */
  block = (text: string) => this.screen.locator('.card').filter({ hasText: text })
  /** A label with its value. */
  infoRow = (label: string) => this.screen.locator('.qmv-info-row').filter({ hasText: label })
  /** The choices that are lit. */
  pressed = (within: Locator) => within.getByRole('button', { pressed: true }).filter({ hasText: /\S/ })
  tap = (name: string | RegExp) => this.button(name).click()
  answer = (name: string) => this.dialog.getByRole('button', { name, exact: true }).click()
  expectTitle = (title: string | RegExp) => expect(this.screen.locator('.qmv-navbar h1')).toHaveText(title)
  expectToast = (text: string | RegExp) => expect(this.toast).toHaveText(text)

  /** Taps a button, and waits for the page that it opens. Many bear the button's name. */
  async go(button: string | RegExp, title = button) {
    await this.tap(button)
    await this.expectTitle(title)
  }

  /** Taps a button, and says yes to its question. */
  async confirm(button: string) {
    await this.tap(button)
    await this.answer('确定')
  }

  async search(text: string, field = this.screen.getByRole('searchbox')) {
    await field.fill(text)
    await this.tap('搜索')
  }

  /** Puts the caret into a field as a tap does: behind its text, or after so many characters. `until`: selects from there. */
  private async enter(field: Locator, after?: number, until = after) {
    await field.click()
    await field.evaluate(
      (element: HTMLInputElement, [from = element.value.length, to = from]) => element.setSelectionRange(from, to),
      [after, until],
    )
  }

  /** Presses keys one by one. `fill` sets a whole text at once, which no hand does. */
  async type(field: Locator, text: string, after?: number) {
    await this.enter(field, after)
    await this.page.keyboard.type(text)
  }

  async paste(field: Locator, text: string, after?: number, until?: number) {
    await this.page.context().grantPermissions(['clipboard-write'])
    await this.enter(field, after, until)
    await this.page.evaluate((text) => navigator.clipboard.writeText(text), text)
    await this.page.keyboard.press('ControlOrMeta+v')
  }

  /** Takes back so many characters with the backspace key, else all that stand before the caret. */
  async erase(field: Locator, count?: number, after?: number) {
    await this.enter(field, after)
    for (let left = count ?? (await field.inputValue()).length; left > 0; left--)
      await this.page.keyboard.press('Backspace')
  }

  async tick(...names: (string | RegExp)[]) {
    for (const name of names) await this.checkbox(name).click()
  }

  async openTab(name: string) {
    const tab = this.tabBar.getByRole('button', { name })
    await tab.click()
    await expect(tab).toHaveAttribute('aria-current', 'page')
  }

  /** Fills in the login page, ticks the agreements and taps "登录". */
  async submitLogin(mobile: string, password = PASSWORD) {
    await this.field('请输入手机号').fill(mobile)
    await this.field('请输入密码').fill(password)
    await this.screen.getByLabel('阅读并接受').check()
    await this.tap('登录')
  }

  /** Through the login page to the home tab, for a walk in which the login itself matters. */
  async logInByHand(digit: number, organization?: string) {
    await this.page.goto('/')
    await this.submitLogin(account(digit))
    if (organization) await this.workIn(organization)
    await expect(this.tabBar).toBeVisible()
  }

  /** Chooses it once the chooser has come. */
  async workIn(organization: string) {
    await this.expectTitle('组织选择')
    await this.button(new RegExp(`${organization}$`))
      .last()
      .click()
    await expect(this.tabBar).toBeVisible()
  }

  /** Starts logged in, on the home tab. An account with several organizations names the one to work in. */
  logIn = (digit: number, organization?: string) => this.startOn('/pages/index/index', digit, organization)

  /**
   * Starts logged in, on a tab or a page with its query. Below a page lies "我的", which loads next to nothing;
   * a walk that goes back further names the pages itself, from the tab upwards.
   */
  async startOn(wanted: string | string[], digit = 1, organization?: string) {
    const mobile = account(digit)
    await resume(this.page, stackOf(wanted), mobile, PASSWORD, organization)
    await expect(this.screen).toBeVisible()
    return mobile
  }

  async openGallery(section: string, digit = 1, organization?: string) {
    await this.startOn(`/pages/gallery/gallery?section=${section}`, digit, organization)
    await this.expectTitle('控件一览')
  }

  /** Types a code into the open scanner, which a browser allows in place of the camera. */
  async scan(code: string) {
    const scanner = this.page.locator('.qmv-scanner:visible')
    await scanner.getByPlaceholder('请输入编码').fill(code)
    await scanner.getByRole('button', { name: '确定' }).click()
  }

  /** Sends the app to the background and brings it back. */
  async leaveAndReturn() {
    for (const value of ['hidden', 'visible']) {
      await this.page.evaluate((value) => {
        Object.defineProperty(document, 'visibilityState', { value, configurable: true })
        document.dispatchEvent(new Event('visibilitychange'))
        // What Android's container says.
        dispatchEvent(Object.assign(new Event('App.appStateChange'), { isActive: value === 'visible' }))
      }, value)
    }
  }

  /** Drags a finger down from the top of an element; the function returned lets go. */
  async pull(element: Locator, distance = 220) {
    const touch = (type: string, offset: number) =>
      element.dispatchEvent(type, { touches: [{ identifier: 0, clientX: 195, clientY: 300 + offset }] })
    await touch('touchstart', 0)
    await touch('touchmove', distance)
    return () => touch('touchend', distance)
  }

  /** Pulls the page's list down until it refreshes. */
  async pullToRefresh() {
    await (await this.pull(this.screen.locator('.van-pull-refresh__track:visible')))()
  }

  /** Pulls, and gives what the list said of it until it was done: some texts are too brief to be waited for. */
  async pullAndRead(pull: () => unknown = () => this.pullToRefresh()) {
    const head = this.screen.locator('.van-pull-refresh__head:visible')
    const said = await head.evaluateHandle((element) => {
      const texts: string[] = []
      const observer = new MutationObserver(() => texts.push(element.textContent ?? ''))
      observer.observe(element, { childList: true, subtree: true, characterData: true })
      return texts
    })
    await pull()
    await expect(head).toHaveText('')
    return [...new Set(await said.jsonValue())].filter(Boolean)
  }

  /** The bodies of the matching calls, from now on. */
  sentTo(url: RegExp) {
    const bodies: Record<string, unknown>[] = []
    this.page.on('request', (request) => url.test(request.url()) && bodies.push(request.postDataJSON()))
    return bodies
  }

  /**
   * Keeps matching calls from the back end until the function returned is called. Given the action that sends one, it
   * waits until that call is held: before that, whatever the walk does next could still overtake it.
   */
  async hold(url: string | RegExp, send?: () => unknown) {
    let release = () => {}
    const released = new Promise<void>((resolve) => (release = resolve))
    let isHeld = false
    await this.page.route(url, async (route) => {
      isHeld = true
      await released
      await route.fallback()
    })
    if (send) {
      await send()
      await expect.poll(() => isHeld, `a call to ${url} is held`).toBe(true)
    }
    return release
  }

  /** The back end carries out the next matching call, and its reply is lost. */
  loseReply(url: string | RegExp) {
    return this.page.route(
      url,
      async (route) => {
        await route.fetch()
        await route.abort()
      },
      { times: 1 },
    )
  }
}

/** Every walk fails on an error that the browser saw, even where the screen looked right. */
export const test = base.extend<{
  app: App
  /** Taps a dialog as soon as it is there, which the guard against double taps would delay. */
  isHasty: boolean
}>({
  isHasty: [true, { option: true }],
  app: async ({ page, isHasty }, use) => {
    const errors: string[] = []
    page.on('pageerror', (error) => errors.push(error.stack ?? error.message))
    page.on('console', (message) => {
      // The browser reports each refused or dropped call, and walks cause those on purpose.
      if (message.type() === 'error' && !message.text().startsWith('Failed to load resource'))
        errors.push(message.text())
    })
    if (isHasty)
      await page.addInitScript(() =>
        addEventListener('DOMContentLoaded', () => document.documentElement.style.setProperty('--double-tap', '0s')),
      )
    await use(new App(page))
    await page.unrouteAll({ behavior: 'ignoreErrors' })
    expect(errors).toEqual([])
  },
})
