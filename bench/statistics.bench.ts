/*
 * Weighs the gzipped scripts that the statistics tab fetches for its chart. One listener gathers
 * script responses while the chart's request is held back; what came before the release and what
 * came after are then summed apart. The first sum counts only chart-library files that arrived too
 * early, the second everything the chart brought along.
 */
import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import type { Response } from '@playwright/test'
import { expect, test } from '../tests/walk'
import { librariesIn, report } from './figures'

const kB = (files: Buffer[]) => files.reduce((sum, file) => sum + gzipSync(file).length, 0) / 1000
const bodies = (files: Response[]) => Promise.all(files.map((file) => file.body()))

test('what the statistics tab loads of the chart library', async ({ app, page }) => {
  const scripts: Response[] = []
  page.on('response', (response) => response.url().endsWith('.js') && scripts.push(response))

  // While the chart's figures are kept back there is nothing to draw: all that follows is loaded for the chart.
  const release = await app.hold('**/getLineChartStatisticsByApp')
  await app.logIn(1)
  await app.openTab('数据')
  await expect(app.text('总销售额(元)')).toBeVisible()
  // Empties the array in place, so that the listener goes on filling the same one with what comes
  // after the release.
  const before = scripts.splice(0)
  release()
  await expect(app.text('销售金额')).toBeVisible()

  const ofLibrary = (files: Response[]) => files.filter((file) => librariesIn(file.url()).includes('charts'))
  // If no file were recognized as the library's, the figure below would be 0 kB without proving
  // anything.
  expect(ofLibrary(scripts)).not.toEqual([])
  report('Chart library loaded before a chart is drawn, gzipped', kB(await bodies(ofLibrary(before))), 0, ' kB')

  const whole = kB([readFileSync('node_modules/echarts/dist/echarts.esm.min.js')])
  report(
    'Loaded for the chart, gzipped',
    kB(await bodies(scripts)),
    200,
    ' kB',
    `the whole library is ${whole.toFixed(0)} kB`,
  )
})
