/*
 * Adds, copies, edits and deletes the entries of a brand strategy and of a price strategy. A test
 * opens a seeded strategy, collects the requests it will count, fills in the form and returns to
 * the detail, whose rows show what was stored. The counts of collected requests matter as much as
 * the rows, since an entry must not go out twice. Where a reply is to be lost or a timer to run,
 * the route or the clock is set up beforehand.
 */
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import {
  alerts,
  answerOnce,
  barcodeOf,
  ECHO,
  field,
  openStrategy,
  row,
  rows,
  seeded,
  showScope,
  TOP,
} from './strategyWalk'

/**
 * Fills the last card of the form, so after another brand has been added it works on the new one.
 * The count is text, which lets a test type an invalid number.
 */
async function reserve(app: App, brand: string, count: string) {
  const card = app.screen.locator('.qmv-form').last()
  await card.getByRole('textbox').first().fill(brand)
  // The suggestion is looked up on the whole screen and not within the card.
  await app.screen.getByRole('option', { name: brand }).click()
  await card.getByLabel('预留').fill(count)
}

test('brands are reserved within the budget and stored once; others are copied, and two deleted', async ({ app }) => {
  await openStrategy(app, seeded.brands)
  const [added, echoes] = [app.sentTo(/policyBrand\/add/), app.sentTo(ECHO)]
  await expect(rows(app)).toHaveCount(2)
  await app.go('复制已有条目', '复制已有新增条目')
  await expect(app.button('确认复制')).toBeDisabled()
  await row(app, '零食节陈列').click()
  await expectHandy(app)
  await app.tap('确认复制')
  await app.expectToast('复制成功！')
  // Copying adds the two entries of the chosen strategy to the two already there.
  await expect(rows(app)).toHaveCount(4)

  await app.search('半山叶')
  await expect(rows(app)).toHaveCount(1)
  await app.go('手动新增条目')
  await app.tap('确定')
  await expect(alerts(app)).toHaveText(['品牌信息不能为空', '预留信息不能为空'])
  await field(app, '请输入').click()
  // This brand is already in the strategy, so it cannot be reserved a second time.
  await expect(app.screen.getByRole('option', { name: '云涧' })).toBeDisabled()
  await reserve(app, '泡泡岛', '-41')
  // The minus sign is dropped and 41 is cut to the 40 places still free. That uses up the budget,
  // so no further brand can be added until the count is lowered.
  await expect(field(app, '预留')).toHaveValue('40')
  await app.tap('增加品牌条目')
  await app.expectToast('您没有多余的预留位了')
  await field(app, '预留').fill('25')
  await app.tap('增加品牌条目')
  await app.tap('增加品牌条目')
  // Of 40 free places 25 are now taken, which leaves 15.
  await expect(app.text('可设置预留位置50个，剩余预留位15个')).toBeVisible()
  await expectHandy(app)
  // Two cards were added; removing one of them leaves a single empty card for the next brand.
  await app.button('删除').nth(1).click()

  // Only the announcement after the save fails. The entries are stored by then, so success is
  // still reported.
  await answerOnce(app, ECHO, { code: 500, message: '系统繁忙' })
  await reserve(app, '橙街', '20')
  await app.tap('确定')
  await app.expectToast('新增成功')
  // The array allows just one request for both brands. The 20 typed for the second was cut to the
  // 15 places left.
  expect(added).toMatchObject([
    {
      brandList: [
        { brandNum: 25, maxNum: 25 },
        { brandName: '橙街', brandNum: 15, maxNum: 10 },
      ],
    },
  ])

  await app.expectTitle('策略详情')
  await app.tap('清除')
  await showScope(app, '商户')
  await app.tab('策略条目').click()
  await app.go('删除条目')
  await expect(app.button('确认删除')).toBeDisabled()
  await row(app, '云涧').click()
  await row(app, '脆脆谷').click()
  await expect(app.text('已选2项')).toBeVisible()
  await answerOnce(app, ECHO, { code: 500, message: '系统繁忙' })
  await app.tap('确认删除')
  await app.answer('确定')
  await app.expectToast('删除成功')
  // Four entries plus two new ones less two deleted leaves these four, the copied ones among them.
  await expect(rows(app)).toHaveText([/半山叶/, /麦小满/, /泡泡岛/, /品牌: 橙街\s*预留sku数: 15/])
  expect(echoes.at(-1)).toMatchObject({ scopeType: 'SCOPE_MACHINE', status: 'POLICY_NOW' })
})

