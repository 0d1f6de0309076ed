/*
 * Finds cards and tick boxes on the account pages, and bundles the steps for opening the list,
 * changing pages and searching. `openAccounts` returns the mobile number it got from `startOn`.
 */
import { type App, expect } from './walk'

/**
 * A name given as a string matches part of a label too, so several boxes may fit and the last one
 * counts.
 */
export const tick = (app: App, name: string) => app.screen.getByRole('checkbox', { name }).last()
export const card = (app: App, name: string) => app.screen.getByRole('article').filter({ hasText: name })

export async function openAccounts(app: App, digit = 1, organization?: string) {
  const mobile = await app.startOn('/pages/manageAccount/manageAccount', digit, organization)
  await expect(app.screen.getByRole('article').first()).toBeVisible()
  return mobile
}

/** Taps a button, and waits for the page that it opens. */
export async function go(app: App, button: string | RegExp, title: string) {
  await app.tap(button)
  await app.expectTitle(title)
}

export async function search(app: App, text: string) {
  await app.screen.getByRole('searchbox').fill(text)
  await app.tap('搜索')
}
