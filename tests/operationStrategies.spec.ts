/*
 * Covers operation strategies from the filtered list through creating, editing and terminating one
 * to the entries of brand reserves and price strategies. A test starts on the list or opens a
 * seeded strategy, then moves with go, which is given both the button and the title to arrive at.
 * Changes are made through the screens and compared with the bodies that sentTo collects, notably
 * those to ECHO, which follow a stored change and may fail on their own. Replies are cut, held or
 * replaced to see that nothing is stored twice or shown as known when it is not. The closing tests
 * reload pages with gaps in their replies.
 */
import { go, search, tick } from './accountWalk'
import { expectToBearGaps } from './gaps'
import { expectHandy } from './handy'
import {
  answerOnce,
  barcodeOf,
  choose,
  ECHO,
  openStrategy,
  row,
  rows,
  STRATEGIES,
  seeded,
  showScope,
  TOP,
  turnTo,
} from './strategyWalk'
import { type App, expect, test } from './walk'

/**
 * Exact, so that 请输入 does not also catch a longer name that begins with it.
 */
const field = (app: App, name: string) => app.screen.getByRole('textbox', { name, exact: true })
const alerts = (app: App) => app.screen.getByRole('alert')

/**
 * Works on the last card of the form. To reserve for a further brand, the caller first adds a
 * card; otherwise the brand already entered is replaced.
 */
async function reserve(app: App, brand: string, count: string) {
  const card = app.screen.locator('.qmv-form').last()
  await card.getByRole('textbox').first().fill(brand)
  await app.screen.getByRole('option', { name: brand }).click()
  await card.getByLabel('预留').fill(count)
}

test('strategies are filtered by tag and sheet, and only one in sight is deleted', async ({ app, page }) => {
  await app.logIn(2, TOP)
  await go(app, '运营策略', '运营策略')
  await expect(rows(app)).toHaveCount(5)
  await expectHandy(app)
  await app.tap('生效中')
  // The array fixes number and order as well: of the five strategies two are in force.
  await expect(rows(app)).toHaveText([/合作品牌陈列.*策略类型: 品牌预留.*生效中\s*长期/, /饮料限价/])
  await app.tap('筛选')
  await app.answer('已过期')
  await app.answer('品牌预留')
  await app.answer('确定')
  await expect(rows(app)).toHaveText([/零食节陈列/])
  // The sheet and the tags share one filter: choosing 已过期 in the sheet moves the pressed tag away
  // from 生效中.
  await expect(app.button('已过期')).toHaveAttribute('aria-pressed', 'true')
  await app.tap('筛选')
  await app.answer('重置')

  await go(app, '删除策略', '删除策略')
  await row(app, '鲜奶特价').getByRole('radio').click()
  await search(app, '陈列')
  await expect(rows(app)).toHaveCount(2)
  await app.tap('清除')
  // The search for 陈列 took 鲜奶特价 out of sight and thereby dropped the choice. Clearing the search
  // brings the row back unchecked, so nothing can be deleted that the user had lost from view.
  await expect(row(app, '鲜奶特价').getByRole('radio')).not.toBeChecked()
  await expect(app.button('确认删除')).toBeDisabled()
  await page.goBack()
  await app.expectTitle('价格策略')

  await app.tap('删除策略')
  await row(app, '鲜奶特价').getByRole('radio').click()
  await app.tap('确认删除')
  await app.answer('确定')
  await app.expectToast('删除成功！')
  await expect(rows(app)).toHaveCount(4)
})

