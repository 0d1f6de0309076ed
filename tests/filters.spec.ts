/*
 * Drives a row of filters, the sheet behind it and the date dialog, on a gallery page whose
 * `output` element prints the values in force. Every test begins on a newly opened gallery with
 * the clock frozen. The tests change values in a dialog, leave it by 确定 or by going back, and
 * compare the pressed tags with the printed values.
 */
import type { Locator } from '@playwright/test'
import { type App, expect, test } from './walk'

const MERCHANTS = /findOrganizationMerchantByName/
const CABINETS = /getMachineListByMachineKey/

test.beforeEach(async ({ app, page }) => {
  // The date has to stand before the gallery opens, because the expected ranges count from it.
  // Timers still run, so delayed work in the page goes on.
  await page.clock.setFixedTime('2024-04-10T10:00:00+08:00')
  await app.openGallery('筛选', 2, '云栖智售总部')
})

/**
 * A name given as text has to match whole: otherwise '2日' would also find '12日' and '22日'. A
 * pattern ignores `exact`.
 */
const button = (within: Locator, name: string | RegExp) => within.getByRole('button', { name, exact: true })
const row = (app: App) => app.screen.getByRole('region', { name: '筛选行', exact: true })
const inForce = (app: App) => app.screen.locator('output')
const options = (app: App) => app.screen.getByRole('option')
const openSheet = (app: App) => button(row(app), '筛选').click()

async function chooseCabinetAndMerchant(app: App) {
  await app.field('货柜信息').fill('QM12')
  // Waiting for three hits makes sure that the list has arrived before its first entry is taken.
  // The merchant click further down names no entry, so it passes only with a single hit.
  await expect(options(app)).toHaveText([/^QM\d+ \| \S/, /^QM\d+ \| \S/, /^QM\d+ \| \S/])
  await options(app).first().click()
  await app.field('所属商户').fill('滨江')
  await options(app).click()
}

/** Moves a wheel by tapping its way along the rows. */
async function turn(app: App, ...rows: string[]) {
  // A dispatched click skips Playwright's checks for visibility and rest, so a row can be tapped
  // while the wheel hides it or still moves.
  for (const text of rows) await button(app.dialog, text).dispatchEvent('click')
}

test('a sheet that is closed leaves no trace; confirmed, its tags say what is in force', async ({ app, page }) => {
  const change = async () => {
    await openSheet(app)
    await chooseCabinetAndMerchant(app)
    await app.answer('最近7天')
    await app.answer('自动追缴')
    await app.answer('单门柜')
  }
  await change()
  await page.goBack()
  await expect(app.dialog).toBeHidden()
  await openSheet(app)
  await expect(app.pressed(app.dialog)).toHaveText(['今日'])
  await app.answer('确定')
  await expect(inForce(app)).toHaveText('2024-04-10~2024-04-10')

  await change()
  await app.answer('确定')
  await expect(app.pressed(row(app))).toHaveText(['最近7天', '自动追缴', '滨江鲜食'])
  // Seven days include today, hence the 4th to the 10th. The cabinet and the door type are in
  // force without a pressed tag in the row.
  await expect(inForce(app)).toHaveText('2024-04-04~2024-04-10 QM1211001 1220 AUTO_RECOVERY ONE_NUM')

  await app.tap('自动追缴')
  await app.tap('手动支付')
  await app.tap('滨江鲜食')
  await expect(app.pressed(app.dialog.getByRole('region', { name: '扣款方式' }))).toHaveCount(3)
  await expect(app.field('货柜信息')).toHaveValue(/^QM1211001 \| /)
  await app.field('所属商户').clear()
  await app.answer('确定')
  await expect(app.pressed(row(app))).toHaveText(['最近7天', '手动支付'])

  await openSheet(app)
  await app.answer('重置')
  await expect(inForce(app)).toHaveText('2024-04-10~2024-04-10')
})

