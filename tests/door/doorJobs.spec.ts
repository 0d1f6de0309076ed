/*
 * Walks refill, count and activation jobs through refusals, reloads, lost requests and lost
 * replies, and checks that entered numbers are neither lost nor submitted twice. The difference
 * that runs through them is between an aborted request, which never reaches the back end, and one
 * handled by loseReply, which arrives although the app hears nothing. After either, the app reads
 * the door's goods to learn what happened, so many walks make that reading fail too. One-time
 * routes are set just before the step they disturb, and later steps reach the back end again.
 * Expected stock is computed before a submission and compared through stockAt, which leaves a
 * count of the door open.
 */
import { expectHandy } from '../handy'
import { choose, picture } from '../pictureWalk'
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

/**
 * Serves both as the text to wait for and as the expected part of a submission. The coordinates
 * may be whatever numbers the device gives, but not text.
 */
const PLACE = { address: '浙江省杭州市西湖区文三路创业大厦', lng: expect.any(Number), lat: expect.any(Number) }

/** The recognition refuses a picture in which there is nothing to see. */
const photograph = async (app: App, isBlank = false) =>
  choose(app, app.button('拍照'), [
    await (isBlank ? picture(app, 'a.png', 90, 90) : picture(app, 'a.png', 900, 1200, 900)),
  ])

/**
 * Gives a refill list a line to type into, from whichever goods the picker shows first. The refill
 * list must be open.
 */
async function addGoods(app: App) {
  await app.tap('添加补货')
  await app.screen.locator('.qmv-tick-row').first().click()
  await app.tap('确认添加')
}

test('what stands in the way of a job is told, and the scanner goes on', async ({ app }) => {
  await app.logIn(1)
  // The reply is held so that the notice stays long enough to be seen. Without that it could be
  // gone before the check.
  const release = await app.hold(/getConfigDetailBy/)
  await scanDoor(app, '扫码配货', 'QM2000006')
  await expect(app.page.getByText('已扫码，请稍候...')).toBeVisible()
  release()
  await expect(app.dialog).toContainText('未锁定备货单提醒')
  await app.answer('确定')

  // The scanner is still open after the dialog, so this scan needs no way in from the home screen.
  await app.scan('https://h5.quellmark.example/shop')
  await app.expectToast('无法识别该二维码，请重新扫描')
  // Even with this request failing, the scan of the next cabinet must get as far as its own
  // obstacle.
  await app.page.route(/getConfigDetailBy/, (route) => route.abort(), { times: 1 })
  await app.scan('QM2000014')
  // The pattern asks for at least two names with a comma between them.
  await expect(app.dialog).toContainText(/货柜 “.+,.+”已被下架/)
  await app.answer('确定')
  await app.scan('QM2000008')
  await expect(app.dialog).toContainText('开门失败')
  await app.answer('去激活')
  await expectHome(app)
})

test('cabinets are activated one after another, until one is refused for good', async ({ app }) => {
  await app.logIn(2, '西湖便利')
  await scanDoor(app, '货柜激活', 'QM1211008')
  await app.expectToast('激活成功！')
  for (const [code, reason] of [
    ['6990042010017', '扫码类型不符合要求'],
    ['QM1211010', '货柜不符合激活条件'],
  ] as const) {
    // The scanner stays open after a success and after these refusals, so the codes follow each
    // other directly.
    await app.scan(code)
    await expect(app.dialog).toContainText(reason)
    await app.answer('确定')
  }
  await app.tap('无法扫描？请点击此处>>')
  await app.field('请输入').fill('QM1211036')
  await expectHandy(app)
  const activation = app.page.waitForResponse(/activityMachine/)
  await app.tap('确认激活')
  // The first reply is awaited before the second tap. That tap then surely meets an activated
  // cabinet and gets the refusal that ends the job.
  expect(await (await activation).json()).toMatchObject({ code: 200 })
  await app.tap('确认激活')
  await expectHome(app, '货柜已激活，无需重复激活')
})

