/*
 * Drives the application form for a goods from its first fields to a saved draft or a submission.
 * The tests fill the form with fillIn, cross to the photo step with toPhotos or a plain tap, and
 * put photos into named slots with take. What the app sends is read from the list that app.sentTo
 * returns, so that call has to come before the save it is to record. Routes on the page, app.hold
 * and loseReply make requests fail, wait or lose their reply, to show what the app keeps and what
 * it sends again.
 */
import type { Locator, Route } from '@playwright/test'
import { allGoods } from '../../backend/records/goods'
import { expectHandy } from '../handy'
import { choose, picture } from '../pictureWalk'
import { type App, expect, test } from '../walk'
import { CREATE, LIST, pick, slot, take, toPhotos } from './modelingWalk'

/**
 * Saves of an application that exists already; CREATE does not match these.
 */
const UPDATE = /skuAuditBus\/update/
const NAME = '命名规则：品牌+名称(口味)'
/**
 * The order counts: slice(0, 6) below leaves out just the barcode close-up. The names must be
 * those of the figures in full, as slot matches exactly.
 */
const SLOTS = ['商品正面', '商品背面', '商品正侧面', '商品背侧面', '顶部+正面', '底部+条形码面', '条形码特写']

/**
 * Only a finished photo has this button, so its count leaves out uploads that are pending or have
 * failed.
 */
const taken = (app: App) => app.button('删除图片1')

/**
 * Without a barcode the form is switched to goods that have none. The price has three decimals on
 * purpose: 5.678 must come back, and be sent, as 5.68.
 */
async function fillIn(app: App, barcode?: string) {
  await app.field(NAME).fill('半山叶白茶')
  await app.field('请输入商品规格').fill('500')
  await app.field('请输入商品价格').fill('5.678')
  if (barcode) await app.field('请输入商品条码').fill(barcode)
  else await app.screen.getByRole('radio', { name: '商品无条码' }).click()
}

test('a goods is applied for with seven photos, which outlast a visit to the form', async ({ app }) => {
  test.slow()
  await app.startOn(LIST)
  const sent = app.sentTo(CREATE)
  await app.tap(/申请建模$/)
  await app.tap('下一步')
  await app.expectToast('必填信息未填写完整！')
  await fillIn(app, '6971234567890')
  await expect(app.text('无重复商品，可继续建模')).toBeVisible()
  // The unit changed here shows up later in the card as 500ml and in the request as ML.
  await app.tap('克')
  await app.dialog.getByRole('option', { name: '毫升' }).click()
  // One dimension without the others counts as a volume of zero and is refused; with all three
  // empty the form goes on.
  await app.field('长').fill('10')
  await app.tap('下一步')
  await app.expectToast('商品体积参数不能有0')
  await app.field('长').fill('')
  await expectHandy(app)

  await app.tap('下一步')
  await expect(app.dialog).toContainText('建模规范提示')
  // Reading the requirements does not silence the notice, so toPhotos meets it again further down.
  await app.answer('查看规范')
  await app.expectTitle('申请建模图片规范')
  await app.tap('返回')
  await pick(app, '商品正面', 'photo.png')
  await app.expectToast('图片格式不合规,仅支持jpeg、jpg、JPEG、JPG格式')
  // Cancelling the crop must leave the slot empty, or the take that follows would find no button
  // to add a photo.
  await pick(app, '商品正面')
  await app.tap('取消')
  // Six of seven photos keep the submit button disabled, and the seventh enables it.
  for (const name of SLOTS.slice(0, 6)) await take(app, name)
  await expect(taken(app)).toHaveCount(6)
  await expect(app.button('提交申请')).toBeDisabled()
  await take(app, '条形码特写')
  await expect(taken(app)).toHaveCount(7)
  // This runs inside the page and can use nothing but its argument. The natural size is that of
  // the file, not of the tile: a photo of 300 by 400 must end as a crop of 1200 by 1200. It is
  // polled, as an image that has not loaded yet reports 0.
  const size = (image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight]
  await expect.poll(() => slot(app, '商品正面').locator('img').evaluate(size)).toEqual([1200, 1200])

  await app.tap('上一步')
  await expect(app.field('请输入商品价格')).toHaveValue('5.68')
  await toPhotos(app)
  await app.confirm('提交申请')
  await app.expectToast('提交成功')
  await expect(app.cards.first()).toContainText(/半山叶白茶500ml.*待平台审核/)
  // Lists are compared by length too, so this also proves that one request was sent.
  expect(sent).toMatchObject([{ status: 'SUBMIT', price: '5.68', specUnit: 'ML', packageType: null, skuBrandId: '' }])
})

