/*
 * Works the input controls on the gallery's pages as a finger or a keyboard would: form fields,
 * selects, popups, search fields, the scanner and the month wheel. A control is judged by what it
 * hands on, which shows in a toast, in the 已选 line or in the 搜索记录 list. That list gains an entry
 * for each search, so its length and order tell when a control searched and when it held back. For
 * the scan tests, fakeCamera replaces the browser's camera, which lets them decide about
 * permission and see whether the streams were stopped.
 */
import type { Page } from '@playwright/test'
import { encode } from 'uqr'
import { type App, expect, test } from './walk'

const searches = (app: App) => app.region('搜索记录').getByRole('listitem')

test('a form with counter, region and stepper', async ({ app, page }) => {
  // Only the first request fails, and it is made when the gallery opens, so the route must be set
  // before that.
  await page.route('**/countryApp/list', (route) => route.abort(), { times: 1 })
  await app.openGallery('表单')
  await app.expectToast('后端接口连接异常')

  await app.field('请输入名称').fill('矿泉水')
  await expect(app.text('3/20')).toBeVisible()
  // Typed key by key, so that the field filters as it goes: the space and the x are dropped, the
  // plus and the hyphen stay.
  await app.field('请输入号码').pressSequentially('+852 61-2x')
  await expect(app.field('请输入号码')).toHaveValue('+85261-2')

  // The regions that didn't come are asked for again, and only a confirmed one counts.
  await app.tap('所属地 中国')
  await app.option('美国').tap()
  await app.answer('关闭')
  await app.tap('所属地 中国')
  await app.option('中国香港').tap()
  await app.answer('确定')
  await expect(app.button('所属地 中国香港')).toBeVisible()

  const form = app.region('表单')
  const count = form.getByRole('spinbutton')
  // The counter starts at its minimum, 2, so it can't go down, and one step up gives 3. The
  // maximum is 50: 999 is cut to it while the field still has the focus.
  await expect(form.getByLabel('减少')).toBeDisabled()
  await form.getByLabel('增加').tap()
  await expect(count).toHaveValue('3')
  await count.fill('999')
  await expect(count).toHaveValue('50')
  await expect(form.getByLabel('增加')).toBeDisabled()
  // A number that is too low is raised to 2 only when the field is left.
  await count.fill('1')
  await count.blur()
  await expect(count).toHaveValue('2')
  // On its way to 15 the number passes 1, which is below the minimum.
  await count.clear()
  await count.pressSequentially('15')

  await app.tap('提交')
  // The form hands on the region's code, HK, and not the name that its button shows.
  await app.expectToast('矿泉水 / +85261-2 / HK / 15')
})

test('the select shows what is chosen, whatever was typed', async ({ app }) => {
  await app.openGallery('搜索')
  const field = app.field('线路分组')
  await field.tap()
  await expect(app.option('停用的线路')).toBeDisabled()
  await field.fill('东区')
  await expect(app.screen.getByRole('option')).toHaveText(['东区一线', '东区二线'])
  await app.option('东区二线').tap()
  await expect(app.text('已选：东区二线')).toBeVisible()

  // Typing only filters the options. When the field is left without a choice, the text goes and
  // the chosen line's name comes back.
  await field.fill('没有的')
  await expect(app.text('暂无数据')).toBeVisible()
  await field.blur()
  await expect(field).toHaveValue('东区二线')

  await app.field('只选不输').tap()
  await app.option('西区一线').tap()
  // Both selects share one value, so a choice made in the other one shows here too.
  await expect(field).toHaveValue('西区一线')
  await app.tap('清除')
  await expect(app.text('已选：无')).toBeVisible()
})

test('a remote select asks once for quick typing, and its list is whole in a low sheet', async ({ app, page }) => {
  // The page's clock must be replaced before the gallery loads, so that the timers of the select
  // run on it.
  await page.clock.install()
  await app.openGallery('搜索')
  await app.tap('在弹层中远程搜索')
  await app.field('线路名称').tap()
  // With the page's time standing still, no delay can run out between two keys, however slow the
  // machine is. Time resumes after the third character, and then a single search must follow.
  await page.clock.pauseAt(Date.now() + 60_000)
  await app.field('线路名称').pressSequentially('区一线')
  await page.clock.resume()
  await expect(searches(app)).toHaveText(['区一线'])
  await expect(app.screen.getByRole('listbox')).toBeInViewport({ ratio: 1 })
  await app.option('南区一线').tap()
  await app.answer('确定')
  await expect(app.text('已选：南区一线')).toBeVisible()
})

