/*
 * Sends commands to cabinet doors from the detail page and checks which door they reach, what the
 * user is told and what the door shows afterwards. Most of it concerns timing: replies are held,
 * lost or delivered late while the door, the page or the login changes. `hold` returns the
 * function that lets the held request go on, so a test can act in between.
 */
import { type App, expect, test } from '../walk'
import { card, openCabinets, openDetail } from './cabinetWalk'

/**
 * The status is the first definition in the region that bears the door's name.
 */
const expectDoor = (app: App, door: string, status: string) =>
  expect(app.region(door).getByRole('definition').first()).toHaveText(status)

test('opening and reboot ask first and reach the selected door once, even without the dictionary', async ({
  app,
  page,
}) => {
  const [openings, reboots] = [app.sentTo(/OpenDoorToLongRange/), app.sentTo(/rebootMachine/)]
  // The dictionary never loads, yet the question below still has to name the type of the cabinet.
  await page.route('**/dict/data/mulitType', (route) => route.abort())
  await openCabinets(app, 1)
  await openDetail(app, 'QM2000007')
  await app.tab('4门').click()
  await app.tap('远程开门')
  await expect(app.dialog).toContainText(/风险操作\s*下发远程开门指令？\s*视重刷脸柜/)
  await app.answer('取消')

  // With the reply held, the second click of the double click falls into the running command. The
  // list below allows only one opening.
  const release = await app.hold('**/OpenDoorToLongRange')
  await app.tap('远程开门')
  await app.dialog.getByRole('button', { name: '确定' }).dblclick()
  release()
  await app.expectToast('指令已下发,请及时查看门锁状态')
  expect(openings).toEqual([{ machineId: '2000007', machineCode: 'QM2000007', doorNumEnum: 'FOURTH_DOOR' }])

  // The door is changed between the two commands, so the reboot must carry the third door and not
  // the fourth.
  await app.tab('3门').click()
  await app.confirm('重启货柜')
  await app.expectToast('指令下发成功！')
  expect(reboots).toEqual([{ machineId: '2000007', doorNum: 'THIRD_DOOR', operaMachineStatus: 'SOFT' }])
})

test('a refused command is told as such, and its question stays for another try', async ({ app, page }) => {
  await openCabinets(app, 1)
  await openDetail(app, 'QM2000005')
  await app.confirm('远程开门')
  await app.expectToast('货柜已离线，指令无法下发')
  await page.route('**/OpenDoorToLongRange', (route) => route.fulfill({ json: { code: 201, message: '指令未受理' } }))
  // The command isn't tapped again: its question has stayed open after the first refusal, and this
  // answers it a second time.
  await app.answer('确定')
  await app.expectToast('指令未受理')
  await app.answer('取消')

  await app.tap('自动停售')
  await app.expectToast('未开启配置权限！')
})

test('a login that expires during a command says so, and the command is not left open behind it', async ({
  app,
  page,
}) => {
  await openCabinets(app, 1)
  await openDetail(app, 'QM2000001')
  // Set only after the detail has loaded, so the command is the step that meets the expired login.
  await page.route('**/api-*/**', (route) => route.fulfill({ status: 401, json: { code: 401 } }))
  await app.confirm('远程开门')
  await expect(app.dialog).toContainText('登录状态已过期，请重新登录！')
  // The page changes under the dialog. The message must stay until it is answered, and no question
  // of the command may show up after it.
  await page.goto('/#/pages/my/aboutUs/aboutUs')
  await expect(app.region('货柜信息')).toBeHidden()
  await app.answer('确定')
  await expect(app.button('登录')).toBeVisible()
  await expect(app.dialog).toBeHidden()
})

test("a command's question goes when its door or its page does, and a command under way still ends", async ({
  app,
  page,
}) => {
  await openCabinets(app, 1)
  await openDetail(app, 'QM2000001')
  for (const [entry, other] of [
    ['远程开门', '2门'],
    ['音量设置', '1门'],
  ] as const) {
    await app.tap(entry)
    await expect(app.dialog).toBeVisible()
    // The dialog covers the tabs, so a normal click wouldn't get through; the dispatched one
    // reaches the tab directly. The loop goes to the second door and back to the first.
    await app.tab(other).dispatchEvent('click')
    await expect(app.dialog).toBeHidden()
  }

  const releaseSettings = await app.hold(/getMachineConfigNew/, () => app.tap('音量设置'))
  await app.tab('2门').dispatchEvent('click')
  // The wait is set up before the release, or a quick reply could be missed.
  const settings = page.waitForResponse(/getMachineConfigNew/)
  releaseSettings()
  await (await settings).finished()
  // The settings of the first door have arrived by now. Had they opened a dialog over the second
  // door, it would be in the way of this tap.
  await app.tap('在售商品')
  await expect(page).toHaveURL(/goodsShelves/)
  await app.tap('返回')
  const release = await app.hold('**/updateMachineSellStatusForChangePid')
  await app.confirm('停售')
  // Going forward to the shelves removes the question but doesn't cancel the command. Its success
  // is told there, and the second door shows it later.
  await page.goForward()
  await expect(app.dialog).toBeHidden()
  release()
  await app.expectToast('操作成功！')
  await app.tap('返回')
  await expectDoor(app, '2门', '停售')
})

