import { getConnInfo } from '@hono/node-server/conninfo'
import { type Context, Hono } from 'hono'

const ip = (c: Context) => getConnInfo(c).remote.address ?? ''

/** The watermark's three IP-echo services, each with its own form of answer. */
export const standIn = new Hono()
  .get('/ip/first', (c) => c.json({ ip: ip(c) }))
  .get('/ip/second', (c) => c.json({ origin: ip(c) }))
  .get('/ip/third', (c) => c.text(ip(c)))
