/*
 * Answers an app's questions about an order's recordings: links to them, how far the assist video
 * has got, a request for its upload, and a download link. Each handler first finds the order
 * through orderOf. The one value written is the order's assistVideoTime, which uploadAssVideo sets
 * and assistStatusOf compares with the clock, so no timer or job is involved.
 */
import { fileURLToPath } from 'node:url'
import { serveStatic } from '@hono/node-server/serve-static'
import { type Context, Hono } from 'hono'
import type { OrderVideos, VideoDownload } from '../../../src/api/orders/orderDetail'
import { apiConfig, area, type Env, localUrl, ok, Refusal } from '../../http'
import type { Order } from '../../records/orders'
import { inAnyList, orderOf } from './access'

const { app } = apiConfig

const ASSIST_UPLOAD_TIME = 4000
const DOWNLOADABLE_FOR = 30 * 86_400_000

const wasFilmed = (order: Order) => order.orderCloseType !== 'NOT_OPEN_DOOR'
const videoUrl = (c: Context, order: Order, camera: 'top' | 'assist') =>
  localUrl(c, `/videos/${order.orderId}-${camera}.webm`)

/**
 * Works the status out afresh at each call. An upload asked for at 1,000 stores 5,000, so the
 * answer is WAIT_ASS_VIDEO up to 4,999 and UPLOADED from 5,000 on.
 */
function assistStatusOf(order: Order) {
  if (!wasFilmed(order)) return 'NO_ASS_VIDEO'
  if (!order.assistVideoTime) return 'UN_ASK'
  return order.assistVideoTime > Date.now() ? 'WAIT_ASS_VIDEO' : 'UPLOADED'
}

const orderWith = (c: Context<Env>, rights: Parameters<typeof orderOf>[2]) =>
  orderOf(c, c.req.param('orderId'), rights).order

export const calls = area()
  .get(`${app}/orderApp/findOrderVideoByApp/:orderId`, (c) => {
    const { order } = orderOf(c)
    return ok<OrderVideos>(c, {
      topVideoUrl: wasFilmed(order) ? videoUrl(c, order, 'top') : '',
      assistVideoUrl: assistStatusOf(order) === 'UPLOADED' ? videoUrl(c, order, 'assist') : null,
    })
  })
  .get(`${app}/orderApp/getAssOrderVideoStatus/:orderId`, (c) => ok<string>(c, assistStatusOf(orderOf(c).order)))
  .get(`${app}/orderApp/uploadAssVideo/:orderId`, (c) => {
    const order = orderWith(c, ['order_sale_ass'])
    if (!wasFilmed(order)) throw new Refusal(40010, '此订单没有辅助视频')
    // The first request fixes the time; asking again keeps it, so repeated calls can't put off the
    // moment the video becomes ready.
    order.assistVideoTime ??= Date.now() + ASSIST_UPLOAD_TIME
    return ok<null>(c, null)
  })
  .get(`${app}/orderApp/getPreOrderDownloadBO/:orderId`, (c) => {
    const order = orderWith(c, inAnyList('blockUser'))
    if (!wasFilmed(order)) return ok<null>(c, null)
    const valid = Date.now() - order.createTime < DOWNLOADABLE_FOR
    return ok<VideoDownload>(c, { valid, storageUrl: valid ? videoUrl(c, order, 'top') : null })
  })

/** Every camera shows the same few seconds. */
export const standIn = new Hono().get(
  '/videos/:file',
  serveStatic({ path: fileURLToPath(new URL('shopping.webm', import.meta.url)) }),
)
