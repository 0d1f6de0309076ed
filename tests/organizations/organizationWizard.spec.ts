/*
 * Walks through creating an organization or a merchant: the choice of a parent, three steps of
 * fields, and the request that ends them. Each test enters by openPicker and moves on with the
 * helpers of organizationWalk, so a later step relies on what the earlier ones filled in. What the
 * app sends is gathered by app.sentTo, which has to listen before the last tap, and is compared
 * after the toast. Around that main path the tests go back, change earlier answers and start
 * again, to see what is kept and what is dropped.
 */
import { expectHandy } from '../handy'
import { choose, picture } from '../pictureWalk'
import { type App, expect, test } from '../walk'
import { changeUser, chip, FIRST, fillBasics, giveAll, grantOnlyCabinets, SECOND, THIRD } from './organizationWalk'

/**
 * Hands back what startOn returns, a mobile number from which the callers derive further numbers,
 * so that these vary with the account.
 */
async function openPicker(app: App) {
  const mobile = await app.startOn('/pages/my/my', 2, '云栖智售总部')
  await app.go('新增组织', '组织选择')
  return mobile
}

/**
 * `place` counts from zero among the buttons whose name begins with 所属地, so 2 means the third of
 * them. The option alone is not enough: 确定 has to follow it.
 */
async function chooseArea(app: App, place: number, area: string) {
  await app
    .button(/^所属地/)
    .nth(place)
    .click()
  await app.dialog.getByRole('option', { name: area }).click()
  await app.answer('确定')
}

test('whoever goes back while the wizard is prepared does not get it after all', async ({ app, page }) => {
  await openPicker(app)
  // Keeps the reply out while the tap has already been made, so that the step back falls between
  // question and answer.
  const release = await app.hold(/findOrganizationById/, () => app.tap('确认选择,开始创建'))
  await page.goBack()
  await expect(app.tabBar).toBeVisible()
  // The wait has to stand before release(), or the response could pass before anyone listens for
  // it.
  const answered = page.waitForResponse(/findOrganizationById/)
  release()
  await answered
  // Tapped only after the late answer is in. Had that answer still opened the wizard, this button
  // or the title below would not be found.
  await app.tap('新增组织')
  await app.expectTitle('组织选择')
})