test('a count outlives a reload and an opening of the door; a discarded one changes nothing', async ({ app }) => {
  await app.logIn(1)
  await scanDoor(app, '扫码盘点', 'QM2000004')
  const card = cards(app).first()
  const [name, stock] = [await nameOf(card), await stockOf(card)]
  await numberIn(card).fill('0')
  await app.page.reload()
  await app.scan('QM2000004')
  // Zero is a count like any other and not an empty field: the card is marked as checked, and its
  // whole stock is the loss.
  await expect(card).toContainText(new RegExp(`已核对.*亏 ${stock}`))
  await expectHandy(app)
  await app.tap('开门')
  await app.answer('确定')
  await app.tap('确认提交')
  await expectHome(app, '盘点完成！')

  expect(await stockAt(app, 'QM2000004')).toMatchObject({ [name]: 0 })
  // stockAt has left the count of this door open, and the same locator now finds the card there.
  await numberIn(card).fill('1000')
  // 999 is the most that the field takes; a larger number is cut down to it.
  await expect(numberIn(card)).toHaveValue('999')
  // Discarding fails once. The job must then stay open with its title, and the second attempt goes
  // through.
  await app.page.route(/cleanInventory/, (route) => route.fulfill({ json: { code: 500, message: '繁忙' } }), {
    times: 1,
  })
  await app.page.goBack()
  await app.answer('确定')
  await app.expectToast('繁忙')
  await app.expectTitle('QM2000004盘点')
  await app.page.goBack()
  await app.answer('确定')
  await expectHome(app)
  expect(await unfinished(app)).toEqual([])
  // The discarded 999 has left no trace: the stock is still the 0 that was submitted before.
  expect(await stockAt(app, 'QM2000004')).toMatchObject({ [name]: 0 })
})

test('a job with photos keeps its work through a refused photo, a failed upload and a failed submission', async ({
  app,
}) => {
  await app.logIn(2, '滨江鲜食')
  // The first request for an upload id fails, which must not keep the page from opening and
  // showing the address.
  await app.page.route(/getUploadInventoryId/, (route) => route.abort(), { times: 1 })
  await typeDoor(app, '扫码配货', 'QM1220002')
  await expect(app.text(PLACE.address)).toBeVisible()
  await app.tap('下一步,去理货')
  await app.expectToast('请上传完整信息')
  // Listens before the photo is asked for, since the file chooser opens within photograph. The
  // value "environment" asks the phone for its rear camera.
  const capture = app.page.waitForEvent('filechooser').then((chooser) => chooser.element().getAttribute('capture'))
  await photograph(app, true)
  await expect(app.text('识别失败，请重新上传！')).toBeVisible()
  expect(await capture).toBe('environment')
  await app.tap('下一步,去理货')
  await app.expectToast('照片上传失败，请重新上传！')
  // The refused picture is removed before another is taken in its place.
  await app.tap('删除图片1')
  await photograph(app)
  await expect(app.text('识别成功！')).toBeVisible()
  await expectHandy(app)
  await app.tap('下一步,去理货')

  await numberIn(cards(app).first()).fill('33')
  await app.page.goBack()
  await app.tap('下一步,去理货')
  await expect(numberIn(cards(app).first())).toHaveValue('33')
  await app.tap('确认配货信息无误，下一步')

  // Fails one upload of a file. The pattern allows a single path segment after the bucket, and the
  // next photo gets through.
  await app.page.route(/\/local\/bucket\/[^/]+$/, (route) => route.abort(), { times: 1 })
  await expect(app.button('提交凭证,确认理货')).toBeVisible()
  await photograph(app)
  await app.expectToast('上传失败！')
  await photograph(app)
  await expect(app.text('识别成功！')).toBeVisible()

  // Each call replaces one reply only, so that the next tap gets one step further.
  const failing = (url: RegExp, json: object) => app.page.route(url, (route) => route.fulfill({ json }), { times: 1 })
  const sent = app.sentTo(/addReplenishmentDetailSkuApp/)
  // The check before the submission refuses, so this tap sends none. That is why three submissions
  // are expected at the end, although the button is tapped four times.
  await failing(/verifyReplenishmentApp/, { code: 201, message: '校验失败' })
  await app.tap('提交凭证,确认理货')
  await app.expectToast('校验失败')
  await failing(/addReplenishmentDetailSkuApp/, { code: 500, message: '提交失败' })
  await app.tap('提交凭证,确认理货')
  await app.expectToast('提交失败')
  // An equal submission within half a second is not sent.
  await app.page.waitForTimeout(500)
  // This attempt is the second one recorded. It is aborted on its way, so the job is still open
  // and its number can be corrected.
  await app.page.route(/addReplenishmentDetailSkuApp/, (route) => route.abort(), { times: 1 })
  await app.tap('提交凭证,确认理货')
  await app.answer('确定')
  await app.expectToast('尚未确认提交成功，请重新提交')
  await app.page.goBack()
  await numberIn(cards(app).first()).fill('34')
  await app.tap('确认配货信息无误，下一步')
  await expect(app.text(PLACE.address)).toBeVisible()
  // Going back to change the number costs the voucher, and a new photo is needed before the next
  // submission.
  await photograph(app)
  await expect(app.text('识别成功！')).toBeVisible()
  await app.tap('提交凭证,确认理货')
  await expectHome(app, '配货成功！')
  const entry = (finalReplenish: number) => expect.arrayContaining([expect.objectContaining({ finalReplenish })])
  // In order: the one answered with an error, the aborted one with 33 and the accepted one with
  // the corrected 34. Each must carry the place.
  expect(sent).toMatchObject([PLACE, { ...PLACE, skus: entry(33) }, { ...PLACE, skus: entry(34) }])
  expect(await unfinished(app)).toEqual([])
})

