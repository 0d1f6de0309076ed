/*
 * Watches what the cabinet pages report of their own accord: expiring goods, lighting, risk and
 * slow-selling lists, and network quality. Most of it hangs on when something is asked, so
 * requests are recorded and compared by door, number or time span. Replies are replaced where the
 * page has to tell a real success from an empty one, and the clock is pinned where a range is
 * counted from today.
 */
import { expectHandy } from '../handy'
import { expect, test } from '../walk'
import { openCabinets, startOnDetail } from './cabinetWalk'

test('expiring goods are named once a visit while on sale, and on request not again today', async ({ app, page }) => {
  const asked = app.sentTo(/getMachineAdventSkuPage/)
  // When no reminder is expected there is no dialog to wait for, so the on-sale command serves as
  // the sign that the page is ready.
  const settled = () => expect(app.button('在售商品')).toBeVisible()
  await startOnDetail(app, 2000015)
  await expect(app.dialog.getByRole('listitem')).toHaveText([/已过期2天/, /保质期余3天/])
  await app.dialog.getByText('今日不再提醒').click()
  await app.answer('查看在售商品')
  await expect(page).toHaveURL(/goodsShelves.*machineId=2000015.*doorNum=DEFAULT_DOOR/)
  // Taking the expired juice off sale has to shorten the reminder on return, which shows that the
  // goods are asked for anew.
  await app.block('鲜榨橙汁').getByRole('button', { name: '下架' }).click()
  await app.answer('确定')
  await app.expectToast('下架成功！')
  await page.goBack()
  await expect(app.dialog.getByRole('listitem')).toHaveText([/保质期余3天/])
  // Cleared again so that the reload below still brings the reminder.
  await app.dialog.getByRole('checkbox').uncheck()
  await app.answer('忽略')
  await app.tab('2门').click()
  await settled()
  await app.tab('1门').click()
  await settled()
  // The first door is asked on opening and on coming back from the goods, the second when its tab
  // is first chosen. Returning to the first tab asks nothing.
  expect(asked.map((query) => query.doorNum)).toEqual(['DEFAULT_DOOR', 'DEFAULT_DOOR', 'RIGHT_DOOR'])

  await page.reload()
  await app.dialog.getByRole('checkbox').check()
  await app.answer('忽略')
  await page.reload()
  await settled()
  // The first reload adds the fourth request; after the box was ticked the second adds none.
  expect(asked).toHaveLength(4)
  await expect(app.dialog).toBeHidden()
})

test('a brightness and a night window are kept, and a light that did not answer is not told as set', async ({
  app,
  page,
}) => {
  const sent = app.sentTo(/setLightBrightness/)
  async function pick(label: string, hour: string) {
    await app.dialog.getByRole('button', { name: label }).click()
    await expect(app.dialog.getByRole('heading')).toHaveText(label)
    // The event goes straight to the hour, as a normal click would first wait for it to be in view
    // and uncovered.
    await app.dialog.getByText(hour).dispatchEvent('click')
    await app.answer('确认')
  }
  await startOnDetail(app, 2000001)
  await app.tab('2门').click()
  await app.tap('照明设置')
  await app.dialog.getByRole('slider').fill('50')
  await app.dialog.getByLabel('定时照明').click()
  await pick('每日开启时间', '22时')
  // With a start but no end the window is incomplete and must be refused before anything is sent.
  await app.answer('确认')
  await app.expectToast('请设置定时照明时间！')
  await pick('每日关闭时间', '06时')

  // The code says 200 but the data is empty, which must count as a light that did not answer. The
  // dialog keeps its values for the second attempt.
  await page.route(/setLightBrightness/, (route) => route.fulfill({ json: { code: 200, data: null } }), { times: 1 })
  await app.answer('确认')
  await app.expectToast('操作失败')
  await app.answer('确认')
  await app.expectToast('设置成功！')
  const timeList = [{ startTime: '22:00', endTime: '06:00' }]
  // The start lies after the end because the window crosses midnight; it goes out as one entry and
  // is not split.
  expect(sent.at(-1)).toEqual({ machineId: '2000001', doorNum: 'RIGHT_DOOR', brightness: 50, timeList })

  await app.tap('照明设置')
  await expect(app.dialog).toContainText(/亮度调节\s*50.*22:00.*06:00/)
  await expectHandy(app)
  await app.dialog.getByLabel('照明开关').click()
  await expect(app.dialog.getByRole('status')).toHaveText('0')
})

