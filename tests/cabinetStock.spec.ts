/*
 * Walks through correcting the stock of one cabinet door, from opening a stock-taking to
 * submitting or discarding it. The requests that open and discard are recorded or replaced by
 * address, because the rules tested concern their number: what was opened and then left is
 * discarded once, what was submitted or never opened is not.
 */
import { startOnDetail } from './cabinetWalk'
import { expectHandy } from './handy'
import { type App, expect, test } from './walk'

const OPEN = /verifyByShoppingCode/
const DISCARD = /cleanInventory/

const rows = (app: App) => app.screen.getByRole('listitem')
const count = (app: App, index: number) => rows(app).nth(index).getByRole('spinbutton')

async function leave(app: App) {
  await app.tap('返回')
  await expect(app.dialog).toContainText('退出将不会保留数据')
  await app.answer('确定')
  await app.expectTitle('QM2000001货柜详情')
}

test("two goods are corrected and a third is searched: all of the door's goods are sent, and its stock follows", async ({
  app,
}) => {
  const [sent, discards] = [app.sentTo(/uploadInventoryPictures/), app.sentTo(DISCARD)]
  await startOnDetail(app, 2000001)
  await app.tab('2门').click()
  await app.tap('修改库存')
  await app.expectTitle('QM2000001修改库存')
  // Read before the change: setting the count to 0 must show this whole number as the loss.
  const first = Number(await count(app, 0).inputValue())
  const goods = await rows(app).getByRole('heading').allTextContents()
  await count(app, 0).fill('0')
  await rows(app).nth(1).getByLabel('增加').click()
  await expect(rows(app).nth(0)).toContainText(`亏 ${first}`)
  await expect(rows(app).nth(1)).toContainText('盈 1')
  await expectHandy(app)
  // Read after the increase, so it is the stock expected when the page is opened again.
  const second = await count(app, 1).inputValue()

  await app.field('商品名称').fill(goods[2] ?? '')
  await app.tap('搜索')
  await expect(rows(app)).toHaveCount(1)
  await app.tap('确认修改')
  await app.answer('确定')
  await app.expectToast('盘点完成！')
  await app.expectTitle('QM2000001货柜详情')
  // Only one row was visible on submitting. An empty object matches any entry, so this checks just
  // that as many goods were sent as the door has.
  expect(sent).toMatchObject([{ doorNum: 'RIGHT_DOOR', onLineSku: goods.map(() => ({})) }])

  await app.tap('修改库存')
  await expect(rows(app).nth(0)).toContainText('当前库存：0')
  await expect(rows(app).nth(1)).toContainText(`当前库存：${second}`)
  expect(discards).toEqual([])
})

test('leaving discards the stock-taking, also one that opens late, and a failed discard traps nobody', async ({
  app,
  page,
}) => {
  const discards = app.sentTo(DISCARD)
  await startOnDetail(app, 2000001)
  // The opening stays unanswered until the page has been left. Its late answer still has to
  // trigger the discard.
  const answer = await app.hold(OPEN)
  await app.tap('修改库存')
  await expect(app.button('确认修改')).toBeDisabled()
  await leave(app)
  answer()
  await expect.poll(() => discards).toHaveLength(1)

  // Each discard fails from here on; `leave` must reach the cabinet page all the same, and the
  // error follows as a toast.
  await page.route(DISCARD, (route) => route.fulfill({ json: { code: 500, message: '服务繁忙' } }))
  await app.tap('修改库存')
  await count(app, 0).fill('99')
  await leave(app)
  await app.expectToast('服务繁忙')
})

test('nothing can be submitted while a scanned stock-taking runs, or until the goods have come', async ({
  app,
  page,
}) => {
  const [openings, discards] = [app.sentTo(OPEN), app.sentTo(DISCARD)]
  await startOnDetail(app, 2000001)
  // Refused once with the code for a running stock-taking, which is told in a dialog and not also
  // as a toast.
  await page.route(OPEN, (route) => route.fulfill({ json: { code: 132015, message: '盘点进行中' } }), { times: 1 })
  await app.tap('修改库存')
  await expect(app.dialog).toContainText('有正在进行中的扫码盘点')
  await expect(app.toast).toBeHidden()
  await app.answer('确定')
  await expect(app.button('确认修改')).toBeDisabled()
  await leave(app)

  await page.route(/selectOnLineSkuToInventoryNew/, (route) => route.abort(), { times: 1 })
  // Two unrecognized orders only cause a warning. It is the failed loading of the goods that keeps
  // the button disabled, as the retry shows.
  await page.route(/TallyingOrderCount/, (route) => route.fulfill({ json: { code: 200, data: 2 } }))
  await app.tap('修改库存')
  await expect(app.text(/^\s*货柜存在未识别完成订单/)).toBeVisible()
  await expect(app.button('确认修改')).toBeDisabled()
  await app.tap(/重试/)
  await expect(app.button('确认修改')).toBeEnabled()
  // One opening for each visit: the retry loads the goods without opening again. The refused
  // opening left nothing to discard.
  expect([openings.length, discards.length]).toEqual([2, 0])
})
