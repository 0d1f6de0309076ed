/*
 * Walks the stock list, a cabinet's stock page, the stock changes and the tally records, mostly by
 * comparing numbers that one screen shows with those on another. A test therefore reads names,
 * stocks or the badge before it changes anything and derives the later figures from them. Requests
 * are collected through askedOf, which is called before the screen that sends them is opened. Rows
 * and goods are found by position, so the order of the lists is part of what is checked.
 */
import dayjs from 'dayjs'
import { cards, expectHome, nameOf, numberIn, stockOf, typeDoor } from '../door/doorWalk'
import { type App, expect, test } from '../walk'
import { askedOf, chooseOption, findCabinet } from './pickingWalk'

const STOCK = '/pages/containerInventory/containerInventory'
const RECORDS = '/pages/tallyRecord/tallyRecord'

const rows = (app: App) => app.screen.locator('article:visible')
const openFirst = (app: App) => rows(app).first().getByRole('button').first()

test("the stock opens on the doors that home's badge counts, and leads to a door's picking list", async ({ app }) => {
  const asked = askedOf(app, /selectMachineStockApp/)
  await app.logIn(1)
  const entry = app.button(/库存管理/)
  // innerText is read once without waiting for a number, and a failed match would turn null into
  // 0, so the badge must show a digit first.
  await expect(entry).toHaveText(/\d/)
  const short = Number(/\d+/.exec(await entry.innerText()))
  await entry.click()
  await expect(app.screen.getByRole('tab', { name: /缺货/, selected: true })).toContainText(`${short}`)
  // One pattern per counted door makes this check the number of rows as well as their text: a
  // badge of 3 asks for exactly three rows.
  await expect(rows(app)).toHaveText(Array.from({ length: short }, () => /缺货.*缺货数/))

  await app.tab('全部').click()
  await app.tap('筛选')
  await app.answer('已创建')
  await app.answer('库存百分比 升序')
  await app.answer('搜索')
  await expect(rows(app)).toHaveCount(3)
  expect(asked.at(-1)).toMatchObject({ replenishmentStatus: 'CONFIRMED', sortFiled: 'stockPercentageTotal' })
  await app.tap('筛选')
  await app.answer('重置')
  // The array has one entry, so after the reset no other choice may still be pressed.
  await expect(app.dialog.getByRole('button', { pressed: true })).toHaveText(['当前库存 升序'])
  await app.answer('搜索')

  await findCabinet(app, 'QM2000007')
  await app.button(/QM2000007·3门/).click()
  await app.expectTitle('QM2000007货柜库存详情')
  await expect(app.text('QM2000007(3门)')).toBeVisible()
  const goods = app.screen.getByRole('listitem')
  // The smallest stock is read while the order is ascending; once it is descending, the same
  // figure must stand at the end.
  const least = await stockOf(goods.first())
  await chooseOption(app, '当前库存 升序', '当前库存 降序')
  // The space after the number keeps a stock of 1 from matching 12.
  await expect(goods.last()).toContainText(`当前库存: ${least} `)
  await app.field('商品名称').fill(await nameOf(goods.first()))
  await app.tap('搜索')
  await expect(app.text('共1项')).toBeVisible()

  await app.tap('去创建')
  await app.expectTitle('QM2000007备货单详情')
  await expect(app.text('QM2000007(3门)')).toBeVisible()
  await app.tap('仅生成不锁定')
  await app.answer('确定')
  await expect(app.button('查看详情')).toBeVisible()
})

for (const [cabinet, digit, organization] of [
  [2000001, 1, undefined],
  [1211001, 2, '云栖智售总部'],
] as const)
  test(`from the page of cabinet ${cabinet} its stock opens with what each goods lacks`, async ({ app }) => {
    const door = `machineId=${cabinet}&machineCode=QM${cabinet}&machineDoorNumEnum=DEFAULT_DOOR`
    await app.startOn(`/pages/containerInventory/inventoryDetail/inventoryDetail?${door}`, digit, organization)
    const goods = app.screen.getByRole('listitem')
    // allTextContents does not wait and returns an empty list on an empty screen, so the first
    // goods must have arrived before the loop.
    await expect(goods.first()).toContainText('商品容量')
    for (const text of await goods.allTextContents()) {
      const [, stock, capacity, missing] = /当前库存: (\d+).*商品容量: (\d+).*缺货数: (\d+)/s.exec(text) ?? []
      // The lack never goes below zero: capacity 10 with stock 7 gives 3, and stock 12 gives 0.
      // The row's text is passed along to name the goods in a failure.
      expect(Number(missing), text).toBe(Math.max(0, Number(capacity) - Number(stock)))
    }
  })