test('a photo that never comes holds up no other and is taken again; the draft keeps both', async ({ app, page }) => {
  test.slow()
  await app.startOn(LIST)
  await app.tap(/申请建模$/)
  await fillIn(app)
  await expect(app.text(/^商品条码：999\d{8}\*\*\*$/)).toBeVisible()
  await toPhotos(app)
  // Goods without a barcode have one slot fewer than SLOTS.
  await expect(app.button('添加图片')).toHaveCount(6)
  // This returns although the upload hangs, since take is content with a status in place of the
  // picture.
  await take(app, '商品正面', 'never.jpg')
  await app.confirm('暂存草稿')
  await expect(app.dialog).toContainText('图片正在上传，请稍后！')
  await app.answer('确定')
  await take(app, '商品背面')
  await expect(taken(app)).toHaveCount(1)
  // The failure shows only once the upload is given up, hence the longer wait.
  await expect(slot(app, '商品正面')).toContainText('上传失败', { timeout: 15_000 })
  await take(app, '商品正面')
  await expect(taken(app)).toHaveCount(2)
  await expect(app.text('上传失败')).toBeHidden()
  await app.confirm('暂存草稿')
  await app.expectToast('暂存成功')

  await app.tap(/^半山叶白茶 .*草稿/)
  await expect(app.field('请输入商品规格')).toHaveValue('500')
  // A plain tap, because toPhotos would wait for the notice that its first call has turned off.
  await app.tap('下一步')
  await expect(taken(app)).toHaveCount(2)
  await taken(app).first().click()
  // Going back while this upload hangs must drop it: of six slots one is filled, so five offer to
  // add a photo.
  await take(app, '顶部+正面', 'never.jpg')
  await page.goBack()
  await app.tap('下一步')
  await expect(app.button('添加图片')).toHaveCount(5)
  // The draft exists by now, so saving it goes to UPDATE. Its attachments must be the back photo
  // alone, without the deleted one or the one that never came.
  const sent = app.sentTo(UPDATE)
  await app.confirm('暂存草稿')
  await app.expectTitle('商品建模')
  expect(sent).toMatchObject([
    {
      barcode: '',
      isAllowBarcode: false,
      skuAuditAttachmentBusBOList: [{ attachmentType: 'BACK', skuAuditAttachmentId: expect.any(Number) }],
    },
  ])
})

test('a known barcode needs a remark, and neither a missing id nor a missing credential blocks the app', async ({
  app,
  page,
}) => {
  await page.route(/addForId|getModelingPicOssToken/, (route) => route.abort())
  await app.startOn([`/pages/my/my`, LIST, '/pages/modeling/createModel/createModel'])
  await fillIn(app, '6971234567890')
  await app.tap('扫码')
  await app.scan(allGoods[0]?.barcode ?? '')
  await expect(app.dialog).toContainText('系统内已有该条形码的商品！')
  await expectHandy(app)
  await app.answer('知道了')
  await expect(app.screen.getByRole('alert')).toHaveText('请输入建模备注')
  await app.field('请简述条码已存在但仍需建模的原因等').fill('新包装')
  // The wait starts before the tap, or a request that fails quickly would be missed.
  await Promise.all([page.waitForEvent('requestfailed'), app.tap('下一步')])
  await expect(app.button('下一步')).toBeEnabled()

  // The newest route is asked first, so ids get through again while the request for the credential
  // is still aborted by the older one.
  await page.route(/addForId/, (route) => route.continue())
  await toPhotos(app)
  await pick(app, '商品正面')
  await app.tap('确认')
  await app.expectToast('上传失败！')
  await page.unrouteAll()
  await take(app, '商品正面')
  await expect(taken(app)).toHaveCount(1)
})

