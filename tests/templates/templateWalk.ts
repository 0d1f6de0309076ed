/*
 * Shares addresses, locators and gestures among the template specs; nothing is kept between calls.
 */
import type { App } from '../walk'

export const LIST = '/pages/goodsTemplate/goodsTemplate?from=index'

/** The merchant's seeded templates: one that can be applied, one that fails in every way, one with exclusive goods. */
export const [OFFICE, FESTIVAL, EXCLUSIVE] = [1, 2, 3]

export const detailOf = (templateId: number) =>
  `/pages/goodsTemplate/components/templateDetail/templateDetail?templateId=${templateId}&from=index`

export const goodsRows = (app: App) => app.screen.locator('.qmv-goods-row')

export const tickRow = (app: App, text: string) => app.screen.locator('.qmv-tick-row', { hasText: text })

/**
 * Playwright refuses to click when several elements match, so the text must single out one row.
 */
export const tick = (app: App, text: string) => tickRow(app, text).locator('.mark').click()

export const searchDoors = (app: App, code: string) => app.search(code, app.field('货柜编码'))

export async function openEditor(app: App) {
  await app.tap('编辑商品')
  await app.expectTitle('编辑商品')
}

export async function save(app: App, answer: '保存' | '保存并应用') {
  await app.tap('保存')
  await app.answer(answer)
}

/**
 * Doesn't check the result: after a price that is refused, the dialog is still open and the caller
 * looks for the toast.
 */
export async function reprice(app: App, name: string, price: string) {
  await tickRow(app, name).getByRole('button', { name: /^¥/ }).click()
  await app.dialog.getByLabel('零售价:').fill(price)
  await app.answer('确定')
}
