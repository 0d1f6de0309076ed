// The example photos are drawings: three kinds of package, each from the seven sides that are asked for.
import type { SlotCode } from '@/api/modeling/modeling'

/**
 * These are the keys of PACKAGES, so a new kind doesn't compile until it has a drawing.
 */
export type PackageKind = 'bottle' | 'bag' | 'bucket'

/** On a square of 96. */
const PACKAGES: Record<PackageKind, { hue: number; body: string; lid: string }> = {
  bottle: {
    hue: 150,
    body: 'M43 17h10c0 9 11 10 11 21v42q0 6-6 6H38q-6 0-6-6V38c0-11 11-12 11-21z',
    lid: 'M42 9h12v8H42z',
  },
  bag: {
    hue: 36,
    body: 'M24 20h48q-4 14 1 29q2 14-1 28H24q-3-14-1-28q5-15 1-29z',
    lid: 'M23 14h50v6H23zM23 77h50v6H23z',
  },
  bucket: { hue: 6, body: 'M20 30h56l-8 46q-1 4-5 4H33q-4 0-5-4z', lid: 'M17 23h62v7H17z' },
}

/**
 * The bars are one horizontal line, 12 thick and 18 long: its dashes stand side by side as upright
 * bars. The eight dash lengths add up to 6.5, so the pattern runs not quite three times. The
 * label's centre is (48, 54).
 */
const BARS = `<path d="M37 46h22v16H37z" fill="#fff"/>
  <path d="M39 54h18" stroke="#222" stroke-width="12" stroke-dasharray="1 .7 .5 1 1.6 .6 .5 .6"/>`
const BRAND = `<circle cx="48" cy="54" r="12" fill="#fff"/>
  <text x="48" y="57" text-anchor="middle" font-size="8" font-weight="700" fill="#333">品牌</text>`
const SMALL_PRINT = '<path d="M37 45h22M37 51h22M37 57h22M37 63h13" stroke="#fff" stroke-width="2"/>'
/**
 * It is added outside the group that `seen` transforms, so it keeps its place at the lower right
 * however the package is turned.
 */
const CARD = '<path d="M66 76l22-3 4 14-22 3z" fill="#5b7fd6"/>'

/**
 * One unit of the drawing is ten pixels of the picture. The namespace has to be there, because the
 * SVG is loaded as an image of its own.
 */
const square = (drawing: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="960" height="960" viewBox="0 0 96 96" font-family="sans-serif">
  <path d="M0 0h96v96H0z" fill="#f7f7f8"/>${drawing}</svg>`

export function drawExample(kind: PackageKind, side: SlotCode) {
  const { hue, body, lid } = PACKAGES[kind]
  const dark = `hsl(${hue} 55% 34%)`
  const shape = `<path d="${body}" fill="hsl(${hue} 60% 54%)"/><path d="${lid}" fill="${dark}"/>`
  // SVG applies transforms from right to left: the centre (48, 48) goes to the origin, the package
  // is changed there, and then it goes back. For BARCODE, the label's centre (48, 54) becomes (0,
  // 6), then (0, 0), and ends in the middle of the square; at 3.4 times its size the label is
  // about 75 by 54 and still fits.
  const seen = (transform: string, face: string) =>
    `<g transform="translate(48 48) ${transform} translate(-48 -48)">${shape}${face}</g>`
  // The underside lies at the foot of the package, so the turn by 160 degrees in REFER_2 brings it
  // to the upper half.
  const base = `<ellipse cx="48" cy="80" rx="18" ry="8" fill="${dark}"/>`
  const sides: Record<SlotCode, string> = {
    FRONT: shape + BRAND,
    BACK: shape + SMALL_PRINT,
    SIDE_1: seen('skewY(8) scale(.72 1)', BRAND),
    SIDE_2: seen('skewY(-8) scale(.72 1)', SMALL_PRINT),
    REFER_1: seen('rotate(-20) scale(.9 .72)', BRAND) + CARD,
    REFER_2: seen('rotate(160) scale(.9 .72)', BARS + base) + CARD,
    BARCODE: seen('scale(3.4) translate(0 -6)', BARS),
  }
  return square(sides[side])
}

/**
 * The encoding is needed: a bare "#" of a colour would end the data and start a fragment.
 */
const addressOf = (svg: string) => `data:image/svg+xml,${encodeURIComponent(svg)}`

export const examplePhoto = (kind: PackageKind, side: SlotCode) => addressOf(drawExample(kind, side))

/** Where on a package the name, the amount and the barcode are found. */
export const formExample = addressOf(
  `<svg xmlns="http://www.w3.org/2000/svg" width="1120" height="400" viewBox="0 0 280 100" font-family="sans-serif">
  <path d="M0 0h280v100H0z" fill="#f7f7f8"/>
  <g transform="translate(6 2)"><path d="${PACKAGES.bag.body}" fill="#e5a043"/><path d="${PACKAGES.bag.lid}" fill="#866027"/>
  <g transform="translate(0 12)">${BARS}</g>
  <g text-anchor="middle" font-size="8" font-weight="700" fill="#333"><text x="48" y="35">脆脆谷薯片</text><text x="48" y="50">70g</text></g></g>
  <path d="M76 34l28-10h8M64 50h48M67 68l37 8h8" fill="none" stroke="#888" stroke-width=".7"/>
  <g font-size="10" fill="#333"><text x="118" y="28">商品名称：脆脆谷薯片(黄瓜味)</text><text x="118" y="54">商品规格：70 克</text>
  <text x="118" y="80">商品条码：条形码下方的数字</text></g></svg>`,
)
