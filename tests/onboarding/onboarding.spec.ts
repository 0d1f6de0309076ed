/*
 * Files a shop with the payment services twice, once as a person and once as a company. The steps
 * build on each other: names and numbers given early turn up in later steps, and a step opens only
 * when the one before has no complaints. The first test also leaves halfway and returns, then
 * checks that a filed form is read-only and that personal data stays out of addresses and browser
 * storage. Filings are read from app.sentTo, which is set up before the form is opened.
 */
import { expectHandy } from '../handy'
import { expect, test } from '../walk'
import {
  attach,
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
  pickValidity,
  row,
  saveForLater,
  USED_NUMBER,
} from './onboardingWalk'

test('a person saves half, comes back, files once, and can only look from then on', async ({ app, page }) => {
  test.slow()
  await app.startOn(LIST)
  const addresses: string[] = []
  // Addresses are decoded, as a Chinese name would otherwise be percent-encoded and escape the
  // search at the end.
  page.on('request', (request) => addresses.push(decodeURIComponent(request.url())))
  const filings = app.sentTo(/createSubMch/)
  await openForm(app, '晨光新店')
  await app.tap('(1/3) 下一步')
  await expect(complaints(app)).toHaveText(['请选择开店主体'])
  await pick(app, '开店主体', '个人商户')
  await expect(complaints(app)).toHaveCount(0)
  await fill(app, { 手机号码: '13912340000', 店铺简称: '爱烧烤', 详细地址: '长青路1号' })
  // A change of the kind of merchant would discard unsaved input, so the app asks first, and
  // cancelling must keep both the kind and the fields.
  await pick(app, '开店主体', '企业')
  await expect(app.dialog).toContainText('将清空未保存的内容')
  await app.answer('取消')
  await expect(row(app, '开店主体')).toContainText('个人商户')
  await expect(input(app, '店铺简称')).toHaveValue('爱烧烤')
  await pickRegion(app, '经营地址', '广东省', '东莞市')
  await pick(app, '街道/乡镇地址', '长安镇')
  await expectHandy(app)
  await next(app, '2、身份信息')
  await attach(app, '身份证正面照片')
  await fill(app, { 身份证姓名: '钱多多' })
  await saveForLater(app)

  // Used twice: after switching the kind of merchant there and back, and after reopening the form.
  async function expectFirstStep() {
    await expect(input(app, '店铺简称')).toHaveValue('爱烧烤')
    await expect(row(app, '经营地址')).toContainText('广东省/东莞市')
    await expect(row(app, '街道/乡镇地址')).toContainText('长安镇')
  }
  await app.tap('上一步')
  // Everything has been saved by now, so the switch asks nothing. The company starts with empty
  // fields, and going back to the person restores the saved ones.
  await pick(app, '开店主体', '企业')
  await expect(input(app, '店铺简称')).toHaveValue('')
  await expect(row(app, '经营地址')).toContainText('请选择省市区')
  await pick(app, '开店主体', '个人商户')
  await expectFirstStep()
  await leave(app)
  await expect(await config(app, '晨光新店')).toContainText('店铺简称：爱烧烤开店主体：个人商户')
  await openForm(app, '晨光新店')
  await expectFirstStep()

  await next(app, '2、身份信息')
  await expect(input(app, '身份证姓名')).toHaveValue('钱多多')
  await fill(app, { 身份证号码: USED_NUMBER })
  await app.tap('(2/3) 下一步')
  // The front photo is not among the complaints, because it was saved with the half-finished step.
  await expect(complaints(app)).toHaveText([
    '请上传身份证反面照片',
    '此身份信息已使用，请勿重复提交',
    '请选择有效期开始时间',
    '请选择有效期结束时间',
  ])
  await attach(app, '身份证反面照片')
  await fill(app, { 身份证号码: NUMBER })
  await pickValidity(app)
  await expectHandy(app)

  await next(app, '3、结算账户')
  // Taken over from the name on the identity card.
  await expect(input(app, '开户名称')).toHaveValue('钱多多')
  // Dots and spaces are stripped from the bank account, as the summary shows.
  await fill(app, { 支付宝收款账户: 'a&b#c@example.com', 银行账号: '6222.0000 1111.2222' })
  await pickBank(app, '工商银行')
  await pickRegion(app, '开户银行所在地区', '广东省', '广州市')
  await expectHandy(app)
  await app.tap('提交资料')
  await expect(app.dialog).toContainText(/对私\s*钱多多的支付宝账户.*a&b#c@example.com.*工商银行 6222000011112222/)
  await expectHandy(app)
  // Two quick taps must file once; the list below allows a single filing.
  await app.dialog.getByRole('button', { name: FILE }).dblclick()
  await expect(app.text('资料已成功提交审核')).toBeVisible()
  await expect(app.dialog).toBeHidden()
  expect(filings).toMatchObject([
    {
      subMchInfo: { storeCityCode: '441900', storeDistrictCode: '441904', banCity: '广州市', bankCode: '440100' },
      subMchAttachment: [280, 281, expect.any(Number), expect.any(Number)],
    },
  ])

  await app.tap('返回')
  const card = await config(app, '晨光新店')
  await expect(card.getByText('资料审核中，预计5分钟左右')).toHaveCount(2)
  await expect(card.getByRole('button')).toHaveText(['', '查看资料'])
  await openForm(app, '晨光新店', '查看资料')
  await app.expectTitle('查看资料')
  // Anything that could still change the form: enabled inputs and pickers, and the buttons that
  // add or remove photos.
  const editable = app.screen
    .locator('.qmv-form')
    .locator('input:enabled, .select:enabled, .field:enabled, .add, .remove')
  for (const heading of ['2、身份信息', '3、结算账户']) {
    // Checked before moving on, so the loop covers the first two steps and the line after it the
    // third.
    await expect(editable).toHaveCount(0)
    await next(app, heading)
  }
  await expect(editable).toHaveCount(0)
  await expect(app.screen.locator('.qmv-action-bar').getByRole('button')).toHaveText(['上一页'])
  await app.tap('返回')
  await app.expectTitle('服务商进件')

  // The bank account is searched for without its separators, the form in which the app shows it.
  const personal = new RegExp(`${NUMBER}|钱多多|6222000011112222|a&b#c`)
  // Addresses with /preCheck are exempt from the search.
  expect(addresses.filter((address) => personal.test(address) && !address.includes('/preCheck'))).toEqual([])
  expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage, history.state]))).not.toMatch(personal)
})

