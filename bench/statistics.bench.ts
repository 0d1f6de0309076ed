import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { expect, test } from '../tests/walk'
import { report } from './figures'

const kB = (files: Buffer[]) => files.reduce((sum, file) => sum + gzipSync(file).length, 0) / 1000

test('what the statistics tab loads of the chart library', async ({ app, page }) => {
  const scripts: Promise<Buffer>[] = []
  page.on('response', (response) => response.url().endsWith('.js') && scripts.push(response.body()))

  // While the chart's figures are kept back there is nothing to draw: all that follows is loaded for the chart.
  const release = await app.hold('**/getLineChartStatisticsByApp')
  await app.logIn(1)
  await app.openTab('数据')
  await expect(app.text('总销售额(元)')).toBeVisible()
  const before = await Promise.all(scripts.splice(0))
  release()
  await expect(app.text('销售金额')).toBeVisible()
  const forChart = await Promise.all(scripts)

  // Texts that minifying leaves: the mark that the library puts on a chart's element, and the type of its bars.
  const ofLibrary = (files: Buffer[]) => files.filter((file) => /_echarts_instance_|series\.bar/.test(String(file)))
  expect(ofLibrary(forChart)).not.toEqual([])
  report('Chart library loaded before a chart is drawn, gzipped', kB(ofLibrary(before)), 0, ' kB')

  const whole = kB([readFileSync('node_modules/echarts/dist/echarts.esm.min.js')])
  report('Loaded for the chart, gzipped', kB(forChart), 200, ' kB', `the whole library is ${whole.toFixed(0)} kB`)
})
