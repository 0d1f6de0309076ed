/*
 * Tests the page of the goods on sale behind a cabinet's door: editing price and capacity, putting
 * goods on sale, taking them off, the threshold and templates. shelvesOf picks the cabinet, and
 * its number decides the case, such as a door that refuses or a strategy that is broken. Other
 * failures come from a route, often good for one request, after which the usual answers return.
 * sentTo records what goes out, so a test can also show that a refused change was not sent.
 */
import { cards, named, scanDoor } from '../door/doorWalk'
import { expectHandy } from '../handy'
import { type App, expect, test } from '../walk'
import { findAndTick, line, pickLibrary, shelvesOf } from './shelfWalk'

const SEARCH = '商品名称/条形码'
/**
 * An edit of price or capacity and goods put on sale go out through the same request, so the lists
 * made with this hold both.
 */
const SUBMIT = /onLineSkuChangeApp/

const names = (app: App) => app.screen.locator('.qmv-goods-row h3')
const tick = (app: App, name: string) => findAndTick(app, SEARCH, name)
const results = (app: App) => app.dialog.getByRole('listitem')

async function openPutAway(app: App, nth: number, doors: number) {
  await app.startOn(shelvesOf(nth, doors))
  await app.tap(/^上架商品\(\d+\/\d+\)$/)
  await app.expectTitle('选择商品')
}

test('goods are searched and sorted; a price that breaks a strategy gets its hint, a legal one is kept', async ({
  app,
}) => {
  await app.startOn(shelvesOf(1, 2))
  await app.expectTitle('QM2000001在售商品')
  await expect(app.button('上架商品(14/20)')).toBeVisible()
  await app.tap('商品名称排序')
  await app.screen.getByRole('option', { name: '库存数量倒序' }).click()
  await expect(names(app).first()).toHaveText('青坡牧场原味酸奶200g')

  await app.tap('扫码')
  await app.scan('699004201004')
  await expect(names(app)).toHaveText(['泡泡岛经典可乐330ml'])
  const sent = app.sentTo(SUBMIT)
  await app.tap('¥3.00')
  const price = app.dialog.getByLabel('单价')
  await price.fill('.')
  await app.answer('确定')
  await app.expectToast('商品价格区间为0.01元～9999元')
  // 4.50 lies within 0.01 to 9999 but above the strategy's 4.00, so the hint comes from the
  // strategy and not from the general range.
  await price.fill('4.5')
  await app.answer('确定')
  await expect(app.dialog.getByRole('alert')).toHaveText('售价须在2.50～4.00元之间')
  await expectHandy(app)
  expect(sent).toEqual([])

  // 3.80 lies within 2.50 to 4.00, and a capacity of 0 is accepted as a value, not taken for an
  // empty field. The success also clears the search, which brings back the 14 rows.
  await price.fill('3.8')
  await app.dialog.getByLabel('容量').fill('0')
  await app.answer('确定')
  await app.expectToast('修改成功！')
  await expect(names(app)).toHaveCount(14)
  await expect(app.field(SEARCH)).toHaveValue('')
  await expect(app.block('经典可乐')).toContainText(/当前库存: 7 \| 容量: 0\s*¥3.80/)
})

test('a price outlasts the next edit, also where the goods come late or not at all in between', async ({ app }) => {
  const GOODS = /selectOnLineMachineSkuApp/
  const price = app.block('经典可乐').getByRole('button', { name: /^¥/ })
  const sent = app.sentTo(SUBMIT)
  async function edit(field: string, value: string) {
    await price.click()
    await app.dialog.getByLabel(field).fill(value)
    await app.answer('确定')
  }
  await app.startOn(shelvesOf(1, 2))
  // The edit is the action that sets off the held request: after it the page loads its goods
  // again.
  const release = await app.hold(GOODS, () => edit('单价', '3.8'))
  // A trial click makes the checks without clicking. It has to time out, since an edit begun on
  // the old row would start from ¥3.00 and could send that back over the 3.80.
  await expect(price.click({ trial: true, timeout: 1000 })).rejects.toThrow()
  release()
  await expect(price).toHaveText('¥3.80')

  await app.page.route(GOODS, (route) => route.abort(), { times: 1 })
  await edit('单价', '3.5')
  await expect(app.text('加载失败')).toBeVisible()
  await expect(price).toBeHidden()
  await app.tap('重试')
  await edit('容量', '9')
  await expect(app.block('经典可乐')).toContainText(/容量: 9\s*¥3.50/)
  // Two prices and one capacity make three; reloading the goods sends nothing.
  expect(sent).toHaveLength(3)
})