test('a door that a colleague has taken over leads to no photo for the job that was there', async ({ app }) => {
  await app.logIn(2, '滨江鲜食')
  await scanDoor(app, '扫码配货', 'QM1220002')
  await expect(app.text(PLACE.address)).toBeVisible()
  await app.page.reload()
  // These refusals have no limit of times, so they hold for both scans below.
  const refuse = (url: RegExp, code: number, message: string) =>
    app.page.route(url, (route) => route.fulfill({ json: { code, message } }))
  await refuse(/verifyByShoppingCode/, 1301, '其他人正在该柜门作业')
  await refuse(/getUploadInventoryId/, 41022, '本次作业已结束')
  await app.scan('QM1220002')
  // The door is refused, but the phone still knows a job there and tries to go on with it. Only
  // the request for its upload id tells that it has ended.
  await expectHome(app, '本次作业已结束')
  await scanDoor(app, '扫码配货', 'QM1220002')
  // With the ended job forgotten, the refusal of the scan itself is shown, and the scanner stays
  // open.
  await app.expectToast('其他人正在该柜门作业')
  await app.expectTitle('扫码')
})

test('a count is photographed in a cellar, but not with the location switched off', async ({ app }) => {
  await app.logIn(2, '滨江鲜食')
  // The listeners add up, and the one added last has the final word on the fault. They live in the
  // loaded page, so a reload would drop them. The fault is handed over as an argument because the
  // function runs in the browser and can't see this scope.
  const failWith = (fault: string) =>
    app.page.evaluate(
      (fault) => addEventListener('locate', (event) => ((event as CustomEvent).detail.fault = fault)),
      fault,
    )
  await scanDoor(app, '扫码盘点', 'QM1220004')
  await failWith('switchedOff')
  await app.tap('下一步')
  await app.expectToast('请在设备的设置中开启app的定位权限。')
  await photograph(app)
  // A photo is refused as long as there is neither an address nor a failed attempt to stand for
  // one.
  await app.expectToast('请先获取地址')
  await failWith('refused')
  await app.tap('获取定位')
  await expect(app.dialog).toContainText('位置权限未开启，请开启')
  await app.answer('去开启')

  // A failed fix, unlike a refused permission, lets the job go on with a fixed text as its address
  // and without coordinates.
  await failWith('failed')
  await app.tap('获取定位')
  await photograph(app)
  await expect(app.text('识别成功！')).toBeVisible()
  const sent = app.sentTo(/uploadInventoryPictures/)
  // The pictures arrive although the app hears nothing, so asking again must end in "submitted"
  // and not in a second upload.
  await app.loseReply(/uploadInventoryPictures/)
  await app.tap('提交凭证,确认理货')
  await expect(app.dialog).toContainText('操作结果未知')
  await app.answer('确定')
  await expectHome(app, '已提交')
  expect(sent).toMatchObject([{ address: 'GPS信号弱，无法获取定位', lng: '', lat: '' }])
})

