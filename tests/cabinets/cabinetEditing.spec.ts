/*
 * Checks the two forms reached from the detail, the cabinet's data and its line groups, by what
 * they send and what the detail and list show afterwards. Each test enters through the list, opens
 * a form with openFromDetail and saves under good or failing conditions. The arrays from sentTo
 * fill up while a test runs, so they are taken before the first save and compared after the last.
 * Their length matters as much as their content: it shows that refused input sent nothing and a
 * double tap sent one request.
 */
import { type App, expect, test } from '../walk'
import { card, openCabinets, search } from './cabinetWalk'

const info = (app: App) => app.screen.getByRole('region', { name: '货柜信息' })

async function openFromDetail(app: App, entry: string, title: RegExp) {
  await app.tap(entry)
  await expect(app.screen.getByRole('heading', { name: title })).toBeVisible()
}

async function openMerchantsCabinet(app: App) {
  await openCabinets(app, 1)
  await search(app, 'QM2000001')
  await card(app, 'QM2000001').click()
}

/**
 * Goes down one level of the picker per name, so the names must be given from the outermost
 * inwards. The exact match keeps a name from also hitting a longer one that contains it.
 */
async function pick(app: App, ...path: string[]) {
  for (const name of path) await app.dialog.getByRole('menuitemradio', { name, exact: true }).click()
}

test('an edited cabinet is sent once, and its detail and card follow', async ({ app }) => {
  const sent = app.sentTo(/companyMachine\/update$/)
  await openMerchantsCabinet(app)
  // Chosen before the form opens, so that the check after saving can show that the detail comes
  // back to the same door.
  await app.tab('2门').click()
  await openFromDetail(app, '编辑', /QM2000001编辑货柜/)
  await expect(app.field('请输入外部资产编码')).toBeDisabled()

  // An empty name must be stopped in the form; the single request expected at the end proves that
  // this attempt never went out.
  await app.field('请输入货柜名称').clear()
  await app.tap('确定')
  await app.expectToast('信息未填写完整！')
  await app.field('请输入货柜名称').fill('南山书城一楼')
  await app.field('请输入货柜详细地址').fill('南海大道2748号')
  await app.tap('请选择城市 浙江省/杭州市/西湖区')
  // The picker opens on the present district, so choosing another province starts by going back to
  // the first level.
  await app.tab('浙江省').click()
  await pick(app, '广东省', '深圳市', '南山区')
  await app.tap('请选择场景类型 写字楼')
  await pick(app, '公共场所', '医院')

  const release = await app.hold(/companyMachine\/update$/)
  await app.tap('确定')
  // The first save is still held, so this is a second tap in flight. dispatchEvent skips the
  // checks that would make a normal click wait for a button that is covered.
  await app.button('确定').dispatchEvent('click')
  release()
  await app.expectToast('修改成功！')
  await expect(info(app)).toContainText(/南山书城一楼.*南海大道2748号/)
  await expect(app.tab('2门')).toHaveAttribute('aria-selected', 'true')
  expect(sent).toMatchObject([{ addressId: '440305', sceneType: 'HOSPITAL', doors: 2 }])
  // toMatchObject ignores surplus fields, so their number is checked separately.
  expect(Object.keys(sent[0] ?? {})).toHaveLength(10)

  await openFromDetail(app, '编辑', /编辑货柜/)
  await expect(app.button('请选择城市 广东省/深圳市/南山区')).toBeVisible()
  await app.tap('取消')
  await app.answer('确定')
  await app.expectTitle('QM2000001货柜详情')
  // The card is read without searching again: the list behind the detail has to take over the edit
  // too.
  await app.page.goBack()
  await expect(card(app, 'QM2000001')).toContainText(/南山书城一楼.*南海大道2748号/)
})

