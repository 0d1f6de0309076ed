/*
 * Takes strategies through their life: filtering, creating, editing, deleting entries, terminating
 * and deleting the strategy itself. Tests either start on the list or open a seeded strategy
 * directly, and then move between list, detail and form as a user would. Failures are placed on
 * single requests by routes that expire, so the same button or a retry succeeds afterwards.
 * Several checks return to the list to see that it shows the state left by the detail.
 */
import { expectHandy } from '../handy'
import { expect, test } from '../walk'
import {
  alerts,
  answerOnce,
  barcodeOf,
  ECHO,
  field,
  openStrategy,
  row,
  rows,
  STRATEGIES,
  seeded,
  showScope,
  TOP,
  turnTo,
} from './strategyWalk'

test('strategies are filtered by tag and sheet, and only one in sight is deleted', async ({ app, page }) => {
  await app.logIn(2, TOP)
  await app.go('运营策略')
  await expect(rows(app)).toHaveCount(5)
  await app.tap('生效中')
  // The two patterns are also a count: of the five strategies only two are in effect.
  await expect(rows(app)).toHaveText([/合作品牌陈列.*策略类型: 品牌预留.*生效中\s*长期/, /饮料限价/])
  await app.tap('筛选')
  await app.answer('已过期')
  await app.answer('品牌预留')
  await app.answer('确定')
  await expect(rows(app)).toHaveText([/零食节陈列/])
  await expect(app.button('已过期')).toHaveAttribute('aria-pressed', 'true')
  await app.tap('筛选')
  await app.answer('重置')

  await app.go('删除策略')
  await row(app, '鲜奶特价').getByRole('radio').click()
  // This search takes the chosen row out of sight. The choice has to be dropped with it, so
  // clearing the search brings the row back unchecked and deletion stays disabled.
  await app.search('陈列')
  await expect(rows(app)).toHaveCount(2)
  await app.tap('清除')
  await expect(row(app, '鲜奶特价').getByRole('radio')).not.toBeChecked()
  await expect(app.button('确认删除')).toBeDisabled()
  await page.goBack()
  await app.expectTitle('价格策略')

  await app.tap('删除策略')
  await row(app, '鲜奶特价').getByRole('radio').click()
  await app.tap('确认删除')
  await app.answer('确定')
  await app.expectToast('删除成功！')
  await expect(rows(app)).toHaveCount(4)
})

test('a new strategy is stored under a reserved id, with its period, and announced only then', async ({
  app,
  page,
}) => {
  await app.startOn(STRATEGIES, 2, TOP)
  const sent = app.sentTo(ECHO)
  // The first two attempts to reserve an id fail, which sets up the connection error further down.
  await page.route(/addBefore/, (route) => route.abort(), { times: 2 })
  await app.go('新增策略')
  await app.tap('确定')
  await expect(alerts(app)).toHaveText(['策略名称不能为空', '描述不能为空'])
  await field(app, '策略名称').fill('新年限价')
  await field(app, '描述').fill('明年的售价')
  await app.tap('品牌预留')
  await expectHandy(app)
  await app.dialog.getByRole('option', { name: /价格策略\s*统一管理/ }).click()

  await app.radio('自定义时间').click()
  // A custom period cannot be confirmed before its times are set, and closing the sheet falls back
  // to the long-term choice instead of leaving the period half chosen.
  await expect(app.dialog.getByRole('button', { name: '确定' })).toBeDisabled()
  await app.answer('关闭')
  await expect(app.screen.getByRole('radio', { name: '长期' })).toBeChecked()
  await app.radio('自定义时间').click()
  // Two years ahead keeps the period in the future whenever the test runs, so the new strategy
  // must show as not yet in effect.
  const year = new Date().getFullYear() + 2
  await app.dialog.getByRole('button', { name: /^结束时间/ }).click()
  await turnTo(app, `${year}年`)
  await turnTo(app, '18时')
  await turnTo(app, '30分')
  await app.dialog.getByRole('button', { name: /^开始时间/ }).click()
  await turnTo(app, `${year}年`)
  // Both ends fall on the same day, so a start at 19:05 lies after the end at 18:30 and is
  // refused; turning only the hour to 08 makes the range valid.
  await turnTo(app, '19时')
  await turnTo(app, '05分')
  await expectHandy(app)
  await app.answer('确定')
  await app.expectToast('时间范围不正确！')
  await turnTo(app, '08时')
  await app.answer('确定')
  // The wheels set hours and minutes only: the start gets second 00 and the end second 59, so the
  // last minute counts in full.
  await expect(app.button(/08:05:00/)).toHaveText(`${year}.01.01 08:05:00~${year}.01.01 18:30:59`)
  await expectHandy(app)

  await app.tap('确定')
  await app.expectToast('后端接口连接异常')
  // As long as no id could be reserved, nothing may have gone out to ECHO.
  expect(sent).toEqual([])
  // A reply with code 201 counts as a refusal: its message is shown and the form stays, so the
  // next tap can send it again.
  await answerOnce(app, ECHO, { code: 201, message: '未保存' })
  await app.tap('确定')
  await app.expectToast('未保存')
  await app.tap('确定')
  await app.expectToast('新增成功')
  await app.expectTitle('策略详情')
  await expect(app.screen).toContainText(`未生效${year}-01-01 08:05:00 - ${year}-01-01 18:30:59`)
  await expect(app.button('删除条目')).toBeDisabled()

  await app.go('编辑', '编辑策略')
  await field(app, '策略名称').fill('全年限价')
  // Dropping the future period puts the strategy into effect at once, as the status after saving
  // shows.
  await app.radio('长期').click()
  await app.tap('确定')
  await app.expectToast('编辑成功')
  await expect(app.screen).toContainText(/全年限价.*生效中\s*长期/)
  await page.goBack()
  await expect(rows(app).first()).toContainText(/全年限价.*策略类型: 价格策略/)
})

