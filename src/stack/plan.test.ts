/*
 * Runs the plans from `./plan` against a model of a browser's history and checks where each course
 * of events leaves it. `Browser` holds the entries and the shown pages; its moves get a plan from
 * a planner and hand it to `carryOut`, which changes both. The table compares the history as a
 * line of text, then checks that the entries from the floor up to the current one match the open
 * stack. The tests after it cover leaving the app and which pages `pagesWithout` keeps.
 */
import { expect, test } from 'vitest'
import type { Entry } from '@/platform/pageHistory'
import {
  findOpen,
  keptByBrowser,
  type Place,
  type Plan,
  pagesWithout,
  planAnew,
  planArrival,
  planBack,
  planPages,
  planTab,
  wantedUrls,
} from './plan'

/**
 * A new object at each call, even for the same url: `planPages` compares pages by identity, so a
 * second `page('list')` counts as a replacement. The url serves as the path too, which lets
 * `backTo: 'list'` find the list.
 */
const page = (url: string, data?: unknown) => ({ url, path: url, data })
type Page = ReturnType<typeof page>

const [home, my, login] = [page('home'), page('my'), page('login')]
const [list, form, notice] = [page('list'), page('form'), page('notice')]
/**
 * Its data marks it as handed in its entry, so `wantedUrls` cuts the stack below it unless it is
 * still open.
 */
const picker = page('picker', { picked: [] })

/** A browser with the app in it, which carries the plans out. */
class Browser {
  entries: (Entry | undefined)[] = [undefined]
  at = 0
  shown: Page[] = []
  typedUrl = ''
  hasLeft = false

  get place(): Place<Page> {
    return { shown: this.shown, entry: this.entries[this.at], typedUrl: this.typedUrl }
  }

  carryOut({ pages, goTo, replace, push = [], leaves = false }: Plan<Page>) {
    this.hasLeft = leaves
    // `goTo` is a number of pages, not of steps, so the current entry's length is taken off: on
    // `home list [form]`, `goTo: 1` gives 1 - 3, two steps back. An entry without state gives 0,
    // so a typed address itself becomes the new floor. This comes first because the lines below
    // write at the new place.
    if (goTo !== undefined) this.at += goTo - (this.place.entry?.urls.length ?? goTo)
    if (replace) this.entries[this.at] = replace
    // Only a push cuts off the way forward; a plain step back pushes nothing and leaves `form` in
    // reach.
    if (push.length > 0) this.entries.splice(this.at + 1, Number.POSITIVE_INFINITY, ...push)
    this.at += push.length
    this.shown = pages
  }

  show = (...pages: Page[]) => this.carryOut(planPages(this.place, pages))
  switchTab = (tab: Page) => this.carryOut(planTab(this.place, [tab]))
  relaunch = (only: Page, sealed: boolean) => this.carryOut(planAnew([only], sealed))
  pressBack = () => this.carryOut(planBack(this.place))

  arrive() {
    const urls = wantedUrls(this.place)
    // `home` stands for the kept tabs and comes back as the same object. What is neither open nor
    // kept is made anew, without data.
    const pages = findOpen(urls, this.shown, [home]).map((open, index) => open ?? page(urls[index] ?? ''))
    this.carryOut(planArrival(this.place, pages))
  }

  /** The user's own way through the history. */
  go(steps: number) {
    this.at += steps
    // From `form` back to `home`, the shown pages begin with the entry's urls, so 1 is kept.
    // Forward and typed addresses give nothing, and the pages are then worked out from the entry
    // or the address.
    const kept = keptByBrowser(this.place)
    if (kept === undefined) this.arrive()
    else this.show(...this.shown.slice(0, kept))
  }

  type(url: string) {
    this.typedUrl = url
    this.entries.splice(this.at + 1, Number.POSITIVE_INFINITY, undefined)
    this.go(1)
  }

  reload() {
    this.shown = []
    this.arrive()
  }

  /** The uppermost page of each entry, "·" for a floor; the current one in brackets. */
  get history() {
    const names = this.entries.map((entry) => entry?.urls.at(-1) ?? '·')
    return names.map((name, index) => (index === this.at ? `[${name}]` : name)).join(' ')
  }
}

