/*
 * Bundles the steps that the account specs share: opening the list, choosing roles, ticking before
 * a button, and waiting for the account page after a save.
 */
import { type App, expect } from '../walk'

export async function openAccounts(app: App, digit = 1, organization?: string) {
  const mobile = await app.startOn('/pages/manageAccount/manageAccount', digit, organization)
  await expect(app.screen.getByRole('article').first()).toBeVisible()
  return mobile
}

/**
 * Each click flips a role, so naming one that is already chosen takes it away.
 */
export async function toggleRoles(app: App, ...names: string[]) {
  await app.tap(/^(角色|请选择角色)/)
  for (const name of names) await app.dialog.getByRole('option', { name }).click()
  await app.answer('确定')
}

export async function tickAnd(app: App, button: string, ...names: string[]) {
  await app.tick(...names)
  await app.tap(button)
}

export async function expectSaved(app: App, shown: string | RegExp) {
  await app.expectTitle('账号信息')
  await expect(app.button(shown)).toBeVisible()
}
