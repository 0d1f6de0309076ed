/*
 * Takes the cabinet check from its entry to the uploaded report. The lock and camera checks have a
 * door opened remotely, and what the door then does arrives over a websocket, while the cabinet's
 * state is read by ordinary requests. startCheck opens the page at one check, openDoor confirms
 * the risk, and upload sends the report and returns its body, which holds the verdicts to compare.
 * Tests about time limits install the page's clock before loading the page, and some play the
 * cabinet themselves by sending frames. A state that could not be read or a test that was broken
 * off is reported as NO_CHECK, not as NO.
 */
import type { WebSocketRoute } from '@playwright/test'
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'

/**
 * The argument is the end of the code, so 001 opens QM2000001.
 */
const entryOf = (end: string) => `/pages/detection/machineDetection?code=QM2000${end}`
/**
 * The search is kept to one region because names such as 点击开门 and 关闭 occur in several of them.
 */
const tapIn = (app: App, title: string, name: string) => app.region(title).getByRole('button', { name }).click()

async function startCheck(app: App, end: string, tile: string) {
  await app.startOn(entryOf(end))
  await app.tap(tile)
  await expect(app.button('上传检测报告')).toBeVisible()
}

async function openDoor(app: App, title = '门锁检测') {
  await tapIn(app, title, '点击开门')
  await expect(app.dialog).toContainText('远程开门有货损风险！')
  await app.answer('确定')
}

/** Nearly lets the door's time run out. The rest passes by itself, and in it the cabinet is asked how it stands. */
const nearlyRunOut = ({ page }: App) => page.clock.fastForward(25_000)

async function upload(app: App) {
  // The list is filled as requests go out, so it has to be set up before the tap. Its length shows
  // below that one upload sends one report.
  const reports = app.sentTo(/insertMachineCheckReport/)
  await app.tap('上传检测报告')
  await app.answer('确定')
  await app.expectToast('上传成功')
  await expect(app.text('第二步：详细检测')).toBeVisible()
  expect(reports).toHaveLength(1)
  return reports[0] ?? {}
}

test('a healthy cabinet is scanned, passes every check, gets its schedule back, and is reported', async ({
  app,
  page,
}) => {
  await app.logIn(1)
  await app.tap('货柜检测')
  await app.scan('https://qr.quellmark.example/QM2000022?from=sticker')
  await expect(app.text('当前货柜基础检测正常')).toBeVisible()
  // The wait is set up before the tap, or a socket that opens at once would be missed.
  const connected = page.waitForEvent('websocket')
  await app.tap('全部检测')
  const socket = await connected
  // Three checks pass without a door being opened. The lock and the camera need one, and bring the
  // number to five.
  await expect(app.screen.getByRole('img', { name: '通过', exact: true })).toHaveCount(3)

  await openDoor(app)
  await expect(app.region('门锁检测')).toContainText(/检测成功！.*发送开锁指令.*锁开.*门被打开.*门被关闭.*锁关/)
  // Pictures can't be taken yet: the opening for the lock check doesn't count for the camera
  // check, which needs its own.
  await expect(app.button('获取主/辅摄画面')).toBeDisabled()
  await openDoor(app, '摄像头检测')
  await app.tap('获取主/辅摄画面')
  await expect(app.screen.locator('img[src*="/camera/"]')).toHaveCount(2)
  await expect(app.screen.getByRole('img', { name: '通过', exact: true })).toHaveCount(5)
  await expectHandy(app)

  const commands = app.sentTo(/BrightnessCheck/)
  await app.screen.getByRole('slider').fill('35')
  await app.expectToast('设置成功')
  await app.tap(/^\s*照明/)
  await tapIn(app, '照明检测', '恢复定时设置')
  await expect(app.screen.getByRole('slider')).toHaveValue('80')
  await tapIn(app, '广告/圆盘灯', '关闭')
  // Setting a brightness by hand sends an empty timeList, which switches the schedule off.
  // Restoring sends back the 80 and the hours that were read at the start, and 关闭 is sent as
  // brightness 0.
  await expect
    .poll(() => commands)
    .toMatchObject([
      { machineId: 2000022, doorNum: 'DEFAULT_DOOR', brightness: 35, timeList: [] },
      { brightness: 80, timeList: [{ startTime: '07:00', endTime: '23:00' }] },
      { brightness: 0, timeList: [] },
    ])

  const report = await upload(app)
  // The door was opened twice, once for the lock and once for the camera, and the report names
  // both openings in that order.
  expect(report).toMatchObject({ checkType: 'OPEN_DOOR', openDoorRecordIds: [880001, 880002] })
  expect(Object.keys(report).filter((name) => report[name] === 'YES')).toHaveLength(6)
  // The lock's details are a JSON string inside the report. Its five entries are the five events
  // seen above, from the command to the lock closing.
  expect(JSON.parse(String(report.checkDoorLockInfo)).doorLockLog).toHaveLength(5)
  await expect.poll(() => socket.isClosed()).toBe(true)

  // The light box was left without its schedule.
  await app.tap('照明检测')
  await expect(app.region('照明检测')).toContainText('恢复定时设置')
  await expect(app.region('广告/圆盘灯')).not.toContainText('恢复定时设置')
})

