import { type Component, nextTick, watch } from 'vue'
import { isPhone } from '@/platform/device'
import { exitApp, onBackKey, onBackSwipe, onEscapeKey } from '@/platform/lifecycle'
import * as history from '@/platform/pageHistory'
import type { PagePath, TabPath } from '@/routes'
import { withQuery } from '@/utils/address'
import { HandledError } from '@/utils/errors'
import { dropQuestions, overlays, prompts, toast } from '@/utils/feedback'
import type { Sender } from '@/utils/request/session'
import type { GivenQuery, Opening, PickerPath, PushedPath, ResultOf } from './contracts'
import {
  appPopups,
  createPage,
  keptTabs,
  outdate,
  overlayPage,
  type Page,
  type Popup,
  pages,
  pathOf,
  routeOf,
  senders,
  sendFrom,
  topPage,
  type WayBack,
} from './pages'

interface StackSetup {
  load(path: string): Promise<Component>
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
const isOpen = (urls: string[], index: number) => beginsWith(urlsOf(pages.value), urls.slice(0, index + 1))
const entryFor = (list: Page[]): history.Entry => ({
  urls: urlsOf(list),
  handed: list.map((page) => page.data !== undefined || !!page.onGone),
  sealed,
})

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
      const open = isOpen(urls, index) ? pages.value[index] : undefined
      return open ?? keptTabs.value.find((tab) => tab.url === url) ?? newPage(url)
    }),
  )

function show(list: Page[]) {
  const [bottom] = list
  if (bottom?.route.tab && !keptTabs.value.includes(bottom)) keptTabs.value = [...keptTabs.value, bottom]
  for (const [index, page] of list.entries()) page.below = list[index - 1]
  const gone = pages.value.filter((page) => !list.includes(page))
  pages.value = list
  for (const page of gone) page.onGone?.()
}

/** Builds the history anew from its floor, which also drops every entry that "forward" could reach. */
async function rewriteHistory(list: Page[]) {
  await history.travelTo(0)
  history.replaceEntry(entryFor([]), list[0]?.url)
  for (const index of list.keys()) history.pushEntry(entryFor(list.slice(0, index + 1)))
}

/** What was handed to a page is lost once it has closed or the app was reloaded: the stack ends below such a page. */
function restorable({ urls, handed = [] }: history.Entry) {
  const lost = handed.findIndex((wasHanded, index) => wasHanded && !isOpen(urls, index))
  return lost < 0 ? urls : urls.slice(0, lost)
}

/** Shows what the current history entry asks for, as far as it is admitted. */
async function arrive() {
  const entry = history.currentEntry()
  const wanted = entry?.urls.length ? restorable(entry) : [history.typedUrl()]
  const urls = setup.admit(wanted.filter(routeOf))
  const list = await pagesFor(urls)
  sealed = entry?.sealed ?? false
  // After a change of tab, "forward" still reaches the old tab's pages, but the entry below them is the new tab's.
  const isOtherTab = pages.value.length > 0 && list[0] !== pages.value[0]
  if (isOtherTab || !isSame(urls, entry?.urls ?? [])) await rewriteHistory(list)
  show(list)
}

/** Takes the history along the shortest way, and shows the pages. */
async function goTo(list: Page[]) {
  const firstNew = list.findIndex((page, index) => page !== pages.value[index])
  if (firstNew === 0) await rewriteHistory(list)
  else {
    const kept = firstNew < 0 ? list.length : firstNew
    await history.travelTo(kept)
    for (let depth = kept + 1; depth <= list.length; depth++) history.pushEntry(entryFor(list.slice(0, depth)))
  }
  show(list)
}

const openPages = () => [overlayPage.value ?? [], keptTabs.value, pages.value].flat()

function giveUpReads({ awaited }: Sender) {
  for (const giveUp of awaited) giveUp()
}

const openPopups = () => [...(topPage.value?.popups ?? []), ...appPopups]

/** The overlay shows a write or an upload. That would go on without the sheet or the page that waits for it. */
const isAtWork = () => overlays.some(({ isRead }) => !isRead)

async function leavePopup(popup: Popup) {
  if (!appPopups.has(popup) && isAtWork()) return
  popup.close()
  await nextTick()
  if (!openPopups().includes(popup)) giveUpReads(popup)
}

async function answerBackPress() {
  const top = topPage.value
  const popup = openPopups().at(-1)
  if (popup) return leavePopup(popup)
  if (top?.isClosing || isAtWork()) return
  if ([...(top?.backHooks ?? [])].some((hook) => hook())) return
  if (pages.value.length > 1) return goTo(pages.value.slice(0, -1))
  if (isPhone) exitApp()
  else if (!sealed) history.leaveHistory()
}

/** The browser has moved by itself: back, forward or a typed address. */
async function follow() {
  const [top, shown, urls] = [topPage.value, urlsOf(pages.value), history.currentEntry()?.urls]
  if (!top || !urls || !beginsWith(shown, urls)) return arrive()
  if (urls.length === shown.length) return
  const asks = [top, ...pages.value.slice(urls.length)].some((page) => page.backHooks.size > 0)
  const mayRefuse = urls.length === 0 || asks || openPopups().length > 0 || isAtWork()
  if (!mayRefuse) return show(pages.value.slice(0, urls.length))
  // The entry is put back first: whoever is asked may take a while to answer.
  await history.travelTo(shown.length)
  await answerBackPress()
}

