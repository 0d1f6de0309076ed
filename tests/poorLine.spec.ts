/*
 * Tries the app on a line that loses replies or delivers them late. A held reply lets a test go
 * back or start something else before it arrives; a lost one leaves open whether the write was
 * carried out. The tests count the requests with app.sentTo and look at the list afterwards, as
 * that alone can settle such a write. Listeners, holds and losses therefore have to be set up
 * before the tap they concern.
 */
import { detailOf, row } from './libraries/libraryWalk'
import { addGoods, expectDetail, lineOf, removeUnknown, startAmending, submit } from './orders/amendWalk'
import { FIRST, fillBasics, giveAll, manage, SECOND, THIRD } from './organizations/organizationWalk'
import { choose, picture } from './pictureWalk'
import { LIST } from './templates/templateWalk'
import { expect, test } from './walk'
import { cards, LIST as LIST_OF_WORK_ORDERS } from './workOrders/workOrderWalk'

const UNKNOWN = '操作结果未知，请核实后再试'

test('whoever goes back during a check has neither the write nor the question that would follow it', async ({
  app,
}) => {
  const LIBRARY = detailOf(120002)
  await app.startOn(['/pages/my/my', '/pages/goodsLibrary/goodsLibrary', LIBRARY], 2, '云栖智售总部')
  // The end of the pattern matters: the check ends in CheckoutApp and is not counted, only the
  // deletions themselves are.
  const deleted = app.sentTo(/delSku(GroupToOrganization|ToGroup)App$/)

  await app.tab('关联组织').click()
  await app.tick('滨江鲜食')
  await app.tap('移除组织')
  // The confirmation starts the check, whose reply stays out while the page is left.
  let release = await app.hold(/delSkuGroupToOrganizationCheckoutApp/, () => app.answer('确定'))
  await app.page.goBack()
  // The list can be used at once, although the reply is still out.
  await app.tap(/^云栖智售总部精选/)
  await app.expectTitle('商品库详情')
  release()
  await app.tab('关联组织').click()
  // The organization is still listed, so the late reply has not led on to the removal.
  await expect(row(app, '滨江鲜食')).toBeVisible()

  await app.tab('商品详情').click()
  await app.tick('天然矿泉水')
  release = await app.hold(/getDownOrganizationToSkuApp/, () => app.tap('移除商品'))
  await app.page.goBack()
  // Listens before the release, so that the lines after it are sure to look at the page with the
  // reply in.
  const answered = app.page.waitForResponse(/getDownOrganizationToSkuApp/)
  release()
  await answered
  await app.expectTitle('商品库')
  await expect(app.dialog).toBeHidden()
  // Covers both halves, as `deleted` has collected since before the first one.
  expect(deleted).toEqual([])
})

test('what was ticked stays so after a lost write, until its list shows that the write was carried out', async ({
  app,
}) => {
  const BINDING = /skuGroupMachineApp\/add$/
  const OFFERED = /queryNotRelatedMachine/
  await app.startOn(`/pages/libraryDetail/addMachine/index?skuGroupId=120002`, 2, '云栖智售总部')
  const sent = app.sentTo(BINDING)
  const bind = async () => {
    await app.tap('确认')
    await app.answer('确定')
  }
  // Waits until the machine searched for is the only row, since a tick on the old list could hit
  // another one. Ticks from earlier searches have to stay while the list shows something else.
  const find = async (code: string) => {
    await app.search(code)
    await expect(app.screen.locator('.qmv-tick-row')).toHaveText([new RegExp(code)])
    await app.tick(code)
  }

  await find('QM1220001')
  await find('QM1220002')
  // Aborts the write and also the reading of the list after it, once each, so the page gets no
  // hint of what became of the machines and has to keep the ticks.
  for (const call of [BINDING, OFFERED]) await app.page.route(call, (route) => route.abort(), { times: 1 })
  await bind()
  await app.answer('确定')
  await find('QM1220003')
  // The two from before the failure and the one ticked since.
  await expect(app.text('已选择3件')).toBeVisible()

  // This time the list can be read after the lost reply, and what it shows lets the page drop the
  // ticks.
  await app.loseReply(BINDING)
  await bind()
  await app.answer('再次提交')
  await expect(app.text('已选择0件')).toBeVisible()
  const machineIds = [1220001, 1220002]
  // Two requests in all: the second carries the first two machines again and the third with them.
  expect(sent).toMatchObject([{ machineIds }, { machineIds: [...machineIds, 1220003] }])
})

test('a template whose reply was lost is found in the list, and not made a second time unasked', async ({ app }) => {
  await app.startOn(LIST)
  const sent = app.sentTo(/createTemplate$/)
  // Leaves the page with its dialog open, so that each caller picks its own way on.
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
  // Another name doesn't settle what became of the first try, so the next tap has to ask before it
  // sends anything.
  await app.field('请输入商品模版名称').fill('冬季热饮')
  await app.tap('创建完成')
  await expect(app.dialog).toContainText('可能已经成功')
  await app.answer('取消')
  await expect(app.field('请输入商品模版名称')).toHaveValue('冬季热饮')
  // One request for each call of create; the cancelled question has added none.
  expect(sent).toHaveLength(2)
})