test('unfinished work waits for its door through a kill, a count elsewhere and a lost scan, but not once it may be submitted', async ({
  app,
}) => {
  await app.logIn(1)
  await scanDoor(app, '扫码配货', 'QM2000002')
  await numberIn(cards(app).first()).fill('77')
  await app.page.reload()
  await app.expectTitle('扫码')
  await app.tap('返回')
  // A whole count at another door, submission included, must leave the saved refill alone.
  await scanDoor(app, '扫码盘点', 'QM2000004')
  await numberIn(cards(app).first()).fill('5')
  await app.tap('确认提交')
  await expectHome(app, '盘点完成！')

  await app.tap('扫码配货')
  // The lost scan may have opened a job of its own, so the saved numbers are offered with a
  // question instead of being filled in silently.
  await app.loseReply(/verifyByShoppingCode/)
  await app.scan('QM2000002')
  await app.expectToast('没有收到结果，请重新扫码')
  await app.scan('QM2000002')
  await expect(app.dialog).toContainText(/QM2000002有.+填写的配货数据尚未提交，是否继续？/)
  await expectHandy(app)
  await app.answer('继续')
  await expect(numberIn(cards(app).first())).toHaveValue('77')

  // It arrives, but neither its reply nor the goods that would tell come through.
  await app.loseReply(/addReplenishmentDetailSkuApp/)
  await app.page.route(/getSkuList/, (route) => route.abort(), { times: 1 })
  await app.tap('确认提交')
  await app.answer('确定')
  await app.expectToast('后端接口连接异常')
  await app.page.goBack()
  await expect(app.dialog).toContainText('可能已提交')
  await app.answer('确定')
  await app.tap('扫码配货')
  await app.loseReply(/verifyByShoppingCode/)
  await app.scan('QM2000002')
  await app.expectToast('没有收到结果，请重新扫码')
  // Used before and after the reload below: the notice has to come back until it has been
  // answered.
  const expectNotice = () => expect(app.dialog).toContainText(/QM2000002在.+填写的配货数据可能已提交，请先核对库存/)
  // The job that the unheard scan has opened isn't the one that was submitted.
  await app.scan('QM2000002')
  await app.expectToast('该柜门有未完成的作业，请再次扫码')
  await app.scan('QM2000002')
  await expectNotice()
  await app.page.reload()
  await app.scan('QM2000002')
  await app.expectToast('该柜门有未完成的作业，请再次扫码')
  await app.scan('QM2000002')
  await expectNotice()
  await app.answer('确定')
  // Once the notice is answered, the list starts empty, and the 77 is not entered a second time.
  await expect(app.text('补货商品(0)')).toBeVisible()
})

// The job under test is interrupted by the other kind at the same door, which changes the stock.
// In both rows the number entered is the final stock, so 43 typed means 43 in stock.
for (const { digit, merchant, code, entry, between } of [
  { digit: 1, code: 'QM2000002', entry: '扫码盘点', between: '扫码配货' },
  { digit: 2, merchant: '西湖便利', code: 'QM1211002', entry: '扫码配货', between: '扫码盘点' },
]) {
  test(`${entry} goes on without the numbers of goods whose stock has changed since`, async ({ app }) => {
    await app.logIn(digit, merchant)
    await scanDoor(app, entry, code)
    const kept = cards(app).last()
    const name = await nameOf(cards(app).first())
    // Held by name, since the list may be in another order when the door is opened again.
    const changed = named(cards(app), name)
    await numberIn(changed).fill('41')
    await numberIn(kept).fill('42')
    await app.page.reload()
    await app.tap('返回')

    await scanDoor(app, between, code)
    await app.expectToast('该柜门有未完成的作业，请再次扫码')
    // The first scan only reports the open job; the second one gets in.
    await app.scan(code)
    await numberIn(changed).fill('25')
    await app.tap('确认提交')
    await expectHome(app)

    await scanDoor(app, entry, code)
    await app.answer('继续')
    await expect(changed).toContainText('已变化，请重新填写')
    // The 41 was entered against a stock that no longer holds, so the field falls back to the
    // present one. The 42 stays, as its goods were not touched.
    await expect(numberIn(changed)).toHaveValue(String(await stockOf(changed)))
    await expect(numberIn(kept)).toHaveValue('42')
    await expectHandy(app)
    await app.tap('确认提交')
    // Submitting without a new number has to be confirmed, and the question names the goods.
    // Cancelling leaves time to enter 43, which also clears the mark on the card.
    await expect(app.dialog).toContainText(`库存已变化，之前填写的数量已清除：${name}`)
    await expectHandy(app)
    await app.answer('取消')
    await numberIn(changed).fill('43')
    await expect(changed).not.toContainText('已变化')
    await app.tap('确认提交')
    await expectHome(app)
    expect(await stockAt(app, code)).toMatchObject({ [name]: 43 })
  })

  test(`${entry} follows the stock that is found at an opening of the door, but for entered numbers`, async ({
    app,
  }) => {
    await app.logIn(digit, merchant)
    await scanDoor(app, entry, code)
    // Goods with at least one piece, so that one less is never below zero.
    const stocked = cards(app).filter({ hasText: /库存: [1-9]/ })
    const [soldName, enteredName] = [await nameOf(stocked.first()), await nameOf(stocked.last())]
    const [sold, entered] = [named(cards(app), soldName), named(cards(app), enteredName)]
    const [soldStock, enteredStock] = [(await stockOf(sold)) - 1, (await stockOf(entered)) - 1]
    await numberIn(entered).fill('42')
    // Lets the real reply through with both stocks lowered by one, as if a piece had been sold.
    // The two lists differ in shape, hence the fallback from onLineSkuList to the data itself.
    await app.page.route(/getSkuList|ToInventoryNew/, async (route) => {
      const reply = await (await route.fetch()).json()
      const goods: Record<string, unknown>[] = reply.data.onLineSkuList ?? reply.data
      for (const [name, stock] of [
        [soldName, soldStock],
        [enteredName, enteredStock],
      ]) {
        // The stock goes into all three fields, so the page sees the same number whichever of them
        // it reads.
        const stocks = { stock, machineSkuStock: stock, machineSkuReplenishFinalStock: stock }
        // Goods that are not in the reply are passed over; the values then go into a throwaway
        // object.
        Object.assign(goods.find(({ skuName }) => skuName === name) ?? {}, stocks)
      }
      await route.fulfill({ json: reply })
    })
    // Playwright asks the route added last first. This one aborts a single reading, after which
    // the lowered stocks above come through.
    await app.page.route(/getSkuList|ToInventoryNew/, (route) => route.abort(), { times: 1 })
    await app.tap('开门')
    await app.answer('确定')
    await app.expectToast('后端接口连接异常')
    // As the reading after the opening failed, this tap reads the goods again and submits nothing
    // yet. The user first has to see the new stocks.
    await app.tap('确认提交')
    await app.expectToast('库存已更新，请核对后提交')
    await expect(sold).toContainText(`库存: ${soldStock}`)
    await expect(entered).toContainText(`库存: ${enteredStock}`)
    // An entered number stands, even though the stock beside it has changed.
    await expect(numberIn(entered)).toHaveValue('42')

    // Kept beside the stock of now, it also outlives the app.
    await app.page.reload()
    await app.scan(code)
    await expect(numberIn(entered)).toHaveValue('42')
    await app.tap('确认提交')
    await expectHome(app)
    // Without this, stockAt would be given the lowered stocks instead of what the back end holds.
    await app.page.unrouteAll()
    // The untouched line is submitted with the stock that was found: 5 at first, 4 at the opening,
    // 4 in the end.
    expect(await stockAt(app, code)).toMatchObject({ [soldName]: soldStock, [enteredName]: 42 })
  })
}