test('"最近7天" gives way to a range, which is cut to the longest allowed', async ({ app, page }) => {
  await app.tap('今日')
  await app.answer('最近7天')
  await app.answer('开始时间 - 结束时间')
  await expect(button(app.dialog, '确定')).toBeDisabled()
  await app.answer('结束时间')
  await turn(app, '2日')
  await app.answer('确定')
  await app.expectToast('结束日期不能早于开始日期！')

  await app.answer('开始时间 2024-04-10')
  // The end is still 2 April. Going from 31 January to February pulls the day back to the 29th,
  // the month's last in 2024. From there to 2 April is 34 days, so the end is cut to 30 March, the
  // 31st day of the range.
  await turn(app, '1月', '31日', '2月')
  await expect(button(app.dialog, '开始时间 2024-02-29')).toBeVisible()
  await expect(app.dialog.locator('.van-picker-column__item--selected')).toHaveText(['2024年', '2月', '29日'])
  await app.answer('确定')
  await app.expectToast('时间范围不能超过1个月（31天）！')
  await app.answer('确定')
  await expect(inForce(app)).toHaveText('2024-02-29~2024-03-30')

  await app.tap('02.29-03.30')
  await app.answer('2024-02-29 - 2024-03-30')
  await turn(app, '2023年')
  await page.goBack()
  await expect(button(app.dialog, '2024-02-29 - 2024-03-30')).toBeVisible()
  await app.answer('清除日期')
  await app.answer('确定')
  await expect(app.button('日期')).toHaveAttribute('aria-pressed', 'false')
  await expect(inForce(app)).toHaveText('全部')
})

test('a flicked wheel counts, though the other end is tapped before it has come to rest', async ({ app }) => {
  await app.tap('自定义日期')
  const days = app.dialog.locator('.van-picker-column').last()
  // The three events drag the wheel down by 100 pixels in the order written. The click that
  // follows is dispatched, since an ordinary one could wait until things had settled.
  for (const [type, clientY] of Object.entries({ touchstart: 600, touchmove: 700, touchend: 700 }))
    await days.dispatchEvent(type, { touches: [{ identifier: 0, clientX: 320, clientY }] })
  await button(app.dialog, /^结束时间/).dispatchEvent('click')
  await expect(app.dialog.getByRole('button', { name: /时间 / })).toHaveText(['2024-04-01', '2024-04-09'])
})

test('a failed load offers another try, and a late search result is dropped', async ({ app, page }) => {
  await page.route(MERCHANTS, (route) => route.abort(), { times: 1 })
  // Narrowed to one search text, so that the hold doesn't catch the search for QM1220001.
  const slow = new RegExp(`${CABINETS.source}.*QM1211`)
  await openSheet(app)
  await app.answer('加载失败，点击重试')
  await app.field('所属商户').click()
  await expect(options(app)).toHaveText(['西湖便利', '滨江鲜食'])

  const release = await app.hold(slow, () => app.field('货柜信息').fill('QM1211'))
  await app.field('货柜信息').fill('QM1220001')
  await expect(options(app)).toHaveText([/^QM1220001/])
  release()
  // Without this wait the last check could pass before the late reply had been dealt with.
  await expect(page.locator('.loading-overlay')).toHaveCount(0)
  await expect(options(app)).toHaveText([/^QM1220001/])
})

test('a disabled date section and a disabled row take no taps', async ({ app }) => {
  await app.text('全量时间').click()
  await expect(app.button('今日')).toBeDisabled()
  await openSheet(app)
  await expect(
    app.dialog.getByRole('region', { name: '创建日期' }).getByRole('button', { disabled: true }),
  ).toHaveCount(4)
  await app.answer('关闭')

  await app.tap('自动追缴')
  await app.text('全部禁用').click()
  await expect(row(app).getByRole('button', { disabled: true, pressed: false })).toHaveCount(5)
})