test('a new strategy is stored under a reserved id, with its period, and announced only then', async ({
  app,
  page,
}) => {
  await app.startOn(STRATEGIES, 2, TOP)
  const sent = app.sentTo(ECHO)
  // Both failures are used up before 后端接口连接异常 has been dealt with; the next attempt gets past this
  // call and on to ECHO.
  await page.route(/addBefore/, (route) => route.abort(), { times: 2 })
  await go(app, '新增策略', '新增策略')
  await app.tap('确定')
  await expect(alerts(app)).toHaveText(['策略名称不能为空', '描述不能为空'])
  await field(app, '策略名称').fill('新年限价')
  await field(app, '描述').fill('明年的售价')
  await app.tap('品牌预留')
  await expectHandy(app)
  await app.dialog.getByRole('option', { name: /价格策略\s*统一管理/ }).click()

  await choose(app, '自定义时间')
  await expect(app.dialog.getByRole('button', { name: '确定' })).toBeDisabled()
  await app.answer('关闭')
  // Closing the dialog without a period must leave the earlier choice standing.
  await expect(app.screen.getByRole('radio', { name: '长期' })).toBeChecked()
  await choose(app, '自定义时间')
  // Two years ahead is in the future on whatever day the test runs, so the strategy starts out as
  // 未生效.
  const year = new Date().getFullYear() + 2
  await app.dialog.getByRole('button', { name: /^结束时间/ }).click()
  await turnTo(app, `${year}年`)
  await turnTo(app, '18时')
  await turnTo(app, '30分')
  // The end, 18:30, is set first, and the start then goes to 19:05 on the same day. That order is
  // refused with a toast while the dialog stays open for correction.
  await app.dialog.getByRole('button', { name: /^开始时间/ }).click()
  await turnTo(app, `${year}年`)
  await turnTo(app, '19时')
  await turnTo(app, '05分')
  await expectHandy(app)
  await app.answer('确定')
  await app.expectToast('时间范围不正确！')
  // Only the hour is turned again; year and minute keep their values, which gives 08:05.
  await turnTo(app, '08时')
  await app.answer('确定')
  // A start counts from second 00 and an end through second 59, so the minute chosen as the end is
  // included.
  await expect(app.button(/08:05:00/)).toHaveText(`${year}.01.01 08:05:00~${year}.01.01 18:30:59`)
  await expectHandy(app)

  await app.tap('确定')
  await app.expectToast('后端接口连接异常')
  // Without a reply from addBefore nothing may be announced.
  expect(sent).toEqual([])
  await answerOnce(app, ECHO, { code: 201, message: '未保存' })
  await app.tap('确定')
  await app.expectToast('未保存')
  await app.tap('确定')
  await app.expectToast('新增成功')
  await app.expectTitle('策略详情')
  await expect(app.screen).toContainText(`未生效${year}-01-01 08:05:00 - ${year}-01-01 18:30:59`)
  await expect(app.button('删除条目')).toBeDisabled()

  await go(app, '编辑', '编辑策略')
  await field(app, '策略名称').fill('全年限价')
  // Dropping the future period for 长期 puts the strategy in force at once, as the status checked
  // after saving shows.
  await choose(app, '长期')
  await app.tap('确定')
  await app.expectToast('编辑成功')
  await expect(app.screen).toContainText(/全年限价.*生效中\s*长期/)
  await page.goBack()
  await expect(rows(app).first()).toContainText(/全年限价.*策略类型: 价格策略/)
})

test('a custom period without its times is not saved', async ({ app }) => {
  // The record claims a custom period but has neither start nor end. Name and remark are filled,
  // which leaves the period as the only possible complaint.
  const data = { skuPolicyId: 1, policyName: '旧策略', remark: '旧', status: 'POLICY_NOW', timeType: 'CUSTOM_TIME' }
  await answerOnce(app, /getDetailById/, { code: 200, data })
  await openStrategy(app, seeded.brands)
  await go(app, '编辑', '编辑策略')
  await app.tap('确定')
  await expect(alerts(app)).toHaveText(['时效期限不能为空'])
})

