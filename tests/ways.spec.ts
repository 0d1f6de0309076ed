// Ways from one area into another that neither area's walks go: what arrives, and what shows on the way back.
import dayjs from 'dayjs'
import type { NotifyMessage } from '../src/api/messages/message'
import { card as cabinetCard, openCabinets, search } from './cabinets/cabinetWalk'
import { backToTabs, keepWithinOneDay } from './dayWalk'
import { scanDoor } from './door/doorWalk'
import { handle } from './messages/messageWalk'
import { startAtOrders } from './orders/orderWalk'
import { TOP } from './strategies/strategyWalk'
import { type App, expect, test } from './walk'

test.beforeEach(keepWithinOneDay)

const CENTRE = '/pages/message/message'

/**
 * The selected state is part of the locator, so a tab that is merely present doesn't match, and
 * the check waits until that tab is the chosen one.
 */
const expectTab = (app: App, name: string) =>
  expect(app.screen.getByRole('tab', { name, selected: true })).toBeVisible()

// The merchant's row has no third entry, so logIn gets undefined as its organization.
for (const [who, digit, organization] of [
  ['a merchant', 1],
  ['a top organization', 2, TOP],
] as const) {
  test(`each of home's counts leads ${who} to a list of that length`, async ({ app }) => {
    await app.logIn(digit, organization)
    const counts = app.region('货柜数据').or(app.region('订单数据')).getByRole('button')
    // The fixed length makes this wait for fourteen buttons over both regions together, which
    // matters because all() below takes what is there without waiting. The pattern wants a last
    // number that isn't zero, as an empty list would prove little.
    await expect(counts).toHaveText(Array(14).fill(/[1-9]\d*\D*$/))
    for (const count of await counts.all()) {
      const text = await count.innerText()
      await count.click()
      // The last run of digits in the button's text is its count, so digits in the label don't
      // disturb. A text such as "近7日 12" gives 12, and the total must then begin with 共12项 or
      // 共12条; the unit after the number keeps 共120 from passing.
      await expect(app.panel.locator('.qmv-list-total'), text).toContainText(
        new RegExp(`^共${/\d+(?=\D*$)/.exec(text)}[项条]`),
      )
      // The locators from all() go by position and are looked up anew on use, so home has to be on
      // screen again before the next one is clicked.
      await app.openTab('首页')
    }
  })
}

test('an alarm leads to the anomalies that are still to handle', async ({ app }) => {
  const asked = app.sentTo(/findAppAbnormalOrderPage/)
  await app.startOn(CENTRE, 4)
  await handle(app, '异常开门告警')
  await expectTab(app, '异常订单')
  // The array is the one that sentTo goes on filling, hence the poll. Matching it against a list
  // of one also fails if the page asks twice.
  await expect.poll(() => asked).toMatchObject([{ orderAnomalyStatus: ['TODO'] }])
})

test('an alarm leads to the doors that are short', async ({ app }) => {
  await app.startOn(`${CENTRE}?type=GENERAL_NOTICE`, 4)
  await handle(app, '缺货提醒')
  await app.expectTitle('库存管理')
  await expect(app.card('QM2100002')).toContainText('备货单')
  await app.go('返回', '消息列表')
})

test('an alarm leads to the sales of the day before it', async ({ app, page }) => {
  // Both watches are set before the page opens, since its first listing could otherwise pass
  // unseen.
  const [listing, asked] = [page.waitForResponse(/findAppNotifyUserPage/), app.sentTo(/findAppSaleOrderPage/)]
  await app.startOn(`${CENTRE}?type=GENERAL_NOTICE`, 4)
  const alarms: NotifyMessage[] = (await (await listing).json()).data.records
  // The day comes from the alarm itself and not from the clock. An alarm of 5 March gives 4 March,
  // from its first millisecond to its last.
  const day = dayjs(alarms.find(({ title }) => title === '货柜昨日无销售')?.alarmTime).subtract(1, 'day')
  await handle(app, '货柜昨日无销售')
  await expectTab(app, '销售订单')
  const period = { createStartTime: day.startOf('day').valueOf(), createEndTime: day.endOf('day').valueOf() }
  await expect.poll(() => asked).toMatchObject([period])
})

