/*
 * Walks refill and tally jobs through the app in a browser, from the scan of a cabinet's code to
 * the stock the door has afterwards. A typical walk logs in, opens a door, changes the cards of
 * its list and confirms. Names and stocks are read from the cards before the submission, because
 * the expected result is computed from them and then compared with what stockAt reads. Locators
 * are looked up anew at each use, so a card is followed by its name where the list may change
 * under it. Routes replace, delay or abort chosen requests to bring about refusals and failures.
 */
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import {
  cards,
  expectHome,
  named,
  nameOf,
  numberIn,
  scanDoor,
  stockAt,
  stockOf,
  typeDoor,
  unfinished,
} from './doorWalk'

test.use({ isHasty: false })

/**
 * Either request counts as a submission. One walk both aborts and records by this pattern, so the
 * aborted attempt is among the recorded ones.
 */
const SUBMISSION = /addReplenishmentDetailSkuApp|submitInventoryReplenishment/

/** Adds the first goods that the picker offers, and gives its name. */
async function addFirst(app: App, button: '添加补货' | '添加撤货') {
  // The button's label is also the start of the picker's title. The way back is checked against
  // QM2000002, so this helper serves walks at that door only.
  await app.tap(button)
  await app.expectTitle(`${button}商品`)
  const row = app.screen.locator('.qmv-tick-row').first()
  // Read while the picker is still open, since its row can't be asked once the choice is
  // confirmed.
  const name = await nameOf(row)
  await row.click()
  await app.tap('确认添加')
  await app.expectTitle('QM2000002配货单')
  return name
}

test('a door is refilled as its list shows, under the id of its last opening', async ({ app }) => {
  await app.logIn(1)
  await scanDoor(app, '扫码配货', 'https://qr.quellmark.example/little/v1/QM2000002')
  const putIn = cards(app, '补货商品')
  await expect(putIn).toHaveCount(4)

  await app.tap('商品分类排序')
  await app.screen.getByRole('option', { name: '建议值倒序' }).click()
  // The fields hold text. Without the conversion to numbers, the order would be compared as text,
  // where "9" stands above "10".
  const suggestions = await numberIn(putIn).evaluateAll((all: HTMLInputElement[]) => all.map(({ value }) => +value))
  // toSorted returns a copy. Sorting in place would compare the list with itself and pass in
  // whatever order it is shown.
  expect(suggestions).toEqual(suggestions.toSorted((a, b) => b - a))
  const [raised, deleted] = [await nameOf(putIn.nth(0)), await nameOf(putIn.nth(1))]
  // The raised line gets 20 typed and 1 by the plus button, so a stock of 5 must end at 26. The
  // deleted line must keep its stock.
  const expected = { [raised]: (await stockOf(putIn.nth(0))) + 21, [deleted]: await stockOf(putIn.nth(1)) }
  // The middle of the picture, on the smallest phone too, is no bin.
  await app.page.setViewportSize({ width: 320, height: 568 })
  // The click lands in the middle of the picture and, being forced, skips the check that the
  // picture itself would receive it. Anything lying there is hit, and the count of 4 shows that it
  // deletes nothing.
  await named(putIn, deleted).locator('.a-image').click({ force: true })
  await expect(putIn).toHaveCount(4)
  // The second click of the pair must not fall on the card that moves up: 4 cards become 3, not 2.
  await named(putIn, deleted).getByRole('button', { name: '删除' }).dblclick()
  await expect(putIn).toHaveCount(3)

  // The search leaves one card, so that the number field and the plus button below each match a
  // single element.
  await app.field('商品名称').fill(raised)
  await app.tap('搜索')
  await expect(cards(app)).toHaveCount(1)
  await numberIn(putIn).fill('20')
  await putIn.getByRole('button', { name: '增加' }).click()
  const withdrawn = await addFirst(app, '添加撤货')
  await expect(cards(app, '撤货商品').first()).toContainText(withdrawn)
  await cards(app, '撤货商品').first().getByRole('button', { name: '删除' }).click()
  const takenOut = cards(app, '撤货商品')
  // With the added line deleted again, the line left here withdraws one piece: a stock of 5 is
  // expected to end at 4.
  expected[await nameOf(takenOut)] = (await stockOf(takenOut)) - 1

  // The wait starts before the tap, or a quick reply could pass unnoticed.
  const opening = app.page.waitForResponse(/replenishmentOpenDoor/)
  await app.tap('开门')
  await app.answer('确定')
  const { data: replenishmentId } = await (await opening).json()
  // This tap comes too soon after the first and is refused, so the id from the first reply stays
  // the one to submit.
  await app.tap('开门')
  await app.expectToast('请勿连续点击')

  const sent = app.sentTo(SUBMISSION)
  await app.button('确认提交').dblclick()
  await expectHome(app, '配货成功！')
  // An array must match in length too, so this also shows that the double click sent a single
  // submission.
  expect(sent).toMatchObject([{ replenishmentId, machineCode: 'QM2000002' }])
  expect(await unfinished(app)).toEqual([])
  expect(await stockAt(app, 'QM2000002')).toMatchObject(expected)
})

