/*
 * Walks through two ways of setting a cabinet's temperature: the modes of a door, with a default
 * temperature and alarms that follow it, and the controller, whose settings go out as one request
 * each. Requests are collected as they leave and compared later, so their order is checked as well
 * as their values. Where the backend must refuse or give an unusual reply, a route answers in its
 * place.
 */
import { startOnDetail } from '../cabinets/cabinetWalk'
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'

const doorPage = (machineId: number) => `/pages/attemperation/attemperation?machineId=${machineId}&doorNum=DEFAULT_DOOR`
const CONTROLLER = '/pages/containerTemperature/containerTemperature?machineId=2000001'

const stepper = (app: App, name: string) => app.dialog.getByRole('spinbutton', { name })
/**
 * The buttons sit beside the input, so the search goes up to its parent and stays clear of the
 * other steppers.
 */
const step = (app: App, name: string, way: '增加' | '减少') => stepper(app, name).locator('..').getByLabel(way).click()
/**
 * Takes the first match because two wheels can hold the same row, as with the start and end hours;
 * there it turns the start.
 */
const turnTo = (app: App, row: string) => app.dialog.getByRole('button', { name: row, exact: true }).first().click()

test('a door goes from cooling to freezing, and gets its default temperature and its alarms', async ({ app }) => {
  const sent = app.sentTo(/setMachineTemperatureNew\/2000001\/DEFAULT_DOOR/)
  await startOnDetail(app, 2000001)
  await app.tap('温度管理')
  await expect(app.screen).toContainText(/默认温度 4℃\s*温度区间2-10℃.*高温告警7℃低温告警2℃/)

  await app.tap('冷冻')
  await expect(app.dialog).toContainText('切换为冷冻模式冷冻温度区间-22--12℃')
  await turnTo(app, '-20')
  await app.answer('确认切换')
  await app.expectToast('切换成功！')
  await expect(app.button('冷冻')).toHaveAttribute('aria-pressed', 'true')
  // The alarms follow the default at +3 and -2: 4 gives 7 and 2, and -20 gives -17 and -22.
  await expect(app.screen).toContainText(/默认温度 -20℃.*高温告警-17℃低温告警-22℃/)

  await app.tap('修改默认温度')
  await turnTo(app, '-22')
  await app.answer('确认')
  // -22 is the bottom of the range, which leaves no room for a lower alarm: none is shown, though
  // -22 is still sent for it.
  await expect(app.screen).toContainText(/默认温度 -22℃.*高温告警-19℃低温告警--/)

  await app.tap('修改温度告警')
  await expect(app.dialog).toContainText('当前【默认温度】处在极限值，无法设置低温告警')
  await expectHandy(app)
  await step(app, '高温告警', '增加')
  await app.answer('确认')
  await expect(app.screen).toContainText('高温告警-18℃')
  await app.tap('修改温度告警')
  await app.dialog.getByRole('switch').click()
  await app.answer('确认')
  await expect(app.text('未开启')).toBeVisible()

  await app.tap('常温')
  await app.answer('确认切换')
  await expect(app.button('常温')).toHaveAttribute('aria-pressed', 'true')
  await expect(app.screen).not.toContainText(/默认温度|温度告警/)
  // One body for each of the five confirmed changes, joined in the order of its keys. Missing
  // alarms leave empty places, as in `NO,,`.
  expect(sent.map((body) => Object.values(body).join())).toEqual([
    'FREEZING,-20,YES,-22,-17',
    'FREEZING,-22,YES,-22,-19',
    'FREEZING,-22,YES,-22,-18',
    'FREEZING,-22,NO,,',
    'NORMAL,25,NO,,',
  ])
})

test('an unreachable cabinet gives no temperature and takes no setting; one that answers may say 0', async ({
  app,
  page,
}) => {
  await app.startOn(doorPage(2000005))
  await app.tap('刷新')
  await expect(app.dialog).toContainText('当前温度获取失败')
  await app.answer('我知道了')
  await app.tap('修改默认温度')
  await turnTo(app, '6')
  await app.answer('确认')
  await app.expectToast('货柜已离线，指令无法下发')
  // A refusal leaves the sheet open with the choice in it, while the page below keeps 4℃.
  await expect(app.dialog.locator('.van-picker-column__item--selected')).toHaveText('6')
  await app.answer('关闭')
  await expect(app.screen).toContainText('默认温度 4℃')

  // 0 is a real reading and mustn't be taken for a missing one.
  await page.route(/getMachineCurrentTemperatureNew/, (route) =>
    route.fulfill({ json: { code: 200, data: { currentTemp: 0 } } }),
  )
  await app.tap('刷新')
  // The fourteen characters are the rest of the time, as in `01-02 03:04:05`, so the reading must
  // be 0 and not, say, 10.
  await expect(app.region('当前货柜温度')).toContainText(/更新时间：\d{4}-.{14}0℃/)
})