test('a new text can be searched while the list still waits for the end of the last search', async ({ app, page }) => {
  await app.startOn('/pages/goodsLibrary/goodsLibrary')
  const field = app.field('商品库名称')
  await app.type(field, '没有的')
  await app.tap('搜索')
  await expect(app.text('暂无数据')).toBeVisible()

  // The lookahead matches only a request without groupName, the one that erasing the text sets
  // off. It is held while the search for the new text goes out and is answered.
  const release = await app.hold(/getSkuGroupApp(?!.*groupName)/, () => app.erase(field))
  await app.type(field, '夏')
  await app.tap('搜索')
  await expect(app.text('暂无数据')).toBeVisible()
  const answered = page.waitForResponse(/getSkuGroupApp(?!.*groupName)/)
  release()
  await answered
  // The older reply brings the unfiltered list and comes last, yet it must not replace the result
  // of the newer search.
  await expect(app.text('暂无数据')).toBeVisible()
})

test('back on a sheet during its check ends what the sheet was about to do', async ({ app }) => {
  await startAmending(app)
  const changed = app.sentTo(/onLineSkuChangeApp$/)
  await removeUnknown(app)
  await addGoods(app, '商品库', '每日坚果')
  await lineOf(app, '每日坚果').enter('1')
  await submit(app)
  // The check is under way when the sheet is closed by going back.
  const release = await app.hold(/SkuCheckApp$/, () => app.answer('上架商品'))
  await app.page.goBack()
  await expectDetail(app, 2700)
  const answered = app.page.waitForResponse(/SkuCheckApp$/)
  release()
  await answered
  await app.tap('返回')
  // Looked at only after the late reply and the way back, so a change sent in between would have
  // been caught.
  expect(changed).toEqual([])
})

test('the question on leaving can be answered while the page still reads', async ({ app }) => {
  // Set before the start, because the page begins to read as soon as it opens.
  const release = await app.hold(/selectOnLineSkuToInventoryNew/)
  const query = 'machineCode=QM2000001&machineId=2000001&doorNum=DEFAULT_DOOR'
  await app.startOn(`/pages/containerDetail/editInventory/editInventory?${query}`)
  await expect(app.page.locator('.loading-overlay')).toBeVisible()
  await app.page.goBack()
  await app.answer('确定')
  await expect(app.tabBar).toBeVisible()
  // Released only at the end: the question was answered and the page left with the reply still
  // out.
  release()
})

test('an organization whose reply was lost is found where it is managed', async ({ app }) => {
  await app.startOn('/pages/my/my', 2, '云栖智售总部')
  await app.go('新增组织', '组织选择')
  await app.go('确认选择,开始创建', FIRST)
  await app.radio('商户').click()
  await fillBasics(app, '钱江店', '0571-88886666')
  await app.field('请输入客服电话').fill('95188')
  await app.go('下一步', SECOND)
  await giveAll(app)
  await app.go('下一步', THIRD)
  await app.radio('否').click()
  // Set just before the tap that sends the creation, so the steps before run on a sound line.
  await app.loseReply(/organizationApp\/insert$/)
  await app.tap('确认创建')
  await expect(app.dialog).toContainText(UNKNOWN)
  await app.answer('去核实')
  await manage(app, '钱江店')
})

test('a work order whose reply was lost stands in the list', async ({ app }) => {
  await app.startOn(LIST_OF_WORK_ORDERS, 4)
  await app.tap('新建工单')
  await choose(app, app.button('添加图片'), [await picture(app, '门锁.png', 300, 200)])
  await app.field('请输入故障货柜编码').fill('QM2100009')
  await app.tap('提交工单')
  // The first tap on 提交工单 leads to these terms and to further fields; it is the second that
  // creates the work order, and only its reply is lost.
  await app.answer('同意本条款,下次不再提示')
  await app.field('请选择问题类型').click()
  await app.screen.getByRole('option', { name: '智能套件' }).click()
  await app.field('请输入问题描述').fill('右门不落锁')
  await app.tap('联系本人')
  await app.tap('请选择城市')
  await app.dialog.getByText('浙江省').click()
  await app.dialog.getByText('宁波市').click()
  await app.field('请输入详细地址').fill('文三路128号')
  await app.loseReply(/workerOrderNew\/create$/)
  await app.tap('提交工单')
  await expect(app.dialog).toContainText(UNKNOWN)
  await app.answer('去核实')
  await app.tab(/^未完修/).click()
  // The dots match whatever stands between, but type, state and machine have to come in this order
  // on the first card.
  await expect(cards(app).first()).toContainText(/智能套件.*待受理.*QM2100009/)
})