test('after each reload the numbers, the added and the deleted lines are back, and are sent as such', async ({
  app,
}) => {
  await app.logIn(1)
  await scanDoor(app, '扫码配货', 'QM2000002')
  const putIn = cards(app, '补货商品')
  const added = await addFirst(app, '添加补货')
  // Read after the addition, because a new card can move the others to another index.
  const deleted = await nameOf(putIn.nth(1))
  await putIn.nth(1).getByRole('button', { name: '删除' }).click()

  // The second round types over a restored number, which shows that restored work goes on being
  // saved.
  for (const typed of ['7', '12']) {
    // The field is never left.
    await numberIn(named(putIn, added)).fill(typed)
    await app.page.reload()
    await app.scan('QM2000002')
    await expect(numberIn(named(putIn, added))).toHaveValue(typed)
  }
  await expect(named(putIn, deleted)).toHaveCount(0)

  // Only the first attempt is aborted. It is still recorded as sent[0], which makes the retry
  // sent[1].
  await app.page.route(SUBMISSION, (route) => route.abort(), { times: 1 })
  const sent = app.sentTo(SUBMISSION)
  await app.tap('确认提交')
  await expect(app.dialog).toContainText('操作结果未知')
  await app.answer('确定')
  await app.expectToast('尚未确认提交成功，请重新提交')
  await app.tap('确认提交')
  await expectHome(app, '配货成功！')
  // Order and further lines don't matter here. The deleted line must be sent with its own type,
  // not just be left out, and the added one carries the last number typed, 12 and not 7.
  expect(sent[1]?.skus).toEqual(
    expect.arrayContaining([
      expect.objectContaining({ skuName: added, operateSkuType: 'ADD_SKU', finalReplenish: 12 }),
      expect.objectContaining({ skuName: deleted, operateSkuType: 'DEL_SKU' }),
    ]),
  )
})

test('the numbers outlive a picking list that is unlocked under the job', async ({ app }) => {
  await app.logIn(1)
  await scanDoor(app, '扫码配货', 'QM2000002')
  await numberIn(cards(app).first()).fill('77')
  const json = { data: { saveLock: 'save' } }
  // The reply is replaced once, so the lock stops this opening of the door but not the second
  // visit.
  await app.page.route(/verifyReplenishmentApp/, (route) => route.fulfill({ json }), { times: 1 })
  await app.tap('开门')
  await app.answer('确定')
  await expect(app.dialog).toContainText('未锁定备货单提醒')
  await app.answer('确定')
  await scanDoor(app, '扫码配货', 'QM2000002')
  await expect(numberIn(cards(app).first())).toHaveValue('77')
})