for (const entry of ['扫码配货', '扫码盘点']) {
  test(`${entry} loses nothing to scans whose replies are lost`, async ({ app }) => {
    const code = 'QM2000002'
    await app.logIn(1)
    await scanDoor(app, entry, code)
    const card = cards(app).first()
    const name = await nameOf(card)
    // A count replaces the stock, while a refill adds to it: with 5 in stock, 77 gives 77 or 82.
    const expected = { [name]: entry === '扫码盘点' ? 77 : (await stockOf(card)) + 77 }
    await numberIn(card).fill('77')
    await app.page.reload()

    // The second one opens another job.
    for (let scans = 0; scans < 2; scans++) {
      // Set anew in each round, as it covers one scan.
      await app.loseReply(/verifyByShoppingCode/)
      await app.scan(code)
      await app.expectToast('没有收到结果，请重新扫码')
    }
    await app.scan(code)
    await app.expectToast('该柜门有未完成的作业，请再次扫码')
    await app.scan(code)
    await app.answer('继续')
    await expect(numberIn(card)).toHaveValue('77')
    await app.tap('确认提交')
    await expectHome(app)
    expect(await stockAt(app, code)).toMatchObject(expected)
  })
}

test('a job is gone on with after an unheard scan, where the back end goes on keeping the door for it', async ({
  app,
}) => {
  await app.logIn(1)
  await scanDoor(app, '扫码盘点', 'QM2000002')
  await numberIn(cards(app).first()).fill('77')
  await app.page.reload()
  // Unlike a lost reply, this scan never arrives, so the back end keeps the door for the first
  // job.
  await app.page.route(/verifyByShoppingCode/, (route) => route.abort(), { times: 1 })
  await app.scan('QM2000002')
  await app.expectToast('没有收到结果，请重新扫码')
  // Stays in force for both scans that follow. The first shows the refusal; the second goes on
  // with the saved job, although the door is still refused.
  await app.page.route(/verifyByShoppingCode/, (route) => route.fulfill({ json: { code: 1301, message: '柜门占用' } }))
  await app.scan('QM2000002')
  await app.expectToast('柜门占用')
  await app.scan('QM2000002')
  await expect(numberIn(cards(app).first())).toHaveValue('77')
})

