/*
 * Serves a drawn sample paper as SVG under `/papers/`, titled by the name in the path. A name that
 * has no title gets a 404.
 */
import { Hono } from 'hono'
import { html } from 'hono/html'

const titles: Record<string, string | undefined> = { voucher: '转账凭证', receipt: '银行回单' }

/** The pictures of the seeded transfers, and of every receipt. */
export const standIn = new Hono().get('/papers/:name', (c) => {
  const title = titles[c.req.param('name')]
  if (!title) return c.notFound()
  const picture = html`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 360 240" width="360" height="240">
    <rect width="360" height="240" fill="#f6f1e4" />
    <text x="180" y="56" font-size="26" text-anchor="middle" fill="#444">${title}（示例）</text>
    <path d="M40 96h280M40 132h280M40 168h170M40 204h170" stroke="#c9c0a8" stroke-width="3" />
    <circle cx="280" cy="184" r="32" fill="none" stroke="#d0473c" stroke-width="4" />
  </svg>`
  // `html` returns a string object here, since the title is plain text, and `String` turns it into
  // the body.
  return c.body(String(picture), 200, { 'Content-Type': 'image/svg+xml' })
})