test('an order leads to its own door, and that door to its own goods and stock', async ({ app }) => {
  const open = await startAtOrders(app)
  // The newest orders go round the selling doors, which here are the first and the third.
  let seen = 0
  // The count rises for orders of this cabinet alone, because && stops before it for others. The
  // first match belongs to door 1 and the second to door 3, whose link is tapped next.
  await open('saleOrder', ({ machineCode }) => machineCode === 'QM2000003' && ++seen === 2)
  await app.tap('QM2000003·3门')
  await expectTab(app, '3门')

  const goods = app.screen.locator('.qmv-goods-row h3')
  await app.go('在售商品', 'QM2000003在售商品')
  // allTextContents doesn't wait, so without this the list could be read while still empty and the
  // comparison below would mean nothing.
  await expect(goods.first()).toBeVisible()
  const onSale = await goods.allTextContents()
  await app.go('返回', 'QM2000003货柜详情')
  await app.go('货柜库存', 'QM2000003货柜库存详情')
  await expect(app.text('QM2000003(3门)')).toBeVisible()
  // Sorting leaves the order of the two pages out of it, while a missing, extra or doubled name
  // still fails.
  expect((await goods.allTextContents()).sort()).toEqual(onSale.sort())
  await app.go('返回', 'QM2000003货柜详情')
  await expectTab(app, '3门')
  await app.go('返回', '订单详情')
})

test('a cabinet that its card has sent to be activated opens on the return', async ({ app }) => {
  await openCabinets(app, 1)
  await search(app, 'QM2000008')
  await cabinetCard(app, 'QM2000008').click()
  await app.answer('去激活')
  await scanDoor(app, '货柜激活', 'QM2000008')
  await app.expectToast('激活成功！')
  await backToTabs(app)
  await app.openTab('货柜')
  await expect(cabinetCard(app, 'QM2000008')).toContainText('启用中')
  await cabinetCard(app, 'QM2000008').click()
  await app.expectTitle('QM2000008货柜详情')
})

test("a picking list made from a door's stock shows on that door's card, and the list keeps its place", async ({
  app,
}) => {
  await app.startOn('/pages/containerInventory/containerInventory')
  await expectTab(app, '缺货')
  await app.tab('全部').click()
  // The height grows as further entries load, so one jump to the bottom isn't enough. Each attempt
  // jumps to the present bottom, and the short timeout lets the next one follow soon.
  await expect(async () => {
    await app.screen.locator('.qmv-scroll-view:visible').evaluate((list) => list.scrollTo(0, list.scrollHeight))
    await expect(app.text('没有更多了')).toBeInViewport({ timeout: 200 })
  }).toPass({ intervals: [50] })
  const name = await app.card('未创建').last().locator('.heading').first().innerText()
  // The cabinet's code stands before the first separator: "QM2000003·3门" gives "QM2000003".
  const [code] = name.split(/[·｜]/)
  // The card is found by its name, because its 未创建 turns into 已创建 on the way and would then no
  // longer lead to it.
  const lastDoor = app.card(name)
  await lastDoor.scrollIntoViewIfNeeded()
  // A dispatched event skips the scrolling of an ordinary click, so the list stays where the line
  // above put it. The last check relies on that place.
  await lastDoor.getByRole('button').dispatchEvent('click')
  await app.expectTitle(`${code}货柜库存详情`)
  await app.go('去创建', `${code}备货单详情`)
  await app.tap('仅生成不锁定')
  await app.answer('确定')
  await app.expectTitle(`${code}货柜库存详情`)
  await app.go('返回', '库存管理')
  await expect(lastDoor).toContainText('已创建')
  await expect(lastDoor).toBeInViewport()
})