test("a door that has been refilled leaves home's badge", async ({ app }) => {
  await app.logIn(1)
  const entry = app.button(/库存管理/)
  await expect(entry).toHaveText(/\d/)
  // The count must be taken before the refill, as the final check expects exactly one door fewer,
  // for instance 4 after 5.
  const short = Number(/\d+/.exec(await entry.innerText()))
  await typeDoor(app, '扫码配货', 'QM2000002')
  await numberIn(cards(app).first()).fill('150')
  await app.tap('确认提交')
  await expectHome(app, '配货成功！')
  await expect(entry).toContainText(`${short - 1}`)
})

test('a distribution and a stock-taking are in the records, each with exactly its changes', async ({ app }) => {
  test.slow()
  await app.logIn(1)
  await typeDoor(app, '扫码配货', 'QM2000002')
  // Name and stock are read before the form is submitted, since the records are later compared
  // with this earlier stock.
  const [refilled, before] = [await nameOf(cards(app).first()), await stockOf(cards(app).first())]
  await numberIn(cards(app).first()).fill('5')
  await app.tap('确认提交')
  await expectHome(app, '配货成功！')

  await typeDoor(app, '扫码盘点', 'QM2000002')
  // The count takes the last card where the refill took the first, and its stock is read anew,
  // after the refill.
  const [counted, found] = [await nameOf(cards(app).last()), await stockOf(cards(app).last())]
  // Counting two more than the system holds makes a surplus, which the record shows as 盘盈 2.
  await numberIn(cards(app).last()).fill(`${found + 2}`)
  await app.screen.locator('.qmv-action-bar').getByRole('button').last().click()
  await expectHome(app)

  await app.tap('理货记录')
  await findCabinet(app, 'QM2000002')
  await expect(rows(app).first()).toContainText('盘盈 2')
  await openFirst(app).click()
  await app.expectTitle('QM2000002盘点详情')
  // A single pattern in the array means that exactly one goods row may carry a surplus or a
  // shortage.
  await expect(app.screen.locator('.qmv-goods-row', { hasText: /盘[盈亏]/ })).toHaveText([
    new RegExp(`盘前库存: ${found} ｜ 盘后库存: ${found + 2}`),
  ])
  await expect(app.text('扫码盘点')).toBeVisible()
  await app.tap('返回')
  await app.tab('配货').click()
  await expect(rows(app).first()).toContainText('配前库存')
  await openFirst(app).click()
  // The refill of 5 is added to the stock read at the start, so 12 before must read 17 after.
  await expect(app.screen.locator('.qmv-goods-row', { hasText: refilled })).toContainText(
    `配前库存: ${before} ｜ 配后库存: ${before + 5}配货数量: 5 ｜ 核对/建议数量`,
  )
  await app.tap('返回')
  await app.expectTitle('理货记录')
  await app.tap('返回')

  await app.tap(/库存管理/)
  await app.tab('库存变动记录').click()
  await findCabinet(app, 'QM2000002')
  // The newest change comes first: the count was made after the refill, so it stands above it.
  await expect(rows(app).first()).toContainText(`${counted}变动前库存: ${found}`)
  await expect(rows(app).nth(1)).toContainText('配货')
  await app.field('商品名称').fill(refilled)
  await chooseOption(app, '理货类型', '配货')
  await expect(rows(app).first()).toContainText(new RegExp(`变动前库存: ${before}\\s*变动后库存: ${before + 5}`))
})

