/*
 * Draws a picture for each goods instead of storing one. `goodsPictureUrl` gives out the address
 * and `standIn` answers it, so both have to keep to the same `/goods/<id>.svg` form. The shape
 * comes from the package type, the colours from the hue and the label from the brand.
 */
import { type Context, Hono } from 'hono'
import { localUrl } from '../../http'
import { allGoods, type Goods, otherLooks } from '../../records/goods'

/** The outline of a package, what closes it, and the label that carries the brand; on a square of 96. */
const packages: Record<Goods['packageType'], { body: string; lid: string; label: string }> = {
  BOTTLE: {
    body: 'M43 17h10v4c0 5 10 8 10 17v42q0 6-6 6H39q-6 0-6-6V38c0-9 10-12 10-17z',
    lid: 'M44 9h8q2 0 2 2v6H42v-6q0-2 2-2z',
    label: 'M33 44h30v22H33z',
  },
  CAN: {
    body: 'M34 22h28l4 7v46l-4 5H34l-4-5V29z',
    lid: 'M33 18h30v4H33zM34 80h28v3H34z',
    label: 'M30 46q18-7 36-2v20q-18-4-36 3z',
  },
  BOX: { body: 'M28 30h40v51q0 3-3 3H31q-3 0-3-3z', lid: 'M33 14h30v5l5 11H28l5-11z', label: 'M32 44h32v22H32z' },
  BAG: {
    body: 'M25 21h46q-3 10 1 28q2 14-1 28H25q-3-14-1-28q4-18 1-28z',
    lid: 'M24 15h48v6H24zM24 77h48v6H24z',
    label: 'M29 54a19 14 0 1 0 38 0a19 14 0 1 0-38 0z',
  },
  CUP: {
    body: 'M25 31h46l-6 47q-.5 4-4 4H35q-3.5 0-4-4z',
    lid: 'M25 24h46q3 0 3 3v4H22v-4q0-3 3-3z',
    label: 'M26.7 44h42.6l-2.8 22h-37z',
  },
}

/**
 * A goods has one hue, and only saturation and lightness vary between ground, body and lid, so the
 * parts always match.
 */
function draw({ packageType, hue, skuBrand }: Goods) {
  const { body, lid, label } = packages[packageType]
  const dark = `hsl(${hue} 55% 34%)`
  // The brand shrinks with its length to stay within the label: 2 characters would get 14 and are
  // capped at 11, while 4 get 7.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="192" height="192" viewBox="0 0 96 96">
  <rect width="96" height="96" fill="hsl(${hue} 60% 95%)"/>
  <path d="${body}" fill="hsl(${hue} 52% 54%)"/>
  <path d="${lid}" fill="${dark}"/>
  <path d="${label}" fill="#fff" opacity=".92"/>
  <text x="48" y="58.5" text-anchor="middle" font-family="sans-serif" font-weight="700" font-size="${Math.min(11, 28 / skuBrand.length)}" fill="${dark}">${skuBrand}</text>
</svg>`
}

export const goodsPictureUrl = (c: Context, skuId: number) => localUrl(c, `/goods/${skuId}.svg`)

export const standIn = new Hono().get('/goods/:file', (c) => {
  // Other looks have ids of their own and are drawn too, as variants link to their pictures.
  const goods = [...allGoods, ...otherLooks].find(({ skuId }) => `${skuId}.svg` === c.req.param('file'))
  if (!goods) return c.notFound()
  return c.body(draw(goods), 200, { 'Content-Type': 'image/svg+xml; charset=utf-8', 'Cache-Control': 'max-age=3600' })
})
