/*
 * Drives the goods library pages through the screens: giving a library to organizations and taking
 * it back, binding a cabinet to it, deleting it, and choosing one for a door. Each test opens its
 * own address with `startOn` and then walks on with the helpers of `libraryWalk`. The deletion
 * test also calls the backend with the session borrowed from the app, to put goods on sale without
 * leaving the library's pages and to read back what the door sells.
 */
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import { detailOf, LIST, row } from './libraryWalk'

const DRINKS = { skuGroupId: 120002, name: '云栖智售总部精选' }
const DOOR = { machineId: 1220001, machineCode: 'QM1220001', doorNum: 'DEFAULT_DOOR' }

/** Makes calls with the app's session, as another phone would. Begin it before the app's first call. */
function otherPhone({ page }: App) {
  // The wait is registered at once and its promise is kept, so calls made before the app's request
  // simply wait for it, and later ones reuse the same address and headers.
  const seen = page.waitForRequest(/getSkuGroupApp/)
  return async (path: string, options: { data?: object; params?: Record<string, string | number> }) => {
    const request = await seen
    // Everything from `/skuGroupApp/` on is replaced, the query included, while the host and any
    // prefix stay: `…/skuGroupApp/x?y=1` with the path `/a/b` becomes `…/a/b`.
    const url = request.url().replace(/\/skuGroupApp\/.*/, path)
    const method = options.data ? 'POST' : 'GET'
    const reply = await (await page.request.fetch(url, { ...options, method, headers: request.headers() })).json()
    // Playwright's fetch does not throw on an error status by default, so a refused call has to be
    // caught here by the code in its body.
    expect(reply).toMatchObject({ code: 200 })
    return reply.data
  }
}

test('a library is given to organizations, and taken from all that the question names', async ({ app }) => {
  await app.startOn(detailOf(120001), 2, '云栖智售总部')
  await app.tab('关联组织').click()
  await app.go('添加组织')
  await app.tap('确认')
  await app.expectToast('请选择要添加的组织！')
  await app.tick('全选')
  await app.tap('确认')
  await app.answer('确定')
  await app.expectTitle('商品库详情')

  await app.tick('西湖便利')
  await app.search('滨江')
  await expect(row(app, '西湖便利')).toBeHidden()
  // The row ticked before the search is now hidden, yet it must still count: the question below
  // names both organizations.
  await app.tick('滨江鲜食')
  await app.tap('移除组织')
  await expect(app.dialog).toContainText('确定要移除西湖便利,滨江鲜食组织吗？')
  await app.answer('确定')
  await app.expectToast('移除成功！')
  // The search is emptied first, because the one-element array demands exactly one row and a
  // filter could hide others that were left.
  await app.search('')
  await expect(app.screen.locator('.qmv-tick-row')).toHaveText([/^华东大区/])
})

