/*
 * Walks through replacing a payment sticker: scanning the old and the new code, uploading a proof
 * picture, submitting, and finding the record in the list. The helpers scan and upload fill the
 * form, and `records` counts the entries before and after. A second test resubmits a rejected
 * picture, and the last one checks the card that hands over to WeChat by an event on the window.
 */
import { expectHandy } from '../handy'
import { choose, picture } from '../pictureWalk'
import { type App, expect, test } from '../walk'

const LIST = '/pages/materialRenovation/materialRenovation'
const SUBMIT = /submitMaterialTransform/

const records = (app: App) => app.screen.getByRole('article').getByRole('button')

/**
 * Returns only once the picture can be deleted again, so a submit that follows finds it in the
 * form.
 */
async function upload(app: App) {
  await choose(app, app.button('添加图片'), [await picture(app, 'proof.png', 60, 100)])
  await expect(app.button('删除图片1')).toBeVisible()
}

/**
 * `field` counts the scan buttons from 0: the old sticker is 0, the new one 1. The form takes the
 * last part of the scanned address as the code.
 */
async function scan(app: App, field: number, code: string) {
  await app.button('扫码').nth(field).click()
  await app.scan(`https://qr.quellmark.example/little/v1/${code}`)
}

test('a sticker is replaced: both are scanned, the picture goes up, and the record waits for its review', async ({
  app,
  page,
}) => {
  await app.startOn(LIST)
  await expect(records(app)).toHaveCount(5)
  await app.tap(/QM2000001·2门/)
  // The code last put on this door is the old one for the next replacement. Everything up to the
  // colon is cut off, so 新购物编码：R12 would give R12.
  const oldCode = (await app.text(/^新购物编码：R\d+$/).innerText()).replace(/.*：/, '')
  await app.tap('返回')

  await app.tap('发起改造')
  await app.tap('提交')
  await expect(app.screen.getByRole('alert')).toHaveText([
    '请扫描原购物贴二维码',
    '请扫描新购物贴二维码',
    '请上传验证图片',
  ])
  await expectHandy(app)
  // Scanned in the wrong order on purpose: the new code is refused until the old one is known.
  await scan(app, 1, 'R90000001')
  await app.expectToast('请先扫描原购物码')
  await scan(app, 0, oldCode)
  await expect(app.field('请扫描原购物贴二维码')).toHaveValue(oldCode)
  await scan(app, 1, 'R90000001')
  await expect(app.field('显示购物码对应的微信物料码')).toHaveValue(/^WX/)
  await upload(app)
  await app.tap('取消')
  await expect(app.dialog).toContainText('是否确认退出购物编码更换页面')
  // Declining the question must leave the scans and the picture in place, as the submits below
  // depend on them.
  await app.answer('取消')

  // Code 200 with nothing beside it counts as a failure. It is given once, so the same form can be
  // submitted again unchanged.
  await page.route(SUBMIT, (route) => route.fulfill({ json: { code: 200 } }), { times: 1 })
  await app.tap('提交')
  await app.expectToast('操作失败')
  await app.tap('提交')
  await app.expectToast('提交成功！')
  // Five records before, six now: the failed attempt left none behind.
  await expect(records(app)).toHaveCount(6)
  // The list was scrolled for the first tap: the mouse would scroll it back, and one that moves takes no taps.
  await records(app).first().dispatchEvent('click')
  await app.expectTitle('QM2000001·2门 改造详情')
  await expect(app.text('新购物编码：R90000001')).toBeVisible()
  await expect(app.screen).toContainText('验证图片审核中')
})

test('a rejected picture is submitted again, but not the old one', async ({ app }) => {
  // Listens from the start, so the final count of one proves that the first tap, refused for its
  // old picture, sent nothing.
  const sent = app.sentTo(SUBMIT)
  await app.startOn(LIST)
  await app.tab('未通过').click()
  await expect(records(app)).toHaveCount(2)
  await app.tap(/QM2000003·3门/)
  await expect(app.screen).toContainText('但验证图片有误')
  await app.tap('重新提交')
  await expect(app.screen.getByRole('alert')).toHaveText('请重新上传验证图片')
  await expectHandy(app)
  await app.tap('删除图片1')
  await upload(app)
  await app.tap('重新提交')
  await app.expectToast('提交成功！')
  await expect(app.text('审核中')).toBeVisible()
  await expect(app.button('重新提交')).toBeHidden()
  expect(sent).toHaveLength(1)
  await app.tap('返回')
  // The resubmitted record has left the rejected ones, of which there were two.
  await expect(records(app)).toHaveCount(1)
})

test("the card opens WeChat's mini program, or says that there is no WeChat", async ({ app, page }) => {
  await app.startOn(LIST)
  await app.tap(/微信支付物料上传助手/)
  await expect(app.dialog).toContainText('当前环境不支持微信操作!')
  await app.answer('确定')
  await page.evaluate(() =>
    addEventListener('mini-program', (event) => {
      // Cancelling the event tells the app that somebody took it. Without this listener the same
      // tap ended in the dialog above.
      event.preventDefault()
      // Stored on the body, where an assertion from outside the page can read it.
      document.body.dataset.launched = (event as CustomEvent).detail
    }),
  )
  await app.tap(/微信支付物料上传助手/)
  await expect(page.locator('body')).toHaveAttribute('data-launched', /^gh_/)
  await expect(app.dialog).toBeHidden()
})