test('another user of the phone gets none of the unfinished work', async ({ app }) => {
  await app.logIn(1)
  await scanDoor(app, '扫码配货', 'QM2000002')
  await numberIn(cards(app).first()).fill('77')

  await app.logIn(1)
  // The refusal holds for one scan. The next one reaches the back end and opens the list, where
  // the 77 of the earlier login must not turn up.
  await app.page.route(/verifyByShoppingCode/, (route) => route.fulfill({ json: { code: 1301, message: '作业中' } }), {
    times: 1,
  })
  await scanDoor(app, '扫码配货', 'QM2000002')
  await app.expectToast('作业中')
  await app.scan('QM2000002')
  await expect(numberIn(cards(app).first())).not.toHaveValue('77')
})

test('the picker keeps its ticks through a search, and refuses goods that exclude each other', async ({ app }) => {
  await app.logIn(1)
  await scanDoor(app, '扫码配货', 'QM2000004')
  // Nothing has been added at this door yet, and an empty list can't be submitted.
  await app.tap('确认提交')
  await app.expectToast('请选择商品！')
  // No seeded door sells such a pair.
  const onLineSkuList = [1001, 1002, 1040].map((skuId) => ({ skuId, skuName: `商品${skuId}` }))
  await app.page.route(/selectMachineSkuInOnLine/, (route) => {
    const wanted = new URL(route.request().url()).searchParams.get('skuName') ?? ''
    return route.fulfill({
      json: { data: { onLineSkuList: onLineSkuList.filter((row) => row.skuName.includes(wanted)) } },
    })
  })
  await app.tap('添加补货')
  await app.text('商品1001').click()
  await app.field('商品名称').fill('100')
  await app.tap('搜索')
  // One of the two rows found is ticked, so the box for all is not, and the count stays 1. Ticking
  // all then gives 2.
  await expect(app.screen.getByRole('checkbox', { checked: true })).toHaveCount(1)
  await app.screen.getByRole('checkbox', { name: '全选' }).click()
  await expect(app.text('已选择2件')).toBeVisible()
  await app.tap('确认添加')
  await expect(app.dialog).toContainText('存在互斥商品')
  await app.answer('确定')
  // The refusal leaves the picker open, so the choice can be corrected there.
  await app.expectTitle('添加补货商品')
})