test('brands are reserved within the budget and stored once; others are copied, and two deleted', async ({ app }) => {
  await openStrategy(app, seeded.brands)
  const [added, echoes] = [app.sentTo(/policyBrand\/add/), app.sentTo(ECHO)]
  await expect(rows(app)).toHaveCount(2)
  await expectHandy(app)
  await go(app, '复制已有条目', '复制已有新增条目')
  await expect(app.button('确认复制')).toBeDisabled()
  await row(app, '零食节陈列').click()
  await expectHandy(app)
  await app.tap('确认复制')
  await app.expectToast('复制成功！')
  await expect(rows(app)).toHaveCount(4)

  // The search is left on while entries are added. It is still there on return, where 清除 has to be
  // tapped before all rows show.
  await search(app, '半山叶')
  await expect(rows(app)).toHaveCount(1)
  await go(app, '手动新增条目', '手动新增条目')
  await app.tap('确定')
  await expect(alerts(app)).toHaveText(['品牌信息不能为空', '预留信息不能为空'])
  await field(app, '请输入').click()
  // 云涧 already has an entry in this strategy, so it cannot be chosen a second time.
  await expect(app.screen.getByRole('option', { name: '云涧' })).toBeDisabled()
  // The minus sign is dropped and 41 is cut to 40: of 50 places the entries present, copies
  // included, take 10.
  await reserve(app, '泡泡岛', '-41')
  await expect(field(app, '预留')).toHaveValue('40')
  await app.tap('增加品牌条目')
  // With all 40 remaining places given to the first brand, another card would have nothing to
  // reserve.
  await app.expectToast('您没有多余的预留位了')
  await field(app, '预留').fill('25')
  await app.tap('增加品牌条目')
  await app.tap('增加品牌条目')
  // 50 places less 10 taken and 25 entered leave 15. The two new cards are still empty and count
  // for nothing.
  await expect(app.text('可设置预留位置50个，剩余预留位15个')).toBeVisible()
  await expectHandy(app)
  // Removes the middle one of three cards, so that the last, still empty, is the one that reserve
  // fills next.
  await app.button('删除').nth(1).click()

  // The brands are stored by the time this failure comes. Tapping 确定 again must repeat the
  // announcement alone, which is why only one body to the add call is expected below.
  await answerOnce(app, ECHO, { code: 500, message: '系统繁忙' })
  await reserve(app, '橙街', '20')
  await app.tap('确定')
  await app.expectToast('系统繁忙')
  await app.tap('确定')
  await app.expectToast('新增成功')
  // The 20 asked for 橙街 became 15, the places left. maxNum does not simply follow brandNum: it is
  // 25 beside 25, but 10 beside 15.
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
  await go(app, '删除条目', '删除条目')
  await expect(app.button('确认删除')).toBeDisabled()
  await row(app, '云涧').click()
  await row(app, '脆脆谷').click()
  await expect(app.text('已选2项')).toBeVisible()
  await answerOnce(app, ECHO, { code: 500, message: '系统繁忙' })
  await app.tap('确认删除')
  await app.answer('确定')
  await app.expectToast('系统繁忙')
  // Four entries and two new ones, less the two deleted, make four. The deletion holds although
  // its announcement failed.
  await expect(rows(app)).toHaveText([/半山叶/, /麦小满/, /泡泡岛/, /品牌: 橙街\s*预留sku数: 15/])
  expect(echoes.at(-1)).toMatchObject({ scopeType: 'SCOPE_MACHINE', status: 'POLICY_NOW' })
})

