/*
 * Follows picking lists from suggestion to lock: they are filtered, generated, changed, locked and
 * taken back, and a locked one reappears as the distribution at its door. The list page is driven
 * by the helpers of pickingWalk, the detail page by `section` and `lines`, which find the goods by
 * their region. Numbers are read from the page first and compared later, so a test depends on its
 * own earlier steps. Staged replies are registered just before the action they are meant for.
 */
import { cards, named, nameOf, numberIn, typeDoor } from '../door/doorWalk'
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import { askedOf, chooseOption, findCabinet, listCard, listCards, openList, PICKING, tickDoors } from './pickingWalk'

const SUBMIT = /addReplenishmentDetailSkuToApp/

const section = (app: App, name: string) => app.screen.getByRole('region', { name })
/**
 * Without a name these are the goods to be refilled; those to be taken out stand in a region of
 * their own.
 */
const lines = (app: App, name = '补货商品') => section(app, name).getByRole('listitem')
const ticked = (app: App) => app.screen.locator('.qmv-action-bar').getByRole('status')

async function openGenerated(app: App, code: string) {
  await app.startOn(PICKING)
  await app.tab('已生成').click()
  await openList(app, code)
}

test('lists are filtered, generated in one go, unlocked and taken back', async ({ app }) => {
  // Listening begins before the page opens, so its very first query is recorded too.
  const asked = askedOf(app, /selectReplenishmentAppIPage/)
  await app.startOn(PICKING)
  await expect(listCards(app).first()).toContainText('缺货')
  await app.expectToast('未上架货柜不支持一键生成备货单')
  await app.tap('一键生成')
  await app.expectToast('请选择要生成的备货单！')

  await app.tap('库存状态')
  await chooseOption(app, '运营状态', '未投放')
  await expect(listCards(app).first().getByRole('checkbox')).toBeDisabled()
  await app.screen.getByRole('checkbox', { name: '全选' }).click()
  // Ticking all must skip rows whose own box is disabled, so the count stays at 0 of however many
  // there are.
  await expect(ticked(app)).toHaveText(/^已选择0\/\d件/)
  // The filter button now bears the chosen option as its label, so it is opened by that name.
  await chooseOption(app, '未投放', '全部状态')

  await tickDoors(app, 'QM2000001', 2)
  await app.tap('一键生成')
  // Fails once. The dialog stays open after the error, so the same answer can be given again
  // without ticking anew.
  await app.page.route(/oneKeyGen/, (route) => route.fulfill({ json: { code: 500, message: '服务繁忙' } }), {
    times: 1,
  })
  await app.answer('生成并锁定')
  await app.expectToast('服务繁忙')
  await app.answer('生成并锁定')
  await app.expectToast('操作成功！')
  // Generated lists leave this tab, and the selection has to be emptied with them.
  await expect(ticked(app)).toHaveText('已选择0/0件')

  await app.tab('已生成').click()
  await expect(listCards(app)).toHaveText([/已锁定.*\(1门\)/, /已锁定.*\(2门\)/])
  await listCards(app).first().getByRole('checkbox').click()
  await app.tap('一键撤销')
  await app.answer('撤销至“待锁定”')
  await expect(listCards(app)).toHaveText([/待锁定/, /已锁定/])

  await app.tap('筛选')
  await app.answer('待锁定')
  await app.answer('搜索')
  await expect(listCards(app)).toHaveCount(1)
  // Read from the address, so the page size is text, not a number.
  expect(asked.at(-1)).toMatchObject({ saveLock: 'SAVE', sortFiled: 'confirmTime', sortType: 'desc', pageSize: '50' })
  await app.tap('筛选')
  await app.answer('重置')
  await app.answer('关闭')

  // One of the two is waiting for its lock and the other is locked, a mixture that calls for a
  // warning of its own.
  await tickDoors(app, 'QM2000001', 2)
  await app.tap('一键撤销')
  await expect(app.dialog).toContainText('同时选择了“待锁定”与“已锁定”的备货单')
  await app.answer('确认撤销')
  await expect(listCards(app)).toHaveCount(0)
  await app.tab('待确认').click()
  await expect(listCards(app)).toHaveCount(2)
})

