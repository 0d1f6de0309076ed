import { nextTick } from 'vue'
import * as history from '@/platform/pageHistory'
import { keptTabs, type Page, pages } from './pages'
import { type Place, type Plan, planPages } from './plan'

let queue: Promise<unknown> = Promise.resolve()

/** Moves wait for each other. */
export function move(work: () => Promise<unknown>): Promise<void> {
  const done = queue.then(work).then(() => nextTick())
  queue = done.catch(() => {})
  return done
}

export const currentPlace = (): Place<Page> => ({
  shown: pages.value,
  entry: history.currentEntry(),
  typedUrl: history.typedUrl(),
})

function show(list: Page[]) {
  const [bottom] = list
  if (bottom?.route.tab && !keptTabs.value.includes(bottom)) keptTabs.value = [...keptTabs.value, bottom]
  for (const [index, page] of list.entries()) page.below = list[index - 1]
  const gone = pages.value.filter((page) => !list.includes(page))
  pages.value = list
  for (const page of gone) page.onGone?.()
}

/** Nothing else changes the history, or the pages that are shown. `beforeShown` runs once the history has got there. */
export async function carryOut({ pages: list, goTo, replace, push = [], leaves }: Plan<Page>, beforeShown = () => {}) {
  if (leaves) return history.leaveHistory()
  if (goTo !== undefined) await history.travelTo(goTo)
  if (replace) history.replaceEntry(replace, list[0]?.url)
  for (const entry of push) history.pushEntry(entry)
  beforeShown()
  show(list)
}

/** Shows these pages, and takes the history along the shortest way. */
export const showPages = (list: Page[]) => carryOut(planPages(currentPlace(), list))