test('a resumption whose batch did not come about is a success only if the door sells', async ({ app, page }) => {
  // The reply reports the batch as failed both times, so it can't tell the two cases apart. Only
  // the state of the door can.
  const json = { code: 200, data: { hasAvMachine: true, operateSuccess: false } }
  let takesEffect = false
  await page.route('**/updateMachineSellStatusForChangePid', async (route) => {
    if (takesEffect) await route.fetch()
    await route.fulfill({ json })
  })
  await openCabinets(app, 1)
  await openDetail(app, 'QM2000003')
  await app.tab('2门').click()
  await app.confirm('恢复售卖')
  await app.expectToast('操作失败')
  // From here on the request also reaches the backend, so the door really sells although the reply
  // stays the same.
  takesEffect = true
  await app.confirm('恢复售卖')
  await app.expectToast('操作成功！')
  await expectDoor(app, '2门', '在售')
})

test('after a failed door switch nothing of the old door is shown or addressed', async ({ app, page }) => {
  const reboots = app.sentTo(/rebootMachine/)
  await openCabinets(app, 1)
  await openDetail(app, 'QM2000003')
  await page.route(/RIGHT_DOOR/, (route) => route.abort())
  await app.tab('2门').click()
  await expect(app.region('2门')).toContainText('加载失败')
  await expect(app.region('2门销售')).toContainText('加载失败')
  await expect(app.text('在售')).toBeHidden()

  // The route matches addresses only. The reboot gets through because it names its door in the
  // body, and it must name the new one.
  await app.confirm('重启货柜')
  await app.expectToast('指令下发成功！')
  expect(reboots).toMatchObject([{ doorNum: 'RIGHT_DOOR' }])
  await app.tap('音量设置')
  await app.expectToast('后端接口连接异常')
  await expect(app.dialog).toBeHidden()

  await page.unrouteAll()
  await app.tap('重试')
  await expectDoor(app, '2门', '停售')
})

test('the late reply of an overtaken door switch changes neither the door shown nor a newer state', async ({
  app,
  page,
}) => {
  const locks = app.sentTo(/lockMachineStatus/)
  await openCabinets(app, 2, '云栖智售总部')
  await openDetail(app, 'QM1211003')
  // Keeps the first reply for the second door in hand until the test delivers it; later requests
  // for that door pass through.
  let deliver: (() => Promise<void>) | undefined
  await page.route('**/getMachineNewDetail/*/RIGHT_DOOR', async (route) => {
    if (deliver) return route.fallback()
    const response = await route.fetch()
    deliver = () => route.fulfill({ response })
  })
  await app.tab('2门').click()
  // The reply must have been fetched before the third door is chosen, so that it dates from before
  // the lock.
  await expect.poll(() => deliver).toBeDefined()
  await expect(app.region('货柜操作')).toBeHidden()
  await app.tab('3门').click()
  await app.confirm('锁定')
  await expectDoor(app, '3门', '锁定中')
  expect(locks).toMatchObject([{ doorNum: 'THIRD_DOOR' }])

  // The old reply arrives only after the lock. The third door must stay on show, and still as
  // locked.
  await deliver?.()
  await app.tap('解锁')
  await app.answer('取消')
  await expectDoor(app, '3门', '锁定中')
  await app.tap('返回')
  // The lock was sent for the third door, yet it holds for all three doors of the cabinet.
  await expect(card(app, 'QM1211003')).toContainText(/已锁定.*锁定中.*锁定中.*锁定中/)

  await card(app, 'QM1211003').click()
  await app.confirm('解锁')
  await expectDoor(app, '1门', '在售')
  await app.tap('返回')
  // Unlocking gives each door its own state back, so the second is stopped again and not on sale.
  await expect(card(app, 'QM1211003')).toContainText(/启用中.*在售.*停售.*在售/)
})

