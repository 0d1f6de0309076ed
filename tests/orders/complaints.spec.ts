/*
 * Follows complaints and anomalies from the order list through reading, suspending and answering
 * to their end, and checks after each step what the order, the list or the home tab shows. The
 * tests change orders on the server as they go, so the steps within each must keep their order. An
 * order is found by a condition at first and by its id afterwards, because its status changes on
 * the way. Pictures go through one helper, which returns only when the upload dialog shows the
 * first picture.
 */
import type { OrderRow } from '../../src/api/orders/order'
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import { back, cents, isUnread, remark, startAtOrders } from './orderWalk'

/**
 * The wait for the file chooser starts before the tap that opens it, since the event would be
 * missed otherwise. A 40 by 40 piece of the page itself serves as the picture. The last check
 * looks for 图片1, so this suits only a dialog that holds no picture yet.
 */
async function addPicture(app: App) {
  const chooser = app.page.waitForEvent('filechooser')
  await app.answer('添加图片')
  const buffer = await app.page.screenshot({ clip: { x: 0, y: 0, width: 40, height: 40 } })
  await (await chooser).setFiles({ name: '凭证.png', mimeType: 'image/png', buffer })
  await expect(app.dialog.getByRole('button', { name: '图片1', exact: true })).toBeVisible()
}

test('a complaint is read, answered with a picture, suspended and finished; the list and home follow', async ({
  app,
}) => {
  await app.logIn(1)
  const count = app.screen.getByRole('button', { name: /^客诉订单/ })
  await expect(count).toHaveText(/[1-9]/)
  const before = Number((await count.innerText()).replace(/\D/g, ''))
  await app.openTab('订单')
  // This locator is looked up anew at each use and means whichever card is first at that moment.
  // The order's id is therefore read now, to tell at the end that the finished order has left this
  // place.
  const card = app.panel.locator('.order-card').first()
  const orderId = /\d{19}/.exec((await card.textContent()) ?? '')?.[0] ?? ''
  await card.getByRole('button', { name: '去处理' }).click()

  await expect(app.region('客诉消息1').getByRole('img', { name: '未读' })).toBeVisible()
  await expectHandy(app)
  await app.tap('查看详情')
  await app.expectTitle('客诉详情')
  await back(app)
  // The mark for unread goes only once the detail has been opened, which is why the same message
  // is looked at before and after.
  await expect(app.region('客诉消息1')).toBeVisible()
  await expect(app.region('客诉消息1').getByRole('img', { name: '未读' })).toBeHidden()
  await app.tap('查看详情')
  await app.tap('商家留言')
  await app.answer('确认')
  await app.expectToast('留言内容不得为空!')
  await remark(app).fill('正在核实')
  await addPicture(app)
  await app.answer('确认')
  await app.expectTitle('订单详情')
  await app.tap('查看详情')
  const answer = app.region('沟通记录').getByRole('article').last()
  await expect(answer).toContainText('正在核实')
  await expect(answer.locator('.a-image.loaded')).toBeVisible()
  await expectHandy(app)
  await back(app)

  await app.tap('暂时挂起')
  await app.type(remark(app), '等待 回电 ')
  await app.answer('确认')
  await expect(card).toContainText('处理中')
  await card.getByRole('button', { name: '去处理' }).click()
  await expect(app.infoRow('挂起备注')).toContainText('等待 回电')
  await expect(app.screen.locator('.status-header')).toContainText('处理中')
  await app.tap('处理完成')
  await app.answer('确认')
  await expect(app.dialog.getByRole('alert')).toHaveText('请输入备注')
  await remark(app).fill('已退差价')
  await app.answer('确认')
  await expect(app.actions).toHaveCount(0)
  await back(app)
  await expect(card).not.toContainText(orderId)
  await app.openTab('首页')
  // The new figure must stand alone between non-digits: with 12 before, 11 matches but 111 does
  // not.
  await expect(count).toHaveText(new RegExp(`(^|\\D)${before - 1}(\\D|$)`))
})

