import type { PagePath, TabPath } from '@/routes'
import { withQuery } from '@/utils/address'
import { prompts } from '@/utils/feedback'
import { carryOut, currentPlace, move, showPages } from './carryOut'
import type { GivenQuery, Opening, PickerPath, PushedPath, ResultOf } from './contracts'
import { newPage, pagesFor } from './loading'
import { keptTabs, overlayPage, type Page, pages, routeOf, type WayBack } from './pages'
import { pagesWithout, planAnew, planTab } from './plan'

let isOpening = false

/** Nothing if it wasn't opened: a double tap opens one page, and so do taps on others while its file is on its way. */
async function push(url: string, given: Pick<Page, 'data' | 'onGone'>) {
  if (isOpening) return undefined
  isOpening = true
  let page: Page | undefined
  await move(async () => {
    try {
      page = Object.assign(await newPage(url), given)
      await showPages([...pages.value, page])
    } finally {
      isOpening = false
    }
  })
  return page
}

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

/** Closes the page without asking it, unless it has gone. `onReached` gets the page that it leads back to. */
export function closePage(page: Page, wayBack: WayBack = {}, onReached?: (page?: Page) => void) {
  page.isClosing = true
  return move(async () => {
    const { backTo } = wayBack
    const index = pages.value.indexOf(page)
    if (index < 0) return onReached?.(page.below)
    const above = pages.value.slice(index + 1)
    const list =
      backTo && routeOf(backTo)?.tab
        ? // Where the tab's file doesn't arrive, the page must still go: it takes no tap and no back key any more.
          await pagesFor([backTo]).catch(() => pagesWithout(pages.value, page, {}))
        : pagesWithout(pages.value, page, wayBack)
    onReached?.(list.filter((each) => !above.includes(each)).pop())
    await showPages(list)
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
    await showPages(pages.value.flatMap((each) => (each === page ? next : [each])))
  })
}

/** Closes all pages above the tabs and shows that tab as it was left. */
export const switchTab = (path: TabPath) =>
  move(async () => {
    const tab = await pagesFor([path])
    await carryOut(planTab(currentPlace(), tab))
  })

/** Starts over with this page alone: kept tabs and open prompts are dropped, and neither back nor forward leads to the old pages. */
export const relaunch = (path: PagePath) =>
  move(async () => {
    const page = await newPage(path)
    // After a logout the browser's back button stays on the login page.
    await carryOut(planAnew([page], !page.route.tab), () => {
      keptTabs.value = []
      for (const prompt of [...prompts]) prompt.cancel()
    })
  })

/** Closes the pages between the tab and the one on top. By its end they have sent what they send as they close. */
export const closeBetween = () => move(() => showPages([...pages.value.slice(0, 1), ...pages.value.slice(1).slice(-1)]))

/** Starts over beneath the page on top, which stays as it is: the tabs are built anew, and the pages between are dropped. */
export const relaunchBeneath = (path: TabPath) =>
  move(async () => {
    const list = [await newPage(path), ...pages.value.slice(1).slice(-1)]
    await carryOut(planAnew(list), () => {
      keptTabs.value = []
    })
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