test('a list is changed and locked, and the distribution at its door follows it', async ({ app }) => {
  const sent = app.sentTo(SUBMIT)
  await app.startOn(['/pages/index/index', PICKING])
  await openList(app, 'QM2000004')
  await expect(lines(app).first()).toBeVisible()
  // Three different goods: the first gets a new amount, the second moves to the goods taken out,
  // the third is deleted.
  const [changed = '', moved = '', dropped = ''] = await lines(app).getByRole('heading').allInnerTexts()
  const count = await lines(app).count()
  await numberIn(lines(app).first()).fill('21')
  await expect(lines(app).first()).toContainText('已核对')

  // Sends the click straight to the button, without first checking that it is visible or scrolling
  // to it.
  await named(lines(app), dropped).getByRole('button', { name: '删除' }).dispatchEvent('click')
  await app.answer('确定')
  await app.tap('批量移除')
  // In the mode for removing several goods, 返回 ends that mode and does not leave the page; the
  // next tap finds its button again.
  await app.tap('返回')
  await app.tap('批量移除')
  await named(lines(app), moved).getByRole('heading').click()
  await app.tap('确认移除(已选1件)')
  await app.answer('确定')
  await expect(lines(app)).toHaveCount(count - 2)

  await app.field('商品名称').fill(changed)
  await app.tap('搜索')
  await expect(section(app, '补货商品')).toContainText('补货商品(1/50)')
  await section(app, '撤货商品').getByRole('button', { name: '添加商品' }).click()
  await app.expectTitle('添加商品')
  await app.text(moved).click()
  // `changed` is still on the list and so is not offered, while the removed `moved` is.
  await expect(app.text(changed)).toBeHidden()
  await app.tap('确认添加')
  // The search had narrowed the view to one line; after adding goods the full list shows again,
  // and the taken-out item does not count here.
  await expect(lines(app)).toHaveCount(count - 2)

  await app.tap('返回')
  await expect(app.dialog).toContainText('退出编辑将丢失更改的内容')
  await app.answer('取消')
  await app.tap('生成并锁定')
  // The second click must not send the list twice, which the count of one request checks further
  // down.
  await app.dialog.getByRole('button', { name: '确定' }).dblclick()
  await app.expectToast('确认生成！')
  await app.expectTitle('备货单')
  await expect(listCards(app)).toHaveCount(0)
  expect(sent).toHaveLength(1)

  await app.tab('已生成').click()
  await openList(app, 'QM2000004')
  await expect(named(lines(app), changed)).toContainText('确认值: 21')
  await expect(app.screen.getByRole('button', { name: /添加商品|核对|批量移除|增加/ })).toHaveCount(0)
  await app.tap('返回')
  await app.expectTitle('备货单')
  await app.tap('返回')

  await typeDoor(app, '扫码配货', 'QM2000004')
  // The remaining lines plus the one taken out: 10 at first, 8 left, 9 cards at the door.
  await expect(cards(app)).toHaveCount(count - 1)
  await expect(named(cards(app), changed)).toContainText('补：21')
  await expect(named(cards(app), moved)).toContainText('撤：1')
})

test('the summary adds up what the lists suggest', async ({ app }) => {
  await app.startOn(PICKING)
  // Adds up the suggestions by name over the four doors: 4 at one door and 3 at another must show
  // as x7 in the summary.
  const expected: Record<string, number> = {}
  await findCabinet(app, 'QM2000007')
  for (const door of [1, 2, 3, 4]) {
    // The list is read again at each return, and may take no tap while its rows are replaced.
    await listCard(app, `QM2000007(${door}门)`)
      .getByRole('button', { name: /货柜编码/ })
      .dispatchEvent('click')
    // Waits for the right door, or the lines of the one before could be counted twice.
    await expect(section(app, '货柜')).toContainText(`(${door}门)`)
    for (const line of await lines(app).all()) {
      const name = await nameOf(line)
      expected[name] = (expected[name] ?? 0) + Number(await numberIn(line).inputValue())
    }
    await app.tap('返回')
    // Leaving the editor asks first; 确定 gives up the edit, so the suggestions stay as they were
    // read.
    await app.answer('确定')
  }
  await tickDoors(app, 'QM2000007', 4)
  await app.tap('汇总')
  await chooseOption(app, '商品分类排序', '建议值倒序')
  // Sorted like the option chosen above, because the assertion compares place by place.
  const counts = Object.values(expected).sort((a, b) => b - a)
  await expect(app.screen.locator('article .count')).toHaveText(counts.map((count) => `x${count}`))
})

