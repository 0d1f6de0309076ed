/*
 * Checks which filters the order list takes over when it is opened from elsewhere: from a figure
 * on the home tab, from a cabinet, from a stored notice or after a change of organization.
 * Requests for list pages are recorded, so the tests see both the filters that were sent and how
 * often the list was asked. Filters chosen by hand survive a change of tab, but a new hand-over
 * replaces them.
 */
import * as cabinets from '../cabinets/cabinetWalk'
import { expect, test } from '../walk'
import { box, cards, choose, expectAll, expectTotal, openOrders, PAGES, REGULAR } from './orderListWalk'

// The figure's name can differ from its list's: 未购物订单 opens 销售订单. The tags are the filters that
// must be pressed on arrival, and the last entry is one to add by hand.
for (const { figure, list, tags, other } of [
  { figure: '客诉订单', list: '客诉订单', tags: ['待处理', '处理中'], other: '处理完成' },
  { figure: '异常订单', list: '异常订单', tags: ['待处理', '处理中'], other: '最近7天' },
  { figure: '未支付订单', list: '未支付订单', tags: [], other: '支付失败' },
  { figure: '未购物订单', list: '销售订单', tags: ['今日'], other: '最近7天' },
]) {
  test(`the home tab's "${figure}" opens just the orders that it counts, once`, async ({ app }) => {
    await app.logIn(2, '云栖智售总部')
    const cell = app.screen.getByRole('region', { name: '订单数据' }).getByRole('button', { name: figure })
    await expect(cell.getByRole('strong')).toHaveText(/^\d+$/)
    const count = await cell.getByRole('strong').innerText()
    const calls = app.sentTo(PAGES)

    await cell.click()
    await expect(app.panel).toHaveAccessibleName(list)
    await expectTotal(app, count)
    expect(calls).toHaveLength(1)

    await app.tap('筛选')
    await app.field('所属商户').fill('滨江')
    await app.screen.getByRole('option').click()
    for (const option of [other, '确定']) await app.answer(option)
    await expectAll(app, 'QM1220')
    await app.openTab('首页')
    await app.openTab('订单')
    await expectAll(app, 'QM1220')

    await app.openTab('首页')
    await cell.click()
    // The three requests are the first opening, the filter by hand and the second opening; going
    // to the home tab and back asked for nothing. The third equals the first, so the merchant and
    // the added filter are gone.
    await expect.poll(() => calls).toHaveLength(3)
    expect(calls[2]).toEqual(calls[0])
    await expectTotal(app, count)
    await expect(app.pressed(app.panel)).toHaveText(tags)
  })
}

test('"货柜订单" searches the cabinet once; another organization starts afresh', async ({ app }) => {
  await openOrders(app, '销售订单', 2, '滨江鲜食')
  // These filters are set to be overridden: the cabinet's hand-over must drop 未开门, which the empty
  // closeList below shows.
  await choose(app, '最近7天', '未开门')
  await app.tab('异常订单').click()
  await expect(cards(app).first()).toBeVisible()
  await app.openTab('货柜')
  await cabinets.search(app, 'QM1220002')
  await cabinets.card(app, 'QM1220002').click()
  // Recording starts after the search among the cabinets, so the single entry comes from 货柜订单
  // alone.
  const calls = app.sentTo(PAGES)
  await app.tap('货柜订单')
  await expect(box(app)).toHaveValue('QM1220002')
  await expectAll(app, 'QM1220002')
  await expect(app.pressed(app.panel)).toHaveText(['最近7天'])
  expect(calls).toMatchObject([{ closeList: [] }])

  await app.tap('清除')
  await app.openTab('首页')
  await app.openTab('订单')
  await expect(cards(app).first()).toContainText('QM1220001')
  await expect(box(app)).toHaveValue('')

  await app.openTab('首页')
  await app.text('滨江鲜食').click()
  await app
    .button(/青禾校园店$/)
    .last()
    .click()
  await app.openTab('订单')
  await expect(app.panel).toHaveAccessibleName('客诉订单')
  await app.tab('销售订单').click()
  await expectAll(app, 'QM0710')
  await app.tap('筛选')
  // The new organization's list is back at 今日, although 最近7天 was chosen before.
  await expect(app.pressed(app.dialog)).toHaveText(['今日'])
  await expect(app.dialog.getByText('Kelvara微信')).toBeVisible()
  await expect(app.field('所属商户')).toBeHidden()
})

test("a notice's filters hold for its list only, and don't come back with a change of tab", async ({ app, page }) => {
  await app.logIn(1)
  const notice = {
    orderFrom: 'message',
    orderTabType: 'saleOrder',
    searchValue: REGULAR,
    checkedCloseList: ['NO_SHOPPING'],
  }
  // The notice is put into the storage and the page loaded anew, so the app starts with the record
  // already there.
  await page.evaluate((record) => localStorage.setItem('orderConfigInfo', JSON.stringify(record)), notice)
  await page.reload()
  await app.openTab('订单')
  await expect(box(app)).toHaveValue(REGULAR)
  await expectTotal(app, 12)
  await expectAll(app, '未购物')

  await app.tap('清除')
  await app.tab('客诉订单').click()
  await expect(box(app)).toHaveValue('')
  await app.tab('销售订单').click()
  await app.openTab('首页')
  await app.openTab('订单')
  // With the notice's filters gone the list counts 3 orders; 12 would mean that they had come back
  // with the tab.
  await expectTotal(app, 3)
})
