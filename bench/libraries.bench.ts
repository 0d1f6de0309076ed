/*
 * Checks that a large library is loaded only when a screen needs it. Each approach walks a fresh
 * page to one step before such a screen and returns that step as a function. The test notes the
 * libraries requested by then, takes the step and waits for the expected one to appear. Early ones
 * are gathered over all approaches, so that one run names every place at fault.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import type { Library } from '../scripts/build/largeLibraries'
import { startOnDetail } from '../tests/cabinets/cabinetWalk'
import { startAtOrders } from '../tests/orders/orderWalk'
import { choose, picture } from '../tests/pictureWalk'
import { App, expect, test } from '../tests/walk'
import { librariesIn, report, watchQuiet } from './figures'

/** Gives the libraries in the files that the page has asked for, once it asks for no more. */
function watchLibraries(page: Page) {
  // Only grows: a later call of the returned function also gives what was loaded before. A library
  // spread over several files counts once.
  const loaded = new Set<Library>()
  page.on('request', (request) => {
    for (const library of librariesIn(request.url())) loaded.add(library)
  })
  const quiet = watchQuiet(page)
  return () => quiet(1000).then(() => [...loaded])
}

/**
 * `near` has to finish its walk before it returns, since whatever is requested up to then counts
 * as early. The key in `approaches` names the place in the messages.
 */
interface Approach {
  library: Library
  /** Goes as near as one gets without needing the library, and gives the last step. */
  near(app: App): Promise<() => Promise<unknown>>
}

const approaches: Record<string, Approach> = {
  'the login and all five tabs, the statistics before their chart has figures': {
    library: 'charts',
    async near(app) {
      // Holds back the reply with the chart's figures, so the tab can be shown without them.
      // Letting it go is the last step.
      const release = await app.hold('**/getLineChartStatisticsByApp')
      await app.logInByHand(1)
      for (const tab of ['货柜', '订单', '我的', '数据']) await app.openTab(tab)
      await expect(app.text('总销售额(元)')).toBeVisible()
      return async () => release()
    },
  },
  'the unpaid orders': {
    library: 'charts',
    async near(app) {
      await app.logIn(2, '云栖智售总部')
      await app.tap(/未支付订单/)
      await expect(app.button('数据分析')).toBeVisible()
      return () => app.tap('数据分析')
    },
  },
  "a cabinet's temperatures": {
    library: 'charts',
    async near(app) {
      await app.startOn('/pages/containerTemperature/containerTemperature?machineId=2000001')
      await expect(app.button('查看历史温度')).toBeVisible()
      return () => app.tap('查看历史温度')
    },
  },
  "an order's video that plays, and a work order with a picture": {
    library: 'video',
    async near(app) {
      await (await startAtOrders(app))('saleOrder', (order) => order.appSaleOrderSkuInfoList?.length === 5)
      await app.tap('查看视频')
      await app.tap('播放主视频')
      // Goes on in the same page, so the libraries requested while the order's video played count
      // for the work order too.
      await startOnDetail(app, 2000001)
      await app.tap('货柜工单')
      await app.tap('新建工单')
      await choose(app, app.button('添加图片'), [await picture(app, '门锁.png', 300, 200)])
      await expect(app.button('图片1')).toBeVisible()
      const buffer = readFileSync('backend/areas/orders/shopping.webm')
      return () => choose(app, app.button('添加视频'), [{ name: '门锁.webm', mimeType: 'video/webm', buffer }])
    },
  },
  "a modelling application's photos": {
    library: 'cropping',
    async near(app) {
      await app.startOn('/pages/modeling/createModel/createModel?from=edit&skuAuditId=200003')
      await app.tap('下一步')
      await app.answer('不再弹出')
      return async () => choose(app, app.button('添加图片').first(), [await picture(app, 'photo.jpg', 300, 400)])
    },
  },
  'an offline transfer whose city sheet is closed': {
    library: 'regions',
    async near(app) {
      await app.startOn('/pages/cashPage/cashDetail?cashType=wxpay')
      await app.tap(/^提现方式/)
      await app.dialog.getByText('线下转账', { exact: true }).click()
      await app.answer('确定')
      await expect(app.button('请选择开户省市')).toBeVisible()
      return () => app.tap('请选择开户省市')
    },
  },
  'a form with a button that scans': {
    library: 'scanning',
    async near(app) {
      await app.startOn('/pages/workOrder/workOrder')
      await app.tap('新建工单')
      await expect(app.button('扫码')).toBeVisible()
      return () => app.tap('扫码')
    },
  },
}

test('large libraries wait for their screens', async ({ browser }) => {
  const early: string[] = []
  for (const [place, { library, near }] of Object.entries(approaches)) {
    // A page from `browser.newPage` has a context of its own, so no approach profits from files
    // that an earlier one has cached.
    const page = await browser.newPage()
    const loaded = watchLibraries(page)
    const lastStep = await near(new App(page))
    // Any large library counts here, not just the one that this approach is about.
    early.push(...(await loaded()).map((each) => `${each} at ${place}`))
    await lastStep()
    // Polls, because the step may resolve before the library's file is requested.
    await expect.poll(loaded, `one step from ${place}`).toContain(library)
    await page.close()
  }
  const detail = `at ${Object.keys(approaches).length} places next to such a screen; one step on, each was seen to load`
  report('Libraries for charts, video, cropping, regions or scanning loaded early', early.length, 0, '', detail)
  // No matter of time, so it may fail.
  expect(early).toEqual([])
})
