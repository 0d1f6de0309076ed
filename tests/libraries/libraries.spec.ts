/*
 * Walks through the goods libraries: creating, copying, renaming and deleting them, and adding,
 * pricing, tagging and removing their goods. The helpers of libraryWalk find rows, search and
 * change the source library, while app.sentTo collects the bodies of matching calls, so a test can
 * prove what was sent and how often. Such a collector is set up before the pages open. Routes
 * replace a reply only where an empty list, a missing barcode or a lost connection is needed.
 */
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import { changeSource, detailOf, LIST, row, searchGoods } from './libraryWalk'

/**
 * The name of a card is a button on it too, which is why a pattern of the name opens the library.
 */
const onCard = (app: App, name: string, button: string | RegExp) => app.card(name).getByRole('button', { name: button })

async function beginLibrary(app: App, name: string) {
  await app.go('创建商品库')
  await app.field('请输入商品库名称').fill(name)
  await app.field('请输入描述').fill('七月到九月')
}

test('a library is created as a copy, made the default, renamed and deleted', async ({ app }) => {
  await app.logIn(1)
  await app.go('商品库')
  await expect(onCard(app, '平台商品库', '设为默认')).toBeVisible()
  await expect(onCard(app, '平台商品库', '删除')).toBeHidden()

  // A single blank counts as no name, so the form is refused.
  await beginLibrary(app, ' ')
  await app.tap('创建完成')
  await app.expectToast('请输入完整的信息')
  await app.field('请输入商品库名称').fill('夏季饮品')
  await app.screen.getByRole('radio', { name: '是', exact: true }).click()
  await app.answer('确认')
  await app.tap('创建完成')
  await app.expectToast('请选择要复制的商品库')
  await app.tap('点击选择商品库')
  await app.dialog.getByRole('radio', { name: '景区饮品' }).click()
  await app.answer('确认')
  await expectHandy(app)
  await app.go('创建完成', '商品库')

  await onCard(app, '夏季饮品', '设为默认').click()
  await app.answer('确定')
  await expect(onCard(app, '夏季饮品', '取消默认')).toBeVisible()
  // There is one default at a time: the former one offers 设为默认 again.
  await expect(onCard(app, '默认商品库', '设为默认')).toBeVisible()

  await onCard(app, '夏季饮品', /夏季饮品/).click()
  // The goods and its price came along with the copy of 景区饮品.
  await expect(row(app, '天然矿泉水')).toContainText('¥2.50')
  await expect(app.screen.getByRole('tab')).toHaveText(['商品详情'])
  await app.tap('编辑')
  // That name belongs to the library that was copied, so the rename is refused and the dialog
  // stays open for another name.
  await app.field('请输入商品库名称').fill('景区饮品')
  await app.answer('确定')
  await app.expectToast('商品库名称已存在')
  await app.field('请输入商品库名称').fill('盛夏饮品')
  await app.answer('确定')
  await expect(app.screen.getByRole('heading', { name: '盛夏饮品' })).toBeVisible()
  await app.go('返回', '商品库')

  await app.search('盛夏')
  await onCard(app, '盛夏饮品', '删除').click()
  await expect(app.dialog).toContainText('确定要删除盛夏饮品商品库吗？')
  await app.answer('确定')
  await app.expectToast('删除成功！')
  await expect(app.screen.getByRole('article')).toHaveCount(0)
})

