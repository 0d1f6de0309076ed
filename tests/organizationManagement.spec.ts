/*
 * Manages organizations through the three tabs for basic data, operating settings and roles, and
 * the pages and pickers that these open. Most tests enter by `start` and then `manage`, which
 * picks the head office or an organization below it. Changes are confirmed in dialogs, and results
 * are checked by the requests sent or by opening the page again. Collectors, holds and routes
 * therefore have to be in place before the step whose request they concern. The last two tests
 * hand their taps to `expectToBearGaps`.
 */
import { card, go, search, tick } from './accountWalk'
import { expectToBearGaps } from './gaps'
import { expectHandy } from './handy'
import { changeUser, chip, grantOnlyCabinets, manage, radio } from './organizationWalk'
import { type App, expect, test } from './walk'

const OPERATE = /organizationConfigApp\/operate$/

const start = (app: App) => app.startOn('/pages/my/my', 2, '云栖智售总部')
const expectTab = (app: App, name: string) => expect(app.tab(name)).toHaveAttribute('aria-selected', 'true')

/**
 * Only for a switch with nothing unsaved. Otherwise a dialog comes between, and the test taps the
 * tab and answers it.
 */
async function openTab(app: App, name: string) {
  await app.tab(name).click()
  await expectTab(app, name)
}

/**
 * `way` is the label of the dialog's button, which decides whether the save finishes the editing
 * or goes on with it.
 */
async function save(app: App, way: string) {
  await app.tap('确认')
  await app.answer(way)
}

test('a merchant renames itself, is asked before it changes the tab, and changes how it tallies', async ({
  app,
  page,
}) => {
  await app.logIn(1)
  await expect(app.button('扫码配货')).toBeVisible()
  await app.openTab('我的')
  await go(app, '组织管理', '组织管理')
  await expect(app.button('请选择 浙江省/杭州市/西湖区')).toBeVisible()
  await expectHandy(app)
  await app.field('请输入名称').fill('')
  await app.tab('运营设置').click()
  await app.answer('保存，切换页面')
  // The empty name stops the save and with it the switch, so the tab has to be tapped again once a
  // name is filled in.
  await expect(app.screen.getByRole('alert')).toHaveText('请输入名称')
  await app.field('请输入名称').fill('晨光优选')
  await app.tab('运营设置').click()
  await expect(app.dialog).toContainText('当前页面信息未保存！')
  await app.answer('保存，切换页面')
  await expectTab(app, '运营设置')
  // Going to and fro without a dialog shows that the save left nothing marked as changed.
  await openTab(app, '基本信息')
  await openTab(app, '运营设置')

  await radio(app, /^一次性盘点补货/).click()
  await expect(app.text('功能权限')).toBeHidden()
  // The status of this reply is still 200; the refusal is only in the `code` of its body. It
  // applies once, so the second save reaches the server.
  await page.route(OPERATE, (route) => route.fulfill({ json: { code: 400, message: '请稍后再试' } }), { times: 1 })
  await save(app, '完成修改')
  await app.expectToast('请稍后再试')
  // After the refused save the change still counts as unsaved, so going back asks first, and 取消
  // stays on the page.
  await app.tap('返回')
  await app.answer('取消')
  await save(app, '完成修改')
  await expect(app.screen.locator('header')).toContainText('晨光优选')
  await app.openTab('首页')
  // The home tab offered 扫码配货 at the start; the button follows the new way of tallying.
  await expect(app.button('扫码理货')).toBeVisible()
})

test('settings that failed to load can neither be saved nor hold anybody back', async ({ app, page }) => {
  await app.startOn('/pages/addOrganization/orgManage/orgManage?organizationType=2')
  // Added after the start and for one request only, so it hits the first reading of the settings.
  await page.route(/operate\?/, (route) => route.abort(), { times: 1 })
  await openTab(app, '运营设置')
  await expect(app.button('重试')).toBeVisible()
  await expect(app.button('确认')).toBeHidden()
  await openTab(app, '角色管理')
  await openTab(app, '运营设置')
  // The abort is used up by now, so a retry button that is still here shows that returning to the
  // tab doesn't read the settings again by itself.
  await app.tap('重试')
  await expect(app.text('当前库存<货柜容量的30%时缺货')).toBeVisible()
})

