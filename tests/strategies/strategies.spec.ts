/*
 * Opens the strategy dialogs from the gallery and checks whether goods may go on sale. The
 * gallery's text gives the verdict, while the dialog lists the conflicting pairs or the broken
 * rules. Routes on PAIRS and DETAIL make single requests fail, change their body or answer them
 * empty, and each is set just before the request it is meant for.
 */
import { cabinetsOf } from '../../backend/records/cabinets'
import { createWorld } from '../../backend/world'
import { expect, test } from '../walk'

const PAIRS = /getSkuAdvicePage/
const DETAIL = /selectStrategyByIdsApp/

test('goods that exclude each other are listed page by page, and only they stop the screen', async ({ app }) => {
  await app.openGallery('策略')
  await app.tap('全部商品')
  const pairs = app.dialog.getByRole('listitem')
  await expect(app.dialog).toContainText('操作失败，存在互斥商品！')
  await expect(pairs).toHaveCount(10)
  await expect(pairs.first()).toContainText(/云涧天然矿泉水550ml\s*条形码: \d{13}\s*云涧无糖苏打水400ml/)
  // Bringing the last pair into view fetches the next page, which adds two to the first ten.
  await pairs.last().scrollIntoViewIfNeeded()
  await expect(pairs).toHaveCount(12)
  await app.answer('确定')
  await expect(app.text('不能上架')).toBeVisible()

  await app.tap('一件商品')
  await expect(app.text('可以上架')).toBeVisible()
  // The verdict has to come even when no dialog is shown to explain it.
  await app.tap('不弹窗')
  await expect(app.text('不能上架')).toBeVisible()
  await expect(app.dialog).toBeHidden()
})

test('against a door, the goods that it sells already are marked', async ({ app }) => {
  const world = createWorld('13800000001', 'public')
  // Takes the first cabinet whose first door has goods on its shelf; with an empty shelf there
  // would be nothing to mark.
  const cabinet = world && cabinetsOf(world).find((each) => each.companyMachineStatusVOList[0]?.shelf.length)
  const door = cabinet?.companyMachineStatusVOList[0]
  const against = { extSkuType: 1, machineId: cabinet?.machineId, doorNum: door?.doorNum }
  await app.openGallery('策略')
  // The request goes on to the backend with the door added. Its fields are spread last, so they
  // win over any of the same name in the original body.
  await app.page.route(PAIRS, (route) =>
    route.continue({ postData: { ...route.request().postDataJSON(), ...against } }),
  )
  await app.tap('全部商品')
  const marked = app.dialog.getByRole('heading', { name: /^在售商品/ })
  // allTextContents does not wait, and the loop below would pass on an empty list, so one marked
  // heading must exist first.
  await expect(marked.first()).toBeAttached()
  const shelf = door?.shelf.map(({ goods }) => `在售商品${goods.skuName}`)
  // Checks one direction only: whatever is marked must be on the shelf, but not all goods of the
  // shelf need to appear.
  for (const text of await marked.allTextContents()) expect(shelf).toContain(text.trim())
})

test('neither a failed check nor an empty further page reads "no conflict"', async ({ app }) => {
  await app.openGallery('策略')
  await app.page.route(PAIRS, (route) => route.abort(), { times: 1 })
  await app.tap('一件商品')
  await expect(app.text('不能上架')).toBeVisible()
  await expect(app.dialog).toBeHidden()

  await app.tap('全部商品')
  const pairs = app.dialog.getByRole('listitem')
  await expect(pairs).toHaveCount(10)
  // Set after the first ten have arrived, so only the further page is answered empty. Its page
  // count of 0 must neither clear the list nor turn the verdict round.
  await app.page.route(PAIRS, (route) => route.fulfill({ json: { code: 200, data: { records: [], pages: 0 } } }))
  await pairs.last().scrollIntoViewIfNeeded()
  await expect(app.dialog.getByText('加载更多...')).toBeHidden()
  await expect(pairs).toHaveCount(10)
  await expect(app.text('不能上架')).toBeVisible()
})

test('broken strategies show their rules, and never those of an earlier opening', async ({ app }) => {
  await app.openGallery('策略')
  await app.tap('两条策略')
  await expect(app.dialog).toContainText('时效期限: 长期')
  await expect(app.dialog).toContainText(/时效期限: [\d-]+ 00:00:00 - [\d-]+ 23:59:59/)
  // The five rules come in this order: reserved places per brand, then a fixed price, a range with
  // both ends, and one with only a lower limit.
  await expect(app.dialog.getByRole('listitem')).toHaveText([
    '品牌: 云涧，上架预留位: 2个',
    '品牌: 半山叶，上架预留位: 3个',
    /^商品条形码:\d+,一口价: 2.00元$/,
    /^商品条形码:\d+,最低价: 2.50元,最高价: 4.00元$/,
    /^商品条形码:\d+,最低价: 4.00元$/,
  ])
  await app.answer('确定')

  // The failure follows an opening that showed five rules; the dialog must now be empty instead of
  // repeating them.
  await app.page.route(DETAIL, (route) => route.abort(), { times: 1 })
  await app.tap('价格策略')
  await expect(app.dialog).toContainText('加载失败')
  await expect(app.dialog.getByRole('listitem')).toHaveCount(0)
  await app.answer('重试')
  await expect(app.dialog.getByRole('listitem')).toHaveCount(3)
})

test('the notice of a broken strategy leads to its detail', async ({ app }) => {
  await app.openGallery('策略')
  await app.tap('策略提示')
  await expect(app.dialog).toContainText('上架失败！不符合商品运营策略')
  // Holding the script of the detail page stretches the navigation, so the dialog is seen to close
  // before the new page is there.
  const release = await app.hold('**/assets/strategyDetail-*.js')
  await app.answer('查看策略详情')
  await expect(app.dialog).toBeHidden()
  release()
  await app.expectTitle('策略详情')
  await app.page.goBack()
  await app.expectTitle('控件一览')
  // Going back must not bring the dialog up again.
  await expect(app.dialog).toBeHidden()
})
