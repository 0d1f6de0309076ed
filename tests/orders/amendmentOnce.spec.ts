// However bad the line, and whoever else is at it, an amendment is booked once.
import type { Request } from '@playwright/test'
import { App, expect, test } from '../walk'
import {
  AMENDMENT,
  AT_WEIGHING_CABINET,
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

// Each hold keeps one stage of the amendment waiting, so that the fidgeting falls into the check,
// the booking and the read that follows it. The number of booked bodies has to stay at 1 through
// all three.
test('taps, the back key and a switch of apps on a slow line make one amendment', async ({ app, page }) => {
  const open = await startAtOrders(app)
  await becomeManager(app)
  await open('saleOrder', AT_WEIGHING_CABINET)
  await beginAmending(app)
  await removeUnknown(app)
  await app.field('请输入备注').fill('看过视频')
  await lineOf(app, 0).tap('退差价')
  const bodies = app.sentTo(AMENDMENT)
  // The holds must be in place before the first tap on 确定, or a quick reply could pass before the
  // page is disturbed.
  const [releaseCheck, releaseAmendment, releaseOffer] = [
    await app.hold(/preCheck/),
    await app.hold(AMENDMENT),
    await app.hold(/getNoLine/),
  ]
  // As on iOS, these taps leave the focus in the field.
  const tapAgain = () => app.button(/确定/).last().dispatchEvent('click')
  // One tap comes before the switch of apps and one after it, so both the waiting page and the
  // page just returned to are tried.
  async function fidget() {
    await tapAgain()
    await app.leaveAndReturn()
    await tapAgain()
  }
  await lineOf(app, 0).field.fill('2')
  await fidget()
  releaseCheck()
  await app.dialog.getByRole('button', { name: '确定' }).dblclick()
  await expect.poll(() => bodies.length).toBe(1)
  await fidget()
  // The amendment is still held, so the back key must leave the form where it is; the title below
  // proves that.
  await page.goBack()
  await tapAgain()
  await app.expectTitle('修正订单')
  releaseAmendment()
  await app.expectToast('修正成功')
  await tapAgain()
  await page.goBack()
  releaseOffer()
  await expectDetail(app, 2400)
  expect(bodies).toHaveLength(1)
})

test('of two people who amend an order at once, the second is led to what the first has changed', async ({
  app,
  page,
}) => {
  const open = await startAtOrders(app)
  await open('unPayedOrder', ofPhone('13900050568'))
  const due = await cents(app, '应收金额')
  const colleague = new App(await page.context().newPage())
  await colleague.page.goto(page.url())
  // Only this page's requests are gathered, not the colleague's, so the empty list at the end
  // means that the outdated amendment was never sent.
  const bodies = app.sentTo(AMENDMENT)
  // Both get as far as the last question before either answers, so both amendments start from the
  // same state of the order.
  for (const each of [app, colleague]) {
    await beginAmending(each)
    await lineOf(each, 0).tap('增加')
    await submit(each)
    await expect(each.dialog).toContainText('该订单将终止合约')
  }
  await colleague.answer('确定')
  await colleague.expectTitle('订单详情')
  await expect.poll(() => cents(colleague, '应收金额')).toBeGreaterThan(due)

  await app.answer('确定')
  await app.expectToast('订单已变更，请核实')
  await expectDetail(app, await cents(colleague, '应收金额'))
  expect(bodies).toEqual([])
})

test('after a lost reply the detail shows what was booked, and nothing can be sent again', async ({ app, page }) => {
  await startAmending(app)
  // The fetch lets the server book the amendment and the abort then drops the reply, so the page
  // sees a failure although the booking stands.
  await page.route(AMENDMENT, async (route) => {
    await route.fetch()
    await route.abort()
  })
  await removeUnknown(app)
  await lineOf(app, 0).tap('增加')
  await submit(app)
  await expect(app.dialog).toContainText('操作结果未知，请核实后再试')
  await app.answer('确定')
  await expectDetail(app, 3100)
})

for (const layout of ['orderDetail', 'oldOrderDetail'])
  test(`${layout}: edits outlive an amendment that got lost, and are not sent again once it is booked late`, async ({
    app,
    page,
  }) => {
    const open = await startAtOrders(app)
    await open('saleOrder', COMPLAINING, { layout })
    await beginAmending(app)
    const lost: Request[] = []
    // The server never gets these requests: the 504 is made up here, and the request is kept for a
    // replay.
    await page.route(AMENDMENT, (route) => {
      lost.push(route.request())
      return route.fulfill({ status: 504 })
    })
    await removeUnknown(app)
    await lineOf(app, 0).tap('增加')
    for (const tries of [1, 2]) {
      await submit(app)
      await expect(app.dialog).toContainText('操作结果未知，请核实后再试')
      await app.answer('确定')
      await lineOf(app, 0).expectText(/补.*1 ?件/)
      expect(lost).toHaveLength(tries)
    }

    // Requests made through page.request pass by page.route, so the server books the first try now
    // and the list stays at 2. The next 确定 has to notice the changed order without adding a third.
    await page.request.fetch(lost[0] as Request)
    await app.tap('确定')
    await app.expectToast('订单已变更，请核实')
    await expectDetail(app, 3100)
    expect(lost).toHaveLength(2)
  })
