import { type Component, nextTick, watch } from 'vue'
import { isPhone } from '@/platform/device'
import { exitApp, onBackKey, onBackSwipe } from '@/platform/lifecycle'
import * as history from '@/platform/pageHistory'
import type { PagePath, TabPath } from '@/routes'
import { type Query, withQuery } from '@/utils/address'
import { HandledError } from '@/utils/errors'
import { dropQuestions, prompts, toast } from '@/utils/feedback'
import type { PageData } from './messages'
import { appPopups, createPage, keptTabs, overlayPage, type Page, pages, pathOf, routeOf, topPage } from './pages'

export interface StackSetup {
  /** A page's component; nothing for a page that isn't built yet. */
  load(path: string): Promise<Component | undefined>
  /** The pages to show for those that a reload, a typed address or an old history entry asks for. */
  admit(urls: string[]): string[]
}

let setup: StackSetup
let queue: Promise<unknown> = Promise.resolve()
let sealed = false
let isOpening = false

/** Moves wait for each other. */
function move(work: () => Promise<unknown>): Promise<void> {
  const done = queue.then(work).then(() => nextTick())
  queue = done.catch(() => {})
  return done
}

const urlsOf = (list: Page[]) => list.map((page) => page.url)
const beginsWith = (urls: string[], start: string[]) => start.every((url, index) => url === urls[index])
const isSame = (a: string[], b: string[]) => a.length === b.length && beginsWith(a, b)
const entryFor = (list: Page[]) => ({ urls: urlsOf(list), sealed })

async function newPage(url: string) {
  try {
    return createPage(url, await setup.load(pathOf(url)))
  } catch (cause) {
    toast('跳转失败')
    throw new HandledError(`${url} could not be loaded`, { cause })
  }
}

/** A page that is open already, with the same pages below it, stays as it is; so does a kept tab. */
const pagesFor = (urls: string[]) =>
  Promise.all(
    urls.map((url, index) => {
      const open = beginsWith(urlsOf(pages.value), urls.slice(0, index + 1)) ? pages.value[index] : undefined
      return open ?? keptTabs.value.find((tab) => tab.url === url) ?? newPage(url)
    }),
  )

function show(list: Page[]) {
  const [bottom] = list
  if (bottom?.route.tab && !keptTabs.value.includes(bottom)) keptTabs.value = [...keptTabs.value, bottom]
  pages.value = list
}

/** Builds the history anew from its floor, which also drops every entry that "forward" could reach. */
async function rewriteHistory(list: Page[]) {
  await history.travelTo(0)
  history.replaceEntry(entryFor([]), list[0]?.url)
  for (const index of list.keys()) history.pushEntry(entryFor(list.slice(0, index + 1)))
}

/** Shows what the current history entry asks for, as far as it is admitted. */
async function arrive() {
  const entry = history.currentEntry()
  const wanted = entry?.urls.length ? entry.urls : [history.typedUrl()]
  const urls = setup.admit(wanted.filter(routeOf))
  const list = await pagesFor(urls)
  sealed = entry?.sealed ?? false
  // After a change of tab, "forward" still reaches the old tab's pages, but the entry below them is the new tab's.
  const isOtherTab = pages.value.length > 0 && list[0] !== pages.value[0]
  if (isOtherTab || !isSame(urls, entry?.urls ?? [])) await rewriteHistory(list)
  show(list)
}

async function pop(count: number) {
  const list = pages.value.slice(0, Math.max(1, pages.value.length - count))
  await history.travelTo(list.length)
  show(list)
}

async function answerBackPress() {
  const top = topPage.value
  const closePopup = [...(top?.popups ?? []), ...appPopups].at(-1)
  if (closePopup) return closePopup()
  if ([...(top?.backHooks ?? [])].some((hook) => hook())) return
  if (pages.value.length > 1) return pop(1)
  if (isPhone) exitApp()
  else if (!sealed) history.leaveHistory()
}

/** The browser has moved by itself: back, forward or a typed address. */
async function follow() {
  const [top, shown, urls] = [topPage.value, urlsOf(pages.value), history.currentEntry()?.urls]
  if (!top || !urls || !beginsWith(shown, urls)) return arrive()
  if (urls.length === shown.length) return
  const mayRefuse = urls.length === 0 || top.popups.size + top.backHooks.size + appPopups.size > 0
  if (!mayRefuse) return show(pages.value.slice(0, urls.length))
  // The entry is put back first: whoever is asked may take a while to answer.
  await history.travelTo(shown.length)
  await answerBackPress()
}

export function startStack(given: StackSetup) {
  setup = given
  // At once, so that the new page's own question isn't dropped.
  watch(topPage, dropQuestions, { flush: 'sync' })
  history.onHistoryMove(() => move(follow))
  history.onHistoryReturn(() => move(() => history.travelTo(pages.value.length)))
  onBackKey(pressBack)
  onBackSwipe(() => topPage.value?.route.noBackSwipe || pressBack())
  return move(arrive)
}

/** Opens a page on top. The query becomes its props; `data` is for what doesn't belong in an address. */
export async function openPage(path: Exclude<PagePath, TabPath>, query?: Query, data: Partial<PageData> = {}) {
  // A double tap opens one page, and so do taps on other entries while its file is on its way.
  if (isOpening) return
  isOpening = true
  await move(async () => {
    try {
      const list = [...pages.value, Object.assign(await newPage(withQuery(path, query)), { data })]
      await history.travelTo(list.length - 1)
      history.pushEntry(entryFor(list))
      show(list)
    } finally {
      isOpening = false
    }
  })
}

/** Closes all pages above the tabs and shows that tab as it was left. */
export const switchTab = (path: TabPath) =>
  move(async () => {
    const list = await pagesFor([path])
    if (history.currentEntry()?.urls.length === 1) history.replaceEntry(entryFor(list))
    else await rewriteHistory(list)
    show(list)
  })

/** Starts over with this page alone: kept tabs and open prompts are dropped, and neither back nor forward leads to the old pages. */
export const relaunch = (path: PagePath) =>
  move(async () => {
    const page = await newPage(path)
    // After a logout the browser's back button stays on the login page.
    sealed = !page.route.tab
    await rewriteHistory([page])
    keptTabs.value = []
    for (const prompt of [...prompts]) prompt.cancel()
    show([page])
  })

/** Lays a page with the mark `overlay` over whatever is shown, now or later, until `closeOverlay`. */
export const openOverlay = (path: PagePath) =>
  move(async () => {
    overlayPage.value ??= await newPage(path)
  })

export const closeOverlay = () =>
  move(async () => {
    overlayPage.value = undefined
  })

/** Closes pages without asking them. */
export const back = (count = 1) => move(() => pop(count))

/** What the back key does: it closes the uppermost popup, else asks the page, else closes it, else leaves the app. */
export function pressBack() {
  const pressedOn = topPage.value
  // Two presses before the first has been carried out close one page.
  return move(async () => pressedOn === topPage.value && answerBackPress())
}
