/*
 * Gives the strategy specs their shared addresses, locators and gestures on the price strategy
 * pages. The helpers keep no state between calls, and the locators look for their elements only
 * when used, so they can be built before a page shows them.
 */
import { allGoods } from '../../backend/records/goods'
import type { App } from '../walk'

export const TOP = '云栖智售总部'
export const STRATEGIES = '/pages/operationStrategy/priceStrategy/index'
export const ECHO = /updateBaseInfo/

/** Of those that the top organization starts with. */
export const seeded = { brands: 1, prices: 2, heldByColleague: 5 }

export const detailOf = (id: number) => `/pages/operationStrategy/strategyDetail/priseStrategy?skuPolicyId=${id}`
export const openStrategy = (app: App, id: number) => app.startOn(['/pages/my/my', STRATEGIES, detailOf(id)], 2, TOP)

/**
 * The first goods whose name contains the text wins, so the text has to single out one.
 */
export const barcodeOf = (name: string) => allGoods.find(({ skuName }) => skuName.includes(name))?.barcode ?? ''

/** The rows of the list in sight. */
export const rows = (app: App) => app.screen.locator('.qmv-tick-row.card, article').filter({ visible: true })
export const row = (app: App, text: string) => rows(app).filter({ hasText: text })

export const field = (app: App, name: string) => app.screen.getByRole('textbox', { name, exact: true })
export const alerts = (app: App) => app.screen.getByRole('alert')

/**
 * Only the first matching request gets this reply; a second try goes on to whatever else answers
 * the address.
 */
export const answerOnce = (app: App, url: RegExp, json: object) =>
  app.page.route(url, (route) => route.fulfill({ json }), { times: 1 })

export async function showScope(app: App, kind?: '商户' | '货柜') {
  await app.tab('应用范围').click()
  if (!kind) return
  await app.tap('变更应用方式')
  await app.dialog.getByRole('option', { name: new RegExp(`^${kind}`) }).click()
}

/** Moves a wheel of the period's sheet. */
export const turnTo = (app: App, text: string) =>
  app.dialog.getByRole('button', { name: text, exact: true }).dispatchEvent('click')