test('a new library is made once, and takes goods from two libraries in one go', async ({ app }) => {
  const created = app.sentTo(/addSkuGroupApp/)
  const added = app.sentTo(/addSkuToGroupApp/)
  await app.startOn(LIST)
  await beginLibrary(app, '早餐')
  // Only the first request for source libraries gets an empty list. By then the library exists, so
  // the second tap must go on with it instead of creating another; the single call in created
  // proves that.
  await app.page.route(/selectGroupApp/, (route) => route.fulfill({ json: { code: 200, data: [] } }), { times: 1 })
  await app.tap('完成,去添加商品')
  await app.expectToast('暂无可选择的商品库！')
  await app.go('完成,去添加商品', '添加商品')
  expect(created).toHaveLength(1)

  await app.tap('确认')
  await app.expectToast('请选择要添加的商品')
  await app.tick('天然矿泉水', '无糖苏打水', '饮用纯净水')
  await changeSource(app, '景区饮品')
  // A tick belongs to the goods of one source, so the same goods is not ticked when seen in
  // another library.
  await expect(app.checkbox('天然矿泉水')).not.toBeChecked()
  await app.tick('天然矿泉水')
  // Four ticks make three goods, because the water ticked in 景区饮品 takes the place of the one from
  // 默认商品库.
  await app.tap('已选择3件')
  await expect(app.dialog).toContainText(/矿泉水.*来源：景区饮品.*苏打水.*来源：默认商品库/)
  // Ticking a chosen goods again drops it, which leaves two of the three to be sent.
  await app.tick('饮用纯净水')
  await app.answer('确认')

  await app.expectToast('添加成功！')
  await app.expectTitle('商品库')
  // One call carries both goods, each with the library it was taken from and the price there: 2.5
  // from 200002 and 4 from 200001.
  expect(added).toMatchObject([
    {
      skuBoList: [
        { skuId: 1001, skuGroupId: 200002, price: 2.5 },
        { skuId: 1002, skuGroupId: 200001, price: 4 },
      ],
    },
  ])
  await onCard(app, '早餐', /早餐/).click()
  await expect(app.screen.locator('.qmv-goods-row')).toHaveText([/矿泉水.*¥2\.50/, /苏打水.*¥4\.00/])
})

test('a goods refused for its price is named, and the library shows the one that it took', async ({ app }) => {
  await app.startOn(detailOf(200002))
  await app.go('添加商品')
  await app.go('切换商品库')
  await expect(app.screen.getByRole('radio')).toHaveCount(2)
  // This opens the library for a look. Going back must find 默认商品库 still chosen, as looking is not
  // choosing.
  await row(app, '平台商品库').getByRole('button').click()
  await expect(app.screen.getByText('商品库描述： 平台已建模的全部商品')).toBeVisible()
  await expect(app.text('云涧天然矿泉水550ml')).toBeVisible()
  await app.go('返回', '切换商品库')
  await expect(app.screen.getByRole('radio', { name: '默认商品库' })).toBeChecked()
  await app.search('平台')
  // The search hides the chosen library, and a choice out of sight can not be confirmed.
  await expect(app.button('确认')).toBeDisabled()
  await app.go('返回', '添加商品')

  await changeSource(app, '平台商品库')
  await searchGoods(app, '鲜刻')
  await app.tick('水果杯', '沙拉')
  await app.tap('确认')
  // Only the salad may be named: [^,]* allows no comma, and so no second goods, between its name
  // and the weight. The fruit cup was taken all the same.
  await expect(app.dialog).toContainText(/添加失败，添加失败的商品: 鲜刻低脂[^,]*260g/)
  await app.answer('确定')
  await app.go('返回', '商品库详情')
  await expect(row(app, '水果杯')).toBeVisible()
})

