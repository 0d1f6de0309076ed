/*
 * Drives the price strategies and the white list as a user would, to show which price a door
 * accepts. The first test sets a strategy at the top organization, then moves between there and a
 * merchant's door, asking for a price after each change. The others cover the entry form with the
 * bodies it sends, and deletion from the list. Steps build on the state that their test has left
 * so far, so they can't be reordered.
 */
import { cabinetsOf } from '../../backend/records/cabinets'
import { strategiesOf } from '../../backend/records/strategies'
import { createWorld } from '../../backend/world'
import { expectHandy } from '../handy'
import { resume } from '../session'
import { expect, PASSWORD, test } from '../walk'
import { barcodeOf, detailOf, field, row, rows, STRATEGIES, showScope, TOP, turnTo } from './strategyWalk'

const WHITE_LIST = '/pages/whiteList/whiteList'
/**
 * Midnight of 2039-01-01 at UTC+8, the end of an entry that has none: the form shows it as
 * 2039.01.01 00:00:00, the list as 长期.
 */
const NO_END = 2_177_424_000_000
const DOOR =
  '/pages/goodsShelves/goodsShelves?machineId=1211001&machineCode=QM1211001&doorNum=DEFAULT_DOOR&merchantId=1211&doors=2'

/** A goods that this door sells, and whose price no seeded strategy binds. */
function unboundGoods() {
  const world = createWorld('13800000002', 'public')
  if (!world) throw new Error('no such account')
  // One seeded price for the same barcode would already bind the goods before the test adds its
  // own, so the barcodes of all listed strategies are gathered.
  const bound = strategiesOf(world).flatMap(({ prices }) => prices.map(({ barcode }) => barcode))
  const [door] = cabinetsOf(world).find(({ machineId }) => machineId === 1211001)?.companyMachineStatusVOList ?? []
  return door?.shelf.find(({ goods }) => !bound.includes(goods.barcode))?.goods.skuName ?? ''
}

test('a strategy binds the price at a door, the white list overrules it, and its end frees it', async ({
  app,
  page,
}) => {
  test.slow()
  const goods = unboundGoods()
  const mobile = await app.startOn(STRATEGIES, 2, TOP)
  // The same account changes organization: the strategy and the white list are kept at the top,
  // prices are asked for at 西湖便利.
  const workIn = (organization: string, url: string) =>
    resume(page, ['/pages/my/my', url], mobile, PASSWORD, organization)
  async function askAtDoor(price: string) {
    await workIn('西湖便利', DOOR)
    await app.search(goods)
    await app.block(goods).getByRole('button', { name: /^¥/ }).click()
    await app.dialog.getByLabel('单价').fill(price)
    await app.answer('确定')
  }

  await app.go('新增策略')
  await app.tap('品牌预留')
  await app.dialog.getByRole('option', { name: /^价格策略/ }).click()
  await field(app, '策略名称').fill('统一定价')
  await field(app, '描述').fill('统一售价')
  await app.go('确定', '策略详情')
  // The id is given on creation, so it is cut from the new address: one ending in `=12` gives 12.
  const detail = detailOf(Number(page.url().split('=').at(-1)))
  await app.go('手动新增条目')
  await field(app, '商品条码').fill(barcodeOf(goods))
  await field(app, '价格').fill('6')
  await app.go('确定', '策略详情')
  await showScope(app)
  await app.go('编辑应用商户', '修改范围')
  await app.go('确定', '添加组织')
  await app.search('西湖')
  await app.tick('西湖便利')
  await app.tap('保存')
  await app.answer('确定')
  await app.expectToast('添加成功')
  await askAtDoor('7')
  await expect(app.dialog.getByRole('alert')).toHaveText('售价须为6.00元')

  await workIn(TOP, WHITE_LIST)
  await app.go('新增白名单')
  await field(app, '货柜编码').fill('QM1211001')
  await field(app, '商品条码').fill(barcodeOf(goods))
  await app.radio('一口价').click()
  await field(app, '价格').fill('7')
  await app.tap('确定')
  await app.expectToast('请选择实效期限！')
  await app.tap(/^开始时间/)
  // Opening and closing the sheet is enough to accept the period as it stands, without end;
  // untouched, it is refused as above.
  await app.answer('关闭')
  await app.go('确定', '价格白名单')
  await expect(rows(app).first()).toContainText(/一口价.*应用中.*长期\s*QM1211001.*¥7.00/)
  // The strategy still asks for 6.00, but the entry's fixed 7.00 goes first.
  await askAtDoor('7')
  await app.expectToast('修改成功！')

  await workIn(TOP, WHITE_LIST)
  await app.tap('删除白名单')
  await row(app, 'QM1211001').getByRole('checkbox').click()
  await app.tap('确认删除')
  await app.answer('确定')
  await app.expectToast('删除成功！')
  // The door already sells at 7, so 8 is a real change; with the entry gone, the 6.00 holds again.
  await askAtDoor('8')
  await expect(app.dialog.getByRole('alert')).toHaveText('售价须为6.00元')

  await workIn(TOP, detail)
  await app.tap('终止策略')
  await app.answer('确定')
  await app.expectToast('策略终止成功')
  await askAtDoor('8')
  await app.expectToast('修改成功！')
})

