/*
 * Follows pictures and a video from the file chooser to what the app shows and stores. Most tests
 * use the gallery page, feed it files made by picture, and read the outcome from the images
 * themselves: their widths, pixels, type and weight. Widths such as 101 and 102 serve as name
 * tags, as small files come back in the size they were sent. Uploads go to one bucket address,
 * which the tests hold, refuse or watch.
 */
import type { Locator } from '@playwright/test'
import { choose, picture } from './pictureWalk'
import { expect, test } from './walk'

/**
 * Only what lies directly in the bucket, with no further slash.
 */
const BUCKET = /\/local\/bucket\/[^/]+$/

/** The pictures are told apart by their widths as the bucket serves them. */
const expectWidths = (within: Locator, widths: number[]) =>
  expect
    .poll(() => within.locator('img').evaluateAll((all: HTMLImageElement[]) => all.map((each) => each.naturalWidth)))
    .toEqual(widths)

test('of four pictures three are taken; one is removed, and the stored form has the other two', async ({ app }) => {
  await app.openGallery('图片')
  const form = app.screen.getByRole('region', { name: '最多三张' })
  const add = form.getByRole('button', { name: '添加图片' })
  // Two files share a name and one has # and ? in it, so names can neither tell the pictures apart
  // nor go unescaped into an address. The grain makes the third heavy: its 1000 pixels come out as
  // 400, while the small ones keep their width. The fourth is over the limit.
  await choose(app, add, [
    await picture(app, '门店#1?.png', 101, 100),
    await picture(app, 'same.png', 102, 100),
    await picture(app, 'same.png', 1000, 800, 400),
    await picture(app, 'extra.png', 104, 100),
  ])
  await app.expectToast('最多上传3个文件')
  await expectWidths(form, [101, 102, 400])
  // The button goes away once the form is full and is back after a removal, as the later choice
  // shows.
  await expect(add).toBeHidden()

  // Counted from one, so this is the picture 102 wide.
  await app.tap('删除图片2')
  await app.tap('保存')
  await app.tap('再次打开')
  await expectWidths(form, [101, 400])

  await choose(app, add, [await picture(app, 'later.png', 105, 100)])
  await expectWidths(form, [101, 400, 105])

  await app.tap('图片2')
  await expect(app.dialog).toContainText('2 / 3')
  // One step back closes only the preview; the form behind it has to keep its unsaved third
  // picture.
  await app.page.goBack()
  await expect(app.dialog).toBeHidden()
  await expectWidths(form, [101, 400, 105])
})

test('a refused upload says so, spares the others and can be tried again', async ({ app }) => {
  await app.openGallery('图片')
  const form = app.screen.getByRole('region', { name: '最多三张' })
  const add = form.getByRole('button', { name: '添加图片' })
  const photo = await picture(app, 'a.png', 101, 100)
  // Refuses a single upload. The two photos are equal, so it makes no difference which of them is
  // hit: one stays, 101 wide.
  await app.page.route(BUCKET, (route) => route.fulfill({ status: 403 }), { times: 1 })
  // Holds the uploads long enough for the note on progress to be seen.
  const release = await app.hold(BUCKET)
  await choose(app, add, [photo, photo])
  await expect(app.page.getByText('上传中...')).toBeVisible()
  release()
  await app.expectToast('上传失败！')
  await expectWidths(form, [101])

  // The refusal is used up, so the same photo now goes through and joins the first.
  await choose(app, add, [photo])
  await expectWidths(form, [101, 101])
})

test('a picture too large as picked, or once shrunk, is not taken', async ({ app }) => {
  await app.openGallery('图片')
  const field = app.screen.getByRole('region', { name: /不超过1MB/ })
  const add = field.getByRole('button', { name: '添加图片' })
  // Noise over all 800 rows hardly compresses, and the file is over the limit as it is picked.
  await choose(app, add, [await picture(app, 'huge.png', 1000, 800, 800)])
  await app.expectToast('文件大小不能超过1MB!')
  // Only 20 of 1500 rows carry noise, so this file passes the first check and is refused by the
  // later one, with a text of its own.
  await choose(app, add, [await picture(app, 'large.png', 2000, 1500, 20)])
  await app.expectToast('文件太大了，请重新上传！')
  await expect(field.locator('img')).toHaveCount(0)
})

