// What the page stack shows next, and what the browser's history needs for it: one entry for each page, above its floor.

import type { Entry } from '@/platform/pageHistory'

/** An open page, as far as its place matters. */
interface Opened {
  url: string
  path: string
  data?: unknown
  onGone?: unknown
}

/** What a plan starts from. */
export interface Place<P> {
  /** From the bottom page to the one on screen. */
  shown: P[]
  /** Where the history stands. Nothing for an address that was typed, or followed from elsewhere. */
  entry?: Entry
  /** The browser's address. */
  typedUrl: string
}

export interface Plan<P> {
  /** What is shown from then on. */
  pages: P[]
  /** The history first goes to the entry with that many pages: 0 is the floor. Without it, it stays where it is. */
  goTo?: number
  /** Takes the place of that entry. */
  replace?: Entry
  /** Follow upon it, and drop what "forward" could reach. */
  push?: Entry[]
  /** Out of the app, to wherever the user came from. */
  leaves?: boolean
}

const urlsOf = (pages: Opened[]) => pages.map(({ url }) => url)
const beginsWith = (urls: string[], start: string[]) => start.every((url, index) => url === urls[index])
const isSame = (a: string[], b: string[]) => a.length === b.length && beginsWith(a, b)
const isOpen = (shown: Opened[], urls: string[], index: number) => beginsWith(urlsOf(shown), urls.slice(0, index + 1))

const entryFor = (pages: Opened[], sealed = false): Entry => ({
  urls: urlsOf(pages),
  handed: pages.map(({ data, onGone }) => data !== undefined || !!onGone),
  sealed,
})

/** One for each page above the lowest `kept`. */
const entriesAbove = (kept: number, pages: Opened[], sealed?: boolean) =>
  pages.slice(kept).map((_, index) => entryFor(pages.slice(0, kept + index + 1), sealed))

/** Neither back nor forward leads to what was open before. */
export const planAnew = <P extends Opened>(pages: P[], sealed?: boolean): Plan<P> => ({
  pages,
  goTo: 0,
  replace: entryFor([], sealed),
  push: entriesAbove(0, pages, sealed),
})

/** For pages that were opened, closed or replaced: the history keeps the entries of those that stay at the bottom. */
export function planPages<P extends Opened>({ shown, entry }: Place<P>, pages: P[]): Plan<P> {
  const firstNew = pages.findIndex((page, index) => page !== shown[index])
  if (firstNew === 0) return planAnew(pages, entry?.sealed)
  const kept = firstNew < 0 ? pages.length : firstNew
  return { pages, goTo: kept, push: entriesAbove(kept, pages, entry?.sealed) }
}

/** From one tab to another its entry is only replaced, which takes no time. */
export const planTab = <P extends Opened>({ entry }: Place<P>, tab: P[]): Plan<P> =>
  entry?.urls.length === 1
    ? { pages: tab, goTo: 1, replace: entryFor(tab, entry.sealed) }
    : planAnew(tab, entry?.sealed)

/** The lowest page leads out of the app, but for a login page after a logout. */
export const planBack = <P extends Opened>(now: Place<P>): Plan<P> =>
  now.shown.length > 1 ? planPages(now, now.shown.slice(0, -1)) : { pages: now.shown, leaves: !now.entry?.sealed }

/** How many of the shown pages the browser's own step back leaves. Nothing where it has gone anywhere else. */
export const keptByBrowser = ({ shown, entry }: Place<Opened>) =>
  shown.length > 0 && entry && beginsWith(urlsOf(shown), entry.urls) ? entry.urls.length : undefined

/**
 * The addresses that the browser asks for. What was handed to a page is lost once it has closed or the app was reloaded:
 * the stack ends below such a page.
 */
export function wantedUrls({ shown, entry, typedUrl }: Place<Opened>) {
  if (!entry?.urls.length) return [typedUrl]
  const { urls, handed = [] } = entry
  const lost = handed.findIndex((wasHanded, index) => wasHanded && !isOpen(shown, urls, index))
  return lost < 0 ? urls : urls.slice(0, lost)
}

/** For each address the page that stays as it is: one that is open with the same pages below it, or a kept tab. */
export const findOpen = <P extends Opened>(urls: string[], shown: P[], tabs: P[]) =>
  urls.map((url, index) => (isOpen(shown, urls, index) ? shown[index] : tabs.find((tab) => tab.url === url)))

/** For what the browser asked for, as far as it was admitted. */
export function planArrival<P extends Opened>({ shown, entry }: Place<P>, pages: P[]): Plan<P> {
  // After a change of tab, "forward" still reaches the old tab's pages, but the entry below them is the new tab's.
  const isOtherTab = shown.length > 0 && pages[0] !== shown[0]
  const fits = !isOtherTab && isSame(urlsOf(pages), entry?.urls ?? [])
  return fits ? { pages } : planAnew(pages, entry?.sealed)
}

/** The pages that stay when one closes. One that was opened over it meanwhile, as by a push message, stays too. */
export function pagesWithout<P extends Opened>(
  shown: P[],
  closing: P,
  { backTo, through }: { backTo?: string; through?: string },
) {
  const index = shown.indexOf(closing)
  const paths = shown.slice(0, index).map(({ path }) => path)
  const end = backTo ? paths.lastIndexOf(backTo) + 1 : through ? paths.lastIndexOf(through) : 0
  return [...shown.slice(0, end > 0 ? end : index), ...shown.slice(index + 1)]
}
