/*
 * Shared steps of the modeling tests: finding a photo slot, filling it through the cropper, and
 * crossing from the form to the photos.
 */
import { choose, picture } from '../pictureWalk'
import { type App, expect } from '../walk'

export const LIST = '/pages/modeling/modeling'
/**
 * The end anchor keeps updates, whose path goes on, from matching.
 */
export const CREATE = /skuAuditBus$/

export const slot = (app: App, name: string) => app.screen.getByRole('figure', { name, exact: true })

export async function pick(app: App, name: string, fileName = 'photo.jpg') {
  await choose(app, slot(app, name).getByRole('button', { name: '添加图片' }), [await picture(app, fileName, 300, 400)])
}

export async function take(app: App, name: string, fileName?: string) {
  await pick(app, name, fileName)
  await app.tap('确认')
  await expect(slot(app, name).getByRole('button', { name: '添加图片' })).toBeHidden()
  await app.expectTitle('申请建模')
  // A status is enough, so this also returns for an upload that is still running.
  await expect(slot(app, name).getByRole('status').or(slot(app, name).locator('img'))).toBeVisible()
}

/**
 * Needs the notice to appear, so it fails once the notice has been turned off.
 */
export async function toPhotos(app: App) {
  await app.tap('下一步')
  await app.answer('不再弹出')
}