test('goods that are put on sale meanwhile join the list, and a new price only reaches its line', async ({ app }) => {
  await app.logIn(1)
  await scanDoor(app, '扫码配货', 'QM2000002')
  await app.tap('修改在售商品')
  await app.screen.locator('.card').filter({ hasText: '经典可乐' }).getByRole('button', { name: '¥3.00' }).click()
  await app.dialog.getByLabel('单价').fill('3.8')
  await app.answer('确定')
  await app.expectToast('修改成功！')
  // The label goes on with a count in brackets, hence a pattern for its start only.
  await app.tap(/^上架商品\(/)
  await app.expectTitle('选择商品')
  await app.field('商品名称/条形码').fill('鲜榨橙汁')
  await app.field('商品名称/条形码').press('Enter')
  await app.screen.getByRole('heading', { name: '鲜榨橙汁' }).click()
  await app.tap('上架商品(已选1件)')
  await app.dialog.getByLabel('容量').fill('6')
  await app.answer('确认上架')
  await app.answer('完成上架')
  await app.expectTitle('QM2000002在售商品')
  await app.tap('返回')
  const putIn = cards(app, '补货商品')
  // The four goods of the list and the new one, which comes first and has no stock yet.
  await expect(putIn).toHaveCount(5)
  await expect(putIn.first()).toContainText(/鲜榨橙汁.*当前库存: 0/)
  await expect(named(putIn, '经典可乐')).toContainText('¥3.80')
})

test('unsalable goods are withdrawn and taken off shelf', async ({ app }) => {
  await app.logIn(1)
  // Their notice, which stands above the lists, doesn't wait for these.
  const release = await app.hold(/getConfigListByOrganizationId/)
  const asked = app.page.waitForRequest(/getMerchantMachineDynamicSalesSkuList/)
  // It has sold nothing for days.
  await scanDoor(app, '扫码配货', 'QM2000009')
  // The request must go out while the configuration is still held back. Releasing first would let
  // a page that waits for it pass as well.
  await asked
  release()
  await app.tap('去下架')
  await app.answer('撤货并下架')
  await app.expectToast('请先选择滞销商品！')
  const name = await nameOf(app.dialog.locator('.qmv-tick-row').first())
  await app.dialog.getByText(name).click()
  await app.answer('撤货并下架')
  await expect(named(cards(app, '撤货商品'), name)).toContainText('同步下架')
  await app.tap('确认提交')
  await expectHome(app, '配货成功！')
  expect(Object.keys(await stockAt(app, 'QM2000009'))).not.toContain(name)
})

test('where final stock is entered, the one-fill follows the picking list', async ({ app }) => {
  await app.logIn(2, '西湖便利')
  await app.page.evaluate(() => localStorage.setItem('西湖便利_changeReplenishment', '1'))
  await scanDoor(app, '扫码配货', 'QM1211002')
  await expect(app.dialog).toContainText('由填写【补充数量】变更为填写【补后数量】')
  await app.answer('我已清楚,去配货')
  const card = cards(app).filter({ hasText: '建议数：补' }).first()
  // If the card shows no such number, this becomes NaN and the expectations below fail.
  const suggestion = Number(/补：(\d+)/.exec(await card.innerText())?.[1])
  // The suggestion is an amount to add: a stock of 4 with a suggestion of 6 must end at 10.
  const expected = { [await nameOf(card)]: (await stockOf(card)) + suggestion }
  await app.tap('按配货单建议填满')
  await app.answer('确定')
  await expect(card).toContainText(`补 ${suggestion}`)

  // The reload comes before the submission, so the filled numbers are sent from the saved work.
  await app.page.reload()
  await app.scan('QM1211002')
  await app.tap('确认提交')
  await expectHome(app, '配货成功！')
  expect(await stockAt(app, 'QM1211002')).toMatchObject(expected)
})

test('a tally by typed code counts and refills the chosen door', async ({ app }) => {
  await app.logIn(2, '青禾校园店')
  await typeDoor(app, '扫码理货', 'QM0710007', '右门')
  const card = cards(app).first()
  await expect(app.text('2门')).toBeVisible()
  await expect(app.text('请盘点全部商品')).toBeVisible()
  const [name, stock] = [await nameOf(card), await stockOf(card)]
  await numberIn(card, '盘点数量').fill('1')
  // The final number follows the count until it is entered itself.
  await expect(numberIn(card, '补后数量')).toHaveValue('1')
  await numberIn(card, '补后数量').fill('30')
  // The loss is the old stock less the count of 1, and the refill is 30 - 1 = 29. A stock of 5
  // shows a loss of 4.
  await expect(card).toContainText(new RegExp(`亏 ${stock - 1}.*补 29`))
  await expectHandy(app)
  const sent = app.sentTo(/submitInventoryReplenishment/)
  await app.tap('确认提交')
  await expectHome(app, '配货成功！')
  expect(sent).toMatchObject([{ doorNum: 'RIGHT_DOOR' }])
  expect(await stockAt(app, 'QM0710007', '右门')).toMatchObject({ [name]: 30 })
})

test('expiring goods are told, a weighing cabinet is not opened, and leaving drops the work', async ({ app }) => {
  await app.logIn(1)
  // The cabinet's id sits in a query within the query. Encoding keeps its "&" from ending the
  // outer parameter.
  await scanDoor(app, '扫码配货', `alipays://app?query=${encodeURIComponent('terminalId=QM2000015&from=qr')}`)
  await expect(app.dialog).toContainText('商品临期提醒')
  await app.answer('我已知晓')
  await app.tap('开门')
  await app.expectToast('此类型货柜只支持扫码开门！')
  await app.page.goBack()
  await expect(app.dialog).toContainText('退出将不会保留数据')
  await app.answer('确定')
  await expectHome(app)
  expect(await unfinished(app)).toEqual([])
})
