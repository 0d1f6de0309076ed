/*
 * Creates accounts under a merchant and an organization login, choosing their range by cabinets,
 * line groups or organizations. The form is left for the range pages and returned to several
 * times, so the tests check that choices survive these trips and that the counts follow them. At
 * the end the recorded requests are compared with what the pages showed, and the first test also
 * logs in as the account it made.
 */
import { cards } from '../cabinets/cabinetWalk'
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import { expectSaved, openAccounts, tickAnd, toggleRoles } from './accountWalk'

async function fillIn(app: App, name: string, mobile: string) {
  await app.field('请输入名称').fill(name)
  // Typed key by key, so that the field can group and cut the digits as it does for a user.
  await app.field('请输入手机号').pressSequentially(mobile)
  await toggleRoles(app, '运营主管')
}

test('a new account logs in with its rights and sees its three cabinets', async ({ app, page }) => {
  const sent = app.sentTo(/userApp\/account\?orgId=2000$/)
  // The new number is the one logged in with, its first three digits replaced by 177, so it keeps
  // the length of a mainland number.
  const mobile = `177${(await openAccounts(app)).slice(3)}`
  await app.go('新增账号')
  // The 9 is one digit too many. The field must drop it and show the rest in groups of three, four
  // and four.
  await fillIn(app, '许诺', `${mobile}9`)
  await expect(app.field('请输入手机号')).toHaveValue(mobile.replace(/(...)(....)/, '$1 $2 '))

  await app.go('部分货柜', '添加货柜范围')
  await app.tap('确认添加')
  await app.expectToast('请选择货柜！')
  await tickAnd(app, '已选3台', 'QM2000001', 'QM2000002', 'QM2000004')
  await expectHandy(app)
  // Taking a cabinet off in the dialog also removes its tick, so two of the three go on.
  await app.dialog.getByRole('button', { name: '取消选择 QM2000004' }).click()
  await app.answer('确认添加')

  // The two are still there after another type was tried.
  await app.tap('全部货柜')
  // The same entry led to the page for adding before. Now that two cabinets are chosen it opens
  // the range itself.
  await app.go('部分货柜', '货柜范围')
  await app.go('添加货柜', '添加货柜范围')
  await expect(app.checkbox('QM2000003')).toBeVisible()
  // Cabinets that are already in the range aren't offered a second time.
  await expect(app.checkbox('QM2000001')).toBeHidden()
  await app.tick('QM2000003')
  // The code is typed in small letters and must still be found.
  await app.search('qm2000030')
  await expect(app.checkbox('QM2000030')).toBeVisible()
  // 全选 takes only what the search shows. With QM2000003, ticked before the search, that makes two
  // new cabinets, and 2 + 2 = 4.
  await tickAnd(app, '确认添加', '全选')
  await expect(app.text('已选择4台货柜')).toBeVisible()
  await app.go('移除货柜', '移除货柜范围')
  await tickAnd(app, '确认移除', 'QM2000002')
  await expect(app.text('已选择3台货柜')).toBeVisible()
  await expectHandy(app)
  await page.goBack()
  await expect(app.button('已选择3台货柜')).toBeVisible()

  // The address is refused before an account is requested: the list compared below holds a single
  // request, with an empty email.
  await app.field('请输入邮箱').fill('jiahe@example.com')
  await app.tap('确定')
  await app.expectToast('该邮箱已被使用')
  await app.field('请输入邮箱').clear()
  await expectHandy(app)
  const release = await app.hold(/userApp\/account/)
  await app.tap('确定')
  // A dispatched click skips Playwright's checks, so it reaches the button even if that is
  // disabled or covered. The creation is still held, and no second request may follow.
  await app.button('确定').dispatchEvent('click')
  release()
  await expect(app.dialog).toContainText('账号创建成功!')
  await app.answer('确定')
  await expect(app.card('许诺')).toContainText('3台货柜')
  // The cabinets added later stand in front, and QM2000002 is missing because it was removed.
  const range = { machineBelongType: 'PART_MACHINE', selectMachineIds: [2000003, 2000030, 2000001] }
  expect(sent).toEqual([
    { orgId: '2000', userName: '许诺', mobile, area: 'CN', email: '', remark: '', roleIds: [2], ...range },
  ])

  await page.goBack()
  await app.tap('退出登录')
  await app.answer('确定')
  await app.submitLogin(mobile)
  await app.openTab('货柜')
  await expect(cards(app)).toHaveText([/QM2000001/, /QM2000003/, /QM2000030/])
  await app.openTab('我的')
  await expect(app.button('修改密码')).toBeVisible()
  await expect(app.button('账号管理')).toBeHidden()
})

