/*
 * Walks through the order detail and the pages it leads to: amounts, videos, blacklist, reminders,
 * supplements and refunds. Most tests read an amount in cents first, act, and then poll until the
 * detail shows the amount that follows from it. Replies are refused or held on purpose to see what
 * the page shows meanwhile. Orders are picked by a phone number or by their goods, and some tests
 * run in both layouts.
 */
import type { OrderRow } from '../../src/api/orders/order'
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import { back, cents, isUnread, ofPhone, remark, startAtOrders } from './orderWalk'

const hasFiveGoods = (order: OrderRow) => order.appSaleOrderSkuInfoList?.length === 5
const goods = (app: App) => app.screen.locator('.qmv-goods-row')
/**
 * The code sits in the JSON body while the HTTP status stays 200, so this is a refusal by the
 * service and not a broken line. It works for one call only; the next one reaches the server,
 * which lets a retry succeed.
 */
const refuse = (app: App, url: RegExp, code = 500) =>
  app.page.route(url, (route) => route.fulfill({ json: { code, message: '系统繁忙' } }), { times: 1 })

test('an order adds up in both layouts, and leads to its consumer and its cabinet', async ({ app, page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  const open = await startAtOrders(app)
  const orderId = await open('saleOrder', hasFiveGoods)
  // The order has five goods, but only two rows are shown until 展开详情 is tapped.
  await expect(goods(app)).toHaveCount(2)
  await app.tap('展开详情')
  await expect(app.region('订单总计')).toContainText('会员立减 共优惠 ¥0.50')
  await expectHandy(app)
  // The line totals are in yuan and are added as floating-point numbers, so the sum is rounded to
  // whole cents before it is compared; 0.1 + 0.2 would otherwise miss 0.3.
  const lineTotals = (await app.screen.getByText(/^合计 ¥/).allInnerTexts()).map((text) => Number(text.split('¥')[1]))
  const due = await cents(app, '应收金额')
  expect(Math.round(100 * lineTotals.reduce((sum, each) => sum + each))).toBe(await cents(app, '商品总价'))
  // The discount is a negative amount, -50 for the ¥0.50 above, so it is added to the price of the
  // goods. The result has to equal both what is due and what was paid.
  expect([(await cents(app, '商品总价')) + (await cents(app, '优惠金额')), await cents(app, '实收金额')]).toEqual([
    due,
    due,
  ])

  await app.infoRow('会员').getByRole('button', { name: '复制' }).click()
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toBe(orderId)
  // The listener has to be there before 联系 is tapped, so the promise is started here and awaited
  // after the tap. Cancelling the event keeps the call from being launched, and its detail tells
  // which number was meant.
  const launched = page.evaluate(
    () =>
      new Promise((resolve) =>
        addEventListener('launch', (event) => [event.preventDefault(), resolve((event as CustomEvent).detail)]),
      ),
  )
  await app.tap('联系')
  expect(JSON.stringify(await launched)).toMatch(/tel:1\d{10}/)
  // The button reads cabinet, dot, door; the part before the dot is the cabinet number that the
  // next page carries in its title.
  const door = (await app.button(/^QM\d+·\d门$/).innerText()).split('·')
  await app.tap(/^QM\d+·\d门$/)
  await app.expectTitle(`${door[0]}货柜详情`)

  await open('saleOrder', hasFiveGoods, { layout: 'oldOrderDetail' })
  await expect(app.infoRow('原订单金额')).toBeVisible()
  expect([await cents(app, '优惠金额'), await cents(app, '应收金额')]).toEqual([-50, due])
  await expect(app.infoRow('支付时间')).toBeHidden()
  await app.tap('支付记录')
  await expectHandy(app)
  await expect(app.infoRow('支付时间')).toBeVisible()
})

test('a side call that fails or hangs takes away only what rests on it, and can be tried again', async ({ app }) => {
  const open = await startAtOrders(app)
  await refuse(app, /getOrderItemList/)
  // One call fails while the other hangs, so both cases are seen at once. The complaint can still
  // be handled, but the amount and 修正订单 are missing until the held call is released and the failed
  // one repeated.
  const release = await app.hold(/getOrderInfoParams/)
  await open('complaintsOrder', isUnread)
  await expect(app.text('商品加载失败')).toBeVisible()
  await expect(app.actions).toHaveText(['暂时挂起', '处理完成', '驳回客诉'])
  await expect(app.infoRow('应收金额')).toBeHidden()
  release()
  await app.tap('重试')
  await expect(app.infoRow('应收金额')).toBeVisible()
  await expect(app.actions.last()).toHaveText('修正订单')
})

test('one of two unpaid supplements is closed; until then the order cannot be amended', async ({ app }) => {
  const open = await startAtOrders(app)
  await open('unPayedOrder', ofPhone('13900000002'))
  await app.tap('修正订单')
  await app.expectToast(/^存在未支付的订单/)
  // Taken while both supplements are unpaid; closing one must lower it by exactly that one's
  // price. With 1200 due and a price of 450, 750 would remain.
  const due = await cents(app, '应收金额')
  await app.tap('关闭订单')
  await app.expectTitle('关闭订单')
  await app.tap('确认')
  // The choice of an order is asked for before the remark, so the two complaints of the form come
  // one after the other.
  await app.expectToast('请选择要关闭的订单')
  const second = app.screen.locator('.qmv-tick-row').last()
  const price = Math.round(100 * Number(/应收金额\s*¥([\d.]+)/.exec(await second.innerText())?.[1]))
  await second.getByText('订单选择').click()
  await expectHandy(app)
  await app.tap('确认')
  await app.expectToast('请输入备注！')
  await app.tap('无法找到用户')
  // With the fresh figures held back, the detail must show no amount at all rather than the one
  // from before the closing.
  const release = await app.hold(/getOrderInfoParams/)
  await app.tap('确认')
  await app.expectTitle('订单详情')
  await expect(app.infoRow('应收金额')).toBeHidden()
  release()
  await expect.poll(() => cents(app, '应收金额')).toBe(due - price)
  await app.tap('查看详情')
  await expect(app.region('调整明细2')).toContainText(/未支付.*增补 ×1 \| 合计应补扣/)
  await expect(app.region('调整明细4')).toContainText(/增补关单 ×2 ×0.*关闭备注\s*无法找到用户,/)
})

test('a consumer is blacklisted with the video as evidence, and let in again', async ({ app, page }) => {
  const open = await startAtOrders(app)
  await open('unPayedOrder', ofPhone('13900000002'))
  // Each round ends with the consumer let in again, so the next can start from the same state with
  // another outcome for the video.
  async function blacklistAndLift(toast: string | RegExp) {
    await app.tap('拉黑')
    await app.answer('信用差')
    await app.answer('确定')
    await app.expectToast(toast)
    await expect(app.text(/^该用户已移入黑名单/)).toBeVisible()
    await app.tap('取消拉黑')
    await app.answer('确定')
    await expect(app.text(/^该用户已移入黑名单/)).toBeHidden()
  }
  // The wait starts before the first round, as the download begins during it.
  const download = page.waitForEvent('download')
  await blacklistAndLift('保存成功')
  expect(await (await download).failure()).toBeNull()
  // This route stays for the rest of the test, whereas the refusal below covers one call. That one
  // carries code 200 but no video data, which the page has to tell as expired.
  await page.route(/\.webm$/, (route) => route.fulfill({ status: 403 }))
  await blacklistAndLift(/^已加入黑名单！\s+抱歉，购物视频保存失败！$/)
  await refuse(app, /getPreOrderDownloadBO/, 200)
  await blacklistAndLift(/购物视频已过期/)
})

test('an unpaid order is marked, reminded once in two hours, and its consumer called', async ({ app, page }) => {
  const open = await startAtOrders(app)
  await open('unPayedOrder', ofPhone('13900000002'))
  await app.tap('添加')
  await app.answer('长期不支付')
  await expectHandy(app)
  await app.answer('确认')
  // The mark set above blocks the reminder. It is removed further down, since the text message and
  // the call could not be tried otherwise.
  await app.tap('人工呼叫')
  await app.expectToast('订单已标记为暂不处理，无法催缴')
  await app.tap('编辑')
  await expect(remark(app)).toHaveValue('长期不支付')
  // The back key closes the dialog only, so 编辑 can be tapped again on the same page.
  await page.goBack()
  await app.tap('编辑')
  await app.answer('移除标记')
  await expect(app.button('添加')).toBeVisible()

  const send = async () => {
    await app.tap('短信催缴')
    await app.answer('发送短信')
  }
  await send()
  await expect(app.text('已发送短信催缴')).toBeVisible()
  // This follows right after the first message and so falls within the two hours.
  await send()
  await expect(app.dialog).toContainText(/每2小时内只能发送一条.*上次发送时间: \d{4}/)
  await app.answer('我知道了')

  await app.tap('人工呼叫')
  // Eleven digits are not enough: 12300000000 is turned down, while 15000000000 goes through and
  // is offered again at the next call.
  await remark(app).fill('12300000000')
  await app.answer('确认呼叫')
  await expect(app.dialog.getByRole('alert')).toHaveText('请正确填写手机号码！')
  await remark(app).fill('15000000000')
  await app.answer('确认呼叫')
  await app.answer('确定')
  await expect(app.text('已人工呼叫催缴')).toBeVisible()
  await expectHandy(app)
  await app.tap('人工呼叫')
  await expect(remark(app)).toHaveValue('15000000000')
  await expectHandy(app)
  await app.answer('关闭')

  for (const [phone, reason] of [
    ['13900050568', /余额不足，请联系上级/],
    ['13900050267', /尚未开通储值账户.*后台链路/],
  ] as const) {
    await open('unPayedOrder', ofPhone(phone))
    await send()
    await expect(app.dialog).toContainText(reason)
    await app.answer('我知道了')
  }
})

test('both videos play under the watermark, which stays in full screen', async ({ app, page }) => {
  const open = await startAtOrders(app)
  await open('saleOrder', hasFiveGoods)
  await app.tap('查看视频')
  await app.tap('查看辅助视频')
  await app.answer('上传辅助视频')
  await app.tap('辅助视频上传中')
  await app.expectToast('辅助视频上传中，请稍后查看')

  const player = (name: string) => page.getByRole('region', { name })
  async function play(name: string) {
    await app.tap(`播放${name}`)
    // A visible player proves little; only a playing time above 0 shows that the video really
    // runs.
    await expect
      .poll(() =>
        player(name)
          .locator('video')
          .evaluate((video: HTMLVideoElement) => video.currentTime),
      )
      .toBeGreaterThan(0)
    await expect(player(name)).toContainText(/138\*{4}\d{4} \| \d{4}-\d\d-\d\d \| 晨光便利/)
  }
  await expectHandy(app)
  await play('主视频')
  await app.tap('全屏')
  // The watermark has to cover the whole viewport, from the top left corner to its full width and
  // height.
  expect(await player('主视频').locator('.video-watermark').boundingBox()).toEqual({
    x: 0,
    y: 0,
    ...page.viewportSize(),
  })
  await page.goBack()
  await expect(app.button('全屏')).toBeVisible()

  // The upload takes a while, so the page is left and opened again until the second video can be
  // played. The short timeouts end a vain try early and leave time for the next.
  await expect(async () => {
    await back(app)
    await app.tap('查看视频')
    await app.button('查看辅助视频').click({ timeout: 3000 })
    await expect(app.button('播放辅视频')).toBeVisible({ timeout: 2000 })
  }).toPass()
  await play('辅视频')
})

for (const [layout, organization, digit] of [
  ['orderDetail', '晨光便利', 1],
  ['oldOrderDetail', '青禾校园店', 2],
] as const) {
  test(`${layout}: a failed refund is explained and tried again, or closed when it is too late`, async ({ app }) => {
    const open = await startAtOrders(app, digit, organization)
    await open('saleOrder', ofPhone('13900000001'), { layout })
    const due = await cents(app, '应收金额')
    // More was paid than is due, because the refund of the difference has failed.
    expect(await cents(app, '实收金额')).toBeGreaterThan(due)
    await app.tap('查看详情')
    await app.tap('退款失败原因')
    await expect(app.dialog).toContainText('商户账户余额不足')
    await app.answer('关闭')
    await expect(app.dialog).toBeHidden()
    await expectHandy(app)
    // Only the first attempt is refused, so the same steps give the failure first and the success
    // second.
    await refuse(app, /manualRefund/)
    for (const toast of ['手动退款失败', '手动退款成功']) {
      await app.tap('手动退款')
      await app.answer('确定')
      await app.expectToast(toast)
    }
    await expect(app.button('手动退款')).toBeHidden()
    await back(app)
    await app.expectTitle('订单详情')
    await expect.poll(() => cents(app, '实收金额')).toBe(due)

    await open('saleOrder', ofPhone('13900041050'), { layout })
    const paid = await cents(app, '实收金额')
    await app.tap('查看详情')
    await app.tap('手动退款')
    await app.answer('确定')
    await expect(app.dialog).toContainText('支付宝退款时间: 支付后3个月内')
    await app.answer('关闭订单')
    await app.expectTitle('订单详情')
    // Closing brings the amount due up to what was paid, so no refund is left to make.
    await expect.poll(() => cents(app, '应收金额')).toBe(paid)
  })
}

for (const isLeft of [false, true]) {
  test(`a refund is told as paid, although its page ${isLeft ? 'was left' : 'could not be read again'}`, async ({
    app,
    page,
  }) => {
    const open = await startAtOrders(app)
    await open('saleOrder', ofPhone('13900000001'))
    const due = await cents(app, '应收金额')
    await app.tap('查看详情')
    await expect(app.button('手动退款')).toBeVisible()
    // Set only after the page has loaded with its button. From here on its data cannot be read
    // again, so the message of success must not depend on that read.
    await page.route(/getSubOrderParamsList/, (route) => route.abort())
    const release = await app.hold(/getSubOrderParamsList/, () => app.confirm('手动退款'))
    // Either the page is left while the read still hangs, or the read is let go and fails; the
    // refund has to be reported both times.
    if (isLeft) await back(app)
    else release()
    await app.expectToast('手动退款成功')
    if (!isLeft) await back(app)
    await expect.poll(() => cents(app, '实收金额')).toBe(due)
  })
}