test('an entry is checked, scanned and edited, and keeps its "no end" and its one bound', async ({ app }) => {
  await app.logIn(2, TOP)
  const [added, updated] = [app.sentTo(/policyExt\/add/), app.sentTo(/policyExt\/update/)]
  await app.go('价格白名单')
  await app.go('新增白名单')
  await app.tap('确定')
  await expect(app.screen.getByRole('alert')).toHaveText(['请输入货柜编码', '请输入商品条码', '请选择价格设置'])
  await field(app, '货柜编码').fill('QM9999')
  await field(app, '商品条码').fill('12a3')
  await app.radio('价格区间').click()
  await field(app, '最低价').fill('5')
  // The third alert is gone too: one bound is enough for a range.
  await expect(app.screen.getByRole('alert')).toHaveText(['货柜编码不存在', '商品条码不存在'])
  await expectHandy(app)
  await app.button('扫码').first().click()
  await app.scan('QM1220002')
  await app.button('扫码').last().click()
  // What stands before the slash is dropped; the body checked below has the bare barcode.
  await app.scan(`A/${barcodeOf('薯片')}`)
  await app.tap(/^开始时间/)
  await app.answer('关闭')
  await app.tap('确定')
  await app.expectToast('新增成功！')
  expect(added).toMatchObject([
    { barcode: barcodeOf('薯片'), fixPrice: '', minPrice: '5.00', maxPrice: '', createEndTime: String(NO_END) },
  ])

  await app.go('编辑价格 ≥¥5.00', '编辑白名单')
  await expect(field(app, '最高价')).toHaveValue('')
  await app.tap(/2039\.01\.01 00:00:00$/)
  await app.dialog.getByRole('button', { name: /^结束时间/ }).click()
  await app.dialog.getByRole('button', { name: /^开始时间/ }).click()
  // Whatever the day and month, the whole of next year lies between now and then, so the start is
  // over 365 days ahead, as checked below.
  await turnTo(app, `${new Date().getFullYear() + 2}年`)
  await app.answer('确定')
  await app.tap('确定')
  await app.expectToast('编辑成功！')
  expect(updated).toMatchObject([{ minPrice: '5.00', maxPrice: '', createEndTime: NO_END }])
  expect(updated[0]?.createStartTime).toBeGreaterThan(Date.now() + 365 * 86_400_000)
  await expect(row(app, 'QM1220002')).toContainText('长期')
})

test('only entries in force are deleted, and never none', async ({ app, page }) => {
  await app.startOn(WHITE_LIST, 2, TOP)
  await app.search('QM1211007')
  await expect(rows(app)).toHaveText([/区间价.*应用中.*长期.*¥3.00~6.00/, /已失效.*:00 ~ .*¥3.00/])
  await expect(app.button(/^编辑价格/)).toHaveCount(1)
  await app.go('删除白名单')
  await app.tick('全选')
  // Two rows are listed, but the expired one can't be picked, so ticking all counts 1.
  await expect(app.text('已选1项')).toBeVisible()
  await expectHandy(app)
  await page.goBack()
  await app.expectTitle('价格白名单')

  await app.tap('删除白名单')
  // The tick made before going back is forgotten.
  await expect(app.button('确认删除')).toBeDisabled()
  await app.tick('全选')
  await app.tap('确认删除')
  await expect(app.dialog).toContainText('确认要删除吗？')
  await app.answer('确定')
  await expect(rows(app)).toHaveText([/已失效/])
  await app.expectTitle('价格白名单')
})