test('goods are re-priced and removed, also one that is on sale', async ({ app }) => {
  const priced = app.sentTo(/updateSkuToGroupApp/)
  await app.startOn(detailOf(200001))
  await expect(row(app, '经典可乐')).toContainText(/多外观.*爆款/)
  await app.tap('¥2.00')
  // One that is no number, one on the lower bound and one just above the upper bound. The bound
  // 9999 itself is accepted below.
  for (const price of ['.', '0', '9999.01']) {
    await app.dialog.getByLabel('价格').fill(price)
    await app.answer('确定')
    await app.expectToast('请输入价格，价格需大于0,小于9999')
  }
  await app.dialog.getByLabel('价格').fill('9999')
  await app.answer('确定')
  await expect(app.button('¥9999.00')).toBeVisible()
  // A single body shows that the three refused prices were not sent.
  expect(priced).toEqual([
    { price: 9999, skuGroupId: 200001, skuId: 1001, skuName: '云涧天然矿泉水550ml', skuSourceId: 1, skuType: 'NORMAL' },
  ])

  await app.tap('移除商品')
  await app.expectToast('请选择要删除的商品！')
  await app.tick('天然矿泉水')
  // The tick on the water is kept while the search shows other goods, so one removal takes both it
  // and the crisps.
  await searchGoods(app, '薯片')
  await app.tick('全选')
  await app.tap('移除商品')
  await expect(app.dialog).toContainText('不影响货柜已上架商品')
  await app.answer('确定')
  await expect(app.text('已选择0件')).toBeVisible()
  await expect(row(app, '薯片')).toBeHidden()
  await searchGoods(app, '云涧')
  // Only the soda is left under this name, so the water went too although the search had hidden
  // it.
  await expect(app.screen.locator('.qmv-goods-row')).toHaveText([/苏打水/])
})

test('a tag is attached, changed and taken away, also in a library that can not be edited', async ({ app }) => {
  const writes = app.sentTo(/organizationSkuTags\/|updateSkuToGroupApp/)
  // Without a tag it confirms an untouched picker. Waiting for the listbox to close keeps the next
  // call from reaching the old one.
  async function choose(field: string, tag?: string) {
    await app.tap(field)
    if (tag) await app.dialog.getByRole('option', { name: tag }).click()
    await app.screen.getByRole('dialog', { name: '标签' }).getByRole('button', { name: '确定' }).click()
    await expect(app.screen.getByRole('listbox')).toBeHidden()
  }
  await app.startOn(detailOf(1, false))
  await app.tap('¥2.00')
  // The three locators are joined, so a count of 0 means that neither checkbox, edit button nor
  // price field is there.
  await expect(app.screen.getByRole('checkbox').or(app.button('编辑')).or(app.dialog.getByLabel('价格'))).toHaveCount(0)

  await choose('请选择标签')
  await choose('请选择标签', '促销')
  await app.expectToast('添加成功')
  await expectHandy(app)
  await choose('促销', '新品')
  await app.expectToast('修改成功')
  await expect(row(app, '天然矿泉水')).toContainText('新品')
  // Choosing the tag that is already attached takes it away.
  await choose('新品', '新品')
  await app.expectToast('移除成功')
  await choose('请选择标签', '清仓')
  await app.answer('确定')
  // Attach, change, remove and attach again make four. The picker confirmed without a tag sent
  // nothing, and closing the dialog wrote no price.
  expect(writes).toHaveLength(4)
  await app.page.reload()
  await expect(row(app, '天然矿泉水')).toContainText('清仓')
})

test('a goods without a barcode gets no tag', async ({ app }) => {
  // The barcode "--" stands for none and must not pass as a real one.
  const records = [{ skuId: 7, skuName: '现磨豆浆', barcode: '--', price: 3 }]
  await app.page.route(/getSkuToGroupApp/, (route) => route.fulfill({ json: { code: 200, data: { records } } }))
  await app.startOn(detailOf(200001))
  await app.tap('¥3.00')
  await app.tap('请选择标签')
  await expect(app.dialog).toContainText('无条码商品不支持设置商品标签')
})

test('the pictures of a goods with variants are shown by group, and looking ticks nothing', async ({ app }) => {
  await app.startOn(detailOf(200001))
  await searchGoods(app, '经典可乐')
  await app.tap('查看图片')
  // The numbers run on through the groups: 1 is the main goods, 2 another look and 4 a related
  // goods, out of 4.
  await expect(app.dialog).toContainText(/主商品 1\/4.*id：1004/)
  await app.answer('第4张')
  await expect(app.dialog).toContainText(/关联单品 4\/4.*id：1005/)
  await app.answer('第2张')
  await expect(app.dialog).toContainText(/其余外观 2\/4.*id：5001条形码：699004205001/)
  await app.answer('关闭')
  // Opened again, the viewer starts with the first picture, not with the one last seen.
  await app.tap('查看图片')
  await expect(app.dialog).toContainText('主商品 1/4')
  // Going back closes the viewer and leaves the library open, still with nothing ticked.
  await app.page.goBack()
  await expect(app.text('已选择0件')).toBeVisible()

  await searchGoods(app, '天然矿泉水')
  await app.tap('查看图片')
  await expect(app.page.locator('.picture-viewer img')).toBeVisible()
})

