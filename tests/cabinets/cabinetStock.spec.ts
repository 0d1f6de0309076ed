/*
 * Corrects a door's stock by hand and follows the numbers into the request, the detail and the
 * ledger. Opening the page starts a stock-taking with OPEN, and leaving without submitting has to
 * end it with DISCARD, so several tests count these requests. The remaining cases break the order
 * of events: an opening that answers late, a stock-taking that already runs elsewhere, goods that
 * fail to load and a submission whose reply is lost.
 */
import { cards, typeDoor } from '../door/doorWalk'
import { expectHandy } from '../handy'
import { findCabinet } from '../stock/pickingWalk'
import { type App, expect, test } from '../walk'
import { DETAIL, startOnDetail } from './cabinetWalk'

// An equal submission is refused for half a second.
test.use({ isHasty: false })

const OPEN = /verifyByShoppingCode/
const DISCARD = /cleanInventory/

const rows = (app: App) => app.screen.getByRole('listitem')
const count = (app: App, index: number) => rows(app).nth(index).getByRole('spinbutton')

/**
 * Leaving asks for confirmation first. The title at the end proves that the user really got out,
 * whatever became of the discard.
 */
async function leave(app: App, code = 'QM2000001') {
  await app.tap('返回')
  await expect(app.dialog).toContainText('退出将不会保留数据')
  await app.answer('确定')
  await app.expectTitle(`${code}货柜详情`)
}

test("two goods are corrected and a third is searched: all of the door's goods are sent, and stock and ledger follow", async ({
  app,
  page,
}) => {
  const [sent, discards] = [app.sentTo(/uploadInventoryPictures/), app.sentTo(DISCARD)]
  await startOnDetail(app, 2000001)
  await app.tab('2门').click()
  await app.tap('修改库存')
  await app.expectTitle('QM2000001修改库存')
  // The old amount is read before it is changed, since both the shortage shown and the ledger
  // entry are measured against it.
  const first = Number(await count(app, 0).inputValue())
  const goods = await rows(app).getByRole('heading').allTextContents()
  await count(app, 0).fill('0')
  await rows(app).nth(1).getByLabel('增加').click()
  await expect(rows(app).nth(0)).toContainText(`亏 ${first}`)
  await expect(rows(app).nth(1)).toContainText('盈 1')
  await expectHandy(app)
  const second = await count(app, 1).inputValue()

  // The third of the goods is searched but not edited. Submitting from this filtered list must
  // still cover the whole door.
  await app.field('商品名称').fill(goods[2] ?? '')
  await app.tap('搜索')
  await expect(rows(app)).toHaveCount(1)
  // A colleague has refilled it meanwhile.
  await page.route(/selectOnLineSkuToInventoryNew/, async (route) => {
    const json = await (await route.fetch()).json()
    // The place in the reply matches the place in the list read earlier, so index 2 is the one now
    // on screen.
    json.data.onLineSkuList[2].stock = 44
    await route.fulfill({ json })
  })
  await app.tap('确认修改')
  await expect(rows(app)).toContainText('当前库存：44')
  await app.answer('确定')
  await app.expectToast('盘点完成！')
  await app.expectTitle('QM2000001货柜详情')
  // An empty object matches any entry, so this fixes the number of goods and the third one's
  // amount: untouched, it follows the refreshed 44 instead of its old stock.
  const onLineSku = goods.map((_, place) => (place === 2 ? { skuNum: 44 } : {}))
  expect(sent).toMatchObject([{ doorNum: 'RIGHT_DOOR', onLineSku }])

  await app.tap('修改库存')
  await expect(rows(app).nth(0)).toContainText('当前库存：0')
  await expect(rows(app).nth(1)).toContainText(`当前库存：${second}`)
  // A submitted stock-taking is finished, so leaving the page afterwards must not discard it.
  expect(discards).toEqual([])

  await page.goto('/#/pages/containerInventory/containerInventory')
  await app.tab('库存变动记录').click()
  await findCabinet(app, 'QM2000001')
  // The second was raised by one, so its entry runs from one below the amount read after the
  // change: 8 would have come from 7.
  for (const [name, from, to] of [
    [goods[0], first, 0],
    [goods[1], Number(second) - 1, second],
  ]) {
    const newest = app.screen.locator('article:visible', { hasText: `${name}` }).first()
    await expect(newest).toContainText(new RegExp(`变动前库存: ${from}\\s*变动后库存: ${to}`))
  }
})