test('a new threshold goes to some cabinets or to all', async ({ app }) => {
  async function raiseThreshold() {
    await app.tap('修改')
    // A click without a position lands in the middle of the slider.
    await app.dialog.locator('.van-slider').click()
    await app.answer('确定')
    await save(app, '确认并继续修改')
  }
  await start(app)
  await manage(app, '滨江鲜食')
  await openTab(app, '运营设置')
  const sent = app.sentTo(OPERATE)
  await raiseThreshold()
  await expect(app.dialog).toContainText(/当前存在\d+个货柜\s*（查看）\s*当前的缺货阈值不是30%/)
  await expectHandy(app)
  await app.answer('（查看）')
  await expect(app.dialog.getByRole('row').nth(2)).toContainText(/QM1220001-2门\s*20%/)
  await expectHandy(app)
  await app.answer('关闭')
  await app.answer('取消')
  // Looking at the cabinets and cancelling sends nothing; the save waits for an answer to the
  // question.
  expect(sent).toEqual([])

  await save(app, '确认并继续修改')
  await app.answer('确认')
  await app.expectToast('修改成功！')
  await app.tap('修改')
  // Near the left end, so the value differs from the one just saved from the middle and there is
  // something to save.
  await app.dialog.locator('.van-slider').click({ position: { x: 30, y: 2 } })
  await app.answer('确定')
  await app.tab('基本信息').click()
  await app.answer('保存，切换页面')
  await radio(app, '全部货柜').click()
  await app.answer('确认')
  await expectTab(app, '基本信息')

  // No cabinet differs any more, so nothing is asked.
  await openTab(app, '运营设置')
  await raiseThreshold()
  // One entry for each of the three saves: the preset answer, 全部货柜, and the last one, which raised
  // no question.
  await expect.poll(() => sent.map((body) => body.updateType)).toEqual(['SAME', 'ALL', 'SAME'])
})

test("a merchant's pay configuration is checked, and the platform's is an administrator's matter", async ({
  app,
  page,
}) => {
  await start(app)
  await page.evaluate(() => {
    // `localStorage` holds strings only, so the user is parsed, given `manager` as the sole role
    // and written back with the other fields kept. The reload makes the app start from it.
    localStorage.userInfo = JSON.stringify({ ...JSON.parse(localStorage.userInfo), roles: ['manager'] })
  })
  await page.reload()
  await manage(app, '滨江鲜食')
  await openTab(app, '运营设置')
  await app.tap('点击修改支付配置')
  await expect(app.dialog.getByRole('option', { name: '平台代收' })).toBeDisabled()
  await expectHandy(app)
  await app.dialog.getByRole('option', { name: '云栖智售总部直连' }).click()
  await app.expectToast('该商户有刷脸或NFC货柜，不能使用此支付配置')
  // The refused choice isn't kept: the field shows its placeholder again and is tapped by that.
  await app.tap('请选择支付配置')
  await app.dialog.getByRole('option', { name: '合作企业代收' }).click()
  await app.field('请输入公司').fill('C-88')
  await save(app, '完成修改')
  // Entered anew, so that what is checked was stored and is not left over from the form.
  await manage(app, '滨江鲜食')
  await openTab(app, '运营设置')
  await expect(chip(app, '合作企业代收')).toBeVisible()
  await expect(app.field('请输入公司')).toHaveValue('C-88')
})