test('a count that arrived unheard is not entered again once a refill has brought the old stock back', async ({
  app,
}) => {
  await app.logIn(1)
  await scanDoor(app, '扫码盘点', 'QM2000004')
  const name = await nameOf(
    cards(app)
      .filter({ hasText: /库存: [1-9]/ })
      .first(),
  )
  const card = named(cards(app), name)
  const stock = await stockOf(card)
  // One less than the stock, so that a refill of a single piece brings back exactly the old
  // number.
  await numberIn(card).fill(`${stock - 1}`)
  await app.loseReply(/uploadInventoryPictures/)
  // The list that would show whether the count has arrived fails too, which leaves the app in
  // doubt.
  await app.page.route(/ToInventoryNew/, (route) => route.abort(), { times: 1 })
  await app.tap('确认提交')
  await app.answer('确定')
  await app.expectToast('后端接口连接异常')
  await app.page.goBack()
  await app.answer('确定')

  await scanDoor(app, '扫码配货', 'QM2000004')
  await app.tap('添加补货')
  // No number is typed, so one piece is added: 5 was counted as 4 and is 5 again. An unchanged
  // stock is therefore no proof that the count never arrived.
  await named(app.screen.locator('.qmv-tick-row'), name).click()
  await app.tap('确认添加')
  await app.tap('确认提交')
  await expectHome(app, '配货成功！')

  await scanDoor(app, '扫码盘点', 'QM2000004')
  await expect(app.dialog).toContainText('可能已提交，请先核对库存')
  await app.answer('确定')
  await expect(card).toContainText(`库存: ${stock}`)
  // The field shows the present stock. The earlier count, one lower, must not be filled in again.
  await expect(numberIn(card)).toHaveValue(`${stock}`)
})

test('a refill that never arrived is found at the door, but not once a count has taken its place there', async ({
  app,
}) => {
  await app.logIn(1)
  await scanDoor(app, '扫码配货', 'QM2000002')
  const drop = (url: RegExp) => app.page.route(url, (route) => route.abort(), { times: 1 })
  // Leaves a refill that never arrived, and an app that can't know it, because the goods are
  // dropped along with the submission. It ends on the home screen, ready for the next scan.
  async function loseWork() {
    await numberIn(cards(app).first()).fill('77')
    await drop(/addReplenishmentDetailSkuApp/)
    await drop(/getSkuList/)
    await app.tap('确认提交')
    await app.answer('确定')
    await app.expectToast('后端接口连接异常')
    await leave()
  }
  async function leave() {
    await app.page.goBack()
    await expect(app.dialog).toContainText('再次扫码时会核实')
    await app.answer('确定')
    await expectHome(app)
  }
  await loseWork()
  // A picking list that stands in the way opens no job, and so takes nothing from the one that is known.
  const data = { machineCode: 'QM2000002', doorNum: 'DEFAULT_DOOR', saveLock: 'save' }
  // This reply names the door but no job, and is given once.
  await app.page.route(/verifyByShoppingCode/, (route) => route.fulfill({ json: { data } }), { times: 1 })
  await scanDoor(app, '扫码配货', 'QM2000002')
  await expect(app.dialog).toContainText('未锁定备货单提醒')
  await app.answer('确定')
  await app.tap('返回')
  // The first list of goods that would tell is lost too.
  await app.loseReply(/getSkuList/)
  await scanDoor(app, '扫码配货', 'QM2000002')
  await app.expectTitle('QM2000002配货单')
  await expect(app.button('重试')).toBeVisible()
  // Leaving the page before its goods have come must not cost the saved work either.
  await leave()
  await scanDoor(app, '扫码配货', 'QM2000002')
  // The goods are read at last and show that the refill never arrived, so its numbers come back
  // without a question.
  await expect(numberIn(cards(app).first())).toHaveValue('77')

  await loseWork()
  // The count takes over the door, and the refill's job can no longer be asked about. From here on
  // the app may only warn.
  await scanDoor(app, '扫码盘点', 'QM2000002')
  await app.expectToast('该柜门有未完成的作业，请再次扫码')
  await app.scan('QM2000002')
  await app.expectTitle('QM2000002盘点')
  await app.page.reload()
  await app.tap('返回')
  await scanDoor(app, '扫码配货', 'QM2000002')
  await app.expectToast('该柜门有未完成的作业，请再次扫码')
  await app.scan('QM2000002')
  await expect(app.dialog).toContainText('可能已提交，请先核对库存')
})

