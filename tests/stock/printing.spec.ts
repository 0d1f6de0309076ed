/*
 * Drives the picking screen through its simulated printer and reads what comes out as articles in
 * the printer's dialog. Both tests reach the print dialog through startWith, and printOn then
 * picks the printer whose width matches the paper. One test prints separate lists and then a
 * summary over the same connection; the other loses the printer midway and prints again.
 */
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import { PICKING, tickDoors } from './pickingWalk'

const PRINT_TIME = { timeout: 20_000 }

const slips = (app: App) => app.screen.getByRole('dialog', { name: '模拟打印机' }).getByRole('article')

async function startWith(app: App, ...codes: string[]) {
  test.slow()
  await app.startOn(PICKING)
  await app.tab('已生成').click()
  for (const code of codes) await tickDoors(app, code)
  await app.tap('打印')
}

async function printOn(app: App, width: string) {
  await app.answer('确定')
  await app.dialog.getByRole('option', { name: `模拟打印机 ${width}` }).click()
  await app.answer('确定')
}

test('each list is printed in columns, and a summary follows on the printer that is still connected', async ({
  app,
}) => {
  await startWith(app, 'QM2000002', 'QM2000006')
  await app.answer('确定')
  await expect(app.dialog.getByRole('alert')).toHaveText('请选择打印纸张宽度')
  await expectHandy(app)
  await app.dialog.getByText('每个备货单独立打印').click()
  await app.dialog.getByText('58mm', { exact: true }).click()
  await printOn(app, '58mm')
  await expect(app.toast).toHaveText('打印完成', PRINT_TIME)
  // An array in toHaveText also fixes the number and order of the slips: a half cut ends the
  // first, and the full cut ends the last.
  await expect(slips(app)).toHaveText([/货柜编码：QM2000002.*补货商品.*半切$/, /货柜编码：QM2000006.*撤货商品.*全切$/])
  const edges = await slips(app)
    .locator('p', { hasText: /\*\d+$|数量$/ })
    .evaluateAll((rows) => rows.map((row) => Math.round(row.lastElementChild?.getBoundingClientRect().right ?? 0)))
  // With no rows, Math.max() - Math.min() is -Infinity and would pass the next check, so enough
  // edges must have been measured first.
  expect(edges.length).toBeGreaterThan(10)
  expect(Math.max(...edges) - Math.min(...edges)).toBeLessThanOrEqual(1)

  await app.answer('关闭')
  await app.tap('打印')
  for (const name of ['按商品汇总打印', '58mm']) await expect(app.dialog.getByRole('radio', { name })).toBeChecked()
  // One confirmation is enough here, without printOn, because the printer is still connected.
  await app.answer('确定')
  await expect(slips(app)).toHaveText([/汇总备货单.*汇总补货商品.*汇总货柜.*全切$/], PRINT_TIME)
})

test('a printer lost midway is reported, and the next print looks for it anew', async ({ app, page }) => {
  await startWith(app, 'QM2000002')
  await app.dialog.getByText('80mm', { exact: true }).click()
  await printOn(app, '80mm')
  await expect(slips(app)).toContainText('打印人', PRINT_TIME)
  await page.evaluate(() => dispatchEvent(new Event('printer-lost')))
  await app.expectToast('打印异常，请重试')
  await expect(slips(app)).not.toContainText('全切')

  await app.answer('关闭')
  await app.tap('打印')
  await printOn(app, '80mm')
  await expect(app.toast).toHaveText('打印完成', PRINT_TIME)
  await expect(slips(app)).toHaveText([/全切$/])
})
