/*
 * Follows templates through their life: creation, copying, filling, editing, saving and deletion.
 * Goods are gathered in the editor, where changes stay local until a save. The save requests are
 * collected where it matters that one went out or none did, and the detail page then shows what
 * was stored.
 */
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import {
  detailOf,
  EXCLUSIVE,
  goodsRows,
  LIST,
  OFFICE,
  openEditor,
  reprice,
  save,
  searchDoors,
  tick,
  tickRow,
} from './templateWalk'

const head = (app: App) => app.screen.getByRole('region', { name: '模版信息' })

async function startCreation(app: App) {
  await app.tap('创建商品模版')
  await app.expectTitle('创建商品模版')
}

test('a template is made, filled from a library and a door, and saved', async ({ app }) => {
  const saves = app.sentTo(/saveOrUpdateTemplateSku$/)
  await app.logIn(1)
  await app.tap('商品模板')
  await expect(app.cards).toHaveCount(3)
  await startCreation(app)
  await app.tap('创建完成')
  await app.expectToast('请输入完整的信息')
  await app.field('请输入商品模版名称').fill('校园夏季')

  // A copy that was thought better of.
  await app.radio('是').click()
  await tick(app, '写字楼常销')
  await app.answer('确认')
  // Going back to 否 drops the copy picked above, so the new template starts empty.
  await app.radio('否').click()
  await app.tap('创建完成')
  await app.expectToast('创建成功！')
  await app.tap(/^校园夏季/)
  await expect(app.text('暂无数据')).toBeVisible()

  await openEditor(app)
  await app.tap('添加商品')
  await app.expectTitle('添加商品')
  await app.field('商品名称').fill('电解质')
  await app.tap('搜索')
  await tick(app, '电解质水')
  await app.tap('确认')
  await app.expectTitle('编辑商品')
  await reprice(app, '电解质水', '0')
  await app.expectToast('商品价格不得低于0')
  // The refused price leaves the dialog open, so the fields are filled again in place.
  await app.dialog.getByLabel('零售价:').fill('7')
  await app.dialog.getByLabel('容量:').fill('6')
  // Leaving the field has turned 7 into 7.00.
  await expect(app.dialog.getByLabel('零售价:')).toHaveValue('7.00')
  await app.answer('确定')
  await tickRow(app, '电解质水').getByRole('button', { name: '¥7.00' }).click()
  // Typed over and erased again, the capacity is still the 6 that is read after the save.
  await app.type(app.dialog.getByLabel('容量:'), '9')
  await app.erase(app.dialog.getByLabel('容量:'))
  await app.answer('确定')

  await app.tap('导入货柜商品')
  await app.expectTitle('导入货柜商品')
  await tick(app, 'QM2000001(2门)')
  // This search hides the ticked door and drops its tick, which is why 确认 then asks for a choice.
  await searchDoors(app, '2000002')
  await expect(tickRow(app, '货柜编码')).toHaveCount(1)
  await app.tap('确认')
  await app.expectToast('请选择要导入的货柜!')
  await app.tap(/^商品数量/)
  await app.expectTitle('已上架商品')
  await expect(goodsRows(app).first()).toBeVisible()
  // Read from the door's own page, so the order expected below is the door's, followed by the
  // goods the template already had.
  const atDoor = await goodsRows(app).locator('h3').allTextContents()
  await app.page.goBack()
  await tick(app, 'QM2000002')
  await app.tap('确认')
  await expect(app.dialog).toContainText('价格、容量、')
  await app.answer('确定')
  await expect(goodsRows(app).locator('h3')).toHaveText([...atDoor, '劲浪电解质水500ml'])

  await save(app, '保存')
  await app.expectToast('保存成功！')
  await app.expectTitle('商品模版详情')
  await expect(goodsRows(app)).toHaveCount(atDoor.length + 1)
  await expect(goodsRows(app).last()).toContainText(/容量: 6.*¥7.00/)
  expect(saves).toHaveLength(1)
})