test('a rejected picture has to go before the others are taken', async ({ app }) => {
  await start(app)
  await manage(app, '滨江鲜食')
  await go(app, '点击修改', '经营亮证')
  await expect(app.text('审核状态：已驳回')).toBeVisible()
  await expect(app.button('确 认')).toBeDisabled()
  await expectHandy(app)
  // Deleting the picture is what enables 确 认, which was disabled above, while the reason for the
  // rejection stays readable.
  await app.button('删除图片1').last().click()
  await app.answer('确定')
  await expect(app.text(/^驳回原因：证件已过有效期/)).toBeVisible()
  await go(app, '确 认', '组织管理')
  await save(app, '确认并继续修改')
  await app.expectToast('修改成功')
  await go(app, '点击修改', '经营亮证')
  await expect(app.text('审核状态：已通过')).toBeVisible()
  await go(app, '确 认', '组织管理')
  await app.tap('返回')
  await expect(app.button('退出登录')).toBeVisible()
})

test('a new role starts empty, is shared, and gives an account just its rights', async ({ app }) => {
  // Triples the time limit, as this test crosses two organizations and two accounts.
  test.slow()
  const mobile = await start(app)
  await manage(app, '华东大区')
  await openTab(app, '运营设置')
  await expect(chip(app, '平台商品库')).toBeVisible()
  await openTab(app, '角色管理')
  await go(app, '新增角色', '新增角色')
  await expect(app.button('确认')).toBeDisabled()
  await app.field('请输入角色名称').fill('巡柜员')
  await app.field('请输入角色描述').fill('只看货柜')
  await go(app, '点击设置权限', '功能权限设置')
  await grantOnlyCabinets(app)
  await go(app, '确认', '新增角色')
  await go(app, '确认', '组织管理')

  await go(app, /^巡柜员/, '角色详情')
  await radio(app, '通用其他组织').click()
  // Sharing without a chosen organization is refused, and the page stays open for the choice.
  await app.tap('确认')
  await app.expectToast('请选择要应用的组织！')
  await app.tap('选择组织')
  await app.answer('全选')
  await expect(tick(app, '西湖便利')).toBeChecked()
  await expectHandy(app)
  await app.answer('确定')
  await expect(app.dialog).toBeHidden()
  await expectHandy(app)
  await go(app, '确认', '组织管理')

  // The organization's own choices are untouched by the role's.
  await openTab(app, '运营设置')
  await go(app, '点击修改权限', '功能权限设置')
  await expect(tick(app, '全选/全不选')).toBeChecked()
  await go(app, '返回', '组织管理')
  await app.tap('返回')

  await app.tap('切换组织')
  await app
    .button(/西湖便利$/)
    .last()
    .click()
  await app.openTab('我的')
  await go(app, '账号管理', '账号管理')
  await go(app, /^王一鸣/, '账号信息')
  await app.tap(/^角色/)
  // 补货员 is the account's present role, so tapping it unpicks it and only 巡柜员 remains.
  for (const name of ['补货员', '巡柜员']) await app.dialog.getByRole('option', { name }).click()
  await app.answer('确定')
  await expect(app.button(/^角色\s*巡柜员/)).toBeVisible()
  await go(app, '返回', '账号管理')
  await app.tap('返回')
  // The first three digits of the number that `start` returned are replaced by 151 and the rest is
  // kept, which gives the account whose role was just changed.
  await changeUser(app, `151${mobile.slice(3)}`)
  // The array is exact, so the orders tab must be missing for a role that can only see cabinets.
  await expect(app.tabBar.getByRole('button')).toHaveText(['首页', '货柜', '我的'])
  await expect(app.button('扫码配货')).toBeHidden()
})

test('a role that was saved is out of reach until it has been read again', async ({ app }) => {
  await start(app)
  await manage(app)
  await openTab(app, '角色管理')
  await go(app, /^财务专员/, '角色详情')
  await app.field('请输入角色描述').fill('只对账')
  // Set before the save, so that the reading of the roles that follows it is the one held back.
  // Until `release` the role must not be shown, or its old description could be opened and saved
  // again.
  const release = await app.hold(/findRolesPage/)
  await go(app, '确认', '组织管理')
  await expect(app.button(/^财务专员/)).toBeHidden()
  release()
  await expect(app.button(/^财务专员\s*只对账/)).toBeVisible()
})