test('an organization is created with its merchant and their administrators, and nothing is lost on the way', async ({
  app,
}) => {
  // Triples the time limit, as this one test goes through all steps more than once.
  test.slow()
  const mobile = await openPicker(app)
  // From 13812345678 these become 13912345678 and 92345678: the first differs from the login in
  // its prefix only, the second has the eight digits of a Hong Kong number.
  const [own, abroad] = [`139${mobile.slice(3)}`, `9${mobile.slice(4)}`]
  await expect(app.radio('华东大区')).toBeVisible()
  await expect(app.radio('滨江鲜食')).toBeHidden()
  await expectHandy(app)
  await app.search('华东')
  await app.radio('华东大区').click()
  // The choice was made in a filtered list and has to outlive the end of the search.
  await app.tap('清除')
  await expect(app.radio('华东大区')).toBeChecked()
  await app.go('确认选择,开始创建', FIRST)

  await fillBasics(app, '西湖便利', `137${mobile.slice(3)}`)
  await expect(app.screen.getByRole('alert')).toHaveText('该名称已经存在')
  await expectHandy(app)
  await app.field('请输入名称').fill('苏州片区')
  await app.go('下一步', SECOND)
  // With nothing chosen the step stays and names both gaps at once; an array in toHaveText checks
  // number and order of the alerts too.
  await app.tap('下一步')
  await expect(app.screen.getByRole('alert')).toHaveText(['请选择功能权限', '请选择商品权限'])

  await app.go('点击设置权限', '功能权限设置')
  await grantOnlyCabinets(app)
  await expectHandy(app)
  await app.go('确认', SECOND)
  await app.go('点击分配商品库', '商品权限设置')
  // Waits for the list, so that 全选 is ticked with its rows in place.
  await expect(app.checkbox('平台商品库')).toBeVisible()
  await app.tick('全选')
  await expectHandy(app)
  await app.go('确认', SECOND)
  await chip(app, '默认商品库').click()
  await app.go('点击分配角色', '分配角色')
  await app.tick('区域督导')
  await expect(app.checkbox('系统管理员')).toBeHidden()
  await expectHandy(app)
  await app.go('确认', SECOND)
  await app.tap('请选择支付配置')
  await expect(app.dialog.getByRole('option')).toHaveText(['合作企业代收', '华东大区（收直）', '华东大区直连'])
  await app.dialog.getByRole('option', { name: '合作企业代收' }).click()
  await app.answer('确定')
  await app.field('请输入公司').fill('C-88')
  await expectHandy(app)
  await app.go('下一步', THIRD)

  // The account was not typed here: it comes from the phone number of the first step, which began
  // with 137.
  await expect(app.field('请输入登录账号')).toHaveValue(/^137/)
  await app.tick('在该组织下创建一个商户')
  await app.tick('为上述商户快捷创建一个系统管理员')
  await app.field('请输入商户名称').fill('园区店')
  await app.field('请输入客服电话').fill('400-123-4567')
  // With a second administrator asked for, these fields exist twice; last() is the one of the
  // merchant, first() the one of the organization.
  await app.field('请输入用户名称').last().fill('何嘉')
  await chooseArea(app, 2, '中国香港')
  await app.field('请输入登录账号').last().fill(abroad)
  // From here the walk goes back to the first step and forward again, to see that the third step
  // keeps what was typed and the second what was chosen.
  await app.go('上一步', SECOND)
  await app.radio(/^销量/).click()
  await app.go('点击修改商品库', '商品权限设置')
  // Left by 返回 instead of 确认, so the goods chosen before have to stand unchanged.
  await app.go('返回', SECOND)
  await app.go('上一步', FIRST)
  // The new number has to reach the account on the third step, which still followed the old one,
  // while the account typed by hand for the merchant stays as it is.
  await app.field('请输入负责人电话').fill(own)
  await app.go('下一步', SECOND)
  await expect(app.button(/^移除/)).toHaveCount(4)
  await app.go('下一步', THIRD)
  await expect(app.field('请输入登录账号').first()).toHaveValue(own)
  await app.go('点击分配角色', '分配角色')
  await app.tick('区域督导')
  await app.go('确认', THIRD)
  await app.tap('确认创建')
  await expect(app.screen.getByRole('alert')).toHaveText('请输入邮箱')
  await expectHandy(app)
  await app.field('请输入用户邮箱').last().fill('hejia@example.com')

  // Listens before the click, and goes on collecting through the double click that follows.
  const sent = app.sentTo(/organizationApp\/insert/)
  await app.button('确认创建').dblclick()
  await app.expectToast('创建成功！')
  // toMatchObject lets further fields pass, but an array must have the same length. One entry
  // therefore also proves that the double click sent a single request.
  expect(sent).toMatchObject([
    {
      parentId: '1210',
      menuIds: [1101, 1100],
      orgRoleIds: [4],
      merchantRoleIds: [4],
      organizationConfigs: { tallyType: 2, thirdMerchantId: 'C-88' },
      defaultMerchantSysUser: { userName: abroad, area: 'HK' },
    },
  ])
  // Signs in with the number that replaced the first one, which works only if the administrator
  // was created with the later value.
  await changeUser(app, own)
  await expect(app.button(/苏州片区$/)).toBeVisible()
  await app.tap(/园区店$/)
  await expect(app.tabBar.getByRole('button')).toHaveText(['首页', '货柜', '我的'])
})

