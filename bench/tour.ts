/*
 * Sets the app up once and returns a round that can be walked repeatedly. Every page goes through
 * visit, which opens it, waits for quiet, uses it and goes back to where it began. A use may call
 * visit again, so pages nest. The addresses met are kept in one set across rounds.
 */
import { card } from '../tests/cabinets/cabinetWalk'
import { picture } from '../tests/pictureWalk'
import { type App, expect } from '../tests/walk'
import { watchQuiet } from './figures'

type Step = () => Promise<unknown>

/** Logs in, and gives a round through the areas: each page is opened by a tap, used a little and closed again. */
export async function prepareTour(app: App) {
  const { page } = app
  const quiet = watchQuiet(page)
  const seen = new Set<string>()

  await app.logIn(1)
  // A payment that never ends, so that the fees' page polls.
  await page.route(/queryStatus/, (route) => route.fulfill({ json: { code: 200, data: { status: 'PAYING' } } }))
  // Has to follow the login, because the organization's id is read from the storage; the reload
  // then starts the app with these values in place.
  await page.evaluate(() => {
    const awaited = { onlinePaymentRecordId: 1, cashToAlipay: localStorage.organizationId, showPayTips: false }
    for (const [name, value] of Object.entries(awaited)) localStorage.setItem(name, JSON.stringify(value))
  })
  await page.reload()
  // The album answers within the page: Playwright keeps every input that it has filled, which would look like a leak.
  const { buffer } = await picture(app, 'photo.jpg', 300, 400)
  // Has to follow the reload, which would bring back the browser's own click. From here on, a
  // script's click() on any input chooses the photo and fires change, without a file dialog.
  await page.evaluate(
    (bytes) => {
      HTMLInputElement.prototype.click = function () {
        const chosen = new DataTransfer()
        chosen.items.add(new File([new Uint8Array(bytes)], 'photo.jpg', { type: 'image/png' }))
        this.files = chosen.files
        this.dispatchEvent(new Event('change'))
      }
    },
    [...buffer],
  )

  // A function opens the page itself; a text or pattern is tapped. The address from before proves
  // both that a page opened and that closing led back. Nested visits hold one each, so an inner
  // page must be closed before the outer one's close runs.
  async function visit(open: string | RegExp | Step, use?: Step, close: Step = () => app.tap('返回')) {
    const below = page.url()
    await (typeof open === 'function' ? open() : app.tap(open))
    await expect(page).not.toHaveURL(below)
    // Without the query, the same page opened for two different records counts once.
    seen.add(page.url().replace(/\?.*/, ''))
    await quiet(200)
    await use?.()
    await close()
    await expect(page).toHaveURL(below)
  }

  // Each jump goes to the end as it is at that moment, so rows added during the wait make the next
  // jump go further.
  async function scrollOn() {
    for (let time = 0; time < 3; time++) {
      await app.screen.locator('.qmv-scroll-view:visible').evaluate((list) => list.scrollTo(0, list.scrollHeight))
      await quiet(200)
    }
  }

  const isPlaying = () => expect(app.screen.locator('video')).not.toHaveJSProperty('currentTime', 0)

  async function selfTest() {
    await app.scan('QM2000022')
    // Listened for before the page is opened, since a socket that opened earlier would be missed.
    const socket = page.waitForEvent('websocket')
    await expect(app.button('全部检测')).toBeVisible()
    await visit(
      '全部检测',
      () => socket,
      async () => {
        // Going back raises a question here, so closing takes a second step before the address
        // changes.
        await app.tap('返回')
        await app.answer('不上传直接退出')
      },
    )
  }

  async function cropPhoto() {
    const examples = app.dialog.getByText('不再弹出')
    // isVisible doesn't wait, so a round in which the examples stay away goes straight on.
    if (await examples.isVisible()) await examples.click()
    await visit(
      () => app.button('添加图片').first().click(),
      () => expect(app.button('确认')).toBeEnabled(),
    )
  }

  async function pollPayment() {
    const polled = page.waitForRequest(/queryStatus/)
    await visit('支付', () => polled)
  }

  return async function round() {
    await app.openTab('首页')
    await visit(/扫码盘点$/, isPlaying)
    await visit(/备货单/)
    await visit(/理货记录/, scrollOn)
    await visit(/商品库/)
    await visit(/商品模板/)
    await visit(/库存管理/, scrollOn)
    await visit(/^消息/)
    await visit(/财务管理/, pollPayment)
    await visit(/^售后工单/, () => visit('新建工单'))
    // Five pages deep, counting the one that cropPhoto opens; they close from the innermost
    // outwards.
    await visit(/^商品建模/, () => visit(/黄瓜味薯片/, () => visit('重新提交', () => visit('下一步', cropPhoto))))
    await visit(/货柜检测/, selfTest)

    await app.openTab('货柜')
    await visit(
      () => card(app, 'QM2000001').click(),
      () => visit('在售商品'),
    )

    await app.openTab('订单')
    await app.tab('销售订单').click()
    await visit(
      () => app.panel.getByRole('article').first().click(),
      () => visit('查看视频', () => app.tap('播放主视频').then(isPlaying)),
    )
    await app.tab('未支付订单').click()
    await visit('数据分析', () => expect(app.screen.locator('.qmv-chart svg')).toBeVisible())

    await app.openTab('我的')
    await visit('账号管理')
    await quiet(500)
    // A later round over the same pages returns the same number, as the set outlives the round.
    return seen.size
  }
}
