// Whose calls are whose, and what becomes of them. Readings end with the page or the popup that waits for them.
// The way of a lost reply:
// 1. As a write is sent, `prepareDoubt` notes where from, and which pages are open.
// 2. No reply comes: `unknownOutcome` calls what that gave, and asks the user to check.
// 3. The write is doubted where it was sent from, and all that is open is outdated.
// 4. Each page reads anew as soon as it is on top. A form, which can't, offers the way to its list.
// 5. Until such a reading is answered, another write to that address asks first. Then ticks can go with their rows.

import { getCurrentScope, hasInjectionContext, inject, onScopeDispose, watch } from 'vue'
import { inForeground } from '@/platform/lifecycle'
import type { PagePath } from '@/routes'
import { settledDoubts } from '@/utils/feedback'
import type { Sender } from '@/utils/request/session'
import { closePage } from './moves'
import {
  keptTabs,
  newSender,
  openPopups,
  outdate,
  overlayPage,
  type Page,
  type Popup,
  pageKey,
  pages,
  topPage,
} from './pages'

/** Whose doing is what runs now, where that is known. */
let doers: Sender[] | undefined

/** What the work sends is sent from there, whatever lies on top. */
export function actFor<T>(senders: Sender[], work: () => T): T {
  const before = doers
  doers = senders
  try {
    return work()
  } finally {
    doers = before
  }
}

/** Called as a reply comes: what it leads to at once is the doing of whoever sent the call. */
export function continueFor(senders: Sender[]) {
  doers = senders
  setTimeout(() => {
    if (doers === senders) doers = undefined
  })
}

/** The popups that were open when the user last touched the screen. */
let touched = new Set<Popup>()
/** What they were reading then; empty once that touch has been answered. */
let readThen = new Set<() => void>()

/** Called before each touch is answered, and before the back key is. */
export function noteTouch() {
  doers = undefined
  touched = new Set(openPopups())
  const reads = new Set(openPopups().flatMap(({ awaited }) => [...awaited]))
  readThen = reads
  // A popup that closes later does so by itself.
  setTimeout(() => reads.clear())
}

function giveUp(reads: Iterable<() => void>) {
  for (const end of reads) end()
}

/** One that a tap or the back key puts away takes with it what it was reading. What the closing itself begins goes on. */
export const leavePopup = ({ awaited }: Popup) => giveUp([...awaited].filter((end) => readThen.has(end)))

/** The component that is being set up, and its page. After a reload the pages below the top one load too. */
function component(page: Page): Sender[] {
  const own = newSender()
  onScopeDispose(() => giveUp(own.awaited))
  return [own, page]
}

/**
 * What a call that is sent now is sent from. Where neither a component's setup nor a reply has led to it, a touch has:
 * then these are the popups that were open at it, and their page.
 */
export function senders(): Sender[] {
  const ownPage = getCurrentScope() && hasInjectionContext() && inject(pageKey, undefined)
  if (ownPage) return component(ownPage)
  if (doers) return doers
  const page = topPage.value
  return page ? [...[...page.popups].filter((popup) => touched.has(popup)), page] : []
}

function readAnew(page: Page | false | undefined) {
  if (!page) return
  page.isOutdated = false
  const isInDoubt = page.doubted.size > 0
  page.onAnswer = () => {
    page.doubted.clear()
    if (isInDoubt) settledDoubts.value++
  }
  actFor([page], () => {
    for (const hook of page.outdatedHooks) hook()
  })
  page.onAnswer = undefined
}

const openPages = () => [overlayPage.value ?? [], keptTabs.value, pages.value].flat()

export function watchPages() {
  // What follows a return, to the app or from another page, is the page's own.
  const forget = () => {
    touched.clear()
    readThen.clear()
  }
  watch([inForeground, topPage], forget, { flush: 'sync' })
  watch(() => topPage.value?.isOutdated && topPage.value, readAnew, { flush: 'post' })
  const leave = (open: Page[], before: Page[]) => {
    for (const page of before) if (!open.includes(page)) giveUp(page.awaited)
  }
  watch(openPages, leave, { flush: 'sync' })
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
