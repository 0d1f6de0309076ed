import { type App, expect, test } from '../walk'
import { answer, cell, overhear, tip, visit } from './homeWalk'

const bell = (app: App) => cell(app, '消息')

test('the sheet gathers all that waits, and each entry leads on', async ({ app, page }) => {
  await app.logIn(4)
  await expect(app.dialog.getByRole('heading', { level: 2 })).toHaveText(['系统公告', '待办事项通知'])
  await expect(app.dialog.getByRole('article').getByRole('strong')).toHaveText('本周日 02:00 至 04:00')
  // An array asks for exactly five tips in this order, each containing its text.
  await expect(app.dialog.getByRole('listitem')).toContainText([
    '当前费用待支付326.50元，请尽快支付，以免影响使用，逾期可能导致货柜无法正常使用',
    '储值账户可用余额36.80元，已低于预警额度，请尽快前往网页版续费以免影响使用 网页版：资金 - 储值概览 - 充值',
    '请尽快完成签约。支付配置名称：微信收款等2个店铺简称：万家优选等2个',
    '您存在待处理的工单。超时不退件、不支付系统将自动锁柜影响您的售卖；超时不验收、不重提系统将自动验收、关闭工单',
    '您当前未设置支付配置，请及时设置以免影响售卖；若您需要开通收直支付能力，请至我的-商户进件管理中上传对应资料；如有其他疑问也可以直接联系售后沟通',
  ])

  const heading = (name: string) => app.dialog.getByRole('heading', { name, exact: true })
  // Scrolling to the last tip takes the notices out of view, while the heading of the to-dos has
  // to stay in view above its long list.
  await tip(app, '添加支付配置提示').scrollIntoViewIfNeeded()
  await expect(heading('待办事项通知')).toBeInViewport()
  await expect(heading('系统公告')).not.toBeInViewport()

  await expect(bell(app)).toHaveText(/^\d/)
  const unread = Number.parseInt(await bell(app).innerText(), 10)
  // On a poor line the bell is counted anew while the notice lies over it, and hears of it later.
  const detail = app.dialog.getByRole('article').getByRole('button', { name: '查看详情' })
  // Marking as read is held first, and its release is the action that sets off the new count,
  // which is held in turn. The user is thus back on the home tab before the count arrives.
  const markRead = await app.hold('**/addReadHis/*', () => detail.click())
  await app.expectTitle('消息详情')
  const tellCount = await app.hold('**/getNoticeMessageCount', markRead)
  await visit(app, '消息详情', 'notifyPushType=SYSTEM_NOTICE')
  tellCount()
  // The \D ends the number: with 12 unread it asks for 11 and would not accept 110.
  await expect(bell(app)).toHaveText(new RegExp(`^${unread - 1}\\D`))
  await app.answer('立即查看')
  await visit(app, '服务商进件')
  await tip(app, '添加支付配置提示').getByText('去开通').click()

  // The check that this return starts is answered only after the sheet has been closed.
  const release = await app.hold('**/capitalRisk/query')
  await visit(app, '服务商进件')
  await tip(app, '费用欠费告警').getByText('去支付').click()
  await app.expectTitle('费用支付')
  // Once the late reply is in, the sheet must still be closed on return, although the check was
  // started before the tap on 去支付.
  const late = page.waitForEvent('requestfinished', (request) => request.url().endsWith('capitalRisk/query'))
  release()
  await late
  await visit(app, '费用支付')
  await expect(app.dialog).toBeHidden()

  // After a restart the tips are back, but not the notice that has been shown.
  await page.reload()
  // The first heading is that of the group and the other five are its tips; 系统公告 is missing from
  // the exact list.
  await expect(app.dialog.getByRole('heading')).toHaveText([
    '待办事项通知',
    '费用欠费告警',
    '储值账户余额告警',
    '进件审核通过',
    '工单待处理提醒',
    '添加支付配置提示',
  ])
  await tip(app, '工单待处理提醒').getByText('查看详情').click()
  await visit(app, '售后工单')
  await expect(app.dialog).toBeHidden()
})

test('a rejected transfer stands in place of the overdue fees, and comes back after the background', async ({
  app,
}) => {
  await app.logIn(9)
  // The list is exact, so 费用欠费告警 may not stand beside the rejected transfer.
  await expect(app.dialog.getByRole('heading')).toHaveText(['待办事项通知', '费用支付未通过提醒'])
  await expect(app.dialog).toContainText('您提交的银行转账未通过审核，请前往费用详情进行处理！')
  await app.answer('去处理')
  await visit(app, '费用支付')
  await expect(app.dialog).toBeHidden()
  await app.leaveAndReturn()
  await expect(tip(app, '费用支付未通过提醒')).toBeVisible()
})