test('brands whose reply was lost stay on the form, and go out again only if they were not stored', async ({
  app,
  page,
}) => {
  await page.clock.install()
  await openStrategy(app, seeded.brands)
  const [added, echoes] = [app.sentTo(/policyBrand\/add/), app.sentTo(ECHO)]
  const acknowledge = () => app.dialog.filter({ hasText: '操作结果未知' }).getByRole('button').click()
  await app.go('手动新增条目')
  await reserve(app, '泡泡岛', '5')

  // Aborted before it reaches the backend: the reply is lost and nothing has been stored.
  await page.route(/policyBrand\/add/, (route) => route.abort(), { times: 1 })
  // A trial click waits until the button can be clicked but does not press it.
  await app.button('确定').click({ trial: true })
  await field(app, '预留').fill('30')
  // The lookup that follows the lost reply is held while the clock moves on, so the outcome stays
  // unknown for a while.
  const release = await app.hold(/getBrandNum/, () => app.tap('确定'))
  await page.clock.fastForward(500)
  release()
  await acknowledge()
  // The brand was not stored, so the form must keep the input for another attempt.
  await expect(field(app, '预留')).toHaveValue('30')

  // This time the request is carried out and only its reply is thrown away, so the brand is stored
  // although the page sees a failure.
  await page.route(/policyBrand\/add/, (route) => route.fetch().then(() => route.abort()), { times: 1 })
  // The lookup fails as well, which leaves the outcome open until the retry asks again.
  await page.route(/getBrandNum/, (route) => route.abort(), { times: 1 })
  await app.tap('确定')
  await acknowledge()
  await app.tap('重试')
  await app.expectTitle('策略详情')
  await expect(row(app, '泡泡岛')).toContainText('预留sku数: 30')
  // Two sends, the one that was lost and the one that was stored: the retry only looked and did
  // not send a third. The announcement went out once.
  expect([added.length, echoes.length]).toEqual([2, 1])
})

test('price entries come by scan and by search, and a barcode is judged by its own answer', async ({ app, page }) => {
  await page.clock.install()
  await openStrategy(app, seeded.prices)
  const [added, alive] = [app.sentTo(/policySku\/add/), app.sentTo(/keepAlive/)]
  await expect(rows(app)).toHaveText([/￥2.00\s*一口价\s*共1件/, /￥2.50-4.00.*区间价/, /≥￥4.00/])
  await expect(app.button('复制已有条目')).toBeHidden()
  await row(app, '￥2.00').getByRole('button', { name: /共1件/ }).click()
  await expect(row(app, '收起')).toContainText('云涧天然矿泉水')

  await app.go('手动新增条目')
  await app.radio('区间价').click()
  await field(app, '最低价').fill('8')
  await field(app, '最高价').fill('5')
  // The wait starts before the barcode is filled in, since filling it triggers the check. Its
  // answer is awaited so that the price range is the only thing left to refuse.
  const checked = page.waitForResponse(/hasOrganizationSku/)
  await field(app, '商品条码').fill(barcodeOf('薯片'))
  await checked
  await app.tap('确定')
  await app.expectToast('最低价不能高于最高价！')
  await expectHandy(app)
  await app.radio('一口价').click()
  await field(app, '价格').fill('6')
  // Characters with a meaning in an address must stay part of the barcode. The whole text is then
  // unknown, although its beginning is the valid code checked just before.
  await field(app, '商品条码').fill(`${barcodeOf('薯片')}?/..`)
  await app.tap('确定')
  await expect(alerts(app)).toHaveText('商品条码不存在')
  await app.tap('扫码')
  await app.scan(barcodeOf('薯片'))
  await app.tap('确定')
  await app.expectToast('新增成功')
  // The price is sent with two decimals. The 8 and 5 typed for the range are not sent along: both
  // limits go out as 0.
  expect(added).toMatchObject([{ barcode: barcodeOf('薯片'), fixPrice: '6.00', minPrice: 0, maxPrice: 0 }])

  await app.expectTitle('策略详情')
  await app.go('手动新增条目')
  await app.go('添加商品', '搜索添加商品')
  await expect(app.text('搜索商品名称，选择商品')).toBeVisible()
  const sent = alive.length
  await page.clock.fastForward(5000)
  // Signs of life must go on from the goods search too, two screens away from the detail.
  await expect.poll(() => alive.length).toBeGreaterThan(sent)
  await app.tap('在售商品')
  await app.screen.getByRole('option', { name: '全部商品' }).click()
  await row(app, '苏打水').getByRole('heading').click()
  await expectHandy(app)
  // The choice outlasts the further pages, whichever scroll has fetched them.
  await expect(async () => {
    // A newly loaded page can push the end of the list out of view again, so scrolling and
    // checking are repeated together until no more goods come.
    await app.screen.locator('.qmv-list-end').scrollIntoViewIfNeeded()
    await expect(app.text('没有更多了')).toBeVisible({ timeout: 1000 })
  }).toPass()
  await app.go('确定', '手动新增条目')
  await expect(field(app, '商品条码')).toHaveValue(barcodeOf('苏打水'))
  // The price is capped: 10000 is stored as 9999.99, as the name of the edit button shows next.
  await field(app, '价格').fill('10000')
  await app.go('确定', '策略详情')

  await app.go('编辑价格 ￥9999.99', '手动新增条目')
  await app.radio('区间价').click()
  // Only the upper limit is given, so the entry reads as "at most" 12.50 with no lower end.
  await field(app, '最高价').fill('12.5')
  await app.go('确定', '策略详情')
  // Three entries at the start and two added make five; the edit changed its entry instead of
  // adding another.
  await expect(rows(app)).toHaveCount(5)
  await expect(row(app, barcodeOf('苏打水'))).toContainText('≤￥12.50')
})

test('the goods search starts from the barcode given', async ({ app }) => {
  // The barcode in the address preselects its goods, and the choice must still hold after a search
  // for something else.
  await app.startOn(`/pages/operationStrategy/strategyDetail/searchGoods?barcode=${barcodeOf('可乐')}`, 2, TOP)
  await app.search('泡泡岛')
  await expect(row(app, '经典可乐').getByRole('radio')).toBeChecked()
})
