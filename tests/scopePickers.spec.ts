// The range pickers as a price strategy opens them: what they hand back replaces its scope.
import { go, search, tick } from './accountWalk'
import { type App, expect, test } from './walk'

/**
 * Gives matching calls a fixed reply, so that the ids expected at the end follow from the test
 * alone.
 */
const reply = (app: App, url: RegExp, data: unknown) =>
  app.page.route(url, (route) => route.fulfill({ json: { code: 200, data } }))
/**
 * Playwright asks the route added last first. Set after `reply` for the same address, this one
 * drops the first call and is then used up, so the retry gets the reply. The other way round, the
 * failure would never show.
 */
const failOnce = (app: App, url: RegExp) => app.page.route(url, (route) => route.abort(), { times: 1 })
const picked = (app: App) => app.screen.locator('output')

// The second round begins with 1211 from the reply, ticked although the first round handed back
// 1200. The search hides that row, ticking all then adds 1220, and the hidden 1211 must still be
// handed back.
test('organizations: all is the own one, and some start from the scope', async ({ app }) => {
  await reply(app, /selectOrganizationList/, [{ organizationId: 1211 }])
  await failOnce(app, /selectOrganizationList/)
  await app.openGallery('组织', 2, '云栖智售总部')
  await go(app, '选择组织', '修改范围')
  await app.text('全部组织').click()
  await app.tap('确定')
  await expect(app.dialog).toContainText('是否确认添加全部组织？')
  await app.answer('确定')
  await expect(picked(app)).toHaveText('1200')

  await go(app, '选择组织', '修改范围')
  await go(app, '确定', '添加组织')
  await expect(app.button('重试')).toBeVisible()
  await expect(app.button('保存')).toBeHidden()
  await app.tap('重试')
  await expect(tick(app, '西湖便利')).toBeChecked()
  await search(app, '滨江')
  await expect(tick(app, '西湖便利')).toBeHidden()
  await tick(app, '全选').click()
  await app.tap('保存')
  await app.answer('确定')
  await expect(picked(app)).toHaveText('1211,1220')
})

// The scope has 1, 2 and 3. Two of them share a code and one has none, so only the id can tell
// them apart. Unticking 1 and adding 4 must give 2,3,4.
test('cabinets: none of the scope is lost, and one that was unticked stays out', async ({ app }) => {
  const scope = [
    { machineId: 1, machineCode: 'QM1', machineName: '大厅' },
    { machineId: 2, machineCode: null },
    { machineId: 3, machineCode: 'QM1', machineName: '东门' },
  ]
  await reply(app, /machinePageRight/, { records: scope, total: 3 })
  await reply(app, /machinePageLeft/, { records: [{ machineId: 4, machineCode: 'QM4' }], total: 1 })
  await failOnce(app, /machinePageRight/)
  await app.openGallery('组织', 2, '云栖智售总部')
  await go(app, '选择货柜', '添加货柜范围')
  await expect(app.button('重试')).toBeVisible()
  await expect(app.button('确认添加')).toBeHidden()
  await app.tap('重试')

  await tick(app, '大厅').click()
  await search(app, 'QM4')
  await expect(tick(app, '大厅')).toBeHidden()
  await tick(app, 'QM4').click()
  await app.tap('清除')
  // The row comes back after the search and must keep its unticked state, though the reply still
  // has it in the scope.
  await expect(tick(app, '大厅')).not.toBeChecked()
  await app.tap('确认添加')
  await expect(app.dialog).toContainText('是否确认添加所选货柜？')
  await app.answer('确定')
  await expect(picked(app)).toHaveText('2,3,4')
})