test('the risk list gives the days left or the time of the lock; unsalable doors are found by code and merchant', async ({
  app,
  page,
}) => {
  await openCabinets(app, 2, '云栖智售总部')
  await app.tap('风险货柜列表')
  await expect(app.cards.nth(0)).toHaveText(/QM1211004.*启用中\s*工单费用未支付\s*剩余可用天数：\d天/)
  await expect(app.cards.nth(1)).toHaveText(/QM1211010.*已锁定\s*账户欠费\s*货柜锁定时间：\d{4}-/)
  await app.tap('返回')

  await app.tap('滞销货柜列表')
  await app.field('请输入货柜编码').fill('0010')
  await app.tap('搜索')
  await expect(app.cards).toHaveText([/QM1220010·\d门.*滞销天数: \d+天/, /QM1220010·\d门/])
  // Emptying the field and leaving it is enough to search again: a fourth card appears although
  // two were found before.
  await app.field('请输入货柜编码').fill('')
  await app.field('请输入货柜编码').blur()
  await expect(app.cards.nth(3)).toBeVisible()

  await app.tap('所属组织')
  await app.field('所属商户').click()
  await page.getByRole('option', { name: '滨江鲜食' }).click()
  await app.answer('确定')
  await expect(app.cards.first()).toContainText('QM1220')
  // Asks for cards without the merchant's code and expects none, so the whole list is covered and
  // not just its first card.
  await expect(app.cards.filter({ hasNotText: 'QM1220' })).toHaveCount(0)
})

test("the network history shows the door's last week, then the one day that is tapped", async ({ app, page }) => {
  const asked: Record<string, string>[] = []
  await page.route(/getPageMachineNetWork/, (route) => {
    asked.push(Object.fromEntries(new URL(route.request().url()).searchParams))
    const records = [{ uploadSpeed: '12.345', downloadSpeed: null, checkDate: '2026-05-18 08:00:00' }]
    // The request is recorded first, so a length of 1 means the opening one, which goes to the
    // real service. Later ones get the fixed record, whose missing download speed must show as
    // 0.00.
    return asked.length === 1 ? route.fallback() : route.fulfill({ json: { code: 200, data: { records, pages: 1 } } })
  })
  // No other digits may stand in the cell, so day(1) would not hit 18 or 21.
  const day = (date: number) => app.dialog.getByRole('gridcell').filter({ hasText: new RegExp(`^\\D*${date}\\D*$`) })
  await startOnDetail(app, 2000001)
  await app.tab('2门').click()
  await app.tap('网络质量历史')
  await expect(app.cards.first()).toHaveText(/上传速度: \d+\.\d\dkb\/s/)

  // The reload makes the page work out its default range from the pinned day: seven days counting
  // today, the 14th to the 20th.
  await page.clock.setFixedTime('2026-05-20T10:00:00+08:00')
  await page.reload()
  await expect(app.cards).toHaveText([/下载速度: 0\.00kb\/s/])
  await expect(app.field('请选择时间')).toHaveValue('2026-05-14 至 2026-05-20')
  await app.field('请选择时间').click()
  await expectHandy(app)
  await day(18).click()
  // The 21st lies after the pinned today and must not be taken, so the range stays the 18th alone.
  await day(21).click()
  await app.answer('确定')
  await expect(app.field('请选择时间')).toHaveValue('2026-05-18 至 2026-05-18')
  // The limits are the first and last second of the day as milliseconds, with the offset written
  // out so that the time zone of the machine running the test does not matter.
  const [startTime, endTime] = ['00:00:00', '23:59:59'].map((time) => String(Date.parse(`2026-05-18T${time}+08:00`)))
  await expect
    .poll(() => asked.at(-1))
    .toMatchObject({ machineId: '2000001', doorNum: 'RIGHT_DOOR', startTime, endTime })
})
