/*
 * Checks that buttons and tabs in the goods and warning pages vanish, or refuse, when a single
 * right is missing. Each test opens a page with full rights, then goWithout rewrites the stored
 * login and reloads, so one account serves for every case. The table gives one test per page, with
 * a loop over its buttons.
 */
import { type PermissionKey, permissionTable } from '../../src/utils/permissionTable'
import * as template from '../templates/templateWalk'
import { type App, expect, test } from '../walk'
import * as library from './libraryWalk'

const EDITOR = '/pages/goodsTemplate/components/editGoods/editGoods?templateId=1'

/** Leaves the login that the phone has stored with every right but this one. */
async function goWithout({ page }: App, right: PermissionKey) {
  // Starts from the whole table on each call, so a right taken away in one round is back in the
  // next.
  const permissions = Object.values(permissionTable).filter((code) => code !== permissionTable[right])
  await page.evaluate((permissions) => {
    const userInfo = JSON.parse(localStorage.getItem('userInfo') ?? '')
    localStorage.setItem('userInfo', JSON.stringify({ ...userInfo, permissions }))
  }, permissions)
  // The changed rights are read from storage when the app starts anew.
  await page.reload()
}

/**
 * The middle entry names a button that needs none of the rights tested on that page; it shows that
 * the page has loaded.
 */
const guarded: [page: string, stays: string, buttons: Partial<Record<PermissionKey, string>>][] = [
  [library.LIST, '设为默认', { goods_library_created: '创建商品库', goods_library_delete: '删除' }],
  ['/pages/goodsLibrary/addLibrary/addLibrary', '创建完成', { goods_library_goodsAdd: '完成,去添加商品' }],
  [library.detailOf(200001), '¥2.00', { goods_library_goodsDel: '移除商品', goods_library_goodsAdd: '添加商品' }],
  [template.LIST, '写字楼常销', { goods_template_delete: '删除' }],
  [EDITOR, '导入货柜商品', { goods_template_goodsAdd: '添加商品', goods_template_goodsDel: '移除商品' }],
  ['/pages/deadlineWarning/deadlineWarning', '详情', { index_hot_addAndDel: '新增临期预警' }],
  ['/pages/outStockWarning/outStockWarning', '详情', { index_hot_addAndDel: '新增商品预警' }],
]

for (const [address, stays, buttons] of guarded)
  test(`${Object.values(buttons).join(' and ')}: each goes with its own right`, async ({ app }) => {
    await app.startOn(address)
    for (const [right, name] of Object.entries(buttons)) {
      await expect(app.button(name).first()).toBeVisible()
      await goWithout(app, right as PermissionKey)
      // Must come before the count of 0, which an empty page would meet too.
      await expect(app.screen.getByRole('button', { name: stays }).first()).toBeVisible()
      await expect(app.button(name)).toHaveCount(0)
    }
  })

test("a template's detail opens only with its right", async ({ app }) => {
  await app.startOn(template.LIST)
  await goWithout(app, 'goods_template_detail')
  await app.tap(/^写字楼常销/)
  // The entry stays on show here, and the tap is refused with a toast while the title remains that
  // of the list.
  await app.expectToast('暂无权限')
  await app.expectTitle('商品模版')
})

test('a library is shared only with the right to', async ({ app }) => {
  await app.startOn(library.detailOf(120001), 2, '云栖智售总部')
  // The three tabs are seen first, so their absence afterwards is due to the missing right.
  await expect(app.screen.getByRole('tab')).toHaveText(['商品详情', '关联组织', '绑定货柜'])
  await goWithout(app, 'goods_library_organization')
  await expect(app.screen.getByRole('tab')).toHaveText(['商品详情'])
})
