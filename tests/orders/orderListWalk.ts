/*
 * Shared locators and steps for tests of the order lists. They read from `app.panel`, so the
 * wanted tab has to be open before a helper is used.
 */
import { type App, expect } from '../walk'

export const PAGES = /findApp\w+OrderPage|getUnPayOrderPages/
export const REGULAR = '13912345678'

export const cards = (app: App) => app.panel.getByRole('article')
export const box = (app: App) => app.panel.getByRole('searchbox')
export const totalLine = (app: App) => app.panel.getByText(/^共\d+条订单$/)
export const expectTotal = (app: App, count: number | string) => expect(totalLine(app)).toHaveText(`共${count}条订单`)

/** Waits for the first card, and for all in sight to read so. */
export async function expectAll(app: App, text: string | RegExp) {
  // Without this wait an empty list would pass, since it has no card that lacks the text.
  await expect(cards(app).first()).toContainText(text)
  await expect(cards(app).filter({ hasNotText: text })).toHaveCount(0)
}

export async function openOrders(app: App, list: string, digit = 1, organization?: string) {
  await app.startOn('/pages/order/order', digit, organization)
  await expect(cards(app).first()).toBeVisible()
  await app.tab(list).click()
  await expect(cards(app).first()).toBeVisible()
}

export async function choose(app: App, ...options: string[]) {
  await app.tap('筛选')
  // The confirming answer comes last, so a call without options confirms the sheet unchanged.
  for (const option of [...options, '确定']) await app.answer(option)
}
