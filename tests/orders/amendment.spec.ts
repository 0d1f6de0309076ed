/*
 * Amends orders in both layouts and checks the money to the cent, from the text beside a goods row
 * to the totals on the detail. A test opens an order from startAtOrders or startAmending, edits
 * rows through lineOf, and sends with submit, after which a dialog may ask for consent, refuse, or
 * offer to put added goods on sale. The expected sums follow from the seeded order of 26.00, so
 * changing that order or a price means recalculating them. One amendment becomes the base of the
 * next, which makes the sequence inside a test matter.
 */
import type { OrderRow } from '../../src/api/orders/order'
import { expectHandy } from '../handy'
import { expect, test } from '../walk'
import {
  AMENDMENT,
  AT_WEIGHING_CABINET,
  addGoods,
  becomeManager,
  beginAmending,
  COMPLAINING,
  expectDetail,
  lineOf,
  removeUnknown,
  startAmending,
  submit,
} from './amendWalk'
import { cents, ofPhone, startAtOrders } from './orderWalk'

test.use({ isHasty: false })

const REFUND_WINDOW = /不可直接退款!\s*支付宝退款时间: 支付后3个月内\s*微信支付退款时间: 支付后12个月内/

test('a complaint is answered with every kind of change, and a second amendment repeats none', async ({
  app,
  page,
}) => {
  const open = await startAtOrders(app)
  await becomeManager(app)
  await open('complaintsOrder', COMPLAINING)
  await beginAmending(app)
  // Found by place, and looked up at each use, so the same three serve again on the second
  // amendment page.
  const [yoghurt, salad, soda] = [lineOf(app, 0), lineOf(app, 1), lineOf(app, 2)]
  const expectSum = (text: string) => expect(app.infoRow('合计应')).toHaveText(text)
  await app.tap('添加商品')
  await app.expectToast('请先移除未上架/非友好商品！')
  await expectHandy(app)
  await removeUnknown(app)

  await yoghurt.tap('减少')
  await yoghurt.expectText('退 1 件 | 合计应退款 ¥5.00')
  await expectSum('合计应退款¥5.00')
  await salad.tap('增加')
  await salad.expectText('增补 1 件 | 合计应补扣 ¥3.00')
  await soda.tap('退差价')
  await soda.enter('20')
  // Two at 6.50 were paid for, so an extra refund of 20 is cut to 13.
  await expect(soda.field).toHaveValue('13')
  await soda.enter('.5')
  await soda.expectText('额外退款0.50元，合计应退款0.50元')
  // 5.00 back for the yoghurt and 0.50 for the soda, less 3.00 for the added salad.
  await expectSum('合计应退款¥2.50')

  await addGoods(app, '货柜历史商品', '椰子水')
  await lineOf(app, '椰子水').field.fill('12345')
  // An entered price is held between 0.01 and 9999.99: 12345 falls to the upper end, and the
  // emptied field below counts as 0.01.
  await expect(lineOf(app, '椰子水').field).toHaveValue('9999.99')
  await app.erase(lineOf(app, '椰子水').field)
  await lineOf(app, '椰子水').expectText('增补 1 件 | 合计应补扣 ¥0.01')
  await lineOf(app, '椰子水').enter('7')
  await addGoods(app, '货柜当前商品', '卤蛋')
  await lineOf(app, '卤蛋').tap('移除')
  // Goods removed from the amendment can be picked again and start anew with one piece.
  await addGoods(app, '货柜当前商品', '卤蛋')
  await lineOf(app, '卤蛋').tap('增加')
  await lineOf(app, '卤蛋').expectText('增补 2 件 | 合计应补扣 ¥5.00')
  await addGoods(app, '商品库', '每日坚果')
  await lineOf(app, '每日坚果').enter('.5')
  // The charges of 7.00, 5.00 and 0.50 outweigh the refund of 2.50 by 10.00, so the sum turns from
  // a refund into a charge.
  await expectSum('合计应补扣¥10.00')
  await expect(app.infoRow('订单应收金额')).toContainText('¥26.00 ¥36.00')
  await app.tap('确定')
  await app.expectToast('请填写备注！')
  await expectHandy(app)

  // The ready-made reason counts as the remark that was missing a moment ago.
  await app.tap('商品数量错误')
  await app.tap('确定')
  await expect(app.dialog).toContainText('订单仅支持修正3次，确认提交？')
  await app.answer('确定')
  await expect(app.dialog).toContainText(/订单已修正成功.*已选择1件.*每日坚果/)
  // Putting goods on sale has its own price check. Its refusal leaves the dialog open, and the
  // amendment is already stored by then.
  await app.dialog.getByLabel('价格').fill('10000')
  await app.answer('上架商品')
  await app.expectToast(/^存在不符合价格区间的商品/)
  await expectHandy(app)
  await app.dialog.getByLabel('价格').fill('6.66')
  await app.answer('上架商品')
  await expectDetail(app, 3600)
  await expect(app.screen).toContainText('修改识别订单')
  await app.infoRow('调整明细').getByRole('button').click()
  await expect(app.region('调整明细2')).toContainText(/合计应补扣\s*￥10.*商品数量错误,/)

  await open('saleOrder', COMPLAINING)
  await beginAmending(app)
  const bodies = app.sentTo(AMENDMENT)
  await soda.tap('增加')
  await soda.expectText('增补 1 件 | 合计应补扣 ¥6.50')
  // Zero replaces the increase just made. Two sodas give back 13.00, less the 0.50 refunded in the
  // first amendment: 12.50.
  await soda.row.getByRole('spinbutton').fill('0')
  await submit(app)
  await expect(app.dialog).toContainText('订单仅支持修正2次')
  await app.answer('确定')
  await expectDetail(app, 3600 - 1250)
  expect(await cents(app, '实收金额')).toBe(3600 - 1250)
  expect(bodies).toMatchObject([{ adjustResult: 'REFUND', adjustAmount: '12.50', orderComplaintIdList: [] }])

  // The price given in the offer, 6.66, has reached the shelf; the 0.50 charged in the order is a
  // separate figure.
  await page.goto('/#/pages/goodsShelves/goodsShelves?machineId=2000001&machineCode=QM2000001&doorNum=DEFAULT_DOOR')
  await expect(app.screen.locator('.qmv-goods-row', { hasText: '每日坚果' })).toContainText('6.66')
})

