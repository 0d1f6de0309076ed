import { resume } from '../session'
import { type App, expect, PASSWORD } from '../walk'
import { cents, ofPhone, startAtOrders } from './orderWalk'

/** Both have paid for two at 5.00, one at 3.00, two at 6.50 and something unknown. */
export const COMPLAINING = ofPhone('13900000004')
export const AT_WEIGHING_CABINET = ofPhone('13900000005')

export const AMENDMENT = /orderAdjustV2|updateSplit/

export async function beginAmending(app: App) {
  await app.tap('修正订单')
  await app.expectTitle('修正订单')
}

/** On the amendment page of that order, as the administrator. */
export async function startAmending(app: App, isWanted = COMPLAINING) {
  const open = await startAtOrders(app)
  await open('saleOrder', isWanted)
  await beginAmending(app)
}

/** Goes on in the same world as the merchant's manager, who has not all rights. */
export async function becomeManager({ page, screen }: App) {
  const mobile = await page.evaluate(() => JSON.parse(localStorage.username))
  await resume(page, ['/pages/my/my'], `150${mobile.slice(3)}`, PASSWORD)
  await expect(screen).toBeVisible()
}

/** A goods row, by its place or a piece of its name. */
export function lineOf(app: App, which: number | string) {
  const rows = app.screen.getByRole('article')
  const row = typeof which === 'number' ? rows.nth(which) : rows.filter({ hasText: which })
  const tap = (name: string) => row.getByRole('button', { name, exact: true }).click()
  const field = row.getByRole('textbox')
  return {
    row,
    tap,
    field,
    expectText: (text: string | RegExp) => expect(row.getByRole('status')).toHaveText(text, { useInnerText: true }),
    async enter(text: string) {
      await field.fill(text)
      await field.blur()
    },
  }
}

export const removeUnknown = (app: App) => lineOf(app, '未知商品').tap('移除')

export async function addGoods(app: App, tab: string, name: string) {
  await app.tap('添加商品')
  await app.tab(tab).click()
  await app.search(name, app.field('商品名称'))
  await expect(app.screen.getByRole('checkbox')).toHaveCount(2)
  await app.screen.getByRole('heading', { name }).click()
  await app.tap('确认添加')
}

export async function submit(app: App) {
  await app.field('请输入备注').fill('看过视频')
  await app.tap('确定')
}

export async function expectDetail(app: App, due: number) {
  await app.expectTitle('订单详情')
  await expect.poll(() => cents(app, '应收金额')).toBe(due)
}