test.each<[string, Page[], (app: Browser) => void, string]>([
  ['a page is opened', [home, list], (app) => app.show(home, list, form), '· home list [form]'],
  ['back can be taken back', [home, list, form], (app) => app.pressBack(), '· home [list] form'],
  ['the browser goes back two pages', [home, list, form], (app) => app.go(-2), '· [home] list form'],
  [
    'a page that is opened after a way back ends the way forward',
    [home, list, form],
    (app) => {
      app.go(-2)
      app.show(home, notice)
    },
    '· home [notice]',
  ],
  [
    'forward opens a page anew',
    [home, list, form],
    (app) => {
      app.go(-2)
      app.go(2)
    },
    '· home list [form]',
  ],
  [
    'forward stops below a page that has lost what it was handed',
    [home, list, picker],
    (app) => {
      app.go(-1)
      app.go(1)
    },
    '· home [list]',
  ],
  ['a reload changes nothing', [home, list, form], (app) => app.reload(), '· home list [form]'],
  ['a reload ends below such a page, whatever lies on it', [home, picker, form], (app) => app.reload(), '· [home]'],
  ['a typed address begins a history of its own', [home, list], (app) => app.type('my'), '· home list · [my]'],
  [
    'a page closes under another',
    [home, list, form, notice],
    (app) => app.show(...pagesWithout(app.shown, form, {})),
    '· home list [notice]',
  ],
  ['a page is replaced', [home, form, notice], (app) => app.show(home, list, notice), '· home list [notice]'],
  ['a page is replaced by its like', [home, list], (app) => app.show(home, page('list')), '· home [list]'],
  ['a tab takes the place of another', [home], (app) => app.switchTab(my), '· [my]'],
  ['a tab closes the pages above another', [home, list, form], (app) => app.switchTab(my), '· [my]'],
  [
    "forward from a tab to another's pages puts the other one below them",
    [home, list],
    (app) => {
      app.pressBack()
      // The tab only replaces the current entry, so the history is now `· [my] list`. Forward then
      // lands on the entry for `home list` while `my` is shown, and `planArrival` builds
      // everything anew from the floor.
      app.switchTab(my)
      app.go(1)
    },
    '· home [list]',
  ],
  ['a relaunch leaves no way to the old pages', [home, list], (app) => app.relaunch(login, true), '· [login]'],
])('%s', (_, pages, happens, history) => {
  const app = new Browser()
  app.show(...pages)
  happens(app)
  expect(app.history).toBe(history)
  // Each way back, by the browser too, finds the entry of the page that it leads to.
  const urls = app.shown.map(({ url }) => url)
  // Starts at the floor of the current stack. After the typed address, `at` is 4 with one page
  // open, so entries 3 and 4 are checked and the older history is not.
  const below = app.entries.slice(app.at - urls.length, app.at + 1)
  expect(below.map((entry) => entry?.urls)).toEqual([[], ...urls.map((_, index) => urls.slice(0, index + 1))])
})

test('back leads out of the app from its lowest page, but not from the login after a logout', () => {
  const app = new Browser()
  app.show(login)
  app.pressBack()
  expect(app.hasLeft).toBe(true)
  app.relaunch(login, true)
  // The new entry takes over the seal of the one below it, and the reload keeps both entries. The
  // first step back closes `notice`; the second finds `login` alone and sealed, and stays.
  app.show(login, notice)
  app.reload()
  app.pressBack()
  app.pressBack()
  expect([app.hasLeft, app.history]).toEqual([false, '· [login] notice'])
})

test.each([
  ['the page below', {}, [home, list, form, notice]],
  ['a named page', { backTo: 'list' }, [home, list, notice]],
  ['the page below a named one', { through: 'list' }, [home, notice]],
  ['the page below, where the named one is not open', { backTo: 'my' }, [home, list, form, notice]],
])('a finished page leads to %s, and what lies on it stays', (_, wayBack, left) => {
  // `picker` has index 3. `backTo: 'list'` keeps two of the pages below it, `through: 'list'` one;
  // for `my` the search gives -1 + 1 = 0, which counts as not found, so all three stay.
  expect(pagesWithout([home, list, form, picker, notice], picker, wayBack)).toEqual(left)
})