test('a forced change of password lies above a sheet that comes later', async ({ app, page }) => {
  await app.logIn(1)
  // Waits until the home tab has its data before the replies are changed for the return.
  await expect(cell(app, '货柜总数')).toHaveText(/\d/)
  await answer(page, 'getPasswordSecurity', { popPasswordModified: true, passwordModified: false })
  await answer(page, 'workerOrderNew/notify', true)
  const release = await app.hold('**/workerOrderNew/notify')
  // Moves the clock on by 86,400,000 ms, one day, before the app comes back.
  await page.clock.setFixedTime(Date.now() + 86_400_000)
  await app.leaveAndReturn()
  const forced = app.screen.getByRole('dialog').filter({ hasText: '修改密码提示' })
  await expect(forced).toBeVisible()
  // Released only when the forced dialog is up, so the sheet is the later of the two. Playwright
  // does not click a covered button, so the click on 去修改 succeeds only if the dialog lies on top.
  release()
  await expect(app.text('工单待处理提醒')).toBeVisible()
  await forced.getByRole('button', { name: '去修改' }).click()
  await app.expectTitle('修改密码')
})

test('badges and to-dos count what waits, and the banner leads to its page and back', async ({ app, page }) => {
  await app.logIn(4)
  await expect(app.dialog.getByRole('listitem')).toHaveCount(5)
  await expect(app.text('系统公告')).toBeVisible()
  await app.answer('关闭')
  // Keeps the entries that carry a number; those without a badge drop out, and the exact list
  // shows that there are just three.
  const grid = app.region('运营中心').getByRole('button').filter({ hasText: /\d/ })
  await expect(grid).toHaveText(['库存管理2', '商品建模2', '售后工单5'])

  const todos = cell(app, '待办事项')
  const lines = todos.locator('.van-swipe-item')
  await expect(lines).toHaveText([
    /^当前存在\d+笔客诉订单待处理$/,
    /^当前存在\d+笔异常订单待处理$/,
    '当前存在5个售后工单待处理',
    '当前已产生待支付费用326.50元',
    '储值账户剩余余额36.80元，已低于预警额度',
  ])
  await todos.scrollIntoViewIfNeeded()
  // Nothing swipes here, so the second line has to come round by itself; the long timeout leaves
  // time for that, and the ratio wants it almost wholly in view.
  await expect(lines.nth(1)).toBeInViewport({ ratio: 0.9, timeout: 20_000 })

  await app.screen.locator('.banner').click()
  await app.expectTitle('物料申领')
  const activity = page.frameLocator('iframe')
  await expect(activity.getByText('申领组织编号：2100')).toBeVisible()
  // The button is inside the embedded page, so that page must be able to bring the app back to the
  // home tab.
  await activity.getByRole('button', { name: '返回首页' }).click()
  await expect(app.text('运营中心')).toBeVisible()
})

test('push follows the session, and the bell and the app badge return to 0', async ({ app, page }) => {
  const phone = await overhear(page, 'push')
  const send = (type: string, detail?: object) =>
    page.evaluate(([type, detail]) => dispatchEvent(new CustomEvent(type, { detail })), [type, detail] as const)
  const told = (call: object) => expect.poll(() => phone).toContainEqual(call)

  await answer(page, 'getNoticeMessageCount', 120)
  const account = await app.logIn(1)
  await expect(bell(app)).toHaveText(/^99\+/)
  await told({ call: 'bind', account })
  await told({ call: 'clearNotifications' })
  // The bell is cut to 99+, but the app badge is told the full 120.
  await told({ call: 'setBadge', count: 120 })

  await send('push-message', { title: '货柜断电', content: '星澜大厦1楼大厅已断电' })
  await told({ call: 'notify', title: '货柜断电', content: '星澜大厦1楼大厅已断电' })
  // Overrides the 120 before the tap, so the count that follows it clears both the bell and the
  // badge.
  await answer(page, 'getNoticeMessageCount', 0)
  await send('push-tap', { priority: 'GENERAL_NOTICE' })
  await expect(app.tab('普通告警')).toHaveAttribute('aria-selected', 'true')
  await visit(app, '消息列表', '?type=GENERAL_NOTICE')
  await expect(bell(app)).toHaveText('消息')
  await told({ call: 'setBadge', count: 0 })

  // Checked before the logout, so that the release at the end is known to come from it.
  expect(phone).not.toContainEqual({ call: 'release' })
  await app.openTab('我的')
  await app.tap('退出登录')
  await app.answer('确定')
  await expect(app.button('登录')).toBeVisible()
  await expect.poll(() => phone.at(-1)).toEqual({ call: 'release' })
})