test('no lamp is set before its schedule has been read', async ({ app, page }) => {
  await page.route(/getLightBrightness/, (route) => route.fulfill({ json: { code: 500, message: '货柜忙' } }))
  const commands = app.sentTo(/BrightnessCheck/)
  await startCheck(app, '022', '照明检测')
  await app.expectToast('货柜忙')
  // 关闭 must read the schedule again and, as that fails too, send no command. Waiting for this
  // reply before the route is lifted makes sure that the tap met the failure.
  const askedAgain = page.waitForResponse(/getLightBrightness/)
  await tapIn(app, '照明检测', '关闭')
  await askedAgain
  await page.unroute(/getLightBrightness/)
  await app.screen.getByRole('slider').fill('35')
  await tapIn(app, '照明检测', '恢复定时设置')
  await expect
    .poll(() => commands)
    .toMatchObject([{ brightness: 35 }, { brightness: 80, timeList: [{ startTime: '07:00' }] }])
})

test('a schedule that is off outlives a lost reply and a failed socket, and leaving warns of it', async ({
  app,
  page,
}) => {
  const warning = '定时灯控尚未恢复'
  await page.routeWebSocket(/messaging/, (socket) => socket.send('{"type":"authError","message":"认证失败"}'))
  // The command does reach the server and only its reply is replaced by a 504. The lamp has
  // changed although the page can't know it, so the page must assume that the schedule is off.
  await page.route(/BrightnessCheck/, (route) => route.fetch().then(() => route.fulfill({ status: 504 })), { times: 1 })
  await startCheck(app, '022', '照明检测')
  await tapIn(app, '照明检测', '关闭')
  await expect(app.dialog).toContainText('操作结果未知')
  await app.answer('确定')
  await app.tap(/^\s*门锁/)
  await app.expectToast('认证失败')
  await app.tap('上传检测报告')
  await expect(app.dialog).toContainText(warning)
  await app.answer('取消')
  await app.tap('返回')
  await expect(app.dialog).toContainText(warning)
  // Escape closes the question and stays on the page, where the schedule can still be restored.
  await page.keyboard.press('Escape')

  await tapIn(app, '照明检测', '恢复定时设置')
  await app.expectToast('设置成功')
  await app.tap('返回')
  await expect(app.dialog).toContainText('您还没有上传报告')
  // With the schedule restored, only the missing report is left to ask about.
  await expect(app.dialog).not.toContainText(warning)
})