test("the controller's settings are changed in order, tried again after a refusal, and reset", async ({
  app,
  page,
}) => {
  const sent: string[] = []
  // Keeps what follows `controller/set`, so one entry holds the setting, the cabinet and the
  // value. Refused requests are heard too.
  page.on('request', (request) => sent.push(...(request.url().match(/(?<=controller\/set).*/) ?? [])))
  await app.startOn(CONTROLLER)
  await expect(app.region('温度设置')).toContainText(/设置温度\s*4°C温度回差\s*4°C温度上限\s*22°C温度下限\s*-2°C/)

  await app.tap('修改')
  await expect(stepper(app, '温度上限')).toBeDisabled()
  await app.dialog.getByRole('switch', { name: '温度上线' }).click()
  await expectHandy(app)
  await step(app, '温度上限', '减少')
  await step(app, '设置温度', '增加')
  await page.route(
    /setTemperatureUpperLimit/,
    (route) => route.fulfill({ json: { code: 201, message: '温控器无响应' } }),
    { times: 1 },
  )
  await app.answer('确定')
  await app.expectToast('温控器无响应')
  await app.answer('确定')
  await expect(app.region('温度设置')).toContainText(/设置温度\s*5°C.*温度上限\s*21°C/)
  const limits = ['TemperatureLowerLimit/2000001/-2', 'TemperatureUpperLimit/2000001/21']
  // The refusal of the upper limit ends the first run before the set temperature is sent. The
  // second run starts over from the lower limit, so both limits stand here twice. The return
  // difference goes out even though it is unchanged.
  expect(sent).toEqual([...limits, ...limits, 'TemperatureSetting/2000001/5', 'TemperatureReturnDifference/2000001/4'])

  await app.tap(/自动化霜周期/)
  await stepper(app, '自动化霜周期').fill('0')
  await app.answer('确定')
  await expect(app.dialog).toContainText('将不会自动化霜')
  await app.answer('取消')
  await expect(stepper(app, '自动化霜周期')).toHaveValue('0')
  await app.answer('确定')
  await expect(app.dialog).toContainText('将不会自动化霜')
  await app.answer('确定')
  await expect(app.region('化霜传感器')).toContainText(/自动化霜周期\s*0小时/)

  await app.tap('恢复默认温度')
  await app.answer('确定')
  await expect(app.dialog).toContainText('确认要恢复默认温度设置吗？')
  await app.answer('确定')
  await expect(app.dialog).toContainText(/设置结果温度设置成功/)
  await app.answer('关闭')
  await expect(app.screen).toContainText(/设置温度\s*4°C.*温度上限\s*22°C.*自动化霜周期\s*2小时/)
})

test('the set temperature stays within the limits as they move', async ({ app }) => {
  await app.startOn(CONTROLLER)
  await app.tap('修改')
  await app.dialog.getByRole('switch', { name: '温度上线' }).click()
  await stepper(app, '温度上限').fill('1')
  await expect(stepper(app, '设置温度')).toHaveValue('1')
  // The limit works on the 4 that was set, not on the 1 it was cut to: under 3 it comes out as 3.
  await stepper(app, '温度上限').fill('3')
  await app.answer('确定')
  await expect(app.region('温度设置')).toContainText(/设置温度\s*3°C.*温度上限\s*3°C/)
})

test("the sensor's switch goes back unless the controller has taken it", async ({ app, page }) => {
  await app.startOn(CONTROLLER)
  const sensor = app.screen.getByRole('switch')
  // The refusal comes inside a successful HTTP response, so the page has to look at the code in
  // the body.
  await page.route(/SensorSwitch/, (route) => route.fulfill({ json: { code: 201, message: '温控器无响应' } }), {
    times: 1,
  })
  await sensor.click()
  await app.expectToast('温控器无响应')
  await expect(sensor).toBeChecked()
  await sensor.click()
  await app.expectToast('操作成功！')
  await app.tap(/自动化霜周期/)
  await app.expectToast('请先开启化霜传感器！')
})

test('the history draws the day that is selected, whichever reply comes last', async ({ app, page }) => {
  await app.startOn(CONTROLLER)
  const release = await app.hold(/TEN_MINUTES/, () => app.tap('查看历史温度'))
  await expect(app.screen.getByRole('tab')).toHaveText(['今日', '昨日', /\d\/\d/, /\d\/\d/, /\d\/\d/])
  await page.route(/TEN_MINUTES/, (route) => route.fulfill({ json: { code: 200, data: [] } }), { times: 1 })
  // `dispatchEvent` skips the check that the tab can be hit, so the day changes while the first
  // reply is still held back.
  await app.tab('昨日').dispatchEvent('click')
  await app.expectToast('暂无数据')
  release()
  // Waiting for the overlay lets the late reply arrive before the empty day is checked again.
  await expect(page.locator('.loading-overlay')).toBeHidden()
  await expect(app.text('暂无数据')).toBeVisible()

  await app.screen.getByRole('tab').last().click()
  const chart = app.screen.getByRole('img', { name: '货柜历史温度' })
  await expect(chart).toContainText(/19:\d0/)
  await expect(chart).not.toContainText(/0\d:\d0/)
  await chart.click()
  await expect(chart).toContainText(/\d\d:\d0: -?\d+ °C/)
})

test('the range of hours keeps its end after its start', async ({ app }) => {
  await app.openGallery('表单')
  await app.field('请选择时间段').click()
  await turnTo(app, '8时')
  await app.answer('确认')
  await expect(app.field('请选择时间段')).toHaveValue('8-10')
})
