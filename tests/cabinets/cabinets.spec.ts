/*
 * Walks the cabinet list and checks which cards and which total appear after a change of tab, a
 * search, a choice in the filter sheet or a jump from the home tab. Cards arrive ten to a page as
 * the list is scrolled, so the total line tells how large a result is and the cards tell what is
 * in it. Tab, keyword, merchant, line group and sheet choices combine into one query, and the
 * tests undo them one at a time to see which of them survive.
 */
import { type App, expect, test } from '../walk'
import { card, cards, keyword, openCabinets, search } from './cabinetWalk'

const LIST = '**/companyMachine/page?*'
/**
 * The locator accepts any number, so the assertion keeps waiting while an earlier total is still
 * shown, and a failure names the total that was found.
 */
const expectTotal = (app: App, total: number) => expect(app.panel.getByText(/^共\d+项$/)).toHaveText(`共${total}项`)
/**
 * Jumps to the end as it is now. If the list grows afterwards, it has to be called again.
 */
const scrollToEnd = (app: App) =>
  app.panel.locator('.qmv-scroll-view').evaluate((list) => list.scrollTo(0, list.scrollHeight))

async function pick(app: App, field: string, option: string) {
  await app.panel.getByPlaceholder(field).click()
  await app.screen.getByRole('option', { name: option }).click()
}

test('an organization looks through its cabinets by status', async ({ app, page }) => {
  await openCabinets(app, 2, '云栖智售总部')
  await expect(app.screen.getByRole('tab')).toHaveText(['全部', '正常', '异常', '断电', '未分配'])
  await expectTotal(app, 216)
  await expect(card(app, 'QM1211001')).toContainText(/通电.*启用中.*1门：\s*视觉柜·支付宝刷脸\s*在售\s*正常\s*2门：/)

  // One scroll reaches only the end of what has been loaded, so scrolling is repeated. The 200 ms
  // limit keeps a fruitless look short.
  await expect(async () => {
    await scrollToEnd(app)
    await expect(card(app, 'QM1211020')).toBeAttached({ timeout: 200 })
  }).toPass()

  for (const [name, text] of [
    ['正常', /QM1211001/],
    ['异常', /QM1211004.*主摄异常/],
    ['断电', /断电.*QM1211005/],
    ['未分配', /QM1200001.*未投放/],
  ] as const) {
    await app.tab(name).click()
    await expect(cards(app).first()).toContainText(text)
  }
  // The loop ended on 未分配, so it is on that tab that the merchant field must be absent.
  await expect(app.panel.getByPlaceholder('所属商户')).toHaveCount(0)

  await app.tap('不再提醒')
  await app.tab('全部').click()
  // There is no scrolling this time: the card far down must still be there from the first visit to
  // this tab.
  await expect(card(app, 'QM1211020')).toBeAttached()
  await expect(app.button('不再提醒')).toBeHidden()
  await page.reload()
  await expectTotal(app, 216)
  await expect(app.button('不再提醒')).toBeHidden()

  expect(await app.pullAndRead()).toContain('刷新成功')
})

test('a search among the cabinets that are not activated stays among them, and they explain themselves', async ({
  app,
}) => {
  await openCabinets(app, 1)
  await expect(app.screen.getByRole('tab').last()).toHaveText('未激活')
  await app.tab('未激活').click()
  await app.tap('筛选')
  await app.answer('单门柜')
  await app.answer('搜索')
  await expectTotal(app, 1)

  await card(app, 'QM2000008').click()
  await expect(app.dialog).toContainText('货柜未激活。')
  await app.answer('去激活')
  await expect(app.tabBar.getByRole('button', { name: '首页' })).toHaveAttribute('aria-current', 'page')
})

test('a cabinet is found by name, by its scanned code and by line group', async ({ app }) => {
  await openCabinets(app, 1)
  await search(app, '四门组合柜')
  await expect(cards(app)).toHaveText([/QM2000007/])
  // & and # would split or cut a query string if the keyword went into it unescaped.
  await search(app, '没有&这个#')
  await expect(app.panel.getByText('暂无数据')).toBeVisible()
  await expect(app.button('滞销货柜列表')).toBeHidden()

  await app.tap('扫码')
  await app.scan('https://qr.quellmark.example/little/v1/R2000003')
  // The last part of the scanned path becomes the keyword, and the search runs without a tap on
  // its button.
  await expect(keyword(app)).toHaveValue('R2000003')
  await expect(cards(app)).toHaveText([/QM2000003/])

  await pick(app, '线路分组', '夜间补货线')
  await search(app, '')
  await expectTotal(app, 5)
})

