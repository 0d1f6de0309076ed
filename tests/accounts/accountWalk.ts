import { type App, expect } from '../walk'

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

export async function toggleRoles(app: App, ...names: string[]) {
  await app.tap(/^(角色|请选择角色)/)
  for (const name of names) await app.dialog.getByRole('option', { name }).click()
  await app.answer('确定')
}

export async function tickAnd(app: App, button: string, ...names: string[]) {
  for (const name of names) await tick(app, name).click()
  await app.tap(button)
}

export async function expectSaved(app: App, shown: string | RegExp) {
  await app.expectTitle('账号信息')
  await expect(app.button(shown)).toBeVisible()
}
