/*
 * Walks through the two kinds of warnings, for goods near their expiry date and for goods running
 * out: adding them, choosing the doors they apply to, editing and deleting. The helpers handle the
 * calendar, the range question and the swipe, and the tests chain them in the order in which the
 * app asks. Dates are counted from today, so the expected texts hold on any day. Later steps rely
 * on what earlier ones saved, so their order within a test matters.
 */
import dayjs from 'dayjs'
import { expectToBearGaps } from './gaps'
import { expectHandy } from './handy'
import { card, findAndTick, line, pickLibrary } from './shelfWalk'
import { type App, expect, test } from './walk'

const EXPIRY = '/pages/deadlineWarning/deadlineWarning'
const OUT_OF_STOCK = '/pages/outStockWarning/outStockWarning'

const inDays = (days: number) => dayjs().add(days, 'day')
const tick = (app: App, name: string) => findAndTick(app, '商品名称', name)

/** In the open calendar, which shows this month or the next. */
async function pickDay(app: App, days: number) {
  const day = inDays(days)
  const month = app.dialog.locator('.van-calendar__header-subtitle')
  // Turns one page at most, so the day must lie in this month or the next. On 28 January, 7 days
  // ahead is 4 February: the heading lacks that month and the arrow is clicked.
  if (!(await month.innerText()).includes(day.format('YYYY年M月'))) await month.locator('.van-icon-arrow').click()
  // Exact, or day 4 would also match 14 and 24.
  await app.dialog.getByRole('gridcell', { name: String(day.date()), exact: true }).click()
  await app.answer('确定')
}

async function dateGoods(app: App, name: string, days: number) {
  await line(app, name).getByRole('button', { name: '选择时间' }).click()
  await pickDay(app, days)
}

async function chooseRange(app: App, range: string) {
  await app.dialog.getByText(range).click()
  await app.answer('确定')
}

async function swipeAndDelete(app: App, name: string) {
  const row = card(app, name)
  const touch = (type: string, clientX: number) =>
    row.dispatchEvent(type, { touches: [{ identifier: 0, clientX, clientY: 300 }] })
  // The finger moves 150 pixels to the left, from 300 to 150, which uncovers the button at the end
  // of the row.
  await touch('touchstart', 300)
  await touch('touchmove', 150)
  await touch('touchend', 150)
  // Waits until the row has slid open, as the button may be in the document before it can be seen.
  await expect(row.getByRole('button', { name: '删除' })).toBeInViewport({ ratio: 0.9 })
  await row.getByRole('button', { name: '删除' }).click()
  await expect(app.dialog).toContainText(new RegExp(`确定要删除【.*${name}.*】`))
  // Only answers the question. Whether the deletion worked is for the caller to check.
  await app.answer('确定')
}

test('goods of two libraries get their dates and days, for all doors', async ({ app }) => {
  await app.logIn(1)
  await app.tap('临期预警')
  await expect(app.text('-已到达底部-')).toBeVisible()
  await expectHandy(app)
  await app.tap('新增临期预警')
  await app.expectTitle('添加商品')
  // With nothing ticked this must stop at a message and stay on the page.
  await app.tap('确认')
  await app.expectToast('请选择要添加的商品！')
  await expectHandy(app)
  await tick(app, '纯牛奶')
  await tick(app, '椰子水')
  await app.tap('切换商品库')
  await pickLibrary(app, '景区饮品')
  // The goods were ticked in the other library, so here they show as chosen and can't be chosen a
  // second time until they are removed from the selection.
  const twin = card(app, '椰子水').getByRole('checkbox')
  await expect(twin).toBeChecked()
  await expect(twin).toBeDisabled()
  await app.tap(/^已选择2件/)
  await line(app, '椰子水').getByRole('button', { name: '移除' }).click()
  await app.page.goBack()
  await tick(app, '椰子水')

  // Set up before the steps that send, since only calls from now on are kept.
  const sent = app.sentTo(/insertBatch/)
  await app.tap('确认')
  const days = line(app, '纯牛奶').getByRole('spinbutton')
  await days.fill('999')
  // The field caps its number at 365.
  await expect(days).toHaveValue('365')
  await dateGoods(app, '纯牛奶', 5)
  // Choosing the date lowers the days of warning to one less than the days left: 5 days ahead
  // leave 4.
  await expect(days).toHaveValue('4')
  await expectHandy(app)
  await app.answer('确定')
  // One of the two goods still has no date, and that holds back both.
  await app.expectToast('请输入商品到期时间！')
  await dateGoods(app, '椰子水', 20)
  await app.answer('确定')
  await expectHandy(app)
  await chooseRange(app, '全部货柜')
  await app.expectToast('添加成功！')
  await app.expectTitle('临期预警')
  await expect(card(app, '纯牛奶')).toContainText(/保质期余5天.*应用货柜数：30 \| 提前预警天数：4天/s)
  const expireTimeText = inDays(5).format('YYYY-MM-DD')
  // The time sent is midnight at UTC+8, whatever zone the test runs in: 2030-03-05 becomes 16:00
  // UTC on 2030-03-04.
  const milk = { adventDay: 4, expireTimeText, expireTime: Date.parse(`${expireTimeText}T00:00+08:00`) }
  // One call carries both goods. The second keeps 1 day of warning, as 20 days leave room for it,
  // and "ALL" goes with an empty list of doors.
  expect(sent).toMatchObject([[{ ...milk, warnMachineType: 'ALL', merchantMachineSkuList: [] }, { adventDay: 1 }]])
})