test('while a bound cabinet sells from a library, it is neither deleted nor taken away', async ({ app }) => {
  const call = otherPhone(app)
  const onSale = () => call('/onLineSkuApp/selectOnLineMachineSkuApp', { params: DOOR })
  const open = () => app.card(DRINKS.name).getByRole('button', { name: DRINKS.name }).click()
  const remove = () => app.card(DRINKS.name).getByRole('button', { name: '删除' }).click()
  await app.startOn(LIST, 2, '云栖智售总部')
  await open()
  await app.tab('绑定货柜').click()
  await app.go('添加货柜')
  await app.search(DOOR.machineCode)
  await app.tick(DOOR.machineCode)
  // A different search that still matches the cabinet must not lose its tick.
  await app.search('QM1220')
  await expect(app.checkbox(DOOR.machineCode)).toBeChecked()
  await app.tap('确认')
  await app.answer('确定')
  await app.expectTitle('商品库详情')
  await expect(row(app, DOOR.machineCode)).toBeVisible()

  const before: { skuId: number; price: number; capacity: number }[] = await onSale()
  const { skuId, price, capacity } = before.find((goods) => goods.skuId < 1019) ?? {}
  // The update repeats the price and capacity that the goods already have and names the library as
  // their source. From then on the door sells from it, which is what the refusals below depend on.
  const onSkuInfoBoList = [{ type: 'UPDATE', skuId, price, capacity, skuGroupId: DRINKS.skuGroupId }]
  await call('/onLineSkuApp/onLineSkuChangeApp', { data: { ...DOOR, onSkuInfoBoList } })

  await app.tab('关联组织').click()
  await app.tick('滨江鲜食')
  await app.tap('移除组织')
  await app.answer('确定')
  await expect(app.dialog).toContainText('移除失败！该组织下有货柜已上架')
  await app.answer('确定')
  await app.go('返回', '商品库')
  await remove()
  await expect(app.dialog).toContainText('删除失败！该商品库中存在已经在货柜中上架的商品')
  await app.answer('确定')

  await open()
  await app.tab('绑定货柜').click()
  await app.tap('移除货柜')
  await app.expectToast('请选择要删除的货柜！')
  await app.tick(DOOR.machineCode)
  await app.tap('移除货柜')
  await expect(app.dialog.getByRole('radio', { name: '强制下架相关在线商品' })).toBeChecked()
  // The forced removal from sale is preselected, so confirming without another choice also clears
  // the goods from the door.
  await expectHandy(app)
  await app.answer('确定')
  await expect(row(app, DOOR.machineCode)).toBeHidden()
  // This read is not retried, so it comes after the row has gone. Just the goods sold from the
  // library may be missing; the others must be unchanged and in the same order.
  expect(await onSale()).toEqual(before.filter((goods) => goods.skuId !== skuId))

  await app.go('返回', '商品库')
  // The same deletion that was refused above now gets another question, since nothing from the
  // library is on sale any more.
  await remove()
  await expect(app.dialog).toContainText('将会同步删除关联下级组织的该商品库')
  await app.answer('确定')
  await expect(app.card(DRINKS.name)).toBeHidden()
})

test('below the top, an organization shares a library but binds no cabinets', async ({ app }) => {
  await app.startOn(detailOf(121002), 2, '华东大区')
  // The array must match the tabs exactly, so a tab for binding cabinets would fail it.
  await expect(app.screen.getByRole('tab')).toHaveText(['商品详情', '关联组织'])
})

const DOORS_LIBRARIES = '/pages/templatePage/templatePage?machineId=2000001&doorNum=DEFAULT_DOOR&groupId=200001'

test("a door's libraries are looked into, and an emptied barcode field forgets the scanned code", async ({ app }) => {
  const goods = app.screen.locator('.qmv-goods-row')
  await app.startOn(`${DOORS_LIBRARIES}&type=library&from=goodsShelves`)
  await expect(app.screen.getByRole('radio', { name: '默认商品库' })).toBeChecked()
  await row(app, '景区饮品').getByRole('button').click()
  await app.expectTitle('商品库详情')
  await app.tap('扫码')
  await app.scan('699004201004')
  await expect(goods).toHaveText([/经典可乐.*¥3\.50.*当前库存:\d/])
  // If the scanned code were still in force, the search by name would be narrowed to that one
  // product and could not find two.
  await app.field('条形码').fill('')
  await app.field('商品名称').fill(' 云涧 ')
  await app.tap('搜索')
  await expect(goods).toHaveCount(2)
  await app.go('返回', '切换商品库')
  await expect(app.screen.getByRole('radio', { name: '默认商品库' })).toBeChecked()
})

test("for an order's goods, a library's date neither opens nor marks it", async ({ app }) => {
  await app.startOn(`${DOORS_LIBRARIES}&from=order`)
  // `force` clicks without waiting for the button to be enabled, so the test can tap something
  // that is not meant to react.
  await row(app, '景区饮品').getByRole('button').click({ force: true })
  await expect(app.screen.getByRole('radio', { name: '默认商品库' })).toBeChecked()
  await app.expectTitle('切换商品库')
})