test('a submission that somebody else may have ended is not told as arrived, and its numbers stay in sight', async ({
  app,
}) => {
  await app.logIn(1)
  await scanDoor(app, '扫码配货', 'QM2000002')
  await numberIn(cards(app).first()).fill('77')
  // The submission never arrives, yet the next reply says that the job has ended. The app can't
  // tell who ended it, and so may claim neither success nor failure.
  await app.page.route(/addReplenishmentDetailSkuApp/, (route) => route.abort(), { times: 1 })
  const json = { code: 50126, message: '不能继续' }
  await app.page.route(/getSkuList/, (route) => route.fulfill({ json }), { times: 1 })
  await app.tap('确认提交')
  await app.answer('确定')
  await app.expectToast('作业已结束，可能已提交，请核对库存')
  // The same words are expected again below. Without this wait, the old message could pass for the
  // new one.
  await expect(app.toast).toBeHidden()
  await app.tap('确认提交')
  await app.expectToast('作业已结束，可能已提交，请核对库存')
  await expect(numberIn(cards(app).first())).toHaveValue('77')
  await app.page.goBack()
  await expect(app.dialog).toContainText('请先核对库存')
})

test('a number corrected after a lost reply is not told as submitted where only the earlier one has arrived', async ({
  app,
}) => {
  await app.logIn(1)
  await scanDoor(app, '扫码配货', 'QM2000002')
  const card = cards(app).first()
  const [name, stock] = [await nameOf(card), await stockOf(card)]
  await numberIn(card).fill('11')
  await app.loseReply(/addReplenishmentDetailSkuApp/)
  await app.page.route(/getSkuList/, (route) => route.abort(), { times: 1 })
  await app.tap('确认提交')
  await app.answer('确定')
  await app.expectToast('后端接口连接异常')
  // Typed while the fate of the 11 is still unknown. The next tap has to find out about the 11
  // before the 15 can go anywhere.
  await numberIn(card).fill('15')
  await app.tap('确认提交')
  await app.expectToast('修改前的数据已提交，请核对库存')
  await expect(numberIn(card)).toHaveValue('15')
  await app.page.goBack()
  await expect(app.dialog).toContainText('请先核对库存')
  await app.answer('确定')
  await expectHome(app)
  // Only the first number counts: a stock of 5 ends at 16, not at 20.
  expect(await stockAt(app, 'QM2000002')).toMatchObject({ [name]: stock + 11 })
})

test('a refill that the line delivers twice is not offered again', async ({ app }) => {
  await app.logIn(1)
  await scanDoor(app, '扫码配货', 'QM2000002')
  await numberIn(cards(app).first()).fill('13')
  // fetch delivers the request once and continue delivers it again. The app sees only the second
  // reply, which comes from a job that the first delivery has already ended.
  await app.page.route(/addReplenishmentDetailSkuApp/, (route) => route.fetch().then(() => route.continue()))
  await app.tap('确认提交')
  await app.expectToast('作业已结束，可能已提交，请核对库存')
  await expect(numberIn(cards(app).first())).toHaveValue('13')
  await app.page.goBack()
  await app.answer('确定')
  await scanDoor(app, '扫码配货', 'QM2000002')
  await expect(app.dialog).toContainText('可能已提交，请先核对库存')
})

test('goods that go off shelf before the voucher stop it, and the back key waits for a submission', async ({ app }) => {
  await app.logIn(1)
  await scanDoor(app, '扫码配货', 'QM2000001')
  await addGoods(app)
  await numberIn(cards(app).first()).fill('9')
  // Needed once for each attempt, because the complaint about the goods leads back to the list and
  // a new photo is asked for.
  async function takeVoucher() {
    await app.tap('确认配货信息无误，下一步')
    await expect(app.text(PLACE.address)).toBeVisible()
    await photograph(app)
    await expect(app.text('识别成功！')).toBeVisible()
  }

  const sent = app.sentTo(/addReplenishmentDetailSkuApp/)
  await takeVoucher()
  const data = { machineName: '一号', replenishmentSkuErrorList: [{ skuName: '可乐' }, { skuName: '酸奶' }] }
  await app.page.route(/verifyReplenishmentApp/, (route) => route.fulfill({ json: { data } }), { times: 1 })
  await app.tap('提交凭证,确认理货')
  // The names from the reply are joined by a space.
  await expect(app.dialog).toContainText('一号货柜 “可乐 酸奶”已被下架，请先通知相关人员')
  await app.answer('确定')
  await expect(numberIn(cards(app).first())).toHaveValue('9')
  // The check comes before the submission, so goods that are off shelf keep it from being sent at
  // all.
  expect(sent).toEqual([])

  await takeVoucher()
  const release = await app.hold(/addReplenishmentDetailSkuApp/)
  await app.tap('提交凭证,确认理货')
  // Waits until the submission is really on its way; a back key pressed earlier would test
  // something else.
  await expect.poll(() => sent.length).toBe(1)
  await app.page.goBack()
  // Long enough for the page to close.
  await app.page.waitForTimeout(300)
  release()
  await expectHome(app, '配货成功！')
})