test('a company files with its licence, an agent and a corporate account', async ({ app, page }) => {
  test.slow()
  await app.startOn(LIST)
  const filings = app.sentTo(/createSubMch/)
  await openForm(app, '晨光新店')
  await pick(app, '开店主体', '企业')
  await fill(app, { 手机号码: '13912340000', 邮箱: 'a@example.com', 店铺简称: '新店有限公司', 详细地址: '德辅道1号' })
  await pickRegion(app, '经营地址', '香港特别行政区', '香港特别行政区', '湾仔区')

  await next(app, '2、营业执照')
  await attach(app, '营业执照片')
  await fill(app, {
    '营业执照注册号/统一社会信用代码': '91330106MA2',
    商户名称: '新店有限公司',
    '经营者/法人代表姓名': '孙立',
  })
  await expectHandy(app)

  await next(app, '3、身份信息')
  // The name comes from the licence step, which is why the identity card's name is not filled in
  // here.
  await expect(app.text('请填写【孙立】的身份信息')).toBeVisible()
  await attach(app, '身份证正面照片', '身份证反面照片')
  await fill(app, { 身份证号码: NUMBER })
  await pickValidity(app)

  await next(app, '4、超级管理员信息')
  await expect(input(app, '超级管理员证件号码')).toHaveValue(NUMBER)
  // The administrator starts out with the legal representative's number. Choosing the agent clears
  // it, and the empty field complains at once.
  await app.text('经办人').click()
  await expect(complaints(app)).toHaveText(['身份证号码不能为空'])
  await pick(app, '证件类型', '其他国家或地区居民-护照')
  await attach(app, '上传说明函', '证件正面照片', '证件反面照片')
  await fill(app, { 证件姓名: 'Ann Lee', 证件号码: 'E1234567' })
  await row(app, '证件有效期结束时间').getByRole('button').click()
  await app.dialog.getByRole('option', { name: '按日期选择' }).click()
  // Closing the date picker leaves the option without a date, so confirming is refused until a
  // date has been taken.
  await app.dialog.getByRole('button', { name: '关闭' }).click()
  await expect(page.getByRole('dialog', { name: '选择日期' })).toBeHidden()
  await app.answer('确定')
  await app.expectToast('请选择日期')
  await app.dialog.getByRole('option', { name: '按日期选择' }).click()
  await app.answer('确定')
  await expect(row(app, '证件有效期结束时间')).toContainText(/\d{4}-\d\d-\d\d/)
  await row(app, '证件有效期开始时间').getByRole('button').click()
  await app.answer('确定')
  await expectHandy(app)

  await next(app, '5、结算账户')
  // A company cannot change this type; the summary later shows 对公.
  await expect(row(app, '微信账户类型').getByRole('button', { name: '对公' })).toBeDisabled()
  await row(app, '开户银行').getByRole('button').click()
  await app.field('请输入关键字查询').fill('开发')
  await expect(app.dialog.getByRole('radio')).toHaveCount(1)
  await expectHandy(app)
  // Narrowing the list to one bank does not choose it, so confirming is still refused.
  await app.answer('确定')
  await app.expectToast('请选择开户银行')
  await app.dialog.getByText('国家开发银行').click()
  await app.answer('确定')
  await fill(app, { 支付宝收款账户: 'used@example.com', 银行账号: '100200' })
  await pickRegion(app, '开户银行所在地区', '北京市', '北京市', '朝阳区')
  await app.tap('提交资料')
  // This bank needs a branch, while the first test files 工商银行 without one.
  await expect(complaints(app)).toHaveText(['此支付宝账户已使用，请勿重复提交', '请输入开户银行支行'])
  await fill(app, { 支付宝收款账户: 'new@example.com', 开户银行支行: '北京分行' })
  await app.tap('提交资料')
  await expect(app.dialog).toContainText(/对公\s*新店有限公司的开户银行/)
  await app.answer(FILE)
  await app.tap('返回主页查看入驻进度')
  await expect(await config(app, '晨光新店')).toContainText('进件中')
  // Six of these were attached above: the licence, two sides of the identity card, the letter and
  // two sides of the passport.
  expect(filings[0]?.subMchAttachment).toHaveLength(8)
  // For Beijing, where province and city have the same name, banCity holds the district; the first
  // test gets the city, 广州市.
  expect(filings[0]?.subMchInfo).toMatchObject({
    storeProvinceCode: '810000',
    storeCityCode: '810000',
    legalName: '孙立',
    idHolderType: '2',
    adminName: 'Ann Lee',
    adminCertType: 2,
    banCity: '朝阳区',
  })
})
