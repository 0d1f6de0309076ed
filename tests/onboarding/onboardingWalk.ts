/*
 * Steps through the list of payment configurations and the application form on behalf of the
 * onboarding specs. A walk finds a card with config, enters its form with openForm and moves on
 * with next; the moving helpers wait for a sign of arrival, so the following call meets a drawn
 * page. Form fields are found by their label through row, on which input and the pickers build.
 * Nothing is remembered here: the app holds the state, and the caller keeps the order of steps.
 */
import { choose, picture } from '../pictureWalk'
import { type App, expect } from '../walk'

export const LIST = '/pages/payManage/serviceList/serviceList'
export const NUMBER = '33010619900101123X'
export const USED_NUMBER = '110101199003070011'
export const FILE = '我已确认，提交审核'

/** Scrolls the list until it has drawn that configuration. */
export async function config(app: App, name: string) {
  // The suffix closes the name, so 晨光食品 does not also match a card called 晨光食品零售.
  const card = app.screen.getByRole('article').filter({ hasText: `${name}（收直）` })
  const scroller = app.screen.locator('.qmv-scroll-view')
  await expect(app.screen.getByRole('article').first()).toBeVisible()
  await expect(async () => {
    // Scrolls down only, 500 pixels per failed try, so a card above the current position is not
    // searched for.
    if (!(await card.count())) await scroller.evaluate((list) => list.scrollBy(0, 500))
    await expect(card).toBeVisible({ timeout: 200 })
  }).toPass({ intervals: [50], timeout: 20_000 })
  return card
}

export const tapOn = async (app: App, name: string, button: string) =>
  (await config(app, name)).getByRole('button', { name: button, exact: true }).click()

export async function openForm(app: App, name: string, button = '提交资料') {
  await tapOn(app, name, button)
  await expect(app.text('1、基础信息')).toBeVisible()
}

/**
 * The exact label keeps 开户银行 apart from 开户银行支行.
 */
export const row = (app: App, label: string) =>
  app.screen.locator('.qmv-form-input').filter({ has: app.page.getByText(label, { exact: true }) })

export const input = (app: App, label: string) => row(app, label).getByRole('textbox')

export const complaints = (app: App) => app.screen.getByRole('alert')

export async function pick(app: App, label: string, choice: string) {
  await row(app, label).getByRole('button').click()
  await app.dialog.getByRole('option', { name: new RegExp(`^${choice}`) }).click()
  await app.answer('确定')
}

export async function pickRegion(app: App, label: string, ...path: string[]) {
  await row(app, label).getByRole('button').click()
  for (const name of path) await app.dialog.getByRole('menuitemradio', { name, exact: true }).last().click()
  // The joined path, such as 广东省/中山市, shows that the choice has reached the form.
  await expect(row(app, label)).toContainText(path.join('/'))
}

export async function pickBank(app: App, name: string) {
  await row(app, '开户银行').getByRole('button').click()
  await app.dialog.getByText(name, { exact: true }).click()
  await app.answer('确定')
}

export async function attach(app: App, ...tiles: string[]) {
  const photo = await picture(app, 'photo.png', 160, 100)
  for (const tile of tiles) {
    await choose(app, app.button(tile), [photo])
    await expect(app.button(tile)).toBeHidden()
  }
}

export async function fill(app: App, texts: Record<string, string>) {
  for (const [label, text] of Object.entries(texts)) await input(app, label).fill(text)
}

/** Valid from today, for good. */
export async function pickValidity(app: App) {
  await row(app, '身份证有效期开始时间').getByRole('button').click()
  await app.answer('确定')
  await pick(app, '身份证有效期结束时间', '长期')
}

export async function next(app: App, heading: string) {
  // Fits any step, as in "(2/5) 下一步". If the form refuses to go on, the wait for the heading
  // fails.
  await app.tap(/^\(\d\/\d\) 下一[步页]$/)
  await expect(app.text(heading)).toBeVisible()
}

export async function saveForLater(app: App) {
  await app.tap('临时保存')
  await app.expectToast('资料保存成功')
}

export async function leave(app: App) {
  await app.tap('返回')
  await app.answer('确认退出')
  await app.expectTitle('服务商进件')
}