// The same failures are tried on both kinds of job, and these patterns name the requests that each
// kind makes.
for (const { entry, goods, opening, submission } of [
  { entry: '扫码配货', goods: /getSkuList/, opening: /replenishmentOpenDoor/, submission: /addReplenishmentDetailSku/ },
  { entry: '扫码盘点', goods: /ToInventoryNew/, opening: /inventoryOpenDoor/, submission: /uploadInventoryPictures/ },
]) {
  test(`${entry} ends where its goods are withheld or its cabinet is not activated`, async ({ app }) => {
    const refuse = (url: RegExp, code: number) =>
      app.page.route(url, (route) => route.fulfill({ json: { code, message: '不能继续' } }), { times: 1 })
    await app.logIn(1)
    // Set before the scan, since the goods are asked for as soon as the door is open to the job.
    await refuse(goods, 50126)
    await scanDoor(app, entry, 'QM2000004')
    await expectHome(app, '不能继续')

    await scanDoor(app, entry, 'QM2000002')
    await numberIn(cards(app).first()).fill('9')
    await refuse(opening, 132007)
    await app.tap('开门')
    await app.answer('确定')
    await expect(app.dialog).toContainText('开门失败, 货柜未激活。')
    await app.answer('去激活')
    await expectHome(app)
    await scanDoor(app, entry, 'QM2000002')
    // A cabinet that refuses to open ends the visit but not the work: the 9 is there at the next
    // scan.
    await expect(numberIn(cards(app).first())).toHaveValue('9')
  })

  test(`${entry} whose submission arrived unheard is told as submitted, at once or by the next tap`, async ({
    app,
  }) => {
    await app.logIn(1)
    const sent = app.sentTo(submission)
    // At the first door the goods can be read, and the app finds out at once. At the second that
    // reading fails, and it takes another tap.
    for (const code of ['QM2000002', 'QM2000004']) {
      await scanDoor(app, entry, code)
      // This door's refill list starts without goods, so there would be no field to type into.
      if (entry === '扫码配货' && code === 'QM2000004') await addGoods(app)
      const card = cards(app).first()
      const [name, stock] = [await nameOf(card), await stockOf(card)]
      await numberIn(card).fill('11')
      await app.loseReply(submission)
      if (code === 'QM2000004') await app.page.route(goods, (route) => route.abort(), { times: 1 })
      await app.tap('确认提交')
      await expect(app.dialog).toContainText('操作结果未知')
      await app.answer('确定')
      if (code === 'QM2000004') {
        await app.expectToast('后端接口连接异常')
        // This tap reads the goods again and finds the submission there, instead of sending it
        // once more.
        await app.tap('确认提交')
      }
      await expectHome(app, '已提交')
      expect(await unfinished(app)).toEqual([])
      expect(await stockAt(app, code)).toMatchObject({ [name]: entry === '扫码配货' ? stock + 11 : 11 })
      // Leaves the count that stockAt has opened, so that the next round starts from the home
      // screen.
      await app.page.goBack()
      await app.answer('确定')
      await expectHome(app)
    }
    // Two doors and two submissions: the extra tap at the second door has sent none.
    expect(sent).toHaveLength(2)
  })

  test(`${entry} goes on at the door whose opening got no reply`, async ({ app }) => {
    await app.logIn(1)
    await scanDoor(app, entry, 'QM2000002')
    await numberIn(cards(app).first()).fill('9')
    // The request to open arrives, but the app hears nothing of it.
    await app.loseReply(opening)
    await app.tap('开门')
    await app.answer('确定')
    await expect(app.dialog).toContainText('请核实后再试')
    // The door may be open all the same.
    const read = app.page.waitForResponse(goods)
    await app.answer('确定')
    // The number is checked only after the goods have been read again, as that reading is what
    // could overwrite it.
    await read
    await expect(numberIn(cards(app).first())).toHaveValue('9')
  })

  test(`${entry} can't be dropped while it is being submitted`, async ({ app }) => {
    await app.logIn(1)
    await scanDoor(app, entry, 'QM2000002')
    await numberIn(cards(app).first()).fill('9')
    // Holding the submission keeps the job in the state in which leaving must not be offered.
    const release = await app.hold(submission)
    await app.tap('确认提交')
    await app.page.goBack()
    // Long enough for the question to open.
    await app.page.waitForTimeout(300)
    // Were the question there, a confirmation could drop work that may be arriving at that moment.
    await expect(app.page.getByText('退出将不会保留数据')).toHaveCount(0)
    release()
    await expectHome(app)
  })
}