test('brands whose reply was lost stay on the form, and go out again only if they were not stored', async ({
  app,
  page,
}) => {
  // The clock has to be installed before the page sets its timers, or fastForward would not move
  // them.
  await page.clock.install()
  await openStrategy(app, seeded.brands)
  const [added, echoes] = [app.sentTo(/policyBrand\/add/), app.sentTo(ECHO)]
  const acknowledge = () => app.dialog.filter({ hasText: '操作结果未知' }).getByRole('button').click()
  await go(app, '手动新增条目', '手动新增条目')
  await reserve(app, '泡泡岛', '5')

  // This abort happens before the request gets to the back end, so the brands are really not
  // stored and have to go out again.
  await page.route(/policyBrand\/add/, (route) => route.abort(), { times: 1 })
  // Hold and listener are both in place before the count changes, so the query can neither be
  // answered early nor be missed.
  const [release, askedAgain] = [await app.hold(/getBrandNum/), page.waitForRequest(/getBrandNum/)]
  // A trial click waits until the button could be tapped, but does not tap it.
  await app.button('确定').click({ trial: true })
  await field(app, '预留').fill('30')
  await app.tap('确定')
  await askedAgain
  await page.clock.fastForward(500)
  release()
  await acknowledge()
  await expect(field(app, '预留')).toHaveValue('30')

  // Now the brands are stored and just the reply is lost. The query that could tell is cut off
  // once as well, so the page has to offer a retry before it knows.
  await page.route(/policyBrand\/add/, (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await page.route(/getBrandNum/, (route) => route.abort(), { times: 1 })
  await app.tap('确定')
  await acknowledge()
  await app.tap('重试')
  // 50 places less the 30 now reserved and 5 held before leave 15.
  await expect(app.text('可设置预留位置50个，剩余预留位15个')).toBeVisible()
  await app.tap('确定')
  await app.expectToast('新增成功')
  await expect(row(app, '泡泡岛')).toContainText('预留sku数: 30')
  // Two add calls, the one cut off and the one stored, and a single announcement: the last tap
  // found the brands in place and did not send them again.
  expect([added.length, echoes.length]).toEqual([2, 1])
})

test('a record that cannot be read again after an edit is not echoed, and a late lock check opens nothing', async ({
  app,
  page,
}) => {
  await openStrategy(app, seeded.prices)
  await go(app, '编辑', '编辑策略')
  await field(app, '策略名称').fill('全年限价')
  // Cuts off the reading that follows the saved edit. Until the retry succeeds, the page offers no
  // action on a strategy whose state it does not know.
  await page.route(/getDetailById/, (route) => route.abort(), { times: 1 })
  await go(app, '确定', '策略详情')
  await expect(app.button('重试')).toBeVisible()
  await expect(app.button(/条目|终止策略/)).toBeHidden()
  await app.tap('重试')
  await expect(app.text('全年限价')).toBeVisible()

  // The lock check is held while the user goes back to the list. Its late answer must not open the
  // entry form there, and reaching 删除策略 from the list confirms that.
  const [release, answered] = [await app.hold(/isMutex/), page.waitForResponse(/isMutex/)]
  await app.tap('手动新增条目')
  await page.goBack()
  await app.expectTitle('运营策略')
  release()
  await answered
  await go(app, '删除策略', '删除策略')
})

test('price entries come by scan and by search, and a barcode is judged by its own answer', async ({ app, page }) => {
  await page.clock.install()
  await openStrategy(app, seeded.prices)
  const [added, alive] = [app.sentTo(/policySku\/add/), app.sentTo(/keepAlive/)]
  // Three kinds of price in turn: a fixed one, a range, and a lower bound alone.
  await expect(rows(app)).toHaveText([/一口价\s*共1件\s*￥2.00/, /区间价.*￥2.50-4.00/, /≥￥4.00/])
  await expect(app.button('复制已有条目')).toBeHidden()
  await row(app, '￥2.00').getByRole('button', { name: /共1件/ }).click()
  await expect(row(app, '收起')).toContainText('云涧天然矿泉水')
  await expectHandy(app)

  await go(app, '手动新增条目', '手动新增条目')
  await choose(app, '区间价')
  await field(app, '最低价').fill('8')
  await field(app, '最高价').fill('5')
  // Waiting for the barcode's check leaves the reversed range, 8 to 5, as the only reason for a
  // refusal.
  const checked = page.waitForResponse(/hasOrganizationSku/)
  await field(app, '商品条码').fill(barcodeOf('薯片'))
  await checked
  await app.tap('确定')
  await app.expectToast('最低价不能高于最高价！')
  await expectHandy(app)
  await choose(app, '一口价')
  await field(app, '价格').fill('6')
  // The characters after the barcode have a meaning in an address. Sent unescaped, they could
  // split off and leave the valid code to be checked. Tapping at once also shows that the earlier
  // good answer is not reused for the new text.
  await field(app, '商品条码').fill(`${barcodeOf('薯片')}?/..`)
  await app.tap('确定')
  await expect(alerts(app)).toHaveText('商品条码不存在')
  await app.tap('扫码')
  await app.scan(barcodeOf('薯片'))
  await app.tap('确定')
  await app.expectToast('新增成功')
  // The 8 and 5 typed under 区间价 must not travel along: a fixed price sends both bounds as 0, and 6
  // goes out as 6.00.
  expect(added).toMatchObject([{ barcode: barcodeOf('薯片'), fixPrice: '6.00', minPrice: 0, maxPrice: 0 }])

  await app.expectTitle('策略详情')
  await go(app, '手动新增条目', '手动新增条目')
  await go(app, '添加商品', '搜索添加商品')
  await expect(app.text('搜索商品名称，选择商品')).toBeVisible()
  // Counted just before the clock jumps, so that the rise proves the lock is kept alive on the
  // search page too.
  const sent = alive.length
  await page.clock.fastForward(5000)
  await expect.poll(() => alive.length).toBeGreaterThan(sent)
  await app.tap('在售商品')
  await app.screen.getByRole('option', { name: '全部商品' }).click()
  await row(app, '苏打水').getByRole('heading').click()
  // Before the check of the screen, which scrolls and so may fetch the next page itself.
  const further = page.waitForResponse(/getCompanyOrganizationSkuList/)
  await expectHandy(app)
  await app.screen.locator('.qmv-list-end').scrollIntoViewIfNeeded()
  await further
  await go(app, '确定', '手动新增条目')
  await expect(field(app, '商品条码')).toHaveValue(barcodeOf('苏打水'))
  // Above the highest price; the entry comes out as ￥9999.99, the name by which it is edited next.
  await field(app, '价格').fill('10000')
  await go(app, '确定', '策略详情')

  await go(app, '编辑价格 ￥9999.99', '手动新增条目')
  await choose(app, '区间价')
  // The lower bound stays empty, which makes the entry an upper bound alone, shown as ≤￥12.50.
  await field(app, '最高价').fill('12.5')
  await go(app, '确定', '策略详情')
  // Three seeded entries and the two added here; editing the second one made no further row.
  await expect(rows(app)).toHaveCount(5)
  await expect(row(app, barcodeOf('苏打水'))).toContainText('≤￥12.50')
})

test('an editor is warned of a colleague, pages through the entries, and terminates', async ({ app, page }) => {
  await openStrategy(app, seeded.heldByColleague)
  await expect(rows(app)).toHaveCount(20)
  // The failure hits the second page. The 20 rows of the first stay, and the retry at the end of
  // the list brings the other five.
  await answerOnce(app, /policySku\/page/, { code: 500, message: '系统繁忙' })
  await rows(app).last().scrollIntoViewIfNeeded()
  await app.tap('加载失败，点击重试')
  await expect(rows(app)).toHaveCount(25)

  await app.tap('删除条目')
  await expect(app.dialog).toContainText('用户15000000001正在编辑，同时编辑可能会导致数据覆盖，是否继续？')
  // Declining must stay on the detail; only agreeing opens the deletion page.
  await app.answer('取消')
  await app.expectTitle('策略详情')
  await app.tap('删除条目')
  await app.answer('确定')
  await tick(app, '全选').click()
  await search(app, '可乐')
  await expect(rows(app)).toHaveCount(1)
  await row(app, barcodeOf('可乐')).getByRole('checkbox').click()
  // All 25 were ticked, then one was unticked among the search results. Unlike the single choice
  // in the strategy list, these ticks outlast a search, so the 24 include rows out of sight.
  await expect(app.text('已选24项')).toBeVisible()
  await app.tap('确认删除')
  await app.answer('确定')
  await app.expectToast('删除成功')
  await app.tap('清除')
  await expect(rows(app)).toHaveCount(1)

  await app.tap('终止策略')
  await app.answer('确定')
  await app.expectTitle('运营策略')
  await expect(row(app, '下月全场限价')).toContainText('已终止')
  await go(app, /^下月全场限价/, '策略详情')
  await expect(rows(app)).toHaveCount(1)
  // A terminated strategy can still be read, but what would change it is hidden or disabled, here
  // and in its scope.
  await expect(app.button(/^编辑|终止策略/)).toBeHidden()
  for (const name of ['删除条目', '手动新增条目']) await expect(app.button(name)).toBeDisabled()
  await showScope(app, '货柜')
  await expect(app.button('编辑应用货柜')).toBeDisabled()
  await page.goBack()
  await app.expectTitle('运营策略')
})

test('the list and a price strategy bear gaps in their replies', async ({ app }) => {
  await app.startOn(STRATEGIES, 2, TOP)
  await expectToBearGaps(app, /\/policy\/page/)
  await openStrategy(app, seeded.prices)
  // A locator is resolved whenever it is used, so it can be tapped again after the page has been
  // redrawn.
  const unfold = app.button(/共\d件/).first()
  await expectToBearGaps(app, /policySku\/page|policyScope/, { taps: [unfold, app.tab('应用范围')] })
  await expectToBearGaps(app, /getDetailById/, { taps: ['编辑'] })
})

test('a brand reserve and its pages bear gaps in their replies', async ({ app }) => {
  await openStrategy(app, seeded.brands)
  // The order matters: 取消 leaves the entry form for the detail, where 复制已有条目 is offered.
  const taps = [app.tab('应用范围'), app.tab('策略条目'), '手动新增条目', field(app, '请输入'), '取消', '复制已有条目']
  await expectToBearGaps(app, /policyBrand|policyScope/, { taps })
})

test('the goods search starts from the barcode given, and bears gaps', async ({ app }) => {
  await app.startOn(`/pages/operationStrategy/strategyDetail/searchGoods?barcode=${barcodeOf('可乐')}`, 2, TOP)
  await search(app, '泡泡岛')
  // Checked without a tap, from the barcode in the address.
  await expect(row(app, '经典可乐').getByRole('radio')).toBeChecked()
  await expectToBearGaps(app, /getCompanyOrganizationSkuList/, { taps: ['搜索'] })
})
