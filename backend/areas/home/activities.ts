/*
 * Serves a small web page and an SVG banner for each promotional activity. Both routes find the
 * activity by the id in their path and answer 404 without one, and both take their words and
 * colours from the same entry.
 */
import { Hono } from 'hono'
import { html } from 'hono/html'
import { webPage } from '../documents/documents'

/**
 * The first colour also fills the page's button, under white text; the banner runs from the first
 * to the second.
 */
export const activities = [
  {
    activityId: 1,
    title: '货柜物料免费申领',
    slogan: '价签、门贴、海报，每月可领一次',
    colors: ['#ff7a45', '#ffb347'],
  },
  { activityId: 2, title: '新品陈列物料上新', slogan: '层板卡与灯箱片，让新品更显眼', colors: ['#2f7de1', '#4fc3c7'] },
]

const activityOf = (id: string) => activities.find(({ activityId }) => String(activityId) === id)

export const standIn = new Hono()
  .get('/activities/:id', (c) => {
    const activity = activityOf(c.req.param('id'))
    if (!activity) return c.notFound()
    // Only the presence of the token matters: with one the page shows the organization's number,
    // without one it asks to be opened from the home page.
    const { token, organizationId } = c.req.query()
    // The button leaves the page by posting a message to the parent window, so it needs a frame
    // around it that listens for `backToApp`.
    const body = html`<p>${activity.slogan}。</p>
      <p>${token ? `申领组织编号：${organizationId}` : '请从 Quellmark 首页打开本活动。'}</p>
      <button
        type="button"
        style="width: 100%; height: 44px; border: 0; border-radius: 22px; font: inherit; color: #fff; background: ${activity.colors[0]}"
        onclick="parent.postMessage([{ type: 'backToApp' }], '*')"
      >返回首页</button>`
    return c.html(webPage(activity.title, body))
  })
  .get('/activities/:id/banner.svg', (c) => {
    const activity = activityOf(c.req.param('id'))
    if (!activity) return c.notFound()
    const [from, to] = activity.colors
    // A plain template string that escapes nothing, unlike `html` above, so a title or slogan with
    // `&` or `<` would break the picture.
    const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 366 80" width="366" height="80" font-family="sans-serif">
      <linearGradient id="ground"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>
      <rect width="366" height="80" fill="url(#ground)"/>
      <g fill="#fff">
        <circle cx="306" cy="44" r="54" opacity=".18"/>
        <text x="26" y="36" font-size="19" font-weight="bold">${activity.title}</text>
        <text x="26" y="57" font-size="12">${activity.slogan}</text>
      </g>
      <path d="M286 32h40v10h-40zM290 42v20h32V42M306 32v30M306 32c-16 0-12-20 0 0 12-20 16 0 0 0" fill="none" stroke="#fff" stroke-width="2.5" stroke-linejoin="round"/>
    </svg>`
    return c.body(picture, 200, { 'Content-Type': 'image/svg+xml' })
  })
