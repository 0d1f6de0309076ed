/*
 * Walks the cabinet detail page as a user does: the figures of each door, the commands offered,
 * the settings dialogs and the move to another organization. A test reaches the page from the list
 * with openCabinets and openDetail, or lands on it with startOnDetail, and then acts through the
 * app fixture. Where a reply has to be bent, page.route is registered before the tap that sends
 * the request, since a route does not catch what has already gone out. Outcomes are read from the
 * screen, the address, the downloaded file or the recorded requests.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from '../walk'
import { openCabinets, openDetail, startOnDetail } from './cabinetWalk'

test('a two-door cabinet shows its information, and each door its own figures, code and goods', async ({
  app,
  page,
  context,
}) => {
  // The page reads the clipboard back further down, which the browser refuses without these
  // permissions.
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await openCabinets(app, 1)
  await openDetail(app, 'QM2000001')
  await app.expectTitle('QM2000001货柜详情')
  await app.tap('展开全部')
  await expect(app.region('货柜信息')).toContainText(
    /通电\s*启用中.*城西线；夜间补货线.* \| 理货上报.*晨光便利.*写字楼/,
  )
  await app.tap('复制')
  await app.expectToast('复制成功')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('QM2000001')

  const figures = { saleTotalByMonth: 88.5, saleTotalByDay: 0, orderNum: 7 }
  // The pattern needs RIGHT_DOOR in the address, so the first door keeps the figures of its real
  // reply. The second must then show 88.5 as 88.50 and 0 as 0.00, while the order count stays a
  // plain 7.
  await page.route(/DoorAppSaleData.*RIGHT_DOOR/, (route) => route.fulfill({ json: { code: 200, data: figures } }))
  await expect(app.region('1门销售')).toContainText(/\d\.\d\d\s*本月销售额/)
  await app.tab('2门').click()
  await expect(app.region('2门销售').locator('b')).toHaveText(['88.50', '0.00', '7'])

  await app.tap('展开')
  // The wait starts before the tap and is awaited after it; a download that began earlier than the
  // wait would be missed.
  const saving = page.waitForEvent('download')
  await app.tap('下载')
  await app.expectToast('保存成功')
  const download = await saving
  // The last four digits are not fixed, so the code inside the picture is compared with the file's
  // own name: R20000010042.png would have to carry R20000010042.
  expect(download.suggestedFilename()).toMatch(/^R2000001\d{4}\.png$/)
  expect(await readQrCode(await download.path())).toBe(
    `https://qr.quellmark.example/little/v1/${download.suggestedFilename().replace('.png', '')}`,
  )

  await app.tap('在售商品')
  await expect(page).toHaveURL(/goodsShelves\?machineCode=QM2000001&machineId=2000001&doorNumNew=2&doorNum=RIGHT_DOOR/)
})

test('a service that hangs takes away its own command alone, which comes when it is asked for', async ({ app }) => {
  const release = await app.hold(/getServiceId/)
  await startOnDetail(app, 2000001)
  await expect(app.button('照明设置')).toBeVisible()
  // Listening has to begin before the release, or the reply could arrive unheard and the test
  // would hang.
  const late = app.page.waitForResponse(/getServiceId/)
  release()
  await late
  // The late reply has arrived by now, yet the command stays away until the user asks for it with
  // the retry.
  await expect(app.button('支付宝准入门槛')).toBeHidden()
  await app.tap('部分信息加载失败，点击重试')
  await expect(app.button('支付宝准入门槛')).toBeVisible()
  await expect(app.button('部分信息加载失败，点击重试')).toBeHidden()
})

/**
 * Gives the text of the first barcode found in the file, or undefined when there is none, which
 * fails the caller's comparison.
 */
async function readQrCode(file: string) {
  const { prepareZXingModule, readBarcodes } = await import('zxing-wasm/reader')
  const wasm = await readFile(new URL(import.meta.resolve('zxing-wasm/reader/zxing_reader.wasm')))
  // The module is set up before the first read, with the binary from disk, so it need not load one
  // itself. Going through Uint8Array copies the bytes into a buffer that holds exactly this file.
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer } })
  return (await readBarcodes(await readFile(file)))[0]?.text
}