test('a door that stays open fails the test, and leaving asks for the report', async ({ app, page }) => {
  // The clock is installed before the page loads, since the door's time limit has to run on it.
  await page.clock.install()
  await startCheck(app, '003', '门锁检测')
  await openDoor(app)
  await expect(app.text('门已正常打开，检测无误。请关门。')).toBeVisible()
  await nearlyRunOut(app)
  await expect(app.region('门锁检测')).toContainText(/门开锁开.*检测失败！.*落锁失败/)
  await tapIn(app, '门锁检测', '异常修复指导')
  await app.expectTitle('常见问题')
  await app.tap('返回')

  const reports = app.sentTo(/insertMachineCheckReport/)
  // After the visit to the guide the check must still be there with its result, so leaving asks
  // for the report.
  await app.expectTitle('货柜检测')
  await app.tap('返回')
  await expect(app.dialog).toContainText('您还没有上传报告')
  await expectHandy(app)
  // The reply has code 200 but its data is false, which must count as a failure. The dialog then
  // stays open, and the same button can be tapped again.
  await page.route(/insertMachineCheckReport/, (route) => route.fulfill({ json: { code: 200, data: false } }), {
    times: 1,
  })
  await app.answer('上传，然后退出')
  await app.expectToast('操作失败')
  await app.answer('上传，然后退出')
  await expect(app.text('第二步：详细检测')).toBeVisible()
  // The failed upload is the first entry, so the accepted one is at index 1. The network check was
  // not run and must not be given a verdict.
  expect(reports[1]).toMatchObject({ checkDoorLockResult: 'NO', checkNetResult: 'NO_CHECK' })
})

test('a door that is never pulled interrupts the test, and pictures that never come are given up', async ({
  app,
  page,
}) => {
  await page.clock.install()
  await startCheck(app, '006', '全部检测')
  await page.route(/openDoorAndVideo/, (route) => route.fulfill({ json: { code: 400, message: '货柜忙' } }), {
    times: 1,
  })
  await openDoor(app)
  await app.expectToast('货柜忙')
  // A refused opening leaves the question open, so it has to be closed before the next attempt.
  await app.answer('取消')
  await openDoor(app)
  await expect(app.region('门锁检测')).toContainText('检测中断！')

  await openDoor(app, '摄像头检测')
  await app.tap('获取主/辅摄画面')
  await expect(page.getByText('获取图片中')).toBeVisible()
  await page.goBack()
  await app.answer('关闭')
  // runFor fires each timer that falls due on the way, as often as it is due, whereas fastForward
  // fires it once at most. Repeated lookups for the pictures therefore run as they would in real
  // time.
  await page.clock.runFor(11_000)
  await app.expectToast('获取超时')
  await app.tap('返回')
  await app.answer('不上传直接退出')
  await expect(app.text('请至货柜详请恢复运营状态为在售')).toBeVisible()
})

test("a state that can't be read is not reported as the cabinet's fault, and a tap reads it again", async ({
  app,
  page,
}) => {
  const reading = /getMachineDeviceStatusInfo/
  await page.route(reading, (route) => route.abort())
  await startCheck(app, '001', '全部检测')
  await expect(app.region('温度检测')).toContainText('正常')
  // The state request fails, so three checks have no verdict. The temperature doesn't depend on it
  // and still passes.
  const unread = { checkNetResult: 'NO_CHECK', checkDoorLockResult: 'NO_CHECK', checkCameraResult: 'NO_CHECK' }
  expect(await upload(app)).toMatchObject({ ...unread, checkTemperatureResult: 'YES' })

  await app.tap('门锁检测')
  await expect(app.button('上传检测报告')).toBeVisible()
  await page.unroute(reading)
  await app.tap('门锁')
  await expect(app.region('门锁检测')).toContainText('门关锁关')
  // Only the lock was checked in this run, so the network and the camera keep NO_CHECK although
  // the state can be read again.
  expect(await upload(app)).toMatchObject({ ...unread, checkDoorLockResult: 'YES' })

  await page.route(reading, (route) => route.abort(), { times: 1 })
  await app.tap('摄像头检测')
  await openDoor(app, '摄像头检测')
  await app.expectToast('开门成功')
  // The first reading failed, and opening the door must lead to another one without a tap.
  await expect(app.region('摄像头检测')).toContainText('主摄：正常')
})

