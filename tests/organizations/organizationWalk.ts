import { type App, expect } from '../walk'

/** The titles of the steps in which an organization is created. */
export const [FIRST, SECOND, THIRD] = ['基本信息填写(1/3)', '运营设置(2/3)', '其余设置(3/3)']

export const chip = (app: App, name: string) => app.button(`移除${name}`)

export async function fillBasics(app: App, name: string, mobile: string) {
  await app.field('请输入名称').fill(name)
  await app.field('请输入负责人').fill('许诺')
  await app.field('请输入负责人电话').fill(mobile)
}

/** On the second step: every function, and the platform's goods. */
export async function giveAll(app: App) {
  await app.go('点击设置权限', '功能权限设置')
  await app.go('确认', SECOND)
  await app.go('点击分配商品库', '商品权限设置')
  await app.tick('平台商品库')
  await app.go('确认', SECOND)
}

/** From the mine tab of 云栖智售总部, to the management of that or of an organization below it. */
export async function manage(app: App, name?: string) {
  await app.go('组织管理', '组织选择')
  if (name) await app.radio(name).click()
  await app.go('确认选择,进入详情', '组织管理')
  await expect(app.field('请输入名称')).toHaveValue(name ?? '云栖智售总部')
}

/** Logs out, and in again with another number. */
export async function changeUser(app: App, mobile: string) {
  await app.openTab('我的')
  await app.tap('退出登录')
  await app.answer('确定')
  await app.submitLogin(mobile)
}

/** On the page of permissions, leaves only the app's first right of "货柜" ticked. */
export async function grantOnlyCabinets(app: App) {
  const all = app.panel.getByRole('checkbox', { name: '全选/全不选' })
  await all.click()
  await app.tab('app权限').click()
  await all.click()
  await app.tap('确认')
  await app.expectToast(/权限不能为空/)
  await app.tap('货柜 0/6')
  await app.panel.getByRole('checkbox', { name: '查看货柜' }).click()
  await expect(app.button('货柜 1/6')).toBeVisible()
}