test('merchant, status and door type narrow the list until they are taken back', async ({ app }) => {
  await openCabinets(app, 2, '云栖智售总部')
  await pick(app, '所属商户', '滨江鲜食')
  await app.tap('搜索')
  await expectTotal(app, 84)

  await app.tap('筛选')
  await app.answer('停售')
  await app.answer('三门柜')
  await app.answer('搜索')
  await expect(cards(app)).toHaveText([/QM1220003/])

  await app.tap('筛选')
  // Resetting and then closing must change nothing: the reopened sheet still shows both choices
  // pressed. Only a reset followed by 搜索 counts, and it leaves the merchant alone, hence 84 and
  // not 216.
  await app.answer('重置')
  await app.answer('关闭')
  await app.tap('筛选')
  await expect(app.dialog.getByRole('button', { pressed: true })).toHaveText(['停售', '三门柜'])
  await app.answer('重置')
  await app.answer('搜索')
  await expectTotal(app, 84)

  await app.panel.getByPlaceholder('所属商户').fill('')
  await app.tap('搜索')
  await expectTotal(app, 216)
})

test('further pages continue the search, not what has been typed since', async ({ app, page }) => {
  await openCabinets(app, 1)
  await expectTotal(app, 30)
  await keyword(app).fill('四门')
  // The wait starts before the scroll, or the request could be gone before anyone listens.
  // Comparing the whole query proves that the unsent 四门 is not in it.
  const nextPage = page.waitForRequest(LIST)
  await scrollToEnd(app)
  expect(new URL((await nextPage).url()).search).toBe('?pageNum=2&pageSize=10')
})

test('without its dictionary the abnormal list fails rather than list sound cabinets', async ({ app, page }) => {
  await page.route('**/dict/data/mulitType', (route) => route.fulfill({ json: { code: 200, data: {} } }))
  await openCabinets(app, 1)
  await app.tab('异常').click()
  await expect(app.panel.getByText('加载失败')).toBeVisible()
  // With the route lifted, the retry succeeds only if it asks for the dictionary again.
  await page.unrouteAll()
  await app.tap('重试')
  await expect(cards(app).first()).toContainText('QM2000004')
})

for (const [who, digit, organization] of [
  ['a merchant', 1, undefined],
  ['an organization', 2, '云栖智售总部'],
] as const) {
  test(`each cabinet count on the home tab of ${who} opens that many cabinets, with one call`, async ({
    app,
    page,
  }) => {
    let firstPages = 0
    // The & after the 1 keeps pageNum=10 from being counted as a first page.
    page.on('request', (request) => request.url().includes('/companyMachine/page?pageNum=1&') && firstPages++)
    await app.logIn(digit, organization)
    const counts = app.screen.getByRole('region', { name: '货柜数据' }).getByRole('button', { name: /\d/ })
    await expect(counts).toHaveCount(10)

    for (const [index, text] of (await counts.allTextContents()).entries()) {
      await counts.nth(index).click()
      await expectTotal(app, Number(text.match(/\d+/)))
      // The first count must have caused one request in all, the tenth ten. A list that loaded
      // once on opening and again for the filter would be ahead.
      expect(firstPages, text).toBe(index + 1)
      await app.openTab('首页')
    }
  })
}

test("home's filter replaces an earlier search, shows in the sheet, and is applied once", async ({ app }) => {
  await openCabinets(app, 1)
  await app.tab('断电').click()
  await search(app, 'QM2000008')
  await expectTotal(app, 1)
  await app.openTab('首页')
  await app.tap(/^断电货柜/)
  await expect(keyword(app)).toHaveValue('')
  await expectTotal(app, 3)
  await app.tap('筛选')
  await expect(app.dialog.getByRole('button', { pressed: true })).toHaveText(['在售', '停售', '返厂', '锁定中'])
  await app.answer('重置')
  await app.answer('搜索')
  await expectTotal(app, 4)

  // Coming back through the tab bar must not apply home's filter again, which would bring the
  // total from 4 back to 3.
  await app.openTab('首页')
  await app.openTab('货柜')
  await expectTotal(app, 4)
  await app.tab('全部').click()
  await expectTotal(app, 30)
})
