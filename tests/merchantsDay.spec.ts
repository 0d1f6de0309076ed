// From nothing to a full cabinet, through the screens alone: each area works with what the one before has left.
import { card as cabinetCard, search as searchCabinets } from './cabinets/cabinetWalk'
import { backToTabs, keepWithinOneDay } from './dayWalk'
import { cards, expectHome, named, numberIn, scanDoor } from './door/doorWalk'
import { changeSource, searchGoods } from './libraries/libraryWalk'
import { changeUser } from './organizations/organizationWalk'
import { listCard, listCards, openList } from './stock/pickingWalk'
import { barcodeOf, rows, showScope, TOP } from './strategies/strategyWalk'
import { goodsRows, openEditor, save, tick as tickRow } from './templates/templateWalk'
import { type App, account, expect, test } from './walk'

test.beforeEach(keepWithinOneDay)

/**
 * The merchant and the library are made by the test, but the cabinet already exists and belongs to
 * another merchant until it is moved.
 */
const [MERCHANT, LIBRARY, CABINET] = ['钱江店', '夏日精选', 'QM1211022']
const [WATER, COFFEE, NUTS] = ['天然矿泉水', '拿铁咖啡', '每日坚果']

/**
 * Without `exact`, a short name such as "价格" would also match fields whose longer names contain
 * it.
 */
const textbox = (app: App, name: string) => app.screen.getByRole('textbox', { name, exact: true })
/**
 * Assertions with arrays also compare the number of elements, so hidden articles must be left out.
 */
const records = (app: App) => app.screen.locator('article:visible')

/**
 * Needs the tab bar in sight, so callers return to the tabs first. It ends on the cabinet's detail
 * page.
 */
async function openCabinet(app: App) {
  await app.openTab('货柜')
  await searchCabinets(app, CABINET)
  await cabinetCard(app, CABINET).click()
  await app.expectTitle(`${CABINET}货柜详情`)
}

