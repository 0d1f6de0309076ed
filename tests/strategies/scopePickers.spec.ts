// A strategy's scope, and the range pickers as it opens them: what they hand back replaces the scope.
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import { ECHO, openStrategy, rows, seeded, showScope, TOP } from './strategyWalk'

/**
 * Aborts the first matching requests, as many as asked for; after that the route expires and
 * requests go through, so a retry can succeed.
 */
const failTimes = (app: App, url: RegExp, times: number) => app.page.route(url, (route) => route.abort(), { times })
const failOnce = (app: App, url: RegExp) => failTimes(app, url, 1)

test('organizations: some start from the scope, all is the own one, and saving them changes its kind', async ({
  app,
}) => {
  await openStrategy(app, seeded.brands)
  // Both collectors are set up before the first save, so that every later index and count includes
  // it.
  const [saved, echoes] = [app.sentTo(/updateOrganizationList/), app.sentTo(ECHO)]
  await showScope(app, '商户')
  await app.go('编辑应用商户', '修改范围')
  await app.text('全部组织').click()
  await app.tap('确定')
  await expect(app.dialog).toContainText('是否确认添加全部组织？')
  await app.answer('确定')
  await app.expectToast('添加成功')
  await expect(rows(app)).toHaveText([/西湖便利\s*3级\s*上级组织：华东大区/, /滨江鲜食/])
  // Choosing all organizations sends just one id, and the list then shows the organizations this
  // stands for.
  expect(saved).toEqual([{ skuPolicyId: seeded.brands, organizationIdList: ['1200'], type: 'SKU_PRICE' }])
  await expectHandy(app)

  await failOnce(app, /selectOrganizationList/)
  await app.go('编辑应用商户', '修改范围')
  await app.go('确定', '添加组织')
  await expect(app.button('重试')).toBeVisible()
  // While the list could not be read there is nothing to save, so a failed load cannot replace the
  // scope with an empty one.
  await expect(app.button('保存')).toBeHidden()
  await app.tap('重试')
  await expect(app.checkbox('西湖便利')).toBeChecked()
  await app.search('华东')
  await expect(app.checkbox('西湖便利')).toBeHidden()
  await expect(app.checkbox('华东大区')).toBeChecked()
  await app.tick('全选')
  await app.tap('保存')
  await app.answer('确定')
  await app.expectTitle('策略详情')
  await expect(rows(app)).toHaveText([/滨江鲜食/])
  // The second request carries the complete new scope, not an addition to the first.
  expect(saved[1]?.organizationIdList).toEqual([1220])

  await app.tap('终止策略')
  await app.answer('确定')
  await app.expectToast('策略终止成功')
  // Three messages went out, one for each of the two saves and one for the termination, and each
  // names the organization scope.
  expect(echoes.map(({ scopeType }) => scopeType)).toEqual(Array(3).fill('SCOPE_ORGANIZATION'))
})

test('cabinets: none of the scope is lost, one that was unticked stays out, and the lock is kept meanwhile', async ({
  app,
  page,
}) => {
  // The clock is installed before the page starts its timers, so that fastForward can trigger them
  // without real waiting.
  await page.clock.install()
  await openStrategy(app, seeded.brands)
  const alive = app.sentTo(/keepAlive/)
  await failOnce(app, /machinePageRight/)
  await showScope(app)
  await expect(rows(app)).toHaveText([/^QM1211003.*所属组织：西湖便利/, /^QM1220003/])
  await app.go('编辑应用货柜', '添加货柜范围')
  await expect(app.button('重试')).toBeVisible()
  await expect(app.button('确认添加')).toBeHidden()
  await app.tap('重试')
  // Five seconds are enough for a sign of life while the picker covers the detail, so the lock is
  // not given up there.
  await page.clock.fastForward(5000)
  await expect.poll(() => alive.length).toBeGreaterThan(0)

  // This cabinet is already in the scope, so the tick removes it. Searching for another and
  // clearing the search must not bring it back.
  await app.tick('QM1211003')
  await app.search('QM1211009')
  await expect(app.checkbox('QM1211003')).toBeHidden()
  await app.tick('QM1211009')
  await app.tap('清除')
  await expect(app.checkbox('QM1211003')).not.toBeChecked()
  await app.tap('确认添加')
  await expect(app.dialog).toContainText('是否确认添加所选货柜？')
  await app.answer('确定')
  await app.expectToast('添加成功')

  // Counted after the picker has closed. Another five seconds must add nothing, and the list
  // checks in between leave time for a stray request to show up.
  const sent = alive.length
  await page.clock.fastForward(5000)
  // The cabinet that was never touched in the picker is kept next to the newly ticked one.
  await expect(rows(app)).toHaveText([/^QM1211009/, /^QM1220003/])
  await app.search('QM1220')
  await expect(rows(app)).toHaveCount(1)
  expect(alive).toHaveLength(sent)
})

test('a new scope is only shown as saved once it holds; what is owed outlasts work elsewhere and a restart', async ({
  app,
  page,
}) => {
  test.slow()
  // Changes the organization from the profile tab; used to go away and come back while the change
  // is still owed.
  const changeTo = async (organization: string) => {
    await app.openTab('我的')
    await app.tap('切换组织')
    await app.workIn(organization)
  }
  await openStrategy(app, seeded.prices)
  // Several announcements fail in a row, so the change is still pending after the save and after
  // the retry.
  await failTimes(app, ECHO, 3)
  await showScope(app, '货柜')
  await app.go('编辑应用货柜', '添加货柜范围')
  await app.tick('QM1211003')
  await app.tap('确认添加')
  await app.answer('确定')
  await expect(app.text('修改尚未生效')).toBeVisible()
  // The scope cannot be edited again until the pending change has taken effect.
  await expect(app.button('编辑应用货柜')).toBeHidden()
  await expectHandy(app)
  await app.tap('重试')
  await expect(app.text('修改尚未生效')).toBeVisible()

  await page.goBack()
  await page.goBack()
  await changeTo('西湖便利')
  await changeTo(TOP)
  // The reload wipes whatever the page held in memory, so what is owed must have been stored to
  // survive it.
  await page.reload()
  await app.go('运营策略')
  await app.go(/^饮料限价/, '策略详情')
  // No button is pressed for this: opening the strategy again is what sends the owed change.
  await app.expectToast('添加成功')
  await page.reload()
  await showScope(app)
  await expect(rows(app)).toHaveText([/^QM1211003/])
})
