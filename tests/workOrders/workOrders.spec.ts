/*
 * Takes work orders through their life as the user sees it: listed, reported, cancelled,
 * resubmitted, accepted and closed by returning a part. The tests fill the forms badly first and
 * then well, and compare both the page and the request that was sent. The recorders from sentTo
 * are set up before the first submit, so that a request sent too early or twice would show in the
 * final comparison.
 */
import { readFileSync } from 'node:fs'
import { startOnDetail } from '../cabinets/cabinetWalk'
import { expectHandy } from '../handy'
import { choose, picture } from '../pictureWalk'
import { type App, expect, test } from '../walk'
import { cards, LIST, openWorkOrder } from './workOrderWalk'

const head = (app: App) => app.screen.locator('.card').first()

/**
 * The options are on screen after the field has been clicked, so the order of the two steps
 * matters.
 */
async function pick(app: App, placeholder: string, option: string) {
  await app.field(placeholder).click()
  await app.screen.getByRole('option', { name: option }).click()
}

test('the tabs count and list what waits, and a search stays within its tab', async ({ app }) => {
  await app.startOn(LIST, 4)
  // A list of patterns also fixes the number and order of the tabs. The first count is the sum of
  // the four narrower ones: 1 + 1 + 2 + 1 = 5.
  await expect(app.screen.getByRole('tab')).toHaveText([
    /待我处理\s*5/,
    '未完修',
    '全部工单',
    /待验收\s*1/,
    /待退件\s*1/,
    /待支付\s*2/,
    /已驳回\s*1/,
  ])
  await expect(cards(app)).toHaveText([/冷柜故障\/制冷异常.*待验收.*QM2100002/])
  await app.tab(/^待支付/).click()
  await expect(cards(app)).toHaveText([/待支付验收通过.*QM2100006/, /QM2100004/])

  await app.tab(/^全部工单/).click()
  await app.field('货柜编码').fill('2100016')
  await app.tap('搜索')
  await expect(cards(app)).toHaveText([/已终止.*撤销时间/])
  await app.tab(/^未完修/).click()
  await expect(app.text('暂无数据')).toBeVisible()
  await app.tab(/^待我处理/).click()
  // Coming back to the main tab starts at its first part again, although 待支付 was the one last open
  // there.
  await expect(app.tab(/^待验收/)).toHaveAttribute('aria-selected', 'true')
})

