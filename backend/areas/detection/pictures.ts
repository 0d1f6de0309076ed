import { Hono } from 'hono'
import type { Cabinet } from '../../records/cabinets'

type Camera = 'main' | 'auxiliary'

const HOUR = 3_600_000

/** By the end of the cabinet's code, the milliseconds that its pictures take: one's are late, and one's don't come. */
const DELAYS: Record<number, number | undefined> = { 3: 6000, 6: 24 * HOUR }

/** Where the picture will be, below /local. */
export const takePicture = ({ machineId }: Cabinet, camera: Camera) =>
  `/camera/${camera}/${Date.now() + (DELAYS[machineId % 1000] ?? 500)}.svg`

const COLOURS = ['#d9534f', '#f0ad4e', '#5bc0de', '#5cb85c']

function draw(camera: string) {
  const width = camera === 'main' ? 640 : 280
  const shelves = COLOURS.map(
    (colour, row) =>
      `<path d="M20 ${60 + row * 90}h${width - 40}" stroke="${colour}" stroke-width="56" stroke-dasharray="30 14"/>
       <path d="M0 ${94 + row * 90}h${width}" stroke="#aab" stroke-width="8"/>`,
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 640 480">
    <path d="M0 0h640v480H0z" fill="#8d9199"/><path d="M0 0h${width}v400H0z" fill="#23272e"/>${shelves.join('')}</svg>`
}

export const standIn = new Hono().get('/camera/:camera/:due', (c) =>
  Date.now() >= Number.parseInt(c.req.param('due'), 10)
    ? c.body(draw(c.req.param('camera')), 200, { 'Content-Type': 'image/svg+xml' })
    : c.body(null, 404, { 'Cache-Control': 'no-store' }),
)