test('a merchant takes one pay configuration, says how it tallies, and leaves nothing to the next creation', async ({
  app,
}) => {
  await openPicker(app)
  await app.go('确认选择,开始创建', FIRST)
  await fillBasics(app, '钱江店', '0571-88886666')
  await app.go('下一步', SECOND)
  await giveAll(app)
  await app.go('下一步', THIRD)
  await app.tick('快捷创建一个组织系统管理员')
  await app.tap('确认创建')
  await app.expectToast('请选择一种快捷创建方式')
  await app.go('上一步', SECOND)
  await app.go('上一步', FIRST)
  await app.tap('返回')
  // Declining the question keeps the wizard open on its first step, where the next line goes on.
  await app.answer('取消')

  await app.radio('商户').click()
  await app.field('请输入客服电话').fill('95188')
  await chooseArea(app, 1, '中国香港')
  // The change of area has emptied the number typed before it, so the area has to be chosen first
  // and the number filled in afterwards.
  await expect(app.field('请输入客服电话')).toHaveValue('')
  await app.field('请输入客服电话').fill('21234567')
  await app.go('下一步', SECOND)
  // The order matters: the first button is there while nothing is chosen, the second once
  // something is. The second pick replaces the first, which is why payInfoIds below holds a single
  // id.
  for (const [button, name] of Object.entries({
    请选择支付配置: '云栖智售总部直连',
    点击修改支付配置: '云栖智售总部（收直）',
  })) {
    await app.tap(button)
    await app.dialog.getByRole('option', { name }).click()
    await expect(chip(app, name)).toBeVisible()
  }
  // Without `exact` the name would also match every radio that merely contains a 2.
  await app.screen.getByRole('radio', { name: '2', exact: true }).click()
  await app.radio(/^一次性盘点补货/).click()
  await app.tick('一次性理货-盘点')
  await app.tap('酒类提醒说明')
  await expectHandy(app)
  await app.go('下一步', THIRD)
  await expectHandy(app)
  const sent = app.sentTo(/organizationApp\/insert/)
  await app.tap('确认创建')
  await app.expectToast('创建成功！')
  const organizationConfigs = { allowWechatSettleingOrder: 2, inventoryTallyType: 2, inventoryBeforePhoto: true }
  expect(sent).toMatchObject([
    { customArea: 'HK', payInfoIds: ['21200'], isCreateAdminUser: false, organizationConfigs },
  ])

  await app.go('新增组织', '组织选择')
  await app.go('确认选择,开始创建', FIRST)
  await fillBasics(app, '城北片区', '95188')
  await app.go('下一步', SECOND)
  // The button offers to set permissions, not to change them, so those given by giveAll in the
  // creation before are gone.
  await expect(app.button('点击设置权限')).toBeVisible()
  await app.tap('返回')
  await app.answer('确定')
  await expect(app.button('新增组织')).toBeVisible()
})

test('a licence is stamped, keeps its size, and goes with the creation', async ({ app, page }) => {
  await openPicker(app)
  await app.go('确认选择,开始创建', FIRST)
  await fillBasics(app, '城北片区', '95188')
  await app.go('点击上传', '经营亮证')
  await app.tap('确 认')
  await app.expectToast('请上传营业执照')
  const photo = await picture(app, 'IMG_0412.JPEG', 4000, 3000, 1500, 'image/jpeg')
  // The same bytes and the same type under another name: it is the ending .webp that gets the file
  // refused.
  await choose(app, app.button('添加图片').first(), [{ ...photo, name: 'licence.webp' }])
  await app.expectToast('只能上传png，jpg格式的图片')
  await choose(app, app.button('添加图片').first(), [photo])
  await app.tap('图片1')
  // The lower half of the photo is plain, so whatever is darker there is the stamp.
  const { width, stamped } = await app.dialog.locator('img').evaluate(async (image: HTMLImageElement) => {
    await image.decode()
    // A tenth of the 3000 pixels in width, which leaves few values to look through.
    const pen = new OffscreenCanvas(300, 225).getContext('2d') as OffscreenCanvasRenderingContext2D
    pen.drawImage(image, 0, 0, 300, 225)
    // Every fourth value from index 2 is blue. Rows 120 to 219 lie below the middle at 112. The
    // plain ground #357 has a blue of 119, so the limit of 108 leaves room for the losses of JPEG.
    const blues = pen.getImageData(0, 120, 300, 100).data.filter((_, index) => index % 4 === 2)
    return { width: image.naturalWidth, stamped: blues.filter((blue) => blue < 108).length }
  })
  // The photo of 4000 comes out 3000 wide, and more than 50 dark pixels are asked for so that a
  // few stray ones don't pass as a stamp.
  expect([width, stamped > 50]).toEqual([3000, true])
  const saved = page.waitForEvent('download')
  await app.answer('下载')
  await app.expectToast('已保存到相册')
  await saved
  await app.answer('经营资质')
  await app.go('确 认', FIRST)
  await expect(app.button('点击修改')).toBeVisible()

  await app.go('下一步', SECOND)
  await giveAll(app)
  await app.go('下一步', THIRD)
  await app.tick('以上都不用')
  // A creation under way can't be given up any more.
  const release = await app.hold(/organizationApp\/insert/)
  await app.tap('确认创建')
  await app.tap('返回')
  await expect(app.dialog).toBeHidden()
  release()
  await app.go('组织管理', '组织选择')
  await app.radio('城北片区').click()
  await app.go('确认选择,进入详情', '组织管理')
  await app.go('点击修改', '经营亮证')
  await expect(app.text('审核状态：待审核')).toBeVisible()
})