test('the price page opens by its address, and renames only a goods that may be renamed', async ({ app }) => {
  const page = '/pages/updateGoods/updateGoods?skuGroupId=200001&skuId=1039&skuName=fruit&price=12.8'
  // The addresses are stacked with the last on top. That one has no skuType and locks the name;
  // going back uncovers the same goods as UN_NORMAL, whose name may be changed.
  await app.startOn(['/pages/my/my', detailOf(200001), `${page}&skuType=UN_NORMAL`, page])
  await expect(app.field('请输入商品名称')).toBeDisabled()
  await app.tap('返回')
  await app.field('请输入商品名称').fill('当日果切')
  // An empty price is refused like one out of range, and the new name stays in the form.
  await app.field('请输入零售价').clear()
  await app.tap('提交')
  await app.expectToast('请输入价格，价格需大于0,小于9999')
  await app.field('请输入零售价').fill('13.5')
  await app.go('提交', '商品库详情')
  await searchGoods(app, '当日果切')
  await expect(app.button('¥13.50')).toBeVisible()
})

test("for a template, goods are handed back only if they go with the template's own", async ({ app }) => {
  await app.startOn('/pages/goodsTemplate/components/templateDetail/templateDetail?templateId=1&from=index')
  await app.go('编辑商品')
  await app.go('添加商品')
  await expect(app.text('提示:将会替换商品模版内已有商品的价格,容量。')).toBeVisible()
  await changeSource(app, '景区饮品')
  await app.tick('无糖苏打水', '饮用纯净水')
  await app.tap('确认')
  // The soda clashes with the water that the template already holds, so nothing is handed back
  // yet.
  await expect(app.dialog).toContainText(/存在互斥商品.*天然矿泉水.*无糖苏打水/)
  await app.answer('确定')
  // A second tick takes the soda out, leaving only the purified water to go back.
  await app.tick('无糖苏打水')
  await app.go('确认', '编辑商品')
  await expect(app.screen.locator('.qmv-goods-row').first()).toContainText(/饮用纯净水.*¥4\.00/)
})

test('after a price change whose reply is lost, its dialog does not come back with the second page', async ({
  app,
}) => {
  await app.startOn(detailOf(200001))
  const rows = app.screen.locator('.qmv-goods-row')
  async function reachLastGoods() {
    // The last goods is on the second page, which is loaded by scrolling. The short timeout lets
    // toPass scroll again soon, since each load puts new rows below the last.
    await expect(async () => {
      await rows.last().scrollIntoViewIfNeeded()
      await expect(row(app, '水果杯')).toBeVisible({ timeout: 200 })
    }).toPass()
  }
  await reachLastGoods()
  await row(app, '水果杯').getByRole('button', { name: /^¥/ }).click()
  await app.dialog.getByLabel('价格').fill('8.8')
  // fetch lets the server carry out the change and abort then loses the reply, so the app can not
  // know the outcome.
  await app.page.route(/updateSkuToGroupApp/, (route) => route.fetch().then(() => route.abort()))
  // The list is read again after the lost reply; the wait begins before the tap that leads to it.
  const reread = app.page.waitForResponse(/getSkuToGroupApp/)
  await app.answer('确定')
  await expect(app.dialog).toContainText('操作结果未知')
  await reread
  await app.answer('确定')
  // After the reread the row has to be reached anew, and its return must not open the price dialog
  // again. The 8.80 shows that the server had taken the price.
  await reachLastGoods()
  await expect(row(app, '水果杯')).toContainText('¥8.80')
  await expect(app.dialog).toBeHidden()
})
