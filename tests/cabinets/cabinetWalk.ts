/*
 * Shared steps for the cabinet tests: finding cards in the list and reaching a detail, either by
 * searching or directly by address. The direct way builds the code from the id, so the two cannot
 * disagree.
 */
import { type App, expect } from '../walk'

export const cards = (app: App) => app.panel.getByRole('button', { name: /QM\d{7}/ })
export const card = (app: App, code: string) => cards(app).filter({ hasText: code })
export const keyword = (app: App) => app.panel.getByPlaceholder('货柜编码/货柜名称')

export const search = (app: App, text: string) => app.search(text, keyword(app))

export const openCabinets = (app: App, digit: number, organization?: string) =>
  app.startOn('/pages/container/container', digit, organization)

export const DETAIL = '/pages/containerDetail/containerDetail'

/**
 * The code is the id padded to seven digits, so 700001 becomes QM0700001. The wait at the end
 * means callers can tap commands at once.
 */
export async function startOnDetail(app: App, machineId: number, digit = 1, organization?: string) {
  const machineCode = `QM${String(machineId).padStart(7, '0')}`
  await app.startOn(`${DETAIL}?id=${machineId}&machineCode=${machineCode}`, digit, organization)
  await expect(app.button('在售商品')).toBeVisible()
}

/**
 * Needs the list on screen, since it types into the list's own search field.
 */
export async function openDetail(app: App, code: string) {
  await search(app, code)
  await card(app, code).click()
  await expect(app.region('货柜操作')).toBeVisible()
}