test('a broken brand reserve leads to its strategy, and a check without data changes nothing', async ({ app }) => {
  await app.startOn(shelvesOf(3, 3))
  await expect(app.screen).toContainText('品牌预留位 (云涧: 1/2，半山叶: 1/3)')
  const sent = app.sentTo(SUBMIT)
  // Replaces one answer of the check and then steps aside, so it is called anew before each
  // confirmation.
  const answerCheck = (data: unknown) =>
    app.page.route(/CheckAppNew/, (route) => route.fulfill({ json: { code: 200, data } }), { times: 1 })
  await app.block('矿泉水').getByRole('button', { name: '¥2.00' }).click()
  await answerCheck(null)
  await app.answer('确定')
  await app.expectToast('上架失败')

  // Two brand strategies and one price are broken at once. The dialog outlives the visit to the
  // strategy page, but its price hint must not, as the end of this test checks.
  await answerCheck({
    success: false,
    checkSkuBrandBOList: [1, 2].map((skuPolicyId) => ({ isSuccess: false, skuPolicyId })),
    checkSkuPriceBOList: [{ skuId: 1001, checkSkuPolicyDetailVOList: [{ skuPrice: '售价须为2.00元' }] }],
  })
  await app.answer('确定')
  await app.answer('查看策略详情')
  await app.expectTitle('策略详情')
  await expect(app.screen.getByRole('listitem')).toHaveText([
    '云涧品牌预留上架位置2个',
    '半山叶品牌预留上架位置3个',
    /^商品条形码：\d+，一口价：2.00元。$/,
    /^商品条形码：\d+，最低价：2.50元，最高价：4.00元。$/,
    /^商品条形码：\d+，最低价：4.00元。$/,
  ])
  await expectHandy(app)
  await app.tap('返回')
  await expect(app.dialog).toContainText('请确认要修改商品的价格、容量')
  await expect(app.dialog.getByRole('alert')).toBeHidden()
  expect(sent).toEqual([])
})

test('one goods is unshelved, then three from both doors', async ({ app }) => {
  await app.startOn(shelvesOf(1, 2))
  await app.block('椰子水').getByRole('button', { name: '下架' }).click()
  await app.answer('确定')
  await app.expectToast('下架成功！')
  await expect(names(app)).toHaveCount(13)

  // A row without its mark is no label: this opens no picture over the page.
  await app.block('经典可乐').getByRole('heading').click()
  await app.tap('下架商品')
  await app.expectTitle('选择商品')
  for (const other of ['导入模板', '创建为模板', '阈值修改']) await expect(app.button(other)).toBeDisabled()
  await app.screen.getByRole('checkbox', { name: '批量选择' }).click()
  await expect(app.button('下架商品(已选13件)')).toBeVisible()
  await app.tap('返回')
  await app.tap('下架商品')
  await app.tap('下架商品(已选0件)')
  await app.expectToast('请选择要下架的商品！')

  for (const name of ['酸辣粉', '三明治', '经典可乐']) await app.block(name).getByRole('heading').click()
  await app.tap('下架商品(已选3件)')
  await app.answer('同时下架双门')
  await expect(results(app)).toHaveText([/1门\s*下架成功/, /2门\s*下架成功/])
  await app.expectTitle('QM2000001在售商品')
  await expect(names(app)).toHaveCount(10)
  // The single removal concerned the first door alone. There 14 − 1 − 3 leaves 10; the right door
  // lost just the three and shows 11.
  await app.page.goto(app.page.url().replace('DEFAULT_DOOR', 'RIGHT_DOOR'))
  await expect(app.button('上架商品(11/20)')).toBeVisible()
})

