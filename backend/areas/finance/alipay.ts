import { randomUUID } from 'node:crypto'
import { type Context, Hono } from 'hono'
import { html } from 'hono/html'
import { formatPrice } from '../../../src/utils/format'
import { localUrl } from '../../http'
import { yuan } from '../../records/goods'
import { webPage } from '../documents/documents'

interface Trade {
  title: string
  /** In cents. */
  amount: number
  /** False once it has been paid in another way, or replaced: the page then takes no money. */
  isDue(): boolean
  /** Called once. */
  onPaid(): void
}

const trades = new Map<string, Trade & { isPaid?: boolean }>()

/** The address of a page on which the amount can be paid. */
export function alipayPage(c: Context, trade: Trade) {
  const id = randomUUID()
  trades.set(id, { ...trade })
  return localUrl(c, `/alipay/${id}`)
}

/** The one button of a stand-in's page; it posts to the page itself. */
export const postButton = (text: string) =>
  html`<form method="post"><button style="width: 100%; height: 48px; font: inherit">${text}</button></form>`

/** Stands in for Alipay's payment page. */
export const standIn = new Hono().on(['GET', 'POST'], '/alipay/:id', (c) => {
  const trade = trades.get(c.req.param('id'))
  if (!trade) return c.notFound()
  if (c.req.method === 'POST' && !trade.isPaid && trade.isDue()) {
    trade.isPaid = true
    trade.onPaid()
  }
  const unpaid = () => (trade.isDue() ? postButton('确认付款') : html`<p>交易已关闭，无需付款。</p>`)
  const body = html`<p>${trade.title}</p>
    <p style="font-size: 32px">¥${formatPrice(yuan(trade.amount))}</p>
    ${trade.isPaid ? html`<p>付款成功，请返回 Quellmark。</p>` : unpaid()}
    <p>本页是本地示例，不会产生真实扣款。</p>`
  return c.html(webPage('模拟收银台', body))
})
