/*
 * Follows cabinets on their way to another organization or merchant, from the list as a batch and
 * from the detail one at a time. The path runs through a work-order check, the choice of a target
 * and, for a merchant, a question about the goods and a check of the pay configuration. Every test
 * that expects or forbids a move records the requests matching MOVE, so a refused or abandoned one
 * shows as an empty array. The last test answers MOVE itself to play a batch that failed.
 */
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import { card, openCabinets, search, startOnDetail } from './cabinetWalk'

const MOVE = /changeOrganization$/

/**
 * The code is matched anywhere in the row's name, so a bare QM finds all listed cabinets.
 */
const row = (app: App, code: string) => app.screen.getByRole('checkbox', { name: new RegExp(code) })
/**
 * Anchored at the end, because the label may have something in front of the name.
 */
const choose = (app: App, target: string) => app.tap(new RegExp(`${target}$`))

test('cabinets of two pages move to a merchant with their goods, once the one that a work order holds is left out', async ({
  app,
  page,
}) => {
  const moves = app.sentTo(MOVE)
  await openCabinets(app, 2, '云栖智售总部')
  await app.tap('更换组织')
  await expect(app.button('下一步,选择组织')).toBeDisabled()
  await row(app, 'QM1211001').click()
  await row(app, 'QM1211004').click()
  await expectHandy(app)
  // Each pass scrolls a little further and counts at once without waiting, so the scrolling is
  // repeated until the row of the later page has been loaded.
  await expect(async () => {
    await app.screen.locator('.qmv-scroll-view').evaluate((list) => list.scrollBy(0, 400))
    expect(await row(app, 'QM1211029').count()).toBe(1)
  }).toPass({ intervals: [100] })
  await row(app, 'QM1211029').click()
  await app.tap('下一步,选择组织')
  // One heading and one cabinet: of the three chosen, just the one with an unpaid work order is
  // listed.
  await expect(app.dialog.getByRole('row')).toHaveText([/货柜编码/, /QM1211004.*工单待支付/])
  await app.answer('确定')

  await app.field('货柜名称').fill('云帆科技园1楼')
  await app.field('所属商户').click()
  await page.getByRole('option', { name: '西湖便利' }).click()
  await app.tap('搜索')
  await expect(row(app, 'QM')).toHaveCount(2)
  // The search shows two rows, yet all three stay chosen, including the one that is filtered out.
  await expect(app.text('已选择3台')).toBeVisible()
  await row(app, 'QM1211004').uncheck()
  await app.tap('下一步,选择组织')
  // Going back and forward again must not lose the choice, as the ids sent at the end show.
  await app.tap('上一步')
  await app.tap('下一步,选择组织')

  await choose(app, '滨江鲜食')
  await app.field('请输入组织或商户名称').fill('华东')
  await app.tap('搜索')
  // The merchant was chosen before this search and is no longer listed; the move must still go to
  // it.
  await expect(app.text('滨江鲜食')).toBeHidden()
  await app.tap('确定')
  await app.dialog.getByRole('radio', { name: '是' }).click()
  await app.answer('确定')
  await app.expectToast('更换成功！')
  // The unticked 1211004 is missing, and the answer about the goods goes along as isSyncSku.
  expect(moves).toEqual([{ organizationId: 1220, machineId: [1211001, 1211029], isSyncSku: true }])

  await search(app, 'QM1211029')
  await card(app, 'QM1211029').click()
  await app.tap('展开全部')
  await expect(app.text('滨江鲜食')).toBeVisible()
})

test('from the detail a cabinet moves to an organization, and the detail shows its new owner', async ({ app }) => {
  const moves = app.sentTo(MOVE)
  await startOnDetail(app, 1211026, 2, '云栖智售总部')
  await app.tap('展开全部')
  await app.tap('更换组织')
  await choose(app, '华东大区')
  await expect(app.button('上一步')).toBeHidden()
  await app.tap('确定')
  await expect(app.dialog).toContainText(/更换组织\s*货柜总数：1/)
  await app.answer('我知道了')
  await app.expectTitle('QM1211026货柜详情')
  await expect(app.text('华东大区')).toBeVisible()
  // An organization is not asked about the goods, so there is no isSyncSku, and toEqual would
  // reject one. The id is a string here, whereas the batch sends numbers.
  expect(moves).toEqual([{ organizationId: 1210, machineId: ['1211026'] }])
})

test('nothing moves to a merchant whose pay configuration is missing, foreign or unchecked', async ({ app, page }) => {
  const moves = app.sentTo(MOVE)
  await startOnDetail(app, 700001, 2, '青禾零售总部')
  await app.tap('更换组织')
  await choose(app, '青禾社区店')
  await expectHandy(app)
  await app.tap('确定')
  await app.dialog.getByRole('radio', { name: '是' }).click()
  await app.answer('确定')
  await expect(app.dialog).toContainText('该商户无支付配置，不允许操作；')
  await expect(app.toast).toBeHidden()
  await app.answer('知道了')
  await expect(app.dialog).toBeHidden()

  await choose(app, '青禾校园店')
  await app.tap('确定')
  await app.answer('确定')
  await expect(app.dialog).toContainText(/切换失败.*1\s*QM0700001/)
  await expectHandy(app)
  await app.answer('确定')
  // The answer was given once, for the first merchant, and has to outlast both refusals.
  await expect(app.dialog.getByRole('radio', { name: '是' })).toBeChecked()

  // Now the check itself fails. That must stop the move just as a bad result does.
  await page.route(/CheckPayInfo/, (route) => route.fulfill({ json: { code: 201, message: '未能核查' } }))
  await app.answer('确定')
  await app.expectToast('未能核查')
  expect(moves).toEqual([])
})

test('a sheet that is put away during its check moves nothing', async ({ app, page }) => {
  const moves = app.sentTo(MOVE)
  await startOnDetail(app, 1211001, 2, '云栖智售总部')
  await app.tap('更换组织')
  await choose(app, '滨江鲜食')
  await app.tap('确定')
  await app.dialog.getByRole('radio', { name: '是' }).click()
  // The tap is handed to hold as the action that sends the check, so the reply is still
  // outstanding when the sheet is put away.
  const release = await app.hold(/CheckPayInfo/, () => app.answer('确定'))
  // While a page reads its title bar stays free, and there the sheet's shade takes the tap.
  await page.touchscreen.tap(24, 22)
  await expect(app.dialog).toBeHidden()
  // The reply is still held here, so the overlay has to go because the sheet was closed.
  await expect(page.locator('.loading-overlay')).toBeHidden()
  const answered = page.waitForResponse(/CheckPayInfo/)
  release()
  await answered
  // If the late reply had led on to another page, one step back would not end on the detail.
  await app.tap('返回')
  await app.expectTitle('QM1211001货柜详情')
  expect(moves).toEqual([])
})

test('a batch that did not come about is not told as a move', async ({ app, page }) => {
  // Status and code both report success; operateSuccess alone says that the batch failed, so the
  // page must read it.
  const data = { hasAvMachine: true, operateSuccess: false, machineNum: 1 }
  await page.route(MOVE, (route) => route.fulfill({ json: { code: 200, data } }))
  await startOnDetail(app, 1211001, 2, '云栖智售总部')
  await app.tap('更换组织')
  await choose(app, '华东大区')
  await app.tap('确定')
  await expect(app.dialog).toContainText('操作结果未知')
  await app.expectTitle('选择组织')
})
