/*
 * Holds the addresses and steps that the library tests share with other walks that pick goods from
 * a library.
 */
import { type App, expect } from '../walk'

export const LIST = '/pages/goodsLibrary/goodsLibrary'
export const detailOf = (skuGroupId: number, isEdit = true) =>
  `/pages/libraryDetail/libraryDetail?skuGroupId=${skuGroupId}&isEdit=${isEdit}`

/**
 * The text may be any part of a row, so several rows can match; the first is taken to keep
 * Playwright's strict mode from failing.
 */
export const row = (app: App, text: string) => app.screen.locator('.qmv-tick-row').filter({ hasText: text }).first()

export async function searchGoods(app: App, skuName: string) {
  await app.search(skuName, app.field('商品名称'))
  // Waiting for the row lets the caller tick it straight away.
  await expect(row(app, skuName)).toBeVisible()
}

/** On the page that adds goods. */
export async function changeSource(app: App, groupName: string) {
  await app.go('切换商品库')
  await app.screen.getByRole('radio', { name: groupName }).click()
  await app.go('确认', '添加商品')
  await expect(app.screen.getByRole('heading', { name: groupName })).toBeVisible()
}
