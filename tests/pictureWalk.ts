/*
 * Supplies the walks with image files and puts files into the app's choosers. The image is drawn
 * on a canvas in the page and comes back as a data URL, which becomes a buffer in the form that
 * setFiles takes.
 */
import type { Locator } from '@playwright/test'
import type { App } from './walk'

/** `grain` makes it as heavy as a photo. */
export async function picture(
  app: App,
  name: string,
  width: number,
  height: number,
  grain = 0,
  mimeType = 'image/png',
) {
  const dataUrl = await app.page.evaluate(
    ({ width, height, grain, mimeType }) => {
      const canvas = Object.assign(document.createElement('canvas'), { width, height })
      const pen = canvas.getContext('2d') as CanvasRenderingContext2D
      pen.fillStyle = '#357'
      pen.fillRect(0, 0, width, height)
      // Made once and repeated: too far apart for the compression to notice.
      const noise = pen.getImageData(0, 0, width, Math.min(grain, 100) || 1)
      noise.data.set(noise.data.map((value, index) => (index % 4 === 3 ? value : value + Math.random() * 60)))
      // A grain of 400 puts the strip at 0, 100, 200 and 300; a grain of 20 gives one strip of 20
      // rows.
      for (let top = 0; top < grain; top += 100) pen.putImageData(noise, 0, top)
      return canvas.toDataURL(mimeType)
    },
    { width, height, grain, mimeType },
  )
  return { name, mimeType, buffer: Buffer.from(dataUrl.replace(/.*,/, ''), 'base64') }
}

export async function choose(app: App, button: Locator, files: { name: string; mimeType: string; buffer: Buffer }[]) {
  // Awaited only after the click, but begun before it, or the event could be missed.
  const chooser = app.page.waitForEvent('filechooser')
  await button.click()
  await (await chooser).setFiles(files)
}