test('a picture is awaited', async ({ app, page }) => {
  let lookups = 0
  const data = ['https://pictures.example/main.svg', '--'] as const
  await page.route(/cameraScreenshot/, (route) => route.fulfill({ json: { code: 200, data } }))
  await page.route('https://pictures.example/*', (route) =>
    route.fulfill(lookups++ < 2 ? { status: 404 } : { path: 'src/static/images/logo.svg' }),
  )
  await startCheck(app, '001', '摄像头检测')
  await openDoor(app, '摄像头检测')
  await app.tap('获取主/辅摄画面')
  await expect(app.screen.getByAltText('主摄画面')).toHaveAttribute('src', data[0])
  await expect(app.text('加载失败')).toHaveCount(1)
  expect(JSON.parse(String((await upload(app)).checkCameraInfo))).toMatchObject({ topImg: data[0], assImg: '' })
})

test('a poor line is never blamed on the lock', async ({ app, page }) => {
  const sockets: WebSocketRoute[] = []
  let line = Promise.resolve()
  let connect = () => {}
  // While the line is cut, the route's handler doesn't finish and the page's socket stays in its
  // connecting state. Calling connect completes the handlers that wait on the latest cut.
  const cut = () => (line = new Promise((resolve) => (connect = resolve)))
  await page.routeWebSocket(/messaging/, (socket) => {
    sockets.push(socket)
    return line
  })
  await page.clock.install()
  // The line is cut before the page loads, so that the very first connection is held up.
  cut()
  await startCheck(app, '001', '门锁检测')
  const lock = app.region('门锁检测')
  await expect(lock).toContainText('门关锁关')
  await expect(lock.getByRole('button', { name: '连接中' })).toBeDisabled()
  connect()

  await tapIn(app, '门锁检测', '点击开门')
  cut()
  await sockets[0]?.close()
  await expect.poll(() => sockets).toHaveLength(2)
  const openings = app.sentTo(/openDoorAndVideo/)
  await app.answer('确定')
  await app.expectToast('正在重新连接货柜，请稍后再试')
  // Without a connection no command may go out: the door would open and nobody would hear of it.
  expect(openings).toHaveLength(0)
  await app.answer('取消')
  connect()

  // Events go through the newest socket, wrapped in the payload that the page expects.
  const say = (action: string) => sockets.at(-1)?.send(JSON.stringify({ payload: { data: { action } } }))
  await openDoor(app)
  await app.expectToast('开门成功')
  say('openLock')
  say('openDoor')
  await expect(lock).toContainText('门已正常打开')
  await sockets[1]?.close()
  await expect.poll(() => sockets).toHaveLength(3)
  // The door's time runs out after a gap in the connection. The door may have been shut during the
  // gap, so the result is an interruption and not a failed lock.
  await page.clock.fastForward(31_000)
  await expect(lock).toContainText('检测中断！')
  await expect(lock).not.toContainText('落锁失败')

  // A line that has died without a word: the door was shut, unheard.
  const data = { doorStatus: 'LOCKED', lockStatus: 'LOCKED' }
  await page.route(/getMachineDeviceStatusInfo/, (route) => route.fulfill({ json: { code: 200, data } }))
  connect()
  await openDoor(app)
  await app.expectToast('开门成功')
  say('openLock')
  say('openDoor')
  await expect(lock).toContainText('门已正常打开')
  // The last event heard was the door opening, but the state that is read near the end says
  // LOCKED. The two disagree, so no fault may be concluded.
  await nearlyRunOut(app)
  await expect(lock).toContainText('检测中断！')

  // What was found outlives the socket's token.
  await sockets[2]?.close()
  await expect.poll(() => sockets).toHaveLength(4)
  sockets[3]?.send('{"type":"authError","message":"认证失败"}')
  await expect(lock.getByRole('button', { name: '认证失败' })).toBeDisabled()
  expect(await upload(app)).toMatchObject({ checkDoorLockResult: 'NO_CHECK' })
})

