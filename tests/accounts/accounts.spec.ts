/*
 * Drives the account list and the account page through searches, edits, refused changes and
 * restricted rights, under merchant and organization logins. Where the requests matter, a test
 * starts recording them with `sentTo` before it acts and compares the whole list at the end.
 * Replies are held, replaced or aborted by routes that must be in place before the step that
 * causes the request.
 */
import { expectHandy } from '../handy'
import { expect, test } from '../walk'
import { expectSaved, openAccounts, tickAnd, toggleRoles } from './accountWalk'

const CABINET_SEARCH = '货柜名称/货柜编码/购物码'

test('accounts are searched, filtered by a scanned cabinet, disabled, enabled and deleted', async ({ app }) => {
  await app.startOn('/pages/my/my')
  await app.go('账号管理')
  const rows = app.screen.getByRole('article')
  await expect(app.card('李思远')).toContainText(/正常.*运营主管 \/ 补货员.*范围: 18台货柜/)

  // A text that wasn't confirmed goes with no search.
  await app.tap('货柜信息筛选')
  await app.field(CABINET_SEARCH).fill('没有这台')
  await expectHandy(app)
  await app.answer('关闭')
  await app.search('一鸣')
  await expect(rows).toHaveText([/王一鸣.*5台货柜/])
  await app.tap('清除')

  await app.tap('货柜信息筛选')
  await expect(app.field(CABINET_SEARCH)).toHaveValue('')
  await app.answer('扫码')
  // The scanned text is a whole address, yet the filter shows only the cabinet code at its end.
  await app.scan('https://example.com/c/QM2000007')
  await expect(app.button('QM2000007')).toBeVisible()
  await expect(rows).toHaveCount(5)
  await expect(app.card('王一鸣')).toBeHidden()

  // Each outcome names the new state first and then the button for the opposite step, so a card
  // that changed only one of the two would fail.
  for (const [verb, text, outcome] of [
    ['禁用', '禁用后该账号持有者将无法登录晨光便利组织，确认要继续禁用该账号吗？', /禁用.*启用/],
    ['启用', '启用后该账号持有者可正常登录晨光便利组织，确认要继续启用该账号吗？', /正常.*禁用/],
  ] as const) {
    // Without `exact`, the verb would also match a button whose longer name merely contains it.
    await app.card('李思远').getByRole('button', { name: verb, exact: true }).click()
    await expect(app.dialog).toContainText(text)
    await app.answer('确定')
    await expect(app.card('李思远')).toContainText(outcome)
  }
  await app.card('李思远').getByRole('button', { name: '删除' }).click()
  await app.answer('确定')
  // The filter by the scanned cabinet is still on, so the deletion takes the five cards to four.
  await expect(rows).toHaveCount(4)
})