function catchUp(page: Page | false | undefined) {
  if (!page) return
  page.isOutdated = false
  const { awaited, doubted } = page
  sendFrom({ awaited, doubted, onAnswer: () => doubted.clear() }, page.outdatedHooks)
}

export function startStack(given: StackSetup) {
  setup = given
  // At once, so that the new page's own question isn't dropped.
  watch(topPage, dropQuestions, { flush: 'sync' })
  watch(() => topPage.value?.isOutdated && topPage.value, catchUp, { flush: 'post' })
  watch(openPages, (open, before) => before.filter((page) => !open.includes(page)).forEach(giveUpReads), {
    flush: 'sync',
  })
  history.onHistoryMove(() => move(follow))
  history.onHistoryReturn(() => move(() => history.travelTo(pages.value.length)))
  onBackKey(pressBack)
  onEscapeKey(() => openPopups().slice(-1).forEach(leavePopup))
  onBackSwipe(() => topPage.value?.route.noBackSwipe || pressBack())
  return move(arrive)
}

/** Nothing if it wasn't opened: a double tap opens one page, and so do taps on others while its file is on its way. */
async function push(url: string, given: Pick<Page, 'data' | 'onGone'>) {
  if (isOpening) return undefined
  isOpening = true
  let page: Page | undefined
  await move(async () => {
    try {
      page = Object.assign(await newPage(url), given)
      await goTo([...pages.value, page])
    } finally {
      isOpening = false
    }
  })
  return page
}

/** Fetches the file of a page that is about to be opened. Only the opening tells of a failure. */
export const preloadPage = (path: PagePath) => void setup.load(path).catch(() => {})

/** Opens a page on top, with the query and the data that it declares. */
export async function openPage<P extends PushedPath, Query extends GivenQuery<P>>(
  path: P,
  ...[query, data]: Opening<P, Query>
) {
  await push(withQuery(path, query), { data })
}

/** Opens a picker, and resolves once it has closed: with what was picked, or with nothing after a way back. */
export async function pickFrom<P extends PickerPath, Query extends GivenQuery<P>>(
  path: P,
  ...[query, data]: Opening<P, Query>
) {
  let onGone = () => {}
  const gone = new Promise<void>((resolve) => (onGone = resolve))
  const page = await push(withQuery(path, query), { data, onGone })
  if (page) await gone
  return page?.result as ResultOf<P> | undefined
}

/** The pages that stay when this one closes. One that was opened over it meanwhile, as by a push message, stays too. */
async function without(page: Page, { backTo, through }: WayBack) {
  const [list, index] = [pages.value, pages.value.indexOf(page)]
  if (backTo && routeOf(backTo)?.tab) return pagesFor([backTo])
  const paths = list.slice(0, index).map(({ path }) => path)
  const end = backTo ? paths.lastIndexOf(backTo) + 1 : through ? paths.lastIndexOf(through) : 0
  return [...list.slice(0, end > 0 ? end : index), ...list.slice(index + 1)]
}

/** Closes the page without asking it, unless it has gone. `onReached` gets the page that it leads back to. */
export function closePage(page: Page, wayBack: WayBack = {}, onReached?: (page?: Page) => void) {
  page.isClosing = true
  return move(async () => {
    const index = pages.value.indexOf(page)
    if (index < 0) return onReached?.(page.below)
    const above = pages.value.slice(index + 1)
    // Where the tab's file doesn't arrive, the page must still go: it takes no tap and no back key any more.
    const list = await without(page, wayBack).catch(() => without(page, {}))
    onReached?.(list.filter((each) => !above.includes(each)).pop())
    await goTo(list)
  })
}

export function replacePage(page: Page, url: string, data: unknown) {
  page.isClosing = true
  return move(async () => {
    if (!pages.value.includes(page)) return
    // Where the new page doesn't arrive, the finished one must still go.
    const next = await newPage(url).then(
      (made) => [Object.assign(made, { data })],
      () => [],
    )
    await goTo(pages.value.flatMap((each) => (each === page ? next : [each])))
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

/** Starts over beneath the page on top, which stays as it is: the tabs are built anew, and the pages between are dropped. */
export const relaunchBeneath = (path: TabPath) =>
  move(async () => {
    const list = [await newPage(path), ...pages.value.slice(1).slice(-1)]
    await rewriteHistory(list)
    keptTabs.value = []
    show(list)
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

/** What the back key does: it closes the uppermost popup, else asks the page, else closes it, else leaves the app. */
export function pressBack() {
  const pressedOn = topPage.value
  // Two presses before the first has been carried out close one page.
  return move(async () => pressedOn === topPage.value && answerBackPress())
}

/**
 * Called as a write is sent, for when its outcome stays unknown. That can turn out a minute later, and so concerns
 * the pages of both moments. A form can't show whether its record has arrived: the function then gives the way to
 * where that would stand, which is the next page that reads anew. No name: its page finds out by itself.
 */
export function prepareDoubt(write?: string) {
  const sentFrom = senders()
  const open = pages.value
  return () => {
    if (write) for (const { doubted } of sentFrom) doubted.add(write)
    for (const page of [...open, ...pages.value]) outdate(page)
    const top = topPage.value
    const isForm = write && top && sentFrom.includes(top) && top.below && top.outdatedHooks.size === 0
    const list = pages.value.findLast((page) => page.outdatedHooks.size > 0)
    return isForm ? () => closePage(top, top.wayBack ?? { backTo: list?.path as PagePath }) : undefined
  }
}