test('leaving discards the stock-taking, also one that opens late, and a failed discard traps nobody', async ({
  app,
  page,
}) => {
  const discards = app.sentTo(DISCARD)
  await startOnDetail(app, 2000001)
  const answer = await app.hold(OPEN)
  await app.tap('修改库存')
  await expect(app.button('确认修改')).toBeDisabled()
  await leave(app)
  answer()
  // The opening succeeded after the user had left, so exactly one discard has to follow it.
  // Polling is needed as nothing on screen marks that moment.
  await expect.poll(() => discards).toHaveLength(1)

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
  await app.logIn(1)
  await typeDoor(app, '扫码盘点', 'QM2000002')
  await expect(cards(app).first()).toBeVisible()
  await page.goto(`/#${DETAIL}?id=2000002&machineCode=QM2000002`)
  await app.tap('修改库存')
  await expect(app.dialog).toContainText('有正在进行中的扫码盘点')
  await expect(app.toast).toBeHidden()
  await app.answer('确定')
  await expect(app.button('确认修改')).toBeDisabled()
  // This stock-taking belongs to the scan, so leaving must not discard it; the count of discards
  // at the end stays 0.
  await leave(app, 'QM2000002')

  await page.goto(`/#${DETAIL}?id=2000001&machineCode=QM2000001`)
  await app.expectTitle('QM2000001货柜详情')
  // Opening and goods each fail once, so it takes two retries, and the button must stay disabled
  // after the first.
  await page.route(OPEN, (route) => route.abort(), { times: 1 })
  await page.route(/selectOnLineSkuToInventoryNew/, (route) => route.abort(), { times: 1 })
  // Unfinished orders bring up a notice but do not block: the button still becomes enabled once
  // the goods are there.
  await page.route(/TallyingOrderCount/, (route) => route.fulfill({ json: { code: 200, data: 2 } }))
  await app.tap('修改库存')
  await app.expectToast('后端接口连接异常')
  await app.tap(/重试/)
  await expect(app.text(/^\s*货柜存在未识别完成订单/)).toBeVisible()
  await expect(app.button('确认修改')).toBeDisabled()
  await app.tap(/重试/)
  await expect(app.button('确认修改')).toBeEnabled()
  expect([openings.length, discards.length]).toEqual([4, 0])
})

test('after a submission without a reply the stock shows whether it has arrived, and the numbers stay', async ({
  app,
  page,
}) => {
  const SUBMISSION = /uploadInventoryPictures/
  // Both ways of hearing nothing look the same to the user, so both runs expect the same message.
  async function submitUnheard() {
    await app.tap('确认修改')
    await app.answer('确定')
    await expect(app.dialog).toContainText('操作结果未知')
    await app.answer('确定')
  }
  await startOnDetail(app, 2000001)
  await app.tap('修改库存')
  await count(app, 0).fill('77')
  await page.route(SUBMISSION, (route) => route.abort(), { times: 1 })
  await submitUnheard()
  // This request never reached the service. The stock is unchanged, so the typed 77 still counts
  // as a surplus.
  await expect(rows(app).first()).toContainText('盈')
  // This time the submission arrives and just its reply is lost, so the reloaded stock is already
  // 77.
  await app.loseReply(SUBMISSION)
  await submitUnheard()
  await expect(rows(app).first()).toContainText('当前库存：77')
  await count(app, 0).fill('78')
  await app.tap('确认修改')
  await app.answer('确定')
  await app.expectToast('盘点完成！')
})