test('an account is changed entry by entry, and its counts follow', async ({ app, page }) => {
  const sent = app.sentTo(/userApp\/update$/)
  await openAccounts(app)
  // Only the first count fails. The account page must open all the same, with `--` where the
  // number belongs, and the later steps see real counts again.
  await page.route(/queryUserMachinePermiCountNew/, (route) => route.abort(), { times: 1 })
  await app.go(/^王一鸣/, '账号信息')
  await expect(app.button('已选择--台货柜')).toBeVisible()
  await expect(app.text(/^中国 151\d{8}$/)).toBeVisible()
  // This account has a mainland number and gets no reset button; the Hong Kong account in a later
  // test does.
  await expect(app.button(/重置密码/)).toBeHidden()
  await expectHandy(app)

  await app.go(/^邮箱/, '修改邮箱')
  // The space at the end is typed on purpose: the address in the expected requests has none.
  await app.field('请输入邮箱').fill('yiming@example.com ')
  await app.tap('确定')
  await app.expectToast('编辑成功！')
  await app.go(/^名称/, '修改名称')
  await app.field('请输入名称').clear()
  await expect(app.button('确定')).toBeDisabled()
  await app.field('请输入名称').fill('王二鸣')
  // Until the new name has been read, nothing can be saved with the old one.
  const release = await app.hold(/user\/detail/)
  // The reading of the account is already held here, so the page comes back without its role entry
  // until `release` lets the new name arrive.
  await app.tap('确定')
  await app.expectTitle('账号信息')
  await expect(app.button(/^角色/)).toBeHidden()
  release()

  // 补货员 is the only role of this account, so the click leaves none. The refusal keeps the dialog
  // open, and the next role is picked in it without opening it again.
  await toggleRoles(app, '补货员')
  await app.expectToast('请选择角色！')
  await app.dialog.getByRole('option', { name: '运营主管' }).click()
  await app.answer('确定')
  await expectSaved(app, '角色 运营主管')

  await app.go('已选择5台货柜', '货柜范围')
  await app.go('添加货柜', '添加货柜范围')
  // The route answers this one update itself and the backend never sees it. The second try
  // therefore still starts from five cabinets and ends at seven.
  await page.route(/userApp\/update$/, (route) => route.fulfill({ json: { code: 400, message: '稍后再试' } }), {
    times: 1,
  })
  await tickAnd(app, '确认添加', 'QM2000006', 'QM2000008')
  await app.expectToast('稍后再试')
  // Nothing is ticked again: the two ticks must have outlived the refusal.
  await app.tap('确认添加')
  await expectSaved(app, '已选择7台货柜')

  await app.go(/^范围/, '修改范围')
  await app.go('下一步', '货柜范围')
  await app.go('移除货柜', '移除货柜范围')
  await tickAnd(app, '确认移除', 'QM2000002')
  await expectSaved(app, '已选择6台货柜')

  await app.go(/^范围/, '修改范围')
  await app.text('线路分组').click()
  await app.go('下一步', '添加线路分组')
  await tickAnd(app, '确认添加', '城西线', '夜间补货线')
  // Both groups together count 9 cabinets; once 城西线 is removed, the remaining group counts 5.
  await app.go('已选择2个线路分组，共计9台货柜', '线路分组范围')
  await app.tap('移除分组')
  await tickAnd(app, '确认移除', '城西线')
  await expectSaved(app, '已选择1个线路分组，共计5台货柜')
  await page.goBack()
  await expect(app.card('王二鸣')).toContainText(/运营主管.*5台货柜/)

  // Expected twice below, because the refused attempt was recorded as well as the one that
  // succeeded.
  const added = { isNewInterface: 1, selectMachineIds: [2000006, 2000008], delMachineIds: [] }
  // An array given to `toMatchObject` must have the same length, so these eight requests are the
  // only ones. Each edit carries what earlier ones stored: the rename brings the new email, the
  // role change the new name, and the last request role 2. The id lists hold only what is added or
  // removed, not the whole range.
  expect(sent).toMatchObject([
    { machineBelongType: null, roleIds: [3] },
    { machineBelongType: null, email: 'yiming@example.com' },
    { machineBelongType: null, userName: '王二鸣', roleIds: [2] },
    added,
    added,
    { selectMachineIds: [], delMachineIds: [2000002] },
    { selectGroupIds: [20001, 20004], delGroupsIds: [] },
    { selectGroupIds: [], delGroupsIds: [20001], roleIds: [2] },
  ])
})

test('while a change is on its way, the old account is out of reach', async ({ app }) => {
  await openAccounts(app)
  await app.go(/^李思远/, '账号信息')
  let release = await app.hold(/userApp\/update$/)
  await toggleRoles(app, '运营主管')
  // The role change is still held at this point. Neither closing the dialog nor flipping the role
  // back may have an effect, so 补货员 is the role that remains after the release.
  await app.answer('关闭')
  await app.dialog.getByRole('option', { name: '运营主管' }).click()
  release()
  await expectSaved(app, '角色 补货员')

  await app.go(/^名称/, '修改名称')
  await app.field('请输入名称').fill('李思')
  release = await app.hold(/userApp\/update$/)
  await app.tap('确定')
  // Going back is refused while the save runs. The click on the name field proves it, since the
  // field exists only if the page is still there.
  await app.tap('返回')
  await app.field('请输入名称').click()
  release()
  await expectSaved(app, '名称 李思')
})

test("one's own new name shows at once, and new roles of one's own ask for a new login", async ({ app, page }) => {
  await app.startOn('/pages/my/my')
  await expect(app.text(/^林晓/)).toBeVisible()
  await app.go('账号管理')
  await app.go(/^林晓/, '账号信息')
  await app.go(/^名称/, '修改名称')
  await app.field('请输入名称').fill('林晓晓')
  await app.tap('确定')
  await expectSaved(app, '名称 林晓晓')
  // Two steps back lead over the list to the page where the walk began. It must show the new name
  // without a new login.
  await page.goBack()
  await page.goBack()
  await expect(app.text(/^林晓晓/)).toBeVisible()

  await app.go('账号管理')
  await app.go(/^林晓晓/, '账号信息')
  await toggleRoles(app, '系统管理员', '补货员')
  await expect(app.dialog).toContainText('权限变更，请重新登录！')
  await app.answer('去登录')
  await expect(app.button('登录')).toBeVisible()
})