test('a complaint is read and its order amended without the calls that neither needs', async ({ app, page }) => {
  const open = await startAtOrders(app)
  const needless = /readMsgs|getOrderInfoParams|findOrderVideoByApp/
  // These calls fail until unroute, and both pages must still be usable.
  await page.route(needless, (route) => route.fulfill({ json: { code: 500, message: '系统繁忙' } }))
  await open('complaintsOrder', COMPLAINING)
  await app.tap('查看详情')
  await app.expectTitle('客诉详情')
  await app.tap('返回')

  await beginAmending(app)
  await lineOf(app, 0).tap('减少')
  await page.unroute(needless)
  // Loading the video anew must not reset the rows: the piece taken off before is still counted.
  await app.tap('重试')
  await expect(app.button('播放主视频')).toBeVisible()
  await lineOf(app, 0).expectText(/^退 1 件/)
})

test('the old page amends twice, offers every pick, and tells of the refund window', async ({ app }) => {
  const open = await startAtOrders(app, 2, '青禾校园店')
  const old = { layout: 'oldOrderDetail' }
  const [first, second, third] = [lineOf(app, 0), lineOf(app, 1), lineOf(app, 2)]
  async function send() {
    await submit(app)
    await app.answer('确定')
  }
  await open('complaintsOrder', COMPLAINING, old)
  await beginAmending(app)
  await removeUnknown(app)
  await first.tap('减少')
  await first.enter('6')
  // One piece at 5.00 remains, so 6 more cannot be given back. The row shows a total of 0, and
  // sending is refused until the field is cleared.
  await first.expectText('退：1件 | 额外退：6元 超出当前价格上限 | 合计0元')
  await app.tap('确定')
  await app.expectToast('存在额外退款金额大于原商品总金额！')
  await first.enter('')
  await second.tap('增加')
  await third.enter('.5')
  for (const name of ['八宝粥', '黑咖啡', '卤蛋']) await addGoods(app, '商品库', name)
  // The second tap lands where the next row has moved up. It must not remove that one too: two
  // goods are offered for sale afterwards.
  await lineOf(app, 3).row.getByRole('button', { name: '移除' }).dblclick()
  await lineOf(app, 3).enter('')
  await lineOf(app, '黑咖啡').expectText('补：1件 | 合计0.01元')
  // 26.00 less 5.00, plus 3.00, less 0.50 makes 23.50. The added goods bring 0.01 for the emptied
  // price and 5.00 for the other.
  await expect(app.infoRow('修改后订单金额')).toContainText('¥28.51')
  await expectHandy(app)
  await send()
  await expect(app.dialog).toContainText('已选择2件')
  await app.answer('暂不上架')
  await expectDetail(app, 2851)
  await expect(app.screen).toContainText('修改识别订单')

  await open('saleOrder', COMPLAINING, old)
  await beginAmending(app)
  await expect(third.row).toContainText('已额外退款：0.5元')
  await third.tap('减少')
  await send()
  // One soda goes back at its full 6.50, as the one that remains covers the 0.50 refunded earlier.
  await expectDetail(app, 2851 - 650)

  await open('saleOrder', ofPhone('13900041050'), old)
  await beginAmending(app)
  await first.tap('减少')
  await send()
  await expect(app.dialog).toContainText(REFUND_WINDOW)
})