test('a copy is renamed, given a threshold and deleted', async ({ app }) => {
  await app.startOn(LIST)
  await startCreation(app)
  await app.field('请输入商品模版名称').fill('二期')
  await app.radio('是').click()
  // Closes the choice without a pick; copying stays on, and creation is refused.
  await app.answer('关闭')
  await app.tap('创建完成')
  await app.expectToast('请选择要复制的商品模版')
  await expectHandy(app)
  await app.tap('点击选择商品模版')
  await tick(app, '写字楼常销')
  await app.answer('确认')
  await app.tap('创建完成')

  await app.tap(/^二期/)
  await expect(goodsRows(app)).toHaveCount(8)
  await app.tap('阈值修改')
  await expect(app.dialog.getByRole('slider')).toHaveValue('20')
  // Playwright clicks the middle of the slider, which moves the threshold from 20 to 50.
  await app.dialog.getByRole('slider').click()
  await app.answer('确定')
  await expect(head(app)).toContainText('库存＜货柜容量的50%时，货柜缺货')

  await app.tap('编辑')
  await app.dialog.getByLabel('名称:').clear()
  // An empty name is refused with the dialog open, so the next `fill` goes into the same field.
  await app.answer('确定')
  await app.expectToast('请输入完整的信息！')
  await app.dialog.getByLabel('名称:').fill('写字楼二期')
  await app.answer('确定')
  await expect(head(app)).toContainText('写字楼二期')
  await app.page.goBack()

  await app.cards.filter({ hasText: '写字楼二期' }).getByRole('button', { name: '删除' }).click()
  await expect(app.dialog).toContainText('确定要删除写字楼二期商品模版吗？')
  await app.answer('确定')
  await expect(app.cards).toHaveText([/写字楼常销/, /节日促销/, /汽水试销/])
})

test('edits made under a search stay, outlive a failed save, and are not left unasked', async ({ app, page }) => {
  await app.startOn(detailOf(OFFICE))
  await openEditor(app)
  await app.field('商品名称').fill('咖啡')
  await app.tap('搜索')
  await reprice(app, '拿铁咖啡', '7.5')
  await expect(goodsRows(app)).toHaveText([/¥7.50/])
  await app.field('商品名称').fill('薯片')
  await app.tap('搜索')
  await tick(app, '薯片')
  await app.tap('移除商品')
  await app.answer('确定')
  // Removal clears the search, so the goods that are left are all in sight, 7 of 8.
  await expect(goodsRows(app)).toHaveCount(7)
  await expect(app.field('商品名称')).toBeEmpty()

  await page.goBack()
  await expect(app.dialog).toContainText('退出编辑将不会保留修改后的商品信息。')
  await app.answer('取消')
  // Cut off without a reply, the save may or may not have been carried out, hence the unknown
  // result. The edits stay, and with `times: 1` the next save goes through.
  await page.route(/saveOrUpdateTemplateSku$/, (route) => route.abort(), { times: 1 })
  await save(app, '保存')
  await expect(app.dialog).toContainText('操作结果未知')
  await app.answer('确定')
  await expect(goodsRows(app)).toHaveCount(7)
  await save(app, '保存')
  await app.expectTitle('商品模版详情')
  await expect(goodsRows(app)).toHaveCount(7)
  await expect(goodsRows(app).filter({ hasText: '拿铁咖啡' })).toContainText('¥7.50')
})

test('exclusive goods are neither saved nor applied', async ({ app }) => {
  const saves = app.sentTo(/saveOrUpdateTemplateSku$/)
  await app.startOn(detailOf(EXCLUSIVE))
  await app.tab('应用货柜').click()
  await app.tap('添加货柜')
  // Found on the way to the list of doors, before one can be picked.
  await expect(app.dialog).toContainText(/存在互斥商品.*经典可乐.*柠檬汽水/)
  await app.answer('确定')
  await app.tab('商品详情').click()
  await openEditor(app)
  await save(app, '保存')
  await expect(app.dialog).toContainText('存在互斥商品')
  // The editor stops the save before any request.
  expect(saves).toEqual([])
})