test('a Hong Kong account has its password reset, and keeps some of all its cabinets', async ({ app }) => {
  const sent = app.sentTo(/resetPasswordByHKApp/)
  await openAccounts(app)
  await app.go(/^何嘉欣/, '账号信息')
  await app.tap(/重置密码/)
  await app.answer('确定')
  await app.expectToast('账号密码重置成功')
  expect(sent).toMatchObject([{ sysUserAreaType: 'CHINA_HONG_KONG' }])

  // With all cabinets in the range there is nothing to list yet, so the step after choosing 部分货柜
  // is the page for adding.
  await app.go('范围 全部货柜', '修改范围')
  await app.text('部分货柜').click()
  await app.go('下一步', '添加货柜范围')
  await tickAnd(app, '确认添加', 'QM2000003')
  await expectSaved(app, '已选择1台货柜')
  await app.go(/^范围/, '修改范围')
  await app.text('全部货柜').click()
  // A range of all cabinets needs no further page and is saved right here, unlike the partial one
  // above.
  await app.tap('确定')
  await expectSaved(app, '范围 全部货柜')
})

test('who may only look changes nothing, and still sees the cabinets', async ({ app, page }) => {
  // The real login reply is fetched and passed on with its permissions cut down to one. The route
  // has to exist before the login, because that reply is where the test changes the rights.
  await page.route(/loginOrganization/, async (route) => {
    const json = await (await route.fetch()).json()
    await route.fulfill({ json: { ...json, data: { ...json.data, permissions: ['system:user:manager'] } } })
  })
  await app.logInByHand(2, '云栖智售总部')
  await app.openTab('我的')
  await app.go('账号管理')
  // The single button left is the one that opens the account; those for disabling and deleting are
  // gone.
  await expect(app.card('郑雅').getByRole('button')).toHaveCount(1)
  await expect(app.button('新增账号')).toBeHidden()
  await app.go(/^郑雅/, '账号信息')
  // If one of these entries opened a page, the next tap would no longer find its button, so the
  // loop also proves that the page stays.
  for (const entry of [/^名称/, /^邮箱/, /^角色/, /^范围/, '修改组织']) await app.tap(entry)
  await app.expectToast('暂无权限')
  await app.go('查看货柜', '货柜范围')
  await expect(app.text('已选择120台货柜')).toBeVisible()
})

test('a tick in the search is the one in the tree, with all that lies below and above it', async ({ app }) => {
  const sent = app.sentTo(/userApp\/update/)
  await openAccounts(app, 2, '云栖智售总部')
  await app.go(/^郑雅/, '账号信息')
  await app.go('修改组织', '添加组织')
  await app.search('总部')
  // The account has access to only a part of what lies below this organization, hence `mixed`
  // before anything is ticked.
  await expect(app.checkbox('云栖智售总部')).toHaveAttribute('aria-checked', 'mixed')
  await expectHandy(app)
  await app.tick('云栖智售总部')
  await app.tap('清除')
  for (const name of ['全选', '云栖智售总部', '西湖便利', '滨江鲜食']) await expect(app.checkbox(name)).toBeChecked()

  // Access that is taken away in the search doesn't live on in the organization above or in the merchants below.
  await app.search('华东')
  // The box is ticked through the organization above it, so this tap takes the tick away.
  await app.tick('华东大区')
  await app.tap('清除')
  await expect(app.checkbox('华东大区')).not.toBeChecked()
  await expect(app.checkbox('云栖智售总部')).toHaveAttribute('aria-checked', 'mixed')
  await app.tap('保存')
  await expectSaved(app, '修改组织')
  // A full choice sends four ids, as the next test shows. Without 华东大区 and its merchant only 1220
  // is left, and the organization above, now mixed, isn't sent either.
  expect(sent).toMatchObject([{ machineBelongType: 'PART_ORGANIZATION', selectOrgIds: [1220] }])
})

test("an organization's account changes roles with its own address, but not with a range of the old kind", async ({
  app,
  page,
}) => {
  const sent = app.sentTo(/userApp\/update/)
  await openAccounts(app, 2, '云栖智售总部')
  await app.go(/^郑雅/, '账号信息')
  await toggleRoles(app, '补货员')
  await expectSaved(app, '角色 运营主管 / 补货员')
  await page.goBack()

  // This account's range is of the old kind: the list can't show it, and the account page carries
  // a note until a new range is saved.
  await expect(app.card('冯远山')).toContainText('范围: --')
  await app.go(/^冯远山/, '账号信息')
  await expect(app.screen.getByRole('note')).toContainText('请重新选择哦!')
  // The same step succeeded for 郑雅. Here it is stopped because a range has to be chosen first.
  await toggleRoles(app, '补货员')
  await app.expectToast('请选择货柜范围！')
  await app.answer('关闭')
  await app.go(/^范围/, '修改范围')
  await app.go('下一步', '添加组织')
  await tickAnd(app, '保存', '全选')
  await expectSaved(app, '修改组织')
  await expect(app.screen.getByRole('note')).toBeHidden()
  // Role 3 is 补货员. It is missing from the second request, so the role choice that was refused and
  // closed has left no trace in the later save of the range.
  expect(sent).toMatchObject([
    { roleIds: [2, 3], selectOrgIds: [1211] },
    { roleIds: [2, 4], selectOrgIds: [1200, 1210, 1211, 1220] },
  ])
})
