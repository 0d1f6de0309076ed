/*
 * Serves fixed sample texts as small web pages. The route takes a name from the address, finds its
 * title and paragraphs in a table, and wraps them with webPage. The chat page uses the same
 * wrapper, so a change to it shows there too.
 */
import { Hono } from 'hono'
import { html } from 'hono/html'

/**
 * Shared by both operator agreements below, so an edit here changes the two pages together.
 */
const service = [
  '运营商通过 Quellmark 管理其名下的货柜、商品、订单与资金，并对账号下发生的操作负责。',
  '远程开门、重启、停售等指令一经确认即发往货柜，请在操作前核对货柜与柜门。',
]

/**
 * The keys are the last part of a page's address. The undefined in the type makes the route check
 * for an unknown name before it reads a title.
 */
const texts: Record<string, { title: string; paragraphs: string[] } | undefined> = {
  'modeling-photos': {
    title: '申请建模图片规范',
    paragraphs: ['在纯白背景前拍摄，商品居中、完整、无遮挡。', '顶部与底部以45度角拍摄；条形码须清晰可辨。'],
  },
  operator: { title: '运营商服务协议', paragraphs: service },
  'private-operator': { title: '北辰智能零售运营商服务协议', paragraphs: service },
  qualifications: {
    title: '各经营类型上传资质说明',
    paragraphs: [
      '所有经营者均需上传营业执照。',
      '销售预包装食品、现制食品或酒类的，请在其他执照中上传相应的备案凭证或许可证。',
    ],
  },
  troubleshooting: {
    title: '常见问题',
    paragraphs: [
      '货柜断电或离线：检查柜体背面的电源线与顶部的天线，再重启货柜。',
      '门锁或摄像头异常：先远程重启货柜；仍未恢复的，上传检测报告并联系技术支持。',
    ],
  },
  authority: {
    title: '业务办理授权函',
    paragraphs: [
      '兹授权 ________（证件号码 ________）担任本单位的超级管理员，办理支付签约等业务。',
      '单位（盖章）：________',
    ],
  },
  faq: { title: '常见问题', paragraphs: ['货柜离线时，请先检查电源与天线；仍未恢复的，请提交售后工单。'] },
  'quick-guide': { title: '快速运营手册', paragraphs: ['激活货柜、上架商品、扫码配货，即可开始售卖。'] },
  'goods-rules': { title: '商品运营规范', paragraphs: ['商品须完成建模后上架，摆放时不得相互遮挡。'] },
  'partner-goods-rules': { title: '青禾零售商品运营规范', paragraphs: ['鲜食须当日配货，临期商品须当日下架。'] },
  manual: { title: '平台使用手册', paragraphs: ['首页汇总当日经营情况，货柜与订单页用于日常处理。'] },
  privacy: {
    title: 'Quellmark隐私协议',
    paragraphs: [
      '我们使用您的手机号完成登录，并在您扫码或上传图片时申请相机与存储权限。',
      '登录凭证保存在手机的安全存储中，退出登录后即被删除。',
    ],
  },
}

/** A small web page as the app's web views show it. */
export const webPage = (title: string, body: unknown) =>
  html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>${title}</title>
      <body style="margin: 24px; font: 15px/1.8 sans-serif; color: #191919">
        <h1 style="font-size: 20px">${title}</h1>
        ${body}
      </body>
    </html>`

export const standIn = new Hono().get('/documents/:name', (c) => {
  const text = texts[c.req.param('name')]
  if (!text) return c.notFound()
  // The line that calls the page a local sample is added here, so no entry in the table has to
  // carry it.
  const paragraphs = [...text.paragraphs, '本页是本地示例，不具有法律效力。'].map((each) => html`<p>${each}</p>`)
  return c.html(webPage(text.title, paragraphs))
})