test('an account from abroad needs an address; its line groups are counted anew at each change', async ({
  app,
  page,
}) => {
  const sent = app.sentTo(/userApp\/account/)
  // A Hong Kong number has eight digits: a 9 and the last seven of the number logged in with.
  const mobile = `9${(await openAccounts(app)).slice(4)}`
  await app.go('新增账号')
  async function chooseArea(name: string) {
    await app.tap(/^所属地/)
    await app.dialog.getByRole('option', { name, exact: true }).click()
    await app.answer('确定')
  }
  await app.field('请输入手机号').fill('1381')
  // Changing to 美国 keeps the digits, while changing back to 中国 empties the field. The real number
  // is therefore typed only after the last choice of an area.
  await chooseArea('美国')
  await expect(app.field('请输入手机号')).toHaveValue('138 1')
  await chooseArea('中国')
  await expect(app.field('请输入手机号')).toHaveValue('')
  await chooseArea('中国香港')
  await fillIn(app, '梁家明', mobile)

  await app.go('线路分组', '添加线路分组')
  await tickAnd(app, '确认添加', '夜间补货线')
  await app.go('已选择1个线路分组，共计5台货柜', '线路分组范围')
  await app.go('添加分组', '添加线路分组')
  await expect(app.checkbox('滨江线')).toBeVisible()
  await tickAnd(app, '确认添加', '全选')
  // 全选 adds the three groups that were still missing to the one chosen before.
  await expect(app.text('已选择4个线路分组，共计27台货柜')).toBeVisible()

  await app.go('移除分组', '移除线路分组')
  await app.search('城')
  await expect(app.checkbox('滨江线')).toBeHidden()
  await app.tick('全选')
  await expectHandy(app)
  await page.goBack()
  await app.expectTitle('线路分组范围')
  // No box is ticked again: the ticks set before leaving still hold. They cover only the two
  // groups that the search had found, so four groups with 27 cabinets become two with 14.
  await app.tap('移除分组')
  await app.tap('确认移除')
  await expect(app.text('已选择2个线路分组，共计14台货柜')).toBeVisible()
  await page.goBack()
  await expect(app.button('已选择2个线路分组，共计14台货柜')).toBeVisible()

  // The email is still empty. The mainland account above was created like that, but this one is
  // refused before a request goes out.
  await app.tap('确定')
  await app.expectToast('邮箱地址格式不正确！')
  await app.field('请输入邮箱').fill('ming@example.com')
  await app.tap('确定')
  await expect(app.dialog).toContainText('账号创建成功，初始密码为手机号后6位！')
  await app.answer('确定')
  await expect(app.card('梁家明')).toContainText('14台货柜')
  expect(sent).toMatchObject([{ mobile, area: 'HK', selectGroupIds: [20002, 20004] }])
})

test("an organization's account gets its place and its range from the tree and the search", async ({ app, page }) => {
  const sent = app.sentTo(/userApp\/(account|update)/)
  const mobile = `177${(await openAccounts(app, 2, '云栖智售总部')).slice(3)}`
  const radio = (name: string) => app.screen.getByRole('radio', { name })
  await expect(app.button('货柜信息筛选')).toBeHidden()
  // The organization tree fails to load once; the retry on the page has to bring it without
  // leaving.
  await page.route(/getOrgTreeNew/, (route) => route.abort(), { times: 1 })
  await app.go('新增账号', '组织选择')
  await app.tap('重试')
  await expect(app.button('确定选择,开始创建')).toBeDisabled()

  // The choice is made in the search result and must be the same one in the tree after the search
  // is cleared.
  await app.search('西湖')
  await radio('西湖便利').click()
  await app.tap('清除')
  await expect(radio('华东大区')).toBeVisible()
  await expect(radio('西湖便利')).toBeChecked()
  await expectHandy(app)
  await app.go('确定选择,开始创建', '新增账号')
  // A merchant's account can be given line groups. For the organization chosen next, the range
  // consists of organizations instead.
  await expect(app.button('线路分组')).toBeVisible()
  await page.goBack()
  await radio('云栖智售总部').click()
  await expect(radio('西湖便利')).not.toBeChecked()
  await app.go('确定选择,开始创建', '新增账号')

  await fillIn(app, '许诺', mobile)
  await app.go('部分组织', '添加组织')
  await app.tap('保存')
  await app.expectToast('请选择组织！')
  await app.tap(/云栖智售总部/)
  await app.tick('华东大区')
  await expect(app.checkbox('云栖智售总部')).toHaveAttribute('aria-checked', 'mixed')
  await expectHandy(app)
  await app.tap('保存')
  await app.go('修改组织', '添加组织')
  // This was the last piece missing below 云栖智售总部, so the organization itself counts as chosen from
  // now on.
  await app.search('滨江')
  await tickAnd(app, '保存', '滨江鲜食')
  await app.go('查看货柜', '货柜范围')
  await expect(app.text('已选择216台货柜')).toBeVisible()
  await page.goBack()
  await app.tap('确定')
  await app.answer('确定')

  // Saved untouched, the range stays as it is.
  await app.go(/^许诺/, '账号信息')
  await app.go('修改组织', '添加组织')
  await expect(app.checkbox('西湖便利')).toBeChecked()
  await expect(app.checkbox('全选')).toBeChecked()
  await app.tap('保存')
  await expectSaved(app, '范围 部分组织')
  const range = { machineBelongType: 'PART_ORGANIZATION', selectOrgIds: [1200, 1210, 1211, 1220], roleIds: [2] }
  // Only 华东大区 and 滨江鲜食 were ticked, yet four ids are sent: the merchant below and the organization
  // above follow. The second request comes from the untouched save and must equal the first.
  expect(sent).toMatchObject([range, range])
})
