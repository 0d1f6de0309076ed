// Applications that were rejected, and those made on a bad line.

import { choose, picture } from '../pictureWalk'
import { expect, test } from '../walk'
import {
  complaints,
  config,
  FILE,
  fill,
  input,
  LIST,
  leave,
  NUMBER,
  next,
  openForm,
  pick,
  pickBank,
  pickRegion,
  row,
  saveForLater,
  USED_NUMBER,
} from './onboardingWalk'

// One of them double taps.
test.use({ isHasty: false })

test("what WeChat Pay alone rejected opens with Alipay's fields locked; a lost reply files nothing twice", async ({
  app,
  page,
}) => {
  await app.startOn(LIST)
  await openForm(app, '晨光食品')
  // The list and the form carry different names: the card is 晨光食品, while the Alipay short name was
  // changed to 晨光食品零售 and stays locked with the rest of Alipay's fields.
  await expect(app.text('支付宝商户简称已改为：晨光食品零售')).toBeVisible()
  for (const label of ['手机号码', '店铺简称']) await expect(input(app, label)).toBeDisabled()
  for (const label of ['开店主体', '经营地址']) await expect(row(app, label).getByRole('button')).toBeDisabled()
  await fill(app, { 邮箱: 'new@example.com', 详细地址: '晨光路90号' })
  await next(app, '2、营业执照')
  await app.tap('(2/5) 下一步')
  await expect(complaints(app)).toHaveText(['请填写补充声明'])
  await fill(app, { 补充说明: '不涉及特许经营' })
  // A double tap must not pass the next step unseen.
  await app.button('(2/5) 下一步').dblclick({ delay: 30 })
  await expect(app.text('3、身份信息')).toBeVisible()
  for (const heading of ['4、超级管理员信息', '5、结算账户']) await next(app, heading)
  await expect(input(app, '支付宝收款账户')).toBeDisabled()
  await expect(input(app, '银行账号')).toBeEnabled()
  await expect(row(app, '开户银行支行')).toBeHidden()

  const filing = '**/createSubMch'
  // With code 200 and data false the filing is refused, yet the dialog stays open: FILE is
  // answered a second time below without another tap on 提交资料.
  await page.route(filing, (route) => route.fulfill({ json: { code: 200, data: false, message: '渠道繁忙' } }))
  await app.tap('提交资料')
  await app.answer(FILE)
  await app.expectToast('渠道繁忙')
  // Playwright tries the newest matching route first, so this one takes over from the refusal. The
  // fetch lets the back end store the filing before the abort hides its reply, which is why the
  // page can only say that the outcome is unknown.
  await page.route(filing, (route) => route.fetch().then(() => route.abort()))
  await app.answer(FILE)
  await expect(app.dialog).toContainText('操作结果未知')
  await app.answer('确定')
  await expect(app.dialog).toBeHidden()
  await page.route('**/getSecondaryMerchantsPage', (route) => route.abort(), { times: 1 })
  await leave(app)
  // The first reading of the list was cut off, so no card may offer to file again. After the retry
  // the card shows that the filing did arrive.
  await expect(app.button('提交资料')).toHaveCount(0)
  await app.tap(/重试/)
  await expect(await config(app, '晨光食品')).toContainText(/待签约.*资料审核中/)
})

test("a sole trader's corporate account and its bank's need of a branch outlast steps and a restore", async ({
  app,
}) => {
  await app.startOn(LIST)
  async function toSettlement() {
    await openForm(app, '晨光早点')
    await next(app, '2、营业执照')
    await fill(app, { 补充说明: '无' })
    for (const heading of ['3、身份信息', '4、超级管理员信息', '5、结算账户']) await next(app, heading)
  }
  await toSettlement()
  // The holder starts as the person. Once the account type is 对公 it must be the business, and the
  // same check after the restore expects 杭州晨光早点商行.
  await expect(input(app, '开户名称')).toHaveValue('周明远')
  await pick(app, '微信账户类型', '对公')
  await pickBank(app, '杭州银行')
  await app.tap('上一步')
  await next(app, '5、结算账户')
  await saveForLater(app)
  await leave(app)

  await toSettlement()
  await expect(input(app, '开户名称')).toHaveValue('杭州晨光早点商行')
  await expect(app.text('请输入【周明远】的支付宝账户')).toBeVisible()
  await app.tap('提交资料')
  // An array with one text demands exactly one complaint: the bank restored from the draft still
  // asks for its branch, and no other field does.
  await expect(complaints(app)).toHaveText(['请输入开户银行支行'])
})

test('on a bad line nothing is overwritten, left out or judged by a late reply', async ({ app, page }) => {
  await app.startOn(LIST)
  // The route is spent after one request, so a retry reaches the back end. The trailing star also
  // matches a query string.
  const failOnce = (call: string) => page.route(`**/${call}*`, (route) => route.abort(), { times: 1 })
  await failOnce('getLastSubMchInfoWithAttachment')
  await (await config(app, '晨光新店')).getByRole('button', { name: '提交资料' }).click()
  await expect(app.button('重试')).toBeVisible()
  await expect(app.button('临时保存')).toBeHidden()
  await app.tap('重试')

  await pick(app, '开店主体', '个人商户')
  await fill(app, { 手机号码: '13912340000', 店铺简称: '爱烧烤', 详细地址: '长青路1号' })
  await failOnce('getNextLevelRegions')
  await pickRegion(app, '经营地址', '广东省', '中山市')
  // An aborted request has no response, so this waits for the streets to be asked for anew, which
  // the tap on the next step brings about.
  const streets = page.waitForResponse('**/getNextLevelRegions?*')
  await app.tap('(1/3) 下一步')
  await expect(complaints(app)).toHaveText(['请选择乡镇/街道'])
  await streets
  await pick(app, '街道/乡镇地址', '南头镇')
  await next(app, '2、身份信息')

  const photo = await picture(app, 'photo.png', 160, 100)
  const front = app.button('身份证正面照片')
  await choose(app, front, [{ ...photo, name: 'photo.gif' }])
  await app.expectToast('只能上传png，jpg格式的图片')
  await failOnce('uploadImageWithOssPath')
  await choose(app, front, [photo])
  await app.expectToast('上传失败')
  // A name without an extension passes with the type image/jpeg, whereas photo.gif above was
  // refused for its name.
  await choose(app, front, [{ ...photo, name: 'capture', mimeType: 'image/jpeg' }])
  await expect(front).toBeHidden()

  // The check of the used number is held until the field contains another one. Its late verdict
  // must not be pinned on NUMBER.
  const release = await app.hold(new RegExp(`checkFiled=${USED_NUMBER}`))
  await fill(app, { 身份证号码: USED_NUMBER, 身份证姓名: '钱多多' })
  await fill(app, { 身份证号码: NUMBER })
  const late = page.waitForEvent('requestfinished', (request) => request.url().includes(USED_NUMBER))
  release()
  await late
  const reverse = app.button('身份证反面照片')
  await choose(app, reverse, [{ ...photo, name: 'card.back.JPEG', mimeType: 'image/jpeg' }])
  await expect(reverse).toBeHidden()
  await expect(complaints(app)).toHaveCount(0)
  // Entering the used number again does bring the complaint, which proves that the silence above
  // was not due to a check that accepts everything.
  await fill(app, { 身份证号码: USED_NUMBER })
  await expect(complaints(app)).toHaveText(['此身份信息已使用，请勿重复提交'])
})