test('records are found for one whole day, and not for more than 31', async ({ app }) => {
  const asked = askedOf(app, /selectStockChangeApp/)
  await app.startOn(STOCK)
  await app.tab('库存变动记录').click()
  // Picks the first of a month as the start, then one further day for each extra argument. With no
  // extra day the range is confirmed with only its start chosen.
  async function choose(monthsBack: number, ...then: string[]) {
    await app.field('选择时间').click()
    for (let back = 0; back < monthsBack; back++)
      await app.dialog.locator('.van-calendar__header-action').nth(1).click()
    // The day must be followed by a non-digit or the end of the name, or 1 would also match 10 to
    // 19.
    await app.dialog.getByRole('gridcell', { name: /^1(\D|$)/ }).click()
    for (const day of then) {
      // Each further day lies one month ahead of the page in view, so the calendar is turned
      // forward before the day is tapped.
      await app.dialog.locator('.van-calendar__header-action').nth(2).click()
      await app.dialog.getByRole('gridcell', { name: new RegExp(`^${day}`) }).click()
    }
    await app.answer('确定')
  }
  await choose(1)
  // The first request comes from opening the tab and the second from the chosen date, hence index
  // 1 below.
  await expect.poll(() => asked).toHaveLength(2)
  const { startTime, endTime } = asked[1] ?? {}
  // The times are sent as millisecond stamps; one chosen day has to span from its first second to
  // its last.
  expect(dayjs(Number(startTime)).format('D HH:mm:ss')).toBe('1 00:00:00')
  expect(dayjs(Number(endTime)).format('D HH:mm:ss')).toBe('1 23:59:59')

  // From the first of a month to the 20th of the next is at least 47 days, even from a 28-day
  // February, so the limit is exceeded in any month.
  await choose(1, '20')
  await app.expectToast('时间最大支持搜索跨度为31天！')
  await app.tap('搜索')
  // The refused range must not be sent, neither when it is confirmed nor by the search button.
  expect(asked).toHaveLength(2)
})

test('an organization sees whose door it is, and calls them', async ({ app, page }) => {
  await app.startOn(STOCK, 2, '云栖智售总部')
  await app.field('商户名称').fill('滨江')
  await app.tap('搜索')
  await expect(rows(app).first()).toContainText('滨江鲜食')
  // The promise is left unawaited so that the listener is in place before the click; awaiting it
  // here would wait for a launch that has not been triggered yet. The event is cancelled and only
  // its detail is handed back.
  const dialled = page.evaluate(
    () =>
      new Promise((resolve) =>
        addEventListener('launch', (event) => {
          event.preventDefault()
          resolve((event as CustomEvent).detail)
        }),
      ),
  )
  await app.button('联系管理员').first().click()
  expect(await dialled).toMatch(/^tel:138/)
})

test('where doors are counted and refilled in one pass, the records open on tallies', async ({ app }) => {
  const asked = askedOf(app, /TallyingOrderList/)
  await app.page.route(/TallyingOrderList/, (route) =>
    route.fulfill({ json: { code: 200, data: [{ orderId: '77' }] } }),
  )
  await app.startOn(RECORDS, 2, '青禾校园店')
  await expect(app.screen.getByRole('tab')).toHaveText(['理货', '盘点'])
  await expect(rows(app).first()).toContainText(/盘前库存.*配后库存/)
  await openFirst(app).click()
  await app.tap('提交本次理货前存在未识别完成订单')
  await expect(app.text('订单号：77')).toBeVisible()
  // Matching against an array of one also proves that the order list was requested just once.
  expect(asked).toMatchObject([{ tallyingType: 'DISTRIBUTION' }])
})

test('a sale that a count has overtaken is explained, and a search is reported with what was asked', async ({
  app,
  page,
}) => {
  // Two were sold, yet the stock is 10 before and after. The 8 in brackets tapped below fits 10 -
  // 2, the stock without the count.
  const sale = { sourceType: 'SALE', changeBeforeStock: 10, changeAfterStock: 10, changeStock: 0, sellNum: 2 }
  await page.route(/selectStockChangeApp/, (route) => route.fulfill({ json: { code: 200, data: { records: [sale] } } }))
  await app.startOn(STOCK)
  await app.tab('库存变动记录').click()
  await app.tap(/\(8\)/)
  await app.expectToast('该订单在识别完成前进行了盘点，因此本次系统未变动库存')

  // The listener writes the report into an attribute of the body, where an assertion can wait for
  // it. The parameter names are joined by commas when the array becomes text.
  await page.evaluate(() =>
    addEventListener('analytics', (event) => {
      const { event: name, label, params } = (event as CustomEvent).detail
      document.body.dataset.reported = `${name} ${label} ${Object.keys(params)}`
    }),
  )
  await findCabinet(app, 'QM2000007')
  await expect(page.locator('body')).toHaveAttribute('data-reported', '库存变动记录搜索 0 货柜编码,选择时间')
})