test('a role from above is only handed further down, to what a search finds', async ({ app }) => {
  const sent = app.sentTo(/roleApp\/(updateRole|range)$/)
  await start(app)
  await manage(app, '华东大区')
  await openTab(app, '角色管理')
  await expect(app.button('删除')).toBeHidden()
  await go(app, /^区域督导\s*通用/, '角色详情')
  await expect(app.text('角色名称：区域督导')).toBeVisible()
  await go(app, '点击查看权限', '功能权限')
  await go(app, '返回', '角色详情')
  await radio(app, '通用其他组织').click()
  await app.tap('选择组织')
  // 滨江鲜食 stands beside 华东大区 and not below it, so the picker finds nothing.
  await search(app, '滨江')
  await expect(app.dialog.getByText('暂无数据')).toBeVisible()
  await search(app, '西湖')
  await tick(app, '西湖便利').click()
  await app.answer('确定')
  await go(app, '确认', '组织管理')
  // One request in all, with the organizations chosen and neither a name nor rights: the role
  // itself isn't changed from here.
  expect(sent).toEqual([{ orgId: '1210', roleId: 4, orgIds: [1211] }])
  await go(app, /^区域督导/, '角色详情')
  await expect(app.button('点击修改组织')).toBeVisible()
})

test('a default role is only read; a free one is deleted, and one in use says where', async ({ app }) => {
  await start(app)
  await manage(app)
  await openTab(app, '角色管理')
  await expect(app.button('删除')).toHaveCount(2)
  await expectHandy(app)
  await go(app, /^补货员/, '角色详情')
  await expect(app.button('确认')).toBeHidden()
  await go(app, '点击查看权限', '功能权限')
  await openTab(app, 'app权限')
  await app.tap('理货 3/3')
  await expect(app.text('扫码配货与盘点')).toBeVisible()
  await expectHandy(app)
  await go(app, '返回', '角色详情')
  await go(app, '返回', '组织管理')

  await card(app, '区域督导').getByRole('button', { name: '删除' }).click()
  await app.answer('确定')
  await expect(app.dialog).toContainText(/删除失败！.*1级组织\s*云栖智售总部\s*2级组织\s*华东大区\s*2级商户\s*滨江鲜食/)
  await expectHandy(app)
  await app.answer('确定')
  await search(app, '财务')
  // Two such buttons showed before. Waiting for one makes sure that the search has narrowed the
  // list before 删除 is tapped.
  await expect(app.button('删除')).toHaveCount(1)
  await app.tap('删除')
  await app.answer('确定')
  await app.expectToast('删除成功！')
  await expect(app.text('暂无数据')).toBeVisible()
})

test('the three tabs and their pickers bear gaps in their replies', async ({ app }) => {
  await start(app)
  await manage(app, '滨江鲜食')
  const calls = /OrganizationDetail|CertAttachment|ConfigApp\/operate|PayConfigs|getRolePerms|getSkuGroupApp|roleApp/
  // Finds the button by its bar's title, so the tap can only land once that page is up.
  const backFrom = (title: string) => app.screen.locator('.qmv-navbar', { hasText: title }).getByRole('button')
  await expectToBearGaps(app, calls, {
    taps: [
      '点击修改',
      backFrom('经营亮证'),
      app.tab('运营设置'),
      '点击修改权限',
      backFrom('功能权限设置'),
      app.tab('角色管理'),
    ],
  })
})

test('a role bears gaps in its replies', async ({ app }) => {
  await start(app)
  await manage(app)
  await expectToBearGaps(app, /roleApp|getRolePerms|getOrgTree\//, {
    taps: [app.tab('角色管理'), app.screen.getByRole('article').nth(3).getByRole('button').first(), '点击修改组织'],
  })
})
