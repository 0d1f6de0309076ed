/*
 * Shared steps for the picking lists: finding a cabinet, ticking its lists, opening one, and
 * recording the queries sent. The steps for ticking and opening both search first, so they leave
 * the list page filtered by that cabinet.
 */
import { type App, expect } from '../walk'

export const PICKING = '/pages/pickingList/pickingList'

export const listCards = (app: App) => app.screen.locator('.qmv-tick-row.card')
export const listCard = (app: App, code: string) => listCards(app).filter({ hasText: code })

/**
 * Restricted to the visible field, as another one with the same label may be in the document.
 */
export const findCabinet = (app: App, text: string) =>
  app.search(text, app.field('货柜名称/货柜编码/购物码').and(app.page.locator(':visible')))

export async function chooseOption(app: App, label: string, option: string) {
  await app.tap(label)
  await app.screen.getByRole('option', { name: option }).click()
}

/** Ticks the picking lists of all that cabinet's doors. */
export async function tickDoors(app: App, code: string, doors = 1) {
  await findCabinet(app, code)
  // Waits until exactly these rows are left; ticking all any sooner could also take lists of other
  // cabinets.
  await expect(listCards(app)).toHaveText(Array.from({ length: doors }, () => new RegExp(code)))
  await app.screen.getByRole('checkbox', { name: '全选' }).click()
}

export async function openList(app: App, code: string) {
  await findCabinet(app, code)
  await listCard(app, code)
    .first()
    .getByRole('button', { name: /货柜编码/ })
    .click()
  await app.expectTitle(`${code}备货单详情`)
}

/** The queries of the matching calls, from now on. */
export function askedOf(app: App, url: RegExp) {
  // The array is handed out empty and grows with each matching request, so read it after the
  // action. A parameter that occurs twice keeps its last value.
  const queries: Record<string, string>[] = []
  app.page.on('request', (request) => {
    if (url.test(request.url())) queries.push(Object.fromEntries(new URL(request.url()).searchParams))
  })
  return queries
}