test('where a cabinet has more than two doors, the two that are meant are named', async ({ app }) => {
  // Starting from the third door, the pair is 3 and 1, in that order: the open door comes first.
  await app.startOn(shelvesOf(7, 4).replace('DEFAULT_DOOR', 'THIRD_DOOR'))
  await app.tap('下架商品')
  await names(app).first().click()
  await app.tap('下架商品(已选1件)')
  await app.answer('同时下架双门(3门、1门)')
  await expect(results(app)).toHaveText([/3门\s*下架成功/, /1门\s*下架成功/])
  await app.tap(/^上架商品\(/)
  await app.expectTitle('选择商品')
  await tick(app, '白桃气泡水')
  await app.tap('上架商品(已选1件)')
  await app.answer('同时上架双门')
  await expect(app.dialog).toContainText('确定要为双门(3门、1门)上架已选择商品?')
  await expectHandy(app)
})

test('a door that refuses says why, and the choice stays for another try', async ({ app }) => {
  await app.startOn(shelvesOf(15, 2))
  await expect(app.block('鲜榨橙汁')).toContainText('已过期2天')
  await expect(app.block('原味薯片')).toContainText('保质期余3天')
  await expect(app.block('每日坚果')).not.toContainText('保质期')
  await app.tap('下架商品')
  await app.block('鲜榨橙汁').getByRole('heading').click()
  await app.tap('下架商品(已选1件)')
  await app.answer('同时下架双门')
  await expect(results(app)).toHaveText([/1门\s*下架成功/, /2门\s*失败/])
  // Waits at most a second for the toast to be gone, so the one expected next comes from the tap
  // on the details and is no leftover.
  await expect(app.toast).toBeHidden({ timeout: 1000 })
  await app.answer('查看详情')
  await app.expectToast('柜门状态异常，暂不能修改在售商品')
  await app.answer('取消')
  await expect(app.block('鲜榨橙汁').getByRole('checkbox')).toBeChecked()
})

test('the threshold is changed, and a template whose goods failed to save is not made twice', async ({ app }) => {
  await app.startOn(shelvesOf(1, 2))
  await expect(app.text('库存 < 货柜容量的30%时，货柜缺货')).toBeVisible()
  await app.tap('阈值修改')
  const slider = app.dialog.getByRole('slider')
  // Playwright clicks the middle of an element, which moves the slider from 30 to 50.
  await slider.click()
  await app.answer('确定')
  await expect(app.text('库存 < 货柜容量的50%时，货柜缺货')).toBeVisible()

  const [made, saved] = [app.sentTo(/createTemplate/), app.sentTo(/saveOrUpdateTemplateSku/)]
  await app.tap('创建为模板')
  await app.field('请输入商品模版名称').fill('大厅常备')
  await app.answer('确定')
  await app.expectToast('请输入完整的信息！')
  await app.field('请输入描述').fill('一号门')
  await expectHandy(app)
  // The template itself is created and then its goods fail. The second confirmation has to send
  // the goods again, unchanged, and no second createTemplate.
  await app.page.route(/saveOrUpdate/, (route) => route.fulfill({ json: { code: 400, message: '请重试' } }), {
    times: 1,
  })
  await app.answer('确定')
  await app.expectToast('请重试')
  await app.answer('确定')
  await app.expectToast('创建成功！')
  expect(made).toEqual([{ templateName: '大厅常备', remark: '一号门' }])
  expect(saved[1]).toEqual(saved[0])
  expect(saved[1]?.addSkuList).toHaveLength(14)
  // 50 is the threshold set by the slider above, not the 30 the cabinet began with.
  expect(saved[1]?.addSkuList).toContainEqual(
    expect.objectContaining({ skuType: 'ADD_TEMPLATE_SKU', skuId: 1004, price: 3, stockThreshold: 50 }),
  )
})

test('goods of two libraries go to both doors; the other door names its exclusive pairs and is tried again', async ({
  app,
}) => {
  await openPutAway(app, 1, 2)
  await expect(app.text('已上架商品数量: 14/20')).toBeVisible()
  await expect(names(app).first()).toBeVisible()
  await tick(app, '原味薯片')
  await tick(app, '鲜榨橙汁')
  await app.tap('默认商品库')
  await pickLibrary(app, '景区饮品')
  await expect(app.block('鲜榨橙汁').getByLabel('已在其他商品库选择')).toBeVisible()
  // Ticking the juice here moves it to this library instead of adding it twice: the count stays at
  // 2, and the request carries the library's skuGroupId 200002.
  await tick(app, '鲜榨橙汁')

  const sent = app.sentTo(SUBMIT)
  await app.tap('上架商品(已选2件)')
  await line(app, '原味薯片').getByLabel('单价').fill('7')
  await line(app, '鲜榨橙汁').getByLabel('容量').fill('6')
  await expectHandy(app)
  await app.answer('同时上架双门')
  await app.answer('完成上架')
  await expect(results(app)).toHaveText([/1门\s*上架成功/, /2门\s*失败/])
  await app.answer('查看详情')
  await expect(app.dialog).toContainText(/原味薯片.*在售商品\s*脆脆谷番茄味薯条/s)
  await app.answer('确定')
  await app.answer('取消')

  // The chips exclude the fries on sale behind the second door, so they leave the list, and just
  // the door that failed is tried again.
  await line(app, '原味薯片').getByRole('button', { name: '移除' }).click()
  await app.answer('上架另一门')
  await app.answer('完成上架')
  await expect(results(app)).toHaveText([/2门\s*上架成功/])
  await app.expectTitle('QM2000001在售商品')
  await expect(app.block('原味薯片')).toContainText('¥7.00')
  const juice = { type: 'PUT_AWAY', skuId: 1012, skuGroupId: 200002, price: 9.4, capacity: 6 }
  // Arrays must match in length, so the second door's refused try sent no request of this kind:
  // the exclusive pair was found before the submit.
  expect(sent).toMatchObject([
    { doorNum: 'DEFAULT_DOOR', onSkuInfoBoList: [{ skuId: 1019, skuGroupId: 200001, price: 7, capacity: 0 }, juice] },
    { doorNum: 'RIGHT_DOOR', onSkuInfoBoList: [juice] },
  ])
})

test('exclusive goods keep the cart shut; a broken strategy is explained, mended, and more can follow', async ({
  app,
}) => {
  await openPutAway(app, 7, 4)
  await tick(app, '无糖苏打水')
  const refusal = { json: { code: 201, message: '互斥校验失败' } }
  // The first tap meets a failed check and must not open the cart; the second gets the usual
  // answer, which reports the exclusive goods.
  await app.page.route(/getSkuAdvicePage/, (route) => route.fulfill(refusal), { times: 1 })
  await app.tap('上架商品(已选1件)')
  await app.expectToast('互斥校验失败')
  await app.tap('上架商品(已选1件)')
  await expect(app.dialog).toContainText('操作失败，存在互斥商品！')
  await app.answer('确定')
  // Drops the soda: the cola ticked below makes the count 1, not 2.
  await app.screen.getByRole('checkbox', { name: '批量选择' }).click()

  // This cabinet weighs, and fresh food has no weight model.
  await app.field(SEARCH).fill('三明治')
  await app.field(SEARCH).press('Enter')
  await expect(app.block('三明治').getByRole('checkbox')).toBeDisabled()

  await tick(app, '经典可乐')
  await app.tap('上架商品(已选1件)')
  await app.dialog.getByLabel('单价').fill('2.5')
  await app.answer('上架当前门')
  await app.answer('完成并继续上架')
  await app.answer('查看详情')
  await app.expectTitle('上架失败原因')
  await expect(app.block('运营策略基础信息')).toContainText(/价格白名单.*长期.*价格区间: 3.00~6.00/s)
  await app.tap('返回')
  await app.answer('取消')
  await expect(app.dialog.getByRole('alert')).toHaveText('售价须在3.00～6.00元之间(白名单)')

  // 5 is inside 3.00 to 6.00. Going on with more goods leaves the page open, with the cart empty
  // and the count on sale renewed.
  await app.dialog.getByLabel('单价').fill('5')
  await app.answer('上架当前门')
  await app.answer('完成并继续上架')
  await expect(app.text('已上架商品数量: 13/20')).toBeVisible()
  await expect(app.button('上架商品(已选0件)')).toBeVisible()
  await expect(app.dialog).toBeHidden()
  await app.tap('返回')
  await expect(app.block('经典可乐')).toContainText('¥5.00')
})

test('goods that go on sale during a distribution join its list, at their last price', async ({ app }) => {
  await app.logIn(1)
  await scanDoor(app, '扫码配货', 'https://qr.quellmark.example/little/v1/QM2000002')
  await app.tap('修改在售商品')
  await app.tap(/^上架商品\(/)
  await app.expectTitle('选择商品')
  await tick(app, '拿铁咖啡')
  await app.tap('上架商品(已选1件)')
  await app.answer('确认上架')
  await app.answer('完成上架')
  await app.expectTitle('QM2000002在售商品')
  // The price changes after the goods went on sale, from 6.50 to 7.20, and the distribution has to
  // show the later one on return.
  await app.block('拿铁咖啡').getByRole('button', { name: '¥6.50' }).click()
  await app.dialog.getByLabel('单价').fill('7.2')
  await app.answer('确定')
  await app.expectToast('修改成功！')
  await app.tap('返回')
  await expect(named(cards(app, '补货商品'), '拿铁咖啡')).toContainText('7.20')
})

test('staff without the rights see the goods, and can change none', async ({ app }) => {
  // One replacement serves all three parameters: 2000001 becomes 2030001, QM2000001 becomes
  // QM2030001 and merchantId 2000 becomes 2030.
  await app.startOn(shelvesOf(1, 2).replaceAll('2000', '2030'), 3)
  await app.button(/^¥/).first().click()
  await app.expectToast('暂无权限')
  await expect(app.button(/^[上下]架/)).toHaveCount(0)
})

test('on a slow line, nothing starts from a stock model or threshold that has not come yet', async ({ app }) => {
  const release = await app.hold(/getMerchantConfigApp|stockApp\/selectMachineStateApp/)
  await app.startOn(shelvesOf(1, 2))
  await expect(names(app)).toHaveCount(14)
  for (const name of ['上架商品(14/20)', '导入模板', '阈值修改']) await expect(app.button(name)).toBeDisabled()
  release()
  await app.tap('上架商品(14/20)')
  await app.expectTitle('选择商品')
  await tick(app, '原味薯片')
  await app.tap('上架商品(已选1件)')
  await expect(app.dialog.getByLabel('容量')).toBeVisible()
})

test('a stock model or threshold that failed to load is loaded again by the tap, and without it nothing starts', async ({
  app,
}) => {
  const settings = /getMerchantConfigApp|stockApp\/selectMachineStateApp/
  let failures = 0
  await app.page.route(settings, (route) =>
    route.fulfill({ json: { code: 201, message: `第${++failures}次读取失败` } }),
  )
  await app.startOn(shelvesOf(1, 2))
  await expect(names(app)).toHaveCount(14)
  // The page itself has read both once.
  for (const [index, name] of ['上架商品(14/20)', '导入模板', '阈值修改'].entries()) {
    // Loading used up answers 1 and 2, so the first button shows 3, then 4 and 5. A tap that read
    // more than one setting would put the later numbers out.
    await app.tap(name)
    await app.expectToast(`第${index + 3}次读取失败`)
  }
  await expect(app.dialog).toBeHidden()

  await app.page.unroute(settings)
  // A success without data counts as a failure as well; being spent after one use, it lets the
  // next tap read the threshold of 30.
  await app.page.route(settings, (route) => route.fulfill({ json: { code: 200, data: null } }), { times: 1 })
  await app.tap('阈值修改')
  await app.expectToast('操作失败')
  await app.tap('阈值修改')
  await expect(app.dialog.getByRole('slider')).toHaveValue('30')
  await app.answer('取消')
  await app.tap('上架商品(14/20)')
  await app.expectTitle('选择商品')
  await tick(app, '原味薯片')
  await app.tap('上架商品(已选1件)')
  await expect(app.dialog.getByLabel('容量')).toBeVisible()
})