test('a cabinet moves to another organization only after a clean work-order check', async ({ app, page }) => {
  await openCabinets(app, 2, '云栖智售总部')
  await openDetail(app, 'QM1211013')
  await app.tap('更换组织')
  await expect(app.dialog).toContainText(/QM1211013.*工单待退件/)
  await app.answer('确定')
  await app.tap('返回')

  await openDetail(app, 'QM1211001')
  // The refusal travels in the body's code; the HTTP status is still 200. The page must show the
  // message and stay where it is.
  await page.route('**/checkMachineWorkOrderRisk', (route) =>
    route.fulfill({ json: { code: 201, message: '未能核查' } }),
  )
  await app.tap('更换组织')
  await app.expectToast('未能核查')
  // With the route gone the same tap gets the real answer, so nothing of the refused check may
  // linger.
  await page.unrouteAll()
  await app.tap('更换组织')
  await app.expectTitle('选择组织')
})

test("a door's settings are still there after reopening, and the other door keeps its own", async ({ app, page }) => {
  const control = (name: string) => app.dialog.getByLabel(name, { exact: true })
  // Waiting for the dialog to go keeps the next tap from landing while it still covers the page.
  async function save() {
    await app.answer('确定')
    await expect(app.dialog).toBeHidden()
  }
  await openCabinets(app, 1)
  await openDetail(app, 'QM2000001')
  await app.tab('2门').click()
  await app.tap('音量设置')
  await control('提示音量').fill('35')
  // One refusal, then the real service: the dialog has to stay open with 35 in it, because save()
  // confirms again without typing.
  await page.route('**/setMachineConfig', (route) => route.fulfill({ json: { code: 201, message: '未保存' } }), {
    times: 1,
  })
  await app.answer('确定')
  await app.expectToast('未保存')
  await save()
  await app.expectToast('配置成功！')
  await app.tap('自动停售')
  await control('非友好行为').click()
  await save()
  await app.tap('拍照设置')
  await control('盘点拍照').click()
  await save()
  await app.tap('支付宝准入门槛')
  await app.dialog.getByRole('radio', { name: '低门槛' }).click()
  await app.answer('确定')
  await expect(app.dialog).toContainText('设置为低门槛、高准入，可能会增加资损。')
  // This confirms the warning about the low threshold; the choice itself was confirmed just
  // before.
  await save()
  await app.tap('返回')

  // The second door must show what was saved above, the first what it had before: 35 against 60,
  // ticked against unticked.
  for (const [name, door, volume, checked, threshold] of [
    ['2门', 'RIGHT_DOOR', '35', true, '低门槛'],
    ['1门', 'DEFAULT_DOOR', '60', false, '中门槛'],
  ] as const) {
    // Both rounds differ in selectDoorNum alone, so that parameter has to choose the tab.
    await page.goto(
      `/#/pages/containerDetail/containerDetail?id=2000001&doorNum=2&machineCode=QM2000001&selectDoorNum=${door}`,
    )
    await expect(app.tab(name)).toHaveAttribute('aria-selected', 'true')
    await app.tap('音量设置')
    await expect(control('提示音量')).toHaveValue(volume)
    await app.answer('取消')
    await app.tap('自动停售')
    await expect(control('非友好行为')).toBeChecked({ checked })
    await app.answer('取消')
    await app.tap('拍照设置')
    await expect(control('盘点拍照')).toBeChecked({ checked })
    await app.answer('取消')
    await app.tap('支付宝准入门槛')
    await expect(app.dialog.getByRole('radio', { checked: true })).toHaveText(threshold)
    await app.answer('取消')
  }
})

test('changing one volume sends no other that the configuration lacked', async ({ app }) => {
  const saves = app.sentTo(/setMachineConfig/)
  await openCabinets(app, 1)
  await openDetail(app, 'QM2000003')
  await app.tap('音量设置')
  await expect(app.dialog.getByRole('spinbutton')).toHaveCount(1)
  await app.answer('增加')
  await app.answer('确定')
  await app.expectToast('配置成功！')
  // toEqual rejects additional keys, so a second volume filled in with a default would fail here.
  expect(saves).toEqual([{ machineId: '2000003', doorNum: 'DEFAULT_DOOR', promptVolume: 61 }])
})

test('"货柜订单" opens the sale orders of this cabinet', async ({ app }) => {
  await openCabinets(app, 1)
  await openDetail(app, 'QM2000002')
  await app.tap('货柜订单')
  await expect(app.screen.getByRole('tab', { selected: true })).toContainText('销售')
  await expect(app.field('手机号/货柜编码/订单编号/支付编号')).toHaveValue('QM2000002')
  await expect(app.screen.getByText(/明德学院1楼电梯口/).first()).toBeVisible()
})
