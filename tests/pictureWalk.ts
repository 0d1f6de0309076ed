import type { Locator } from '@playwright/test'
import type { App } from './walk'

/** A PNG; `grain` makes it as heavy as a photo. */
export async function picture(app: App, name: string, width: number, height: number, grain = 0) {
  const dataUrl = await app.page.evaluate(
    ({ width, height, grain }) => {
      const canvas = Object.assign(document.createElement('canvas'), { width, height })
      const pen = canvas.getContext('2d') as CanvasRenderingContext2D
      pen.fillStyle = '#357'
      pen.fillRect(0, 0, width, height)
      const noise = pen.getImageData(0, 0, width, grain || 1)
      noise.data.set(noise.data.map((value, index) => (index % 4 === 3 ? value : value + Math.random() * 60)))
      pen.putImageData(noise, 0, 0)
      return canvas.toDataURL()
    },
    { width, height, grain },
  )
  return { name, mimeType: 'image/png', buffer: Buffer.from(dataUrl.replace(/.*,/, ''), 'base64') }
}

export async function choose(app: App, button: Locator, files: { name: string; mimeType: string; buffer: Buffer }[]) {
  const chooser = app.page.waitForEvent('filechooser')
  await button.click()
  await (await chooser).setFiles(files)
}