/** The next matching save gets no reply, whether it has reached the back end or not. */
async function loseReply(app: App, call: RegExp, button: string, arrives: boolean) {
  const lose = async (route: Route) => {
    // Fetching here lets the back end carry out the save, and the abort that follows still hides
    // the answer from the page.
    if (arrives) await route.fetch()
    await route.abort()
  }
  // The route serves one request and is gone, so the next save goes through unless loseReply is
  // called again.
  await app.page.route(call, lose, { times: 1 })
  await app.confirm(button)
  await expect(app.dialog).toContainText('操作结果未知')
  await app.answer('确定')
}

test('after lost replies there is one draft, with what was added meanwhile', async ({ app }) => {
  await app.startOn(['/pages/my/my', LIST, '/pages/modeling/createModel/createModel'])
  const created = app.sentTo(CREATE)
  await fillIn(app)
  await toPhotos(app)
  await loseReply(app, CREATE, '暂存草稿', false)
  // The first attempt left nothing behind and this one leaves a draft, but the app sees the same
  // failure both times.
  await loseReply(app, CREATE, '暂存草稿', true)
  await take(app, '商品正面')
  await expect(taken(app)).toHaveCount(1)
  await app.tap('上一步')
  await app.field(NAME).fill('半山叶红茶')
  await app.tap('下一步')
  await loseReply(app, UPDATE, '暂存草稿', false)
  await app.confirm('暂存草稿')
  await app.expectToast('暂存成功')
  // Both are the lost ones: every save after them went out as an update.
  expect(created).toHaveLength(2)
  // The pattern fits the old name and the new one, and the field then shows which of them was
  // saved.
  await app.tap(/^半山叶[红白]茶/)
  await expect(app.field(NAME)).toHaveValue('半山叶红茶')
  await app.tap('下一步')
  await expect(taken(app)).toHaveCount(1)
})

test('a submission whose reply was lost is not sent again, and home counts anew', async ({ app, page }) => {
  await app.logIn(1)
  await app.tap(/商品建模/)
  const sent = app.sentTo(CREATE)
  await app.tap(/黄瓜味薯片/)
  await app.tap('重新提交')
  await app.screen.getByRole('radio', { name: '商品无条码' }).click()
  await toPhotos(app)
  await take(app, '商品背面')
  await loseReply(app, CREATE, '提交申请', true)
  await app.confirm('提交申请')
  await app.expectToast('该申请此前已提交')
  await expect(app.cards.first()).toContainText(/薯片70g.*待平台审核/)
  // The second attempt found the application already filed and sent no other.
  expect(sent).toHaveLength(1)
  // Home must ask for its count again, so the wait is set up before the tap that leads there.
  await Promise.all([page.waitForRequest(/getSkuAuditNumForCompany/), app.tap('返回')])
})

test('a saved application leaves neither its form behind the back key, nor its old row', async ({ app, page }) => {
  await app.startOn(LIST)
  await app.tap(/酸菜牛肉面/)
  await toPhotos(app)
  // With the list failing to load, a row left over from before the save would stay in sight; none
  // may.
  await page.route(/skuAuditBus\/page/, (route) => route.abort())
  const release = await app.hold(UPDATE, () => app.confirm('暂存草稿'))
  // The save is still held, and the back key must not leave the page until it is released.
  await page.goBack()
  await expect(page).toHaveURL(/uploadImage/)
  release()
  await app.expectTitle('商品建模')
  await expect(app.button('重试')).toBeVisible()
  await expect(app.cards).toHaveCount(0)
})

