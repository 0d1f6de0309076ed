import type { Page } from '@playwright/test'
import { type App, expect } from '../walk'

/** A figure, count or entry: its text, then its number. */
export const cell = (app: App, text: string) => app.screen.getByRole('button').filter({ hasText: text })
export const tip = (app: App, title: string) => app.dialog.getByRole('listitem').filter({ hasText: title })

export const answer = (page: Page, path: string, data: unknown) =>
  page.route(`**/${path}*`, (route) => route.fulfill({ json: { code: 200, data } }))

/** What the browser's stand-ins for push and analytics are told. Call it before the login. */
export async function overhear(page: Page, type: 'push' | 'analytics') {
  const heard: object[] = []
  await page.exposeFunction(`hear_${type}`, (detail: object) => heard.push(detail))
  await page.addInitScript((type) => {
    addEventListener(type, (event) => Reflect.get(window, `hear_${type}`)((event as CustomEvent).detail))
  }, type)
  return heard
}

export async function visit(app: App, title: string, address?: string) {
  await app.expectTitle(title)
  if (address) expect(decodeURIComponent(app.page.url())).toContain(address)
  await app.page.goBack()
  await expect(app.tabBar).toBeVisible()
}