test('goods that have gone off sale hold up a generated list until they are removed', async ({ app }) => {
  await app.startOn(PICKING)
  await app.tab('已生成').click()
  await tickDoors(app, 'QM2000014')
  await app.tap('一键撤销')
  await app.answer('撤销至“待锁定”')
  await app.expectToast('操作成功！')
  await openList(app, 'QM2000014')
  await expect(app.dialog).toContainText('已被下架，请手动移除该商品或重新上架商品后，在进行备货单详情编辑。')
  await expectHandy(app)
  await app.answer('先去上架')
  await app.expectTitle('QM2000014货柜详情')
  await app.tap('返回')
  await app.expectTitle('备货单')

  // As if they had gone only while the list was open.
  await app.page.route(/verifyReplenishmentDetail/, (route) => route.fulfill({ json: { code: 200 } }), { times: 1 })
  await openList(app, 'QM2000014')
  // Sort order and search are set so that the goods in question may be out of sight when saving is
  // refused.
  await chooseOption(app, '商品分类排序', '建议值正序')
  await app.field('商品名称').fill('薯片')
  await app.tap('搜索')
  await app.tap('保存')
  await expect(app.dialog).toContainText('存在商品未核对')
  await app.answer('取消，手动移除')
  // Both must be listed although the search was for something else: declining the removal has to
  // clear the way to them.
  await expect(lines(app).filter({ hasText: '已下架' })).toHaveCount(2)
  await expect(lines(app).filter({ hasText: '已下架' }).first()).toBeInViewport({ ratio: 1 })
  // The other way out removes them and locks in one go, without touching the lines by hand.
  await app.tap('锁定备货单')
  await app.answer('直接移除并锁定')
  await app.expectToast('确认生成！')
  await expect(listCards(app)).toHaveText([/已锁定/])
})

test('a save without a reply keeps the changes, unless the list turns out to be locked', async ({ app, page }) => {
  await openGenerated(app, 'QM2000006')
  await numberIn(lines(app).first()).fill('33')
  // Waits until the question itself has gone before pressing the button of the message that
  // follows, or the click could hit the wrong dialog.
  async function lock() {
    await app.tap('锁定备货单')
    await app.answer('确定')
    await expect(app.dialog).not.toContainText('是否确认锁定')
    await app.dialog.getByRole('button').click()
  }
  // The call never reaches the server, so the list is still open and the typed 33 must stay
  // editable.
  await page.route(SUBMIT, (route) => route.abort(), { times: 1 })
  await lock()
  await expect(numberIn(lines(app).first())).toHaveValue('33')
  // Here the server does the work and only its reply is lost. The app must find out that the list
  // is locked and show 33 as confirmed, no longer as an input.
  await page.route(SUBMIT, (route) => route.fetch().then(() => route.abort()))
  await lock()
  await expect(lines(app).first()).toContainText('确认值: 33')
})

test('a merchant without picking lists sees only generated ones', async ({ app }) => {
  // For this merchant the tabs are missing, and the button for taking lists back shows that the
  // page stands on the generated ones.
  await app.startOn(PICKING, 2, '青禾校园店')
  await expect(app.text(/提示：运营配置-使用备货单未开启/)).toBeVisible()
  await expect(app.screen.getByRole('tab')).toHaveCount(0)
  await expect(app.button('一键撤销')).toBeVisible()
})

test('staff who may not generate lists get no bar', async ({ app }) => {
  await app.startOn(PICKING, 3)
  // Waiting for a card first matters: on a page still loading, the missing bar would prove
  // nothing.
  await expect(listCards(app).first()).toBeVisible()
  await expect(app.screen.locator('.qmv-action-bar')).toBeHidden()
})