test('a merchant stops, resumes and withdraws, and the card follows in its place', async ({ app }) => {
  await openCabinets(app, 1)
  const cabinet = card(app, 'QM2000003')
  await cabinet.evaluate((each) => each.scrollIntoView())
  // Its place is final only once the labels have come and the list has measured the rows that it scrolled to.
  await expect(cabinet).toContainText('通电')
  // A trial click performs Playwright's checks, among them that the element has stopped moving,
  // without clicking.
  await cabinet.click({ trial: true })
  const place = await cabinet.boundingBox()
  // Dispatched, because a real click may scroll the card into view first and spoil the place just
  // measured.
  await cabinet.dispatchEvent('click')
  await app.tab('3门').click()
  await app.confirm('停售')
  await expectDoor(app, '3门', '停售')
  await app.tab('2门').click()
  await app.confirm('恢复售卖')
  await expectDoor(app, '2门', '在售')
  await app.tap('返回')
  await expect(cabinet).toContainText(/1门.*在售.*2门.*在售.*3门.*停售/)
  expect(await cabinet.boundingBox()).toEqual(place)

  await cabinet.click()
  await app.confirm('未投放')
  // Only the first door is looked at here, but the card then shows the withdrawal for all three.
  await expectDoor(app, '1门', '未投放')
  await app.tap('返回')
  await expect(cabinet).toContainText(/未投放.*未投放.*未投放/)
})

test('a merchant is told that a cabinet is not on file, and how a batch is followed', async ({ app, page }) => {
  await openCabinets(app, 1)
  await openDetail(app, 'QM2000014')
  await app.confirm('恢复售卖')
  // For a merchant this ends the matter and the question closes. The organization in the next test
  // is asked whether to force the sale.
  await app.expectToast('货柜尚未在UP售货机系统中完成建档')
  await expect(app.dialog).toBeHidden()
  await app.tap('返回')

  await openDetail(app, 'QM2000026')
  const release = await app.hold('**/updateMachineSellStatusForChangePid')
  await app.confirm('恢复售卖')
  // While the command runs, the back key must not leave the page; otherwise the notice about the
  // batch would have no place to appear.
  await page.goBack()
  await expect(page).toHaveURL(/containerDetail/)
  release()
  await expect(app.dialog).toContainText('货柜总数：1')
  await app.answer('我知道了')
  await expectDoor(app, '1门', '在售')
})

test('an organization can force the sale of a cabinet that is not on file', async ({ app }) => {
  await openCabinets(app, 2, '云栖智售总部')
  await openDetail(app, 'QM1211014')
  await app.confirm('恢复售卖')
  await expect(app.dialog).toContainText('是否强制恢复售卖？')
  await app.answer('确定')
  await app.expectToast('操作成功！')
  await expectDoor(app, '1门', '在售')
})

test('a command whose reply is lost asks the user to check, and the door shows what became of it', async ({
  app,
  page,
}) => {
  await openCabinets(app, 1)
  await openDetail(app, 'QM2000001')
  await expectDoor(app, '1门', '在售')
  // The command is carried out but its reply is thrown away, so only a new reading of the door can
  // tell that it stopped selling.
  await page.route('**/updateMachineSellStatusForChangePid', async (route) => {
    await route.fetch()
    await route.abort()
  })
  await app.confirm('停售')
  await expect(app.dialog).toContainText('操作结果未知，请核实后再试')
  await app.answer('确定')
  await expect(app.dialog).toBeHidden()
  await expectDoor(app, '1门', '停售')
})

test('a door shows its command although another page lay on it when that ended', async ({ app, page }) => {
  await app.logIn(1)
  await app.openTab('货柜')
  await openDetail(app, 'QM2000001')
  const release = await app.hold(/updateMachineSellStatusForChangePid/)
  await app.confirm('停售')
  await page.evaluate(() => dispatchEvent(new CustomEvent('push-tap')))
  await app.expectTitle('消息列表')
  // The command is let go while the message list is on top, and the reading of the door is held.
  // The return to the detail thus comes before the new state does.
  const releaseReading = await app.hold(/getMachineNewDetail/, release)
  await page.goBack()
  await app.expectTitle('QM2000001货柜详情')
  releaseReading()
  await expectDoor(app, '1门', '停售')
})

test('on a line that stays dead, the request to check can be answered, also by the back key', async ({ app, page }) => {
  await openCabinets(app, 1)
  await openDetail(app, 'QM2000001')
  await expectDoor(app, '1门', '在售')
  // Unlike the lost reply above, this command never arrives, and the reading of the door stays
  // held for good.
  await page.route('**/updateMachineSellStatusForChangePid', (route) => route.abort())
  await app.hold(/getMachineNewDetail/)
  await app.confirm('停售')
  await expect(app.dialog).toContainText('操作结果未知')
  // Only tests that the button can be clicked although the reading hangs; the dialog stays open
  // for the back key.
  await app.dialog.getByRole('button').click({ trial: true, timeout: 10_000 })
  // The step back must be used up by the dialog, leaving the detail page where it is.
  await page.evaluate(() => history.back())
  await expect(app.dialog).toBeHidden()
  await app.expectTitle('QM2000001货柜详情')
})