test('the top organization edits the asset code; a failed picker or save loses nothing', async ({ app, page }) => {
  const sent = app.sentTo(/companyMachine\/update$/)
  await page.route(/getAllRegions/, (route) => route.abort(), { times: 1 })
  // The real reply is kept except for two fields: a name of 41 characters, which the form must
  // refuse on saving, and a null remark, which must go out as an empty string.
  await page.route(/getMachineNewDetail/, async (route) => {
    const json = await (await route.fetch()).json()
    await route.fulfill({ json: { ...json, data: { ...json.data, machineName: '长'.repeat(41), remark: null } } })
  })
  await openCabinets(app, 2, '青禾零售总部')
  await card(app, 'QM').first().click()
  await openFromDetail(app, '编辑', /编辑货柜/)
  // The space, the two Chinese characters and the full-width dash are dropped while typing;
  // letters, digits, the underscore and the exclamation mark stay.
  await app.field('请输入外部资产编码').fill('ZC 编号－01_a!')
  await expect(app.field('请输入外部资产编码')).toHaveValue('ZC01_a!')
  await app.tap('确定')
  await app.expectToast('货柜名称超出最大限制范围！')
  await app.field('请输入货柜名称').fill('短名')

  await page.route(
    /companyMachine\/update$/,
    (route) => route.fulfill({ json: { code: 400, message: '请稍后再试' } }),
    { times: 1 },
  )
  await app.tap('确定')
  await app.expectToast('请稍后再试')
  // The region list failed once, so the picker has to offer a retry. The refused save above
  // already went out without the user touching the city.
  await app.tap('请选择城市')
  await app.answer('重试')
  await expect(app.tab('杭州市')).toBeVisible()
  await app.answer('关闭')
  await app.tap('清除')
  await app.tap('确定')
  await app.expectToast('修改成功！')
  const typed = { machineExtCode: 'ZC01_a!', machineName: '短名', remark: '' }
  // The first request still carries the cabinet's old district, the second an empty one after
  // clearing. The typed values are the same in both, so the refusal lost nothing.
  expect(sent).toMatchObject([
    { ...typed, addressId: expect.stringMatching(/^3301\d\d$/) },
    { ...typed, addressId: '' },
  ])
})

test('line groups are ticked over searches, and only the difference is sent', async ({ app }) => {
  const sent = app.sentTo(/saveGroupMachineByMachineId/)
  const searchGroups = async (text: string, found: number) => {
    await app.search(text)
    await expect(app.screen.getByRole('checkbox', { name: '线' })).toHaveCount(found)
  }
  await openMerchantsCabinet(app)
  await openFromDetail(app, '编辑线路分组', /线路分组/)
  await expect(app.checkbox('夜间补货线')).toBeChecked()

  // Two are ticked and two are listed, but not the same two.
  await searchGroups('城', 2)
  await expect(app.checkbox('全选')).not.toBeChecked()
  // Ticking all adds the listed lines to those already ticked: 城西线 was ticked and 夜间补货线 is out of
  // sight, which makes 3 and not 4. Unticking all then takes away the two listed ones and leaves
  // the hidden one.
  await app.tick('全选')
  await expect(app.text('已选3个')).toBeVisible()
  await app.tick('全选')
  await searchGroups('滨江', 1)
  await app.screen.getByText('滨江线').click()
  await app.tap('确认')
  await app.expectToast('添加成功！')
  await expect(info(app)).toContainText(/线路分组:\s*滨江线；夜间补货线/)
  // A line that was ticked and unticked again on the way appears in neither list, and neither does
  // the one that stayed ticked.
  expect(sent).toMatchObject([{ delGroupIds: [20001], addGroupIds: [20002] }])
})

test('a save whose reply is lost reaches the detail, wherever the user has gone meanwhile', async ({ app, page }) => {
  const SAVE = /saveGroupMachineByMachineId/
  await openMerchantsCabinet(app)
  await openFromDetail(app, '编辑线路分组', /线路分组/)
  // The request is carried out by the service and its reply thrown away, so the page cannot know
  // that the save succeeded.
  await page.route(SAVE, (route) => route.fetch().then(() => route.abort()))
  const release = await app.hold(SAVE)
  await app.screen.getByText('滨江线').click()
  await app.tap('确认')
  await app.tap('返回')
  await openFromDetail(app, '在售商品', /在售商品/)
  await app.tap(/^上架商品/)
  await expect(app.button('下架商品')).toBeHidden()
  release()
  await expect(app.dialog).toContainText('操作结果未知')
  await app.answer('确定')
  // The message appeared over a page opened later and must leave the user there: one step back
  // leads to the goods on sale, the next to the detail.
  await app.tap('返回')
  await expect(app.button('下架商品')).toBeVisible()
  await app.tap('返回')
  await expect(info(app)).toContainText('滨江线')
})