test('a refusal keeps the edits, and one for the refund window has its own dialog', async ({ app, page }) => {
  await startAmending(app, ofPhone('13900041050'))
  await lineOf(app, 0).tap('减少')
  await submit(app)
  await expect(app.dialog).toContainText(REFUND_WINDOW)
  // The refusal is told in the dialog alone, not in a toast as well.
  await expect(app.toast).toBeHidden()
  await app.answer('确认')
  await page.route(AMENDMENT, (route) => route.fulfill({ json: { code: 500, message: '系统繁忙' } }))
  await app.tap('确定')
  await app.expectToast('系统繁忙')
  await lineOf(app, 0).expectText(/^退 1 件/)
  // Takes back the one change. With nothing amended the page objects by itself, ahead of the call
  // that would still answer 系统繁忙.
  await lineOf(app, 0).tap('增加')
  await app.tap('确定')
  await app.expectToast('请先修正订单')
})

test('an order under contract asks first; an abnormal one shows both videos and no extra refund', async ({ app }) => {
  const open = await startAtOrders(app)
  const bodies = app.sentTo(/orderAdjustV2\/(sale|abnormal)/)
  await open('unPayedOrder', ofPhone('13900050568'))
  await beginAmending(app)
  await expect(app.screen).toContainText('当前订单仍在合约期内')
  await lineOf(app, 0).tap('退差价')
  // The tap opens no field, as an order under contract has no extra refund to give.
  await expect(lineOf(app, 0).field).toHaveCount(0)
  await lineOf(app, 0).tap('增加')
  await submit(app)
  await app.answer('取消')
  // Declining sends nothing, and the edits and remark stay, so 确定 can be tapped again directly.
  expect(bodies).toEqual([])
  await app.tap('确定')
  await expect(app.dialog).toContainText('该订单将终止合约')
  await app.answer('确定')
  await expect(app.screen).toContainText('此订单为商家调整补扣的非合约订单')

  await open('abnormalOrder', (order: OrderRow) => order.anomalyStatus === 'TODO')
  await beginAmending(app)
  await expect(app.button('退差价')).toHaveCount(0)
  await app.tap('播放主视频')
  const main = app.screen.locator('video').first()
  await expect(main).toHaveJSProperty('paused', false)
  await app.button('其他').scrollIntoViewIfNeeded()
  // The video has to stay in view while the reasons at the bottom are reached.
  await expect(main).toBeInViewport({ ratio: 0.99 })
  await app.tab('辅视频').click()
  await expect(main).toHaveJSProperty('paused', true)
  await expect(app.button('播放辅视频')).toBeVisible()
  await lineOf(app, 0).tap('移除')
  await submit(app)
  await expect(app.screen.locator('.status-header')).toContainText('处理完成')
  // The second body, as the first belongs to the contract order. Removing the row here moves no
  // money.
  expect(bodies[1]).toMatchObject({ adjustResult: 'NONE', adjustAmount: '0.00' })
})

test('goods are ticked, and charged, at the price of the library that lists them', async ({ app }) => {
  await startAmending(app)
  await removeUnknown(app)
  await app.tap('添加商品')
  await app.search('白桃气泡水', app.field('商品名称'))
  const soda = app.block('白桃气泡水')
  await expect(soda).toContainText('¥5.50')
  await soda.getByRole('heading').click()
  await app.tap(/^当前商品库/)
  await app.radio('景区饮品').click()
  await app.go('确认', '添加商品')
  await expect(soda).toContainText('¥6.00')
  // Changing the library drops the tick, since it was made at 5.50 and the goods now cost 6.00.
  await expect(soda.getByRole('checkbox')).not.toBeChecked()
  await soda.getByRole('heading').click()
  await expect(app.text('已选择1件')).toBeVisible()
  await app.tap('确认添加')
  await expect(lineOf(app, '白桃气泡水').field).toHaveValue('6')
})