test('of several complaints the first open one is suspended, and all open ones are rejected with a voucher', async ({
  app,
}) => {
  const open = await startAtOrders(app)
  const hasSeveral = (order: OrderRow) => order.complaintStatus === 'TODO' && !isUnread(order)
  const orderId = await open('complaintsOrder', hasSeveral)
  await expect(app.region('客诉消息1')).not.toContainText('客诉来源')
  await app.tap('暂时挂起')
  await app.answer('确认')
  await app.expectToast('操作成功！')
  await open('complaintsOrder', hasSeveral)
  await expect(app.region('客诉消息2')).toContainText('挂起备注')

  await app.tap('修正订单')
  await expect(app.dialog).toContainText('将要处理以下2笔客诉')
  // The complaint just suspended is 客诉2. It still counts as open, so it is listed together with
  // 客诉3, and the rejection below carries the ids ending in 02 and 03.
  await expect(app.dialog.getByRole('listitem').getByRole('heading')).toHaveText(['客诉2', '客诉3'])
  await app.answer('关闭')
  const sent = app.sentTo(/rejectComplaintByApp/)
  const reject = async () => {
    await app.tap('驳回客诉')
    await app.answer('确认')
    await expect(app.dialog).toContainText('请谨慎驳回客诉申请！')
  }
  // A picture is added and the dialog closed without sending. The second opening must start
  // without it, and the single key in the sent list shows that the dropped picture did not come
  // along.
  await reject()
  await addPicture(app)
  await app.answer('关闭')
  await reject()
  await expect(app.dialog.locator('.a-image')).toHaveCount(0)
  await addPicture(app)
  await remark(app).fill('视频可见取走')
  await expectHandy(app)
  await app.answer('确认')
  await app.expectToast('请先阅读并勾选风险告知后提交处理结果！')
  await app.dialog.getByRole('checkbox').click()
  await app.answer('确认')
  await app.expectToast('提交成功，平台审核中...')
  // The list must match in length too, so exactly one request went out: the attempt before the box
  // was ticked sent nothing.
  expect(sent).toMatchObject([
    {
      orderComplaintIdList: [`${orderId}02`, `${orderId}03`],
      orderComplaintAttatchmentKeyList: [expect.stringMatching(/^complaint\/.*jpg$/)],
    },
  ])
  await open('complaintsOrder', (order) => order.orderId === orderId)
  await expect(app.text(/客诉订单正在审核中/)).toBeVisible()
  await expect(app.actions).toHaveCount(0)
})

test('an anomaly is suspended, then closed as a whole', async ({ app }) => {
  const open = await startAtOrders(app)
  const orderId = await open('abnormalOrder', (order) => order.anomalyRecog === 'UNFRIENDLY')
  const again = () => open('abnormalOrder', (order) => order.orderId === orderId, { more: '&openPage=abnormal' })
  await app.tap('暂时挂起')
  await app.answer('确认')
  await app.expectToast('操作成功！')
  await again()
  await expect(app.button(/^购物前后重量差-\d+g$/)).toBeVisible()
  await expect(app.actions).toHaveText(['关闭订单', '修正订单'])
  await expectHandy(app)
  await app.tap('关闭订单')
  await app.answer('更多')
  // A second tap on a word takes it out again, so 未开门 cancels itself and only 长期不支付 with its comma
  // is left.
  for (const word of ['未开门', '长期不支付', '未开门']) await app.answer(word)
  await expect(remark(app)).toHaveValue('长期不支付,')
  await expectHandy(app)
  await app.answer('确认')
  // The tab bar shows that the closing has gone through; opening the order sooner could still find
  // it in its old state.
  await expect(app.tabBar).toBeVisible()
  await again()
  await expect(app.screen.locator('.status-header')).toContainText(/处理完成.*处理时间：\d/)
  expect(await cents(app, '应收金额')).toBe(0)
  await expect(app.infoRow('订单备注')).not.toContainText('长期不支付')
})
