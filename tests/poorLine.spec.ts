import { tick } from './accountWalk'
import { detailOf, row } from './libraryWalk'
import { LIST } from './templateWalk'
import { expect, test } from './walk'

const UNKNOWN = '操作结果未知，请核实后再试'

test('whoever goes back during a check has neither the write nor the question that would follow it', async ({
  app,
}) => {
  const LIBRARY = detailOf(120002)
  await app.startOn(['/pages/my/my', '/pages/goodsLibrary/goodsLibrary', LIBRARY], 2, '云栖智售总部')
  const deleted = app.sentTo(/delSku(GroupToOrganization|ToGroup)App$/)

  await app.tab('关联组织').click()
  await tick(app, '滨江鲜食').click()
  await app.tap('移除组织')
  let release = await app.hold(/delSkuGroupToOrganizationCheckoutApp/)
  await app.answer('确定')
  await app.page.goBack()
  // The list can be used at once, although the reply is still out.
  await app.tap(/^云栖智售总部精选/)
  await app.expectTitle('商品库详情')
  release()
  await app.tab('关联组织').click()
  await expect(row(app, '滨江鲜食')).toBeVisible()

  await app.tab('商品详情').click()
  await tick(app, '天然矿泉水').click()
  release = await app.hold(/getDownOrganizationToSkuApp/)
  await app.tap('移除商品')
  await app.page.goBack()
  const answered = app.page.waitForResponse(/getDownOrganizationToSkuApp/)
  release()
  await answered
  await app.expectTitle('商品库')
  await expect(app.dialog).toBeHidden()
  expect(deleted).toEqual([])
})

test('a template whose reply was lost is found in the list, and not made a second time unasked', async ({ app }) => {
  await app.startOn(LIST)
  const sent = app.sentTo(/createTemplate$/)
  const create = async (name: string) => {
    await app.tap('创建商品模版')
    await app.field('请输入商品模版名称').fill(name)
    await app.loseReply(/createTemplate$/)
    await app.tap('创建完成')
    await expect(app.dialog).toContainText(UNKNOWN)
  }

  await create('夏季饮料')
  await app.answer('去核实')
  await expect(app.screen.getByRole('article')).toHaveCount(4)
  await expect(app.text('夏季饮料')).toBeVisible()

  await create('冬季饮料')
  await app.answer('留在本页')
  await app.field('请输入商品模版名称').fill('冬季热饮')
  await app.tap('创建完成')
  await expect(app.dialog).toContainText('可能已经成功')
  await app.answer('取消')
  await expect(app.field('请输入商品模版名称')).toHaveValue('冬季热饮')
  expect(sent).toHaveLength(2)
})
