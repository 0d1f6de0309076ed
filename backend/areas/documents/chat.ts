import { Hono } from 'hono'
import { html } from 'hono/html'
import { verify } from 'hono/jwt'
import { webPage } from './documents'

// What the provider has agreed on with the app of `.env.demo`.
const CHANNEL_CODE = '0123456789abcdef0123456789abcdef'
const SIGNING_KEY = 'local-chat-only_local-chat-only_local-chat-only_local0'

type Claims = Record<'user' | 'company', { id?: number; name?: string }> & { extension: Record<string, string> }

/** Stands in for the chat of the customer-service provider: it shows whom the token names. */
export const standIn = new Hono().get('/chat', async (c) => {
  const { channelCode, user_jwt = '' } = c.req.query()
  const claims = (await verify(user_jwt, SIGNING_KEY, 'HS256').catch(() => undefined)) as Claims | undefined
  if (!claims || channelCode !== CHANNEL_CODE) return c.html(webPage('在线客服', html`<p>身份验证失败。</p>`), 401)
  const { user, company, extension } = claims
  const lines = { 用户: `${user.name}（${user.id}）`, 组织: `${company.name}（${company.id}）`, ...extension }
  const body = html`${Object.entries(lines).map(([name, value]) => html`<p>${name}：${value}</p>`)}
    <p>本页是本地示例，没有客服在线。</p>`
  return c.html(webPage('在线客服', body))
})
