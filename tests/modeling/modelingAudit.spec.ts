/*
 * Follows an application through its audit, first as the company that decides and then as the
 * merchant who answers a refusal. Both tests narrow the list with filter, act on a card and check
 * that the list they return to has changed accordingly.
 */
import { type App, expect, test } from '../walk'
import { CREATE, LIST, take, toPhotos } from './modelingWalk'

/**
 * Both rows can hold a tab of the same name, such as 全部状态, so the row has to be given.
 */
const filter = (app: App, row: string, name: string) =>
  app.screen.getByRole('tablist', { name: row }).getByRole('tab', { name }).click()

test('the company refuses one application with a reason, and lets the others pass by themselves', async ({
  app,
  page,
}) => {
  await app.startOn(LIST, 2, '云栖智售总部')
  await filter(app, '状态', '待企业审核')
  await expect(app.cards).toHaveCount(2)
  // Waiting for the company does not mean waiting for this user: this card can be read but not
  // decided.
  await app.cards.first().click()
  await expect(app.text('审核中...')).toBeVisible()
  await expect(app.button('提交审核')).toBeHidden()
  await app.tap('返回')

  await filter(app, '范围', '待我处理')
  await expect(app.screen.getByRole('switch')).not.toBeChecked()
  await app.cards.first().click()
  await app.tap('提交审核')
  await app.expectToast('请选择审核结果！')
  await app.screen.getByRole('radio', { name: '驳回' }).click()
  await app.tap('提交审核')
  await app.expectToast('请填写驳回原因！')
  await app.field('请输入原因').fill('价格有误')
  await app.confirm('提交审核')
  await app.expectToast('操作成功！')
  await expect(app.cards).toHaveCount(1)

  // The refusal comes in the body of a reply that is otherwise successful. The switch must fall
  // back to off, and the second click reaches the back end because the route serves once.
  await page.route(/changeAutoAudit/, (route) => route.fulfill({ json: { code: 400, message: '稍后再试' } }), {
    times: 1,
  })
  await app.screen.getByRole('switch').click()
  await app.expectToast('稍后再试')
  await expect(app.screen.getByRole('switch')).not.toBeChecked()
  await app.screen.getByRole('switch').click()
  await app.expectToast('设置成功！')
  // Once applications pass by themselves, the one that was left needs nobody and drops out.
  await expect(app.text('暂无数据')).toBeVisible()

  await filter(app, '范围', '全部状态')
  await app.tap(/果园晨摘冬枣.*申请失败/)
  await expect(app.screen.getByRole('region', { name: '审核进度' })).toContainText('价格有误')
  await expect(app.button('重新提交')).toBeHidden()
})

test('the merchant replaces the photos that the platform refused, once', async ({ app }) => {
  await app.startOn(LIST, 2, '西湖便利')
  const sent = app.sentTo(CREATE)
  await filter(app, '范围', '待我处理')
  await expect(app.screen.getByRole('tablist', { name: '状态' }).getByRole('tab')).toHaveText([
    '全部状态',
    /申请失败\s*1/,
    /草稿\s*1/,
  ])
  await expect(app.screen.getByRole('switch')).toBeHidden()
  await app.tap(/黄瓜味薯片/)
  await expect(app.screen.getByRole('listitem')).toHaveText([
    /商品背面图.*原因: 背景不是纯白色/,
    /条形码图.*原因: 条形码模糊/,
  ])
  await app.tap('重新提交')
  await toPhotos(app)
  await take(app, '商品背面')
  await take(app, '条形码特写')
  await app.confirm('提交申请')
  await app.expectTitle('商品建模')
  // A resubmission is a new application that names the refused one. The old card therefore stays
  // in the list, and its button is disabled from then on.
  expect(sent).toMatchObject([{ skuName: '脆脆谷黄瓜味薯片70g', resubmitSkuAuditId: '121101' }])

  await filter(app, '范围', '全部状态')
  await expect(app.cards.first()).toContainText(/薯片70g.*待企业审核/)
  await app.tap(/黄瓜味薯片.*申请失败/)
  await expect(app.button('重新提交')).toBeDisabled()
})
