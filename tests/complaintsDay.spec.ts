// From a consumer's complaint to the bill, through the screens alone. Each tab is looked at before the refund too, and never pulled.
import type { Locator } from '@playwright/test'
import { backToTabs, keepWithinOneDay } from './dayWalk'
import { yuanIn } from './finance/financeWalk'
import { handle } from './messages/messageWalk'
import { beginAmending, lineOf, submit } from './orders/amendWalk'
import { cents } from './orders/orderWalk'
import { type App, expect, test } from './walk'

// A test begun at 23:58 first waits about 121 seconds, and its time limit grows from 240 to about
// 361 seconds to make up for it.
test.beforeEach(keepWithinOneDay)

const AMOUNT = /\d\.\d\d/

async function centsIn(place: Locator) {
  // The text is read once, so the amount must have been rendered before. Rounding is needed
  // because 100 * 0.29 gives 28.999999999999996, and whole cents let the later sums be compared
  // exactly.
  await expect(place).toContainText(AMOUNT)
  return Math.round(100 * yuanIn((await place.textContent()) ?? ''))
}

async function countIn(place: Locator) {
  await expect(place).toContainText(/\d/)
  // Takes the first run of digits, read once. After the refund the callers poll, since an old
  // number would satisfy the check above too.
  return Number(/\d+/.exec((await place.textContent()) ?? ''))
}

async function openComplaint(app: App) {
  await app.openTab('首页')
  await app.go(/消息$/, '消息列表')
  await app.screen.getByRole('tab', { name: /^普通告警/ }).click()
  await handle(app, '新的客诉订单')
  await app.expectTitle('订单详情')
}

/** Starts and ends on the home tab. */
async function readFinances(app: App) {
  await app.go('财务管理')
  const balance = await centsIn(app.region('账户余额'))
  // The link and the title of its page are written with different characters, 账 and 帐, so the
  // title is passed separately.
  await app.go('财务账单', '财务帐单')
  await app.go(/未出账/, '账单明细')
  const [paid, refunded, feeBack] = [
    await centsIn(app.infoRow('订单支付')),
    await centsIn(app.infoRow('订单退款')),
    await centsIn(app.infoRow('移动支付通道费（退费）')),
  ]
  await backToTabs(app, '财务帐单', '财务管理')
  return { balance, paid, refunded, feeBack }
}

test('a complaint arrives as a message, its order is amended, and list, statistics and bill show the refund', async ({
  app,
}) => {
  // Locators are looked up anew at each use, so these serve on whichever tab is open, before the
  // refund and after it.
  const homeSales = app.button(/^今日销售额/)
  const openComplaints = app.button(/^客诉订单/)
  const todo = app.screen.getByText(/笔客诉订单待处理/)
  const sales = app.screen.locator('dl', { hasText: '总销售额' })
  const listed = app.panel.getByRole('article')

  const order = await test.step('the message leads to an order whose consumer was charged too much', async () => {
    await app.logInByHand(4)
    await expect(app.dialog.getByRole('listitem')).toHaveCount(5)
    await expect(app.text('系统公告')).toBeVisible()
    // The notices shown at login have to be closed before the tabs can be used.
    await app.answer('关闭')
    await openComplaint(app)
    await expect(app.region('客诉消息1')).toContainText(/待处理.*多扣款/)
    const id = (await app.text(/^订单编号: /).innerText()).replace(/\D/g, '')
    const paid = await centsIn(app.infoRow('实收金额'))
    await backToTabs(app, '消息列表')
    return { id, paid }
  })

  const before = await test.step('the merchant sees how the day stands', async () => {
    await app.openTab('订单')
    await app.search(order.id)
    // The one-element array also demands that the search leaves exactly one order. Both tabs keep
    // this search, and the step after the refund relies on that.
    await expect(listed).toHaveText([/待处理/])
    await app.tab('销售订单').click()
    await app.search(order.id)
    await expect(listed).toHaveText([/客诉/])
    expect(await centsIn(listed.getByText('实收').locator('..'))).toBe(order.paid)

    await app.openTab('数据')
    const sold = await centsIn(sales)
    await app.openTab('首页')
    expect(await centsIn(homeSales)).toBe(sold)
    return { sold, open: await countIn(openComplaints), todo: await countIn(todo), ...(await readFinances(app)) }
  })

  const refund = await test.step('one piece is taken back, which settles the complaint', async () => {
    await openComplaint(app)
    await beginAmending(app)
    // The parent of the /件 label holds the price of one piece. It is read before the piece is
    // taken away, and all later differences are built on it.
    const price = await centsIn(lineOf(app, 0).row.getByText('/件').locator('..'))
    await lineOf(app, 0).tap('减少')
    await expect(app.infoRow('合计应退款')).toContainText(`¥${(price / 100).toFixed(2)}`)
    await submit(app)
    await app.expectTitle('订单详情')
    await expect.poll(() => cents(app, '实收金额')).toBe(order.paid - price)
    await expect(app.screen).toContainText('修改识别订单')
    await backToTabs(app, '消息列表')
    return price
  })

  await test.step('the home tab counts less money and one complaint less', async () => {
    // The tab may still show the earlier figure when it comes into view, so the new one is polled
    // for.
    await expect.poll(() => centsIn(homeSales)).toBe(before.sold - refund)
    await expect.poll(() => countIn(openComplaints)).toBe(before.open - 1)
    await expect.poll(() => countIn(todo)).toBe(before.todo - 1)
  })

  await test.step('both lists show the order as it is now', async () => {
    await app.openTab('订单')
    // The order tab reopens on the sales list, where it was left, with the order's number still
    // searched for.
    await expect.poll(() => centsIn(listed.getByText('实收').locator('..'))).toBe(order.paid - refund)
    await expect(listed).not.toContainText('客诉')
    await app.tab('客诉订单').click()
    await expect(listed).toHaveText([/处理完成/])
  })

  await test.step('the statistics have sold less', async () => {
    await app.openTab('数据')
    await expect.poll(() => centsIn(sales)).toBe(before.sold - refund)
  })

  await test.step("today's bill has the refund, and the channel's 0.6% of it comes back", async () => {
    // The fee is rounded to whole cents: a refund of 350 gives 2.1, so 2 comes back and the
    // balance falls by 348.
    const feeBack = Math.round(refund * 0.006)
    await app.openTab('首页')
    expect(await readFinances(app)).toEqual({
      balance: before.balance - refund + feeBack,
      paid: before.paid,
      refunded: before.refunded + refund,
      feeBack: before.feeBack + feeBack,
    })
  })
})