/** The colours in two corners of a cropped photo. */
const cornersOf = (tile: Locator) =>
  tile.locator('img').evaluate(async (image: HTMLImageElement) => {
    // Drawing an image before it is decoded could leave the canvas blank.
    await image.decode()
    const pen = new OffscreenCanvas(1200, 1200).getContext('2d')
    pen?.drawImage(image, 0, 0)
    // Each point lies four pixels in from its corner, as 1195 is 1199 less 4. A result reads red,
    // green, blue, alpha.
    return [4, 1195].map((at) => pen?.getImageData(at, at, 1, 1).data.join())
  })

test('the crop is what the frame shows, and the frame stays on the picture', async ({ app, page }) => {
  await app.startOn('/pages/modeling/createModel/createModel?from=edit&skuAuditId=200003')
  await toPhotos(app)
  const tile = slot(app, '顶部+正面')
  const add = tile.getByRole('button', { name: '添加图片' })
  // Name and type pass the format check, so the error can only come from reading the content.
  await choose(app, add, [{ name: 'broken.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('no picture') }])
  await app.expectToast('图片无法读取，请重新选择')

  // The top quarter is grainy; the square at the bottom is of one colour.
  await choose(app, add, [await picture(app, 'tall.jpg', 300, 400, 98)])
  await expect(app.button('确认')).toBeEnabled()
  await app.screen.locator('cropper-selection').hover()
  await page.mouse.down()
  // The drag aims beyond the picture, and the frame has to stop at its edge. A square of 300 in a
  // picture 400 high then starts at row 100, below the grain, and both corners have the plain
  // colour.
  await page.mouse.move(300, 700, { steps: 8 })
  await page.mouse.up()
  await app.tap('确认')
  expect(await cornersOf(tile)).toEqual(['51,85,119,255', '51,85,119,255'])
})

test('a corner is taken hold of well inside the frame, and two fingers leave no gap in the crop', async ({
  app,
  page,
}) => {
  await app.startOn('/pages/modeling/createModel/createModel?from=edit&skuAuditId=200003')
  await toPhotos(app)
  const tile = slot(app, '顶部+正面')
  await choose(app, tile.getByRole('button', { name: '添加图片' }), [await picture(app, 'tall.jpg', 300, 400)])
  await expect(app.button('确认')).toBeEnabled()
  const frame = app.screen.locator('cropper-selection')
  const { x = 0, y = 0, width = 0 } = (await frame.boundingBox()) ?? {}
  // The grip is 40 pixels inside the corner. Pulling it 60 further in must make the frame 60
  // narrower; had the drag moved the frame, its width would be unchanged.
  await page.mouse.move(x + width - 40, y + width - 40)
  await page.mouse.down()
  await page.mouse.move(x + width - 100, y + width - 100)
  await page.mouse.up()
  expect((await frame.boundingBox())?.width).toBeCloseTo(width - 60)

  await frame.evaluate((frame) => {
    const { left, top, right, bottom } = frame.getBoundingClientRect()
    const touch = (type: string, pointerId: number, clientX: number, clientY: number) =>
      frame.dispatchEvent(
        new PointerEvent(type, { pointerId, clientX, clientY, pointerType: 'touch', bubbles: true, composed: true }),
      )
    touch('pointerdown', 1, left + 50, top + 50)
    touch('pointerdown', 2, right - 50, bottom - 50)
    // The second finger closes in by 100 pixels in ten steps while the first rests. This pinch
    // must not shrink the picture below the frame, or a corner would show another colour.
    for (let step = 1; step <= 10; step++) touch('pointermove', 2, right - 50 - 10 * step, bottom - 50 - 10 * step)
    for (const finger of [1, 2]) touch('pointerup', finger, left, top)
  })
  await app.tap('确认')
  expect(await cornersOf(tile)).toEqual(['51,85,119,255', '51,85,119,255'])
})

test('the photo requirements open by their address', async ({ app }) => {
  await app.startOn('/pages/modeling/examplePage/examplePage')
  await expect(app.screen.getByRole('figure')).toHaveCount(7)
})
