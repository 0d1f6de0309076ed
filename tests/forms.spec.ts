/*
 * Drives two sections of the gallery as a user would, a form and a list of rows to tick. Both
 * tests end on a toast that spells out what was handed over, so that one text proves the cleaning,
 * picking and counting done before it.
 */
import { expect, test } from './walk'

test('a form shows its first error wherever it stands, cleans numbers and takes picks', async ({ app, page }) => {
  await app.openGallery('校验')
  await page.setViewportSize({ width: 360, height: 440 })
  const price = app.screen.getByLabel('零售价')
  // The price has to be out of sight first, or finding it in view after 提交 would prove nothing.
  await app.screen.locator('.page-body').evaluate((body) => body.scrollTo(0, body.scrollHeight))
  await expect(price).not.toBeInViewport()
  await app.tap('提交')
  await expect(app.screen.getByRole('alert')).toHaveText(['请输入价格', '请选择分类'])
  await expect(price).toBeInViewport()
  await page.setViewportSize({ width: 360, height: 780 })

  // Typed key by key, since the lone point must already bring up the range error.
  await price.pressSequentially('.')
  await expect(app.text('商品价格区间为0.01元～9999元')).toBeVisible()
  await price.pressSequentially('5元')
  await expect(price).toHaveValue('0.5')
  await app.screen.getByLabel('容量').fill('12.5件')

  // One leaf has the code of its parent, the other an empty list of children.
  for (const [field, names] of [
    ['请选择分类', ['饮料', '其他饮料']],
    ['请选择分类 饮料/其他饮料', ['茶']],
  ] as const) {
    await app.tap(field)
    for (const name of names) await app.dialog.getByRole('menuitemradio', { name, exact: true }).click()
    await expect(app.dialog).toBeHidden()
  }
  await app.tap('请设置')
  await app.answer('02时')
  await app.answer('01分')
  await app.answer('确认')
  await app.tap('提交')
  await app.expectToast('0.50 / 12 / 11 / 02:01')
})

test('a row is ticked by a tap anywhere but on its own controls, and a refused tick shows none', async ({ app }) => {
  await app.openGallery('勾选')
  const row = (name: string) => app.screen.locator('.qmv-tick-row', { hasText: name })
  await row('乌龙茶').getByRole('heading').tap()
  await row('乌龙茶').getByLabel('增加').tap()
  await row('矿泉水').getByRole('button', { name: '查看图片' }).tap()
  await app.expectToast('矿泉水 550ml')
  // With force the tap is sent even if the row counts as disabled. The count of 1 then shows that
  // neither this row nor the two buttons ticked anything.
  await row('已停用').tap({ force: true })
  await expect(app.text('已选择1件')).toBeVisible()

  await row('矿泉水').getByRole('checkbox').tap()
  await app.field('商品名称').fill('饼干')
  await row('饼干').getByRole('checkbox').tap()
  await app.expectToast('最多可勾选2条')
  await expect(row('饼干').getByRole('checkbox')).not.toBeChecked()
  await app.tap('确认添加')
  await app.expectToast('乌龙茶 500ml×2、矿泉水 550ml×1')
})