test('a fault is reported with a scanned door, a photo and a video, shows under its cabinet, and is cancelled', async ({
  app,
  page,
}) => {
  const sent = app.sentTo(/workerOrderNew\/create$/)
  await startOnDetail(app, 2000001)
  // The wait starts before the click, because the reply may come at once.
  const opened = page.waitForResponse(/getMachineNewDetail.*RIGHT_DOOR/)
  await app.tab(/^2门/).click()
  // The code of the second door is taken from the reply, so that the scan further down uses one
  // that the back end knows.
  const rightDoor = (await (await opened).text()).match(/R2000001\d+/)?.[0]
  await app.tap('货柜工单')
  await expect(app.text('暂无数据')).toBeVisible()
  await app.tap('新建工单')
  await app.expectTitle('提交工单')
  // The form is submitted three times before it is complete, and gets one step further each time:
  // first the missing photo or video, then the terms, then the empty fields.
  await expectHandy(app)
  await app.tap('提交工单')
  await app.expectToast('请至少上传1张照片或1个视频')

  await choose(app, app.button('添加图片'), [await picture(app, '门锁.png', 300, 200)])
  await expect(app.button('图片1')).toBeVisible()
  const buffer = readFileSync('backend/areas/orders/shopping.webm')
  await choose(app, app.button('添加视频'), [{ name: '门锁.webm', mimeType: 'video/webm', buffer }])
  await app.tap('视频1')
  // The property is read from the element, since the muted state of a video need not show as an
  // attribute.
  await expect(app.dialog.locator('video')).toHaveJSProperty('muted', true)
  await app.answer('关闭')
  await app.tap('扫码')
  await app.scan(`https://qr.quellmark.example/little/v1/${rightDoor}`)
  // The scanned address holds nothing but the door's code, so the door's number has to be looked
  // up from it.
  await expect(app.field('柜门')).toHaveValue('2门')

  await app.tap('提交工单')
  await expectHandy(app)
  await app.answer('同意本条款,下次不再提示')
  await app.tap('提交工单')
  await expect(app.screen.getByRole('alert')).toHaveText([
    '请选择问题类型',
    '请输入问题描述',
    '请输入联系人',
    '请输入电话号码',
    '请选择上门城市',
    '请输入详细地址',
  ])
  await pick(app, '请选择问题类型', '智能套件')
  await app.field('请输入问题描述').fill('右门不落锁')
  // Another region is chosen first so that 联系本人 has something to replace; otherwise the check for
  // 中国 might pass without any change.
  await app.tap(/^所属地/)
  await app.dialog.getByText('中国香港').click()
  await app.answer('确定')
  await app.tap('联系本人')
  await expect(app.button('所属地 中国')).toBeVisible()
  await app.tap('请选择城市')
  await app.dialog.getByText('浙江省').click()
  await app.dialog.getByText('宁波市').click()
  await app.field('请输入详细地址').fill('文三路128号')
  // The second click must not report the fault again. The comparison below allows a single
  // request.
  await app.button('提交工单').dblclick()
  await app.expectToast('提交成功！')
  // Fields left out here aren't compared, but the lengths of the lists are: one request with two
  // files, photo before video. The door's number stems from the scan, and the region's codes run
  // from province to city.
  expect(sent).toMatchObject([
    {
      faultType: 17,
      doorNum: 2,
      regionCode: [330000, 330200],
      fileList: [{ fileType: 'image/png' }, { fileType: expect.stringMatching(/^video/) }],
    },
  ])

  await expect(cards(app)).toHaveText([/智能套件.*待受理.*QM2000001/])
  await cards(app).click()
  await expect(app.infoRow('故障货柜')).toContainText('QM2000001(2门)')
  await expect(app.infoRow('上门城市')).toContainText('浙江省/宁波市')
  // As long as the work order waits to be taken on, its page has no tabs. They come with the
  // cancellation, which the check further down waits for.
  await expect(app.screen.getByRole('tab')).toHaveCount(0)
  await app.tap('撤销申请')
  await app.answer('确定')
  await expect(app.dialog.getByRole('alert')).toHaveText('请输入撤销原因')
  await app.field('请输入撤销原因').fill('已自行修好')
  await app.answer('确定')
  await expect(head(app)).toContainText('已终止')
  await expect(app.screen.getByRole('tab')).not.toHaveCount(0)
  await expect(app.text('解决方案')).toHaveCount(0)
  await app.tap('返回')
  // The list has to show the new state on the return, not the one it was left with.
  await expect(cards(app)).toHaveText([/已终止/])
})

test('a rejected one is resubmitted for its own door, and never for a door or a cabinet that is not there', async ({
  app,
  page,
}) => {
  // Recorded from the start, so the comparison at the end also proves that the unknown codes were
  // never sent.
  const sent = app.sentTo(/resubmitWorkOrder$/)
  await openWorkOrder(app, 'QM2100003')
  await app.tap('重新提交')
  await expect(app.field('柜门')).toHaveValue('2门')
  await app.screen.getByRole('checkbox').click()
  await app.answer('同意本条款,下次不再提示')

  const code = app.field('请输入故障货柜编码')
  // One digit more makes a code that no cabinet has. Once it is erased, the door of the rejected
  // work order must be back and not a default.
  await app.type(code, '4')
  await app.expectToast('未查询到该货柜')
  await app.erase(code, 1)
  await expect(app.field('柜门')).toHaveValue('2门')
  // Filling and submitting follow each other directly, so the submit itself has to find out that
  // the cabinet doesn't exist.
  await code.fill('QM404')
  await app.tap('提交工单')
  await app.expectToast('未查询到该货柜')
  await app.tap('扫码')
  // The pattern ends with the code, so just the lookup of R1 is answered here; the other cabinets
  // still go to the back end.
  await page.route(/getMachine\?machineCode=R1$/, (route) => route.fulfill({ json: { code: 200, data: { doors: 1 } } }))
  await app.scan('R1')
  await expect(code).toHaveValue('R1')
  await expect(app.field('柜门')).toHaveValue('1门')

  await code.fill('QM2100003')
  // The choice of all doors travels as an empty doorNum, as the request below shows.
  await pick(app, '柜门', '全部门')
  await app.tap('提交工单')
  await app.expectTitle('售后工单')
  await expect(cards(app)).toHaveText([/待受理/])
  expect(sent).toMatchObject([
    { subWorkOrderId: '3', machineCode: 'QM2100003', doorNum: '', faultDesc: '柜门玻璃起雾', fileList: [{}] },
  ])
})