test('a warning for chosen doors holds each door once, whatever was searched', async ({ app }) => {
  // The lower pages are named too, because the walk ends on the list of warnings beneath this one.
  await app.startOn(['/pages/my/my', EXPIRY, '/pages/deadlineWarning/addWarnGoods'])
  await tick(app, '纯牛奶')
  await app.tap('确认')
  await dateGoods(app, '纯牛奶', 9)
  await app.answer('确定')
  // The first answer accepts the dates. The second accepts the range as it is preset, which leads
  // to choosing doors.
  await app.answer('确定')
  await app.tap('添加')
  await app.expectToast('请选择商品临期预警应用的货柜范围！')

  await card(app, 'QM2000001(2门)').click()
  await app.field('货柜编码').fill('QM2000001')
  await app.tap('搜索')
  await expect(app.screen.locator('.card')).toHaveCount(2)
  // The door ticked before the search must still be ticked in its results, and not be listed
  // twice.
  await expect(card(app, 'QM2000001(2门)').getByRole('checkbox')).toBeChecked()
  await card(app, 'QM2000001(1门)').click()
  await expect(app.text('已选择2件')).toBeVisible()
  await expectHandy(app)
  await app.tap('添加')
  await app.expectTitle('临期预警')
  await card(app, '纯牛奶').getByRole('heading').click()
  // Cabinets are counted here, not doors: both doors belong to QM2000001.
  await expect(app.text('应用货柜数：1台')).toBeVisible()
  await expect(app.screen.getByRole('article')).toHaveText([/\(1门\)\s*商品当前库存：0/, /\(2门\)\s*商品当前库存：7/])
})

test('a moved date changes the state in the list too, and a swipe deletes', async ({ app }) => {
  await app.startOn(EXPIRY)
  await app.tab('已过期').click()
  await expect(app.screen.locator('.card')).toHaveText([/鲜榨橙汁.*已过期2天/s])
  await card(app, '鲜榨橙汁').getByRole('heading').click()
  await expect(app.screen.getByRole('article')).toHaveCount(1)
  await expectHandy(app)
  await app.tap('提前预警天数：7天')
  await expect(app.dialog).toContainText(/当前已过期，无法修改.*根据到期时间，可输入最大值为1/s)
  await expectHandy(app)
  await app.answer('取消')

  await app.tap(/^到期时间：/)
  await app.answer(inDays(-2).format('YYYY-MM-DD'))
  // Must be refused: a date 7 days ahead allows at most 6 days of warning, and 7 are set. With 8
  // days ahead, as tried next, 7 just fits.
  await pickDay(app, 7)
  await app.answer('确定')
  await expect(app.dialog).toContainText('该到期时间不符合规则')
  await expectHandy(app)
  await app.answer(inDays(7).format('YYYY-MM-DD'))
  await pickDay(app, 8)
  await app.answer('确定')
  await expect(card(app, '鲜榨橙汁')).toContainText('保质期余8天')
  await app.tap('提前预警天数：7天')
  await app.answer('减少')
  await app.answer('确定')
  await expect(app.button('提前预警天数：6天')).toBeVisible()

  await app.tap('返回')
  // The goods are no longer expired, so the tab they were opened from must be empty without a
  // reload.
  await expect(app.text('暂无数据')).toBeVisible()
  await app.tab('未临期').click()
  // Refuses one deletion with a reply that is otherwise a success: code 200, but `false` as its
  // data. The next call goes through.
  await app.page.route(/deleteMerchant/, (route) => route.fulfill({ json: { code: 200, data: false } }), { times: 1 })
  await swipeAndDelete(app, '鲜榨橙汁')
  await app.expectToast('操作失败')
  // The question stays open after the failure, so a second yes is enough to try again.
  await app.answer('确定')
  await expect(app.screen.locator('.card')).toHaveText([/每日坚果/])
})