// The same numbers run through the steps. Capacities of 12, 10 and 8 make 30; the door is filled
// with 9, 10 and 6, which makes 25; the count then finds 2 coffees missing and leaves 23. Changing
// one of them changes the expected records and shortages further down.
test('a new merchant gets a cabinet and has it filled and counted; stock and records agree', async ({ app, page }) => {
  const head = account(2)
  // Both new numbers keep the digits after the third of the first account's number and differ in
  // their prefix, so the two accounts cannot collide.
  const [owner, replenisher] = [`139${head.slice(3)}`, `177${head.slice(3)}`]

  await test.step('the top organization makes a library', async () => {
    await page.goto('/')
    await app.submitLogin(head)
    await app.workIn(TOP)
    await app.go('商品库')
    await app.go('创建商品库')
    await app.field('请输入商品库名称').fill(LIBRARY)
    await app.field('请输入描述').fill('新店的第一批商品')
    await app.go('完成,去添加商品', '添加商品')
    // Each search replaces the results of the one before, so the ticks must outlive it; the
    // template step later finds exactly these three goods in the library.
    for (const goods of [WATER, COFFEE, NUTS]) {
      await searchGoods(app, goods)
      await app.tick(goods)
    }
    await app.go('确认', '商品库')
    await backToTabs(app)
  })

  await test.step('… a merchant who may sell from it, with an administrator', async () => {
    await app.openTab('我的')
    await app.go('新增组织', '组织选择')
    await app.go('确认选择,开始创建', '基本信息填写(1/3)')
    await app.radio('商户').click()
    await app.field('请输入名称').fill(MERCHANT)
    await app.field('请输入负责人').fill('许诺')
    await app.field('请输入负责人电话').fill(owner)
    await app.field('请输入客服电话').fill('95188')
    await app.go('下一步', '运营设置(2/3)')
    // The page of rights is opened and confirmed unchanged, so the merchant gets the rights it
    // offers at first.
    await app.go('点击设置权限', '功能权限设置')
    await app.go('确认', '运营设置(2/3)')
    await app.go('点击分配商品库', '商品权限设置')
    // The merchant later picks its template's goods from this library.
    await app.tick(LIBRARY)
    await app.go('确认', '运营设置(2/3)')
    await app.tap('请选择支付配置')
    await app.dialog.getByRole('option', { name: `${TOP}（收直）` }).click()
    await app.go('下一步', '其余设置(3/3)')
    // This answer asks for an administrator's account as well, with which the merchant logs in
    // later by the phone number given above.
    await app.radio('是').click()
    await app.field('请输入用户名称').fill('许诺')
    await app.tap('确认创建')
    await app.expectToast('创建成功！')
  })

  await test.step("… a replenisher's account there", async () => {
    await app.go('账号管理')
    await app.go('新增账号', '组织选择')
    await app.search(MERCHANT)
    await app.radio(MERCHANT).click()
    await app.go('确定选择,开始创建', '新增账号')
    await app.field('请输入名称').fill('何小满')
    await app.field('请输入手机号').fill(replenisher)
    await app.tap(/^(角色|请选择角色)/)
    await app.dialog.getByRole('option', { name: '补货员' }).click()
    // This closes the choice of role; the next tap sends the form, and the last answer puts away
    // the message of success.
    await app.answer('确定')
    await app.tap('确定')
    await expect(app.dialog).toContainText('账号创建成功!')
    await app.answer('确定')
    await app.expectTitle('账号管理')
    await backToTabs(app)
  })

  await test.step("… and a strategy that binds the merchant's coffee to 7 yuan", async () => {
    await app.openTab('首页')
    await app.go('运营策略')
    await app.go('新增策略')
    await textbox(app, '策略名称').fill('新店咖啡价')
    await textbox(app, '描述').fill('开业统一价')
    await app.tap('品牌预留')
    await app.dialog.getByRole('option', { name: /^价格策略/ }).click()
    await app.go('确定', '策略详情')
    await app.go('手动新增条目')
    await textbox(app, '商品条码').fill(barcodeOf(COFFEE))
    await textbox(app, '价格').fill('7')
    await app.go('确定', '策略详情')
    await showScope(app, '商户')
    await app.go('编辑应用商户', '修改范围')
    // The strategy is narrowed to the one merchant, so its price rule does not reach the others.
    await app.text('部分组织').click()
    await app.go('下一步', '添加组织')
    await app.search(MERCHANT)
    await app.tick(MERCHANT)
    await app.tap('保存')
    await app.answer('确定')
    await app.expectToast('添加成功')
    await expect(rows(app)).toHaveText([new RegExp(MERCHANT)])
    await backToTabs(app, '运营策略')
  })

  await test.step("another merchant's cabinet moves to the new one, and is bound to the library", async () => {
    await openCabinet(app)
    await app.go('更换组织', '选择组织')
    // Just the end of the name is matched, so the button may show other text before the merchant's
    // name.
    await app.tap(new RegExp(`${MERCHANT}$`))
    await app.tap('确定')
    await app.answer('确定')
    await app.expectTitle(`${CABINET}货柜详情`)
    // Moving the cabinet takes its door out of service. The list must show this too, and a later
    // step has to resume the sale.
    await expect(app.region('1门')).toContainText('未投放')
    await backToTabs(app)
    await expect(cabinetCard(app, CABINET)).toContainText('未投放')

    await app.openTab('首页')
    await app.go('商品库')
    await app.card(LIBRARY).getByRole('button', { name: LIBRARY }).click()
    await app.tab('绑定货柜').click()
    await app.go('添加货柜')
    await app.tick(CABINET)
    await app.tap('确认')
    await app.answer('确定')
    await app.expectTitle('商品库详情')
    await backToTabs(app, '商品库')
  })

  await test.step('changed to the merchant, the app shows its one cabinet and its two accounts', async () => {
    await app.tap(TOP)
    await app.workIn(MERCHANT)
    // The non-digit before the 1 keeps totals such as 11 or 21 from passing.
    await expect(app.button(/^货柜总数/)).toHaveText(/\D1$/)
    await app.openTab('我的')
    await app.go('账号管理')
    // The account made last comes first, and the array allows no third one.
    await expect(records(app)).toHaveText([/何小满.*补货员/, /许诺.*系统管理员/])
    await backToTabs(app)
  })

  await test.step('the merchant logs in and applies a template; the strategy refuses the coffee at 6.50', async () => {
    await changeUser(app, owner)
    await app.go('商品模板', '商品模版')
    await app.go('创建商品模版')
    await app.field('请输入商品模版名称').fill('开业陈列')
    await app.go('创建完成', '商品模版')
    await app.go(/^开业陈列/, '商品模版详情')
    await openEditor(app)
    await app.go('添加商品')
    // The page for adding goods may offer another library, so the source is changed before
    // everything is ticked.
    await changeSource(app, LIBRARY)
    await expect(goodsRows(app)).toHaveCount(3)
    await app.tick('全选')
    await app.go('确认', '编辑商品')
    for (const [goods, capacity] of Object.entries({ [WATER]: '12', [COFFEE]: '10', [NUTS]: '8' })) {
      await named(goodsRows(app), goods).getByRole('button', { name: /^¥/ }).click()
      // Only capacities are set here. Prices stay as the library gives them, so the coffee keeps
      // the 6.50 that the strategy will refuse.
      await app.dialog.getByLabel('容量:').fill(capacity)
      await app.answer('确定')
    }
    await save(app, '保存并应用')
    await app.expectTitle('添加货柜')
    await tickRow(app, CABINET)
    await app.tap('确认')
    await app.answer('确定')
    // One list item means that the water and the nuts passed and the coffee alone was refused.
    await expect(app.dialog.getByRole('listitem')).toHaveText([/拿铁咖啡.*售价须为7\.00元/])
    await app.field('价格').fill('7')
    await app.answer('确认')
    await app.expectTitle('商品模版详情')
    // The price corrected in the dialog must also have reached the template, not just the cabinet.
    await expect(named(goodsRows(app), COFFEE)).toContainText('¥7.00')
    await backToTabs(app, '商品模版')
  })

  await test.step("the door goes on sale, with nothing of its former owner's sales", async () => {
    await openCabinet(app)
    // The cabinet had another owner before, whose sales of this month must not be counted for the
    // new one.
    await expect(app.region('1门销售')).toContainText(/^0\.00\s*本月销售额/)
    await app.tap('恢复售卖')
    await app.answer('确定')
    await expect(app.region('1门')).toContainText('在售')
    await app.go('在售商品', `${CABINET}在售商品`)
    // The array of three demands exactly three rows, each with a stock of 0.
    await expect(goodsRows(app)).toContainText(Array(3).fill('当前库存: 0'))
    await expect(app.text(/滞销|低销|热销/)).toHaveCount(0)
    await backToTabs(app, `${CABINET}货柜详情`)
  })

  await test.step('a picking list is made for the empty door, with 6 nuts in place of 8, and printed', async () => {
    await app.openTab('首页')
    // The number on the button tells that one cabinet needs goods; it must be gone once the door
    // is filled.
    await expect(app.button(/^库存管理/)).toHaveText(/1/)
    await app.go('备货单')
    await openList(app, CABINET)
    const lines = app.screen.getByRole('listitem')
    // With the door empty, each suggested amount is the full capacity set in the template.
    await expect(lines).toHaveText([/矿泉水.*建议值: 12/, /咖啡.*建议值: 10/, /坚果.*建议值: 8/])
    await numberIn(named(lines, NUTS)).fill('6')
    await app.tap('生成并锁定')
    await app.answer('确定')
    await app.expectTitle('备货单')
    await app.tab('已生成').click()
    await expect(listCards(app)).toHaveText([/已锁定/])
    await listCard(app, CABINET).getByRole('checkbox').click()
    await app.tap('打印')
    await app.dialog.getByText('每个备货单独立打印').click()
    // `exact` keeps the paper width from matching longer texts that contain it, such as the
    // printer's name.
    await app.dialog.getByText('58mm', { exact: true }).click()
    await app.answer('确定')
    await app.dialog.getByRole('option', { name: '模拟打印机 58mm' }).click()
    await app.answer('确定')
    // `[^*]*` allows no other asterisk between a product and its amount, so each amount must
    // belong to its own product: 12 waters, 10 coffees and 6 nuts. The preview gets its own limit
    // of 30 seconds.
    await expect(app.dialog.getByRole('article')).toHaveText(
      /货柜编码：QM1211022.*打印人：许诺.*矿泉水[^*]*\*12.*咖啡[^*]*\*10.*坚果[^*]*\*6[^*]*全切$/,
      { timeout: 30_000 },
    )
    await app.answer('关闭')
    await backToTabs(app)
  })

  await test.step('the replenisher logs in and fills the door, but has only 9 waters', async () => {
    await changeUser(app, replenisher)
    await expect(app.tabBar.getByRole('button')).toHaveText(['首页', '我的'])
    await scanDoor(app, '扫码配货', CABINET)
    // The amounts to fill come from the picking list, so the nuts show the corrected 6 and not the
    // suggested 8.
    await expect(cards(app)).toHaveText([/矿泉水.*补：12/, /咖啡.*¥7\.00.*补：10/, /坚果.*补：6/])
    await app.tap('开门')
    await app.answer('确定')
    // Three waters fewer than the list asks for, which later shows as a shortage of 3.
    await numberIn(named(cards(app), WATER)).fill('9')
    await app.tap('确认提交')
    await expectHome(app, '配货成功！')
    await expect(app.button(/^库存管理/)).not.toHaveText(/\d/)
  })

  await test.step('… and counts it: 2 coffees are missing', async () => {
    await scanDoor(app, '扫码盘点', CABINET)
    // The system's stock is what was really put in, 9 waters and not the 12 of the list.
    await expect(cards(app)).toHaveText([/矿泉水.*系统库存: 9/, /咖啡.*系统库存: 10/, /坚果.*系统库存: 6/])
    await numberIn(named(cards(app), COFFEE)).fill('8')
    await app.tap('确认提交')
    await expectHome(app, '盘点完成！')
  })

  await test.step('the merchant finds the picking list used up, and both jobs in the records', async () => {
    await changeUser(app, owner)
    await app.go('备货单')
    // Filling used up the list, so the cabinet is back among those without one, with 25 - 2 = 23
    // as both its stock and its last count.
    await expect(listCards(app)).toHaveText([/当前库存\/最近核对: 23\/23/])
    await app.tab('已生成').click()
    await expect(app.text('暂无数据')).toBeVisible()
    await backToTabs(app)

    await app.go('理货记录')
    await expect(records(app)).toHaveText([/盘亏 2.*盘前库存: 25 ｜ 盘后库存: 23.*何小满/])
    await app.tab('配货').click()
    await expect(records(app)).toHaveText([/配前库存: 0 ｜ 配后库存: 25.*何小满/])
    await app.go(new RegExp(CABINET), `${CABINET}配货详情`)
    // Each row sets the amount put in against the amount on the list and the one first suggested:
    // 9 against 12/12 for the waters, 6 against 6/8 for the nuts.
    await expect(goodsRows(app)).toHaveText([
      /矿泉水.*配货数量: 9 ｜ 核对\/建议数量: 12\/12/,
      /咖啡.*配货数量: 10 ｜ 核对\/建议数量: 10\/10/,
      /坚果.*配货数量: 6 ｜ 核对\/建议数量: 6\/8/,
    ])
    await backToTabs(app, '理货记录')
  })

  await test.step("the stock, its changes and the door's goods say the same", async () => {
    await app.go('库存管理')
    // The shortage is the capacity less the stock, 30 - 23 = 7, which the rows of the detail page
    // split into 2, 2 and 3.
    await expect(records(app)).toHaveText([/备货单:\s*未创建.*当前库存 23.*缺货数 7.*商品容量 30/])
    await app.go(new RegExp(CABINET), `${CABINET}货柜库存详情`)
    await expect(app.region('货柜')).toContainText(/上次配货后库存:\s*25.*上次盘存后库存:\s*23/)
    await expect(goodsRows(app)).toHaveText([
      /坚果.*当前库存: 6 .*缺货数: 2/,
      /咖啡.*当前库存: 8 .*缺货数: 2/,
      /矿泉水.*当前库存: 9 .*缺货数: 3/,
    ])
    await app.go('返回', '库存管理')
    await app.tab('库存变动记录').click()
    // The count made last stands on top. It adds one entry, for the coffee, because the other two
    // goods were counted as the system had them.
    await expect(records(app)).toHaveText([
      /咖啡.*变动前库存: 10\s*变动后库存: 8\s*盘点/,
      /坚果.*变动前库存: 0\s*变动后库存: 6\s*配货/,
      /矿泉水.*变动前库存: 0\s*变动后库存: 9\s*配货/,
      /咖啡.*变动前库存: 0\s*变动后库存: 10\s*配货/,
    ])
    await backToTabs(app)

    await openCabinet(app)
    await app.go('在售商品', `${CABINET}在售商品`)
    // The coffee sells at the strategy's price, and stock and capacity agree with the records
    // above.
    await expect(goodsRows(app)).toHaveText([
      /坚果.*当前库存: 6 \| 容量: 8.*¥5\.90/,
      /咖啡.*当前库存: 8 \| 容量: 10.*¥7\.00/,
      /矿泉水.*当前库存: 9 \| 容量: 12.*¥2\.00/,
    ])
  })
})