test('a popup select forgets a choice that was not confirmed', async ({ app, page }) => {
  await app.openGallery('弹层')
  await app.tap('多选')
  // 热销 is chosen from the start, so this tap takes it away. The back key must undo that, which is
  // why the toast below names 热销 although only 新品 was tapped since.
  await app.option('热销').tap()
  await page.goBack()
  await expect(app.dialog).toBeHidden()

  await app.tap('多选')
  await app.option('新品').tap()
  await app.answer('确定')
  await app.expectToast('热销、新品')

  await app.tap('单选')
  await app.option('新品').tap()
  await expect(app.dialog.getByRole('option', { selected: true })).toHaveText(['新品'])
  // A second tap on the chosen option takes the choice back, so confirming yields none.
  await app.option('新品').tap()
  await app.answer('确定')
  await app.expectToast('未选择')
})

test('a notice with buttons ignores a tap beside it, and the back key cancels it', async ({ app, page }) => {
  await app.openGallery('弹层')
  await app.tap('按钮弹层')
  // The position is near the corner, where the shade is not covered by the notice.
  await app.screen.locator('.qmv-layer .shade').tap({ position: { x: 10, y: 10 } })
  await expect(app.button('生成并锁定')).toBeVisible()
  await page.goBack()
  await app.expectToast('取消')
})

test('a barcode searches by itself at its 13th digit, and when it is scanned', async ({ app }) => {
  await app.openGallery('搜索')
  await app.field('商品名称').fill('水')
  // These are 14 digits. The search runs by itself at 6901234567892, the first 13, and the last
  // digit starts none, so the button is needed for the whole number.
  await app.field('条形码').pressSequentially('69012345678925')
  await app.region('多项搜索').getByRole('button', { name: '搜索' }).tap()

  await app.region('多项搜索').getByLabel('扫码').tap()
  await app.scan('6901234567809')
  await expect(searches(app)).toHaveText(['水 + 6901234567892', '水 + 69012345678925', '水 + 6901234567809'])
})

test('the clear mark empties a field whose keyboard is still composing a word', async ({ app, page }) => {
  await app.openGallery('搜索')
  // The DevTools session, which exists in Chromium only, can leave a composition open. Ordinary
  // typing can't.
  const keyboard = await page.context().newCDPSession(page)
  await app.field('商品名称').fill('水')
  await keyboard.send('Input.imeSetComposition', { text: 'guo', selectionStart: 3, selectionEnd: 3 })
  await app.region('多项搜索').getByLabel('清除').tap()
  await expect(app.field('商品名称')).toHaveValue('')
  // Had the clear mark left the composition alive, guo would come back beside the new word.
  await page.keyboard.type('茶')
  await page.keyboard.press('Enter')
  await expect(searches(app).last()).toHaveText('茶')
})

test('a search that is emptied by hand has ended, and so has the part of one of several fields', async ({
  app,
  page,
}) => {
  await app.openGallery('搜索')
  const search = async (placeholder: string, text: string) => {
    await app.type(app.field(placeholder), text)
    await page.keyboard.press('Enter')
  }
  await search('货柜编码', 'QM1')
  await app.erase(app.field('货柜编码'))
  await expect(searches(app)).toHaveText(['QM1', '全部'])

  await search('商品名称', '水')
  await search('条形码', '69')
  await app.erase(app.field('商品名称'))
  await app.field('条形码').tap()
  await app.region('多项搜索').getByLabel('清除').tap()
  // Erasing 水 searches for the barcode alone, hence 69. Clearing that as well leaves no condition,
  // which is logged as 全部.
  await expect(searches(app)).toHaveText(['QM1', '全部', '水', '水 + 69', '69', '全部'])
})

