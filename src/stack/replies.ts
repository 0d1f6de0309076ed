// Whose calls are whose, and what becomes of them: readings end with the page or the popup that waits for them, and
// after a lost reply all that is open reads anew.

import { hasInjectionContext, inject, watch } from 'vue'
import type { PagePath } from '@/routes'
import type { Sender } from '@/utils/request/session'
import { closePage } from './moves'
import { keptTabs, outdate, overlayPage, type Page, pageKey, pages, topPage } from './pages'

let represented: Sender | undefined

/** For hooks that may run while something lies on their page: what they send is sent from the page all the same. */
export function sendFrom(sender: Sender, hooks: Iterable<() => unknown>) {
  represented = sender
  try {
    for (const hook of hooks) hook()
  } finally {
    represented = undefined
  }
}

/**
 * What a call that is sent now is sent from: the uppermost popup of the page on top, and that page. While a component
 * is set up, its own page: after a reload the pages below load too.
 */
export function senders(): Sender[] {
  if (represented) return [represented]
  const page = (hasInjectionContext() && inject(pageKey, undefined)) || topPage.value
  return page ? [...[...page.popups].slice(-1), page] : []
}

export function giveUpReads({ awaited }: Sender) {
  for (const giveUp of awaited) giveUp()
}

function readAnew(page: Page | false | undefined) {
  if (!page) return
  page.isOutdated = false
  const { awaited, doubted } = page
  sendFrom({ awaited, doubted, onAnswer: () => doubted.clear() }, page.outdatedHooks)
}

const openPages = () => [overlayPage.value ?? [], keptTabs.value, pages.value].flat()

export function watchPages() {
  watch(() => topPage.value?.isOutdated && topPage.value, readAnew, { flush: 'post' })
  watch(openPages, (open, before) => before.filter((page) => !open.includes(page)).forEach(giveUpReads), {
    flush: 'sync',
  })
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