test('a photo of 4000 × 3000 comes out small, with three lines stamped on it', async ({ app }) => {
  await app.openGallery('图片')
  // Name and type promise a PNG, but the content can't be decoded; the app has to say so and take
  // the next file.
  await choose(app, app.button('凭证水印'), [
    { name: 'a.png', mimeType: 'image/png', buffer: Buffer.from('no picture') },
  ])
  await app.expectToast('图片处理失败，请重新选择')

  await choose(app, app.button('凭证水印'), [await picture(app, 'a.png', 4000, 3000, 100)])
  const photo = app.screen.getByAltText('加了水印的照片')
  await expect(photo).toBeAttached()
  const result = await photo.evaluate(async ({ src }: HTMLImageElement) => {
    const file = await (await fetch(src)).blob()
    const bitmap = await createImageBitmap(file)
    const pen = new OffscreenCanvas(bitmap.width, bitmap.height).getContext('2d') as OffscreenCanvasRenderingContext2D
    pen.drawImage(bitmap, 0, 0)
    // Looks for a bright red value in a square of 20 by 20. The ground #357 has a red of 51, and
    // the grain adds less than 60, so only the stamp gets above 170. Of the four heights tried,
    // the first lies above the stamp and must be empty.
    const hasWhite = (x: number, y: number) =>
      pen.getImageData(x, y, 20, 20).data.some((value, index) => index % 4 === 0 && value > 170)
    // Icon and text, from the place above the first line to the third line.
    const lines = [1000, 1030, 1060, 1090].map((y) => hasWhite(15, y) && hasWhite(60, y))
    return { size: [bitmap.width, bitmap.height], type: file.type, bytes: file.size, lines }
  })
  // 4000 becomes 1500, and 3000 shrinks by the same ratio: 3000 × 1500 / 4000 = 1125.
  expect(result).toMatchObject({ size: [1500, 1125], type: 'image/jpeg', lines: [false, true, true, true] })
  expect(result.bytes).toBeLessThan(100_000)
})

test('a goods shows its pictures, or says that it has none', async ({ app }) => {
  await app.openGallery('图片')
  await app.tap('无图的商品')
  await app.expectToast('暂无图片可查看')
  await app.tap('有图的商品')
  await expectWidths(app.dialog, [192])
  await app.answer('关闭')
  await expect(app.dialog).toBeHidden()
})

test('a video arrives as a smaller MP4 that plays', async ({ app, page }) => {
  await app.openGallery('图片')
  const canEncode = async () =>
    (await VideoEncoder.isConfigSupported({ codec: 'avc1.42001f', width: 512, height: 384 })).supported
  // The check has to run in the page, where VideoEncoder exists; some browser builds come without
  // this codec.
  test.skip(!(await page.evaluate(canEncode)), 'This browser has no H.264 encoder')

  // Records 15 frames, 40 ms apart, in the page itself. Random pixels and the high bit rate make
  // the source heavy, so that the smaller size checked at the end means something.
  const dataUrl = await page.evaluate(async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 640, height: 480 })
    const pen = canvas.getContext('2d') as CanvasRenderingContext2D
    const recorder = new MediaRecorder(canvas.captureStream(), { videoBitsPerSecond: 50_000_000 })
    recorder.start()
    for (let frame = 0; frame < 15; frame++) {
      const noise = pen.createImageData(640, 480)
      noise.data.set(noise.data.map((_, index) => (index % 4 === 3 ? 255 : Math.random() * 60)))
      pen.putImageData(noise, 0, 0)
      await new Promise((resolve) => setTimeout(resolve, 40))
    }
    recorder.stop()
    // The handler is in time although stop() came first, as the event is sent in a later task.
    const { data } = await new Promise<BlobEvent>((resolve) => (recorder.ondataavailable = resolve))
    const reader = new FileReader()
    reader.readAsDataURL(data)
    await new Promise((resolve) => (reader.onload = resolve))
    return String(reader.result)
  })
  const buffer = Buffer.from(dataUrl.replace(/.*,/, ''), 'base64')

  // Notes the form field `key` on its way out, because the file's name in the bucket is not known
  // beforehand. It has to be in place before the video is chosen, and passes the form on
  // unchanged.
  await page.evaluate(() => {
    const { send } = XMLHttpRequest.prototype
    XMLHttpRequest.prototype.send = function (form: FormData) {
      Reflect.set(window, 'sentKey', form.get('key'))
      send.call(this, form)
    }
  })
  const stored = page.waitForResponse(BUCKET)
  await choose(app, app.button('添加视频'), [{ name: '上货.webm', mimeType: 'video/webm', buffer }])
  const result = await page.evaluate(async (bucket) => {
    const file = await (await fetch(`${bucket}/${Reflect.get(window, 'sentKey')}`)).blob()
    const video = Object.assign(document.createElement('video'), { src: URL.createObjectURL(file), muted: true })
    // play() rejects if the browser can't decode the file, and the sizes are known once it
    // resolves. Muted, it needs no gesture of the user.
    await video.play()
    return { type: file.type, bytes: file.size, size: [video.videoWidth, video.videoHeight] }
  }, (await stored).url())
  // 640 × 480 is scaled by 0.8 to 512 × 384.
  expect(result).toMatchObject({ type: 'video/mp4', size: [512, 384] })
  expect(result.bytes).toBeLessThan(buffer.length)
})