test('a range is edited only once its doors have loaded', async ({ app }) => {
  await app.startOn('/pages/deadlineWarning/deadlineWarningDetail?id=1')
  // Only the first call for the doors fails. Until a retry succeeds, neither adding nor saving may
  // be possible, since the range is not known yet.
  await app.page.route(/getSelectedMachineList/, (route) => route.abort(), { times: 1 })
  await app.tap('编辑货柜')
  await app.answer('确定')
  await app.expectTitle('货柜范围')
  await expect(app.button('重试')).toBeVisible()
  await expect(app.button('选择货柜')).toBeDisabled()
  await expect(app.button('确定')).toBeDisabled()
  await app.tap('重试')

  await app.tap('选择货柜')
  await app.expectTitle('添加货柜')
  await expect(card(app, 'QM2000015')).toHaveText([/2门/])
  await card(app, 'QM2000015').click()
  // One digit short of a full code finds nothing, so the search does not match by prefix.
  await app.field('货柜编码').fill('QM200000')
  await app.tap('搜索')
  await expect(app.text('暂无数据')).toBeVisible()
  await app.field('货柜编码').fill('QM2000002')
  await app.tap('搜索')
  await card(app, 'QM2000002').click()
  await app.tap('添加')
  await app.expectTitle('货柜范围')
  await card(app, '1门').click()
  await expectHandy(app)
  await app.tap('移除')
  // The door ticked before both searches was kept, and the numbering starts again at 1 after the
  // removal.
  await expect(app.screen.locator('.card')).toHaveText([/1\.\s*QM2000002/, /2\.\s*QM2000015.*2门/])
  await app.tap('确定')
  await expect(app.text('应用货柜数：2台')).toBeVisible()

  await app.tap('编辑货柜')
  await chooseRange(app, '全部货柜')
  await expect(app.text('应用货柜数：30台')).toBeVisible()
})

test('three goods get a warn stock; a changed one lists the doors at or below it', async ({ app }) => {
  await app.logIn(1)
  await app.tap('断品预警')
  await expect(card(app, '纯牛奶')).toBeVisible()
  await expectHandy(app)
  await app.tap('新增商品预警')
  await app.expectTitle('添加商品')
  // Three edge cases: 0 is a valid stock and not an empty field, 2.5 must end up as 2, and 8 is a
  // plain number.
  const stocks = { 经典可乐: '0', 椰子水: '2.5', 葡萄汁: '8' }
  for (const name of Object.keys(stocks)) await tick(app, name)
  await app.tap('确认')
  // Sent with the fields still empty, to see the message before any stock is filled in.
  await app.answer('确定')
  await app.expectToast('预警库存需设置为≥0的整数')
  for (const [name, stock] of Object.entries(stocks)) await line(app, name).getByRole('textbox').fill(stock)
  await expectHandy(app)
  await app.answer('确定')
  await expect(app.dialog).toContainText('确定要新增预警商品?')
  await app.answer('确定')
  await app.expectTitle('断品预警')
  await expect(card(app, '椰子水')).toContainText('预警库存：2 |')

  await card(app, '经典可乐').getByRole('heading').click()
  const doors = app.screen.getByRole('article')
  // With a warn stock of 0 no door qualifies yet; raising it to 7 must fill the list.
  await expect(app.text('暂无数据')).toBeVisible()
  await app.tap('预警库存：0')
  await app.dialog.getByRole('spinbutton').fill('7')
  await app.answer('确定')
  await expect(doors.first()).toContainText(/QM2000002\s*当前库存：8 \| 断品当前库存：1/)
  // A stock of exactly 7 is listed as well, so the limit itself counts.
  await expect(doors.filter({ hasText: 'QM2000001' })).toHaveText([/\(1门\).*断品当前库存：7/s])
  await expectHandy(app)
  await app.tap('返回')
  await expect(card(app, '经典可乐')).toContainText('预警库存：7 |')
  await swipeAndDelete(app, '葡萄汁')
  await expect(card(app, '葡萄汁')).toBeHidden()
})

// Makes one test for each address; the key serves only to name it.
for (const [name, address] of Object.entries({ expiry: EXPIRY, 'out-of-stock': OUT_OF_STOCK })) {
  test(`the ${name} warnings bear replies with gaps`, async ({ app }) => {
    await app.startOn(address)
    await expectToBearGaps(app, /adventSku|hotSku/, { taps: ['详情'] })
  })
}