test('a weighing cabinet charges only for goods that have gone on sale in it', async ({ app }) => {
  await startAmending(app, AT_WEIGHING_CABINET)
  await removeUnknown(app)
  await app.tap('添加商品')
  await expect(app.screen.getByRole('tab')).toHaveText(['商品库', '货柜当前商品'])
  await app.tab('商品库').click()
  await app.field('商品名称').fill('金枪鱼饭团')
  await app.tap('搜索')
  await expect(app.screen.locator('.qmv-tick-row').getByRole('checkbox')).toBeDisabled()
  await app.tap(/^当前商品库/)
  await app.screen.getByRole('radio', { checked: false }).first().click()
  // Read before confirming, to compare with the library named on the page afterwards.
  const library = await app.screen.locator('.qmv-tick-row:has([aria-checked=true])').getByRole('heading').innerText()
  await app.tap('确认')
  await expect(app.button(/^当前商品库/)).toContainText(library)
  await app.tap('返回')

  await addGoods(app, '商品库', '八宝粥')
  await expect(app.dialog).toContainText('需要先上架的商品如下')
  await expect(app.button('确认添加')).not.toHaveClass(/loading/)
  await app.answer('暂不上架')
  await app.expectTitle('修正订单')
  // Declining to put 八宝粥 on sale also keeps it out of the order: only the three known rows remain.
  await expect(app.screen.getByRole('article')).toHaveCount(3)
  await addGoods(app, '商品库', '黑咖啡')
  await app.dialog.getByLabel('价格').fill('7.7')
  await app.answer('上架商品并补扣')
  await lineOf(app, '黑咖啡').expectText('增补1 件，合计应补扣7.70元')
  await submit(app)
  // 26.00 and the 7.70 at which 黑咖啡 went on sale.
  await expectDetail(app, 3370)
})

/**
 * The call succeeds, but the item inside reports a failure together with the strategy behind it,
 * which the dialog can then lead to.
 */
const reserve = { code: 200, data: [{ isSuccess: false, skuStrategyId: 1, strategyType: 'SKU_RESERVE' }] }
const full = { code: 200, data: { isExceedSkuNum: false, skuGroupDetailList: [{ skuId: 1026 }] } }

/** The goods that is added, the call that is answered in the back end's place, and what is tapped after "确定". */
const waysOut: Record<string, [string, [RegExp, object] | undefined, string[]]> = {
  'the back key': ['每日坚果', undefined, ['back']],
  'a failed query': ['每日坚果', [/getNoLine/, { code: 500 }], []],
  'a full door': ['每日坚果', [/getNoLine/, full], ['继续处理订单']],
  'goods that exclude each other': ['柠檬汽水', undefined, ['上架商品', '确定']],
  'a failed exclusion check': ['每日坚果', [/getSkuAdvicePage/, { code: 500 }], ['上架商品']],
  'a brand reserve': ['每日坚果', [/SkuCheckApp/, reserve], ['上架商品', '取消']],
  "a brand reserve's page": ['每日坚果', [/SkuCheckApp/, reserve], ['上架商品', '查看策略详情', 'back']],
}

// Makes one test per entry. They differ in goods, replaced reply and taps, but must end on the
// same detail.
for (const [way, [goods, answered, taps]] of Object.entries(waysOut))
  test(`the offer leads back to the detail by ${way}`, async ({ app, page }) => {
    await startAmending(app)
    if (answered) await page.route(answered[0], (route) => route.fulfill({ json: answered[1] }))
    await removeUnknown(app)
    await addGoods(app, '商品库', goods)
    await lineOf(app, goods).enter('1')
    await submit(app)
    for (const tap of taps) {
      if (tap !== 'back') await app.answer(tap)
      else {
        // Waits for the offer or the strategy's page to show, or the back key would act on the
        // page before it.
        await expect(app.screen).toContainText(/订单已修正成功|合作品牌陈列/)
        await page.goBack()
      }
    }
    // 26.00 and 1.00 for the added goods. The amendment was stored before the offer appeared, so
    // no way out of it changes the sum.
    await expectDetail(app, 2700)
  })