test('a socket that sends rubbish yields no verdict, and is left with the page', async ({ app, page }) => {
  const sockets: WebSocketRoute[] = []
  const subscriptions: string[] = []
  await page.routeWebSocket(/messaging/, (socket) => {
    sockets.push(socket)
    socket.onMessage((text) => subscriptions.push(String(text)))
  })
  await page.clock.install()
  await startCheck(app, '001', '门锁检测')
  await openDoor(app)
  await app.expectToast('开门成功')
  expect(subscriptions[0]).toMatch(
    /^{"type":"sub","topic":"\/device\/QMV-PRO\/20000011\/message\/\*\/\*","parameter":{},"id":"\d{10}000"}$/,
  )
  // In turn: no JSON, JSON without an object, an action outside the payload, an action of no
  // interest, and binary data. None may break the page or enter the door's log.
  for (const frame of [
    '<html>',
    'null',
    '{"data":{"action":"openLock"}}',
    '{"payload":{"data":{"action":"init"}}}',
    Buffer.of(1),
  ])
    sockets[0]?.send(frame)
  sockets[0]?.send('{"payload":{"messageType":"OFFLINE"}}')
  await app.expectToast('长链接离线')
  await page.clock.fastForward(25_000)
  await page.clock.fastForward(6000)
  await expect.poll(() => subscriptions).toHaveLength(2)
  // The log holds the command and the interruption alone, so nothing from the rubbish was taken
  // for an event.
  await expect(app.region('门锁检测').getByRole('listitem')).toHaveText([/发送开锁指令/, /连接中断/])

  await app.tap('全部检测')
  expect(await upload(app)).toMatchObject({ checkDoorLockResult: 'NO_CHECK', checkNetResult: 'YES' })
  await page.clock.fastForward(60_000)
  // A minute after the upload there is still the one socket and no third subscription, so nothing
  // goes on running once the check has been left.
  expect([sockets.length, subscriptions.length]).toEqual([1, 2])
})

for (const [fault, change, message] of [
  ['a token that is refused', { token: 'expired' }, '认证失败'],
  ["a socket that can't be opened", { host: '[no host' }, '货柜连接失败，请稍后重试'],
] as const) {
  test(`${fault} ends the page without a question`, async ({ app, page }) => {
    await page.route(/getMachineDoorStatusInfo/, async (route) => {
      const json = await (await route.fetch()).json()
      Object.assign(json.data.websocketBO, change)
      await route.fulfill({ json })
    })
    await app.startOn(entryOf('001'))
    await app.tap('门锁检测')
    await app.expectToast(message)
    await expect(app.text('第二步：详细检测')).toBeVisible()
  })
}

test("another organization's cabinet is not tested, nor one without a socket", async ({ app }) => {
  await app.logIn(1)
  await app.tap('货柜检测')
  await app.scan('QM1211001')
  await app.expectToast('暂无该货柜权限，请确认登录组织是否正确。')
  await app.tap('货柜检测')
  await app.scan('QM2000005')
  await expect(app.screen).toContainText(/重力柜、NFC货柜仅支持如下的基础检测.*修复方案断电链接电源或重新插拔电源/)
  // The exact list proves that the network, lock and camera checks are not offered for this
  // cabinet.
  await expect(app.button(/检测$/)).toHaveText(['温度检测', '照明检测', '全部检测'])
  await app.tap('温度检测')
  await expect(app.dialog).toContainText('当前设备离线或断电')
  await app.answer('知道了')
})

test('a cabinet without power fails its checks, with advice', async ({ app }) => {
  await startCheck(app, '008', '全部检测')
  // The s flag lets the dots run across line breaks in the region's text.
  await expect(app.region('网络检测')).toContainText(/断电.*离线.*无信号.*220V 电源线/s)
  await expect(app.region('门锁检测')).toContainText('未知')
  await expect(app.region('门锁检测').getByRole('button', { name: '点击开门' })).toBeDisabled()
  await expect(app.region('温度检测')).toContainText('温度传感器状态: 异常')
  await expectHandy(app)
  await app.screen.getByRole('slider').fill('35')
  await app.expectToast('操作失败')
  // The command failed, so the slider must go back to 0 and not stay at the 35 that was asked for.
  await expect(app.screen.getByRole('slider')).toHaveValue('0')
  const failed = {
    checkNetResult: 'NO',
    checkDoorLockResult: 'NO',
    checkCameraResult: 'NO',
    checkTemperatureResult: 'NO',
  }
  // A cabinet known to have no power fails, even where its lock shows 未知. That differs from a
  // state that could not be read, which gives NO_CHECK.
  expect(await upload(app)).toMatchObject(failed)
})
