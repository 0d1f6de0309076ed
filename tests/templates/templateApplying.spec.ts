/*
 * Applies templates to doors and follows the repair dialog that opens when goods or doors break a
 * rule. The tests start from the editor, from a template's list of doors and from a door that
 * imports. A failed check opens the dialog before anything is applied; goods are repriced or taken
 * out and doors dropped until the rest passes. The bodies of the apply calls are collected from
 * the start, to prove what went out and what didn't.
 */
import { expectHandy } from '../handy'
import { shelvesOf } from '../shelves/shelfWalk'
import { type App, expect, test } from '../walk'
import {
  detailOf,
  FESTIVAL,
  goodsRows,
  OFFICE,
  openEditor,
  reprice,
  save,
  searchDoors,
  tick,
  tickRow,
} from './templateWalk'

const FAILED = '部分商品不符合商品运营策略，上架失败！'

const failures = (app: App) => app.dialog.getByRole('listitem')
/**
 * Removes the first failure in sight, a door or goods depending on the open tab.
 */
const takeOut = (app: App) => failures(app).first().getByRole('button', { name: '移除' }).click()

/**
 * Without doors it only presses on, with whatever is still ticked on the page.
 */
async function applyTo(app: App, ...doors: string[]) {
  await app.expectTitle('添加货柜')
  for (const door of doors) {
    // The search gets the bare code: `QM2000001(2门)` is looked for as `QM2000001`, then ticked by
    // its full text, which tells one door of the cabinet from the other.
    await searchDoors(app, door.replace(/\(.*/, ''))
    await tick(app, door)
  }
  await app.tap('确认')
  await app.answer('确定')
}

test('each kind of failure is repaired, and the doors that are left sell the template', async ({ app, page }) => {
  const applied = app.sentTo(/applySkuTemplateToMachine$/)
  await app.startOn(detailOf(FESTIVAL))
  await openEditor(app)
  await reprice(app, '拿铁咖啡', '7.2')
  await save(app, '保存并应用')
  await applyTo(app, 'QM2000001(2门)', 'QM2000002', 'QM2000003(2门)', 'QM2000011')
  await app.expectToast(FAILED)

  await expect(failures(app)).toHaveText([/QM2000003·2门 \| .*品牌可上架数：云涧≤2；半山叶≤3/])
  await takeOut(app)

  await app.tab('原因4').click()
  await app.tap('查看商品详情')
  await expect(failures(app)).toHaveText([/QM2000011 \| .*原味薯片/])
  await takeOut(app)

  await app.tab('原因2').click()
  await expect(failures(app)).toHaveText([/矿泉水.*售价须为2.00元-QM2000001.2门；QM2000002$/])
  await expect(app.dialog).toContainText('共1项')
  // Just over the highest price: 10000 is turned down against 9999, and the dialog stays open for
  // the next try.
  await app.field('价格').fill('10000')
  await app.answer('确认')
  await app.expectToast('商品价格区间为0.01元～9999元')
  await app.field('价格').fill('2')
  await app.answer('确认')

  // The goods that its library has dropped was left alone, so it alone fails again.
  await app.expectToast(FAILED)
  // With one kind of failure left there are no tabs.
  await expect(app.dialog.getByRole('tab')).toHaveCount(0)
  await expect(failures(app)).toHaveText([/纯牛奶/])
  await takeOut(app)
  await app.answer('确认')
  await app.expectToast('操作成功！')
  await app.expectTitle('商品模版详情')
  await expect(goodsRows(app)).toHaveCount(17)
  // The failed attempts before it never got as far as this request.
  expect(applied).toHaveLength(1)

  await app.tab('应用货柜').click()
  // Of the four doors, the two that were taken out during the repair are missing.
  await expect(tickRow(app, '货柜编码')).toHaveText([/QM2000001\(2门\)/, /QM2000002/])
  await page.goto(`/#${shelvesOf(2)}`)
  await expect(goodsRows(app)).toHaveCount(17)
  await expect(goodsRows(app).filter({ hasText: '矿泉水' })).toContainText('2.00')
  await expect(goodsRows(app).filter({ hasText: '拿铁咖啡' })).toContainText('7.20')
})

test('repairs are undone neither by a second "确认" nor by the editor below', async ({ app, page }) => {
  const saves = app.sentTo(/saveOrUpdateTemplateSku$/)
  const applied = app.sentTo(/applySkuTemplateToMachine$/)
  await app.startOn(detailOf(FESTIVAL))
  await openEditor(app)
  await save(app, '保存并应用')
  await applyTo(app, 'QM2000011')
  await app.field('价格').fill('2')
  await app.answer('确认')
  await expect(app.dialog.getByRole('tab')).toHaveCount(2)
  await app.answer('关闭')

  // QM2000011 is still ticked, so it is checked again, now with the repaired price.
  await applyTo(app)
  await expect(app.dialog.getByRole('tab')).toHaveCount(2)
  // One save from the editor and one for the repair; the second 确认 adds none.
  expect(saves).toHaveLength(2)

  // With its only cabinet out, the repair is saved and nothing is applied.
  await takeOut(app)
  await app.tab('原因2').click()
  await takeOut(app)
  await app.answer('确认')
  await app.expectToast('请选择要添加的货柜!')
  expect(applied).toEqual([])

  await page.goBack()
  // The editor was opened before the repair, yet it shows the repaired goods, so it holds no old
  // price to bring back.
  await expect(goodsRows(app)).toHaveCount(17)
  await expect(tickRow(app, '矿泉水')).toContainText('¥2.00')
  await page.goBack()
  await app.answer('确定')
  await app.expectTitle('商品模版详情')
  await expect(goodsRows(app)).toHaveCount(17)
})

test('doors are added to a template as it is, and removed from it', async ({ app }) => {
  const applied = app.sentTo(/applySkuTemplateToMachine$/)
  await app.startOn(detailOf(OFFICE))
  await app.tab('应用货柜').click()
  await expect(tickRow(app, '货柜编码')).toHaveCount(2)
  await app.tap('添加货柜')
  await app.expectTitle('添加货柜')
  await app.tap('确认')
  await app.expectToast('请选择要添加的货柜!')

  // The snacks are outside this cabinet's scope. Without it nothing is left to repair.
  await applyTo(app, 'QM2000011', 'QM2000004')
  await takeOut(app)
  await expect(app.dialog).toBeHidden()
  // Taking the cabinet out of the dialog unticks it on the page as well.
  await expect(app.text('已选择1件')).toBeVisible()
  await expectHandy(app)
  await app.tap('确认')
  await app.dialog.getByRole('radiogroup', { name: '价格' }).getByText('否').click()
  await app.answer('确定')
  await expect(app.dialog).toContainText('批量上架提示')
  await app.answer('知道了')
  const machineList = [{ machineId: 2000004, machineCode: 'QM2000004', doorNum: 'DEFAULT_DOOR' }]
  // Only the price was turned off; the other two choices are on unless touched. The exact match
  // also shows that a single request went out, for the one cabinet left.
  expect(applied).toEqual([
    { templateId: '1', version: 1, machineList, stockThreshold: true, price: false, capacity: true },
  ])

  await app.expectTitle('商品模版详情')
  await tick(app, 'QM2000004')
  // The tick made before this search survives it: the question below names both doors.
  await searchDoors(app, '2000001')
  await tick(app, 'QM2000001(2门)')
  await app.tap('移除货柜')
  await expect(app.dialog).toContainText(/确定要删除云帆科技园.*\(1门\),星澜大厦.*\(2门\)货柜吗？/)
  await app.answer('确定')
  await searchDoors(app, '')
  await expect(tickRow(app, '货柜编码')).toHaveText([/QM2000001\(1门\)/])
})

test('a door imports a template once both checks have passed', async ({ app, page }) => {
  const applied = app.sentTo(/applySkuTemplateToMachine$/)
  await app.startOn(shelvesOf(2))
  await app.tap('导入模板')
  await app.expectTitle('商品模版')
  await app.tap('确认')
  await app.expectToast('请选择要导入的模版！')
  await tickRow(app, '写字楼常销').getByRole('button', { name: '查看详情' }).click()
  await expect(goodsRows(app)).toHaveCount(8)
  await expect(app.button(/编辑|阈值修改/)).toHaveCount(0)
  await page.goBack()

  // This pick fails on exclusive goods, the next one on a price strategy; neither leads to a
  // request.
  await tick(app, '汽水试销')
  await app.tap('确认')
  await expect(app.dialog).toContainText('存在互斥商品')
  await app.answer('确定')
  await tick(app, '节日促销')
  await app.tap('确认')
  await app.answer('确定')
  await app.answer('查看策略详情')
  await expect(app.screen).toContainText('饮料限价')
  await page.goBack()
  expect(applied).toEqual([])

  // The pick outlives a search that hides it.
  await tick(app, '写字楼常销')
  await app.field('商品模版名称').fill('节日')
  await app.tap('搜索')
  await expect(tickRow(app, '写字楼常销')).toBeHidden()
  await app.tap('确认')
  await app.answer('确定')
  await app.expectToast('指令下发成功！')
  await expect(goodsRows(app)).toHaveCount(8)
  await expect(app.screen).toContainText('20%时')
})

test('where stock is judged by sales, no capacity is shown, asked for or sent', async ({ app, page }) => {
  const applied = app.sentTo(/applySkuTemplateToMachine$/)
  // Changes one field of the real reply, so the rest of the template stays as seeded.
  await page.route(/getTemplateInfoById/, async (route) => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, modelType: 'SALES_VOLUME' } } })
  })
  await app.startOn(detailOf(OFFICE))
  await expect(app.screen).toContainText(/库存＜补货后库存20%时.*矿泉水/)
  await expect(app.screen).not.toContainText('容量')
  await app.tab('应用货柜').click()
  await app.tap('添加货柜')
  await applyTo(app, 'QM2000002')
  await app.answer('知道了')
  expect(applied).toMatchObject([{ stockThreshold: true, price: true }])
  // `toMatchObject` lets extra keys pass, so the absence needs a check of its own.
  expect(applied[0]).not.toHaveProperty('capacity')
})