test('a custom period without its times is not saved', async ({ app }) => {
  // The period is custom but has no start or end. Name and description are filled in, so the
  // missing period is the only alert.
  const data = { skuPolicyId: 1, policyName: '旧策略', remark: '旧', status: 'POLICY_NOW', timeType: 'CUSTOM_TIME' }
  await app.page.route(/getDetailById/, (route) => route.fulfill({ json: { code: 200, data } }))
  await openStrategy(app, seeded.brands)
  await app.go('编辑', '编辑策略')
  await app.tap('确定')
  await expect(alerts(app)).toHaveText(['时效期限不能为空'])
})

test('a record that cannot be read again after an edit is not echoed, and a late lock check opens nothing', async ({
  app,
  page,
}) => {
  await openStrategy(app, seeded.prices)
  await app.go('编辑', '编辑策略')
  await field(app, '策略名称').fill('全年限价')
  // Set only after the form has loaded, so that the one failure hits the re-reading that follows
  // the save.
  await page.route(/getDetailById/, (route) => route.abort(), { times: 1 })
  await app.go('确定', '策略详情')
  await expect(app.button('重试')).toBeVisible()
  // Without a freshly read record the detail offers only the retry, and no action that would work
  // on old data.
  await expect(app.button(/条目|终止策略/)).toBeHidden()
  await app.tap('重试')
  await expect(app.text('全年限价')).toBeVisible()

  // The lock check is held back while the user leaves the detail, so its answer arrives on another
  // screen.
  const release = await app.hold(/isMutex/, () => app.tap('手动新增条目'))
  await page.goBack()
  await app.expectTitle('运营策略')
  // The wait must begin before the release, or the response could pass before anyone listens for
  // it.
  const answered = page.waitForResponse(/isMutex/)
  release()
  await answered
  // This button belongs to the list; reaching it shows that the late answer has not opened the
  // entry form.
  await app.go('删除策略')
})

test('an editor is warned of a colleague, pages through the entries, and terminates', async ({ app, page }) => {
  await openStrategy(app, seeded.heldByColleague)
  await expect(rows(app)).toHaveCount(20)
  // The reply is prepared before the scroll, which asks for the second page. The failed page can
  // be retried and brings the 20 rows to 25.
  await answerOnce(app, /policySku\/page/, { code: 500, message: '系统繁忙' })
  await rows(app).last().scrollIntoViewIfNeeded()
  await app.tap('加载失败，点击重试')
  await expect(rows(app)).toHaveCount(25)

  await app.tap('删除条目')
  await expect(app.dialog).toContainText('用户15000000001正在编辑，同时编辑可能会导致数据覆盖，是否继续？')
  await app.answer('取消')
  await app.expectTitle('策略详情')
  await app.tap('删除条目')
  await app.answer('确定')
  // All 25 are ticked before the search, which leaves one row in sight. Clicking that row unticks
  // it, and the 24 others stay chosen although hidden.
  await app.tick('全选')
  await app.search('可乐')
  await expect(rows(app)).toHaveCount(1)
  await row(app, barcodeOf('可乐')).click()
  await expect(app.text('已选24项')).toBeVisible()
  await app.tap('确认删除')
  await app.answer('确定')
  await app.expectToast('删除成功')
  await app.tap('清除')
  // 25 entries less the 24 chosen leaves the one that was unticked, which shows that deletion
  // covered the hidden rows too.
  await expect(rows(app)).toHaveCount(1)

  await app.tap('终止策略')
  await app.answer('确定')
  await app.expectTitle('运营策略')
  await expect(row(app, '下月全场限价')).toContainText('已终止')
  await app.go(/^下月全场限价/, '策略详情')
  await expect(rows(app)).toHaveCount(1)
  await expect(app.button(/^编辑|终止策略/)).toBeHidden()
  // A terminated strategy can still be opened and read, but its entries and its scope can no
  // longer be changed.
  for (const name of ['删除条目', '手动新增条目']) await expect(app.button(name)).toBeDisabled()
  await showScope(app, '货柜')
  await expect(app.button('编辑应用货柜')).toBeDisabled()
  await page.goBack()
  await app.expectTitle('运营策略')
})