test('a repair is accepted with the lowest rating, though the regions and the reply are lost', async ({
  app,
  page,
}) => {
  const sent = app.sentTo(/workerOrderNew\/check$/)
  // The names of the regions can't be loaded, so the city falls back to "--" while the rest of the
  // page must go on working.
  await page.route(/getAllDistricts/, (route) => route.abort())
  await openWorkOrder(app, 'QM2100002')
  await expect(app.infoRow('上门城市')).toContainText('--')
  await expect(app.button('查看更多')).toHaveCount(1)
  await app.tap('查看更多')
  await expect(app.button('收起')).toBeVisible()
  await expectHandy(app)

  await app.tap('去验收')
  // Going to 仍未解决 and back drops the rating chosen before, so confirming must ask for it again.
  await app.answer('满意')
  await app.dialog.getByRole('radio', { name: '仍未解决' }).click()
  await app.dialog.getByRole('radio', { name: '已解决' }).click()
  await app.answer('确定')
  await expect(app.dialog.getByRole('alert')).toHaveText('请选择满意度')
  // The lowest rating is sent as 0. A plain test for truth would take it for a missing choice,
  // which is why this one is used here.
  await app.answer('非常不满')
  await expectHandy(app)
  // The back end carries out the acceptance and the reply is thrown away, so the page has to learn
  // the new state by reading the work order again.
  await page.route(/workerOrderNew\/check$/, async (route) => {
    await route.fetch()
    await route.abort()
  })
  await app.answer('确定')
  await expect(head(app)).toContainText('已完结')
  await expect(app.text('请验收')).toBeHidden()
  // One entry means that the lost reply didn't lead to a second acceptance.
  expect(sent).toEqual([{ subWorkOrderId: 2, isResolved: 1, satisfaction: 0, suggestion: '' }])
})

test('returning the part lifts the lock, and the cabinet can then change organization', async ({ app }) => {
  await startOnDetail(app, 1211013, 2, '云栖智售总部')
  await app.tap('货柜工单')
  await cards(app).click()
  await expect(app.infoRow('故障商户')).toContainText('西湖便利')
  await app.tab(/^物流信息/).click()
  // While the part is out, the panel says that the cabinet is locked and has no shipment yet. This
  // is the state that the rest of the test lifts.
  await expect(app.panel).toContainText(/系统已自动锁柜.*暂无物流信息/)

  await app.tap('去退件')
  await app.answer('确定')
  await expect(app.dialog.getByRole('alert')).toHaveText([
    '请选择物流类型',
    '请录入物流单号',
    '请输入收件人信息',
    '请上传图片',
  ])
  await expectHandy(app)
  await pick(app, '请选择物流类型', '未知')
  await app.answer('扫码')
  // The scan takes the place of typing the shipment's number, which shows up again in the
  // logistics panel.
  await app.scan('SF1234567890')
  await app.field('请输入收件人信息').fill('备件仓')
  await choose(app, app.button('添加图片'), [await picture(app, '面单.png', 300, 200)])
  await expect(app.button('删除图片1')).toBeVisible()
  await app.answer('确定')
  await expect(head(app)).toContainText('已完结')
  // Once the work order is finished the page stands on the costs, so the logistics have to be
  // opened again to see the shipment.
  await expect(app.tab(/^费用情况/)).toHaveAttribute('aria-selected', 'true')
  await app.tab(/^物流信息/).click()
  await expect(app.panel).toHaveText(/^快递1 -> 备件仓未知:SF1234567890/)
  await expectHandy(app)

  // Two steps lead back, from the work order to the list and from there to the cabinet it was
  // opened from.
  await app.tap('返回')
  await app.expectTitle('售后工单')
  await app.tap('返回')
  await app.tap('展开全部')
  await app.tap('更换组织')
  await app.tap(/滨江鲜食$/)
  await app.tap('确定')
  await app.answer('确定')
  // The change going through is the proof that the lock is gone, beyond what the work order's own
  // page says.
  await app.expectToast('更换成功！')
})