/** Gives the page a camera that looks at a QR code, and a way to answer the question for it. */
async function fakeCamera(page: Page, text: string) {
  // A handle keeps the state object in the page, so that later calls can answer the request and
  // look at the streams.
  const camera = await page.evaluateHandle((modules) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 640, height: 480 })
    const pen = canvas.getContext('2d') as CanvasRenderingContext2D
    // The picture is redrawn all the time because a captured stream gets a frame only when the
    // canvas is painted. At 8 pixels a module, a code of up to 45 modules fits below the top edge
    // of 120.
    setInterval(() => {
      pen.fillStyle = '#fff'
      pen.fillRect(0, 0, 640, 480)
      pen.fillStyle = '#000'
      for (const [y, row] of modules.entries())
        for (const [x, dark] of row.entries()) if (dark) pen.fillRect(200 + x * 8, 120 + y * 8, 8, 8)
    }, 100)
    const state = { streams: [] as MediaStream[], answer(_allow: boolean) {} }
    navigator.mediaDevices.getUserMedia = async () => {
      // The request hangs until the test answers it, and a refusal is the same error that a
      // browser raises.
      if (!(await new Promise((resolve) => (state.answer = resolve)))) throw new DOMException('', 'NotAllowedError')
      const stream = canvas.captureStream()
      state.streams.push(stream)
      return stream
    }
    return state
  }, encode(text).data)
  const explanation = page.getByText('为了识别二维码信息, 我们需要申请您设备的摄像头权限')
  return {
    async answer(allow: boolean) {
      // Answering before the app has asked would call a function that nobody waits for, and the
      // request would then hang.
      await expect(explanation).toBeVisible()
      await camera.evaluate((state, allow) => state.answer(allow), allow)
      await expect(explanation).toBeHidden()
    },
    // One entry for each stream that was granted. A stream is no longer active once all its tracks
    // have been stopped.
    areOn: () => camera.evaluate((state) => state.streams.map((stream) => stream.active)),
  }
}

test('the camera reads a QR code, without any other server, and is switched off', async ({ app, page }) => {
  await page.route(/^https:/, (route) => route.abort())
  await app.openGallery('搜索')
  const camera = await fakeCamera(page, 'https://shop.partner.example/shopping/A/B?n=7')
  await app.region('搜索框').getByLabel('扫码').tap()
  await camera.answer(false)
  await expect(app.dialog).toContainText('未获得相机权限')
  await app.answer('重试')
  await camera.answer(true)
  // The scanned link is turned into a code: its last two path parts and the value of n, joined by
  // hyphens.
  await expect(app.field('货柜编码')).toHaveValue('A-B-7')
  expect(await camera.areOn()).toEqual([false])
})

test('the back key cancels a scan, even while the system asks for the camera', async ({ app, page }) => {
  await app.openGallery('搜索')
  const camera = await fakeCamera(page, 'QM002')
  await app.field('货柜编码').fill('QM001')
  await app.region('搜索框').getByLabel('扫码').tap()
  await expect(page.getByText('权限申请说明')).toBeVisible()
  await page.goBack()
  await expect(app.dialog).toBeHidden()
  await camera.answer(true)
  // Permission comes after the scan was cancelled. The stream that starts then must be stopped at
  // once, and the QM002 in its picture must not reach the field.
  await expect.poll(camera.areOn).toEqual([false])
  await expect(app.field('货柜编码')).toHaveValue('QM001')
})

test('a flicked wheel counts, though "确定" is tapped before it has come to rest', async ({ app, page }) => {
  await page.clock.setFixedTime('2026-05-20T10:00:00+08:00')
  await app.openGallery('弹层')
  await app.tap('月份')
  const months = app.dialog.locator('.van-picker-column').last()
  // The finger moves down by 400 pixels, which turns the wheel back from May to January, its first
  // month.
  for (const [type, clientY] of Object.entries({ touchstart: 300, touchmove: 700, touchend: 700 }))
    await months.dispatchEvent(type, { touches: [{ identifier: 0, clientX: 320, clientY }] })
  // A dispatched click skips Playwright's checks before a click, so it arrives while the wheel is
  // still turning.
  await app.dialog.getByRole('button', { name: '确定' }).dispatchEvent('click')
  await app.expectToast('2026-01')
})
