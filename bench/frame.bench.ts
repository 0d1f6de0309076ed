import { gzipSync } from 'node:zlib'
import { expect, test } from '../tests/walk'
import { report } from './figures'

test('what the login page needs', async ({ app, page }) => {
  const sizes: Promise<number>[] = []
  page.on('response', (response) => {
    if (/\.(js|css)$/.test(response.url())) sizes.push(response.body().then((body) => gzipSync(body).length))
  })
  await page.goto('/')
  await expect(app.button('登录')).toBeVisible()
  const bytes = (await Promise.all(sizes)).reduce((sum, size) => sum + size)
  report('JavaScript and CSS until the login page can be used, gzipped', bytes / 1000, 130, ' kB')
})
