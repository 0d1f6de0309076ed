/*
 * Holds the gallery's sections to the handiness check, then turns that check on a page spoilt on
 * purpose, so that its silence on the gallery means something.
 */
import { expectHandy, faultsOf } from './handy'
import { expect, test } from './walk'

test('the house controls fit the smallest phone', async ({ app }) => {
  await app.openGallery('基础')
  for (const section of ['基础', '表单', '校验', '搜索', '筛选', '勾选', '图片']) {
    await app.screen.getByRole('navigation').getByRole('button', { name: section }).click()
    await expect(app.page.locator('.loading-overlay')).toBeHidden()
    await expectHandy(app)
  }
})

test('the check itself finds what is small, faint, cut off or nameless', async ({ app }) => {
  await app.startOn('/pages/my/aboutUs/aboutUs')
  await app.screen.locator('main').evaluate((main) => {
    main.innerHTML = `<button style="min-height: 30px"></button>
      <p style="width: 400px; font-size: 11px; color: #aaa">浅色小字</p><p style="width: 400px">太宽</p>
      <p>${'QM'.repeat(40)}</p><img alt="图" style="width: 400px; max-width: none; height: 9px">
      <button aria-label="删除" style="width: 44px; margin-left: 290px"></button>`
  })
  // The pattern follows the order in which faults are gathered: touch areas, then parts in
  // document order, then what axe finds. Its s flag lets .* run across the joined lines.
  expect((await faultsOf(app)).join('\n')).toMatch(
    /touch area of \d+ × \d+.*below 12 px.*beyond the edge: 太宽.*edge: QMQM.*edge: <img.*edge: <button.*button-name.*#aaaaaa on/s,
  )
})
