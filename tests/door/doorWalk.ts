import type { Locator } from '@playwright/test'
import { type App, expect } from '../walk'

/** The cards of a job's goods, of one section or of all. */
export const cards = (app: App, section?: string) =>
  (section ? app.screen.getByRole('region', { name: section }) : app.screen).locator('li.card')

/** A card out of sight isn't drawn, and so has no `innerText`. */
const textOf = async (part: Locator) => (await part.textContent()) ?? ''

export const nameOf = (card: Locator) => textOf(card.locator('h3'))
export const named = (among: Locator, name: string) => among.filter({ hasText: name })
export const numberIn = (card: Locator, name?: string) => card.getByRole('spinbutton', { name })
export const stockOf = async (card: Locator) => Number(/库存: (-?\d+)/.exec(await textOf(card))?.[1])

export async function scanDoor(app: App, entry: string, code: string) {
  await app.tap(entry)
  await app.scan(code)
}

export async function typeDoor(app: App, entry: string, code: string, door?: string) {
  await app.tap(entry)
  await app.tap('无法扫描？请点击此处>>')
  await app.field('请输入货柜编码').fill(code)
  await app.tap('确认')
  if (!door) return
  await app.dialog.getByText(door).click()
  await app.answer('确定')
}

export async function expectHome(app: App, toast?: string) {
  if (toast) await app.expectToast(toast)
  await expect(app.button('扫码盘点')).toBeVisible()
}

/** The stock of each goods by its name, as a stock-taking of the door shows it. Starts on the home tab. */
export async function stockAt(app: App, code: string, door?: string) {
  await typeDoor(app, '扫码盘点', code, door)
  await expect(cards(app).first()).toBeVisible()
  const all = await cards(app).all()
  return Object.fromEntries(await Promise.all(all.map(async (card) => [await nameOf(card), await stockOf(card)])))
}

/** The jobs that the phone still knows. */
export const unfinished = (app: App) =>
  app.page.evaluate(() =>
    ['tallyData', 'inventoryData'].flatMap((key) => JSON.parse(localStorage.getItem(key) ?? '[]') as unknown[]),
  )
