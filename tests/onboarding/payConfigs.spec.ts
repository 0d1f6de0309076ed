/*
 * Exercises the list of payment configurations and the dialogs that open from its cards, leaving
 * the application form to other specs. Each test starts its own app, finds cards through config or
 * tapOn, and reads the outcome from a dialog, a toast or the card itself. Where a reply is lost,
 * refused or late, one call is replaced or held and the page is then checked for what it still
 * claims. Bodies gathered by sentTo show what really went out, so a collector has to exist before
 * the tap it watches.
 */
import { expectHandy } from '../handy'
import { expect, test } from '../walk'
import { config, LIST, leave, tapOn } from './onboardingWalk'

test('a configuration is added, renamed and deleted', async ({ app }) => {
  await app.startOn('/pages/my/my')
  await app.tap('商户进件管理')
  const names = app.sentTo(/addSecondaryMerchant|updateSubBasePayInfo/)
  const name = app.field('请输入支付配置名称')
  // Shows that the name is taken, which the refused renaming further down relies on.
  await config(app, '晨光新店')

  await app.tap('新增进件')
  await app.answer('确定')
  await expect(app.dialog.getByRole('alert')).toHaveText('请输入支付配置名称')
  await expectHandy(app)
  await name.fill('王小二')
  // Two quick taps must add one configuration: the list of sent names at the end has 王小二（收直） once.
  await app.dialog.getByRole('button', { name: '确定' }).dblclick()
  await expect(app.button('请选开店主体')).toBeEnabled()
  await leave(app)

  await tapOn(app, '王小二', '修改名称')
  await expect(name).toHaveValue('王小二')
  await name.fill('晨光新店')
  await app.answer('确定')
  await app.expectToast('支付配置名称已存在')
  await name.fill('王小三')
  await app.answer('确定')
  await expect(app.dialog).toBeHidden()
  const card = await config(app, '王小三')
  await expect(card).toContainText(/未进件.*店铺简称：-开店主体：-.*点击“提交资料”提交入驻申请/)
  await expect(card.getByRole('button')).toHaveText(['', '删除', '提交资料'])
  // Three bodies went out: the addition, the renaming refused as a duplicate, and the accepted
  // one. The empty name was stopped before sending, and the suffix was joined to what was typed.
  expect(names.map(({ payInfoName }) => payInfoName)).toEqual(['王小二（收直）', '晨光新店（收直）', '王小三（收直）'])

  await tapOn(app, '王小三', '删除')
  await expect(app.dialog).toContainText('是否确认删除王小三（收直）？')
  await app.answer('确定')
  await app.expectToast('删除成功')
  // The locator is looked up afresh, so the card found before the deletion can now be reported as
  // gone.
  await expect(card).toBeHidden()
})

test('each channel offers what its step waits for', async ({ app, page }) => {
  test.slow()
  await app.startOn(LIST)
  // Closes the dialog at the end, since an open one would cover the card that the next reading
  // taps.
  async function read(name: string, button: string, text: RegExp) {
    await tapOn(app, name, button)
    await expect(app.dialog).toContainText(text)
    await expectHandy(app)
    await app.answer('关闭')
  }
  await read('晨光食品', '查看原因', /微信资料审核不通过.*不清晰.*请补充声明/)
  await read('晨光食品', '查看签约方法', /支付宝签约方法/)
  await read('晨光小铺', '查看原因', /支付宝资料审核不通过.*实名/)
  await read('晨光小铺', '立即进行微信签约', /^微信签约.*签约人周明远.*截图后使用微信识别二维码/)

  await tapOn(app, '晨光商贸', '立即进行微信验证')
  await expect(app.dialog.getByRole('img', { name: '二维码' })).toBeVisible()
  await app.tab('账户打款').click()
  await expect(app.dialog).toContainText(/付款户名杭州晨光商贸有限公司.*汇款金额1\.24/)
  await expectHandy(app)
  await app.answer('关闭')
  // An old amount must not stand in for one that didn't come.
  await page.route('**/getWxValidationUrlByPayInfoId?*', (route) => route.abort(), { times: 1 })
  await tapOn(app, '晨光商贸', '立即进行微信验证')
  await app.tab('账户打款').click()
  await expect(app.dialog).not.toContainText('汇款金额')
  await app.answer('重试')
  await expect(app.dialog).toContainText('汇款金额1.24')
  await app.answer('关闭')

  await read('晨光果园', '立即进行管理员绑定', /绑定超级管理员的微信号.*【超级管理员】.*杭州晨光果园商行/)
  // Code 200 with data false is a refusal too. It is given once, so the first round of the loop
  // below sees 登记失败 and the second gets the back end's 登记成功.
  await page.route('**/avFranchiseeEntry?*', (route) => route.fulfill({ json: { code: 200, data: false } }), {
    times: 1,
  })
  for (const outcome of ['登记失败', '登记成功']) {
    await tapOn(app, '晨光果园', '立即重新登记')
    await app.answer('确定')
    await app.expectToast(outcome)
  }
  await expect(await config(app, '晨光果园')).toContainText('支付宝登记 登记成功')
  await read('晨光茶饮', '查看原因', /暂不支持支付分/)
  await expect(await config(app, '晨光夜市')).toContainText('资料审核中')
})

test('a merchant links a finished configuration, once', async ({ app }) => {
  await app.startOn(LIST, 2, '青禾社区店')
  const card = await config(app, '青禾社区')
  await expect(card).toContainText(/商户ID：2088\d+商户ID：16\d+/)
  await expect(card.getByRole('listitem')).toHaveCount(0)
  await app.tap('关联支付')
  await expect(app.dialog).toContainText('重复关联将被替换为新的支付配置')
  await app.answer('确定')
  await expect(app.dialog).toContainText('绑定成功！')
  await app.answer('确定')
  // The same tap that asked for confirmation before now gives only a toast.
  await app.tap('关联支付')
  await app.expectToast('已关联此支付配置')
})

test('whoever has left the list on a slow line is not asked to link', async ({ app, page }) => {
  await app.startOn(LIST, 2, '青禾社区店')
  const release = await app.hold(/preCheckBeforeApply/, () => app.tap('关联支付'))
  await page.goBack()
  await expect(app.tabBar).toBeVisible()
  // Listening starts before the release, or the request could finish unnoticed.
  const late = page.waitForEvent('requestfinished', (request) => request.url().includes('preCheckBeforeApply'))
  release()
  await late
  // Playwright clicks only what nothing covers, so a question raised by the late reply would block
  // this tap.
  await app.tap('商户进件管理')
  await config(app, '青禾社区')
})

test('an organization links one more, to hand down', async ({ app }) => {
  await app.startOn(LIST, 2, '云栖智售总部')
  await tapOn(app, '云栖智售总部', '关联支付')
  await app.expectToast('已关联此支付配置')
  // Collecting starts after the refused attempt, and the single body belongs to 云栖新零售.
  const links = app.sentTo(/applySubMchPayInfoForOrg/)
  await tapOn(app, '云栖新零售', '关联支付')
  await expect(app.dialog).toContainText('分配支付配置在pc端:')
  await app.answer('确定')
  await expect(app.dialog).toBeHidden()
  expect(links).toHaveLength(1)
})

test('a merchant with a foreign way of payment has nothing to apply for', async ({ app }) => {
  await app.startOn(LIST, 2, '青禾校园店')
  await expect(app.text('无需进行支付进件申请')).toBeVisible()
  await expect(app.button('新增进件')).toBeHidden()
})
